/*
 * Runs the tutorial from a table in which each row says what its steps show, which building they
 * concern, how the map moves there and what ends them. Every step is entered through
 * taskPlanByIndex(), which reports it to the server, finds the building, shows the step and runs
 * the row's own action. check() then polls until the step is fulfilled and enters the next number.
 * At kEnd, finish() restores the HUD and removes the view. initByTaskName() must choose the step
 * before the view enters the scene, as entering starts it.
 */
#include "Classes/ui/tutorial/NewTaskView.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/Pathing.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/army/FactoryUICtrl.h"
#include "Classes/ui/common/Grades.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"

namespace {

// These fit the checkpoints in the table: the task numbered one above a checkpoint begins at that
// checkpoint's step or shortly after it. Checkpoint 2 belongs to step 9 and "n3" begins at 10;
// checkpoint 5 belongs to step 34, where "n6" begins. Change both together.
constexpr int kFirstSteps[] = {1, 3, 10, 13, 28, 34, 44, 50};  // of the tasks "n1" to "n8"
constexpr int kRaid = 9, kFirstAttack = 11, kSecondAttack = 42, kEnd = 53;
constexpr int kLastCheckpoint = 8, kFirstEnemy = 100001, kTroopsToTrain = 20;
constexpr int kClosingRa = 2400, kClosingRb = 3000;
constexpr int kHoldLabelTag = 1, kReportTag = 100, kRayTag = 200;

// A null name means that the step concerns no building.
struct Kind {
  const char *category = nullptr, *name = nullptr;
};
constexpr Kind kHeadquarters{"basement", "basement"}, kMine{"producer", "ra"}, kWell{"producer", "rb"},
    kTower{"tower", "t1"}, kDepot{"storage", "s1"}, kBarracks{"barracks", "b1"};

enum View { Unmoved, Glides, Jumps };  // to the step's building

// What ends a step. A guided button does so too, unless the step waits for a tap on its building.
enum Until { Pressed, Tapped, Built, RaidOver, BattleOver, Ordered, Trained };

// The area reaches above the button, so that the arrow leaves the button's picture free.
GuideAim barButton(int tag) { return {GuideAim::BarButton, {-55, -55, 110, 150}, tag}; }

FactoryUICtrl* trainingPage(const DVBuilding* barracks) {
  return FactoryUICtrl::sharedController(dynamic_cast<const DVBarrack*>(barracks));
}

// initByTaskName() switches these off and free() switches them on again, so a flag added here is
// covered at both ends.
void allowGestures(bool allowed) {
  DVUIConfig* flags = DVUIConfig::shared();
  flags->setDrag(allowed);
  flags->setEnableHold(allowed);
  flags->setIsMoveChoseOther(allowed);
}

}  // namespace

// One row can serve several steps. A checkpoint of 0 reports nothing, and `closesBar` is acted on
// at each check, not only once. `begin` runs after the step has been shown, so it may show
// something else or go straight on to another step.
struct NewTaskView::Row {
  std::vector<int> steps;
  GuideStep shows{};
  Kind building{};
  View view = Unmoved;
  Until until = Pressed;
  int checkpoint = 0;
  bool closesBar = false;
  void (NewTaskView::*begin)() = nullptr;
};

