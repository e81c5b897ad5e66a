// The page of the daily tasks.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/events/AchievementLayer.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/events/DailyTaskCells.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/ScreenJumps.h"

namespace {

using Rewards = std::vector<TaskRewardData>;

constexpr Point kButtonPlace{815, 370};
constexpr LabelLook kHint{.size = 20, .color = kPaleBlue, .anchor = {1, 0}, .fit = 290};
constexpr LabelLook kPrize{.size = 28, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 190};

// How the reward of a category looks; `names` are those of all its parts.
constexpr struct RewardLook {
  const char *names, *icon, *key;
} kRewardLooks[] = {{"user.gold", "UI/items/gold.g2.png", "gold"},
                    {"user.credit", "UI/items/exploit_s.png", "credit"},
                    {"resource.ra", "", "rewardGoldandOil"},
                    {"resource.rb", "", "rewardGoldandOil"},
                    {"resource.ra resource.rb", "daily_resource.png", "rewardGoldandOil"}};

// The names are joined with single spaces and must equal a table row in full, so order counts:
// resource.ra followed by resource.rb finds the combined look, the reverse order finds none.
// Without a match all the strings are empty.
RewardLook lookOf(const Rewards& rewards) {
  std::string names;
  for (const TaskRewardData& reward : rewards) names += (names.empty() ? "" : " ") + reward.name;
  for (const RewardLook& look : kRewardLooks)
    if (names == look.names) return look;
  return {"", "", ""};
}

int amountOf(const Rewards& rewards, const std::string& name = "") {  // "": of all
  int sum = 0;
  for (const TaskRewardData& reward : rewards)
    if (name.empty() || reward.name == name) sum = addClamped(sum, reward.num);
  return sum;
}

// Takes the entry at a position in the map's own order, or null when the index is out of range. It
// steps there from the beginning, and the map keeps ownership of the result.
template <class Map>
auto* nth(const Map& map, int index) {
  return index >= 0 && index < std::ssize(map) ? std::next(map.begin(), index)->second.get() : nullptr;
}

bool lacksGold(int price) {
  return refused({{ask(ownAccount(), &NetAccount::getGold) < price, "buyGoldInShop"}});
}

// Opens the screen where a task can be done. A building task goes to the building if the player
// owns it, otherwise to the shop, except for "b2", which then opens nothing. A shop task goes to
// the shop for "d1" and to the smith otherwise, with true for "d2". An attack task needs
// population above 0 for the battlefield and falls back to the building. Any other tag does
// nothing.
void follow(const CompleteTaskTipsModel& tip) {
  const auto toShop = [&tip] { JumpShopUI(tip.getShopIndex(), tip.getShopCate()); };
  const auto toBuilding = [&tip] { JumpBuildingTip(tip.getCategory(), tip.getName()); };
  const std::string key = tip.getCurType();
  switch (tip.getTag()) {
    case CompleteTaskTipsModel::kToBuilding:
      if (ownsBuilding(tip.getCategory(), tip.getName())) return toBuilding();
      if (key != "b2") toShop();
      return;
    case CompleteTaskTipsModel::kToShop:
      return key == "d1" ? toShop() : JumpSmithUI(key == "d2");
    case CompleteTaskTipsModel::kToAttack:
      return ask(shownAccount(), &NetAccount::getPopulation) > 0 ? JumpUI("BattlefieldUICtrl") : toBuilding();
  }
}

}  // namespace

void AchievementLayer::addTaskPage() {
  taskPage_ = addGroup(this, 3);
  addFrame(taskPage_, Style::Field, {675, 470}, {230, 35}, {.anchor = {0, 0}, .z = 0});
  categoryTable_ =
      addList(taskPage_, {30, 50, 200, 440}, {200, 88}, 0, call(this, &AchievementLayer::fillCategory));
  categoryTable_->setOnTouch(call(this, &AchievementLayer::chooseCategory));
  taskTable_ = addList(taskPage_, {235, 37, 670, 292}, {670, 73}, 0, call(this, &AchievementLayer::fillTask));
}

