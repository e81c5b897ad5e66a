// The upgrade that the training centre is working on: how long it still takes, and the button that ends it.
#pragma once

#include "Classes/ui/army/ArmyKind.h"

class TrainingUICtrl;

class DVTrainingLockNode : public Node {
 public:
  CREATE(DVTrainingLockNode)
  using Node::init;
  bool init(TrainingUICtrl* window);  // whose building holds a job

 private:
  int secondsLeft() const;  // 0 also when the building has ended the job
  void refreshLabel();
  void showTime();
  void doComplete(Node* sender);
  void complete();

  WeakPtr<TrainingUICtrl> window_;
  ArmyKind kind_;
  WeakPtr<Label> time_, gold_;
};
