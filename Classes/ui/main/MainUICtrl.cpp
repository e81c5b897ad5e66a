#include "Classes/ui/main/MainUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

MainUICtrl* MainUICtrl::shareMainUICtrl() { return OpenWindow<MainUICtrl>::shared(); }
MainUICtrl* MainUICtrl::create() {
  NOT_BUILT();
  return {};
}
void MainUICtrl::setUserName(const std::string& name) { NOT_BUILT(); }
void MainUICtrl::setUserGold(int gold) { NOT_BUILT(); }
void MainUICtrl::setCredit(int credit) { NOT_BUILT(); }
void MainUICtrl::setRa(int amount, float percent) { NOT_BUILT(); }
void MainUICtrl::setRb(int amount, float percent) { NOT_BUILT(); }
void MainUICtrl::setRc(int amount, float percent) { NOT_BUILT(); }
void MainUICtrl::setMaxRa(int cap) { NOT_BUILT(); }
void MainUICtrl::setMaxRb(int cap) { NOT_BUILT(); }
void MainUICtrl::setMaxRc(int cap) { NOT_BUILT(); }
void MainUICtrl::setLevelPercentAndXp(int level, float percent, int xp) { NOT_BUILT(); }
void MainUICtrl::setLevelIconType(const std::string& type) { NOT_BUILT(); }
void MainUICtrl::setWarPoint(int points) { NOT_BUILT(); }
void MainUICtrl::setWordAmount(int amount) { NOT_BUILT(); }
void MainUICtrl::setVipLevel(int level) { NOT_BUILT(); }
void MainUICtrl::setWorkers() { NOT_BUILT(); }
void MainUICtrl::setProtect(int endTime) { NOT_BUILT(); }
void MainUICtrl::setMessageCenter() { NOT_BUILT(); }
void MainUICtrl::setAchievementTitleNumber() { NOT_BUILT(); }
void MainUICtrl::setShopMsg(int count) { NOT_BUILT(); }
void MainUICtrl::showFullResByName(const std::string& name) { NOT_BUILT(); }
void MainUICtrl::showCollectTipsByResName(int amount, DVProducer* producer, bool withVip) { NOT_BUILT(); }
void MainUICtrl::showCollectTipsByTom(int amount, Node* stone) { NOT_BUILT(); }
void MainUICtrl::setSignInItemVisible() { NOT_BUILT(); }
void MainUICtrl::jumpShopWithInfo(int tab, const std::string& itemName) { NOT_BUILT(); }
void MainUICtrl::msgCenterMenuWithId(int tab) { NOT_BUILT(); }
void MainUICtrl::battleFieldMenu() { NOT_BUILT(); }
void MainUICtrl::buildMenu() { NOT_BUILT(); }
void MainUICtrl::doRankingMenu() { NOT_BUILT(); }
void MainUICtrl::smithyMenu() { NOT_BUILT(); }
void MainUICtrl::settingMenu() { NOT_BUILT(); }
void MainUICtrl::achievementMenu() { NOT_BUILT(); }
void MainUICtrl::msgCenterMenu() { NOT_BUILT(); }
void MainUICtrl::showBattleReprot() { NOT_BUILT(); }
void MainUICtrl::jumpBuyResourceRa() { NOT_BUILT(); }
void MainUICtrl::jumpBuyResourceRb() { NOT_BUILT(); }
void MainUICtrl::jumpShop() { NOT_BUILT(); }
void MainUICtrl::jumpShopWithWorker() { NOT_BUILT(); }
void MainUICtrl::setFirstDoubleItemVisible(bool visible) { NOT_BUILT(); }
void MainUICtrl::showBeAttacked(const Json::Value& log) { NOT_BUILT(); }
void MainUICtrl::setEventOption(bool visible) { NOT_BUILT(); }
void MainUICtrl::setisLackSoiders(int shown) { NOT_BUILT(); }
void MainUICtrl::setisLackStorage(int shown) { NOT_BUILT(); }
