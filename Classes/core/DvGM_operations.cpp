// Toasts, hops between bases, spending, and the selected building.
#include <algorithm>
#include <climits>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/nodes/Snapshot.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

namespace {

constexpr Color kToastRed{255, 122, 104}, kToastGreen{176, 255, 112};
constexpr float kToastStep = 29;  // a line, whose strip meets the next one

// A balance of the own account, by its getter and setter.
struct Balance {
  int (NetAccount::*get)() const;
  void (NetAccount::*set)(int);
};

// Fails without an own account or with a balance below the amount. An exact match is enough: 500
// pays for 500 and leaves 0. With checkOnly the balance is tested and left as it is, so a caller
// can ask first and spend later.
bool pay(Balance balance, int amount, bool checkOnly) {
  NetAccount* account = ownAccount();
  if (!account || (account->*balance.get)() < amount) return false;
  if (!checkOnly) (account->*balance.set)((account->*balance.get)() - amount);
  return true;
}

void offerShop(DVUIController* panel) {
  if (panel) panel->add(SmallDialog::creatUICtrlJumpShop(), hud::kDialog.z, hud::kDialog.tag);
}

// Enough of a resource, or an offer to pay gold for the rest and build.
bool checkResource(int balance, int amount, int (*goldFor)(int), DVBuilding* building) {
  if (balance >= amount) return true;
  // The gold covers just the missing part: with 300 in hand and 1000 needed, goldFor gets 700. The
  // answer stays false after the offer, so the caller must stop here; the dialog is given the
  // building to go on with.
  openOnHud(SmallDialog::creatWithLackMoneyAndType(goldFor(amount - balance), 1, building),
            hud::kDialog.at(20));
  return false;
}

}  // namespace

void DvGM::showTipsToCurScene(const std::string& text, bool goodNews) {
  showTipsToNode(text, Director::shared().running(), goodNews);
}

void DvGM::showTipsToNode(const std::string& text, Node* node, bool goodNews) {
  Scheduler::shared().schedule(engine::call(this, &DvGM::clreanTipsCount), 0, 1, 4);
  // Earlier toasts make room before the new one appears at its fixed place: with three on screen
  // the oldest stands 58 higher than the newest. This happens even if there is no node to show the
  // new text on.
  for (Node* toast : toasts_)
    if (toast) toast->setPosition(toast->position() + Point{0, kToastStep});
  if (!node) return;
  const Size window = Director::shared().windowSize();
  DVLabel* label = addLabel(node, text, {window.width / 2, window.height - 150},
                            {.size = 26,
                             .color = goodNews ? kToastGreen : kToastRed,
                             .fit = window.width - 80,
                             .z = 99999999,
                             .strip = true});
  toasts_.emplace_back(label);
  // A toast lives four seconds, three at full strength and one fading. Then it takes itself out
  // through removeTipLabel(), so nobody else has to remove it.
  label->run(act::sequence(act::delay(3), act::fadeOut(1),
                           act::callWithNode(engine::call(this, &DvGM::removeTipLabel))));
}

void DvGM::removeTipLabel(Node* label) {
  // The list forgets the label before the label leaves its parent, since leaving may end its life.
  // Entries that have become null are swept out on the same occasion.
  std::erase_if(toasts_, [label](Node* toast) { return !toast || toast == label; });
  label->removeFromParent();
}

// Forgets the toasts without removing them: those still on screen finish their own actions, but
// later toasts no longer push them up. removeTipLabel() then finds no entry and still detaches the
// label.
void DvGM::clreanTipsCount() { toasts_.clear(); }

namespace {

// The new scene starts with a still picture of the old one, under a door that closes.
void hop(int pictureTag) {
  // Holds for both directions, the trip home included; setIsBackHome(), called before the hop,
  // tells them apart.
  DvGM::shared()->setisMyHome(false);
  Scene* scene = Scene::create();
  // The picture has to be taken while the old scene is still running, so before replace(). If
  // there is none, the door closes over an empty scene.
  if (Sprite* picture = snapshot(Director::shared().running())) {
    picture->setPosition(Director::shared().center());
    scene->add(picture, 100, pictureTag);
  }
  DVLoadingDoor* door = DVLoadingDoor::creatDoor();
  scene->add(door, INT_MAX);
  door->closeDoor();
  Director::shared().replace(scene);
}

}  // namespace

void DvGM::gotoGhostHouseByFid(int fid, bool visit, int attackLevel, int chapter, int stage) {
  // hop() carries nothing but a picture tag, so the target and the kind of the trip must be stored
  // in this object before it is called.
  setVisit(visit);
  setAtkUid(fid);
  setCid(chapter);
  setSid(stage);
  setAttackLevel(attackLevel);
  setIsBackHome(false);
  setrankPointFix(json::floatAt(DvConfig::shared()->getConfig(), "rankPointFix"));
  hop(-1);
  Platform::sharePlantform()->showFloatButton(false);
}

void DvGM::getReplayDataWithFidAndBattleId(int fid, int battleId) {
  setBattleId(battleId);
  // The zeros also overwrite the level, chapter and stage left by an earlier trip.
  gotoGhostHouseByFid(fid, false, 0, 0, 0);
}

void DvGM::backHome() {
  DVAudioGM::sharedEngine()->endSchedule();
  endTrip();
  // The walkers lose their actions and timers before the path data is cleared and the scene
  // replaced, so that none of them takes another step in between.
  for (auto* walkers : {&getFarmers(), &getHfarmers(), &getH2farmers()})
    for (DVFarmer* walker : *walkers) {
      walker->stopActions();
      walker->unscheduleAll();
    }
  Pathing::clear();
  setIsBackHome(true);
  hop(DVLoadingDoor::kSnapshotTag);
}

