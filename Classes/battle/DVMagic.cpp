/*
 * Runs one strike from the cast until it releases what it held. Live and replayed casts both go
 * through begin(), which sets the row, map, model and target that later steps read. Shells then
 * pass through marker, scatter and drop to one hit per shell. The other kinds fall, land and
 * spread a field whose sprite also carries the timer that ends them. Steps follow one another as
 * callbacks of sprite actions, so a missile or landing sprite that can't be added ends the chain.
 * Stunned and cracked targets stay listed until letGo().
 */
#include "Classes/battle/DVMagic.h"

#include <algorithm>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/DVMagicManager.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Scheduler.h"

struct StrikeKind {
  enum Effect { Shells, Heal, Boost, Crack, Stun };

  const char* name;
  int number;  // in the names of its pictures
  Effect effect;
  float fallSeconds = 1;
  // With areaFrames 0, spread() keeps its sprite invisible and uses it only as a timer.
  int landingFrames = 0, areaFrames = 0;
  float areaFrameSeconds = 0.16f;
  // The vertical anchor of the falling picture; the horizontal one is fixed at 0.5 in fall().
  float missileAnchor = 0.5f;
  const char* landingSound = nullptr;

  // These kinds work by repeated addBlood() calls, so their length is interval times count instead
  // of the boost time.
  bool pulses() const { return effect == Heal || effect == Boost; }
  std::string picture(const char* part) const { return formatText("magicT%d%s", number, part); }
};

namespace {

// Rows are found by name, so a kind without a row can be neither made nor started.
constexpr StrikeKind kStrikes[] = {
    {.name = "m1", .number = 1, .effect = StrikeKind::Shells, .fallSeconds = 0.4f},
    {.name = "m2",
     .number = 2,
     .effect = StrikeKind::Heal,
     .landingFrames = 8,
     .areaFrames = 5,
     .landingSound = "sound_c8.mp3"},
    {.name = "m3", .number = 3, .effect = StrikeKind::Boost, .landingFrames = 10, .areaFrames = 5},
    {.name = "m4", .number = 4, .effect = StrikeKind::Crack, .landingFrames = 12},
    {.name = "m5",
     .number = 5,
     .effect = StrikeKind::Stun,
     .fallSeconds = 0.4f,
     .landingFrames = 1,
     .areaFrames = 9,
     .areaFrameSeconds = 0.08f,
     .missileAnchor = 0},
};

// Offsets from the aimed point: kToCentre is where pulses are measured from, kToCrater where a
// shell's hole and damage lie.
constexpr Point kFallHeight{0, 300}, kToCentre{0, -30}, kToCrater{0, -50};
// Divisors that turn a wanted width into a scale: a field of radius 62 is 124 wide, so its scale
// is 124 / 248 = 0.5.
constexpr float kFieldWidth = 248, kMarkerWidth = 177;  // of the pictures
constexpr int kFieldZ = 30, kFallingZ = 999999, kLightZ = 9999999;
// The tag lets crackWalls() see that a wall already shows cracks, and letGo() remove them.
constexpr int kCracksZ = 233, kCracksTag = 2333;
// Recorded as the end of a shell cast. It is over 2 hours 46 minutes in milliseconds, so in
// shorter battles tick() never ends the shells early.
constexpr int kShellsNeverEnd = 9999999;

const StrikeKind* strikeKind(const std::string& name) {
  const auto* found =
      std::ranges::find(kStrikes, name, [](const StrikeKind& kind) { return std::string(kind.name); });
  return found == std::end(kStrikes) ? nullptr : found;
}

float secondsOf(int milliseconds) { return static_cast<float>(milliseconds) / 1000; }

}  // namespace

DVMagic::DVMagic() = default;
DVMagic::~DVMagic() = default;

// An unknown kind returns null before any sheet is loaded. The object enters the ReleasePool
// before initWithName(), so the failing path has nothing to delete.
DVMagic* DVMagic::creatMagic(const std::string& kind) {
  const StrikeKind* row = strikeKind(kind);
  if (!row) return nullptr;
  loadEffectSheet(formatText("buildings/magic/magicT%d.plist", row->number));
  auto* strike = ReleasePool::add(new DVMagic);
  return strike->initWithName(kind) ? strike : nullptr;
}

int DVMagic::getMagicType() const { return kindNow().number; }
int DVMagic::getAmiNum() const { return kindNow().landingFrames; }
int DVMagic::getAmiReNum() const { return kindNow().areaFrames; }
// Before begin() this relies on getname() having a row, which creatMagic() has checked.
const StrikeKind& DVMagic::kindNow() const { return strike_ ? *strike_ : *strikeKind(getname()); }

