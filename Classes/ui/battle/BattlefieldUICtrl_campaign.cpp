// The campaign's map in the attack menu.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kStagesOnPage = 10, kStarsOfStage = 3;
// Stage 7 has tag 17, and calledSelectedBtn subtracts the same number to get the stage back.
constexpr int kStageTags = 10;  // a stage's button has this tag plus its number
constexpr Size kPageSize{944, 378};

// clang-format off
constexpr struct Page {
  // Goes into the file name of the background; the three middle pages share picture 2.
  int picture;
  // In the order of the stages: entry 0 of the third page is stage 21.
  Point stages[kStagesOnPage];
} kPages[] = {
    {1, {{92, 259}, {201, 197}, {295, 109}, {414, 209}, {523, 260},
         {680, 268}, {608, 147}, {727, 109}, {800, 223}, {914, 115}}},
    {2, {{70, 240}, {219, 273}, {194, 120}, {374, 138}, {412, 262},
         {563, 180}, {695, 259}, {761, 200}, {849, 113}, {920, 180}}},
    {2, {{70, 240}, {219, 273}, {194, 120}, {374, 138}, {412, 262},
         {563, 180}, {695, 259}, {761, 200}, {849, 113}, {920, 180}}},
    {2, {{70, 240}, {219, 273}, {194, 120}, {374, 138}, {412, 262},
         {563, 180}, {695, 259}, {761, 180}, {849, 113}, {892, 268}}},
    {3, {{70, 222}, {201, 171}, {276, 267}, {415, 244}, {382, 117},
         {517, 166}, {612, 264}, {675, 137}, {788, 228}, {860, 139}}}};
// clang-format on
constexpr Point kStarPlaces[kStarsOfStage] = {{9, 76}, {34, 81}, {59, 76}};

// `member` is the key in a stage's loot object, `x` the left edge of the icon; the amount follows
// the icon.
constexpr struct {
  const char *member, *icon;
  float x;
} kLoot[] = {{"ra", "icon_ra.png", 170}, {"rb", "icon_rb.png", 310}, {"c", "icon_credit.png", 430}};

// Brings the last stage that is open into view.
float scrollFor(int stage) { return stage <= 5 ? 0 : stage >= 45 ? -3790 : (stage - 4) * -95.7f; }

void addStageName(Node* sign, int stage, Point place, Color color) {
  addLabel(sign, tr("checketpoint.level") + std::to_string(stage), place,
           {.size = 20, .color = color, .fit = 80, .z = 5});
}

}  // namespace

// Stages count from 1 and the keys are their decimal numbers, so stage 12 is looked up as "12".
const Json::Value& BattlefieldUICtrl::progressOf(int stage) const {
  return json::get(stageProgress_, std::to_string(stage));
}

void BattlefieldUICtrl::addCampaign() {
  // Without a home body the progress stays empty, and every stage is drawn as locked.
  if (const BaseBody* home = currentBody(true)) stageProgress_ = home->getGchJsonValue();
  // The number of entries is the number of open stages, capped at 50. With 12 entries stages 1 to
  // 12 are open, and 12, the latest, is selected at the start.
  selectedStage_ = unlockedStageCount_ = std::min(json::size(stageProgress_), kStages);
  int stars = 0;
  for (int stage = 1; stage <= kStages; ++stage)
    stars += std::clamp(json::intAt(progressOf(stage), 1), 0, kStarsOfStage);
  // Each stage adds 0 to 3 stars, so the sum cannot pass the 150 shown after the slash.
  addLabel(this, formatText("%d/%d", stars, kStages * kStarsOfStage), {77, 301},
           {.size = 18, .anchor = {0, 0}, .z = 4});
  // Must exist before showLoot, which fills it and uses it without a test.
  lootBar_ = addIcon(this, "UI/mainui/resources_bg.png", {480, 620}, {.z = 4});
  showLoot();

  // Created with no width and no rows; the settings below come first, and the real width makes the
  // pages appear.
  stageTable_ =
      addList(this, {12, 247, 0, kPageSize.height}, kPageSize, 0, call(this, &BattlefieldUICtrl::fillPage));
  stageTable_->setDirection(ScrollView::Direction::Horizontal);
  stageTable_->setBounces(false);
  stageTable_->setCount(std::size(kPages));
  // Up to stage 5 the map stays at its left end. Stage 12 gives (12 - 4) * -95.7 = -765.6, and
  // from stage 45 on the offset is fixed at -3790, close to the right end: five pages of 944 less
  // the view of 928 make 3792.
  stageTable_->setOffset({scrollFor(unlockedStageCount_), 0});
  stageTable_->setViewSize({928, kPageSize.height});  // last, so that only the pages seen here are ever made
  stageTable_->setScrollEnabled(!DvGM::shared()->getCurNewTask() && !DvGM::shared()->getInEquipTask());
}

