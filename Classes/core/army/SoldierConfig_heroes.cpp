// The heroes of an army, and what they give to it as commanders and by their skills.
#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVCommandCenter.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/GhostBody.h"
#include "Classes/net/ServerTime.h"

// The order matters. The rosters must exist before commanders can be looked up, and the statuses
// must be set before the skills are spread, because heroAddSoldierEffect passes over heroes on
// standby.
void SoldierConfig::setHeroInfo(const Json::Value& part) {
  if (home_.isOwn()) {
    setSoulNum(json::intAt(part, "soul"));
    setJifen(json::intAt(part, "jf"));
  }
  const Json::Value& heroes = DvConfig::shared()->getHeroNoDataConfig();
  maxCommanderLevel_ = json::intAt(heroes, "commandLv", "maxlv");
  maxBreakLevel_ = json::intAt(heroes, "breakCost", "breakLv");
  maxStateUpTime_ = json::intAt(heroes, "stateUp", "addLimit");
  stateUpEffect_ = json::intAt(heroes, "stateUp", "addEffect");
  stateUpCost_ = json::intAt(heroes, "stateUp", "addCost");

  deployment_ = json::get(part, "deploy");
  allianceBuff_ = DvGM::shared()->getAllianceBuffInfo();  // that of the base whose reply is being read
  near_ = DVHeroesInfo::create(json::at(part, "d", "h1"), "h1", home_.base());
  far_ = DVHeroesInfo::create(json::at(part, "d", "h2"), "h2", home_.base());
  if (home_.isOwn()) {
    setOpenVipNearHeroNum(json::intAt(part, "window", "jf"));
    setOpenVipFarHeroNum(json::intAt(part, "window", "yf"));
    // Until a hall is finished, one place is kept for the hero that comes with it.
    const auto hasHall = [this](const char* name) {
      const DVHeroHall* hall = DVHeroHall::of(home_.base(), name);
      return hall && isFinished(hall);
    };
    if (hasHall("h1")) setMaxNearHeroNum(json::intAt(heroes, "maxHeroNum", "h1"));
    if (hasHall("h2")) setMaxFarHeroNum(json::intAt(heroes, "maxHeroNum", "h2"));
    // Bought places come on top either way. With 5 configured and 2 bought, a finished hall gives
    // 5 + 2 = 7; without one the 4 left by initWithData give 6.
    setMaxNearHeroNum(addClamped(getMaxNearHeroNum(), getOpenVipNearHeroNum()));
    setMaxFarHeroNum(addClamped(getMaxFarHeroNum(), getOpenVipFarHeroNum()));
  }
  if (home_.isOwn()) {
    // Positions count from 1, like the keys of the deployment; an empty one gives null and is
    // skipped.
    for (int position = 1; position <= positions(); ++position)
      if (HeroModel* hero = getCommanderModel(position)) hero->setStatus(kHeroStGeneral);
    if (buildings())
      if (auto* center =
              dynamic_cast<DVCommandCenter*>(buildings()->getBuildingByInfo("commandCenter", "cc")))
        center->resetCommanderIcons();
  } else {
    near_->setIsMine(false);
    far_->setIsMine(false);
  }
  resetCommanderEffect();
  resetCommanderSoldierEffect();
  refreshHeroesAllProperty();
}

// Null for a name other than these two and for a roster not yet read, so callers have to test the
// result.
DVHeroesInfo* SoldierConfig::roster(const std::string& name) const {
  return name == "h1" ? near_.get() : name == "h2" ? far_.get() : nullptr;
}

HeroModel* SoldierConfig::getHeroModel(const std::string& id, const std::string& name) const {
  const DVHeroesInfo* heroes = roster(name);
  return heroes ? heroes->hero(id) : nullptr;
}

HeroModel* SoldierConfig::getHeroModel(const std::string& id) const {
  HeroModel* hero = getHeroModel(id, "h1");
  return hero ? hero : getHeroModel(id, "h2");
}