// A refusal puts the shop offer on the panel, even when checkOnly is set. Without a panel the
// caller gets just the false.
bool DvGM::payGold(int amount, DVUIController* panel, bool checkOnly) {
  if (pay({&NetAccount::getGold, &NetAccount::setGold}, amount, checkOnly)) return true;
  offerShop(panel);
  return false;
}

bool DvGM::payMagic(int amount, DVUIController* panel, bool checkOnly) {
  if (pay({&NetAccount::getMagic, &NetAccount::setMagic}, amount, checkOnly)) return true;
  offerShop(panel);
  return false;
}

// A lack of credit is answered by false alone, so telling the player is up to the caller.
bool DvGM::payCredit(int amount, DVUIController* panel, bool checkOnly) {
  return pay({&NetAccount::getCredit, &NetAccount::setCredit}, amount, checkOnly);
}

bool DvGM::payOrder(int amount, DVUIController* panel, bool checkOnly) {
  if (pay({&NetAccount::getOrder, &NetAccount::setOrder}, amount, checkOnly)) return true;
  toast("lackoder");
  return false;
}

// Spends at once and refuses in silence; checkGoldShowOnUICtrl() is the test that also tells the
// player.
bool DvGM::payGoldOnUICtrl(int amount) {
  return pay({&NetAccount::getGold, &NetAccount::setGold}, amount, false);
}

// There is no shop in the alliance base.
bool DvGM::checkGoldShowOnUICtrl(int amount, DVUIController* panel) {
  if (ask(ownAccount(), &NetAccount::getGold) >= amount) return true;
  if (getIsAlliance())
    toast("buyGoldInShop");
  else
    openOnHud(SmallDialog::creatUICtrlJumpShop(), hud::kDialog.at(15));
  return false;
}

bool DvGM::checkRaOnCtrl(int amount, DVBuilding* building) {
  return checkResource(ask(shownAccount(), &NetAccount::getRa), amount, goldForShortfall, building);
}
bool DvGM::checkRbOnCtrl(int amount, DVBuilding* building) {
  return checkResource(ask(shownAccount(), &NetAccount::getRb), amount, goldForShortfall, building);
}
// Rc has a steeper price than ra and rb: 200 missing cost about 25 gold here and 1 gold there.
bool DvGM::checkRcOnCtrl(int amount, DVBuilding* building) {
  return checkResource(ask(shownAccount(), &NetAccount::getRc), amount, goldForRareShortfall, building);
}

bool DvGM::hasSoldierToPushLayer(Layer* layer) {
  if (ask(ownAccount(), &NetAccount::getPopulation) != 0) return true;
  toast("lacksoldiers");
  return false;
}

// The orders are gone once this returns true, so the caller should ask only when the attack really
// begins.
bool DvGM::attemptAtk(int unused, DVUIController* panel, int unused2) {
  return payOrder(DvConfig::shared()->getAttackFriendOrder(), panel, false);
}

bool DvGM::attemptAtkBattleByLevel(int level, DVUIController* panel) {
  const int cost = json::intAt(DvConfig::shared()->attackBarrierInfoByLevel(level), "m");
  // The army is checked first, and && stops there, so no magic is spent on an attack without
  // soldiers.
  return hasSoldierToPushLayer(panel) && payMagic(cost, panel, false);
}

DVBuilding* DvGM::getLightBuilding() const { return lightBuilding_; }

void DvGM::setLightBuilding(DVBuilding* building) {
  DVBuilding* old = lightBuilding_;
  // Skipped when the same building is selected again: it is not put down and its menu stays open.
  // A null building ends the selection and does pass through here.
  if (old && old != building) {
    if (player_) player_->putDown(old);
    old->setDrawArea(false);
    BuildingOpUICtrl::closeBuildOperateMenu();
  }
  if (building) building->setDrawArea(true);
  // The old arrows go before new ones come. If old and new are the same building, the other order
  // would strip the arrows just added. Obstacles get the drawn area but no arrows.
  if (old) old->removeMoveArrows();
  if (building && !building->is(Category::Obstacle)) building->addMoveArrows();
  if (building != old) {
    if (old) {
      old->stopClickAction();
      old->showBuildingTip();
    }
    if (building) building->hiddenBuildingTip();
  }
  // Stored last, so whatever the calls above trigger still sees the old building through
  // getLightBuilding().
  lightBuilding_ = building;
}

void DvGM::setWorkerJobStatus() {
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setWorkers();
}

// Times three equal path searches once and keeps the grade, from 1 for a fast device to 5 for a
// slow one. Pathing::init() runs on each call, also when the grade is already known.
int DvGM::getMsCapacity() {
  static int measured = -1;
  Pathing::init();
  if (measured >= 0) return measured;
  const int64_t start = Pathing::millisecondNow();
  for (int i = 0; i < 3; ++i) Pathing::getPath(1281, 409, 0, {}, -1, -1, true, false, 0);
  const int64_t elapsed = Pathing::millisecondNow() - start;
  const int limits[] = {23, 32, 40, 50};
  measured = 1;
  // Adds one for each limit exceeded: 45 ms is above 23, 32 and 40, which gives 4. Exactly 23 ms
  // still gives 1.
  for (int limit : limits) measured += elapsed > limit;
  return measured;
}
