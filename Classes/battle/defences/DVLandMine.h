// A hidden mine. Three kinds blow up under ground units, two launch a missile at flyers; one that went off is
// spent until its owner pays for a new one.
#pragma once

#include <optional>

#include "Classes/buildings/DVBuilding.h"

class Soldier;
namespace engine {
class Sprite;
}

class DVLandMine : public DVBuilding {
 public:
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void readRecord(const Json::Value& record) override;
  void setLevel(int level) override;

  PROPERTY(float, BoomBr, 0)  // blast radius
  PROPERTY(float, BoomSr, 0)  // trigger radius
  PROPERTY(bool, IsUsed, false)
  bool getIsAir() const { return isAir_; }
  bool hitsSeveral() const;
  int getDamage() const;  // with its owner's buff

  int getRebuildNeedRes() const { return IsUsed_ ? rebuildPrice_ : 0; }  // ra
  void rebuildLandmine();                                                // the caller pays and reports
  void resetUsedStatus();

  void enterBattlefield() override;
  void tick(int battleTime) override;

  struct Kind;

 private:
  std::string pitPicture() const { return "buildings/landmine/" + getName() + "_pit.png"; }
  Soldier* findIntruder() const;
  void blowUp();
  void launchAt(Soldier* flyer);
  void airLandMineCallback(Sprite* missile, Soldier* flyer);
  void explode(Sprite* sprite);
  void blockRemove();

  const Kind* kind_ = nullptr;
  float damage_ = 0;
  bool isAir_ = false;
  int rebuildPrice_ = 0;
  std::optional<int> lastTest_;
};