// The hero's own category picks the roster, and an unknown category leaves both unchanged. The
// hero itself must not be null.
void SoldierConfig::insertHero(HeroModel* hero) {
  if (DVHeroesInfo* heroes = roster(hero->getCategory())) heroes->insertHero(hero);
}
void SoldierConfig::deleteHero(HeroModel* hero) {
  if (DVHeroesInfo* heroes = roster(hero->getCategory())) heroes->deleteHero(hero);
}
void SoldierConfig::deleteHeroes(const HeroList& list) {
  // The heroes may come from both rosters, so each is looked up by its own category. The list has
  // to be a separate one, such as getBreakHeroes returns, since the roster shrinks during the
  // loop.
  for (const auto& hero : list)
    if (DVHeroesInfo* heroes = roster(hero->getCategory())) heroes->getMyHeroes().erase(hero->getKey());
}

SoldierConfig::HeroList SoldierConfig::getHeroesSortArray(const std::string& name) const {
  const DVHeroesInfo* heroes = roster(name);
  return heroes ? heroes->getMyHeroesSort() : HeroList();
}
void SoldierConfig::sortHeroesInfo(const std::string& name) {
  if (DVHeroesInfo* heroes = roster(name)) heroes->sortHeroesInfo();
}
HeroModel* SoldierConfig::getRepairingHeroModel(const std::string& name) const {
  return ask(roster(name), &DVHeroesInfo::getRepairingModel);
}
void SoldierConfig::repairHero(HeroModel* hero, const std::string& name) {
  if (DVHeroesInfo* heroes = roster(name)) heroes->repaireHero(hero);
}
HeroModel* SoldierConfig::getAttackHeroModel(const std::string& name) const {
  return ask(roster(name), &DVHeroesInfo::getAttackHero);
}
// The hall knows only the id; the model is looked up in the roster of the same name. Null without
// a hall or when that id isn't in the roster.
HeroModel* SoldierConfig::getBuildingHeroModel(const std::string& name) const {
  const DVHeroHall* hall = DVHeroHall::of(home_.base(), name);
  return hall ? getHeroModel(hall->getHeroId(), name) : nullptr;
}
void SoldierConfig::refreshHeroesProperty(const std::string& name) {
  if (DVHeroesInfo* heroes = roster(name)) heroes->refreshHeroesProperty();
}
// Recalculates just the heroes who stand at the halls, at most one for each roster;
// refreshHeroesProperty is the way to a roster as a whole.
void SoldierConfig::refreshHeroesAllProperty() {
  for (const char* name : kHeroRosters)
    if (HeroModel* hero = getBuildingHeroModel(name)) hero->calculateAllValue();
}

void SoldierConfig::firstHeroWithInfo(const std::string& name) {
  DVHeroesInfo* heroes = roster(name);
  if (!heroes) return;
  HeroModel* hero = HeroModel::createNew(name);
  // The hall learns the id of its hero here, which is how getBuildingHeroModel finds it later.
  // Without a hall the hero still joins the roster.
  if (DVHeroHall* hall = DVHeroHall::of(home_.base(), name)) {
    hall->setHeroId(hero->getKey());
    hall->setHeroSt(1);
  }
  heroes->insertHero(hero);
  if (hero->getHeroP() == 2) AchievementInfo::shareInstance()->setAchievemen(kAchieveHeroGrade, 1);
  // The place held back by initWithData becomes usable. The number is set afresh from the
  // configuration, not raised by one, so a second call ends at the same figure: 5 configured and 2
  // bought give 7.
  const int places = json::intAt(DvConfig::shared()->getHeroesConfig(), "maxHeroNum", name);
  // The else branch can only mean "h2", as roster has already turned every other name away.
  if (name == "h1")
    setMaxNearHeroNum(addClamped(places, getOpenVipNearHeroNum()));
  else
    setMaxFarHeroNum(addClamped(places, getOpenVipFarHeroNum()));
}

