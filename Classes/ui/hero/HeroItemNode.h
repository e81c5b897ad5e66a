// The card of a hero who has just been won: he is kept, or sold for souls at once.
#pragma once

#include <json/value.h>

#include "Classes/STL/TabRow.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/ui/common/ModalWindow.h"
#include "engine/base/Property.h"

class HeroItemNode : public ModalWindow {
 public:
  // Shows the card for the hero of a reply ({"h1" or "h2", "jf"}), and counts him for the achievement.
  static void present(const Json::Value& data);
  static HeroItemNode* shared();
  static HeroItemNode* create(HeroModel* hero, int points);  // the points are the player's from now on
  using ModalWindow::init;
  bool init(HeroModel* hero, int points);

  HeroModel* getHero() const { return hero_; }
  void setHero(HeroModel* hero) { hero_ = hero; }
  bool touchBegan(Touch* touch) override;

  PROPERTY(int, RecruitHeroType, 0)  // from 2 on, keeping the hero only closes the card

 private:
  void addPortrait();
  void addTabs();
  Node* createCombatNode();
  Node* createBasicNode();
  void addSkill();
  void addChoice();
  void doCalledAttItem(Node* sender);
  void conversionSoul();
  void recruitHero();
  void keepHero();

  RefPtr<HeroModel> hero_;
  WeakPtr<Node> card_, tips_;
  TabRow tabs_;
};
