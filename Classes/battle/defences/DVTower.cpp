/*
 * Turns the table of a tower's level into the values it fights with and shows, and looks after its
 * gems and ammunition. readLevel() copies the raw numbers into the Cfg fields and has to run again
 * after a change of level or mode. The gems keep a level and a percentage per socket. boosted()
 * joins a raw number with its gem and the owner's buffs and factors at the moment of asking, so a
 * changed buff needs no refresh here. Nearly everything reads kind_, so initFromServer() must have
 * succeeded before other calls.
 */
#include "Classes/battle/defences/DVTower.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVBuildingAtt.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "engine/base/Text.h"

namespace {

// Only a figure to hold: shots do not lower it for a tower without ammunition, and isEmpty() does
// not look at it.
constexpr int kEndlessAmmunition = 9999;

// The rows stand in the order of the sockets, "d1" to "d5".
struct SocketRow {
  // The same key names the socket in the saved gems and in getDiamondDic().
  const char* key;
  // Null where no buff exists for the value; boosted() then skips that factor.
  float (DVBuffInfo::*buff)() const;
  float (DVBuildingAtt::*attribute)() const;
};
constexpr SocketRow kSocketRows[] = {
    {"dm", &DVBuffInfo::getTowerBuffTowerDamageAdd, &DVBuildingAtt::getDm},
    {"df", &DVBuffInfo::getTowerBuffTowerDefenseAdd, &DVBuildingAtt::getDf},
    {"life", &DVBuffInfo::getTowerBuffTowerLifeAdd, &DVBuildingAtt::getLife},
    {"r", &DVBuffInfo::getTowerBuffTowerRangeAdd, &DVBuildingAtt::getR},
    {"bj", nullptr, &DVBuildingAtt::getBj},
};

// The factors come from a reply and may be anything.
int whole(float value) { return json::toInt(value); }
// A range is rounded to two decimals first: 400 x 1.05 is a little less than 420 in floats.
int wholeRange(float range) { return whole(static_cast<float>(std::round(range * 100.0) / 100)); }

}  // namespace

DVTower::DVTower() = default;
DVTower::~DVTower() = default;

// An unknown name fails before anything is created. The kind, the tip and the level badge are made
// before the base class takes over, because the overrides here use them without a null check and
// would fail if one were called from there too early.
bool DVTower::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  kind_ = towerKind(name);
  if (!kind_) return false;
  if (kind_->ammunition) {
    statusTip_ = DVBuildingStatusTip::create();
    statusTip_->setTipString(tr("tower.t7.shortage"));
    statusTip_->setVisible(false);
    add(statusTip_, 2);
  } else {
    bulletRemainNum_ = kEndlessAmmunition;
  }
  levelIcon_ = addEffect(this, "TowerLvIcon.png", {}, 1, 0.5f);
  levelIcon_->setAnchor(1, 1);
  levelLabel_ = Label::create("", 22);
  levelLabel_->setPosition(18, 20);
  levelIcon_->add(levelLabel_);
  return DVBuilding::initFromServer(state, category, name, bid);
}

void DVTower::readRecord(const Json::Value& record) {
  if (const Json::Value& gems = json::at(record, "d"); json::size(gems) > 0) initDiamondDicWithValue(gems);
  if (const Json::Value& weapon = json::at(record, "d2"); !json::isEmpty(weapon)) {
    // The mode has to be stored before readLevel(), which picks damage, range and targets by it.
    attacktype_ = json::intAt(weapon, "air");
    bulletRemainNum_ = json::intAt(weapon, "am");
    readLevel();
    // Comes after readLevel(), which sets the targets from Air_; here the saved mode has the last
    // word. The numbers of Mode and Targets agree: 0 is ground only, 2 is both.
    if (kind_->modeChoosesTargets) setIsAttFly(attacktype_);
  }
}

// --- Level

void DVTower::setLevel(int level) {
  DVBuilding::setLevel(level);
  readLevel();
  levelLabel_->setText(amountText(level));
}

