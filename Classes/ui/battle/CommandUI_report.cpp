// The end of the battle, and the scene of its report.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/nodes/Snapshot.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

constexpr float kPatience = 15;  // seconds for the server to settle a battle
constexpr int kHomeMenu = 1001, kHomeButton = 10010;

// The report's buttons call the HUD, and the way home leads over the map: both live as long as this scene.
class ReportScene : public Scene {
 public:
  RefPtr<Node> battlefield;
};

void pointAtHomeButton(Node* report) {
  addIcon(report, "UI/guide_arrow.png", {480, 100}, {.anchor = {0.5f, 0}, .z = 100})
      ->run(act::forever(act::sequence(act::moveBy(0.6f, {0, 20}), act::moveBy(0.6f, {0, -20}))));
}

}  // namespace

// --- The way to the report

void CommandUI::ToShowBattleReport() {
  if (DvGM::shared()->getCurNewTask() || rewardTaken_) return;
  if (!getBattleStarted()) {
    isChanging_ = false;  // who leaves gives up his search for another opponent
    return delayToShowBattleReport();
  }
  SmallDialog* question = SmallDialog::creatToShowBattleReport();
  question->getSmallLabel()->setText(endQuestion());
  add(question, 100, kDialog);
}

// What the battle costs is taken once its preparation is over, also from an attacker who has only looked.
std::string CommandUI::endQuestion() const {
  const bool raid = mode_ == BattleMode::Player, contest = mode_ == BattleMode::Contest;
  const bool duel = contest && DvGM::shared()->getQualifying();
  const bool unfought = raid && battleLogic_->getSoldiersTotal().counts().empty();
  std::string question = tr(duel           ? "isEndBattleDuel"
                            : !unfought    ? mode().endQuestion
                            : isShielded() ? "isEndBattleUnfoughtShield"
                                           : "isEndBattleUnfought");
  const int defeat = raid ? warpointlostTrue() : contest && !duel ? rankingPointLostMax() : 0;
  if (defeat < 0 && battleLogic_->cupNum() == 0) question += "\n" + tr("isEndBattleNoStar");
  if (raid && DvGM::shared()->getRevengeId() != 0) question += "\n" + tr("isEndBattleRevenge");
  return question;
}

void CommandUI::toGetReward() {
  if (std::exchange(rewardTaken_, true)) return;
  robValueScheduler();
  if (!isSettledByServer()) return delayToShowBattleReport();
  endFighting();
  battleLogic_->endBattleByExit(false);
  run(act::sequence(act::delay(kPatience), act::call(call(this, &CommandUI::leaveWithoutReport))));
}

// An elite stage that was not won has no prize to wait for.
bool CommandUI::isSettledByServer() const {
  return mode().hud.serverSettles && (mode_ != BattleMode::Advanced || isWon());
}

void CommandUI::leaveWithoutReport() {
  if (!awaitsReport()) return;
  reportShown_ = true;
  goHome();
}

void CommandUI::delayToShowBattleReport() { retreat(); }

void CommandUI::retreat() {
  mode_ == BattleMode::AllianceInstance ? showAlliacneFuBenBattleReport() : showBattleReport();
}

// From here on nothing changes the result.
void CommandUI::endFighting() {
  DvGM::shared()->setisEndBattle(true);
  remove(hud::kSettings.tag);
  if (GhostBody* enemy = DvGM::shared()->getGhost()) enemy->stopDropping();
  stopClocks();
  unschedule(call(this, &CommandUI::allianceBorne));
  for (DVMagic* strike : magicArray_) {
    strike->unscheduleAll();
    strike->stopActions();
    strike->stopAdd();
  }
  if (!defenderBody_) return;
  for (Soldier* unit : defenderBody_->getinWorldSoldier()) unit->stopActions();
  defenderBody_->getMapLayer()->stopActions();  // blows that have not landed yet
}

// --- The reports

// False where there is no report to fill: a battle without a drop ends at home.
bool CommandUI::openReport() {
  if (reportShown_ || isChanging_) return false;
  reportShown_ = true;
  DVAudioGM::sharedEngine()->stopBackgroundMd();
  setVisible(false);
  endFighting();
  DvGM::shared()->setlastPlayerID(0);
  if (!getBattleStarted()) {
    if (!isVisit_) exitBattleWithoutThrowSoldier();
    goHome();
    return false;
  }

  Director& director = Director::shared();
  auto* scene = make<ReportScene>();
  if (Sprite* still = snapshot(director.running())) {
    still->setPosition(director.center());
    scene->add(still, 1);
  }
  scene->battlefield = parent();
  scene->battlefield->removeFromParent();
  director.replace(scene);

  reportNode_ = addFrame(scene, Style::Window, kDesignArea, director.center(), {.z = 2, .tag = kReportTag});
  addIcon(reportNode_, "UI/gameover/gameover_shadow.png", {480, 620}, {.anchor = {0.5f, 1}, .z = 0});
  addIcon(reportNode_, "ribbon.png", {480, 416});
  addButton(addMenu(reportNode_, priority::kPanelMenu, kHomeMenu, kHomeMenu), kBlueButton.withTextSize(28),
            tr("battle.goHome"), {480, 56}, call(this, &CommandUI::goHome), {.tag = kHomeButton})
      ->setScale(1.2f);
  addUnitsUsed();
  return true;
}

void CommandUI::showBattleReport() {
  if (!openReport()) return;
  const int stars = battleLogic_->cupNum();
  addStarRow(stars > 0);
  addGains();
  addCommanderXp();

  if (attackLevel_ == 0 && stars > 0) AchievementInfo::shareInstance()->setAchievemen(kAchieveFirstStar, 1);
  if (mode_ == BattleMode::Contest)
    battleLogic_->endAttackRankintBattle();
  else if (!isSettledByServer())
    battleLogic_->endBattleByExit(false);

  if (!DvGM::shared()->getCurNewTask()) return;
  pointAtHomeButton(reportNode_);
  NetAPI::shareInstance()->guideRecord(DvGM::shared()->getCurTaskIndex());
}

void CommandUI::showArenaRankingBattleReport() {
  if (!openReport()) return;
  addStarRow(isWon());
  if (!isWon()) showResultEffect();
  addArenaGains();
}

void CommandUI::showAlliacneFuBenBattleReport() {
  if (openReport()) addInstanceGains();
}
