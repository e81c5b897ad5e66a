// A hero's skill strengthens one kind of troops: its icon, and the card that lists the bonuses.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class HeroModel;

class HeroSkillIcon : public Node {
 public:
  CREATE(HeroSkillIcon)
  using Node::init;
  bool init(const std::string& target, int quality);  // false without a target
};

class DVHeroSkillTips : public Node {
 public:
  CREATE(DVHeroSkillTips)
  using Node::init;
  bool init(const HeroModel* hero);  // hidden at first

  void show() { setVisible(true); }
};

DVHeroSkillTips* addSkillTips(Node* parent, const HeroModel* hero, Point corner);
// The icon as a button that shows the tips; null for a hero without a skill.
Node* addSkillButton(Node* parent, const HeroModel* hero, Point corner, DVHeroSkillTips* tips);
