/*
 * Makes a battle unit, fills in its values and brings it onto the field. Both resetParamBydata and
 * resetHeroParambyModel go through takeValues, which applies the rules of the kind; the first then
 * adds what the model alone knows. enterBattlefield hands the finished values to a
 * BattleBaseSoldier, so it has to come after them. A drop ship takes another way there and gets no
 * such object.
 */
#include "Classes/Custom/Soldier/Soldier.h"

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/Custom/Soldier/UnitFrames.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/buildings/BuildingCategory.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {
constexpr float kTracksInterval = 0.1f;
constexpr float kUnloadingTime = 0.5f;  // seconds for each ally
}  // namespace

UnitValues UnitValues::of(const SoldierModel& model) {
  UnitValues values{.level = model.getLevel(),
                    .life = model.getRealLife(),
                    .damage = model.getRealDamage(),
                    .attackDistance = model.getAtkRange(),
                    .moveSpeedValue = model.getSpeed(),
                    .attackIntervalMs = model.getAtkSpeed(),
                    .isFly = model.getIsAir(),
                    .targetType = model.getTargetType(),
                    .crit = static_cast<float>(model.getCrit())};
  for (const Json::Value& category : model.getFt()) values.favourites.push_back(json::toText(category));
  return values;
}

Soldier::Soldier() = default;
Soldier::~Soldier() = default;

Soldier* Soldier::creatWithName(const std::string& art) {
  Soldier* unit = ReleasePool::add(new Soldier);
  return unit->initWithName(art) ? unit : nullptr;
}

bool Soldier::initWithName(const std::string& art) {
  // The sheets come first, since the base class sets the first frame from them.
  loadUnitSheets(art);
  frames_ = UnitFrames::of(art);
  return RoleModel::initWithName(art);
}

void Soldier::takeValues(const UnitValues& values, bool isAttacker) {
  isAttacker_ = isAttacker;
  attributeBoosted_ = false;
  level_ = values.level;
  // Current and base values start equal, so taking values again wipes out an earlier boost.
  life_ = lifeBase_ = values.life;
  attackDamage_ = attackDamageBase_ = values.damage;
  attackSpeed_ = attackSpeedBase_ = static_cast<float>(values.attackIntervalMs) / 1000;
  attackDistance_ = kind_->fight.fixedRange ? kind_->fight.fixedRange : values.attackDistance;
  crit_ = values.crit;
  // The speed is cut to a whole number twice. A value of 100 gives 15.6, so 15; a factor of 1.5
  // then gives 22, where a single cut would give 23.
  moveSpeed_ = static_cast<int>(values.moveSpeedValue * 0.12 * 1.3);
  moveSpeed_ = static_cast<int>(static_cast<float>(moveSpeed_) * kind_->fight.speedFactor);
  targetType_ = values.targetType;
  isfly_ = kind_->fight.flight == UnitKind::Flight::AsModel ? values.isFly
                                                            : kind_->fight.flight == UnitKind::Flight::Always;
  setfaveAttack(values.favourites);
  sprite_->setAnchor(0.5f, kind_->figure.anchor);
  sprite_->setScale(kind_->figure.scale);
  if (kind_->isHero()) becomeHero();
}

// Replaces the target type and favourites that takeValues has just set, so it must run after them.
void Soldier::becomeHero() {
  targetType_ = kind_->hero.targetType;
  bombRange_ = kind_->hero.bombRange;
  setfaveAttack({});
  runflyanimation();
}

void Soldier::resetParamBydata(const UnitValues& values, SoldierModel* model, bool isAttacker) {
  takeValues(values, isAttacker);
  // Here a hero's range, interval and speed come from its kind; resetHeroParambyModel leaves those
  // of the HeroModel, except where the kind fixes the range.
  if (kind_->isHero()) {
    attackDistance_ = kind_->hero.range;
    attackSpeed_ = attackSpeedBase_ = kind_->hero.interval;
    moveSpeed_ = kind_->hero.speed;
  }
  // Without a model the defence stays at zero, and the summon limits are those of the kind.
  defense_ = 0;
  DefRdc_ = 0;
  summons_ = {.inLand = kind_->summoner.inLand, .most = kind_->summoner.most, .created = serverTime()};
  model_ = model;
  if (model) readModel(*model);
}

