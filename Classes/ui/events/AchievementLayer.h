// The window of the daily tasks and the achievements. A claim counts at once; the server is told afterwards.
#pragma once

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/ui/common/DVUIController.h"

class AchievementCell;
class DVMenuItemTitle;

class AchievementLayer : public DVUIController {
 public:
  CREATE(AchievementLayer)
  bool init() override;
  void doTaskItem(Node* sender);
  void doAchieveItem(Node* sender);

  // --- Achievements
  void getCompleteAward(AchievementCell* cell);
  void refreshCellAfterGetAward(AchievementCell* cell);
  AchievementModel* getAchievementModelWithIdx(int row) const;

  // --- Daily tasks (AchievementLayer_tasks.cpp)
  void updateRewardNode();
  static std::string getRewardDesByType(const std::vector<TaskRewardData>& rewards);
  static std::string getRewardIconNameByType(const std::vector<TaskRewardData>& rewards);
  void getReward(Node* sender);
  void completeTask(Node* sender);
  void calledCompleteBack(Node* sender);
  void dohanelGoTo(const std::string& key);

 private:
  enum Page { kTasks, kAchievements };

  void addTabs(Node* achievementPage);
  void showCounts();
  void fillAchievement(TableCell* row, int index);

  void addTaskPage();
  void showTasks();
  void fillCategory(TableCell* row, int index);
  void fillTask(TableCell* row, int index);
  void chooseCategory(TableCell* row, int index);
  TaskCategoryModel* chosenCategory() const;  // null on a day without tasks

  // Achievements that could be claimed when the window opened come first. A row keeps its place after that.
  std::vector<RefPtr<AchievementModel>> rows_;
  int chosen_ = 0;
  TabRow tabs_;
  WeakPtr<DVMenuItemTitle> tabButtons_[2];
  WeakPtr<Label> tabLabels_[2];
  WeakPtr<Node> taskPage_, rewardNode_;
  WeakPtr<ListView> categoryTable_, taskTable_, achievementTable_;
};