bool DVMagic::begin(const std::string& kind, Point point, bool replay) {
  strike_ = strikeKind(kind);
  map_ = ask(shownBody(), &BaseBody::getMapLayer);
  if (!strike_ || !map_) return false;
  // Whoever watches a replay may never have had a missile.
  const SoldierConfig* roster = currentSoldierConfig(true);
  model_ = roster ? roster->getMissileModelWithName(kind) : nullptr;
  // radius(), dropShells() and spread() read model_ without a check, so a kind missing from the
  // roster gets a fresh model.
  if (!model_) model_ = MissileModel::createNew(kind);
  target_ = point;
  replay_ = replay;
  playSound("sound_c5.mp3");
  return true;
}

void DVMagic::startMagicByType(const std::string& kind, Point point, bool replay) {
  if (!begin(kind, point, replay)) return;
  // Shells aren't recorded here: their points are drawn in scatterShells(), after the marker, and
  // the record needs them.
  if (strike_->effect == StrikeKind::Shells)
    return showMarker(2 * static_cast<float>(model_->getR()) / kMarkerWidth,
                      call(this, &DVMagic::scatterShells));
  // In milliseconds: an interval of 500 and 10 pulses give 5000, a boost time of 8 seconds gives
  // 8000. The 64 bits keep the product from overflowing before addClamped() adds it to the battle
  // time.
  const int64_t lasts =
      strike_->pulses() ? int64_t{model_->getDur()} * model_->getN() : int64_t{model_->getBoostTime()} * 1000;
  recordCast({}, addClamped(CommandUI::getBattlePassTime(), lasts));
  fall();
}

// The recorded time is the moment at which the shells set out, so they don't wait for the marker here.
void DVMagic::startMagic1Replay(Point point, const ActionDataObject::StrikePoints& shells) {
  if (!begin(getname(), point, true)) return;
  showMarker(1, nullptr);
  dropShells(shells);
}

// strike_ isn't set yet, so the kind comes from the name. Shells must fall on the recorded points,
// as scattering would draw new ones; the other kinds need only their target.
void DVMagic::replayCast(const ActionDataObject& cast) {
  if (strikeKind(getname())->effect == StrikeKind::Shells) return startMagic1Replay(cast.from, cast.points);
  startMagicByType(getname(), cast.from, true);
}

// A replayed strike is already listed in the manager. Adding it again would give it a second
// number and grow the vector that tick() is just looping over.
void DVMagic::recordCast(const ActionDataObject::StrikePoints& points, int end) {
  if (replay_) return;
  recordedActions().push_back(
      ActionDataObject::createMagic(CommandUI::getBattlePassTime(), target_, points, end));
  DVMagicManager::addMagic(this);
}

// Needs model_, so begin() must have succeeded.
float DVMagic::radius() const { return static_cast<float>(model_->getBr()); }

// Collected into a vector of its own, so what a hit does to the building list can't disturb the
// caller's loop. A building exactly at the radius is outside.
std::vector<DVBuilding*> DVMagic::buildingsNear(Point point) const {
  std::vector<DVBuilding*> near;
  for (DVBuilding* building : ask(currentBuildingSystem(false), &DVBuildingSystem::getAllBuildings))
    if (!building->isDead() && building->position().distance(point) < radius()) near.push_back(building);
  return near;
}

std::vector<Soldier*> DVMagic::defendersNear(Point point) const {
  std::vector<Soldier*> near = Soldiers::getAllEnemySoldiers();
  std::erase_if(near, [&](const Soldier* unit) { return unit->position().distance(point) >= radius(); });
  return near;
}

// --- Shells

void DVMagic::showMarker(float scale, Callback<> then) {
  // The marker grows from 70% of its scale to the full size and shrinks back, then fades. `then`
  // runs after 0.1 + 0.1 + 0.2 = 0.4 seconds, before pacing.
  const float small = scale * 0.7f;
  Sprite* marker = addIcon(map_, "targetT1.png", target_, {.scale = small, .z = kGroundMarkZ});
  if (!marker) return then();
  marker->run(act::sequence(act::scaleTo(paced(0.1f), scale), act::scaleTo(paced(0.1f), small),
                            act::fadeOut(paced(0.2f)), act::call(std::move(then)), act::removeSelf()));
}

