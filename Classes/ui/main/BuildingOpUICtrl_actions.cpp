// The actions of the bar that open a panel, end a job, collect or remove.
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/alliance/ApplyAllianceSoldier.h"
#include "Classes/ui/army/ArmsUICtrl.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/CommandCenterUICtrl.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/BarOffers.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/InfoUICnmeroller.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/TowerPmUICtrl.h"
#include "Classes/ui/main/UpgradeUIController.h"
#include "Classes/ui/social/SystemMsgUIController.h"

namespace {

// The account of the alliance base that is shown; null in the own base.
const NetAccount* allianceAccount() { return DvGM::shared()->getIsAlliance() ? shownAccount() : nullptr; }

// As the server counts: unlike the price shown, it may fall to 0.
int chargeToFinish(const DVBuilding* building) {
  return truncated(goldToFinish(building) * fullSpeedShare(UpgradeShare::Gold));
}

// Neither checks nor takes gold; both callers do that themselves.
void finishJob(DVBuilding* building) {
  shownBuildingSystem()->speedUpBuildByBuilding(building);
  cheer("buildingComplete");
}

}  // namespace

// --- Panels

void BuildingOpUICtrl::info(Node* sender) {
  InfoUICnmeroller::pushLayerWithBuilding(building_, kindUi(building_).info);
}

void BuildingOpUICtrl::upgrade(Node* sender) {
  // Null in the own base, so the posts are tested only in an alliance base; the && also keeps the
  // conditions below from reading a null member.
  const NetAccount* member = allianceAccount();
  if (member && refused({{member->getAlliancePos() == kPlainMember, "AllianceSkillMemberCantUpgrade"},
                         {member->getAlliancePos() == kNoPost, "AllianceSkillAlreadyInBase"}}))
    return;
  tellTutorial();
  // A tech center that is training opens its training panel instead of the upgrade panel, and the
  // toast tells the player why.
  if (ask(buildingAs<DVTechCenter>(), &DVTechCenter::getIsTraining)) {
    openfeatures(sender);
    return toast("needSpeedTraining");
  }
  // Kinds whose upgrade code is kPanelNone open nothing here.
  if (const PanelCode code = kindUi(building_).upgrade; code != kPanelNone)
    UpgradeUIController::pushLayerWithBuilding(building_, code);
}

void BuildingOpUICtrl::openfeatures(Node* sender) {
  tellTutorial();
  // Only a tech center goes on to the training panel; other kinds with a training or research
  // button get ArmsUICtrl.
  if (!building_->is(Category::TechCenter)) return openOnHud(ArmsUICtrl::create(building_), hud::kPanel);
  TrainingUICtrl::pushLayerToSceneWithBuilding(building_);
  openOnHud(TrainingUICtrl::shared(), hud::kPanel);
}

void BuildingOpUICtrl::gem(Node* sender) {
  // The button for locked gems leads here too, and this refusal is its answer.
  if (refusedBelowHeadquarters(kGemsLevel)) return;
  TowerPmUICtrl::pushLayerWithBuilding(buildingAs<DVTower>());
  openOnHud(TowerPmUICtrl::shared(), hud::kTowerGems);
}

void BuildingOpUICtrl::hero(Node* sender) { openOnHud(HeroUICtrl::create(building_), hud::kPanel); }
void BuildingOpUICtrl::commandeCenter(Node* sender) { openOnHud(CommandCenterUICtrl::create(), hud::kPanel); }
void BuildingOpUICtrl::alliance(Node* sender) { openOnHud(AllianceUICtrl::create(), hud::kAlliance); }
void BuildingOpUICtrl::notice(Node* sender) { openOnHud(SystemMsgUIController::create(), hud::kNotices); }

void BuildingOpUICtrl::enterAlliance(Node* sender) {
  closeBuildOperateMenu();  // from here on the base shown counts as the alliance's
  DvGM::shared()->setIsAlliance(true);
  DvGM::shared()->gotoGhostHouseByFid(0, false, 0, 0, 0);
}

void BuildingOpUICtrl::reinforcements(Node* sender) {
  // showReinforcementState only greys the button, which can still be pressed, so both conditions
  // are tested again here.
  if (refused({{reinforcementsAreFull(), "allianceIsFull"}, {reinforceCooldown() > 0, "allianceReinTip"}}))
    return;
  if (auto* dialog = ApplyAllianceSoldier::create()) {
    dialog->setIsPlayAction(false);
    openOnHud(dialog, hud::kPanel);
  }
  // Closes the bar even when no dialog could be made.
  closeBuildOperateMenu();
}

void BuildingOpUICtrl::confirReinforcements(Node* sender) {
  ApplyAllianceSoldier::askAlliance(tr("needalliancesoldier"));
}

// --- Jobs

void BuildingOpUICtrl::complete(Node* sender) {
  if (!shownWorkers()->mayFinishJobs()) return;
  // The job may have ended since the row was drawn; the row is then rebuilt and nothing is
  // charged.
  if (!building_->isBeingBuilt()) return reopen();
  // With a current new task there is no question. The price is read before finishJob, while the
  // job still exists, and the payment is capped at what the player owns: a price of 10 with 6 gold
  // takes 6.
  if (DvGM::shared()->getCurNewTask()) {
    const int gold = goldToFinish(building_), owned = ask(ownAccount(), &NetAccount::getGold);
    finishJob(building_);
    closeBuildOperateMenu();
    DvGM::shared()->payGoldOnUICtrl(std::min(gold, owned));
    return tellTutorial();
  }
  // A function rather than a number, so that it can be worked out again while the question is
  // open. It holds its own weak pointer, and kOver says that the building is gone or its job has
  // ended.
  const auto price = [building = building_] {
    return building && building->isBeingBuilt() ? chargeToFinish(building) : kOver;
  };
  const auto question = [building = building_](int, const Callback<Node*>& yes) {
    return SmallDialog::creatCompleteBuilding(goldToFinish(building), yes);
  };
  if (DvGM::shared()->checkGoldShowOnUICtrl(price(), nullptr))
    offerForGold({price, question, call(this, &BuildingOpUICtrl::completeBuilding)},
                 MainUICtrl::shareMainUICtrl(), {.z = 2});
}

