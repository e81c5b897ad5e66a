// The layer of a building that knows its place: the cell it stands on, its footprint, and whether it would
// collide where a finger has dragged it.
#pragma once

#include "Classes/buildings/DVBuildingConfig.h"
#include "Classes/core/DvGM.h"

Point stepTowards(tBuildDirection direction);  // in cells; none for kBuildAnywhere

class DVBuildingModel : public DVBuildingConfig {
 public:
  virtual Point getUnitPosition() const { return cell_; }
  virtual void setUnitPosition(Point cell);    // places the node too
  PROPERTY(Point, TmpPosition, Point())        // the last point of a drag, on the map
  PROPERTY(Point, OldUnitPosition, Point())    // the cell whose footprint is freed when a move starts
  PROPERTY(Point, StartUnitPosition, Point())  // the cell it returns to; the one the server knows
  PROPERTY(bool, IsCollision, false)
  void settleAt(Point cell);  // all three cells at once

  // Footprints as the grid takes them: the first cell counted from 1, and the size in cells.
  Rect toRect() const;
  Rect toOldRect() const;

  virtual void moving(Point point);
  void checkCollision();  // asks the grid, and paints the footprint red or green

  // --- Rows of walls and mines
  Point findFirstBuildPosition() const;      // also sets the game's build direction
  bool isPositionHasWall(Point cell) const;  // a piece of the last building's category
  bool checkHasWallHere(Point cell) const;
  bool isPositionCanBuild(Point cell) const;  // true when the cell is TAKEN

 protected:
  virtual void showCollision(bool collides);

 private:
  Point mapPointOf(Point cell) const;
  Rect footprintAt(Point mapPoint) const;

  Point cell_;
};
