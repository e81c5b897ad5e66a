// The inventory of one base, and the one place where rewards from the server are applied.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class ItemConfig : public Object {
 public:
  static ItemConfig* createWithData(const Json::Value& stock, const Json::Value& items);
  void addItemsFromJson(const Json::Value& entries);
};
