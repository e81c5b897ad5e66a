/*
 * Keeps the troop and missile side of one base's army and answers questions about it by kind.
 * initWithData reads the troops out of a server reply and adds the kinds that it lacks;
 * setMissileInfo does the same for missiles and reports their total to the account. After that,
 * each request looks up the model of a kind, and an unknown kind changes nothing. What may be
 * trained or upgraded is decided by combining the model's state with the levels of the account and
 * the tech centre. When commanders or levels change, the refresh methods carry the new values into
 * the models and the towers.
 */
#include "Classes/core/army/SoldierConfig.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Grades.h"
#include "engine/nodes/Sprite.h"

namespace {

// "soilders.c1" → "c1"; "" for a member that is none of these.
std::string withoutPrefix(const std::string& key, const std::string& prefix) {
  // compare clips the range to the length of the key, so a key shorter than the prefix simply
  // differs. A key that is nothing but the prefix gives "" too, and callers skip it like a foreign
  // one.
  return key.compare(0, prefix.size(), prefix) == 0 ? key.substr(prefix.size()) : "";
}

// In the order in which the kinds that a reply lacks join the army.
std::vector<std::string> allKinds() {
  std::vector<std::string> kinds = troopKinds();
  // The partition is stable, so the kinds keep their order within the ordinary and the dark group.
  // It returns the place where the dark ones begin.
  const auto dark = std::stable_partition(kinds.begin(), kinds.end(),
                                          [](const std::string& kind) { return !unitKind(kind).isDark(); });
  // The units called up in battle go between the ordinary and the dark kinds. The iterator is used
  // before the vector grows, as insert may make it invalid.
  kinds.insert(dark, {"d104", "d105", "d106"});
  return kinds;
}

// Gives null for an unknown key and adds no entry to the map. The map keeps its reference; the
// caller only borrows the model.
template <class Model>
Model* find(const OrderedMap<RefPtr<Model>>& models, const std::string& key) {
  const auto* found = models.find(key);
  return found ? found->get() : nullptr;
}

// A copy of the keys, in the map's order, so a caller may change the army while walking through
// the list.
template <class Model>
std::vector<std::string> names(const OrderedMap<RefPtr<Model>>& models) {
  std::vector<std::string> result;
  for (const auto& [name, model] : models) result.push_back(name);
  return result;
}

}  // namespace

SoldierConfig::SoldierConfig(BaseBody* home) : home_(home ? home : shownBody()) {}

SoldierConfig* SoldierConfig::createWithData(const Json::Value& troops, BaseBody* home) {
  auto* army = ReleasePool::add(new SoldierConfig(home));
  army->initWithData(troops);
  return army;
}

NetAccount* SoldierConfig::account() const { return ask(home_.base(), &BaseBody::getAccount); }
DVBuildingSystem* SoldierConfig::buildings() const { return ask(home_.base(), &BaseBody::getBuildingSystem); }

bool SoldierConfig::initWithData(const Json::Value& part) {
  // An empty reply leaves the army without any troops: the missing kinds are not filled in either,
  // and the limits below stay at their start values.
  if (json::members(part).empty()) return true;
  const Json::Value& transformation = json::get(DvConfig::shared()->getConfig(), "changeSoilderAttr");
  spaceTime_ = json::intAt(transformation, "lasttime");
  maxWishes_ = json::intAt(transformation, "to");
  // A roster has one place fewer until its hall exists.
  const Json::Value& places = json::get(DvConfig::shared()->getHeroNoDataConfig(), "maxHeroNum");
  // With 5 places configured this gives 4. For the own base, setHeroInfo puts the full 5 back if
  // the hall is finished, and firstHeroWithInfo does so when the first hero arrives.
  setMaxNearHeroNum(json::intAt(places, "h1") - 1);
  setMaxFarHeroNum(json::intAt(places, "h2") - 1);

  // Items are linked to their wearers only for the own base; for another one this stays null and
  // the binding below is skipped.
  ItemConfig* inventory = home_.isOwn() ? home_.items() : nullptr;
  for (const std::string& key : json::members(part)) {
    const std::string type = withoutPrefix(key, "soilders.");
    if (type.empty()) continue;
    SoldierModel* model = SoldierModel::create(part[key], type, home_.base());
    troops_[type] = model;
    // The item is bound under the whole key, such as "soilders.c1", the form that
    // equipmentUpgradeWithInfo takes apart again. An id of "0" stands for an empty slot. The model
    // must exist first, because its record supplies the four ids.
    if (inventory)
      for (const std::string& id : {model->getDE(), model->getDfE(), model->getLE(), model->getSE()})
        if (id != "0") inventory->bindingEquipByInfo(key, id);
  }
  // Runs after the reply has been read, so that a kind found there keeps its record, and the side
  // is set on read and new models alike.
  for (const std::string& type : allKinds()) {
    // Units that are only called up in battle are made anew, whatever the reply says of them.
    if (!troops_.contains(type) || type.starts_with('d'))
      troops_[type] = SoldierModel::createNew(type, home_.base());
    troops_[type]->setBelongIsPlayer(home_.isOwn() ? kSideOwn : kSideOther);
  }
  return true;
}

