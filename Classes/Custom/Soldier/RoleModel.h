// A figure that moves on the map: a battle unit, a builder or a walker. It knows its kind, faces a direction
// and orders itself by depth; its owner loads its sheet before it is made, and does the walking.
#pragma once

#include <string>
#include <vector>

#include "Classes/Custom/Soldier/Facing.h"
#include "Classes/Custom/Soldier/RoleAnimationModel.h"
#include "Classes/Custom/Soldier/UnitKind.h"

class RoleModel : public RoleAnimationModel {
 public:
  bool initWithName(const std::string& art);

  const UnitKind& kind() const { return *kind_; }
  const std::string& getname() const { return name_; }              // the kind: "c104"
  const std::string& getActionName() const { return ActionName_; }  // the art it is drawn with: "h14"
  bool getisfly() const { return isfly_; }
  void setisfly(bool flies) { isfly_ = flies; }
  PROPERTY(bool, isMoving, false)
  // Only walkers use these.
  PROPERTY(bool, isGetEndPoint, true)
  PROPERTY(bool, isMoveStepFinish, false)
  PROPERTY(std::vector<Point>, shortPath, std::vector<Point>())
  PROPERTY(Point, moveUnitPos, Point())  // where the present step leads
  // These are free for a kind of figure to use; none does at present.
  PROPERTY(Point, moveStep, (Point{0.15f, 0.15f}))
  PROPERTY(Point, moveSetpFact, Point())
  PROPERTY(int, tick, 0)
  PROPERTY(float, angle, 0)

  using Node::setPosition;
  void setPosition(Point position) override;  // sets the depth too
  Point getBeAttackPoint() const { return {position().x, position().y + kind_->figure.hitHeight}; }

  static int CalculateIndex(float angle) { return sector16(angle, kWalkerFirstBound); }
  void faceToAngle(float angle);
  void faceToUnitPos(Point point) { faceToAngle(pointAngle(position(), point)); }
  virtual void turnToUnitPosEnd() {}  // called once it looks where it was to look

 protected:
  const UnitKind* kind_ = nullptr;
  std::string name_, ActionName_;
  bool isfly_ = false;
};
