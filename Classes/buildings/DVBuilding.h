// One building of a base: its level, its job, its life, its place on the grid and its part in a battle, a
// source each. The building system makes it from the category table; the kinds override the virtual hooks.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/buildings/DVBaseUnit.h"
#include "Classes/buildings/DVBuildingModel.h"
#include "Classes/buildings/JobClock.h"
#include "Classes/core/DvGM.h"

class ActionDataObject;
class BattleBaseBuilding;
class BattleBaseElement;
class DVLabel;

// The numbers are the server's.
enum tBuildingState : int {
  kNoPastState = -2,  // no interrupted job waits
  kStatePlacing = -1,
  kStateIdle = 0,
  kStateConstruction = 1,
  kStateUpgrade = 2,  // of an obstacle: being removed
  kStateRepair = 3,
  kStateLookByLife = 4,
  kStateLookOfLevel = 5,
};
enum tBuildingUIState : int { kLookNone = -1, kLookNormal, kLookDamaged, kLookDestroyed, kLookNextLevel };

enum BuildingTag {
  kTagNewBuilding = 1996,  // on the map layer: the one being placed
  kTagPlaceButtons = 1997,
  kTagConstructionAnim = 1998,
  kTagStorageFill = 100,
  kTagAllianceIcon = 1112,
  kTagGuideArrow = 9980,
  kTagAimMarker = 9999999,
};

// Tells every building to show its name, as while the map is dragged, or to hide it again.
void showAllBuildingNames(bool shown);
void playPlacingSound();

class DVBuilding : public DVBuildingModel, public DVBaseUnit {
 public:
  // Makes a building of its category's class, without a level yet; null for a kind that is unknown.
  static DVBuilding* create(int state, const std::string& category, const std::string& name, int bid);
  DVBuilding();
  ~DVBuilding() override;
  virtual bool initFromServer(int state, const std::string& category, const std::string& name, int bid);
  // Reads what only its kind has in the server's record; level, life, state and place are set by then.
  virtual void readRecord(const Json::Value& record) {}
  DVBuilding* asBuilding() override { return this; }

  // --- Hooks of the kinds
  virtual void firstWork() {}
  virtual void startWork() {}
  virtual void pauseWork() {}
  virtual void showBuildingTip() {}
  virtual void hiddenBuildingTip() {}
  virtual void setIsShowDefScope(bool shown) {}  // the range of a tower or a bastion
  virtual void tick(int battleTime) {}

  // --- Identity and level (DVBuilding.cpp)
  static int getMaxBid();
  static void reserveBid(int bid);     // no new building gets this one or a lower one
  int getBid() const { return bid_; }  // -1 while it is being placed
  void setBid(int bid);
  virtual int getLevel() const { return level_; }
  virtual void setLevel(int level);
  PROPERTY(int, BuildXp, 0)  // granted when the job that leads to this level ends

  // --- Looks
  int getuiStatus() const { return uiStatus_; }
  virtual void setuiStatus(int look);
  int buildUIStatus() const;  // the look that its life asks for
  void uiStatusByLife() { setuiStatus(buildUIStatus()); }
  void showLevelState(int level);
  void showDamaged();
  void showDestroyed();

  // --- Life. The getters add the bonuses of the owner's commanders and base.
  void setLife(int life);
  int getLife() const;
  int getlifeMaxCf() const;
  int withCommanders(int life) const;  // what those of its owner make of a life in the table
  int getLifeMax() const;
  void setLifeMax(int life) { lifeMax_ = life; }
  void setlifeMaxCfg();
  int rawLife() const { return life_; }
  int rawLifeMax() const { return lifeMax_; }  // of the level table
  PROPERTY(int, MaxLiftCfg, 0)                 // the maximum in effect

