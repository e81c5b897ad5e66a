// The builders of one base: hands a job to the first who is free, finds the one who has a job, and ends one
// for gold when somebody is needed elsewhere. Its body owns it.
#pragma once

#include <optional>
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
  bool recycleObstacleWithBuilding(DVObstacle* obstacle);
  bool upgradeHero(HeroModel* hero);
  // See to it that somebody is at a running job, if need be one who is busy. False when none is running.
  bool recoverCreateBuilding(DVBuilding* building);
  bool recoverUpgradeHero(HeroModel* hero);

  // --- Running jobs: false when nobody has that job
  bool stopWorkerByBuilding(DVBuilding* building);
  bool speedBuild(DVBuilding* building, int seconds);
  bool completeUpgradeHero(HeroModel* hero);
  bool stopUpgradeHero(HeroModel* hero);
  int costGoldWithFinishBuilding() const;
  int workerFinishByownGold(int gold);  // the price; the job ends when `gold` covers it

  // --- Upgrades (DVWorkerSystem_upgrade.cpp). BuilderJob.h tells their way to the start.
  void upLevel(DVBuilding* building);  // the panel's button
  void upgradeResIsGreaterThanOwnRes(DVBuilding* building);
  void startLevelUp(DVBuilding* building);           // the rest of the price may be paid with gold
  bool mayRise(const DVBuilding* building) const;    // tells the player why not
  void raise(DVBuilding* building, bool ifFillRes);  // it is paid
  bool checkBasementLv(const DVBuilding* building) const;
  void closeUPGradeDialog(DVBuilding* building);  // after an offer that no screen opens today

  // Whether jobs may be ended for gold. In the alliance base that takes some contribution; tells the player.
  bool mayFinishJobs() const;
  // Whether gold would end the job that the player sees. Asked before he pays; tells him.
  bool runsAsShown(DVBuilding* building);

  // --- A builder for gold, by the end of the job that has the least time left
  std::optional<int> goldForABuilder() const;  // nothing while somebody is free
  bool freeABuilder();                         // takes the gold
  // Offers it for the building or hero that waits, where the player has agreed to `rest` gold already. 0: no
  // offer.
  int checkAndSpeedUpWorkerwith(DVBuilding* building, HeroModel* hero, int rest = 0);

 private:
  template <class Job>
  bool handOut(void (DVWorker::*take)(Job*), Job* job);
  DVWorker* firstWorker(bool working) const;
  DVWorker* soonestFree() const;

  std::vector<RefPtr<DVWorker>> workers_;
  WeakPtr<Node> layer_;
};