// Reads each number afresh from the table, so running it again does not pile up the narrow mode's
// extra range. It needs kind_ and the present mode, and it ends by refreshing the gems, the
// targets and the ammunition display, which depend on what was read.
void DVTower::readLevel() {
  resetCommanderInfo();
  const Json::Value& entry = levelEntry(getLevel());
  const Json::Value& data = json::at(entry, "_data");
  dfCfg_ = json::intAt(data, "df");
  lsCfg_ = json::intAt(data, "ls");
  rCfg_ = json::intAt(data, "r");
  anCfg_ = json::intAt(data, "an");
  brCfg_ = json::intAt(data, "br");
  Air_ = json::intAt(data, "air");
  // The price stands under the key of the resource that pays for this ammunition; rb is merely the
  // fallback key for towers that use none.
  MaxBulletNeedRb_ = json::intAt(entry, "reloadPrice", keyOf(kind_->ammunition.value_or(Resource::rb)));
  bulletMaxNum_ = json::intAt(entry, "ammoSize");
  if (kind_->hit == TowerKind::Hit::Focus) {
    DamageAddpersent_ = json::floatAt(data, "dmadd");
    DamageAddNumMax_ = json::intAt(data, "addMax");
    DamageAreaAdd_ = json::intAt(data, "damageHurt");
    DamageNum_ = json::intAt(data, "damageNum");
  }
  if (kind_->modeChoosesTargets) {
    rAdd_ = json::intAt(data, "radd");
    if (attacktype_ == kNarrow) {
      rCfg_ += rAdd_;
      Air_ = kGround;
    }
    if (attacktype_ == kWide) Air_ = kBoth;
  }
  calculateDiamondByAttr();
  setIsAttFly(Air_);
  checkVolume();
}

// Without a soldier configuration the damage and critical values stay as they were.
void DVTower::resetCommanderInfo() {
  const SoldierConfig* army = currentSoldierConfig(getBelongPlayer());
  if (!army) return;
  dmCfg_ = commandedDamage(getLevel());
  bjCfg_ = army->getBuildingBloodAddPoint().critPercent();
}

// A Focus tower in wide mode takes its damage from "damageHurt", otherwise "dm" counts. The
// commanders' bonus is a fraction: 200 with an atk of 0.1 gives 220.
float DVTower::commandedDamage(int level) const {
  const CommanderEffect bonus =
      ask(currentSoldierConfig(getBelongPlayer()), &SoldierConfig::getBuildingBloodAddPoint);
  const bool splits = kind_->hit == TowerKind::Hit::Focus && attacktype_ == kWide;
  return static_cast<float>(json::intAt(levelEntry(level), "_data", splits ? "damageHurt" : "dm") *
                            (1.0 + bonus.atk));
}

// --- Values

float DVTower::boosted(Socket socket, float value, bool withGem) const {
  // A critical gem adds its points, the others a share of the value: critical 5 with a gem of 3
  // becomes 8, while damage 200 with a gem of 10 becomes 220. Buff and factor multiply afterwards,
  // so a buff of 1.5 makes that 330. Without an owner's base only the gem counts.
  if (withGem)
    value += socket == kCritical ? sockets_[socket].percent : value * sockets_[socket].percent / 100;
  const BaseBody* owner = currentBody(getBelongPlayer());
  if (!owner) return value;
  const SocketRow& row = kSocketRows[socket];
  if (const DVBuffInfo* buffs = owner->getBuffInfo(); buffs && row.buff) value *= (buffs->*row.buff)();
  if (const DVBuildingAtt* factors = owner->getBuildingAtt()) value *= (factors->*row.attribute)();
  return value;
}

// Works out any level without touching the fields, for comparing levels. The Focus part is added
// after the boosts, as hitDamage() does, so gems and buffs do not enlarge it.
DVTower::Values DVTower::valuesAt(int level) const {
  const Json::Value& data = json::get(levelEntry(level), "_data");
  const int part = kind_->hit == TowerKind::Hit::Focus ? json::intAt(data, "damageHurt") : 0;
  return {.hit = boosted(kDamage, commandedDamage(level)) + static_cast<float>(part),
          .defence = whole(boosted(kDefense, json::floatAt(data, "df"))),
          .life = whole(boosted(kLife, withCommanders(json::intAt(data, "life"))))};
}

