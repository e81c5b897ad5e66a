// The props of the base that was loaded last: shields, orders, magic, VIP cards, buff items.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/items/CurrentStock.h"
#include "engine/base/OrderedMap.h"

class PropertyModel : public CurrentStock<PropertyModel> {
 public:
  using Dictionary = OrderedMap<int>;  // "category.name" → count

  virtual bool init(const Json::Value& stock);
  virtual const Dictionary& getMyProperty() const { return props_; }
  virtual void setMyProperty(Dictionary props) { props_ = std::move(props); }

  void addPropertyByInfo(const std::string& key, int number);
  void usePropertyByInfo(const std::string& key, int number);

 private:
  Dictionary props_;
};