void Soldier::readModel(const SoldierModel& model) {
  // In the tutorial's battles units keep the zero defence set before.
  if (!DvGM::shared()->getCurNewTask()) {
    // What a unit wears strengthens itself, not those that it calls up.
    defense_ = kind_->isSummoned()
                   ? truncated(static_cast<float>(model.getDefense()) * model.getSummonsoldierdef())
                   : model.getRealDefense();
    DefRdc_ = model.getDefRdc();
  }
  if (kind_->heals()) helthDistance_ = model.getAreaRange();
  if (kind_->blowsUp() || kind_->fight.blow == UnitKind::Blow::Splash)
    bombRange_ = static_cast<float>(model.getAreaRange());
  // A limit given by the kind wins; the model is asked when that limit is 0.
  if (kind_->summoner.when != UnitKind::Summons::None && !kind_->summoner.inLand) {
    summons_.inLand = model.getSummonlimitInLand();
    summons_.most = model.getSummonMaxlimit();
    summons_.coolDown = model.getSummonCollDownTime();
  }
}

void Soldier::resetHeroParambyModel(const HeroModel* hero, bool isAttacker) {
  bid_ = hero->getKey();
  defense_ = 0;
  DefRdc_ = hero->getDefRdc();
  takeValues({.level = hero->getLevel(),
              .life = hero->getLife(),
              .damage = hero->getD(),
              .attackDistance = hero->getAttackRange(),
              .moveSpeedValue = hero->getS(),
              .attackIntervalMs = hero->getAttackRate(),
              .crit = static_cast<float>(hero->getCrit())},
             isAttacker);
}

void Soldier::setfaveAttack(std::vector<std::string> categories) {
  faveAttack_ = std::move(categories);
  // One bit for each category lets prefers() test without comparing names. Id 3 sets the value 8,
  // and a name listed twice changes nothing. Ids must stay below 32.
  favouriteBits_ = 0;
  for (const std::string& name : faveAttack_)
    favouriteBits_ |= 1u << static_cast<int>(categoryNamed(name).id);
}

void Soldier::enterBattlefield() {
  if (kind_->role == UnitKind::Role::DropShip) return landAsDropShip();
  if (kind_->figure.leavesTracks && !CommandUI::getIsReplay())
    schedule(call(this, &Soldier::setshadownByTime), kTracksInterval);
  battleBase_ = BattleBaseSoldier::create("soldiers", name_, life_, life_, defense_, attackDamage_, crit_,
                                          DefRdc_, attackDistance_, this);
  // The sprite's resting place, noted before any action on the field moves it.
  spriteBasePosition_ = sprite_->position();
}

void Soldier::landAsDropShip() {
  BaseBody* home = currentBody(true);
  const int allies = home ? static_cast<int>(home->getallenceSoldiers().size()) : 0;
  // Five allies take 2.5 seconds: the hatch animation gets 5 / 2 = 2 rounds, and the ship closes
  // after 2.5 * 1.04 = 2.6 seconds.
  const float unloading = static_cast<float>(allies) * kUnloadingTime;
  if (!CommandUI::getIsReplay()) {
    const int now = CommandUI::getBattlePassTime();
    Soldiers::setThrowAllianceInfo(now, now + static_cast<int>(paced(1000) * unloading), position());
  }
  openDropShip(sprite_, allies / 2);
  run(act::sequence(act::delay(unloading * 1.04f), act::call([this] { closeDropShip(sprite_); })));
}

void openDropShip(Sprite* ship, int rounds) {
  Animation* unloading = frames("allenceSoldierbuild_1_%d.png", 1, 12, paced(kEffectFrameTime));
  unloading->returnsToFirst = true;
  // A single ally gives 1 / 2 = 0 rounds, so the ship then stands still.
  if (rounds > 0) ship->run(act::repeat(act::animate(unloading), rounds));
}

void closeDropShip(Sprite* ship) {
  // A round still running would replace the closed frame with its own.
  ship->stopActions();
  ship->setFrame("allenceSoldierbuild_1_13.png");
}

void Soldier::park() {
  allianceHidden_ = true;
  setVisible(false);
}

// Attacks and moves are not recorded: a replay works them out again.
void Soldier::recordAction(int kind, int start) {
  // Both points are the unit's present place, as the actions noted here cover no distance.
  if (!CommandUI::getIsReplay())
    recordedActions_.emplace_back(ActionDataObject::create(kind, start, 0, position(), position()));
}
