// A battle against a neighbour of the stand-in server, led by a support::Commander.
//
//   using Towers = Battle;
//   TEST_F(Towers, ShootWhatComesNear) {
//     army({{"c1", 3}});
//     enemyBase({{"basement", "basement", 9, -2, -2}, {"tower", "t1", 5, 6, 0}});
//     attack();
//     Soldier* rifle = drop("c1", 12, 0);
//     fight(5);
//     EXPECT_LT(rifle->getlife(), rifle->getlifeBase());
//   }
#pragma once

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "tests/play/Play.h"
#include "tests/support/Commander.h"

class Battle : public Play {
 protected:
  using Outcome = support::Commander::Outcome;
  static constexpr double kStep = 1.0 / 30;  // seconds a frame

  // --- Before the attack. Without these: the rich account's army against the largest base.
  std::string enemy = "neighbour10";  // the number is the level of his headquarters
  void army(const support::Army& troops, const support::Army& allies = {});
  void enemyBase(const std::vector<support::Built>& buildings, const support::Army& defenders = {});
  void editEnemy(const Edit& change);
  int enemyId();

  // --- Each starts from home, and returns with the first frame at the enemy's
  void attack(const std::function<void()>& setMode = {});
  void attackStage(int stage);
  void watchReplay(float speed = 1);            // of the battle that was fought last
  void watchRecord(const Json::Value& replay);  // any record, on the base of the last replay

  // --- In the battle. Cells count from the middle of the grid.
  RefPtr<support::Commander> commander;
  Soldier* drop(const std::string& kind, int x, int y);  // the unit or the strike
  void fight(double seconds) { wait(seconds, kStep); }
  Outcome fightToTheEnd(const std::function<void()>& eachSecond = {});  // and uploads it
  static DVBuilding* building(const std::string& category, const std::string& name);
  static BattleRecordMgr& record() { return *BattleRecordMgr::running(); }
  void lookAt(Point point, float zoom);

 private:
  void travel(const std::function<void()>& go);

  int battleId_ = 0;
};