// The returned row lives in a static table, so the reference stays valid and rows can be looked up
// as often as needed. A step must stand in one row only, since the first match wins.
const NewTaskView::Row& NewTaskView::rowOf(int step) {
  using enum GuideStep::Dialog;
  using Self = NewTaskView;
  using Bar = BuildingOpUICtrl;
  const GuideStep text{.dialog = Bottom, .continues = true}, finishNow{Up, barButton(Bar::kComplete)};
  const GuideAim place{GuideAim::PlaceButton, {-25, -25, 50, 50}};
  // The rows are grouped by what they show, so one purchase runs through several of them. The
  // tower takes 4 for the shop's button, 5 for the block, 6 for the card, 7 for the place and 8
  // for finishing it. The well takes 13 to 17 in the same way, the depot 23 to 27 and the barracks
  // 29 to 33.
  static const Row kRows[] = {
      {.steps = {1, 44}, .shows = text},
      {.steps = {2},
       .shows = {Stays, makeCenterRect(120, 110)},
       .building = kMine,
       .view = Glides,
       .until = Tapped},
      {.steps = {3}, .shows = text, .checkpoint = 1},

      // Each building is bought in the shop, which proposes a place as seen from the middle of the window.
      {.steps = {4, 13, 23, 29},
       .shows = {Stays, hudButton(hud::kShopMenu, 120)},
       .building = kHeadquarters,
       .view = Glides},
      // The shop's blocks: defence, resources, army.
      {.steps = {5}, .shows = {Stays, overEdge(160, 72, 240, 200)}},
      {.steps = {14, 24}, .shows = {Up, overEdge(-420, 60, 250, 200)}},
      {.steps = {30}, .shows = {Up, overEdge(-150, 60, 250, 200)}},
      // What is bought there: the tower, the oil well and the barracks, the depot.
      {.steps = {6},
       .shows = {Stays, overEdge(-410, 220, 200, 250)},
       .building = kHeadquarters,
       .view = Jumps},
      {.steps = {15, 31},
       .shows = {Bottom, overEdge(-150, 250, 260, 180)},
       .building = kHeadquarters,
       .view = Jumps},
      {.steps = {25},
       .shows = {Bottom, overEdge(140, 240, 210, 200)},
       .building = kHeadquarters,
       .view = Jumps},
      {.steps = {7, 16, 32}, .shows = {Up, place}, .building = kHeadquarters, .view = Jumps},
      {.steps = {26}, .shows = {Stays, place}, .building = kHeadquarters, .view = Jumps},
      {.steps = {8}, .shows = finishNow, .building = kTower, .until = Built},
      {.steps = {17}, .shows = finishNow, .building = kWell, .until = Built},
      {.steps = {27}, .shows = finishNow, .building = kDepot, .until = Built},
      {.steps = {33}, .shows = finishNow, .building = kBarracks, .view = Jumps, .until = Built},
      {.steps = {18, 22}, .shows = text, .closesBar = true},
      {.steps = {28}, .shows = text, .checkpoint = 4, .closesBar = true},
      {.steps = {34}, .shows = text, .checkpoint = 5, .closesBar = true},

      // The raid and the answer to it. Where something was finished just before, the worker stands at the
      // bottom: above, the message that tells so would lie over his words.
      {.steps = {kRaid},
       .shows = {.dialog = Bottom},
       .building = kTower,
       .view = Glides,
       .until = RaidOver,
       .checkpoint = 2,
       .closesBar = true,
       .begin = &Self::startRaid},
      {.steps = {10}, .shows = text, .building = kTower, .begin = &Self::endRaid},
      {.steps = {kFirstAttack}, .until = BattleOver, .checkpoint = 3, .begin = &Self::leaveForFirstAttack},

      // The second builder
      {.steps = {19}, .shows = {.aim = hudButton(hud::kBuildersBar, 40), .arrowLift = -50}},
      {.steps = {20}, .shows = {Stays, overEdge(-420, 220, 200, 200)}},
      {.steps = {21}, .shows = {Up, fromMiddle(-110, -184, 222, 68)}},

      // Troops, and the second attack
      {.steps = {35},
       .shows = {Stays, makeCenterRect(220, 60)},
       .building = kBarracks,
       .view = Glides,
       .until = Tapped,
       .begin = &Self::clearSelection},
      {.steps = {36}, .shows = {Up, barButton(Bar::kTrain)}, .building = kBarracks},
      {.steps = {37},
       .shows = {Low, overEdge(-420, 270, 140, 110)},
       .building = kBarracks,
       .until = Ordered,
       .begin = &Self::askToHold},
      {.steps = {38},
       .shows = {Stays, fromMiddle(-300, 110, 210, 72)},
       .building = kBarracks,
       .until = Trained,
       .closesBar = true,
       .begin = &Self::endHolding},
      {.steps = {39}, .shows = text, .building = kBarracks, .closesBar = true},
      {.steps = {40}, .shows = {Bottom, hudButton(hud::kAttackMenu, 120)}},
      {.steps = {41}, .shows = {Bottom, fromMiddle(-330, 29, 140, 66)}},
      {.steps = {kSecondAttack}, .until = BattleOver, .checkpoint = 6},
      {.steps = {43}, .begin = &Self::skipReport},

      // A name, the headquarters' second level, and a goal
      {.steps = {45}, .begin = &Self::addNamePanel},
      {.steps = {46},
       .shows = {Stays, makeCenterRect(200, 140)},
       .building = kHeadquarters,
       .view = Glides,
       .until = Tapped,
       .begin = &Self::removeNamePanel},
      {.steps = {47}, .shows = {Up, barButton(Bar::kUpgrade)}, .building = kHeadquarters},
      {.steps = {48},
       .shows = {Stays, fromMiddle(60, -266, 220, 66)},
       .building = kHeadquarters,
       .begin = &Self::aimAtEventPrice},
      {.steps = {49}, .shows = finishNow, .building = kHeadquarters, .until = Built},
      {.steps = {50},
       .shows = {Bottom, hudButton(hud::kAchievementsMenu, 40)},
       .checkpoint = 7,
       .closesBar = true},
      {.steps = {51}, .shows = {.dialog = Bottom, .aim = fromMiddle(200, 130, 166, 56), .arrowLift = 15}},
      {.steps = {52}, .shows = {.dialog = Center, .continues = true}, .begin = &Self::celebrate},
      {.steps = {55, 56, 57, 58}, .shows = {.continues = true}},
  };
  // For numbers without a row, such as 12, between the first attack and the next purchase: no
  // arrow and no continue button, just waiting for the activation flag.
  static const Row kWaits{};
  const Row* row =
      std::ranges::find_if(kRows, [&](const Row& row) { return std::ranges::count(row.steps, step) > 0; });
  return row == std::end(kRows) ? kWaits : *row;
}

