// A missile strike: a unit that never walks. It falls on a point of the map and shells it, heals or drives on
// the own units there, cracks the walls or stuns the defence. BattleLogic::castMissile starts one.
#pragma once

#include <string>
#include <vector>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/battle/ActionDataObject.h"

class MissileModel;
struct StrikeKind;

class DVMagic : public Soldier {
 public:
  static DVMagic* creatMagic(const std::string& kind);  // null for what is no strike
  DVMagic();
  ~DVMagic() override;

  int getMagicType() const;           // 1 to 5
  int getAmiNum() const;              // frames of its landing
  int getAmiReNum() const;            // frames of its field
  PROPERTY(bool, IsReplayDone, true)  // true while the recorded cast is still to be run

  void startMagicByType(const std::string& kind, Point point, bool replay);
  void startMagic1Replay(Point point, const ActionDataObject::StrikePoints& shells);
  void replayCast(const ActionDataObject& cast);
  void addBlood();  // one pulse
  void stopAdd();
  void hiddenReSprite();  // a replayed strike's time is up

 private:
  const StrikeKind& kindNow() const;  // the kind it was started as; before that, the kind it was made as
  bool begin(const std::string& kind, Point point, bool replay);
  void recordCast(const ActionDataObject::StrikePoints& points, int end);
  std::vector<DVBuilding*> buildingsNear(Point point) const;
  std::vector<Soldier*> defendersNear(Point point) const;
  float radius() const;

  void showMarker(float scale, Callback<> then);
  void scatterShells();
  void dropShells(const ActionDataObject::StrikePoints& points);
  void shellHits(Node* shell);

  void fall();
  void land();
  void spread();
  Sprite* addField(const char* picture) const;
  void showLight(float seconds) const;
  void stunDefence();
  void crackWalls();
  void removeNodeT2block3();
  void letGo();

  const StrikeKind* strike_ = nullptr;
  RefPtr<MissileModel> model_;
  Point target_;
  bool replay_ = false;
  WeakPtr<Node> map_;
  WeakPtr<Sprite> area_;
  // What the strike has stunned or cracked, until it lets go.
  std::vector<WeakPtr<DVBuilding>> heldBuildings_;
  std::vector<WeakPtr<Soldier>> heldUnits_;
};
