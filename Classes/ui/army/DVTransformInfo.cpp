/*
 * Runs the transformation page of one troop. Each of the four bars stands for one row of
 * kAttributes, and the page shows either the troop's own aptitudes or a change waiting for a
 * decision. setChangeValye() takes in a server reply, stores the change in the troop and starts
 * the display; useNew() or saveOld() then settles it. Whether a change is waiting is read from the
 * troop itself, so an undecided one shows again when the page is rebuilt. Locks live in the bars,
 * and the surrounding view reads them for price and request.
 */
#include "Classes/ui/army/DVTransformInfo.h"

#include <algorithm>

#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/DVTransformProgress.h"
#include "Classes/ui/army/DVTransformSoldier.h"
#include "Classes/ui/army/KindStats.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Grades.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Action.h"

namespace {

// Four is the highest aptitude. With at most three of the four attributes locked, at least one is
// left to draw.
constexpr int kSuperStar = 4, kMostLocks = 3;
constexpr int kRayTag = 214, kGradeTag = 215;
constexpr Point kGradePlace{250, 538}, kMiddle{480, 320};
constexpr float kRaySeconds = 0.7f, kFlightSeconds = 0.55f;
// Indexed by grade, so a grade must lie between 0 and 5. Grade 2 gives stage 1, grade 4 stage 2
// and grade 5 stage 3; 0 means that the grade earns nothing.
constexpr int kAchievementOfGrade[] = {0, 0, 1, 0, 2, 3};

using Values = SoldierModel::Values;
// One row for each attribute, in the order of the bars: bars_[i] belongs to kAttributes[i]
// everywhere below, so a new row needs a new place in bars_ too. The key serves the server's
// change, the list of locks and the lookup of the maximum alike.
constexpr struct Attribute {
  const char *key, *word;
  int barType;
  int (SoldierModel::*aptitude)() const;
  int Values::*value;
} kAttributes[] = {
    {"d", "attack", kPXAttack, &SoldierModel::getDP, &Values::d},
    {"df", "defend", kPXDefence, &SoldierModel::getDfP, &Values::df},
    {"l", "life", kPXLife, &SoldierModel::getLP, &Values::l},
    {"s", "barSpeed", kPXSpeed, &SoldierModel::getSP, &Values::s},
};

int aptitudeIn(const Json::Value& change, const Attribute& attribute) {
  return json::intAt(change, attribute.key, "_p");
}

// All four aptitudes must be between 1 and 4. One that is out of range spoils the whole change, so
// half a reply is never shown or stored.
bool isWhole(const Json::Value& change) {
  return std::ranges::all_of(kAttributes, [&](const Attribute& attribute) {
    return aptitudeIn(change, attribute) >= 1 && aptitudeIn(change, attribute) <= kSuperStar;
  });
}

}  // namespace

bool DVTransformInfo::init(int id) {
  kind_ = {kTypeTroop, id};
  // Fails for an id without a troop, so the other methods may use troop_ unchecked.
  if (!(troop_ = kind_.troop())) return false;
  addIcon(this, "UI/transform/transform_bg.png", {480, 380}, {.z = 0});
  addIcon(this, kind_.picture('l'), {30, 309}, {.scale = 0.8f, .anchor = {0, 0}});
  addLabel(this, kind_.title(), {140, 545}, {.size = 20, .color = kPaleBlue, .fit = 160});
  addLabel(this, tr("soldierLvMaxInfo"), {480, 266}, {.size = 22, .color = kPaleBlue, .fit = 800});
  gradeUp_ = addIcon(this, "UI/transform/arow_up.png", {296, 537}, {.z = 3});
  gradeDown_ = addIcon(this, "UI/transform/arow_down.png", {296, 537}, {.z = 3});
  for (int i = 0; i < std::ssize(bars_); ++i) {
    bars_[i] =
        DVTransformProgress::create(kAttributes[i].barType, call(this, &DVTransformInfo::doLockButton));
    // The bars go down in steps of 54: 475, 421, 367 and 313.
    bars_[i]->setPosition(400, 475 - 54.0f * i);
    add(bars_[i], 2);
  }
  choice_ = addMenu(this);
  for (Node* button : {addButton(choice_, kBlueButton, tr("keepOldValue"), {297, 213},
                                 call(this, &DVTransformInfo::saveOld), {.costs = true}),
                       addButton(choice_, kYellowButton, tr("useNewValue"), {683, 213},
                                 call(this, &DVTransformInfo::useNew), {.costs = true})})
    button->setScale(0.82f);
  refreshChangeInfo();
  refreshGradeInfo();
  return true;
}