bool NewTaskView::init() {
  // The option stays off until finish() sets it again; free() does not touch it.
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setEventOption(false);
  return GuideOverlay::init();
}

void NewTaskView::initByTaskName(const std::string& name) {
  // A plain number such as "12" names a step directly. "n3" reads as 0 here and becomes 10 in the
  // loop below. An unknown name stays at 0, which has no row. The clamp keeps the value within an
  // int.
  step_ = static_cast<int>(std::clamp(std::strtol(name.c_str(), nullptr, 10), -999L, 999L));
  for (size_t task = 0; task < std::size(kFirstSteps); ++task)
    if (name == "n" + std::to_string(task + 1)) step_ = kFirstSteps[task];
  // Moves 11 to 13 and 42 to 44, past the fight and the step that follows it.
  if (rowOf(step_).until == BattleOver) step_ += 2;  // the attack has been fought
  // A view that starts this late has not shown step 4, whose aim brings the shop's button onto the
  // HUD.
  if (step_ > kRaid) showOnHud(hud::kShopMenu, true);
  allowGestures(false);
}

// --- Entering a step

void NewTaskView::taskPlanByIndex(int step) {
  // The new step accepts a touch even within the second in which the last one ended.
  lastTouch_ = -1;
  log("newTaskIndex:%d", step);
  DvGM::shared()->setCurTaskIndex(step);
  NetAPI::shareInstance()->guideRecord(step);
  // The end has no row, so it leaves before step_ changes. finish() takes the view off the scene,
  // and nothing of a step may be set up after that.
  if (step == kEnd) return finish();

  // Must be set before lookAtTarget() and before the row's action, as both go by it.
  step_ = step;
  const Row& row = rowOf(step);
  if (row.checkpoint > 0) NetAPI::shareInstance()->guideStepRecord(row.checkpoint);
  const BaseBody* home = currentBody(true);
  target_ = home && row.building.name ? home->building(row.building.category, row.building.name) : nullptr;
  lookAtTarget();

  GuideStep shows = row.shows;
  // A building that is not there can be neither tapped nor finished. The arrow is dropped and the
  // step gets a continue button, or the player would be stuck.
  if (row.building.name && !target_) shows = {.dialog = shows.dialog, .continues = true};
  const std::string key = "guide" + std::to_string(step);
  show(shows, I18N::getInstance()->has(key) ? tr(key) : "");
  // Must stay last: skipReport() enters the next step from within this call, and whatever followed
  // would act on the wrong step.
  if (row.begin) (this->*row.begin)();
}

