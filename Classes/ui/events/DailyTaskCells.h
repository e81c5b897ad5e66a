// The rows of the daily tasks: a category on the left, a task of the chosen one on the right.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/scene/Node.h"

class DailyTaskModel;
class TaskCategoryModel;

class DailyTaskCategoryCell : public Node {
 public:
  CREATE(DailyTaskCategoryCell)
  using Node::init;
  bool init(const TaskCategoryModel* category, bool selected);
};

class DailyTaskContentCell : public Node {
 public:
  CREATE(DailyTaskContentCell)
  using Node::init;
  bool init(const DailyTaskModel* task);
  void setTarget(Callback<const std::string&> goTo) { goTo_ = std::move(goTo); }
  void doCalledAction(Node* sender) { goTo_(key_); }

 private:
  std::string key_;
  Callback<const std::string&> goTo_;
};
