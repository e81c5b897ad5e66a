/*
 * Turns a step, direction or sector into a picture name and keeps what it finds in a slot for the
 * next request. Units of one art share the same object through `of`. Figures are named after the
 * art, so golden units have their own, while shots and tracks are named after the kind and are the
 * same for both.
 */
#include "Classes/Custom/Soldier/UnitFrames.h"

#include <map>

#include "Classes/battle/BattleEffects.h"
#include "engine/base/Text.h"

namespace {

template <class... Values>
Frame* frameIn(RefPtr<Frame>& place, const char* name, const Values&... values) {
  if (!place) place = Pictures::shared().frame(fillText(name, {values...}));
  return place;
}

// The format leaves one "%%d" for the number of the frame.
template <class... Values>
Animation* animationIn(RefPtr<Animation>& place, int count, const char* format, const Values&... values) {
  if (!place) place = frames(fillText(format, {values...}), 1, count, kEffectFrameTime);
  // A kept animation may stem from another play speed, so its frame time is set at every request.
  place->seconds = paced(kEffectFrameTime);
  return place;
}

}  // namespace

UnitFrames* UnitFrames::of(const std::string& art) {
  // The map holds weak pointers: the units keep the frames alive, and after the last one an art is
  // built anew.
  static std::map<std::string, WeakPtr<UnitFrames>> shared;
  WeakPtr<UnitFrames>& known = shared[art];
  if (!known) known = make<UnitFrames>(art);
  return known;
}

bool UnitFrames::init(const std::string& art) {
  art_ = art;
  kind_ = &unitKind(art);
  return true;
}

Frame* UnitFrames::figure(int step, int direction) {
  // Directions count from 1, steps from 0 to 8. Step 3 in direction 2 of c4 is "c4_walk3_1_2.png".
  RefPtr<Frame>& place = figures_[step][direction - 1];
  return step ? frameIn(place, "%s_walk%d_1_%d.png", art_, step, direction)
              : frameIn(place, "%s_stand1_1_%d.png", art_, direction);
}

Frame* UnitFrames::getBulletSpriteFrame(int sector) {
  // Other bullets have a single picture, so every sector shares the first slot.
  if (kind_->bullet.form != UnitKind::Bullet::ByDirection) sector = 1;
  return frameIn(bullets_[sector - 1], "%s_1_1_%d.png", kind_->bullet.of ? kind_->bullet.of : kind_->name,
                 sector);
}

Frame* UnitFrames::tracks(int sector) {
  return frameIn(tracks_[sector - 1], "shadow_%s_%d.png", kind_->name, sector);
}

Animation* UnitFrames::getFireAnimationArray(int sector) {
  const UnitKind::Fire& fire = kind_->fire;
  // A fire by direction has one animation per sector: c4 in sector 3 starts with "c4_1_0_1_3.png".
  // For other forms the sector does not matter, so callers may pass 1.
  return fire.form == UnitKind::Fire::ByDirection
             ? animationIn(fires_[sector - 1], fire.frames, "%s_1_0_%%d_%d.png", kind_->name, sector)
             : animationIn(fires_[0], fire.frames, "%s_1_%d_%%d.png", kind_->name, fire.series);
}

Animation* UnitFrames::bulletInFlight() {
  return animationIn(bulletInFlight_, kind_->bullet.frames, "%s_1_1_%%d.png", kind_->name);
}

Animation* UnitFrames::impact() {
  return animationIn(impact_, kind_->impact.frames, "%s_1_2_%%d.png",
                     kind_->impact.of ? kind_->impact.of : kind_->name);
}
