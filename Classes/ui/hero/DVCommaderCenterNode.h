// The first tab of the command centre: five positions, and what their commanders give to each group of units.
#pragma once

#include <array>

#include "Classes/core/army/HeroModel.h"
#include "engine/nodes/Label.h"

class DVCommanderNode : public Node {
 public:
  CREATE(DVCommanderNode)
  using Node::init;
  bool init(int position);

  HeroModel* getDeployedHero() const { return hero_; }

 private:
  void takePlaceCommander(HeroModel* hero);
  void doMenuItem();

  int position_ = 0;
  RefPtr<HeroModel> hero_;
};

class DVCommanderEffectNode : public Node {
 public:
  CREATE(DVCommanderEffectNode)
  using Node::init;
  bool init(int group);  // 1 soldiers, 2 tanks, 3 planes, 4 buildings

  void setEffectValue();

 private:
  int group_ = 0;
  std::array<WeakPtr<Label>, 4> values_;
};

class DVCommaderCenterNode : public Node {
 public:
  static constexpr int kFirstSlotTag = 2001, kFirstEffectTag = 3001;

  CREATE(DVCommaderCenterNode)
  static DVCommaderCenterNode* shared();
  bool init() override;

  PROPERTY(bool, IsChoose, false)  // a chooser is on its way: the window closes only on the next frame
  void resetEffectValue();

 private:
  void showHelpInfo();

  std::array<WeakPtr<DVCommanderEffectNode>, 4> effects_;
};