// Looks at the middle of a cell: from a corner, a new building could land on any of four.
void NewTaskView::lookAtTarget() {
  const View view = rowOf(step_).view;
  const MapLayer* map = ask(currentBody(true), &BaseBody::getMapLayer);
  if (!target_ || !map || view == Unmoved) return;
  const Point middle = Pathing::toISO(target_->getUnitPosition());
  DVPanZoomController* controller = map->getZoomController();
  if (view == Glides) return controller->centerPixelsActionOnPoint(middle);
  // A glide from an earlier step may still be running and would pull the map away from the place
  // set here.
  controller->cancelCenterAction();
  controller->centerOnPoint(middle);
}

void NewTaskView::leaveForFirstAttack() {
  DVWeaponsSystem::freeWeaponsMember();
  DvGM::shared()->gotoGhostHouseByFid(kFirstEnemy, false, 1, 0, 0);
  DVUIConfig::shared()->setIsOpenView(true);
}

// Step 35 begins with this because targetWasTapped() takes an open bar with the target chosen for
// a tap. A choice left from before would end the step at once.
void NewTaskView::clearSelection() {
  DvGM* game = DvGM::shared();
  if (PlayerBody* home = game->getPlayer()) home->setEditMode(false);
  game->setLightBuilding(nullptr);
  BuildingOpUICtrl::closeBuildOperateMenu();
}

// The label hangs on the arrow and so bounces with it, until endHolding() removes it in the next
// step.
void NewTaskView::askToHold() { addLabel(arrow_, tr("hold"), {35, 50}, {.fit = 130, .tag = kHoldLabelTag}); }

// The finger that is still down would go on ordering troops for which there is no room.
void NewTaskView::endHolding() {
  arrow_->remove(kHoldLabelTag);
  Touches::shared().cancelAll();
}

// Step 43 exists for this alone: it enters 44 while it is itself being entered.
void NewTaskView::skipReport() {
  Director::shared().running()->remove(kReportTag);
  taskPlanByIndex(step_ + 1);
}

// In the event the usual price is struck out, and the button that pays stands to the right of it.
void NewTaskView::aimAtEventPrice() {
  // Shows the step a second time with another aim. Without a target the step has its continue
  // button instead, which this would take away, hence the test.
  if (target_ && getIsFullSpeedUpgradeOpen()) show({.aim = fromMiddle(175, -266, 190, 50)}, tr("guide48"));
}

void NewTaskView::celebrate() {
  continueLabel_->setText(tr("confirm"));
  // The ray is a child of the HUD and would outlive this view, so it has a tag by which free()
  // removes it.
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl())
    addRay(hud, Director::shared().center(), 4.8f, 1, kRayTag);
}

// --- Going on

void NewTaskView::continueButClick() {
  // Both the button and, by way of touchedText(), a touch anywhere on the window arrive here.
  if (indexIsContinue()) GuideOverlay::continueButClick();
}

bool NewTaskView::touchBegan(Touch* touch) {
  // The player may order troops as fast as he likes.
  const bool orders = rowOf(step_).until == Ordered && highlight_.contains(touch->location);
  // Returning false before the base class is asked lets the touch through and leaves its limit of
  // one touch a second out of play.
  return !orders && GuideOverlay::touchBegan(touch);
}

void NewTaskView::check() {
  // A step that waits for a tap ignores the activation flag. It needs no followAim() either, as
  // its area is fixed to the middle of the window and the map is brought there.
  if (rowOf(step_).until != Tapped)
    GuideOverlay::check();
  else if (targetWasTapped())
    taskPlanByIndex(step_ + 1);
  // The step entered above may have been the end, which takes the view off the scene. There is
  // then no step left to test or tidy.
  if (!parent()) return;
  // The row is read anew, so a step that is already fulfilled when it begins is passed in the same
  // check.
  if (isDone()) taskPlanByIndex(step_ + 1);
  tidy();
}