void DVMagic::scatterShells() {
  // Half of R, rounded up: R 7 gives 7 - 3 = 4, so each offset is drawn with the bounds 0 and 3.
  const int scatter = model_->getR() - model_->getR() / 2;
  const auto aside = [scatter] { return static_cast<float>(Random::between(0, scatter - 1)); };
  ActionDataObject::StrikePoints points;
  for (Point& point : points) point = target_ + Point{aside(), aside()};
  // The same points are recorded and dropped, so a replay hits the same places.
  recordCast(points, kShellsNeverEnd);
  dropShells(points);
}

void DVMagic::dropShells(const ActionDataObject::StrikePoints& points) {
  Animation* blast = frames("magicT1_%d.png", 1, 16, paced(0.08f));
  // Shells set out one interval apart: with 500 ms they wait 0, 0.5, 1 seconds and so on.
  float wait = 0;
  for (const Point point : points) {
    Sprite* shell = addIcon(map_, "magicBullet.png", point + kFallHeight, {.z = kFallingZ});
    if (!shell) return;
    // Hidden until its turn, or all shells would hang in the air from the start.
    shell->setVisible(false);
    shell->run(act::sequence(
        act::delay(paced(wait)), act::show(), act::moveTo(paced(strike_->fallSeconds), point),
        act::callWithNode(call(this, &DVMagic::shellHits)), act::animate(blast), act::removeSelf()));
    wait += secondsOf(model_->getDur());
  }
}

// Called at the end of the flight, before the blast is animated, so the shell's position is its
// recorded point.
void DVMagic::shellHits(Node* shell) {
  const Point crater = shell->position() + kToCrater;
  playSound("sound_c9-1.mp3");
  addIcon(map_, "magicSprite.png", crater, {.z = kGroundMarkZ});
  if (DvGM::shared()->getisEndBattle()) return;  // the server has been told the result
  // One attacker, carrying the model's effect and this strike's crit, serves all targets of the
  // hit.
  BattleBaseSoldier* blast = BattleBaseSoldier::create(
      "soldiers", "c11", 1, 1, 0, static_cast<float>(model_->getEffect()), getcrit(), 0, 0, this);
  // Passable buildings and boxes are spared.
  for (DVBuilding* building : buildingsNear(crater))
    if (!building->category().isPassable() && !building->is(Category::Box)) building->beAttacked(blast, 1);
  for (Soldier* unit : defendersNear(crater)) unit->beAttacked(blast, 1);
}

// --- Fields

void DVMagic::fall() {
  Sprite* missile = addIcon(map_, strike_->picture("Sprite.png"), target_ + kFallHeight,
                            {.anchor = {0.5f, strike_->missileAnchor}, .z = kFallingZ});
  if (!missile) return;
  missile->run(act::sequence(act::moveTo(paced(strike_->fallSeconds), target_),
                             act::call(call(this, &DVMagic::land)), act::removeSelf()));
}

// `picture` is only the ending of the name. The scale makes the picture as wide as the circle in
// which targets are looked for.
Sprite* DVMagic::addField(const char* picture) const {
  return addIcon(map_, strike_->picture(picture), target_,
                 {.scale = 2 * radius() / kFieldWidth, .z = kFieldZ});
}

// The field appears when the landing frames have run, and before the landing sprite goes, so there
// is no gap between the two.
void DVMagic::land() {
  if (strike_->landingSound) playSound(strike_->landingSound);
  if (Sprite* landing = addField("Ami_1.png"))
    landing->run(
        act::sequence(act::animate(frames(strike_->picture("Ami_%d.png"), 1, getAmiNum(), paced(0.12f))),
                      act::call(call(this, &DVMagic::spread)), act::removeSelf()));
}

void DVMagic::spread() {
  area_ = addField(getAmiReNum() ? "ReAmi_1.png" : "Ami_1.png");
  if (!area_) return;
  if (getAmiReNum())
    playForever(area_,
                frames(strike_->picture("ReAmi_%d.png"), 1, getAmiReNum(), paced(strike_->areaFrameSeconds)));
  else
    area_->setVisible(false);

  // The boost time is already in seconds; pulsing kinds replace it below.
  auto seconds = static_cast<float>(model_->getBoostTime());
  if (strike_->pulses()) {
    // The integer division keeps whole seconds: 800 ms times 12 is 9600 ms, which gives 9 before
    // pacing.
    seconds = paced(static_cast<float>(int64_t{model_->getDur()} * model_->getN() / 1000));
    showLight(seconds);
    // A replay shows the field and its light but runs no pulses.
    if (!replay_) Scheduler::shared().schedule(call(this, &DVMagic::addBlood), secondsOf(model_->getDur()));
  }
  // This timer is what ends the strike, also for a field that was made invisible above.
  area_->run(act::sequence(act::delay(seconds), act::call(call(this, &DVMagic::removeNodeT2block3))));
  if (strike_->effect == StrikeKind::Stun) stunDefence();
  if (strike_->effect == StrikeKind::Crack) crackWalls();
}

