// A figure of the village that walks a path of the grid step by step: builders and walkers. A kind says how
// the way is found, how fast it goes and what it does at the end.
#pragma once

#include <vector>

#include "Classes/Custom/Soldier/RoleModel.h"

class PathWalker : public RoleModel {
 public:
  void searchTarget(Point point);  // leaves the old path and walks to this point of the map
  void starMove();                 // the timer that takes the next step once the last has ended
  void finishMove();               // stops that timer
  void moveSchedule();
  void moveStep();
  void moveStepEnd();

 protected:
  std::vector<Point> searchGrid(Point target, bool exactEnd) const;  // from where it stands; empty: no way
  void halt();  // ends its and its sprite's actions, and the timer

  virtual std::vector<Point> findPath(Point target) const { return searchGrid(target, false); }
  virtual float getMoveTime(Point point) const = 0;  // seconds from where it stands
  virtual void arrived() = 0;                        // halted, and no longer moving
  virtual void foundNoPath() {}                      // halted

 private:
  size_t nextStep_ = 0;
};