float DVTower::actualDmFloat() const { return boosted(kDamage, dmCfg_); }
int DVTower::actualDm() const { return whole(actualDmFloat()); }
int DVTower::actualDf() const { return whole(boosted(kDefense, dfCfg_)); }
int DVTower::actualR() const { return wholeRange(boosted(kRange, rCfg_)); }
float DVTower::actualBjFloat() const { return boosted(kCritical, bjCfg_); }
int DVTower::actualBj() const { return whole(actualBjFloat()); }
int DVTower::actualLife() const { return whole(boosted(kLife, getLife())); }
int DVTower::actualLifeMaxCfg() const { return whole(boosted(kLife, getlifeMaxCf())); }
// Cut to a whole number on its own, so getRNearly() plus this can fall short of actualR(): at a
// factor of 1.05, 110 and 10 give 115 and 10, but 120 gives 126.
int DVTower::getRAdd() const { return whole(boosted(kRange, rAdd_)); }
// Goes back to the table because rCfg_ already contains the extra range in narrow mode.
int DVTower::getRNearly() const {
  return wholeRange(boosted(kRange, json::floatAt(levelEntry(getLevel()), "_data", "r")));
}
float DVTower::getDmNoDiamond() const { return boosted(kDamage, dmCfg_, false); }
int DVTower::getDfNoDiamond() const { return whole(boosted(kDefense, dfCfg_, false)); }
int DVTower::getRNoDiamond() const { return wholeRange(boosted(kRange, rCfg_, false)); }
int DVTower::getLifeNoDiamond() const { return whole(boosted(kLife, getLife(), false)); }

// --- Gems

DVTower::GemLevels DVTower::getDiamondDic() const {
  GemLevels levels;
  for (int socket = 0; socket < kSockets; ++socket) levels[kSocketRows[socket].key] = sockets_[socket].level;
  return levels;
}

void DVTower::initDiamondDicWithValue(const Json::Value& levels) {
  for (int socket = 0; socket < kSockets; ++socket)
    sockets_[socket].level = json::intAt(levels, kSocketRows[socket].key);
  calculateDiamondByAttr();
  resetDiamondLvIcon();
}

void DVTower::includeDiamondByAttr(const std::string& gem) { mount(gem, true); }
void DVTower::removeDiamondByAttr(const std::string& gem) { mount(gem, false); }

// "d2-3" splits into "d2" and "3" and puts level 3 into the second socket, replacing what was
// there. Removal clears the socket whatever level the text names. Text without exactly two parts
// changes no level.
void DVTower::mount(const std::string& gem, bool mounted) {
  const std::vector<std::string> parts = split(gem, '-');
  for (int socket = 0; socket < kSockets && parts.size() == 2; ++socket)
    if (parts[0] == formatText("d%d", socket + 1))
      sockets_[socket].level = mounted ? json::toInt(parts[1]) : 0;
  calculateDiamondByAttr();
  resetDiamondLvIcon();
}

// The percentages are derived from the levels and must be renewed whenever a level changes. The
// key is built from both: the first socket at level 3 asks for "d1-3". Without the manager all
// gems count as 0.
void DVTower::calculateDiamondByAttr() {
  const DiamondManager* gems = DiamondManager::shared();
  for (int socket = 0; socket < kSockets; ++socket)
    sockets_[socket].percent =
        gems ? gems->getAddPercentByKey(formatText("d%d-%d", socket + 1, sockets_[socket].level)) : 0;
}

// --- Mode and ammunition

void DVTower::changeAttackType(int mode) {
  // Stored first, since readLevel() depends on it. The ring is drawn again afterwards because the
  // mode can change the range.
  attacktype_ = mode;
  readLevel();
  setIsShowDefScope(ownBaseIsShown());
}

void DVTower::setIsAttFly(int targets) {
  // A number outside the three targets leaves both flags as they were.
  if (targets < kGround || targets > kBoth) return;
  isattacknormal_ = targets != kAir;
  isattackfly_ = targets != kGround;
}

bool DVTower::isEmpty() const { return kind_->ammunition && bulletRemainNum_ < 1; }

void DVTower::setbulletRemainNum(int bullets) {
  bulletRemainNum_ = bullets;
  checkVolume();
}

// A capacity of 0 gives a price of 0 instead of a division by zero.
float DVTower::bulletPrice() const {
  return bulletMaxNum_ > 0 ? static_cast<float>(MaxBulletNeedRb_) / static_cast<float>(bulletMaxNum_) : 0;
}

int DVTower::getCanBullet() const {
  if (!kind_->ammunition) return 0;
  // The stock is held between 0 and the capacity, so the gap is never negative. With 30 of 100
  // left, 70 are missing; at 500 for a full refill one costs 5, so an account holding 200 gets 40,
  // and getBulletNeedRb() says 200.
  const int missing = bulletMaxNum_ - std::min(std::max(bulletRemainNum_, 0), bulletMaxNum_);
  // Free ammunition is limited by the gap alone, and the division below is avoided.
  if (bulletPrice() <= 0) return missing;
  return std::min(missing,
                  whole(static_cast<float>(stockOf(ownAccount(), *kind_->ammunition)) / bulletPrice()));
}

int DVTower::getBulletNeedRb() const { return whole(static_cast<float>(getCanBullet()) * bulletPrice()); }