void BattlefieldUICtrl::fillPage(TableCell* page, int index) {
  // Earlier pages lie on top: page 0 gets 10, page 4 gets 6.
  page->setZ(10 - index);  // its last stage reaches into the next page
  addIcon(page, formatText("UI/battlefield/battlefield_bg_%d.png", kPages[index].picture), {},
          {.anchor = {0, 0}, .z = 0});
  for (int slot = 0; slot < kStagesOnPage; ++slot)
    addStage(page, index * kStagesOnPage + slot + 1, kPages[index].stages[slot]);
}

void BattlefieldUICtrl::addStage(Node* page, int stage, Point place) {
  // A locked stage is a plain picture and no button, so it cannot be selected.
  if (stage > unlockedStageCount_)
    return addStageName(addIcon(page, "Checkpoint_gray.png", place, {.z = 3}), stage, {32, 84}, kPaleBlue);
  const bool selected = stage == selectedStage_;
  Node* sign =
      addButton(page, {selected ? "Checkpoint_red.png" : "icon_Checkpoint.png"}, "", place,
                call(this, &BattlefieldUICtrl::calledSelectedBtn), {.z = 4, .tag = kStageTags + stage});
  addStageName(sign, stage, {33, 100}, selected ? kWhite : kPaleYellow);
  for (int star = 0; star < kStarsOfStage; ++star) {
    // With 2 stars the places 0 and 1 are filled and place 2 is empty.
    const bool won = star < json::intAt(progressOf(stage), 1);
    addIcon(sign, won ? "icon_star_battlefield.png" : "icon_starempty_battlefield.png", kStarPlaces[star],
            {.scale = 0.7f});
  }
  // Only the selected stage carries the attack button, so atkwildBut can rely on selectedStage_.
  // The button is a child of the page, not of the sign, hence the sign's origin in its position.
  if (selected)
    addButton(page, {.normal = "atk_btn.png", .textSize = 28}, tr("attackLevel"),
              sign->bounds().origin() + Point{36, -35}, call(this, &BattlefieldUICtrl::atkwildBut), {.z = 6});
}

void BattlefieldUICtrl::showLoot() {
  const float y = lootBar_->height() / 2;
  // The bar is rebuilt for each selection; without this the new amounts would be drawn over the
  // old ones.
  lootBar_->removeAll();
  addLabel(lootBar_, tr("canplunderresource"), {70, y}, {.size = 14, .anchor = kLeftMiddle, .fit = 96});
  for (const auto& [member, icon, x] : kLoot) {
    const Node* sign = addIcon(lootBar_, icon, {x, y}, {.scale = 0.8f, .anchor = kLeftMiddle});
    // Entry 0 of the progress is an object with the loot still held, such as its "ra"; entry 1 is
    // the stars.
    addLabel(lootBar_, json::intAt(progressOf(selectedStage_), 0, member), {sign->bounds().right() + 4, y},
             {.size = 18, .anchor = kLeftMiddle, .fit = 78});
  }
}

void BattlefieldUICtrl::select(int stage) {
  // The new stage is stored before the pages are redrawn, because addStage reads selectedStage_.
  // Selecting the same stage again stops here, without a redraw or an animation.
  if (std::exchange(selectedStage_, stage) == stage) return;
  // The old and the new stage may lie on different pages, so each page that has a cell is redrawn.
  // The others pick up the selection when they are filled.
  for (int page = 0; page < std::ssize(kPages); ++page)
    if (stageTable_->cellAt(page)) stageTable_->updateRow(page);
  // A shrinking still under way would otherwise end in hide() and make the bar vanish after a new
  // stage was chosen.
  lootBar_->stopActions();
  // The bar keeps its old amounts while it shrinks; showLoot is not called without a stage.
  if (stage == kNoStage) {
    lootBar_->run(act::sequence(act::scaleTo(0.15f, 0), act::hide()));
    return;
  }
  showLoot();
  // An earlier deselection may have left the bar hidden, and scaling alone would not bring it
  // back.
  lootBar_->setVisible(true);
  lootBar_->setScale(0);
  lootBar_->run(act::scaleTo(0.15f, 1));
}

void BattlefieldUICtrl::calledSelectedBtn(Node* sender) { select(sender->tag() - kStageTags); }

// In a tutorial the attack button must stay under its arrow.
bool BattlefieldUICtrl::touchBegan(Touch* touch) {
  noteScreenAction();
  // A touch that reaches the menu itself clears the selection.
  if (!DvGM::shared()->getCurNewTask()) select(kNoStage);
  return true;
}

void BattlefieldUICtrl::atkwildBut() {
  DvGM* game = DvGM::shared();
  // A campaign attack needs neither an order nor the battle cost, unlike the search in atkBut.
  if (!mayAttack({Need::NoAttackPending})) return;
  game->setisTouchAttack(true);
  setVisible(false);
  closeMenu(nullptr);
  // The configuration translates the stage into the id of the base to load; the stage number
  // itself is passed along beside it.
  const int base = json::intAt(DvConfig::shared()->attackBarrierInfoByLevel(selectedStage_), "uid");
  game->gotoGhostHouseByFid(base, false, selectedStage_, 0, 0);
  tellTutorial();
}
