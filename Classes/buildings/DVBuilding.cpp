// What a building is: kind, level, life, and the look that follows from them.
#include "Classes/buildings/DVBuilding.h"

#include "Classes/STL/DVLabel.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingAtt.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/system/Files.h"
#include "engine/system/Notifications.h"

namespace {

constexpr const char* kShowNames = "ALL_BUILDING_SHOW_TIPS";

int highestBid = 0;

bool stageShown() { return ask(dynamic_cast<GhostBody*>(shownBody()), &GhostBody::getattackLevel) > 0; }
bool visitShown() { return ask(dynamic_cast<GhostBody*>(shownBody()), &GhostBody::isVisit); }

// The commanders' gain is a share on top of 1: an hlp of 0.25 makes 1000 life 1250.
float commandersFactor(bool own) {
  return 1 + ask(currentSoldierConfig(own), &SoldierConfig::getBuildingBloodAddPoint).hlp;
}

float baseFactor() {
  const DVBuildingAtt* factors = ask(shownBody(), &BaseBody::getBuildingAtt);
  return factors ? factors->getLife() : 1;
}

// True in another's base when no commander strengthens the buildings there.
bool withoutCommanders() { return stageShown() || visitShown() || DvGM::shared()->getIsAllianceFuBen(); }

}  // namespace

// Reaches the buildings that began to listen in initFromServer, which the nameless categories do
// not.
void showAllBuildingNames(bool shown) { Notifications::shared().post(kShowNames, shown ? "1" : "0"); }

DVBuilding* DVBuilding::create(int state, const std::string& category, const std::string& name, int bid) {
  // An unknown category has no make, so the result is null, as it is when the description cannot
  // be loaded.
  const auto make = categoryNamed(category).make;
  DVBuilding* building = make ? make() : nullptr;
  return building && building->initFromServer(state, category, name, bid) ? building : nullptr;
}

DVBuilding::DVBuilding() = default;
DVBuilding::~DVBuilding() = default;

bool DVBuilding::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  // Both names become part of a file path below, so they are checked first.
  if (!Files::isPlainName(category) || !Files::isPlainName(name)) return false;
  const bool stageLook = DvGM::shared()->getCurPlace() == kPlaceStage &&
                         categoryNamed(category).has(BuildingCategory::kStageLook);
  // In a stage, house h1 is read from "buildings/house_h1_npc.json"; elsewhere, and for categories
  // without the flag, the ending is left off.
  if (!initWithXML("buildings/" + category + "_" + name + (stageLook ? "_npc" : "") + ".json")) return false;
  if (getName() != name) return false;  // "h1_npc" names a file, but no kind

  status_ = state;
  bid_ = bid;
  reserveBid(bid);
  if (!this->category().has(BuildingCategory::kNameless))
    Notifications::shared().listen(kShowNames, call(this, &DVBuilding::namesWanted));
  return true;
}

int DVBuilding::getMaxBid() { return highestBid; }
// Only ever raises the mark, so buildings may be loaded in any order.
void DVBuilding::reserveBid(int bid) { highestBid = std::max(highestBid, bid); }

void DVBuilding::setBid(int bid) {
  bid_ = bid;
  ++highestBid;
}

void DVBuilding::setLevel(int level) {
  level_ = level;
  const Json::Value& entry = levelEntry(level);
  BuildXp_ = BuildingPrice::of(entry).buildXp();
  // Both start from the table's value. setlifeMaxCfg may raise MaxLiftCfg_ later, while lifeMax_
  // stays the base that the factors are applied to.
  MaxLiftCfg_ = lifeMax_ = json::intAt(entry, "_data", "life");
  // In these two states the building keeps the life it has; in the others a new level fills it up.
  if (status_ != kStateRepair && status_ != kStateLookByLife) life_ = lifeMax_;
  showLevelState(level);
}

// --- Looks

// A level without a look of its own shows that of the nearest level below.
std::string DVBuilding::lookOf(int level, int lowest, const char* suffix) const {
  // With looks for 1 and 5 only, level 7 gives that of 5 and level 4 that of 1. When nothing is
  // found the result is empty, and showLook leaves the present look alone.
  for (; level >= lowest; --level)
    if (const std::string look = std::to_string(level) + suffix; checkState(look)) return look;
  return "";
}

void DVBuilding::showLook(int level, int lowest, const char* suffix) {
  if (const std::string look = lookOf(level, lowest, suffix); !look.empty()) activateState(look);
}

void DVBuilding::showLevelState(int level) { showLook(level, 0, "-normal"); }

void DVBuilding::showDamaged() {
  recordEvent(ActionDataObject::kDamaged);
  playSound("building_damage.mp3");
  showLook(level_, 1, "-damaged");
  if (is(Category::Storage) && getName() == "s1") remove(kTagStorageFill);
}