// Fades in, stays for `seconds` and fades out, so it outlasts that time by two paced half seconds.
void DVMagic::showLight(float seconds) const {
  Sprite* light = addIcon(map_, strike_->picture("Light.png"), target_, {.scale = 1.4f, .z = kLightZ});
  if (!light) return;
  light->setOpacity(0);
  light->run(act::sequence(act::fadeTo(paced(0.5f), 70), act::delay(seconds), act::fadeTo(paced(0.5f), 0),
                           act::removeSelf()));
}

// After the end of the battle the timer goes on but its pulses do nothing, until
// removeNodeT2block3() stops it.
void DVMagic::addBlood() {
  const DvGM* game = DvGM::shared();
  if (game->getisMyHome()) return stopAdd();
  if (game->getisEndBattle() || replay_ || !strike_) return;
  const Point centre = target_ + kToCentre;
  if (strike_->effect == StrikeKind::Heal) helthSoldier(centre, radius(), this);
  if (strike_->effect == StrikeKind::Boost)
    addAttributes(centre, radius(), static_cast<float>(model_->getBoostTime()), model_->getEffectD(),
                  model_->getEffectS());
}

// Must name the same object and method as the schedule() call in spread(). It is also reached by
// kinds that never scheduled a pulse.
void DVMagic::stopAdd() { Scheduler::shared().unschedule(call(this, &DVMagic::addBlood)); }

// Of the buildings only towers are held. Each target goes into a held list right after it is
// stopped, since letGo() releases nothing else.
void DVMagic::stunDefence() {
  for (DVBuilding* building : buildingsNear(target_))
    if (auto* tower = dynamic_cast<DVTower*>(building)) {
      tower->pauseGuard();
      heldBuildings_.emplace_back(tower);
    }
  for (Soldier* unit : defendersNear(target_)) {
    unit->stun();
    unit->setVisible(true);
    heldUnits_.emplace_back(unit);
    if (unit->kind().isHero()) hideVillageHero(unit->kind(), target_, radius());
  }
}

void DVMagic::crackWalls() {
  for (DVBuilding* wall : buildingsNear(target_)) {
    // letGo() uses the battle base of a held wall without asking, so walls without one must not
    // get into the list.
    if (!wall->category().isWall() || !wall->getbattleBase()) continue;
    wall->getbattleBase()->crack(model_->getDamagePersent());
    heldBuildings_.emplace_back(wall);
    // Checked after the wall is held: a second strike on it must release its own crack, though the
    // picture is already there.
    if (wall->child(kCracksTag)) continue;
    if (Sprite* cracks = addIcon(wall, "magicT4EffectAmi_1.png", {0, -5},
                                 {.scale = 0.4f, .z = kCracksZ, .tag = kCracksTag}))
      playForever(cracks, frames("magicT4EffectAmi_%d.png", 1, 19, 0.18f));
  }
}

// Run by area_'s own sequence, so area_ is set here. The field's effects end at once while its
// picture still fades.
void DVMagic::removeNodeT2block3() {
  area_->run(act::sequence(act::fadeOut(paced(0.5f)), act::removeSelf()));
  stopAdd();
  for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(true)) unit->setBoostTint(false);
  letGo();
}

// tick() calls this on every tick once the end is reached, so it must bear repeating: area_ is
// null and the held lists are empty from the second time on.
void DVMagic::hiddenReSprite() {
  if (area_) area_->removeFromParent();
  area_ = nullptr;
  letGo();
}

void DVMagic::letGo() {
  // The lists are emptied as they are taken, so nothing is released twice when both the field's
  // timer and tick() end the strike.
  for (Soldier* unit : std::exchange(heldUnits_, {}))
    if (unit) unit->releaseStun();
  for (DVBuilding* building : std::exchange(heldBuildings_, {})) {
    // stunDefence() adds towers and crackWalls() adds walls, so the type tells which hold to undo.
    // A null building fails both tests.
    if (auto* tower = dynamic_cast<DVTower*>(building)) {
      tower->resumeGuard();
    } else if (building) {
      building->getbattleBase()->releaseCrack();
      // The picture stays while the wall still counts as affected, for instance by another strike.
      if (!building->getbattleBase()->getIsBeenEffect()) building->remove(kCracksTag);
    }
  }
}
