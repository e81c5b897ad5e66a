// The page of one hero's attributes, where he is upgraded, repaired and sold. It lies in another window, its
// opener. HeroAttNode_pages.cpp holds what is shown.
#pragma once

#include <array>

#include "Classes/core/Prelude.h"
#include "Classes/core/army/HeroModel.h"
#include "engine/nodes/Label.h"

class DVHeroSkillTips;
class DVMenuItem;
class PXProgressTimer;
class SoldierConfig;

class HeroAttNode : public Layer {
 public:
  // The first four are the openers, and the page with which each begins.
  enum heroNodeType {
    kFromInfo,
    kFromHall,
    kFromCommander,
    kAtRest,
    kByUranium,
    kBySouls,
    kUpgrading,
    kRepairing,
    kDamaged
  };

  static HeroAttNode* create(HeroModel* hero, int opener);  // null without a hero
  static HeroAttNode* shared();
  HeroAttNode();
  ~HeroAttNode() override;
  using Layer::init;
  bool init(HeroModel* hero, int opener);

  HeroModel* getHero() const { return hero_; }
  void setHero(HeroModel* hero) { hero_ = hero; }
  int getCurType() const { return page_; }
  void setCurType(int page);
  void closeNode();  // with its window
  void doGoBack(Node* sender);
  bool touchBegan(Touch* touch) override;

 private:
  void doCalledResourceItem();
  void doCalledSoulItem();
  void upgradeWithResource();
  void upgradeWithSoul();
  void repairHero();
  void changeSoulItem();
  void completeHeroUpgrade();
  void stopHeroUpgrade();
  void completeHeroRepair();
  void jumpVipUICtrl();
  void updateUpgradeTime();
  void updateRepairTime();
  void repairCompleteNotic();

  void showAttributes();
  void upgradeSkillNode();
  void addTitleAndBack();
  void addChoices();
  void addUraniumOffer();
  void addSoulOffer();
  void addUpgrading();
  void addRepairing();
  void addTimeBox(const char* caption, const std::string& time);
  void addPrice(const char* icon, int amount, Callback<Node*> action);
  void addVipOffer(const char* icon, const char* privilege, int usualPrice);

  RefPtr<HeroModel> hero_;
  RefPtr<SoldierConfig> army_;
  int opener_ = kFromInfo, page_ = kFromInfo;
  int celebratedLevel_ = 0;
  std::array<WeakPtr<PXProgressTimer>, 3> bars_;  // life, attack, healing
  WeakPtr<DVHeroSkillTips> tips_;
  WeakPtr<Node> content_;  // all that changes with the page
  WeakPtr<Label> time_, price_, usualPrice_;
};
