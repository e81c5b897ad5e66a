// The timed buffs of one base: five groups, each running until its end on the server clock. A factor is 1
// plus its value while its group runs, else exactly 1.
#pragma once

#include <json/value.h>

#include <array>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

enum class BuffGroup { LandMine, Soldier, Tower, Hero, Base };
inline constexpr const char* kBuffGroups[] = {"landmineBuff", "soilderBuff", "towerBuff", "heroBuff",
                                              "baseBuff"};

// Getter, group, member of the group's first item in the configuration.
#define BUFF_FACTORS(FACTOR)                            \
  FACTOR(SoldierBuffAllianceDamageAdd, Soldier, "adm")  \
  FACTOR(SoldierBuffAllianceDefenseAdd, Soldier, "adf") \
  FACTOR(SoldierBuffAllianceLifeAdd, Soldier, "alife")  \
  FACTOR(SoldierBuffAllianceSpeedAdd, Soldier, "as")    \
  FACTOR(SoldierBuffBarrackDamageAdd, Soldier, "sdm")   \
  FACTOR(SoldierBuffBarrackDefenseAdd, Soldier, "sdf")  \
  FACTOR(SoldierBuffBarrackLifeAdd, Soldier, "slife")   \
  FACTOR(SoldierBuffBarrackSpeedAdd, Soldier, "ss")     \
  FACTOR(SoldierBuffMissileAdd, Soldier, "m")           \
  FACTOR(TowerBuffLandMineDamageAdd, Tower, "ldm")      \
  FACTOR(towerBuffWallLifeAdd, Tower, "wlife")          \
  FACTOR(TowerBuffTowerDamageAdd, Tower, "tdm")         \
  FACTOR(TowerBuffTowerDefenseAdd, Tower, "tdf")        \
  FACTOR(TowerBuffTowerLifeAdd, Tower, "tlife")         \
  FACTOR(TowerBuffTowerRangeAdd, Tower, "tfire")        \
  FACTOR(TowerBuffAllianceDamageAdd, Tower, "jdm")      \
  FACTOR(TowerBuffAllianceDefenseAdd, Tower, "jdf")     \
  FACTOR(TowerBuffAllianceLifeAdd, Tower, "jlife")      \
  FACTOR(TowerBuffAllianceSpeedAdd, Tower, "jsd")       \
  FACTOR(HeroBuffHeroDamageAdd, Hero, "ddm")            \
  FACTOR(HeroBuffHeroLifeAdd, Hero, "dlife")            \
  FACTOR(HeroBuffHeroSpeedAdd, Hero, "dss")             \
  FACTOR(BaseBuffFightingAdd, Base, "fighting")         \
  FACTOR(BaseBuffAttackRaAdd, Base, "lra")              \
  FACTOR(BaseBuffAttackRbAdd, Base, "lrb")              \
  FACTOR(BaseBuffSelfRaAdd, Base, "lpra")               \
  FACTOR(BaseBuffSelfRbAdd, Base, "lprb")

class DVBuffInfo : public Object {
 public:
  CREATE(DVBuffInfo)
  bool init(const Json::Value& buff);

  // Seconds left; 0 when the group does not run.
  int getLandMineBuffTimeStatus() const { return timeLeft(BuffGroup::LandMine); }
  int getSoilderBuffTimeStatus() const { return timeLeft(BuffGroup::Soldier); }
  int getTowerBuffTimeStatus() const { return timeLeft(BuffGroup::Tower); }
  int getHeroBuffTimeStatus() const { return timeLeft(BuffGroup::Hero); }
  int getBaseBuffTimeStatus() const { return timeLeft(BuffGroup::Base); }
  int getBuffTimesStatus(const std::string& group) const;  // "towerBuff", …

  // An item has been used: the time of its group starts, or is extended.
  void userBuffInfo(const std::string& group, const std::string& item);

#define FACTOR(Name, group, key) \
  float get##Name() const { return factor(BuffGroup::group, Name##_); }
  BUFF_FACTORS(FACTOR)
#undef FACTOR

 private:
  int timeLeft(BuffGroup group) const;
  float factor(BuffGroup group, float value) const;

  std::array<int, 5> ends_{};  // server seconds, by group
#define FACTOR(Name, group, key) float Name##_ = 0;
  BUFF_FACTORS(FACTOR)
#undef FACTOR
};
