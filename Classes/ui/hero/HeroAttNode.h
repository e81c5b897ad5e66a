// The page of one hero's attributes, where he is upgraded, repaired and sold.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class HeroModel;

class HeroAttNode : public Layer {
 public:
  enum Type { kAtRest = 3, kUpgrading = 6 };

  static HeroAttNode* create(HeroModel* hero, int type);
  static HeroAttNode* shared();
  HeroModel* getHero() const;
  void closeNode();
  void doGoBack(Node* sender);
  void setCurType(int type);
};
