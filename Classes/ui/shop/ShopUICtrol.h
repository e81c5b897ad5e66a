// The shop.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class ShopUICtrol : public DVUIController {
 public:
  void removeBackButton();
  static ShopUICtrol* shared();
  void setHeroValue(const Json::Value& data);
  void setIsOpenSmallDialog(bool open);
  static ShopUICtrol* create();
  void openBlock(int index, const std::string& name);
  void useSoldierCard(int count);
  void useSpecialCard(const std::string& kind, const std::string& key, int count);
  void useInShopTimeAllCard(const std::string& kind, const std::string& key, int count);
  void uesPropByName(const std::string& key, int count);
};