// --- Locks and stars

Json::Value DVTransformInfo::getLockInfo() const {
  Json::Value keys;
  for (size_t i = 0; i < bars_.size(); ++i)
    if (bars_[i]->getIsLock()) keys.append(kAttributes[i].key);
  return keys;
}

int DVTransformInfo::getLockNum() const { return json::size(getLockInfo()); }

void DVTransformInfo::setUnlockAll() {
  for (DVTransformProgress* bar : bars_) bar->setIsLock(false);
}

// A lock cannot be set while the draw is free, as a fourth one, or while a change is undecided.
// The limit leaves out bars already locked, so with three locks set, one can still be taken off.
void DVTransformInfo::doLockButton(DVTransformProgress* bar) {
  DVTransformSoldier* view = DVTransformSoldier::shared();
  if (!view || refused({{view->getIsFree(), "freeCannotLock"},
                        {getLockNum() >= kMostLocks && !bar->getIsLock(), "cannotLockAll"},
                        {isHasChange(), "uesChangeFirst"}}))
    return;
  bar->setIsLock(!bar->getIsLock());
  // The price depends on the number of locks, so the view must work it out again after each
  // switch.
  view->refreshSpaceTimeInfo();
}

bool DVTransformInfo::isHasChange() const { return !json::isEmpty(troop_->getChange()); }

// Looks only at unlocked attributes, since these are the ones drawn again. With a 4 offered for
// "d" the answer is yes while "d" is open and no once it is locked.
bool DVTransformInfo::isHasUnlockSupperStar() const {
  for (size_t i = 0; i < bars_.size(); ++i)
    if (!bars_[i]->getIsLock() && aptitudeIn(troop_->getChange(), kAttributes[i]) >= kSuperStar) return true;
  return false;
}

// Judges the aptitudes the troop owns; a waiting change does not count.
bool DVTransformInfo::isAllSupperStar() const {
  return std::ranges::all_of(kAttributes, [this](const Attribute& attribute) {
    return ask(troop_.get(), attribute.aptitude) >= kSuperStar;
  });
}

// --- What is shown

void DVTransformInfo::refreshChangeInfo() {
  const Values before = troop_->transformBeforeValues();
  // Without a change both sets are equal, so each difference is 0 and the bars show no arrow.
  const Values after = isHasChange() ? troop_->transformAfterValues() : before;
  for (size_t i = 0; i < bars_.size(); ++i) {
    const Attribute& attribute = kAttributes[i];
    const bool damage = attribute.barType == kPXAttack;
    // Damage is shown per second; the other three attributes are shown as they are.
    const auto shown = [&](const Values& values) {
      return damage ? troop_->perSecond(values.d) : values.*attribute.value;
    };
    const int own = ask(troop_.get(), attribute.aptitude);
    const int aptitude = isHasChange() ? aptitudeIn(troop_->getChange(), attribute) : own;
    DVTransformProgress* bar = bars_[i];
    // The difference is taken between the shown figures, so it matches the number in the title.
    // Widening before the minus keeps the negation from overflowing.
    bar->setChangeValue(addClamped(shown(after), -int64_t{shown(before)}));
    // The stars shine only for an aptitude above the troop's own, so never without a change.
    bar->setPinJieStarNum(aptitude, aptitude > own);
    // The troop's own maximum rests on its present base value, which a draw may exceed.
    const int best = shownSoldierConfig()->calculateMaxParamWithNameAndType(kind_.name(), attribute.key);
    // The bar compares the plain value with the maximum, even for damage, whose title shows the
    // value per second.
    bar->setPercentage1(percent(after.*attribute.value, best, 100));
    bar->getTitleLabel()->setText(
        titled(damage ? damageWord(*troop_) : tr(attribute.word), amountText(shown(after))));
    bar->getTitleLabel()->setColor(gradeColor(aptitude));
  }
  choice_->setVisible(isHasChange());
}

