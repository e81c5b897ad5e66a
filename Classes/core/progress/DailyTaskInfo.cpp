/*
 * Keeps the day's tasks in memory and counts them on until a category's reward can be claimed.
 * setDailyTaskInfo rebuilds everything from a reply: each category reads its state and progress,
 * takes targets and gold shares from the configuration and files the tips for its tasks in DvGM.
 * After that, game events enter through setDailyTaskAdd or setDailyTask, which touch only
 * unfinished tasks of categories still in progress. Totals are kept on two levels, in the category
 * and in the singleton, so a finished task must be counted in both. The HUD badge is refreshed
 * after a rebuild and whenever a category becomes claimable here.
 */
#include "Classes/core/progress/DailyTaskInfo.h"

#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "engine/base/Singleton.h"

namespace {

using Tip = CompleteTaskTipsModel;

// Where the tasks lead. A row with a building and a shop leads to the shop only while the player lacks the
// building; one with a shop alone always leads there.
constexpr struct {
  std::string_view keys;
  Tip::Jump jump;
  const char *category = "", *name = "";
  // With kNoBlock the row leads to no particular shop block, and CompleteTaskTipsModel::init
  // leaves the shop fields at their defaults.
  int shop = kNoBlock;
  const char* shopCategory = "";
} kTaskPlaces[] = {
    {"a1 a2", Tip::kToBuilding, "producer", "ra"},
    {"b1", Tip::kToBuilding, "bastion", "b1", kArmyBlock, "bastion"},
    {"b2 b3", Tip::kToBuilding},
    {"b4", Tip::kToBuilding, "barracks", "b1"},
    {"c2", Tip::kToBuilding, "techcenter", "tc1", kArmyBlock, "techcenter"},
    {"c3", Tip::kToBuilding, "barracks", "b1", kArmyBlock, "barracks"},
    {"d3", Tip::kToBuilding, "tower", "t1"},
    {"d4", Tip::kToBuilding, "defense", "d1", kDefenceBlock, "defense"},
    {"c1 d2", Tip::kToShop},
    {.keys = "d1", .jump = Tip::kToShop, .shop = kDefenceBlock, .shopCategory = "landmine"},
    {"a3 a4 e1 e2 e3 e4", Tip::kToAttack, "barracks", "b1"},
};

void refreshBadge() {
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setAchievementTitleNumber();
}

}  // namespace

bool DailyTaskModel::init(int progress) {
  CurP_ = progress;
  return true;
}

// A key without a row in the table still gives a valid tip, with the jump left at kNoJump; only an
// empty key fails. A target of 0 leaves the text empty.
bool CompleteTaskTipsModel::init(const std::string& key, int target) {
  if (key.empty()) return false;
  if (target != 0) TipsText_ = tr("dailyTaskcontent." + key, target);
  CurType_ = key;
  for (const auto& place : kTaskPlaces) {
    if (!std::ranges::count(split(place.keys, ' '), key)) continue;
    Tag_ = place.jump;
    Category_ = place.category;
    Name_ = place.name;
    // Without a shop, or with the building in place, IsHaveBuilding keeps its default of true. For
    // "b1" without the bastion it turns false and the shop fields are filled; "d1" names no
    // building, so the flag stays true although a shop is set.
    if (place.shop == kNoBlock || ownsBuilding(Category_, Name_)) break;
    IsHaveBuilding_ = Category_.empty();
    ShopIndex_ = place.shop;
    ShopCate_ = place.shopCategory;
  }
  return true;
}

bool TaskCategoryModel::init(const Json::Value& record, const std::string& number) {
  if (json::isEmpty(record)) return false;
  CurType_ = number;
  // The state comes from the record and is not derived from the tasks below, so a claimed category
  // stays claimed.
  CurF_ = json::intAt(record, "f");
  DvGM* game = DvGM::shared();
  const Json::Value& config =
      json::at(DvConfig::shared()->getDailyTaskConfig(), std::to_string(game->getFirstLoginLevel()), number);
  for (const Json::Value& reward : json::get(config, "r"))
    RewardData_.push_back({json::textAt(reward, "name"), json::intAt(reward, "num")});
  int finished = 0;
  for (const std::string& key : json::members(json::get(record, "info"))) {
    DailyTaskModel* task = DailyTaskModel::create(json::intAt(record, "info", key, "n"));
    task->setCurType(key);
    task->setNeedValue(json::intAt(config, "_need", key, "n"));
    task->setNeedGold(json::intAt(config, "_need", key, "g"));
    TaskListDic_[key] = task;
    // Only unfinished tasks add to the price of completing the category: shares of 10, 20 and 30
    // with the first task done give 50.
    task->finished() ? ++finished : CompleteNeedGold_ += task->getNeedGold();
    if (Tip* tip = Tip::create(key, task->getNeedValue())) game->getTaskTipsDic()[key] = tip;
  }
  // Must be set before countFinished, which takes it as the whole: 1 finished task of 4 gives 25
  // per cent.
  AllCompleteNum_ = static_cast<int>(TaskListDic_.size());
  countFinished(finished);
  return true;
}

