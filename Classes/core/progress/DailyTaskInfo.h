// The day's tasks as the last log-in told them, counted on by what happened in the game since. A task's key
// is the letter of its category and a number ("b4"). Nothing of it is sent: the server counts for itself.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class DailyTaskModel : public Object {
 public:
  CREATE(DailyTaskModel)
  virtual bool init(int progress);
  PROPERTY(std::string, CurType, "")
  PROPERTY(int, CurP, 0)
  PROPERTY(int, NeedValue, 0)
  PROPERTY(int, NeedGold, 0)  // its share when the category is completed with gold
  bool finished() const { return CurP_ >= NeedValue_; }
};

struct TaskRewardData {
  std::string name;
  int num = 0;
};

class TaskCategoryModel : public Object {
 public:
  enum State { kInProgress = 0, kClaimable = 1, kClaimed = 2 };
  using Tasks = std::map<std::string, RefPtr<DailyTaskModel>>;

  CREATE(TaskCategoryModel)
  bool init(const Json::Value& record, const std::string& number);  // false for an empty record
  PROPERTY(int, CurF, kInProgress)
  PROPERTY(std::string, CurType, "")  // "1" to "5"
  PROPERTY(std::vector<TaskRewardData>, RewardData, {})
  PROPERTY(Tasks, TaskListDic, {})
  PROPERTY(int, curProgress, 0)  // per cent of the tasks
  PROPERTY(int, CurCompleteNum, 0)
  PROPERTY(int, AllCompleteNum, 0)
  PROPERTY(int, CompleteNeedGold, 0)

  DailyTaskModel* task(const std::string& key) const;
  void finish(DailyTaskModel* task);
  void finishAll();

 private:
  void countFinished(int tasks);
};

// Where a task can be done. DvGM::getTaskTipsDic has those of the day's tasks.
class CompleteTaskTipsModel : public Object {
 public:
  enum Jump { kNoJump = -1, kToBuilding = 0, kToShop = 1, kToAttack = 2 };

  CREATE(CompleteTaskTipsModel)
  bool init(const std::string& key, int target);
  PROPERTY(std::string, CurType, "")
  PROPERTY(int, Tag, kNoJump)
  PROPERTY(std::string, Category, "")
  PROPERTY(std::string, Name, "")
  PROPERTY(bool, IsHaveBuilding, true)
  PROPERTY(std::string, TipsText, "")
  PROPERTY(int, ShopIndex, -1)  // where the shop opens instead
  PROPERTY(std::string, ShopCate, "")
};

class DailyTaskInfo : public Object {
 public:
  using Categories = std::map<std::string, RefPtr<TaskCategoryModel>>;  // by letter

  static DailyTaskInfo* shareInstance();
  static std::string convertKeyByDailyTaskType(const std::string& number);  // "1" is "a"
  // Takes "dt"."d" of the log-in, after DvGM's first log-in level is set and the own buildings stand.
  void setDailyTaskInfo(const Json::Value& categories);

  void setDailyTaskAdd(const std::string& key, int amount);
  void setDailyTask(const std::string& key, int value);
  void completeATask(const std::string& categoryNumber);  // it has been paid with gold

  PROPERTY(Categories, AllTaskDic, {})
  PROPERTY(int, CanGetRewardNum, 0)  // categories
  PROPERTY(int, NeedCompleteNum, 0)  // tasks
  PROPERTY(int, CurCompleteNum, 0)

 private:
  TaskCategoryModel* openCategory(const std::string& letter) const;
  DailyTaskModel* openTask(const std::string& key) const;
  void addClaimable();
};
