#include "Classes/ui/shop/ShopUICtrol.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

ShopUICtrol* ShopUICtrol::shared() { return OpenWindow<ShopUICtrol>::shared(); }
void ShopUICtrol::setHeroValue(const Json::Value& data) { NOT_BUILT(); }
void ShopUICtrol::setIsOpenSmallDialog(bool open) { NOT_BUILT(); }
ShopUICtrol* ShopUICtrol::create() {
  NOT_BUILT();
  return {};
}
void ShopUICtrol::openBlock(int index, const std::string& name) { NOT_BUILT(); }
void ShopUICtrol::useSoldierCard(int count) { NOT_BUILT(); }
void ShopUICtrol::useSpecialCard(const std::string& kind, const std::string& key, int count) { NOT_BUILT(); }
void ShopUICtrol::useInShopTimeAllCard(const std::string& kind, const std::string& key, int count) { NOT_BUILT(); }
void ShopUICtrol::uesPropByName(const std::string& key, int count) { NOT_BUILT(); }

void ShopUICtrol::removeBackButton() { NOT_BUILT();  }
