// The units of the running battle, dead ones too, in the order of their entry: it numbers and ticks them,
// answers questions about them, and writes and reads their part of the replay record.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class DVBaseUnit;
class Soldier;
namespace engine {
class Sprite;
}

class Soldiers {
 public:
  using Found = std::vector<Soldier*>;  // the registry keeps them until `disposeAll`

  static void addSoldier(Soldier* unit);  // once it is placed
  static void tick(int battleTime);
  static void checkIsDieWhenReplay(int battleTime);
  static void disposeAll();

  // --- Living units
  static Found inField();  // the attackers on the base that is shown, as they are now
  static Found getAllUnDieSoldiersByOwner(bool attackers);
  static Found getAllEnemySoldiers();                                       // the defenders in sight
  static Found searchAllEnemyInScale(const Soldier* target, float radius);  // the target and its companions
  static Found searchEnemyInScale(const Soldier* unit, float radius);       // its enemies on the ground
  static DVBaseUnit* findTarget(const Soldier* unit, int targetType, bool attacker, bool healer, int range);

  // --- New plans for others
  static bool hasFavBuild(const Soldier* unit);
  static bool isFreeSoldier(const Soldier* unit);
  static void callHelp(const Soldier* unit);
  static void noticeSameTargetSoldiersReFindTarget(const Soldier* unit);

  // --- The defender's reinforcements
  static void setAllianceHide();  // the bastion has fallen: who is still inside stays there
  static void addAllianceDieSoldier(Soldier* unit);
  static void getAllianceDieSoldierJson(Json::Value& record);  // "fbastion": the fallen since the last call

  // --- The replay record (Soldiers_record.cpp): "s" and "a". Each writer adds what is new since its last
  // call.
  static void setThrowAllianceInfo(int battleTime, int endTime, Point point);
  static void getSoldierJson(Json::Value& replay);
  static void getThrowAllianceJson(Json::Value& replay);
  static void initReplayData(const Json::Value& replay);
  static void initThrowAllianceData(const Json::Value& replay);

 private:
  struct State {
    std::vector<RefPtr<Soldier>> registry;
    std::vector<RefPtr<Soldier>> waiting;  // units of a replay that have not entered yet
    std::vector<RefPtr<Soldier>> fallenReinforcements;
    int nextSoldierID = 1;
    int bastionRadius = -1;
    int throwTime = -1, throwEndTime = -1;  // of the allies' ship
    Point throwPoint;
    WeakPtr<Sprite> dropShip;  // in a replay only
  };

  static State& state();
  template <class Test>
  static Found living(Test test);
  static float noticeRadius(const Soldier* unit, bool attacker, int range);
  static void enterWaiting(int battleTime);
  static void showDropShip(int battleTime);
};