TaskCategoryModel* AchievementLayer::chosenCategory() const {
  return nth(DailyTaskInfo::shareInstance()->getAllTaskDic(), chosen_);
}

// Refreshes the whole page after a change of choice or state; the category list is refilled too,
// because its cells are told at creation whether they are the chosen one.
void AchievementLayer::showTasks() {
  categoryTable_->setCount(std::ssize(DailyTaskInfo::shareInstance()->getAllTaskDic()));
  taskTable_->setCount(ask(chosenCategory(), &TaskCategoryModel::getAllCompleteNum));
  updateRewardNode();
  showCounts();
}

void AchievementLayer::fillCategory(TableCell* row, int index) {
  if (const TaskCategoryModel* category = nth(DailyTaskInfo::shareInstance()->getAllTaskDic(), index))
    row->add(DailyTaskCategoryCell::create(category, index == chosen_));
}

void AchievementLayer::fillTask(TableCell* row, int index) {
  // The row count comes from getAllCompleteNum but the tasks from getTaskListDic; a row past the
  // end of the latter stays empty.
  const DailyTaskModel* task = chosenCategory() ? nth(chosenCategory()->getTaskListDic(), index) : nullptr;
  if (!task) return;
  DailyTaskContentCell* cell = DailyTaskContentCell::create(task);
  cell->setTarget(call(this, &AchievementLayer::dohanelGoTo));
  row->add(cell);
}

void AchievementLayer::chooseCategory(TableCell*, int index) {
  chosen_ = index;
  showTasks();
}

// --- The reward

std::string AchievementLayer::getRewardDesByType(const Rewards& rewards) { return tr(lookOf(rewards).key); }
std::string AchievementLayer::getRewardIconNameByType(const Rewards& rewards) { return lookOf(rewards).icon; }

void AchievementLayer::updateRewardNode() {
  if (rewardNode_) rewardNode_->removeFromParent();
  Node* area = addGroup(taskPage_, 2);
  // Kept before the early returns, so that the next call can remove whatever this one has drawn.
  rewardNode_ = area;
  const TaskCategoryModel* category = chosenCategory();
  if (!category) return;
  const bool claimed = category->getCurF() == TaskCategoryModel::kClaimed;
  const Rect frame = addIcon(area, "item_bg_color.png", {245, 440}, {.anchor = {0, 0.5f}})->bounds();
  // The icon is centred in its frame, whose left edge is at 245: with a width of 90 the centre is
  // at 290.
  addFitted(area, getRewardIconNameByType(category->getRewardData()), {frame.x + frame.width / 2, 440}, 80,
            {.z = 2});
  addText(area, tr("dailyTaskRewardTip", tr("dailyTask" + category->getCurType())), {360, 480},
          {.size = 20, .color = kPaleBlue, .anchor = {0, 1}, .box = {380, 0}, .align = Align::Left});
  addIcon(area, claimed ? "taskbox_disable.png" : "taskbox.png", {805, 450});
  if (claimed) {
    addLabel(area, tr("dailyTaskCompleteTips"), {735, 340}, kHint);
    addLabel(area, tr("alreadyGetAward"), kButtonPlace, {.color = kSpentGrey, .fit = 140});
    return;
  }
  addLabel(area, getRewardDesByType(category->getRewardData()), {245, 377}, kPrize);
  // The amounts of all parts are added up, because a reward of two resources has one label: 300
  // and 200 show as +500.
  addLabel(area, amountText("+%d", amountOf(category->getRewardData())), {245, 346}, kPrize);
  if (category->getCurF() == TaskCategoryModel::kClaimable) {
    addButton(area, kAwardButton, tr("getAward"), kButtonPlace, call(this, &AchievementLayer::getReward));
    return;
  }
  // What is left is neither claimed nor claimable, so the button offers to finish the tasks for
  // gold; completeTask checks the state again.
  addLabel(area, tr("clickcompletetaskTip"), {735, 340}, kHint);
  Node* pay = addButton(area, kAwardButton, "", kButtonPlace, call(this, &AchievementLayer::completeTask));
  addIcon(pay, "icon_gold.png", {50, 30}, {.scale = 0.8f});
  addLabel(pay, category->getCompleteNeedGold(), {75, 28}, {.anchor = {0, 0.5f}, .fit = 50});
}