void SoldierConfig::setMissileInfo(const Json::Value& part) {
  int total = 0;
  for (const std::string& key : json::members(part)) {
    const std::string kind = withoutPrefix(key, "missile.");
    if (kind.empty()) continue;
    missiles_[kind] = MissileModel::create(part[key], kind, home_.base());
    total = addClamped(total, missiles_[kind]->getC());
  }
  // The total covers the records of this reply and is taken before the missing kinds are added
  // below.
  if (account()) account()->setMissileNumber(total);
  // Kinds are numbered from 1, and getMissileStatusWithSoldier relies on the number behind the
  // "m".
  for (int i = 1; i <= kMissileKinds; ++i) {
    const std::string kind = "m" + std::to_string(i);
    if (!missiles_.contains(kind)) missiles_[kind] = MissileModel::createNew(kind, home_.base());
  }
}

SoldierModel* SoldierConfig::getSoldierModelWithName(const std::string& type) const {
  return find(troops_, type);
}
std::vector<std::string> SoldierConfig::ownCateNames() const { return names(troops_); }

// Gives the model's getNeedResure, not a time; the time comes from soldierProduceTimeWithName.
int SoldierConfig::soldierProduceResTimeWithName(const std::string& type) const {
  return ask(getSoldierModelWithName(type), &SoldierModel::getNeedResure);
}
int SoldierConfig::soldierProduceTimeWithName(const std::string& type) const {
  return ask(getSoldierModelWithName(type), &SoldierModel::getTime);
}
int SoldierConfig::soldierPopWithName(const std::string& type) const {
  return ask(getSoldierModelWithName(type), &SoldierModel::getHouse);
}

// The stock takes the whole count, while the units sent to the buildings are capped: a count of
// 5000 adds 5000 to the stock but calls addSoldier 1000 times. An unknown kind returns before the
// tip is shown, and a base without a building system only gets the stock.
void SoldierConfig::addSoilderWithName(const std::string& type, int count) {
  SoldierModel* model = getSoldierModelWithName(type);
  if (!model) return;
  model->setC(addClamped(model->getC(), count));
  constexpr int kMostMoveIn = 1000;  // the houses have no room for more
  for (int i = 0; buildings() && i < std::min(count, kMostMoveIn); ++i) buildings()->addSoldier(type);
  mapTips()->showSoldierTips();
}

// Goes through setLevel, which also recalculates the values, so they follow the new level at once.
// The top level is not checked here; getSoldierTrainingStatusWithSoldier tells whether one is
// left.
void SoldierConfig::addLevelWihtdName(const std::string& type) {
  if (SoldierModel* model = getSoldierModelWithName(type)) model->setLevel(model->getLevel() + 1);
}

// The level is used as the highest kind number open: at 5, the training check lets c1 to c5
// through, provided that they are also unlocked.
int SoldierConfig::getUnlockSoldiersCount() const { return ask(account(), &NetAccount::getBarrackLevel); }
int SoldierConfig::getUnlockDarkSoldiersCount() const {
  return ask(account(), &NetAccount::getBarrack2Level);
}
int SoldierConfig::getUnlockMissileCount() const { return ask(account(), &NetAccount::getMaxMissileNumber); }

// 0 for a base without a building system, so a next level that needs a tech centre of 1 or more
// then reports kTechTooLow.
int SoldierConfig::techLevel() const {
  return buildings() ? ask(buildings()->getBuildingByInfo("techcenter", "tc1"), &DVBuilding::getLevel) : 0;
}

int SoldierConfig::getSoldierTrainingStatusWithSoldier(int number) const {
  const SoldierModel* model = getSoldierModelWithName("c" + std::to_string(number));
  if (!model || !model->getIsUnlock()) return kLocked;
  const bool dark = model->getIsDark();
  // Dark kinds are numbered from 101 but counted from 1 in their own barracks: c103 needs a level
  // of 3 there, just as c3 does in the ordinary ones.
  if ((dark ? getUnlockDarkSoldiersCount() : getUnlockSoldiersCount()) < (dark ? number - 100 : number))
    return kLocked;
  // Tested before the tech centre, since at the top there is no next level whose requirement could
  // count.
  if (model->getLevel() >= model->getMaxLevel()) return kAtTop;
  return techLevel() < model->getNextLevelNeedTcLevl() ? kTechTooLow : kCanUpgrade;
}

