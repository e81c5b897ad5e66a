// The builders of one base: hands a job to the first who is free, finds the one who has a job, and takes an
// upgrade from the panel's button through its checks and offers to its start. Its body owns it.
#pragma once

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuilding;
class DVObstacle;
class DVWorker;
class HeroModel;

class DVWorkerSystem : public Object {
 public:
  static DVWorkerSystem* create(Node* layer);  // for the base shown, with as many builders as its account has
  DVWorkerSystem();
  ~DVWorkerSystem() override;
  bool initWithLayer(Node* layer);

  PROPERTY(bool, BelongPlayer, false)
  Node* getLayer() const { return layer_; }
  const std::vector<RefPtr<DVWorker>>& getWorkerArray() const { return workers_; }
  int workerCount() const;
  int freeWorkerCount() const;
  void setWorkerCount(int count);
  void showWorkersTip();
  void sendWorkersToJobs();  // after buildings were moved

  // --- Handing out: false when nobody is free
  bool entrustCreateBuilding(DVBuilding* building);
  bool recoverCreateBuilding(DVBuilding* building);  // this one a busy builder takes as well
  bool recycleObstacleWithBuilding(DVObstacle* obstacle);
  bool upgradeHero(HeroModel* hero);
  bool recoverUpgradeHero(HeroModel* hero);

  // --- Running jobs: false when nobody has that job
  bool stopWorkerByBuilding(DVBuilding* building);
  bool speedBuild(DVBuilding* building, int seconds);
  bool completeUpgradeHero(HeroModel* hero);
  bool stopUpgradeHero(HeroModel* hero);
  int costGoldWithFinishBuilding() const;
  int workerFinishByownGold(int gold);  // the price; the job ends when `gold` covers it

  // --- The upgrade request (DVWorkerSystem_upgrade.cpp)
  void upLevel(DVBuilding* building);
  bool checkBasementLv(DVBuilding* building) const;
  void upgradeResIsGreaterThanOwnRes(DVBuilding* building);
  void startLevelUp(DVBuilding* building);  // gold makes up for the missing resource
  void closeUPGradeDialog(DVBuilding* building);
  // Offers to finish with gold the job that ends first, for the building or hero that waits. 0: no offer.
  int checkAndSpeedUpWorkerwith(DVBuilding* building, HeroModel* hero);

 private:
  template <class Job>
  bool handOut(void (DVWorker::*take)(Job*), Job* job);
  DVWorker* firstWorker(bool working) const;
  DVWorker* soonestFree() const;

  std::vector<RefPtr<DVWorker>> workers_;
  WeakPtr<Node> layer_;
};
