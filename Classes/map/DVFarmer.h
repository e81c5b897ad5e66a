// A walker of the village: "f1" and "f2" stroll and fly from building to building; the heroes "h1" and "h2"
// circle their hall or rest at it. None of them fights.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuilding;

class DVFarmer : public Node {
 public:
  static DVFarmer* create(const std::string& name, bool belongsToPlayer);

  PROPERTY(std::string, Name, "")
  PROPERTY(bool, End, false)     // on the way home, to hide there
  PROPERTY(bool, attack, false)  // a hero rests at his hall
  PROPERTY(bool, Change, false)  // a hero is being replaced

  void beginToMove();
  void backHome();
  void searchBuildingTarget();
  void stopMoveTimer();
  void throwHeroEffict(Point point);  // a flyer brings the hall's new hero
  void setisShowDefenseAre(bool show) {}
};
