// The army of one base: troops, missiles, the two hero rosters, and the commanders with what they give to the
// others.
#pragma once

#include <json/value.h>

#include <array>
#include <string>
#include <vector>

#include "Classes/core/army/DVHeroesInfo.h"
#include "Classes/core/army/Home.h"
#include "Classes/core/army/MissileModel.h"
#include "Classes/core/army/SoldierModel.h"

class DVBuildingSystem;
class NetAccount;
namespace engine {
class Sprite;
}

// Filled in steps: initWithData brings the troops, setMissileInfo the missiles and setHeroInfo the
// rosters, whose heroes then strengthen the troop models. The army holds references to its models
// and lends out plain pointers, so a caller that keeps one longer than the army does needs a
// reference of its own. Until setHeroInfo has run both rosters are null, and a search for a hero
// finds nothing.
class SoldierConfig : public Object {
 public:
  using Troops = OrderedMap<RefPtr<SoldierModel>>;
  using Missiles = OrderedMap<RefPtr<MissileModel>>;
  using HeroList = DVHeroesInfo::HeroList;

  // The home is the base that this is the army of; without one, the base that is shown.
  explicit SoldierConfig(BaseBody* home = nullptr);
  static SoldierConfig* createWithData(const Json::Value& troops, BaseBody* home = nullptr);
  // Returns true for an empty reply as well, so the result doesn't tell whether any troops were
  // read.
  virtual bool initWithData(const Json::Value& troops);
  void setHeroInfo(const Json::Value& heroes);  // after the base's buildings exist
  // An empty reply still yields a full set of new missiles, unlike the troops, where it yields
  // none.
  void setMissileInfo(const Json::Value& missiles);

  // Each PROPERTY brings a getter and a setter and names its start value. For the own base the two
  // maximum counts already include the bought places once setHeroInfo has run, so the OpenVip
  // numbers must not be added again.
  PROPERTY(float, SoldierCritical, 0)
  PROPERTY(int, MaxNearHeroNum, 0)
  PROPERTY(int, MaxFarHeroNum, 0)
  PROPERTY(int, OpenVipNearHeroNum, 0)  // places bought
  PROPERTY(int, OpenVipFarHeroNum, 0)
  PROPERTY(int, SoulNum, 0)
  PROPERTY(int, Jifen, 0)  // hero points

  virtual int getSpaceTime() const { return spaceTime_; }  // seconds between two free transformations
  virtual int getMaxWishes() const { return maxWishes_; }
  // This is the army's own map, not a copy: a change to it is a change to the army, and removing
  // an entry drops the reference held here.
  virtual Troops& getSoilders() { return troops_; }
  virtual Missiles& getMissiles() { return missiles_; }
  // Null until setHeroInfo has created the rosters; the same goes for getFarHeroes.
  virtual DVHeroesInfo* getNearHeroes() const { return near_; }
  virtual DVHeroesInfo* getFarHeroes() const { return far_; }
  // This and the next four figures come from the hero configuration in setHeroInfo and are 0
  // before it.
  virtual int getMaxCommanderLevel() const { return maxCommanderLevel_; }
  virtual int getMaxBreakLevel() const { return maxBreakLevel_; }
  virtual int getMaxStateUpTime() const { return maxStateUpTime_; }
  virtual int getStateUpEffect() const { return stateUpEffect_; }
  virtual int getStateUpCost() const { return stateUpCost_; }
  // The deployment: {"1": {"type": "h1", "hid": id, "c": hero type}, "2": nothing, …}
  virtual const Json::Value& getCommanderConfig() const { return deployment_; }
  // Only stores the deployment. Hero statuses and bonuses don't follow by themselves: set the
  // statuses first, then call resetCommanderEffect and resetCommanderSoldierEffect.
  virtual void setCommanderConfig(const Json::Value& deployment) { deployment_ = deployment; }

  // --- Troops, by kind ("c1")
  static std::string cateNameWithCategory(const std::string& category, const std::string& name) {
    // "soilders" and "c1" give "soilders.c1", the form of the keys in a reply.
    return category + "." + name;
  }
  SoldierModel* getSoldierModelWithName(const std::string& type) const;
  std::vector<std::string> ownCateNames() const;
  int soldierProduceResTimeWithName(const std::string& type) const;
  int soldierProduceTimeWithName(const std::string& type) const;
  int soldierPopWithName(const std::string& type) const;
  void addSoilderWithName(const std::string& type, int count = 1);
  void addLevelWihtdName(const std::string& type);
  int getUnlockSoldiersCount() const;
  int getUnlockDarkSoldiersCount() const;
  int getUnlockMissileCount() const;
  // Shared by troops and missiles. A kind that the army doesn't have counts as kLocked, and kAtTop
  // wins over kTechTooLow when both would fit.
  enum Training { kLocked = 0, kCanUpgrade = 1, kTechTooLow = 2, kAtTop = 3 };
  // Takes the number from the kind's name: 3 for "c3", 104 for "c104".
  int getSoldierTrainingStatusWithSoldier(int number) const;
  void unlockSoldie(int number);
  Sprite* soldierGradeIconWithName(const std::string& type) const;
  std::string getSoldiersTypeString(const std::string& group) const;
  // The owner is given by its whole key, "soilders.c1", not by the bare kind that the other troop
  // methods take.
  void equipmentUpgradeWithInfo(const std::string& ownerKey, const std::string& slot);
  int calculateMaxParamWithNameAndType(const std::string& type, const std::string& attribute) const;
  void refreshSoldiersProperty();
  void refreshSoldiersAllProperty();

