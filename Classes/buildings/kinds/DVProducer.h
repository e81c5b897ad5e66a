// Makes the resource that it is named after and holds it, up to a cap, until it is collected.
#pragma once

#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/kinds/Production.h"

class DVProducer : public DVBuilding {
 public:
  void readRecord(const Json::Value& record) override;
  void activateState(const std::string& look) override;
  void setStatus(int state) override;
  void setLevel(int level) override;
  void firstWork() override { reStartProduct(); }
  void startWork() override;
  void pauseWork() override;

  PROPERTY(bool, isFull, false)
  PROPERTY(bool, isSpeed, false)
  PROPERTY(int, Lt, 0)  // see Output::origin
  PROPERTY(int, At, 0)  // these four are only kept
  PROPERTY(int, Po, 0)
  PROPERTY(int, Sl, 0)
  PROPERTY(int, Ss, 0)
  PROPERTY(int, Se, 0)
  PROPERTY(int, Sx, 0)    // the factor of a speed-up
  PROPERTY(float, ps, 0)  // made in a second, at its level
  PROPERTY(int, mp, 0)    // the cap

  bool isSpeed() const { return Se_ > Sx_; }
  float ps() const { return isSpeed() ? ps_ * Sx_ : ps_; }
  void speedUpBySs(int ss, int se, int sx);
  int oneHourProduce() const;
  int producerResAmount() const;
  bool isCollectable() const;

  void startProduct();
  void stopProduct();
  void reStartProduct();
  void chreakIsFull();
  // Answers a CollectResult. With `collectAll` the report is left in DvGM's CollectAllData instead of being
  // sent.
  int collect(bool collectAll);

 private:
  Output output() const { return {Lt_, ps(), mp_}; }
  void placeAnimation();
  void freeBubbles();
  void showCollected(const Collection& taken, bool lucky);
  void goOnAfter(const Collection& taken);
};
