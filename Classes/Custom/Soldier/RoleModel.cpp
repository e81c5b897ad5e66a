#include "Classes/Custom/Soldier/RoleModel.h"

namespace {
constexpr int kGroundZ = 2000, kAloftZ = 4000, kUnplacedAloftZ = 8000;
}

bool RoleModel::initWithName(const std::string& art) {
  kind_ = &unitKind(art);
  ActionName_ = art;
  name_ = *kind_->name ? kind_->name : art;
  setWithName(art);
  if (kind_->figure.aloft && !kind_->isHero()) setZ(kUnplacedAloftZ);
  return true;
}

void RoleModel::setPosition(Point position) {
  Node::setPosition(position);
  const int depth = isfly_ || kind_->figure.aloft ? kAloftZ : kGroundZ - static_cast<int>(position.y);
  if (depth != z()) setZ(depth);
}

void RoleModel::faceToAngle(float angle) {
  runAnimWithIndex(1, CalculateIndex(angle), ActionName_, isMoving_);
}
