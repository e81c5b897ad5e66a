// What drives a map: one body for each base shown. It owns the models of that base. Never in a scene itself:
// its map layer is, and the scene's background hands it the touches. DvGM holds the bodies.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Node.h"

class DVBatchOrnament;
class DVBuffInfo;
class DVBuilding;
class DVBuildingAtt;
class DVBuildingSystem;
class DVWorkerSystem;
class ItemConfig;
class MainUICtrl;
class MapLayer;
class PlayerNetAccount;
class Soldier;
class SoldierConfig;

using Units = std::vector<RefPtr<Soldier>>;  // strikes are units too
using UnitsByKind = OrderedMap<Units>;

struct RenamedData {
  int c = 0;     // how often the player has changed his name
  int gold = 0;  // what the next time costs
};

class BaseBody : public Layer {
 public:
  BaseBody();
  ~BaseBody() override;
  bool init() override;  // puts the map on the scene's background, which has to be there

  // --- Models: null for what this kind of base does not have
  PlayerNetAccount* getAccount() const { return account_; }
  ItemConfig* getItemConfig() const { return itemConfig_; }
  SoldierConfig* getSoldierConfig() const { return soldierConfig_; }
  DVBuffInfo* getBuffInfo() const { return buffInfo_; }
  DVBuildingAtt* getBuildingAtt() const { return buildingAtt_; }
  DVBuildingSystem* getBuildingSystem() const { return buildingSystem_; }
  DVWorkerSystem* getWorkers() const { return workers_; }
  DVBatchOrnament* getBatchOrnament() const { return batchOrnament_; }  // the range rings
  void setBatchOrnament(DVBatchOrnament* rings);
  MapLayer* getMapLayer() const { return mapLayer_; }
  void setMapLayer(MapLayer* map);
  DVBuilding* building(const std::string& category, const std::string& name) const;  // the first of its kind

  // --- From the log-in
  const Json::Value& getGchJsonValue() const { return checkpoints_; }  // the campaign's progress
  const Json::Value& getGch() const { return gch_; }                   // {} while there is none
  const Json::Value& getGlog() const { return glog_; }
  PROPERTY(RenamedData, RenamedData, RenamedData())
  PROPERTY(int, LastAllianceTime, 0)  // of the last call for alliance troops
  PROPERTY(int, BoxNum, 0)

  // The alliance troops that are stationed here: kind -> level -> count.
  const Json::Value& getAllienceSoldier() const { return allianceTroops_; }
  Json::Value getAllianceSoldierJson() const { return allianceTroops_; }
  void setAllienceSoldier(const Json::Value& troops);

  // --- Armies. Whoever lets units die in a loop over a list walks a copy of it.
  Units& getinWorldSoldier() { return inWorldSoldier_; }  // the attackers on this base's ground
  void setinWorldSoldier(Units units);
  // The units that wait to be dropped; only the own base has them.
  UnitsByKind& gethaveSoldiers() { return haveSoldiers_; }
  void sethaveSoldiers(UnitsByKind units);
  Units& getallenceSoldiers() { return allenceSoldiers_; }
  void setallenceSoldiers(Units units);
  UnitsByKind& getmissileSoldiers() { return missileSoldiers_; }
  void setmissileSoldiers(UnitsByKind strikes);
  UnitsByKind& getheroSoldiers() { return heroSoldiers_; }
  void setheroSoldiers(UnitsByKind heroes);
  void clearChosenSoldiers();  // empties these four lists

  // Whichever body is asked: the attacker's army goes to the own one, the defenders to the enemy's map.
  void initallenceSoldier();
  void initSoldiers();
  void initEnemyAllianceSoldier();
  Units creatSoldierWithNameAndNum(const std::string& kind, int count);

  void initlizeNpc();  // the walkers of the base that is shown
  // A factor on the loot: less, the further the attacker's headquarters are above the defender's.
  float getLowLevelProtectPercent() const;
  static void drawHome();  // ends the outline of the buildings' zones
  // Called before the player leaves this base for another.
  virtual void releasePlayerCacheWhenAttack();

 protected:
  static constexpr float kDragDistance = 35;  // in the window: a finger that has moved less still taps
  static constexpr int kHudZ = 20;

  void makeAccount(bool own);
  static void addToScene(Node* node, int z, int tag = -1);
  static void takeAllianceBuff(const Json::Value& alliance);
  static void forgetWalkers();
  static bool tutorialAllowsTouch();

  WeakPtr<MainUICtrl> mainUI_;
  RefPtr<DVBuildingAtt> buildingAtt_;
  RefPtr<DVBuffInfo> buffInfo_;
  RefPtr<PlayerNetAccount> account_;
  RefPtr<ItemConfig> itemConfig_;
  RefPtr<SoldierConfig> soldierConfig_;
  RefPtr<DVWorkerSystem> workers_;
  RefPtr<DVBatchOrnament> batchOrnament_;
  RefPtr<DVBuildingSystem> buildingSystem_;
  RefPtr<MapLayer> mapLayer_;
  Json::Value gch_, checkpoints_, glog_, allianceTroops_;

 private:
  Units inWorldSoldier_, allenceSoldiers_;
  UnitsByKind haveSoldiers_, missileSoldiers_, heroSoldiers_;
};