// Also ends the celebration of a better grade, if that is still running.
void DVTransformInfo::refreshGradeInfo() {
  // The pointer is cleared before the node goes, so getIsAniming() turns false here and a new draw
  // becomes possible.
  if (largeGrade_) std::exchange(largeGrade_, nullptr)->removeFromParent();
  const int own = troop_->gradeBeforeTransform(), grade = isHasChange() ? troop_->gradeAfterTransform() : own;
  gradeUp_->setVisible(grade > own);
  gradeDown_->setVisible(grade < own);
  remove(kGradeTag);
  addIcon(this, gradePicture(grade), kGradePlace, {.z = 13, .tag = kGradeTag});
}

// Returns true only if a celebration has started. An equal or lower grade is shown at once.
bool DVTransformInfo::refreshGradeInfoAfterTransform() {
  if (troop_->gradeAfterTransform() <= troop_->gradeBeforeTransform()) {
    refreshGradeInfo();
    return false;
  }
  gradeUp_->setVisible(false);
  gradeDown_->setVisible(false);
  addRay(this, kMiddle, kRaySeconds, 8, kRayTag);
  // From here until refreshGradeInfo() runs, getIsAniming() is true.
  largeGrade_ = addIcon(this, gradePicture(troop_->gradeAfterTransform()), kMiddle, {.scale = 2, .z = 14});
  // The large grade stands for 0.7 seconds and flies for 0.55. The last step clears it and puts
  // the ordinary icon in its place.
  largeGrade_->run(
      act::sequence(act::delay(kRaySeconds), act::call(call(this, &DVTransformInfo::animCallback)),
                    act::together(act::moveTo(kFlightSeconds, kGradePlace), act::scaleTo(kFlightSeconds, 1)),
                    act::call(call(this, &DVTransformInfo::refreshGradeInfo))));
  return true;
}

// The old grade bursts while the new one flies to its place.
void DVTransformInfo::animCallback() {
  remove(kRayTag);
  remove(kGradeTag);
  Pictures::shared().loadAtlas("pvr/transformGrade.plist");
  // The burst takes over the tag of the old grade, so refreshGradeInfo() removes it like any other
  // grade icon.
  addIcon(this, "anim_pinjie1.png", kGradePlace, {.scale = 3, .z = 13, .tag = kGradeTag})
      ->run(act::animate(frames("anim_pinjie%d.png", 1, 11, 0.05f)));
}

// --- The offer

bool DVTransformInfo::setChangeValye(const Json::Value& reply) {
  const Json::Value& record = json::at(reply, "d", "soilders", "soilders." + kind_.name());
  // Checked before anything is stored: a failed reply leaves change, wishes and time of the last
  // free draw as they were.
  if (!isWhole(json::get(record, "change"))) {
    toast("transformFailed");
    return false;
  }
  troop_->setChange(record["change"]);
  troop_->setWishes(json::intAt(record, "chnum"));
  // The time of the last free draw goes to troop 1, whichever troop was drawn, because the waiting
  // time is shared by all troops and read from there.
  if (SoldierModel* first = ArmyKind{kTypeTroop, 1}.troop())
    first->setLastFreeTransform(json::intAt(record, "lst"));
  refreshChangeInfo();
  return refreshGradeInfoAfterTransform();
}

void DVTransformInfo::useNew(Node* sender) {
  if (!isHasChange()) return;
  // The stage comes from the grade of the change, so it is read before the change is taken over.
  if (const int stage = kAchievementOfGrade[troop_->gradeAfterTransform()])
    AchievementInfo::shareInstance()->setAchievemen(kAchieveTransformation, stage);
  troop_->useChangeInfo();
  NetAPI::shareInstance()->setSoldierAttributeIsChanged(kind_.name(), "replace");
  refreshChangeInfo();
  refreshGradeInfo();
  // The troop's values are different now, so its training page has to be drawn again.
  if (TrainingUICtrl* window = TrainingUICtrl::shared()) window->refreshTrain(kind_.id);
}

void DVTransformInfo::saveOld(Node* sender) {
  if (!isHasChange()) return;
  // A null value means no change. It must be set before the two refreshes, which ask the troop
  // whether one is waiting.
  troop_->setChange(Json::Value());
  refreshChangeInfo();
  refreshGradeInfo();
  NetAPI::shareInstance()->setSoldierAttributeIsChanged(kind_.name(), "save");
}