  // --- Missiles, by kind ("m1")
  MissileModel* getMissileModelWithName(const std::string& kind) const;
  std::vector<std::string> MissileOwnCateNames() const;
  int missileProduceTimeWithName(const std::string& kind) const;
  int misssileProduceResWithName(const std::string& kind) const;
  void addMissileWithName(const std::string& kind, int count);
  void addMissleLevelWihtdName(const std::string& kind);
  int getMissileStatusWithSoldier(const std::string& kind) const;

  // --- Heroes, by id and roster ("h1" near, "h2" far)
  DVHeroesInfo* roster(const std::string& name) const;
  // Searches the near roster first, so if both held the same id, the near hero would be returned.
  HeroModel* getHeroModel(const std::string& id) const;
  HeroModel* getHeroModel(const std::string& id, const std::string& roster) const;
  HeroModel* getHeroModelWithInfo(const std::string& roster, const std::string& id) const {
    // The same lookup with the arguments the other way round. Both are strings, so the compiler
    // doesn't notice when they are swapped.
    return getHeroModel(id, roster);
  }
  void insertHero(HeroModel* hero);
  void deleteHero(HeroModel* hero);
  void deleteHeroes(const HeroList& heroes);
  HeroList getHeroesSortArray(const std::string& roster) const;
  void sortHeroesInfo(const std::string& roster);
  void sortHeroesInfoWithType(const std::string& roster) { sortHeroesInfo(roster); }
  HeroModel* getRepairingHeroModel(const std::string& roster) const;
  void repairHero(HeroModel* hero, const std::string& roster);
  HeroModel* getAttackHeroModel(const std::string& roster) const;    // only when unhurt and not in a level-up
  HeroModel* getBuildingHeroModel(const std::string& roster) const;  // who stands at the hall
  void refreshHeroesProperty(const std::string& roster);
  void refreshHeroesAllProperty();
  void firstHeroWithInfo(const std::string& roster);  // a hall has just been built
  int allHeroseCount() const;
  HeroList getAllCommandModel() const;
  HeroList getBreakHeroes(const HeroModel* hero) const;  // others of the same type, as material
  bool isCanBreakHeroes(const HeroModel* hero) const { return !getBreakHeroes(hero).empty(); }

  // --- Commanders, by position from 1
  int positions() const;
  // Null when the position is empty or beyond the deployment, and also when the deployed id is no
  // longer in its roster.
  HeroModel* getCommanderModel(int position) const;
  bool isHasCommander() const;
  int getHeroPosition(const HeroModel* hero) const;       // 0 = not deployed
  // A kind outside 1 to 4 gives a default CommanderEffect, so it never reads beyond the array.
  CommanderEffect getCommanderAddEffect(int kind) const;  // 1 soldier, 2 tank, 3 plane, 4 building
  virtual CommanderEffect getCommanderEffectSoldier() const { return effects_[0]; }
  virtual CommanderEffect getCommanderEffectTank() const { return effects_[1]; }
  virtual CommanderEffect getCommanderEffectPlane() const { return effects_[2]; }
  virtual CommanderEffect getCommanderEffectBuilding() const { return effects_[3]; }
  CommanderEffect getBuildingBloodAddPoint() const { return effects_[3]; }
  // Works out what the deployed commanders give to whole groups; resetCommanderSoldierEffect deals
  // with the skills that help a single kind. A new deployment touches both.
  void resetCommanderEffect();
  void resetCommanderSoldierEffect();
  // Can only raise a bonus. When a hero leaves, resetCommanderSoldierEffect is needed, which
  // clears the bonuses first.
  void heroAddSoldierEffect(const HeroModel* hero);

 private:
  NetAccount* account() const;
  DVBuildingSystem* buildings() const;
  int techLevel() const;

  // Settled when the army is made: it stays with this base even if another one is shown later.
  const Home home_;
  Troops troops_;
  Missiles missiles_;
  RefPtr<DVHeroesInfo> near_, far_;
  // The buff is kept from the time of setHeroInfo, so that later resets can weigh it again against
  // the server's clock.
  Json::Value deployment_, allianceBuff_;
  // Indexed by group: soldier, tank, plane, building, which is the kind of getCommanderAddEffect
  // less 1. After resetCommanderEffect these are finished bonuses, not raw sums.
  std::array<CommanderEffect, 4> effects_;
  int spaceTime_ = 0, maxWishes_ = 0;
  int maxCommanderLevel_ = 0, maxBreakLevel_ = 0, maxStateUpTime_ = 0, stateUpEffect_ = 0, stateUpCost_ = 0;
};