void AchievementLayer::getReward(Node*) {
  TaskCategoryModel* category = chosenCategory();
  ItemConfig* items = currentItemConfig(true);
  if (!category || category->getCurF() != TaskCategoryModel::kClaimable || !items) return;
  const Rewards rewards = category->getRewardData();
  // Checked for both resources before anything is granted, so a refusal leaves the account and the
  // category as they were.
  if (refusedAsTooMuch({.ra = amountOf(rewards, "resource.ra"), .rb = amountOf(rewards, "resource.rb")}))
    return;
  std::string text;
  for (const auto& [name, count] : rewards) {
    // For "user.gold" the text key is "gold", the part after the dot; names without "user" are
    // used whole.
    const bool ofAccount = name.find("user") != std::string::npos;
    text += tr(ofAccount ? name.substr(name.find('.') + 1) : name) +
            amountText(" x%d  ", std::min(count, roomForReward(name)));
    // Comes after the text, which shows what still fits before the reward is in: 500 with room for
    // 300 reads x300. addItem gets the full count.
    items->addItem(name, count, 0, 0);
  }
  NetAPI::shareInstance()->getDailyTaskReward(json::toInt(category->getCurType()));
  showCheer(text);
  // Closes the category to a second claim, since getReward accepts kClaimable alone, and must
  // precede showTasks, which draws by this state.
  category->setCurF(TaskCategoryModel::kClaimed);
  DailyTaskInfo* tasks = DailyTaskInfo::shareInstance();
  tasks->setCanGetRewardNum(tasks->getCanGetRewardNum() - 1);
  showTasks();
}

// --- Gold in place of the tasks

void AchievementLayer::completeTask(Node*) {
  const TaskCategoryModel* category = chosenCategory();
  // The tag finds a question that is already open, so a second press does not add another;
  // calledCompleteBack removes it by the same tag.
  if (!category || child(hud::kDialog.tag)) return;
  if (category->getCurF() != TaskCategoryModel::kInProgress) return showTasks();
  if (lacksGold(category->getCompleteNeedGold())) return;
  SmallDialog* dialog = SmallDialog::creatCallBack(category->getCompleteNeedGold(), "gold",
                                                   call(this, &AchievementLayer::calledCompleteBack));
  dialog->getSmallLabel()->setText(tr("completeDailyTaskInfo"));
  add(dialog, 101, hud::kDialog.tag);
}

void AchievementLayer::calledCompleteBack(Node*) {
  const TaskCategoryModel* category = chosenCategory();
  NetAccount* account = ownAccount();
  // The last task may have been done while the question stood: troops go on training.
  if (category && account && category->getCurF() == TaskCategoryModel::kInProgress) {
    // Price and gold are read again, as either may have changed while the dialog was open. With
    // too little gold the dialog stays.
    const int price = category->getCompleteNeedGold();
    if (lacksGold(price)) return;
    NetAPI::shareInstance()->completeDailyTask(json::toInt(category->getCurType()));
    account->setGold(account->getGold() - price);
    DailyTaskInfo::shareInstance()->completeATask(category->getCurType());
  }
  // Also reached when the tasks were finished meanwhile: the dialog goes and no gold is taken.
  remove(hud::kDialog.tag);
  showTasks();
}

void AchievementLayer::dohanelGoTo(const std::string& key) {
  // An empty key leaves the window open. A key without tips closes it and opens nothing else.
  if (key.empty()) return;
  const TaskTips& tips = DvGM::shared()->getTaskTipsDic();
  if (const auto found = tips.find(key); found != tips.end()) {
    const auto* tip = static_cast<const CompleteTaskTipsModel*>(found->second.get());
    follow(*tip);
    showToast(tip->getTipsText());
  }
  doCallbackCloseMenu();
}
