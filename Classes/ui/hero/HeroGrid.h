// Hero icons in two rows that scroll sideways, one of which may be lit: the places of a hall, and the lists
// of the choosers.
#pragma once

#include <string>

#include "Classes/STL/IconGrid.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroRules.h"

class HeroGrid : public IconGrid {
 public:
  DVHeroIcon* iconOf(const HeroModel* hero) const;
  DVHeroIcon* getTouchedIcon() const { return lit_; }
  void setTouchedIcon(DVHeroIcon* icon);  // lights it in place of the one before; may be null
  void scrollToShow(const DVHeroIcon* icon);

 protected:
  void initGrid(Rect place, float upperRow, Callback<DVHeroIcon*> tapped);
  DVHeroIcon* append(HeroModel* hero, kHeroLvType type);

 private:
  float upperRow_ = 0;
  WeakPtr<DVHeroIcon> lit_;
};

// The heroes of a hall but the one who stands there, its free places, and those that VIPs can buy.
class DVHeroScrollLayer : public HeroGrid {
 public:
  CREATE(DVHeroScrollLayer)
  using HeroGrid::init;
  bool init(SoldierConfig* army, const std::string& roster, Callback<DVHeroIcon*> heroTapped);

  void refreshAllIcons();
  void setLightIconNull() { setTouchedIcon(nullptr); }

 private:
  void iconTapped(DVHeroIcon* icon);

  RefPtr<SoldierConfig> army_;
  std::string roster_;
  Callback<DVHeroIcon*> heroTapped_;
};

class DVCommanderScrollLayer : public HeroGrid {
 public:
  CREATE(DVCommanderScrollLayer)
  using HeroGrid::init;
  bool init(const HeroList& heroes, float bottom, float upperRow, Callback<DVHeroIcon*> tapped);
};
