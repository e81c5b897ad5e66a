/*
 * Builds the two-page window and handles claims of achievements. init() fixes the order of the
 * rows, creates both pages and then the tabs, and opens one page. A claim goes from a cell's
 * button to getCompleteAward, which pays the account, has AchievementInfo pass the stage and
 * redraws the same cell. Cells find their model by row number, so rows_ must keep its order while
 * the window is open.
 */
#include "Classes/ui/events/AchievementLayer.h"

#include <algorithm>

#include "Classes/STL/DVMenuItemTitle.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/events/AchievementCell.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr Size kSmallestTab{140, 48};
constexpr float kTabsLeft = 40, kTabsY = 543, kTabGap = 30;

std::string taskCount() {
  const DailyTaskInfo* tasks = DailyTaskInfo::shareInstance();
  return tr("everytask") + formatText(" %d/%d", tasks->getCurCompleteNum(), tasks->getNeedCompleteNum());
}

std::string achievementCount() {
  const AchievementInfo* info = AchievementInfo::shareInstance();
  const int stages = AchievementStar::kStages * static_cast<int>(info->getAllAchievement().size());
  return tr("achievement") + formatText(" %d/%d", info->getCompleteNum(), stages);
}

// The tutorial has marked the button that opens this window.
void removeTutorialMark() {
  Node* menu = onHud(hud::kAchievementsMenu);
  if (Node* button = menu ? menu->child(hud::kEntryButton) : nullptr) button->remove(hud::kTutorialMark);
}

}  // namespace

bool AchievementLayer::init() {
  if (!initUICtrl()) return false;
  for (const auto& [key, model] : AchievementInfo::shareInstance()->getAllAchievement())
    rows_.push_back(model);
  // Claimable rows move to the front; the partition is stable, so both groups keep the order of
  // getAllAchievement.
  std::stable_partition(rows_.begin(), rows_.end(), [](const auto& model) { return model->isClaimable(); });
  addTitle(tr("task"));
  addFrame(this, Style::Field, {910, 490}, {480, 270});
  addTaskPage();
  Node* achievementPage = addGroup(this, 3);
  achievementTable_ = addList(achievementPage, {30, 30, 930, 484}, {930, 136}, 0,
                              call(this, &AchievementLayer::fillAchievement));
  // The tutorial's arrow points at a fixed place.
  achievementTable_->setScrollEnabled(!DvGM::shared()->getCurNewTask());
  addTabs(achievementPage);
  // Needs the tabs and the lists, since both handlers select a tab and fill its page. The tutorial
  // starts on the achievements.
  DvGM::shared()->getCurNewTask() ? doAchieveItem(nullptr) : doTaskItem(nullptr);
  removeTutorialMark();
  return true;
}

// --- Tabs

void AchievementLayer::addTabs(Node* achievementPage) {
  const struct {
    std::string text;
    float margin;
    void (AchievementLayer::*open)(Node*);
    Node* page;
  } tabs[] = {{taskCount(), 40, &AchievementLayer::doTaskItem, taskPage_},
              {achievementCount(), 50, &AchievementLayer::doAchieveItem, achievementPage}};
  Menu* menu = addMenu(this, priority::kPanelMenu, 5);
  float left = kTabsLeft;
  for (const Page page : {kTasks, kAchievements}) {
    const auto& tab = tabs[page];
    // A tab is as wide as its text plus margin, but at least 140: a text of 120 with margin 40
    // gives 160, one of 80 gives 140.
    const Size size{std::max(kSmallestTab.width, DVLabel::create(tab.text)->width() + tab.margin),
                    kSmallestTab.height};
    DVMenuItemTitle* button = DVMenuItemTitle::createScale9SpriteWithFile(0, size, call(this, tab.open));
    addButton(menu, button, {left + size.width / 2, kTabsY});
    tabButtons_[page] = button;
    tabLabels_[page] = addButtonText(button, tab.text);
    // Tabs are later selected by their Page value, so they must be added in the order of that
    // enum.
    tabs_.add(button, tab.page);
    left += size.width + kTabGap;
  }
}

// Reads the counters afresh, so call it after a change to them or to the selected tab; it also
// updates the number on the main screen if that exists.
void AchievementLayer::showCounts() {
  tabLabels_[kTasks]->setText(taskCount());
  tabLabels_[kAchievements]->setText(achievementCount());
  for (const Page page : {kTasks, kAchievements})
    tabLabels_[page]->setColor(page == tabs_.selected() ? kWhite : kPaleBlue);
  tabButtons_[kTasks]->setTitleNum(DailyTaskInfo::shareInstance()->getCanGetRewardNum());
  tabButtons_[kAchievements]->setTitleNum(AchievementInfo::shareInstance()->getCanGetNum());
  if (MainUICtrl* main = MainUICtrl::shareMainUICtrl()) main->setAchievementTitleNumber();
}

void AchievementLayer::doTaskItem(Node*) {
  tabs_.select(kTasks);
  showTasks();
}

void AchievementLayer::doAchieveItem(Node*) {
  tabs_.select(kAchievements);
  achievementTable_->setCount(std::ssize(rows_));
  showCounts();
}

// --- Achievements

AchievementModel* AchievementLayer::getAchievementModelWithIdx(int row) const {
  return row >= 0 && row < std::ssize(rows_) ? rows_[row].get() : nullptr;
}

void AchievementLayer::fillAchievement(TableCell* row, int index) {
  AchievementCell* cell = AchievementCell::create();
  // MyId counts from 1; the lookups subtract 1 to get back to the index in rows_.
  cell->setMyId(index + 1);
  cell->setTargetAndSelect(this);
  cell->show(*rows_[index]);
  row->add(cell);
}

void AchievementLayer::getCompleteAward(AchievementCell* cell) {
  AchievementModel* model = getAchievementModelWithIdx(cell->getMyId() - 1);
  NetAccount* account = ownAccount();
  if (!model || !model->isClaimable() || !account) return;
  NetAPI::shareInstance()->getAchievementAwardWithId(formatText("a%d", model->getIdx()));
  // The cell still holds the pay of the claimed stage here. refreshCellAfterGetAward overwrites it
  // from the model after passStage, so paying and the cheer must come first.
  account->setGold(addClamped(account->getGold(), cell->getGoldNum()));
  account->setCredit(addClamped(account->getCredit(), cell->getHonorNum()));
  cheer("achievement_award_tip", cell->getGoldNum(), cell->getHonorNum());
  AchievementInfo::shareInstance()->passStage(model);
  showCounts();
  refreshCellAfterGetAward(cell);
  if (DvGM::shared()->getCurNewTask()) closeMenu(nullptr);
}

void AchievementLayer::refreshCellAfterGetAward(AchievementCell* cell) {
  if (const AchievementModel* model = getAchievementModelWithIdx(cell->getMyId() - 1))
    cell->show(*model, true);
}
