// A defence tower. At home it has gems, ammunition and a range ring (DVTower.cpp, _look); in battle it picks
// the nearest unit in range, turns to it and fires a TowerBullet, which does the hitting (_battle).
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>

#include "Classes/buildings/DVBuilding.h"

class BattleBaseAttackBuilding;
class DVAnimSprite;
class DVBuildingStatusTip;
class Soldier;
struct TowerKind;
namespace engine {
class Label;
class Sprite;
}  // namespace engine

class DVTower : public DVBuilding {
 public:
  enum Targets { kGround = 0, kAir = 1, kBoth = 2 };
  // Towers with ammunition have two modes. The narrow one is for the ground only, or for one unit at a time.
  enum Mode { kNarrow = 0, kWide = 2 };
  using GemLevels = std::map<std::string, int>;  // "dm", "df", "life", "r", "bj"; 0 for an empty socket

  DVTower();
  ~DVTower() override;
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void readRecord(const Json::Value& record) override;
  void setLevel(int level) override;
  void resetCommanderInfo();
  const TowerKind& kind() const { return *kind_; }

  // --- Values of the level, with the commanders' bonuses
  PROPERTY(float, dmCfg, 0)
  PROPERTY(int, lsCfg, 0)  // ms between two shots
  PROPERTY(int, rCfg, 0)
  PROPERTY(int, dfCfg, 0)
  PROPERTY(int, bjCfg, 0)  // critical hits, per cent
  PROPERTY(int, anCfg, 0)
  PROPERTY(int, brCfg, 0)  // blast radius
  PROPERTY(int, Air, kGround)
  PROPERTY(float, DamageAddpersent, 0)  // from hit to hit on one target
  PROPERTY(int, DamageAddNumMax, 0)
  PROPERTY(int, DamageNum, 0)  // hits of one wide shot
  PROPERTY(int, DamageAreaAdd, 0)
  // No table gives these yet.
  PROPERTY(int, DamageRankOne, 0)  // goes into its battle statistics
  PROPERTY(int, TargtNum, 0)
  PROPERTY(int, lockTime, 0)
  PROPERTY(int, enterLife, 0)

  // --- The same values with gems, buffs and the base's factors
  float actualDmFloat() const;
  float hitDamage() const { return actualDmFloat() + static_cast<float>(DamageAreaAdd_); }  // of a shot
  int actualDm() const;
  struct Values {
    float hit = 0;
    int defence = 0, life = 0;
  };
  Values valuesAt(int level) const;  // with all that strengthens it now
  int actualDf() const;
  int actualR() const;
  float actualBjFloat() const;
  int actualBj() const;
  int actualLife() const;
  int actualLifeMaxCfg() const;
  int getRNearly() const;  // the level's own range, whatever the mode
  int getRAdd() const;     // what the narrow mode adds
  float getDmNoDiamond() const;
  int getDfNoDiamond() const;
  int getRNoDiamond() const;
  int getLifeNoDiamond() const;

  // --- Gems: "d1-3" is socket 1 (dm, df, life, r, bj), level 3
  GemLevels getDiamondDic() const;
  void initDiamondDicWithValue(const Json::Value& levels);
  void includeDiamondByAttr(const std::string& gem);
  void removeDiamondByAttr(const std::string& gem);
  void calculateDiamondByAttr();
  float getdmP() const { return sockets_[kDamage].percent; }
  float getdfP() const { return sockets_[kDefense].percent; }
  float getlifeP() const { return sockets_[kLife].percent; }
  float getrP() const { return sockets_[kRange].percent; }
  float getbjP() const { return sockets_[kCritical].percent; }

  // --- Mode and ammunition
  int getattacktype() const { return attacktype_; }
  void changeAttackType(int mode);
  void setIsAttFly(int targets);
  PROPERTY(bool, isattackfly, false)
  PROPERTY(bool, isattacknormal, false)
  int getbulletMaxNum() const { return bulletMaxNum_; }
  int getbulletRemainNum() const { return bulletRemainNum_; }
  void setbulletRemainNum(int bullets);
  PROPERTY(int, MaxBulletNeedRb, 0)  // the price of a full refill
  int getCanBullet() const;          // what is missing, as far as the own account can pay
  int getBulletNeedRb() const;       // and its price

  // --- Look
  void activateState(const std::string& look) override;
  void setStatus(int state) override;
  void setDrawArea(bool shown) override;
  bool getIsShowDefScope() const { return rangeRing_.get(); }
  void setIsShowDefScope(bool shown) override;
  void showBuildingTip() override;
  void hiddenBuildingTip() override;

  // --- Battle
  void enterBattlefield() override;
  int beAttacked(BattleBaseElement* attacker, float factor) override;
  void tick(int battleTime) override;
  // Pauses are counted: the tower holds its fire until every one has been ended.
  void pauseGuard() { ++pauses_; }
  void resumeGuard() { --pauses_; }
  bool isGuardPaused() const { return pauses_ > 0; }
  Soldier* target() const;
  void dropTarget();
  Soldier* searchSoldier() const;

 private:
  enum Socket { kDamage, kDefense, kLife, kRange, kCritical, kSockets };
  struct Gem {
    int level = 0;
    float percent = 0;
  };

  void readLevel();
  float commandedDamage(int level) const;
  float boosted(Socket socket, float value, bool withGem = true) const;
  void mount(const std::string& gem, bool mounted);
  float bulletPrice() const;
  bool isEmpty() const;

  void resetDiamondLvIcon();
  void checkVolume();
  void resetWeaponAnimation();
  void idleStep();
  void toggleSparks();

  void guardSchedule();
  bool reaches(float distance, int range) const;
  void lockSoldier(Soldier* unit);
  void shootTo(Soldier* unit, int sector, float angle);
  void showShot(int sector);
  void dropShellCase();

  const TowerKind* kind_ = nullptr;
  std::array<Gem, kSockets> sockets_;
  int rAdd_ = 0, attacktype_ = kWide, bulletMaxNum_ = 0, bulletRemainNum_ = 0;

  WeakPtr<DVAnimSprite> weapon_;
  RefPtr<DVBuildingStatusTip> statusTip_;
  RefPtr<Sprite> levelIcon_;
  RefPtr<Label> levelLabel_;
  WeakPtr<Sprite> gemIcon_, rangeRing_, innerRing_;
  int idleSteps_ = 0;

  RefPtr<BattleBaseAttackBuilding> stats_;
  WeakPtr<Soldier> target_;
  std::optional<int> lastGuard_;     // battle time
  std::optional<int64_t> lastShot_;  // wall clock
  int pauses_ = 0, shellCases_ = 0;
};
