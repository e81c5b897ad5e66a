/*
 * Drives a building that goes off once in battle. The name picks a row of a table, the level data
 * gives radii and damage, and enterBattlefield hands damage and blast radius to the battle object
 * through which units are hit. From then on tick looks for an intruder and either blows up on the
 * spot or sends a missile; both ways meet in explode, whose end removes the mine. Most methods
 * read kind_ unchecked, so initFromServer has to succeed first.
 */
#include "Classes/battle/defences/DVLandMine.h"

#include <cmath>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/Json.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

// `number` goes into picture names and the weapon animation; `spent` is the body's frame after
// use, which launching kinds show from the launch on.
struct DVLandMine::Kind {
  const char* name;
  int number;
  WeaponAnimation explosion;
  const char* spent;
  const char* sound;
  bool launches = false;
  bool hitsOne = false;
  bool sparesHeroes = false;  // they don't set it off, where the server says so
};

namespace {

using enum WeaponAnimation;
constexpr DVLandMine::Kind kMines[] = {
    {"l1", 1, _land1Animation, "l1_exploded.png", "sound_l1.mp3"},
    {.name = "l2",
     .number = 2,
     .explosion = _land2Animation,
     .spent = "l2_exploded.png",
     .sound = "sound_l2.mp3",
     .sparesHeroes = true},
    {"l3", 3, _land3Animation, "l3_exploded.png", "sound_l3.mp3"},
    {.name = "l4",
     .number = 4,
     .explosion = _land4Animation,
     .spent = "landmine4_1_animEmpty.png",
     .sound = "sound_l3.mp3",
     .launches = true},
    {.name = "l5",
     .number = 5,
     .explosion = _land5Animation,
     .spent = "landmine4_1_animEmpty.png",
     .sound = "sound_l3.mp3",
     .launches = true,
     .hitsOne = true},
};

constexpr int kTestInterval = 500;  // ms
constexpr float kFlightTime = 0.5f;

}  // namespace

// kind_ is set before the base class initialises and points into the static table, so it never
// dangles. An unknown name fails without reaching the base class.
bool DVLandMine::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  for (const Kind& kind : kMines)
    if (name == kind.name) kind_ = &kind;
  return kind_ && DVBuilding::initFromServer(state, category, name, bid);
}

void DVLandMine::readRecord(const Json::Value& record) {
  IsUsed_ = json::boolAt(record, "m");
  resetUsedStatus();
}

void DVLandMine::setLevel(int level) {
  const Json::Value& data = json::at(levelEntry(level), "_data");
  BoomBr_ = json::floatAt(data, "br");
  BoomSr_ = json::floatAt(data, "sr");
  damage_ = json::floatAt(data, "dm");
  isAir_ = json::boolAt(data, "air");
  rebuildPrice_ = json::intAt(levelEntry(level), "rebuildResource", "ra");
  const DVBuffInfo* ownBuffs = currentBuffInfo(true);
  // On a base other than the player's own, the mine shows only while the player's own land mine
  // buff has time left.
  setVisible(ownBaseIsShown() || (ownBuffs && ownBuffs->getLandMineBuffTimeStatus() > 0));
  DVBuilding::setLevel(level);
}

bool DVLandMine::hitsSeveral() const { return !kind_->hitsOne; }

int DVLandMine::getDamage() const {
  const DVBuffInfo* buffs = currentBuffInfo(getBelongPlayer());
  // The buff is a factor, not a summand: damage 200 with 1.5 gives 300. Without buff data it is 1.
  return json::toInt(damage_ * (buffs ? buffs->getTowerBuffLandMineDamageAdd() : 1));
}

void DVLandMine::rebuildLandmine() {
  // An unspent mine returns here, so the daily task counts only real rebuilds.
  if (!IsUsed_) return;
  IsUsed_ = false;
  resetUsedStatus();
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("d1", 1);
}

void DVLandMine::resetUsedStatus() {
  if (auto* body = child<Sprite>(kTagLookStill))
    body->setFrame(IsUsed_ ? kind_->spent : formatText("landmine%d_1_animBody.png", kind_->number));
}

// --- Battle