int SoldierConfig::allHeroseCount() const {
  size_t count = 0;
  for (const char* name : kHeroRosters)
    if (DVHeroesInfo* heroes = roster(name)) count += heroes->getMyHeroes().size();
  return static_cast<int>(count);
}

// Each roster is sorted by itself and they are then joined, so the list as a whole isn't in one
// order.
SoldierConfig::HeroList SoldierConfig::getAllCommandModel() const {
  HeroList all;
  for (const char* name : kHeroRosters)
    if (const DVHeroesInfo* heroes = roster(name)) {
      const HeroList sorted = heroes->getAllHeroesAfterSort();
      all.insert(all.end(), sorted.begin(), sorted.end());
    }
  return all;
}

// Searches both rosters and leaves out the hero itself by its key. Only the type is compared;
// neither status nor level plays a part. The hero must not be null.
SoldierConfig::HeroList SoldierConfig::getBreakHeroes(const HeroModel* hero) const {
  HeroList material;
  for (const char* name : kHeroRosters)
    if (DVHeroesInfo* heroes = roster(name))
      for (const auto& [id, other] : heroes->getMyHeroes())
        if (id != hero->getKey() && other->getType() == hero->getType()) material.push_back(other);
  return material;
}

// Counts empty places too: a deployment with keys "1" to "3" has three positions even if "2" holds
// nothing. The loops over positions rely on the keys running from 1 without a gap.
int SoldierConfig::positions() const { return json::size(deployment_); }

HeroModel* SoldierConfig::getCommanderModel(int position) const {
  const Json::Value& entry = json::get(deployment_, std::to_string(position));
  if (position > positions() || json::isEmpty(entry)) return nullptr;
  return getHeroModel(json::textAt(entry, "hid"), json::textAt(entry, "type"));
}

// Asks whether a place is filled in the deployment, not whether its hero is in the roster;
// getCommanderModel can still give null after a true here.
bool SoldierConfig::isHasCommander() const {
  for (int position = 1; position <= positions(); ++position)
    if (!json::isEmpty(json::get(deployment_, std::to_string(position)))) return true;
  return false;
}

// Compares pointers, so the hero has to be this army's own model; another model with the same id
// counts as not deployed.
int SoldierConfig::getHeroPosition(const HeroModel* hero) const {
  for (int position = 1; position <= positions(); ++position)
    if (hero && getCommanderModel(position) == hero) return position;
  return 0;
}

CommanderEffect SoldierConfig::getCommanderAddEffect(int kind) const {
  return kind >= 1 && kind <= 4 ? effects_[kind - 1] : CommanderEffect();
}

namespace {

// However strong the commanders, the gift stays below its bound.
CommanderEffect saturated(const CommanderEffect& sum) {
  // Turns a sum from 0 up into a share that nears 1: 45000000 gives 0.5 and 90000000 gives two
  // thirds, so each further point brings less.
  const auto share = [](float s) { return s / (s + 45000000.0f); };
  // At a share of 0.5, atk and hlp become 2.5 with a bound of 5, def becomes 1 - 1 / 2.25, about
  // 0.56, with a bound of about 0.71, and cri becomes 1 with a bound of 2.
  return {.atk = 5 * share(sum.atk),
          .def = static_cast<float>(1 - 1 / (1 + 2.5 * share(sum.def))),
          .hlp = 5 * share(sum.hlp),
          .cri = share(sum.cri) + share(sum.cri)};
}

// 1 plus the alliance-instance bonus while it lasts.
float allianceFactor(const Json::Value& buff) {
  // The end itself is excluded: once the server time reaches "et" the factor is 1. Before that, a
  // "pert" of 0.2 gives 1.2.
  const bool runs = json::intAt(buff, "et") > serverTime();
  return runs ? json::floatAt(buff, "pert") + 1 : 1;
}

}  // namespace

