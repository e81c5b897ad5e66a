// The training centre's page of one kind of troops or missiles: what the next level brings, and the button
// that starts it.
#pragma once

#include "Classes/ui/army/KindPager.h"

class KindSheet;
struct Cost;

class DVTrainInfo : public Node {
 public:
  CREATE(DVTrainInfo)
  using Node::init;
  bool init(ArmyKind kind);

  void refreshInfo();
  KindSheet* sheet() const;

 private:
  Cost cost() const;
  bool mayTrain() const;  // tells the player why not
  void doTrain(Node* sender);
  void train(bool ifFillRes);

  ArmyKind kind_;
  WeakPtr<KindSheet> sheet_;
  WeakPtr<Node> offer_, atTop_;
  WeakPtr<Label> cost_, time_;
};

// All pages of the training centre, one for each unlocked kind.
class DVTrainNode : public KindPager {
 public:
  CREATE(DVTrainNode)
  bool init() override;
  void refreshPage(ArmyKind kind) override;

 private:
  Node* makePage(ArmyKind kind) override { return DVTrainInfo::create(kind); }
  void pageShown(bool turned) override;
};