// A finger beside the building may have dragged the map away, or have chosen a neighbour.
bool NewTaskView::targetWasTapped() {
  if (!target_) return false;
  // Once nothing is left to collect, the tap has done its work, and no bar needs to open. A mine
  // that was empty from the start passes as well.
  if (const auto* mine = dynamic_cast<DVProducer*>(target_.get()); mine && !mine->isCollectable())
    return true;
  if (BuildingOpUICtrl::isVisable()) {
    if (DvGM::shared()->getLightBuilding() == target_.get()) return true;
    // The bar belongs to another building. Closing it leaves the player free to try again.
    clearSelection();
  }
  // Waits until the finger is lifted, so that the map is not pulled away during a drag.
  if (Touches::shared().fingers() == 0) lookAtTarget();
  return false;
}

bool NewTaskView::isDone() const {
  switch (rowOf(step_).until) {
    case Built:
      return target_ && target_->getStatus() == kStateIdle;
    case RaidOver:
      return raidIsOver();
    case BattleOver: {
      // There may be no battle yet while the scene changes; the step then goes on waiting.
      const BattleLogic* battle = BattleLogic::running();
      return battle && battle->isAllSolidersIn() && battle->isFinishBattle();
    }
    case Ordered: {
      const FactoryUICtrl* page = trainingPage(target_);
      // Troops on order count along with those there already: a population of 12 and 8 more in the
      // queue make 20 and end the step. With the training page closed it cannot end this way.
      return page &&
             page->getQueuedPopulation() + ask(ownAccount(), &NetAccount::getPopulation) >= kTroopsToTrain;
    }
    case Trained: {  // the training may have ended by itself, and the button with it
      const auto* barracks = dynamic_cast<const DVBarrack*>(target_.get());
      return barracks && barracks->getOrderName().empty();
    }
    // Pressed and Tapped are dealt with in check().
    default:
      return false;
  }
}

// Closes what the steps before have opened.
void NewTaskView::tidy() {
  const Row& row = rowOf(step_);
  if (!row.closesBar) return;
  if (BuildingOpUICtrl::isVisable()) BuildingOpUICtrl::closeBuildOperateMenu();
  // The page closes only in a step with a continue button. Step 38 closes the bar too but has
  // none, so the page stays open for it.
  if (FactoryUICtrl* page = trainingPage(target_); page && row.shows.continues) page->closeMenu(nullptr);
}

// --- The end

void NewTaskView::finish() {
  using namespace hud;
  // Until now only those parts were brought onto the HUD that a step pointed at, so all are shown
  // here, whatever the step from which this view started.
  for (int tag : {kXpBar, kSmithyMenu, kSettingsMenu, kCreditBar, kBuildersBar, kWarPointBar, kShieldBar,
                  kBattleLogMenu, kAttackMenu, kShopMenu, kMessagesMenu, kStrategyMenu, kAchievementsMenu})
    showOnHud(tag, true);
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud) hud->setEventOption(true);
  if (NetAccount* account = ownAccount()) {
    account->setRa(kClosingRa);
    account->setRb(kClosingRb);
  }
  NetAPI::shareInstance()->guideStepRecord(kLastCheckpoint);
  // free() comes first, as it stops the scheduled check. The textures go last, after the view with
  // its pictures has left the scene.
  free();
  removeFromParent();
  dropTextures();

  if (BaseBody* home = currentBody(true)) home->initlizeNpc();
  updateMessageConfig([](Json::Value& config) { json::into(config, "dSign", "t") = serverTime(); });
  NetAPI::shareInstance()->getNotice();
  if (hud) hud->msgCenterMenu();
  // The mark sits on the button's upper right corner, 4 and 5 beyond its edges. Without a HUD
  // there is no button and no mark.
  if (Node* button = hudButtonUnder(kAchievementsMenu))
    addIcon(button, "attention_icon.png", {button->width() + 4, button->height() + 5},
            {.anchor = {1, 1}, .z = 2, .tag = kTutorialMark});
}

void NewTaskView::free() {
  DvGM::shared()->setCurNewTask(false);
  allowGestures(true);
  // Each show() turns panning off again, so this holds only because no further step is shown.
  enablePanning(true);
  unscheduleAll();
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return;
  hud->remove(kRayTag);
  if (firstPurchaseCountsDouble()) hud->setFirstDoubleItemVisible(true);
}

// Goes past finish() and free(): the whole game is loaded anew, and the view is not taken down
// step by step.
void NewTaskView::jumpNewTask() {
  NetAPI::shareInstance()->jumpNewtask();
  reloadGame();
}
