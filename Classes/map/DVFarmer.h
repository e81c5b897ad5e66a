// A walker of the village: "f1" and "f2" stroll and fly from building to building; the heroes "h1" and "h2"
// circle their hall or rest at it. None of them fights. It loads its own sheets.
#pragma once

#include <string>
#include <vector>

#include "Classes/map/PathWalker.h"

class DVBuilding;

class DVFarmer : public PathWalker {
 public:
  CREATE(DVFarmer)
  using PathWalker::init;
  bool init(const std::string& name, bool belongsToPlayer);                    // in the base that is shown
  static std::vector<RefPtr<DVFarmer>>& heroWalkers(const std::string& name);  // DvGM's list for "h1" or "h2"

  PROPERTY(int, BuildingNum, 0)  // walks since it was at home; a hero's place on his circle
  DVBuilding* getBuildTarget() const { return target_; }  // a hero's hall
  void setBuildTarget(DVBuilding* building);
  PROPERTY(Point, HomePoint, Point())
  PROPERTY(std::string, Name, "")
  PROPERTY(bool, End, false)     // on the way home, to hide there
  PROPERTY(bool, attack, false)  // a hero rests at his hall
  PROPERTY(bool, Change, false)  // a hero is being replaced

  void beginToMove();
  void backHome();
  void searchBuildingTarget();
  void setTarget(DVBuilding* building);
  void stopMoveTimer();
  void throwHeroEffict(Point point);  // a flyer brings the hall's new hero
  void setisShowDefenseAre(bool show) {}

 private:
  std::vector<Point> findPath(Point target) const override;
  float getMoveTime(Point point) const override;
  void arrived() override;
  void foundNoPath() override;

  bool isHero() const { return kind().isHero(); }
  void moveIn(DVBuilding* home);
  Point doorOf(const DVBuilding* building) const;
  void circle();
  void lookAround();
  void standUp();
  void runflyanimation();
  void showDust(bool shown);
  void callbackToMove();

  std::vector<WeakPtr<DVBuilding>> visits_;
  WeakPtr<DVBuilding> target_, headquarters_;
};
