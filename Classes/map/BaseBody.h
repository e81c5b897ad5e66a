// What drives a map: one body for each base shown. It owns the models of that base. Never in a scene itself:
// its map layer is, and the scene's background hands it the touches. DvGM holds the bodies.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuffInfo;
class DVBuildingSystem;
class ItemConfig;
class MapLayer;
class PlayerNetAccount;
class SoldierConfig;

class BaseBody : public Layer {
 public:
  BaseBody();
  ~BaseBody() override;
  bool init() override;

  // Null for what this kind of base does not have.
  PlayerNetAccount* getAccount() const { return account_; }
  ItemConfig* getItemConfig() const { return itemConfig_; }
  SoldierConfig* getSoldierConfig() const { return soldierConfig_; }
  DVBuffInfo* getBuffInfo() const { return buffInfo_; }
  DVBuildingSystem* getBuildingSystem() const { return buildingSystem_; }
  MapLayer* getMapLayer() const { return mapLayer_; }

  // Units chosen for the next attack.
  void clearChosenSoldiers();
  // Before the player leaves this base for another.
  virtual void releasePlayerCacheWhenAttack();

 protected:
  RefPtr<DVBuffInfo> buffInfo_;
  RefPtr<PlayerNetAccount> account_;
  RefPtr<ItemConfig> itemConfig_;
  RefPtr<SoldierConfig> soldierConfig_;
  RefPtr<DVBuildingSystem> buildingSystem_;
  RefPtr<MapLayer> mapLayer_;
};