void DVLandMine::enterBattlefield() {
  DVBuilding::enterBattlefield();
  const auto life = static_cast<float>(getLife());
  setbattleBase(BattleBaseAttackBuilding::create(this, getCategory(), getName(), life, life, 0, getBid(), 0,
                                                 getDamage(), std::trunc(BoomBr_), static_cast<int>(BoomSr_),
                                                 0));
  DVWeaponsSystem::shareInstance()->addAnimationCath(0, kind_->number);
  if (!kind_->launches) Pictures::shared().texture(pitPicture());
  // With no earlier test on record, the first tick tests at once, whatever the battle time.
  lastTest_.reset();
}

void DVLandMine::tick(int battleTime) {
  if (getStatus() != kStateIdle || IsUsed_ || isDead() || !getbattleBase()) return;
  // Counted from the last test, successful or not: after one at 1016 ms the next comes at 1516 or
  // later.
  if (lastTest_ && battleTime - *lastTest_ < kTestInterval) return;
  lastTest_ = battleTime;
  Soldier* intruder = findIntruder();
  if (!intruder || !parent()) return;
  // Marked dead before any animation starts, so later ticks return at the top and the mine cannot
  // go off twice.
  setDead(true);
  setVisible(true);
  playSound(kind_->sound, 1.5f);
  kind_->launches ? launchAt(intruder) : blowUp();
}

// Takes the first match in field order, not the nearest. A spared hero is skipped and the search
// goes on, so a unit behind it can still set the mine off.
Soldier* DVLandMine::findIntruder() const {
  const bool sparesHeroes = kind_->sparesHeroes && DvGM::shared()->getLandMineAtkHero();
  for (Soldier* unit : Soldiers::inField()) {
    if (unit->getisfly() != isAir_ || position().distance(unit->position()) >= BoomSr_) continue;
    if (!sparesHeroes || !unit->kind().isHero()) return unit;
    log("can not attack hero");
  }
  return nullptr;
}

void DVLandMine::blowUp() {
  explode(addEffect(this, weaponAnimation(kind_->explosion), {}, kTopmostZ));
  addEffect(groundMarks(parent()), Pictures::shared().picture(pitPicture()), position(), 0);
  for (Soldier* unit : Soldiers::inField()) {
    // The distance is cut to a whole number: 80.9 still counts for a radius of 80. Heroes are not
    // spared here, only as triggers.
    if (unit->getisfly() != isAir_ || std::trunc(position().distance(unit->position())) > BoomBr_) continue;
    unit->beAttacked(getbattleBase(), 1);
    if (unit->isDead()) unit->removeFromParent();  // nothing is left of it
  }
}

void DVLandMine::launchAt(Soldier* flyer) {
  if (auto* body = child<Sprite>(kTagLookStill)) body->setFrame(kind_->spent);
  Animation* smoke = frames("smoke_%d.png", 1, 14, kEffectFrameTime);
  playOnceAndRemove(addEffect(this, smoke, {}, 1), smoke);

  // The aim is fixed at launch; the missile does not follow the flyer.
  const Point start = position() + Point{0, 30}, aim = flyer->getBeAttackPoint();
  Sprite* missile =
      addEffect(parent(), formatText("landmine%d_1_animFly.png", kind_->number), start, kTopmostZ, 0.4f);
  missile->run(act::sequence(
      act::together(act::bezierTo(kFlightTime, start, {(start.x + aim.x) / 2, start.y + 40}, aim),
                    act::rotateTo(kFlightTime, std::trunc(pointAngle(position(), aim)))),
      act::call([self = RefPtr(this), missile, flyer = RefPtr(flyer)] {
        self->airLandMineCallback(missile, flyer);
      })));
}

void DVLandMine::airLandMineCallback(Sprite* missile, Soldier* flyer) {
  if (kind_->hitsOne) {
    flyer->beAttacked(getbattleBase(), 1);
  } else {
    for (Soldier* unit : Soldiers::inField())
      if (unit->getisfly() && missile->position().distance(unit->getBeAttackPoint()) <= BoomBr_)
        unit->beAttacked(getbattleBase(), 1);
  }
  // The missile's sprite now plays the explosion, so its flight scale of 0.4 and its rotation are
  // undone.
  missile->setScale(1);
  missile->setRotation(0);
  explode(missile);
}

void DVLandMine::explode(Sprite* sprite) {
  sprite->run(act::sequence(act::animate(weaponAnimation(kind_->explosion)),
                            act::call(call(this, &DVLandMine::blockRemove)), act::removeSelf()));
}

void DVLandMine::blockRemove() {
  setVisible(false);
  getbattleBase()->beAttackToKillSelf();
  // Comes last, as leaving the parent may release the mine.
  removeFromParent();
}
