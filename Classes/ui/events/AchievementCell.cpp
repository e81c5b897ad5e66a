/*
 * Draws one achievement row from its model. show() looks up the configuration of the model's
 * stage, stores the pay of that stage in the cell, and rebuilds the texts, progress and prize in
 * groups of their own, while the stars and the claim button from init() are kept and changed. A
 * press on the button goes through doTarget to the window, which reads the stored pay and has the
 * cell shown again, animated, once the claim is made.
 */
#include "Classes/ui/events/AchievementCell.h"

#include <algorithm>

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/ui/events/AchievementLayer.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr struct {
  Point place;
  float scale;
} kStars[] = {{{51, 37}, 0.54f}, {{115, 44}, 0.65f}, {{179, 36}, 0.54f}};
constexpr Point kStarsMiddle{0.5f, 356.0f / 446};  // in its picture
constexpr Color kAllDone{142, 234, 44};

// What the descriptions of the stage-by-stage achievements name: keys of texts.
constexpr struct {
  Achievement number;
  const char* keys[AchievementStar::kStages];
} kNamedGoals[] = {{kAchieveBarracks, {"soldiers.name.c2", "soldiers.name.c3", "soldiers.name.c5"}},
                   {kAchieveEquipment, {"green", "blue", "purple"}},
                   {kAchieveHeroGrade, {"blue", "purple", "orange"}}};

// The first match decides, and whatever is left takes its number from "v". Stages outside 1 to 3
// are clamped, so stage 4 uses index 2. For kAchieveGem, stage 2 gives index 1 and the number 3 +
// 2 * 1 = 5.
std::string describe(int number, int stage, const Json::Value& need) {
  const std::string key = formatText("achievement%d.desc", number);
  const int index = std::clamp(stage, 1, AchievementStar::kStages) - 1;
  for (const auto& goal : kNamedGoals)
    if (goal.number == number) return tr(key, tr(goal.keys[index]));
  if (number == kAchieveTransformation) return tr(key, json::textAt(need, "q"), json::textAt(need, "q"));
  if (number == kAchieveGem) return tr(key, 3 + 2 * index);
  if (number == kAchieveBastion && stage == 1) return tr(key + "2");
  return tr(key, json::intAt(need, "v"));
}

// Removes the old group with its children, so labels do not pile up when a row is shown again; old
// is null on the first call.
Node* replaced(Node* parent, Node* old) {
  if (old) old->removeFromParent();
  Node* fresh = addGroup(parent, 1);
  return fresh;
}

}  // namespace

// --- The stars

bool AchievementStar::init() {
  addIcon(this, "achieveStarBg.png", {}, {.anchor = {0, 0}, .z = 0});
  for (int i = 0; i < kStages; ++i)
    stars_[i] = addIcon(this, "gameoverstar_gray.png", kStars[i].place, {kStars[i].scale, kStarsMiddle});
  setStarNum(0);
  return true;
}

void AchievementStar::setStarNum(int count) {
  shown_ = std::clamp(count, 0, kStages);
  for (int i = 0; i < kStages; ++i) stars_[i]->setVisible(i < shown_);
}

void AchievementStar::setStarNumWithAnim(int count) {
  const int before = shown_;
  setStarNum(count);
  // Only a step of exactly one flares. From 1 to 2 the star at index 1 plays; from 1 to 3 the
  // stars just appear.
  if (shown_ != before + 1) return;
  Pictures::shared().loadAtlas("UI/starAmi.plist");
  Animation* flare = frames("star_%d.png", 1, 10, 0.08f);
  flare->returnsToFirst = true;
  stars_[before]->setZ(count + 10);
  stars_[before]->run(act::animate(flare));
  playStarEffectMusic();
}

void AchievementStar::playStarEffectMusic() { playSound("star.mp3", 1); }

// --- The row

bool AchievementCell::init() {
  addFrame(this, Style::Field, {900, 130}, {}, {.anchor = {0, 0}, .z = 0});
  star_ = AchievementStar::create();
  star_->setPosition(12, 20);
  add(star_, 1);
  button_ = addButton(this, {.normal = "UI/achievement_btn.png", .textSize = 20}, tr("collectAward"),
                      {734, 82}, call(this, &AchievementCell::doTarget), {.priority = priority::kPanelMenu});
  return true;
}

void AchievementCell::setTargetAndSelect(AchievementLayer* window) { target_ = window; }

