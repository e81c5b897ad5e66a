#include "Classes/ui/shop/ShopUICtrol.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

ShopUICtrol* ShopUICtrol::shared() { return OpenWindow<ShopUICtrol>::shared(); }
void ShopUICtrol::setHeroValue(const Json::Value& data) { NOT_BUILT(); }
void ShopUICtrol::setIsOpenSmallDialog(bool open) { NOT_BUILT(); }