DailyTaskModel* TaskCategoryModel::task(const std::string& key) const {
  const auto found = TaskListDic_.find(key);
  return found == TaskListDic_.end() ? nullptr : found->second.get();
}

void TaskCategoryModel::countFinished(int tasks) {
  CurCompleteNum_ = tasks;
  curProgress_ = static_cast<int>(percent(tasks, AllCompleteNum_));
}

// Expects an unfinished task, as openTask supplies; a second call for the same one would count it
// twice. The progress ends exactly at the target, however far the event went beyond it.
void TaskCategoryModel::finish(DailyTaskModel* task) {
  task->setCurP(task->getNeedValue());
  countFinished(CurCompleteNum_ + 1);
  if (CompleteNeedGold_ > task->getNeedGold()) CompleteNeedGold_ -= task->getNeedGold();
  if (CurCompleteNum_ >= AllCompleteNum_) CurF_ = kClaimable;
}

void TaskCategoryModel::finishAll() {
  for (const auto& [key, task] : TaskListDic_) task->setCurP(task->getNeedValue());
  CurCompleteNum_ = AllCompleteNum_;
  curProgress_ = 100;
  CurF_ = kClaimable;
}

DailyTaskInfo* DailyTaskInfo::shareInstance() { return Singleton<DailyTaskInfo>::get(); }

std::string DailyTaskInfo::convertKeyByDailyTaskType(const std::string& number) {
  // "3" gives 'a' + 2, which is "c". Anything but a single digit from 1 to 5 gives an empty
  // string.
  const bool known = number.size() == 1 && number[0] >= '1' && number[0] <= '5';
  return known ? std::string(1, static_cast<char>('a' + number[0] - '1')) : "";
}

void DailyTaskInfo::setDailyTaskInfo(const Json::Value& categories) {
  AllTaskDic_.clear();
  CurCompleteNum_ = NeedCompleteNum_ = CanGetRewardNum_ = 0;
  // Cleared before the loop, because creating a category writes its tips into this dictionary.
  DvGM::shared()->getTaskTipsDic().clear();
  for (const std::string& number : json::members(categories)) {
    TaskCategoryModel* category = TaskCategoryModel::create(json::get(categories, number), number);
    if (!category) continue;
    AllTaskDic_[convertKeyByDailyTaskType(number)] = category;
    CurCompleteNum_ += category->getCurCompleteNum();
    NeedCompleteNum_ += category->getAllCompleteNum();
    CanGetRewardNum_ += category->getCurF() == TaskCategoryModel::kClaimable;
  }
  refreshBadge();
}

TaskCategoryModel* DailyTaskInfo::openCategory(const std::string& letter) const {
  const auto found = AllTaskDic_.find(letter);
  const bool open = found != AllTaskDic_.end() && found->second->getCurF() == TaskCategoryModel::kInProgress;
  return open ? found->second.get() : nullptr;
}

// The first character of the key picks the category: "b4" is looked up in "b". An unknown key, a
// finished task and a claimable or claimed category all give null, which is how late events are
// ignored.
DailyTaskModel* DailyTaskInfo::openTask(const std::string& key) const {
  const TaskCategoryModel* category = openCategory(key.substr(0, 1));
  DailyTaskModel* task = category ? category->task(key) : nullptr;
  return task && !task->finished() ? task : nullptr;
}

void DailyTaskInfo::setDailyTaskAdd(const std::string& key, int amount) {
  if (const DailyTaskModel* task = openTask(key)) setDailyTask(key, addClamped(task->getCurP(), amount));
}

// Sets the progress outright, so a value below the present one lowers it.
void DailyTaskInfo::setDailyTask(const std::string& key, int value) {
  DailyTaskModel* task = openTask(key);
  if (!task) return;
  if (value < task->getNeedValue()) return task->setCurP(value);
  // Fetched before finish, which may make the category claimable; openCategory would then return
  // null. Here it cannot be null, since openTask has just found the task through it.
  TaskCategoryModel* category = openCategory(key.substr(0, 1));
  category->finish(task);
  ++CurCompleteNum_;
  if (category->getCurF() == TaskCategoryModel::kClaimable) addClaimable();
}

void DailyTaskInfo::completeATask(const std::string& categoryNumber) {
  TaskCategoryModel* paid = openCategory(convertKeyByDailyTaskType(categoryNumber));
  if (!paid) return;
  paid->finishAll();
  // Counted anew, because some tasks of the paid category may have been counted already.
  // Categories no longer in progress count in full: the paid one with 4 tasks and an open one with
  // 2 of 5 done give 6.
  CurCompleteNum_ = 0;
  for (const auto& [letter, category] : AllTaskDic_)
    CurCompleteNum_ += openCategory(letter) ? category->getCurCompleteNum() : category->getAllCompleteNum();
  addClaimable();
}

void DailyTaskInfo::addClaimable() {
  ++CanGetRewardNum_;
  refreshBadge();
}
