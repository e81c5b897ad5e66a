/*
 * Ties a figure to its kind and keeps its depth in step with its position.
 */
#include "Classes/Custom/Soldier/RoleModel.h"

#include "Classes/buildings/MapDepth.h"

namespace {
constexpr int kAloftZ = 4000;
}

bool RoleModel::initWithName(const std::string& art) {
  kind_ = &unitKind(art);
  ActionName_ = art;
  name_ = *kind_->name ? kind_->name : art;
  setWithName(art);
  if (kind_->figure.aloft && !kind_->isHero()) setZ(kFlyerZ);
  return true;
}

// Needs kind_, so initWithName must run before the figure is placed. Flyers share one depth
// wherever they are.
void RoleModel::setPosition(Point position) {
  Node::setPosition(position);
  const int depth = isfly_ || kind_->figure.aloft ? kAloftZ : standingZ(position);
  if (depth != z()) setZ(depth);
}

void RoleModel::faceToAngle(float angle) {
  runAnimWithIndex(1, CalculateIndex(angle), ActionName_, isMoving_);
}