void DVBuilding::showDestroyed() {
  recordEvent(ActionDataObject::kDie);
  showLook(level_, 1, "-destroyed");
  if (is(Category::Storage) && getName() == "s1") remove(kTagStorageFill);
  if (is(Category::Bastion)) remove(kTagAllianceIcon);
  if (!ownBaseIsShown()) playSound("building_destroy.mp3");
}

int DVBuilding::buildUIStatus() const {
  if (MaxLiftCfg_ <= 0 || life_ < 0) return kLookNormal;
  if (life_ == 0) return kLookDestroyed;
  // Halved as a fraction: of 101, a life of 50 is damaged and 51 is not, whereas whole numbers
  // would make the limit 50 and leave 50 normal.
  return life_ < MaxLiftCfg_ / 2.0 ? kLookDamaged : kLookNormal;
}

void DVBuilding::setuiStatus(int look) {
  // Without this, each further hit on a damaged building would record the event and play the sound
  // again.
  if (look == uiStatus_) return;
  if (look == kLookDamaged) {
    pauseWork();
    showDamaged();
  } else if (look == kLookDestroyed) {
    showDestroyed();
  } else {
    showLevelState(level_);
  }
  uiStatus_ = look;
}

// --- Life

void DVBuilding::setLife(int life) {
  // Stored before any return below, so the life is right even where no bar is drawn.
  life_ = life;
  if (child(DVTipsSystem::kCountDownTag)) return;  // the bar is a job's
  const auto* tower = dynamic_cast<DVTower*>(this);
  // A tower works out its own full life, and in the own base its present life too; the bar must
  // compare values of the same kind.
  const int full = tower ? tower->actualLifeMaxCfg() : lifeMax_;
  const int shown = tower && ownBaseIsShown() ? tower->actualLife() : life;
  // In a replay no partial bar is drawn from here, but a life that is full or used up still clears
  // the bar.
  if (shown < full && CommandUI::getIsReplay()) return;
  if (shown > 0 && shown < full)
    showLifeBar(percent(shown, full));
  else
    mapTips()->freeProgressWithNode(this);
}

void DVBuilding::showLifeBar(float percent) {
  DVTipsSystem* tips = mapTips();
  // A building's bar is as wide as two walls: those of a row would lie on each other.
  const char* bar = category().isWall() ? "soldierlife" : "buildlife";
  // The bar is made once and then only moved; ProgressPoint_ matters just at its making.
  if (!tips->isHaveProgressTipsByNode(this)) tips->progressTimerByNode(this, bar, ProgressPoint_);
  tips->setPercentWithNode(this, percent);
}

int DVBuilding::withCommanders(int life) const { return truncated(life * commandersFactor(BelongPlayer_)); }

int DVBuilding::getLife() const {
  // Another's building shows its stored life in the alliance base and wherever no commanders
  // count; the player's own buildings get the commanders' share everywhere.
  const bool raw = DvGM::shared()->getCurPlace() == kPlaceAllianceBase || withoutCommanders();
  return !BelongPlayer_ && raw ? life_ : withCommanders(life_);
}

// This goes by the table's value, so that it is the same before and after setlifeMaxCfg(), live and in a
// replay.
int DVBuilding::getlifeMaxCf() const {
  if (!BelongPlayer_ && withoutCommanders()) return lifeMax_;
  return withCommanders(lifeMax_);
}

// In a stage the base's factor holds for all buildings, elsewhere for towers only.
int DVBuilding::boostedLifeMax() const {
  if (BelongPlayer_) return withCommanders(lifeMax_);
  if (stageShown()) return truncated(lifeMax_ * baseFactor());
  // With a commanders' factor of 1.5 and a base factor of 2, a tower of 1000 comes to 3000 and a
  // house of 1000 to 1500.
  return truncated(lifeMax_ * commandersFactor(false) * (is(Category::Tower) ? baseFactor() : 1));
}

int DVBuilding::getLifeMax() const {
  // Two cases outside a stage leave the commanders out: on a visit the table's value stands, and
  // under getIsAllianceFuBen a tower gets the base's factor alone. The rest goes through
  // boostedLifeMax.
  if (!BelongPlayer_ && !stageShown()) {
    if (visitShown()) return lifeMax_;
    if (is(Category::Tower) && DvGM::shared()->getIsAllianceFuBen())
      return truncated(lifeMax_ * baseFactor());
  }
  return boostedLifeMax();
}

void DVBuilding::setlifeMaxCfg() {
  // Only MaxLiftCfg_ changes, and it is worked out from lifeMax_, so calling this twice does not
  // apply the factors twice. On a visit to another's base outside a stage it is left alone.
  // buildUIStatus takes its half from this value, so the call also moves the point at which a
  // building looks damaged.
  if (BelongPlayer_ || stageShown() || !DvGM::shared()->getVisit()) MaxLiftCfg_ = boostedLifeMax();
}
