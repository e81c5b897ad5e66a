// One piece of wall: its life under the owner's buff, the row in which it stands, and what battle does to it.
#pragma once

#include <utility>

#include "Classes/buildings/DVBuilding.h"

class DVWall : public DVBuilding {
 public:
  // Not virtual: the bars and the repair go by the building's own.
  int getLife() const;
  int getlifeMaxCf() const;
  int strengthened(int life) const;  // by the owner's buff
  void enterBattlefield() override;
  PROPERTY(Point, BatchMovePosition, Point())

  // How many walls stand in its straight row along one axis of the grid, itself included. For a direction
  // that is no axis the wall counts alone.
  int getLineWallNumber(int direction) const;
  int getLineWall(int direction);  // and adds them to the own base's walls that move as one

  bool announceBreach() { return !std::exchange(breachAnnounced_, true); }  // true the first time

 private:
  std::vector<Point> cellsInLine(int direction) const;

  bool breachAnnounced_ = false;
};
