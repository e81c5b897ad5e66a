/*
 * Shows the account's stock as a fill picture on the storage and keeps the room that its level
 * gives. A change of look, a change of level and the stock notice all end in
 * refreshStoregePercent(), which gets a picture name from fillPicture() and touches the nodes only
 * if it differs from shownFill_. The picture follows the stock and limits of the whole account,
 * not of this one building.
 */
#include "Classes/buildings/kinds/DVStorage.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Resource.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kFillZ = 10;

// How full a storage looks, from 1 to 3. `second` and `third` are the shares at which those stages begin.
int fillStage(double stock, double capacity, float second, float third) {
  // Without a capacity the share is 0, which gives the first stage instead of a division by zero.
  // A share equal to a threshold already belongs to the later stage.
  const float share = capacity > 0 ? static_cast<float>(stock / capacity) : 0;
  return share < second ? 1 : share < third ? 2 : 3;
}

}  // namespace

bool DVStorage::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  if (!DVBuilding::initFromServer(state, category, name, bid)) return false;
  // Only on the player's own base does the storage follow the stock notice; elsewhere this class
  // refreshes the picture on changes of look and level.
  if (ownBaseIsShown())
    Notifications::shared().listen(notice::kStockChanged, call(this, &DVStorage::refreshStoregePercent));
  return true;
}

void DVStorage::onExit() {
  Notifications::shared().stop(notice::kStockChanged, call(this, &DVStorage::refreshStoregePercent));
  DVBuilding::onExit();
}

void DVStorage::activateState(const std::string& look) {
  DVBuilding::activateState(look);
  refreshStoregePercent();
}

void DVStorage::setLevel(int level) {
  DVBuilding::setLevel(level);
  if (getBelongPlayer()) AchievementInfo::shareInstance()->setAchievemen(kAchieveStorage, level);
  const Resources room = Resources::from(json::get(levelEntry(level), "storage"));
  maxRa_ = room.ra;
  maxRb_ = room.rb;
  maxRc_ = room.rc;
  isBeenStorage_ = false;
  refreshStoregePercent();
}

void DVStorage::enterBattlefield() {
  isBeenStorage_ = false;  // until its statistics have taken their share of the loot
  DVBuilding::enterBattlefield();
}

// A damaged storage shows no fill.
std::string DVStorage::fillPicture() const {
  const NetAccount* account = shownAccount();
  if (!account || !currentLook().ends_with("-normal")) return "";
  // Both stocks are added as doubles, so two large ints cannot overflow. The last stage begins at
  // share 1: 600 of 1000 still gives stage 2.
  if (getName() == "s1")
    return formatText("producer5_1_anim_1_%d.png",
                      fillStage(1.0 * account->getRa() + account->getRb(),
                                1.0 * account->getMaxRa() + account->getMaxRb(), 0.5f, 1));
  // Two levels share a picture: 1 and 2 give 1, 3 and 4 give 2.
  if (getName() == "s2")
    return formatText("producer6_%d_anim_%d.png", (getLevel() + 1) / 2,
                      fillStage(account->getRc(), account->getMaxRc(), 0.3f, 0.7f));
  return "";
}

void DVStorage::refreshStoregePercent() {
  const std::string picture = fillPicture();
  // std::exchange stores the new name and hands back the old one, so an unchanged picture costs no
  // work. An empty name only removes the picture.
  if (std::exchange(shownFill_, picture) == picture) return;
  remove(kTagStorageFill);
  if (!picture.empty()) addIcon(this, picture, {}, {.scale = 0.5f, .z = kFillZ, .tag = kTagStorageFill});
}