void AchievementCell::show(const AchievementModel& model, bool animated) {
  const int number = model.getIdx(), stage = model.getP();
  const std::string key = formatText("a%d", number);
  const Json::Value& row =
      json::at(DvConfig::shared()->getConfig(), "achievements", key, std::to_string(stage));
  GoldNum_ = json::intAt(row, "r", "g");
  HonorNum_ = json::intAt(row, "r", "c");
  MissionId_ = stage;
  const bool finished = model.getF() == AchievementModel::kAllClaimed;
  // The model's stage is the one in work, so one fewer has been claimed: stage 2 shows one star. A
  // finished achievement shows all three, whatever its stage.
  const int stars = finished ? AchievementStar::kStages : addClamped(stage, -1);
  animated ? star_->setStarNumWithAnim(stars) : star_->setStarNum(stars);

  texts_ = replaced(this, texts_);
  // With right-to-left text the label hangs by its right edge at 255 + 300 = 555, otherwise by its
  // left edge at 255; both stay over the same 300 units.
  const float side = readsFromRight() ? 1 : 0;  // over the description's beginning
  name_ = addLabel(texts_, tr("achievement" + std::to_string(number) + ".name"), {255 + 300 * side, 74},
                   {.color = kPaleYellow, .anchor = {side, 0}, .fit = 300});
  description_ =
      addText(texts_, describe(number, stage, json::get(row, "need")), {255, 39},
              {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .box = {300, 60}, .align = Align::Left});
  int64_t value = model.getV(), need = json::intAt(row, "need", "v");
  if (AchievementInfo::countsInStages(key)) {
    // Such a counter is compared with the stage itself, so it becomes done or not done: at stage 2
    // a value of 1 shows 0/1 and a value of 2 shows 1/1.
    value = value >= stage;
    need = 1;
  }
  addProgress(amountText(value) + "/" + amountText(need), percent(value, need, 100));
  addPrize();
  setIsComplete(model.isClaimable());
  // Must come after addPrize and setIsComplete, because it hides the parts that these create or
  // show.
  if (finished) CompleteAll();
}

void AchievementCell::addProgress(const std::string& text, float share) {
  progress_ = replaced(this, progress_);
  const Sprite* trough =
      addIcon(progress_, "UI/traingcenter/shuliandu_progress.png", {577, 64}, {0.77f, {0, 0}, 0});
  if (ProgressBar* bar = ProgressBar::create(makePicture("UI/new_progress_bar.png"))) {
    bar->setAnchor(0, 0);
    bar->setPosition(579, 64);
    // Stretches the bar to the trough less 4 units: a bar 200 wide in a trough of 104 is scaled by
    // 0.5.
    bar->setScaleX((trough->bounds().width - 4) / bar->width());
    bar->setPercentage(share);
    progress_->add(bar, 1);
    bar_ = bar;
  }
  count_ = addLabel(progress_, text, {722, 61}, {.size = 20, .anchor = {0.5f, 0}, .fit = 280, .z = 2});
}

void AchievementCell::addPrize() {
  prize_ = replaced(this, prize_);
  addLabel(prize_, titleOnTheLeft(tr("award")), {627, 10},
           {.size = 20, .color = kPaleBlue, .anchor = {1, 0}, .fit = 70});
  credit_ =
      addLabel(prize_, amountText(HonorNum_) + "x", {697, 10}, {.size = 20, .anchor = {1, 0}, .fit = 66});
  addIcon(prize_, "icon_credit.png", {718, 25}, {.scale = 0.7f});
  gold_ = addLabel(prize_, amountText(GoldNum_) + "x", {808, 10}, {.size = 20, .anchor = {1, 0}, .fit = 66});
  addIcon(prize_, "icon_gold.png", {828, 25}, {.scale = 0.6f});
}

void AchievementCell::setIsComplete(bool claimable) {
  progress_->setVisible(!claimable);
  button_->setVisible(claimable);
}

void AchievementCell::CompleteAll() {
  for (Node* part : {progress_.get(), prize_.get(), button_.get()}) part->setVisible(false);
  star_->setStarNum(AchievementStar::kStages);
  // Put in texts_, so the next show() clears it with the other texts.
  addLabel(texts_, tr("allCompete"), {730, 82}, {.size = 22, .color = kAllDone, .fit = 300});
}

void AchievementCell::doTarget(Node*) {
  tellTutorial();
  // target_ is weak, so nothing is claimed once the window is gone. The cast holds because
  // setTargetAndSelect takes nothing but an AchievementLayer.
  if (target_) static_cast<AchievementLayer*>(target_.get())->getCompleteAward(this);
}
