// The tab of the command centre where two heroes of one type become a new one, while that event runs.
#pragma once

#include <json/value.h>
#include <array>

#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroRules.h"
#include "engine/nodes/Label.h"

class FusionHeroNode : public Node {
 public:
  CREATE(FusionHeroNode)
  static FusionHeroNode* shared();
  bool init() override;

  HeroModel* getFusionHeroModel1() const { return slots_[0].hero; }
  HeroModel* getFusionHeroModel2() const { return slots_[1].hero; }
  void setFusionHeroModel1(HeroModel* hero) { fill(slots_[0], hero); }
  void setFusionHeroModel2(HeroModel* hero) { fill(slots_[1], hero); }
  void fusionHeroesFromChoose(const HeroList& chosen, int slot);  // 1 or 2
  static void answered(const Json::Value& reply);                 // whether a tab is open or not
  void refreshNode(const Json::Value& reply);

 private:
  struct Slot {
    Point middle;
    RefPtr<HeroModel> hero{};
    WeakPtr<DVHeroIcon> icon{};
    WeakPtr<Label> level{};
  };

  void fill(Slot& slot, HeroModel* hero);
  void selectedCommandItem(Node* sender);
  void selectedCommandItem2(Node* sender);
  void dofusion(Node* sender);
  void ConfirmdoFusion();
  void goHelpView(Node* sender);

  RefPtr<SoldierConfig> army_;
  std::array<Slot, 2> slots_{{{{150, 430}}, {{150, 230}}}};
  Slot result_{{830, 385}};
  WeakPtr<Label> count_, souls_;
};
