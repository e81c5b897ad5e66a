// The shop.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class ShopUICtrol : public DVUIController {
 public:
  static ShopUICtrol* shared();
  void setHeroValue(const Json::Value& data);
  void setIsOpenSmallDialog(bool open);
};
