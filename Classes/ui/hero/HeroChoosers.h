// Three windows of one shape in which heroes are picked: a commander for a position, the heroes that a
// break-through uses up, and one for a slot of the fusion.
#pragma once

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/hero/HeroGrid.h"

class HeroChooser : public DVUIController {
 protected:
  bool initChooser(const char* title, int priority, const HeroList& heroes, float listBottom, float upperRow);
  virtual void doCellTouched(DVHeroIcon* icon) = 0;
  virtual void doGoBack() = 0;
  HeroModel* litHero() const;

  WeakPtr<DVCommanderScrollLayer> list_;
};

class DVCommanderChoose : public HeroChooser {
 public:
  CREATE(DVCommanderChoose)
  using HeroChooser::init;
  bool init(int position, HeroModel* chosen);

 private:
  void doCellTouched(DVHeroIcon* icon) override;
  void doGoBack() override;
  void refreshButton();
  void seeAttribute();
  void doConfig();
  void rest(HeroModel* hero);
  void appoint(HeroModel* hero);

  RefPtr<SoldierConfig> army_;
  int position_ = 0;
  WeakPtr<DVLabel> actionText_;
};

class DVBreakChoose : public HeroChooser {
 public:
  CREATE(DVBreakChoose)
  using HeroChooser::init;
  bool init(HeroModel* commander, const HeroList& chosenBefore);
  void closeMenu(Node* sender) override;  // the commander's window too

 private:
  void doCellTouched(DVHeroIcon* icon) override;
  void doGoBack() override;
  void doBreak();

  HeroList chosen_;
  int cap_ = 0;
};

class DVFusionChoose : public HeroChooser {
 public:
  CREATE(DVFusionChoose)
  using HeroChooser::init;
  bool init(int slot);                    // among all heroes
  bool init(HeroModel* first);            // for slot 2, among the others of his type
  void closeMenu(Node* sender) override;  // the command centre too

 private:
  bool initSlot(int slot, const HeroList& heroes);
  void doCellTouched(DVHeroIcon* icon) override;
  void doGoBack() override { removeFromParent(); }
  void doBreak();

  int slot_ = 0;
};
