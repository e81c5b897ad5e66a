// The buildings of one base: made from the reply, looked up, given jobs, placed, and led through a battle, a
// source each. Its body owns it.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

class DVBox;
class DVObstacle;
class DVProducer;
class HeroModel;

// How many buildings of one kind there are, and how many there may be.
class DVBuildingInfo : public Object {
 public:
  CREATE(DVBuildingInfo)
  bool init() { return true; }
  PROPERTY(int, C, 0)  // built
  PROPERTY(int, M, 0)  // allowed by the headquarters
  PROPERTY(int, E, 0)  // allowed on top by the VIP level
  bool hasRoom() const { return C_ < M_ + E_; }
};

class DVBuildingSystem : public Object {
 public:
  using Buildings = List<RefPtr<DVBuilding>>;   // a loop over a copy may add and remove buildings
  static constexpr float kScreenMiddle = -100;  // as both coordinates of a new building's cell

  CREATE(DVBuildingSystem)
  bool init(bool belongPlayer = false);

  PROPERTY(bool, BelongPlayer, false)
  PROPERTY(int, BasementLevel, 0)
  PROPERTY(int, ABasementLevel, 0)  // of the alliance's headquarters

  // --- Loading (DVBuildingSystem.cpp). The body must be the one shown, with its map and its builders.
  void initBuildings(const Json::Value& buildings);
  // Adds the building that a record describes; null, and nothing added, when it describes none.
  DVBuilding* bindWithData(const Json::Value& record, const std::string& category, const std::string& name,
                           const std::string& bid);
  DVBuilding* regBuildWithStates(int state, const std::string& category, const std::string& name, int bid,
                                 int level);
  void addBuilding(DVBuilding* building);  // to every list in which it belongs
  void removeBuilding(DVBuilding* building);
  void removeObstacle(DVBuilding* obstacle);                         // off the lists and the map; no request
  std::vector<int>& getAutoMoveBuilds() { return autoMoveBuilds_; }  // bids that the grid found misplaced

  // --- Looking up
  Buildings getAllBuildings() const { return all_; }
  Buildings getFlyTargetBuilding() const { return flyTargets_; }
  const std::map<int, RefPtr<DVBuilding>>& getBuildingsDic() const { return walls_; }  // by bid
  DVBuilding* getBuildingByBid(int bid) const;
  virtual DVBuilding* getBuildingByInfo(const std::string& category, const std::string& name) const;
  virtual std::vector<DVBuilding*> getBuildArrayByCategory(const std::string& category,
                                                           const std::string& name = "") const;
  template <class Kind>
  std::vector<Kind*> allOf() const {
    std::vector<Kind*> found;
    for (DVBuilding* building : all_)
      if (auto* kind = dynamic_cast<Kind*>(building)) found.push_back(kind);
    return found;
  }
  DVBuildingInfo* getBuildingInfoWithCatogoryName(const std::string& kindKey);
  void countKind(const DVBuilding* building, int change);

  // --- What follows from the buildings (DVBuildingSystem_account.cpp)
  void calculateSpecialParamWithCatogory(const std::string& category, const std::string& name = "");
  void maxBarrackLevel();
  int allProSoldiersPopulation() const;
  void addSoldier(const std::string& type);
  void showAllianceIcon();
  bool collectProduce(DVProducer* producer);  // false: nothing of it finds room
  void collectBox(DVBox* box);

  // --- Jobs (DVBuildingSystem_jobs.cpp): each sends its request; BuilderJob has taken the price
  void startUpgradeWithBuilding(DVBuilding* building, bool ifFillRes, bool useGold);
  void speedUpBuildByBuilding(DVBuilding* building, int seconds = -1, bool useGold = true,
                              const std::string& speedCategory = "completeSpeedUp",
                              const std::string& speedName = "b");  // -1: all that is left
  void succeedBuildForBuilding(DVBuilding* building);
  void stopUpgradeBuilding(DVBuilding* building);
  bool mayRemove(const DVObstacle* obstacle) const;  // tells the player why not
  void recycleObstacle(DVObstacle* obstacle);
  void startHeroUpgrade(HeroModel* hero, bool useSoul, bool ifFillRes);  // from the first question on
  void trainHero(HeroModel* hero);
  void completeHeroUpgrade(HeroModel* hero);
  void stopHeroUpgrade(HeroModel* hero);
  void initHeros();
  void rebuildAllLandmine();
  int getRebuildAllLandmineNeedRes() const;

  // --- Placing (DVBuildingSystem_placing.cpp)
  void createNewBuilding(const std::string& category, const std::string& name, float x = kScreenMiddle,
                         float y = kScreenMiddle);
  DVBuilding* buildingBeingPlaced() const;
  void ok(Node* sender = nullptr);
  void cancel(Node* sender = nullptr);
  void abandonPlacement();
  // Tells the player why not. A reason that no dragging or paying can change also ends the placement.
  bool mayBuild(DVBuilding* building);
  // Both are called once the building is paid. `ifFillRes`: gold made up for missing resources.
  void build(DVBuilding* building, bool ifFillRes);  // and opens its bar, or continues the row
  void finishPlacement(DVBuilding* building, bool ifFillRes, bool useGold);
  void setTId(int id) { awardId_ = id; }  // the next building placed is this prize of an event

  // --- Battle (DVBuildingSystem_battle.cpp), in milliseconds of the battle
  void enterBattlefield();
  void setmaxlife();
  void setUiStatusByLife();
  void setNeedTickBuildings();
  Buildings getAllNeedTickBuildings();
  void tick(int battleTime);
  void checkIsDieWhenReplay(int battleTime);
  void getBuildingJson(Json::Value& replay);  // adds the events since the last call to its section "b"
  void initReplayData(const Json::Value& replay);
  int calculateAllBuildingLife() const;

 private:
  void moveMisplaced();
  static void takeOffMap(DVBuilding* building);
  void continueRow(DVBuilding* last);

  Buildings all_, flyTargets_, ticking_;
  bool tickingKnown_ = false;
  std::map<int, RefPtr<DVBuilding>> byBid_, walls_;
  std::map<std::string, RefPtr<DVBuildingInfo>> kinds_;
  std::vector<int> autoMoveBuilds_;
  int awardId_ = 0;
};
