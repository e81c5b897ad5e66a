// The card of one hero who has just been won.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class HeroModel;

class HeroItemNode : public Layer {
 public:
  static HeroItemNode* create(HeroModel* hero, int points);
  static HeroItemNode* shared();
  HeroModel* getHero() const;
  void closeMenu(Node* sender);
};
