// A builder: walks from the edge of the map to his job, keeps its timer and its bar, and ends it. The job is
// a construction or upgrade, the removal of an obstacle, or a hero's next level; its times are the target's.
#pragma once

#include <string>

#include "Classes/map/PathWalker.h"

class DVBuilding;
class DVBuildingStatusTip;
class DVHeroHall;
class DVWorkerSystem;
class HeroModel;

class DVWorker : public PathWalker {
 public:
  static DVWorker* creatWithNameAndId(const std::string& name, int id, DVWorkerSystem* system);
  DVWorker();
  ~DVWorker() override;

  PROPERTY(bool, IsWorking, false)
  PROPERTY(Point, HomeP, Point())
  DVBuilding* getBuildTarget() const { return target_; }
  HeroModel* getTargetHero() const { return hero_; }
  DVBuildingStatusTip* getStatueTip() const { return idleTip_; }
  void setIsWork(bool working);  // and tells the HUD

  void faceToHome();
  void goHome() { searchTarget(HomeP_); }
  void walkToJob();  // again, as when its building has been moved; nothing without a job

  // --- Buildings and obstacles. Those with a result are false for what is not his job.
  void constructBy(DVBuilding* building);
  void recycleBy(DVBuilding* obstacle);
  void recoverBy(DVBuilding* building);    // a job that is running already
  void takeSideJob(DVBuilding* building);  // he keeps its time, but stays where and as busy as he is
  bool speedBuild(DVBuilding* building, int seconds);  // -1: all that is left
  bool stopByBuilding(DVBuilding* building);
  void directlyFinish();
  bool hasJobOn(const DVBuilding* building) const;
  void finishByIsCancel(bool cancel);
  void finishRecycle(bool cancel);
  int residueTime() const;

  // --- Heroes (DVWorker_heroes.cpp)
  void upgradeHero(HeroModel* hero);
  void recoveryUpgradeHero(HeroModel* hero);
  void takeSideHero(HeroModel* hero);  // as a side job
  bool hasJobOn(const HeroModel* hero) const;
  bool stopUpgradeHero(HeroModel* hero);
  bool completeUpgradeHero(HeroModel* hero);
  void finishUpgradeHeroIsCancel(bool cancel);
  int upgradeemainingTime() const;

 private:
  bool initWithName(const std::string& name, int id, DVWorkerSystem* system);
  float getMoveTime(Point point) const override;
  void arrived() override;

  void goToWork();
  void leaveJob();
  void finishJobOn(DVBuilding* building, bool cancel);
  static bool advance(DVBuilding* building);
  void construct();
  void endJob(DVBuilding* building, bool cancel);
  void tendSideJobs();
  void finishSideJob(DVBuilding* building, bool cancel);
  void recycle();
  bool finishJobOn(HeroModel* hero, bool cancel);
  void tendSideHeroes();
  void upgradeHeroTime();
  DVHeroHall* heroHall() const;
  DVBuilding* workplace() const;

  bool belongPlayer_ = false;
  WeakPtr<DVBuilding> target_;
  WeakPtr<HeroModel> hero_;
  std::vector<WeakPtr<DVBuilding>> sideJobs_;
  std::vector<WeakPtr<HeroModel>> sideHeroes_;
  WeakPtr<DVWorkerSystem> system_;
  RefPtr<DVBuildingStatusTip> idleTip_;
};
