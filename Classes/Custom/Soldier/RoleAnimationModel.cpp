/*
 * Keeps one sprite for a figure and swaps its frames, while a death plays on a sprite of its own.
 * setWithName must come first, because the other methods use sprite_ unchecked.
 */
#include "Classes/Custom/Soldier/RoleAnimationModel.h"

#include <algorithm>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "engine/base/Text.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kWalkTag = 797979, kSpriteZ = 100;
constexpr float kWalkFrameTime = 0.16f, kDeathFrameTime = 0.08f;

std::string standFrame(const std::string& art, int index) {
  return formatText("%s_stand1_1_%d.png", art.c_str(), index);
}

std::string firstFrame(const std::string& art) {
  switch (unitKind(art).role) {
    case UnitKind::Role::DropShip:
      return art + "_1_13.png";
    case UnitKind::Role::Strike:
      return "achieveStar.png";
    default:
      return standFrame(art, 1);
  }
}

}  // namespace

void RoleAnimationModel::setWithName(const std::string& art) {
  sprite_ = Sprite::create();
  sprite_->setFrame(firstFrame(art));
  sprite_->setScale(0.5f);
  add(sprite_, kSpriteZ);
}

void RoleAnimationModel::runAnimWithIndex(int firstFrame, int index, const std::string& art, bool walking) {
  Index_ = index;
  const int count = unitKind(art).figure.walkFrames;
  if (!walking || count == 0) return showFrameWithName(standFrame(art, index));

  // The doubled percent sign survives this formatting as the place of the frame number: "h14" and
  // 5 give "h14_walk%d_1_5.png".
  Animation* cycle = frames(formatText("%s_walk%%d_1_%d.png", art.c_str(), index), 1, count, kWalkFrameTime);
  // With 8 frames and a start at 3, the cycle runs 3 to 8, then 1 and 2.
  if (firstFrame > 1 && firstFrame <= std::ssize(cycle->frames))
    std::rotate(cycle->frames.begin(), cycle->frames.begin() + firstFrame - 1, cycle->frames.end());
  sprite_->stopActions();
  sprite_->run(act::forever(act::animate(cycle))->tagged(kWalkTag));
}

void RoleAnimationModel::showFrameWithName(const std::string& frame) {
  // Other actions on the sprite go on, unlike at the start of a walk.
  sprite_->stopAction(kWalkTag);
  sprite_->setFrame(frame);
}

void RoleAnimationModel::runDieAction(const std::string& style, const UnitKind& kind) {
  Pictures::shared().loadAtlas("UI/soldierres/soldier_die.plist");
  // Hidden, not removed, so getsprite stays valid. The death lasts 11 or 16 frames, 0.88 or 1.28
  // seconds.
  sprite_->setVisible(false);
  Sprite* death = Sprite::create();
  death->setFrame(style + "_die1_1_1.png");
  death->setPosition(sprite_->position() + Point{0, style == "plane" ? kind.crashHeight : 0});
  add(death, 1);
  playOnceAndRemove(death,
                    frames(style + "_die1_1_%d.png", 1, style == "soldier" ? 11 : 16, kDeathFrameTime));
}