void SoldierConfig::resetCommanderEffect() {
  // Cleared even when nobody is deployed, so that the refresh at the end takes the gifts of former
  // commanders away from the troops.
  effects_ = {};
  if (isHasCommander()) {
    for (int position = 1; position <= positions(); ++position) {
      const HeroModel* hero = getCommanderModel(position);
      if (!hero) continue;
      for (int row = 0; row < 4; ++row) {
        // The hero's relation to the group scales all four attributes: with a weight of 3, an
        // attack of 1000 adds 3000 to that group's sum.
        const auto weight = static_cast<float>(json::intAt(hero->getRealtion(), row));
        CommanderEffect& sum = effects_[row];
        sum.atk += hero->getAtrAtk() * weight;
        sum.def += hero->getAtrDef() * weight;
        sum.hlp += hero->getAtrHlp() * weight;
        sum.cri += hero->getAtrCri() * weight;
      }
    }
    const float factor = allianceFactor(allianceBuff_);
    // The curve is applied once, to the sum of all commanders: two with 45000000 each give a share
    // of two thirds, not 0.5 twice. The alliance factor comes afterwards and may therefore lift a
    // bonus above the curve's bound.
    for (CommanderEffect& effect : effects_) {
      effect = saturated(effect);
      for (float* member : {&effect.atk, &effect.def, &effect.hlp, &effect.cri}) *member *= factor;
    }
  }
  refreshSoldiersAllProperty();
  refreshHeroesAllProperty();
}

void SoldierConfig::resetCommanderSoldierEffect() {
  if (!home_.isOwn()) {
    // The heroes of a stage, of a base that is only visited and of an alliance instance don't strengthen its
    // troops.
    const auto* enemy = dynamic_cast<const GhostBody*>(home_.base());
    // Leaves the skill bonuses as they stand instead of clearing them. A base that isn't a
    // GhostBody is held back only by the alliance instance.
    if (DvGM::shared()->getIsAllianceFuBen() || (enemy && (enemy->getattackLevel() > 0 || enemy->isVisit())))
      return;
  }
  // Must come before the heroes are gone through: heroAddSoldierEffect keeps the larger value, so
  // the bonus of a hero who has left would otherwise stay.
  for (const auto& [kind, model] : troops_) {
    model->setHeroEffectD(0);
    model->setHeroEffectDf(0);
    model->setHeroEffectL(0);
    model->setHeroEffectS(0);
  }
  // A hero at the hall may also be deployed. Going through him twice does no harm, as the maximum
  // stays the same.
  for (const char* name : kHeroRosters) heroAddSoldierEffect(getBuildingHeroModel(name));
  for (int position = 1; position <= positions(); ++position)
    heroAddSoldierEffect(getCommanderModel(position));
  refreshSoldiersAllProperty();
}

// Writes the bonuses into the troop model but doesn't recalculate its values;
// resetCommanderSoldierEffect does that once, after the last hero. A skill whose target is no
// troop of this army has no effect.
void SoldierConfig::heroAddSoldierEffect(const HeroModel* hero) {
  if (!hero || hero->getStatus() == kHeroStStandby) return;
  SoldierModel* troop = getSoldierModelWithName(hero->getSkillTarget());
  if (!troop) return;
  // Several heroes behind one kind: the best of each line counts, not the sum.
  troop->setHeroEffectD(std::max(troop->getHeroEffectD(), hero->getSkillPointD()));
  // The lines are judged separately: with 10 and 15 from two heroes the troop gets 15, while
  // another line may come from the weaker hero.
  troop->setHeroEffectDf(std::max(troop->getHeroEffectDf(), hero->getSkillPointDf()));
  troop->setHeroEffectL(std::max(troop->getHeroEffectL(), hero->getSkillPointL()));
  troop->setHeroEffectS(std::max(troop->getHeroEffectS(), hero->getSkillPointS()));
}
