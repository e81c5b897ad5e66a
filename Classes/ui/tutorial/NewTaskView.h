// The tutorial: an overlay that leads a new player through the game, step by step. The server keeps its
// checkpoints, and each log-in names the task with which a new view goes on.
#pragma once

#include <cstdint>
#include <string>

#include "Classes/ui/tutorial/GuideOverlay.h"
#include "engine/nodes/EditBox.h"

class DVBuilding;

class NewTaskView : public GuideOverlay, public EditDelegate {
 public:
  enum NameTag { kNamePanel = 100, kNameBox = 102 };

  CREATE(NewTaskView)
  bool init() override;
  void initByTaskName(const std::string& name);  // before it enters the scene
  void taskPlanByIndex(int step) override;
  void continueButClick() override;
  bool touchBegan(Touch* touch) override;
  static void jumpNewTask();  // skips the rest

 private:
  // --- The script (NewTaskView.cpp)
  struct Row;
  static const Row& rowOf(int step);
  void check() override;
  void touchedText() override { continueButClick(); }
  void lookAtTarget();
  bool targetWasTapped();
  bool isDone() const;
  void tidy();

  void leaveForFirstAttack();
  void clearSelection();
  void askToHold();
  void endHolding();
  void skipReport();
  void aimAtEventPrice();
  void celebrate();
  void finish();
  void free();

  // --- The raid that the first tower beats off (NewTaskView_raid.cpp)
  void startRaid();
  void endRaid();
  bool raidIsOver() const;
  void startTick();
  void stopTick();
  void tick();

  // --- The player's name (NewTaskView_name.cpp)
  void addNamePanel();
  void removeNamePanel();
  void calledRandomItem(Node* sender);
  void confirmBtn(Node* sender);
  void editChanged(EditBox* box, const std::string& text) override { name_ = text; }
  void editEnded(EditBox* box) override;

  WeakPtr<DVBuilding> target_;
  std::string name_;
  int64_t raidStart_ = -1;  // milliseconds
};