  // --- Jobs (DVBuilding_jobs.cpp), in seconds of the server's clock
  int getStatus() const { return status_; }
  virtual void setStatus(int state);
  bool isBeingBuilt() const { return status_ == kStateConstruction || status_ == kStateUpgrade; }
  bool hasInterruptedJob() const { return PastStatus_ == kStateConstruction || PastStatus_ == kStateUpgrade; }
  PROPERTY(int, Start, 0)
  PROPERTY(int, St, 0)  // the end
  PROPERTY(int, PastTime, 0)
  PROPERTY(int, PastStatus, kNoPastState)
  void startBuildByStatus(int state);
  void postBuild();  // the placed building becomes a construction job
  JobClock jobClock(bool countsPastTime) const;
  int upgradeTime() const;
  int surplusTime() const;
  float upgradePercent() const;          // 0 to 1
  void showJobProgress(JobClock clock);  // bar, count-down and the look of an upgrade
  void checkBuildState();
  void startRepair();
  void stopRepair();
  void repairSchedule();
  void repairFinish();

  // --- On the map (DVBuilding_map.cpp)
  PROPERTY(bool, IsBlockRemoved, false)  // the footprint is off the grid for a move
  void addBlock();
  void removeBlock();
  void removeOldBlock();
  void moving(Point point) override;
  void resetPosition();   // keeps its place and tells the server, or goes back if it collides
  void resetPosition2();  // goes back; while a new building is being placed, that one is checked instead
  tBuildDirection getBuildDirectionWithNewBuilding(Point cell) const;
  Point findNextBuildPosition() const;
  bool isTouchBuilding(const Touch* touch) const;
  void showBuildingName();
  void showBuildingNameTips(bool shown);

  // --- Effects (DVBuilding_effects.cpp)
  void runClickAction();   // selected: a bounce, then it pulses
  void stopClickAction();  // no longer selected
  PROPERTY(bool, IsShowSelect, false)
  void beenSelectedEffect();  // a unit has chosen it as its target
  void callBackToCancleSelect();
  void playConstructionAnim();
  void removeConstructionAnim() { remove(kTagConstructionAnim); }
  void startAnimation();
  void stopAnimation();
  void buildingBoom();
  void sceneShake();
  void buildingShake();
  void FragmentBoomWithAddX(int dx, int dy);
  void ResourcesBoomWithAddX(int type, int dx, int dy);            // 1 metal, 2 oil
  void resourcesBeAttackedAnim(int mode, int ra, int rb, int rc);  // mode 0: a producer
  void resourcesBeAttackedAnimSwitch() { lootGateOpen_ = true; }

  // --- In battle (DVBuilding_battle.cpp), in milliseconds of the battle
  virtual void enterBattlefield();  // makes the statistics, unless the category has kOwnStats
  // Answers -1 when it was destroyed before, 0 at half its life or more, 1 below, 2 when this hit destroys
  // it.
  virtual int beAttacked(BattleBaseElement* attacker, float factor);
  void checkIsDieWhenReplay(int battleTime);
  BattleBaseBuilding* getbattleBase() const { return battleBase_; }
  void setbattleBase(BattleBaseBuilding* statistics);
  std::vector<RefPtr<ActionDataObject>>& getActionMgrArr() { return events_; }  // not yet sent or replayed
  const std::vector<WeakPtr<Object>>& getsoldierList() const { return listeners_; }
  void addLisener(Object* listener);
  void removeLisener(Object* listener);

 private:
  void showCollision(bool collides) override;
  std::string lookOf(int level, int lowest, const char* suffix) const;  // "" when there is none
  void showLook(int level, int lowest, const char* suffix);
  int boostedLifeMax() const;
  void showLifeBar(float percent);
  void lift();
  void returnToStart();
  void namesWanted(const std::string& wanted) { showBuildingNameTips(wanted == "1"); }
  void isbuildingShake() { shakeGateOpen_ = true; }
  void showJobInBattle();
  int takeHit(BattleBaseElement* attacker, float factor);
  void collapse();
  void recordEvent(int kind);
  void countLifeDownTo(int life);

  int bid_ = -1, level_ = 1, status_ = kStateIdle, uiStatus_ = kLookNone;
  int life_ = 0, lifeMax_ = 0;
  bool shakeGateOpen_ = true, lootGateOpen_ = true;
  RefPtr<Node> namePlate_;
  RefPtr<DVLabel> nameLabel_;
  RefPtr<BattleBaseBuilding> battleBase_;
  std::vector<RefPtr<ActionDataObject>> events_;
  std::vector<WeakPtr<Object>> listeners_;
};
