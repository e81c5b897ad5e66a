// The training centre: raises one kind of troop or missile by a level at a time.
#pragma once

#include "Classes/buildings/kinds/DVWorkshop.h"

// The job of a training centre, in seconds of the server's clock.
class TrainNode : public Object {
 public:
  CREATE(TrainNode)
  virtual bool init() { return true; }
  PROPERTY(int, StartTime, 0)  // while it rests: minus the seconds done
  PROPERTY(int, EndTime, 0)
  PROPERTY(int, Hour, 0)  // the duration
  PROPERTY(std::string, Name, "")
  PROPERTY(std::string, Category, "")  // "soilders" or "missile"
  PROPERTY(bool, IsTraining, false)    // there is a job
};

class DVTechCenter : public DVWorkshop {
 public:
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void readRecord(const Json::Value& record) override;
  void activateState(const std::string& look) override;
  void setStatus(int state) override;
  void setLevel(int level) override;
  void startWork() override;
  void pauseWork() override;
  void showBuildingTip() override;

  bool getIsTraining() const { return training_; }  // the job is running
  void setIsTraining(bool training);
  TrainNode* getTrainNode() const { return job_; }
  void setTrainNode(TrainNode* job) { job_ = job; }

  void putTrainSoldierWithInfo(const std::string& category, const std::string& name, int seconds);
  void includeUwWithData(const Json::Value& running);
  void cancelTrain();
  void comepleteTrain();
  bool isHasSoldierCanTrain() const;

  void startTrainTimer();
  void stopTrainTimer();
  void training();

 private:
  void holdJob(const std::string& category, const std::string& name, int start, int seconds);
  void setStartTime(int start);
  void showJob();

  RefPtr<TrainNode> job_ = TrainNode::create();
  bool training_ = false;
};
