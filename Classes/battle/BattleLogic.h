// The battle in progress: what the attacker may still drop, what he has dropped, whether it is decided, and
// its uploads. The battle HUD makes and owns it.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/battle/BattleMode.h"
#include "Classes/battle/BattlePay.h"
#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/battle/DropTally.h"
#include "engine/scene/Node.h"

class BaseBody;
class DVMagic;
class Soldier;

class BattleLogic : public Object {
 public:
  // `attacker` is the own body, `beAttack` the shown one, and `targetId` the game id of its owner.
  static BattleLogic* creatWithAttack(BaseBody* attacker, BaseBody* beAttack, int targetId, int battleId,
                                      int attackLevel);
  static BattleLogic* share();    // logs when there is none
  static BattleLogic* running();  // logs nothing: for code that also runs outside a battle
  BattleLogic();
  ~BattleLogic() override;

  BaseBody* getattacker() const;
  void setattacker(BaseBody* body);
  BaseBody* getbeAttack() const;
  void setbeAttack(BaseBody* body);
  PROPERTY(int, ownSoldierCount, 0)  // drops that can be made in all
  PROPERTY(int, targetId, 0)
  PROPERTY(int, battleId, 0)
  PROPERTY(int, attackLevel, 0)      // 0: a player's base
  PROPERTY(int, BattleStartTime, 0)  // server seconds; the HUD's clock moves it on while the game is away
  BattleMode getMode() const { return mode_; }
  BattleRecordMgr* getRecord() const { return record_; }

  // --- Drops
  const std::vector<std::string>& getDeployableKeys() const { return keys_; }  // in the order of the unit bar
  std::string getSoldierNameByIndex(int index) const;
  void throwSoldierByUnitPos(Point point, const std::string& kind, bool isAllianceTroop);
  void summonSoldiertToUnitPos(Point point, const std::string& kind, Soldier* summoner);
  // Takes the next strike of the kind, counts it and starts it; null when none is left.
  DVMagic* castMissile(Point point, const std::string& kind);
  void addMissile(const std::string& kind);
  const DropTally& getSoldiersTotal() const { return soldiersTotal_; }
  void dieSoldierAddPosition(float x, float y);

  // --- How it stands
  bool isFinishBattle() const;
  bool isAllSolidersIn() const { return deployedCount_ == ownSoldierCount_; }
  bool isbasebuildingdowns() const { return record_->headquartersDown; }
  int cupNum() const;  // stars
  int robRa() const { return record_->loot().ra; }
  int robRb() const { return record_->loot().rb; }
  int robRc() const { return record_->loot().rc; }

  // --- What it would bring if it ended now (BattleLogic_gains.cpp)
  const BattlePay& getPay() const { return pay_; }
  Resources lootLeft() const;  // what can still be taken
  Resources getMaxLoot() const { return record_->loot() + lootLeft(); }
  int getCredit() const;
  int warPoints() const;  // without the boost
  int warPointsOfDefender() const;
  int rankingPoints() const;
  // The same for any result against the player who is shown, also before the battle.
  static int warPointsFor(float result);
  static int rankingPointsFor(float result);

  // --- Uploads
  void logicIsMissTime(bool force);  // uploads when it is time to
  void endBattleByExit(bool exit);
  void endAttackRankintBattle();
  void endArenaRankingBattle();

 private:
  void setAttackAndBeAttack(BaseBody* attacker, BaseBody* beAttack, int targetId, int battleId,
                            int attackLevel);
  RefPtr<Soldier> takePrepared(const std::string& kind);
  void throwAllianceTroop();
  void throwReinforcement(Soldier* ship, Point point);
  void throwHero(Soldier* hero, Point point);
  void throwHeroToMap(Node* hero);
  void throwTroop(Soldier* troop, const std::string& kind);
  void sendIntoField(Soldier* unit);

  Json::Value packUpload();
  Json::Value packDrops() const;
  Json::Value addBattleLogic();
  Json::Value attackWildLogic() const;
  Json::Value addArenaRankingBattle() const;
  Json::Value addAttackRankingBattle() const;
  Json::Value packAgainstPlayer() const;
  Json::Value packMergeRes() const;
  Json::Value packMergeResa() const;
  Json::Value logData() const;
  Json::Value logRes() const;
  Json::Value withOutcome(Json::Value params) const;
  int takeExperience();
  float result() const;
  bool warPointsAtStake() const;
  void cleanData();

  WeakPtr<BaseBody> attacker_, beAttack_;
  RefPtr<BattleRecordMgr> record_;
  BattleMode mode_ = BattleMode::Player;
  BattlePay pay_;
  std::vector<std::string> keys_;
  int deployedCount_ = 0;
  DropTally soldiersTotal_;

  // What has happened since the last upload.
  DropTally soldiersDelta_, missilesDelta_;
  Json::Value tomb_{Json::arrayValue};
  bool allianceTroopsIn_ = false, firstUpload_ = true;
  // What the last upload has told, and when it went out.
  Resources storageLootSent_, bastionLootSent_;
  int xpSent_ = 0, lastUploadTime_ = 0;
};