// Runs after the player has agreed, which may be much later, so the right to finish jobs, the gold
// and the job itself are checked again. If the job no longer runs as shown, the row is rebuilt
// before any gold is taken.
void BuildingOpUICtrl::completeBuilding(int gold) {
  if (!shownWorkers()->mayFinishJobs() || !DvGM::shared()->checkGoldShowOnUICtrl(gold, nullptr)) return;
  if (!shownWorkers()->runsAsShown(building_)) return reopen();
  DvGM::shared()->payGoldOnUICtrl(gold);
  if (DVBuilding* lit = DvGM::shared()->getLightBuilding()) lit->setDrawArea(true);
  finishJob(building_);
  reopen();
}

void BuildingOpUICtrl::stopBuild(Node* sender) {
  openOnHud(SmallDialog::creatUICtrlCancel(building_), hud::kCancelDialog.at(INT_MAX));
}

// --- Collecting

void BuildingOpUICtrl::collect(Node* sender) {
  shownBuildingSystem()->collectProduce(buildingAs<DVProducer>());
}

void BuildingOpUICtrl::collectAll(Node* sender) {
  // The button for a locked "collect all" has the same action, so the VIP level is tested here and
  // not only when the row is made.
  if (ownVipLevel() < kCollectAllFromVip) return toast("needviplevel", kCollectAllFromVip);
  // A reference to the list kept by DvGM, not a copy. It is cleared first so that entries from an
  // earlier round are not sent again.
  std::vector<std::string>& entries = DvGM::shared()->getCollectAllData();
  entries.clear();
  // For each resource, idle producers are emptied in turn until one does not give up everything;
  // the break ends only that resource. If the second of three ra producers returns anything but
  // kCollectedAll, the third is left alone and the rb producers follow. Busy producers are skipped
  // without ending the round.
  for (Resource resource : kResources)
    for (DVBuilding* producer : shownBuildingSystem()->getBuildArrayByCategory("producer", keyOf(resource)))
      if (producer->getStatus() == kStateIdle &&
          static_cast<DVProducer*>(producer)->collect(true) != kCollectedAll)
        break;
  if (entries.empty()) return;
  for (const char* sound : {"collection1.mp3", "collection2.mp3"}) playSound(sound, 1.2f);
  std::string joined;
  // The entries are joined with colons: "a" and "b" become "a:b".
  for (const std::string& entry : entries) joined += (joined.empty() ? "" : ":") + entry;
  NetAPI::shareInstance()->takeAllResource(joined);
}

// What does not fit into the storages stays in the bastion, as it does in a producer.
void BuildingOpUICtrl::collectABAll(Node* sender) {
  auto* bastion = buildingAs<DVAllianceBuilding>();
  NetAccount* account = ownAccount();
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  const DVBuffInfo* buffs = currentBuffInfo(true);
  // Indexed by the value of Resource, so the order must stay ra, rb, rc. The third has no bonus,
  // and without buffs the first two are 1 as well.
  const float factors[] = {buffs ? buffs->getBaseBuffSelfRaAdd() : 1,
                           buffs ? buffs->getBaseBuffSelfRbAdd() : 1, 1};
  // A working copy: the bastion itself is written only after the loop, and only if something was
  // taken.
  Resources left{bastion->getRa(), bastion->getRb(), bastion->getRc()}, taken;
  for (Resource resource : kResources) {
    if (left[resource] <= 0) continue;
    const Collection gain = collectInto(stockOf(account, resource), capacityOf(account, resource),
                                        left[resource], 0, factors[static_cast<int>(resource)]);
    setStock(account, resource, gain.stock);
    taken[resource] = gain.collected;
    // When nothing was collected the amount in the bastion stays as it was, and the remainder is
    // not used.
    if (gain.result != kCollectedNothing) left[resource] = gain.remainder;
    if (gain.result != kCollectedAll && hud) hud->showFullResByName(keyOf(resource));
  }
  // With nothing taken, neither the bastion is changed nor the server called; the HUD may still
  // have shown which storages are full.
  if (taken == Resources()) return;
  bastion->setRa(left.ra);
  bastion->setRb(left.rb);
  bastion->setRc(left.rc);
  if (hud) hud->showAllianceCollect(taken.ra, taken.rb, taken.rc, bastion);
  NetAPI::shareInstance()->collcetResInAlliance();
}

void BuildingOpUICtrl::collectBox(Node* sender) {
  // Belongs to the CollectBox button alone, so the building is expected to be a box. An
  // uncollectable box only looks grey and can still be pressed, hence the test.
  if (auto* box = buildingAs<DVBox>(); box->isCollectable()) shownBuildingSystem()->collectBox(box);
}

// --- Removing

void BuildingOpUICtrl::removeObstacle(Node* sender) {
  // Works on the selected building, not on building_, since it can also be called from outside the
  // bar. The cast gives null for no selection or another kind, and then nothing happens.
  if (auto* obstacle = dynamic_cast<DVObstacle*>(DvGM::shared()->getLightBuilding()))
    BuilderJob(obstacle).begin();
}

void BuildingOpUICtrl::isRemoveBuilding(Node* sender) {
  openOnHud(SmallDialog::creatUICtrlRemoveBuilding(building_), hud::kDialog);
}