// Opens the kind and those before it in the same group: 4 opens c1 to c4, and 103 opens c101 to
// c103 without touching the ordinary kinds.
void SoldierConfig::unlockSoldie(int number) {
  for (int i = number < 100 ? 1 : 101; i <= number; ++i) {
    SoldierModel* model = getSoldierModelWithName("c" + std::to_string(i));
    if (!model) return;  // the numbers of the kinds have no gaps
    model->setIsUnlock(true);
    model->levelChanged();
  }
}

// Shows the grade of the current aptitudes; a transformation that is still waiting to be accepted
// does not count.
Sprite* SoldierConfig::soldierGradeIconWithName(const std::string& type) const {
  const SoldierModel* model = getSoldierModelWithName(type);
  return Sprite::create(gradePicture(ask(model, &SoldierModel::gradeBeforeTransform)));
}

// A group other than these three gives an empty string instead of a lookup for a text.
std::string SoldierConfig::getSoldiersTypeString(const std::string& group) const {
  return group == "s" ? tr("soldiers") : group == "t" ? tr("tanks") : group == "a" ? tr("airForce") : "";
}

// An owner key without the troop prefix becomes "", which no troop is stored under, so other
// owners are passed over.
void SoldierConfig::equipmentUpgradeWithInfo(const std::string& ownerKey, const std::string& slot) {
  if (SoldierModel* model = getSoldierModelWithName(withoutPrefix(ownerKey, "soilders.")))
    model->equipmentRefreshWithInfo(slot);
}

// Reads the row of aptitude 4, the highest, and adds the gains of the levels after the first: for
// a kind with ten levels sumGains is given 9. The model's present aptitude, level and equipment
// play no part, and without a model only the base value counts.
int SoldierConfig::calculateMaxParamWithNameAndType(const std::string& type,
                                                    const std::string& attribute) const {
  const SoldierModel* model = getSoldierModelWithName(type);
  const Json::Value& top =
      json::at(DvConfig::shared()->getSoldierPConfig(), "soilders." + type, attribute, "4");
  return addClamped(json::intAt(top, "base", 0),
                    model ? SoldierModel::sumGains(top, model->getMaxLevel() - 1) : 0);
}

void SoldierConfig::refreshSoldiersProperty() {
  for (const auto& [type, model] : troops_) model->calculateAllValue();
}

// levelChanged comes before the recalculation, as in SoldierModel::setLevel. The towers follow
// because they take commander bonuses as well; buildings of the category that are no DVTower are
// skipped by the cast.
void SoldierConfig::refreshSoldiersAllProperty() {
  for (const auto& [type, model] : troops_) {
    model->levelChanged();
    model->calculateAllValue();
  }
  if (!buildings()) return;
  for (DVBuilding* building : buildings()->getBuildArrayByCategory("tower"))
    if (auto* tower = dynamic_cast<DVTower*>(building)) tower->resetCommanderInfo();
}

MissileModel* SoldierConfig::getMissileModelWithName(const std::string& kind) const {
  return find(missiles_, kind);
}
std::vector<std::string> SoldierConfig::MissileOwnCateNames() const { return names(missiles_); }

int SoldierConfig::missileProduceTimeWithName(const std::string& kind) const {
  return ask(getMissileModelWithName(kind), &MissileModel::getTime);
}
int SoldierConfig::misssileProduceResWithName(const std::string& kind) const {
  return ask(getMissileModelWithName(kind), &MissileModel::getRes);
}
// Changes the stock alone; unlike addSoilderWithName it sends nothing to the buildings.
void SoldierConfig::addMissileWithName(const std::string& kind, int count) {
  if (MissileModel* model = getMissileModelWithName(kind)) model->setC(addClamped(model->getC(), count));
}
void SoldierConfig::addMissleLevelWihtdName(const std::string& kind) {
  if (MissileModel* model = getMissileModelWithName(kind)) model->setLevel(model->getLevel() + 1);
}

int SoldierConfig::getMissileStatusWithSoldier(const std::string& kind) const {
  const MissileModel* model = getMissileModelWithName(kind);
  // The number is read behind the first letter, so "m3" needs a count of at least 3. The model is
  // tested first, which also keeps an empty kind, never stored in the map, from being read past
  // its end.
  if (!model || getUnlockMissileCount() < std::atoi(kind.c_str() + 1)) return kLocked;
  if (model->getLevel() >= model->getMaxLevel()) return kAtTop;
  return techLevel() < model->getNextLevelNeedTcLevl() ? kTechTooLow : kCanUpgrade;
}
