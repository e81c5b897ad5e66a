/*
 * Keeps a local copy of each achievement's stage, progress and state, with a running number of
 * claimable ones behind the badge of the main screen. setAchievementInfo rebuilds it all from the
 * server's record. After that, setAchievemen and setAchievementAdd pass new progress to advance,
 * which makes a reached stage claimable and shows a tip, and passStage moves on once a stage is
 * claimed. CanGetNum_ is stepped and never recounted from the models, so it must change together
 * with their states.
 */
#include "Classes/core/progress/AchievementInfo.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Singleton.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

// The progress of these achievements is the highest stage reached.
constexpr Achievement kCountedInStages[] = {kAchieveBarracks, kAchieveTransformation, kAchieveEquipment,
                                            kAchieveGem, kAchieveHeroGrade};

constexpr Point kTipStart{-355, 252}, kTipText{30, 15};
constexpr float kTipWay = 440, kTipMargin = 60, kTipSlideSeconds = 0.3f, kTipStaySeconds = 3.7f;
constexpr int kTipZ = 999999;

std::string keyOf(int number) { return "a" + std::to_string(number); }

void refreshBadge() {
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setAchievementTitleNumber();
}

}  // namespace

bool AchievementModel::init(const Json::Value& record, const std::string& key) {
  F_ = json::intAt(record, "f");
  P_ = json::intAt(record, "p");
  // Clamped as a double before the cast, so that -5 becomes 0 instead of a huge unsigned number.
  V_ = static_cast<unsigned>(std::clamp<double>(json::toDouble(json::get(record, "v")), 0, UINT_MAX));
  // Drops the leading letter, "a13" giving 13. An empty key is caught first because substr(1)
  // would throw on it.
  Idx_ = key.empty() ? 0 : json::toInt(key.substr(1));
  return true;
}

bool AchievementModel::isClaimable() const {
  return F_ == kClaimable || (Idx_ == kAchieveHeadquarters && P_ == 1 && DvGM::shared()->getCurNewTask());
}

AchievementInfo* AchievementInfo::shareInstance() { return Singleton<AchievementInfo>::get(); }

void AchievementInfo::setAchievementInfo(const Json::Value& info) {
  CompleteNum_ = 0;
  models_.clear();
  CanGetNum_ = json::intAt(info, "n");
  refreshBadge();
  const Json::Value& records = json::get(info, "d");
  // Relies on keys that run from "a1" without a gap, since the number of records serves as the
  // last number.
  for (int number = 1; number <= json::size(records); ++number) {
    const std::string key = keyOf(number);
    AchievementModel* model = AchievementModel::create(json::get(records, key), key);
    model->setNeedValue(targetOf(key, model->getP()));
    const bool stageClaimed = model->getF() == AchievementModel::kAllClaimed;
    // The current stage counts only once it is claimed: stage 3 still open adds 2, stage 3 with
    // all claimed adds 3.
    CompleteNum_ = addClamped(CompleteNum_, int64_t{model->getP()} - !stageClaimed);
    models_[key] = model;
  }
}

int AchievementInfo::getValue(const std::string& key, int stage) const {
  return json::intAt(DvConfig::shared()->getConfig(), "achievements", key, std::to_string(stage), "need",
                     "v");
}

bool AchievementInfo::countsInStages(const std::string& key) {
  return std::ranges::any_of(kCountedInStages, [&key](int number) { return key == keyOf(number); });
}

int AchievementInfo::targetOf(const std::string& key, int stage) const {
  // Where progress is itself a stage, stage 2 is reached at progress 2; the others take their
  // target from the configuration.
  return countsInStages(key) ? stage : getValue(key, stage);
}

void AchievementInfo::passStage(AchievementModel* model) {
  constexpr int kLastStage = 3;
  // Taken before the state changes below, for the difference at the end.
  const bool wasCounted = model->getF() == AchievementModel::kClaimable;
  CompleteNum_ = addClamped(CompleteNum_, 1);
  if (model->getP() >= kLastStage) {
    model->setF(AchievementModel::kAllClaimed);
  } else {
    model->setP(model->getP() + 1);
    model->setNeedValue(targetOf(keyOf(model->getIdx()), model->getP()));
    // Progress carries over between stages, so with 50 reached and a next target of 40 the new
    // stage is claimable at once.
    const bool reached = model->getV() >= static_cast<unsigned>(model->getNeedValue());
    model->setF(reached ? AchievementModel::kClaimable : AchievementModel::kInProgress);
  }
  // From claimable to claimable adds 0, from claimable to in progress takes 1 away. A stage
  // claimed early in the tutorial was not counted, so nothing is taken away for it.
  CanGetNum_ = addClamped(CanGetNum_, (model->getF() == AchievementModel::kClaimable) - wasCounted);
  refreshBadge();
}

AchievementModel* AchievementInfo::find(int number) const {
  const RefPtr<AchievementModel>* model = models_.find(keyOf(number));
  return model ? model->get() : nullptr;
}

void AchievementInfo::setAchievemen(int number, int value) {
  AchievementModel* model = find(number);
  if (model && static_cast<unsigned>(value) > model->getV()) advance(model, value);
}

void AchievementInfo::setAchievementAdd(int number, int amount) {
  if (AchievementModel* model = find(number)) advance(model, model->getV() + amount);
}

void AchievementInfo::advance(AchievementModel* model, unsigned value) {
  model->setV(value);
  // The new progress is kept in any case. The state check stops a stage that is already claimable
  // from being counted and announced again with each further gain.
  if (value < static_cast<unsigned>(model->getNeedValue()) || model->getF() != AchievementModel::kInProgress)
    return;
  model->setF(AchievementModel::kClaimable);
  CanGetNum_ = addClamped(CanGetNum_, 1);
  refreshBadge();
  showAchievementTips(model->getIdx(), model->getP());
}

void AchievementInfo::showAchievementTips(int number, int stage) {
  Scene* scene = Director::shared().running();
  Sprite* tip = scene ? addIcon(scene, "finish_tip_bg.png", kTipStart,
                                {.anchor = {0, 0.5f}, .z = kTipZ, .tag = kTipTag})
                      : nullptr;
  if (!tip) return;
  const std::string text = tr("achievement" + std::to_string(number) + ".name") + "-" +
                           std::to_string(stage) + tr("achievement_complete");
  DVLabel* label = addLabel(tip, text, kTipText, {.color = kPaleYellow, .anchor = {0, 0}});
  // A text wider than the background less its margin stretches the background, and the label on it
  // is shrunk by the inverse to keep its letters in shape. A text of 360 on a background of 300
  // gives 360 / 240 = 1.5.
  if (const float stretch = label->width() / (tip->width() - kTipMargin); stretch > 1) {
    tip->setScaleX(stretch);
    label->setScaleX(1 / stretch);
  }
  // Slides in, stays, slides back the same way and is then removed, 4.3 seconds in all.
  tip->run(act::sequence(act::moveBy(kTipSlideSeconds, {kTipWay, 0}), act::delay(kTipStaySeconds),
                         act::moveBy(kTipSlideSeconds, {-kTipWay, 0}),
                         act::call(call(this, &AchievementInfo::removeTip))));
}

void AchievementInfo::removeTip() {
  // Removes by tag from whichever scene is running by then.
  if (Scene* scene = Director::shared().running()) scene->remove(kTipTag);
}
