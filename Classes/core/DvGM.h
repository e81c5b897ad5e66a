// The state of the game in progress: which base is shown, the bodies, the battle mode, the target of the next
// trip, logs, log-in and server settings, and flags that keep screens from acting twice. One object for the
// whole process.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class AllianceBattleBody;
class AllianceBattleBuildItem;
class AllianceBody;
class DVBuilding;
class DVFarmer;
class DVLabel;
class DVTipsSystem;
class DVUIController;
class GameBackground;
class GhostBody;
class HeroModel;
class PlayerBody;

enum tPlayerPlace {
  kPlaceNone = 0,
  kPlaceOwnBase = 1,
  kPlaceStage = 2,      // a computer-run stage
  kPlaceOtherBase = 3,  // another player's base, or a replay
  kPlaceAllianceBase = 4,
  kPlaceAllianceWar = 5,
};
// On which side of the last placed building the next one is offered.
enum tBuildDirection { kBuildRight = 1, kBuildLeft = 2, kBuildDown = 3, kBuildUp = 4, kBuildAnywhere = 5 };
enum tWallChooseDirection { kWallAlongX = 1, kWallAlongY = 2 };
using tWallFlipDirection = int;  // 1 to 4; 0 before the first flip
using TaskTips = std::map<std::string, RefPtr<Object>>;

struct SwitchTime {
  int64_t seconds = 0, microseconds = 0;
};

// What the class holds, one line a property: type, name, first value. `endTrip` gives the ones under TRIP
// their first value again; `init` does so with those under RESET too, leaves the ones under KEPT alone, and
// makes the lists anew.
#define DVGM_PROPERTIES(RESET, KEPT, TRIP, LIST)                                               \
  /* Where the player is */                                                                    \
  RESET(bool, CurIsPlayer, true) /* the own base is the current body */                        \
  KEPT(tPlayerPlace, CurPlace, kPlaceNone)                                                     \
  TRIP(bool, IsAlliance, false)       /* the alliance base is the current place */             \
  TRIP(bool, IsAllianceBattle, false) /* the alliance war map is the current place */          \
  TRIP(bool, isMyHome, true)          /* the own base's HUD is on screen */                    \
  KEPT(GameBackground*, GameBg, nullptr)                                                       \
  /* Tutorials */                                                                              \
  RESET(bool, CurNewTask, false)                                                               \
  KEPT(bool, InEquipTask, false)                                                               \
  KEPT(int, CurTaskIndex, 0)                                                                   \
  /* The next trip */                                                                          \
  RESET(int, AtkUid, 0)                                                                        \
  RESET(int, AttackLevel, 0) /* 0 = another player's base */                                   \
  TRIP(bool, Visit, false)                                                                     \
  RESET(bool, IsBackHome, false)                                                               \
  TRIP(int, Cid, 0) /* chapter and stage of the alliance instance */                           \
  TRIP(int, Sid, 0)                                                                            \
  KEPT(int, BattleId, 0)                                                                       \
  TRIP(bool, ReplayAgain, false) /* the kept record is shown again, without a request */       \
  /* The battle in progress */                                                                 \
  TRIP(int, IsRevenge, 0)                                                                      \
  TRIP(bool, IsAllianceRevenge, false)                                                         \
  TRIP(int, RevengeId, 0)                                                                      \
  TRIP(int, FcNum, 0)                                                                          \
  KEPT(int, lastPlayerID, 0) /* the opponent skipped before any drop */                        \
  KEPT(bool, isEndBattle, false)                                                               \
  TRIP(bool, isTouchAttack, false) /* an attack request is pending */                          \
  RESET(Point, alliencePoint, Point())                                                         \
  TRIP(bool, RankingBattle, false)                                                             \
  TRIP(bool, Qualifying, false)                                                                \
  KEPT(Json::Value, RankingResFix, 0)                                                          \
  RESET(int, RankingBattleScore, 0)                                                            \
  RESET(int, FRankingBattleScore, 0)                                                           \
  TRIP(bool, AdvanceBattle, false)                                                             \
  TRIP(bool, IsArenaRanking, false)                                                            \
  TRIP(int, ArenaRankingstr, 0)                                                                \
  TRIP(bool, IsAllianceFuBen, false)                                                           \
  TRIP(bool, IsAllianceBattleField, false)                                                     \
  TRIP(bool, IsAllianceBattleFieldVisit, false)                                                \
  TRIP(bool, IsWatcher, false)                                                                 \
  TRIP(bool, IsReplay, false) /* only set: CommandUI::getIsReplay() tells */                   \
  RESET(float, resouseMultiple, 1.0f)                                                          \
  RESET(float, rankMultiple, 1.0f)                                                             \
  RESET(float, rankPointFix, 1.6f)                                                             \
  RESET(int, LandMineAtkHero, 1)                                                               \
  KEPT(int, CommanderBattleXp, 0)                                                              \
  KEPT(int, BattleXpVar, 0)                                                                    \
  KEPT(int, MaxBattleGetXp, 0)                                                                 \
  KEPT(int, BattledTimes, 0)                                                                   \
  RESET(int, BoxNum, 0)                                                                        \
  TRIP(int, BoxNumGhost, 0)                                                                    \
  TRIP(bool, IsboxActivities, false)                                                           \
  KEPT(int, ChestET, 0)                                                                        \
  TRIP(AllianceBattleBuildItem*, SelectAllianceItem, nullptr)                                  \
  /* Building the base */                                                                      \
  RESET(tBuildDirection, CurBuildDirection, kBuildAnywhere)                                    \
  KEPT(tWallChooseDirection, CurWallDirection, kWallAlongX) /* only set: the next one tells */ \
  KEPT(tWallFlipDirection, CurWallFlipDirection, 0)                                            \
  KEPT(bool, BatchMove, false)                                                                 \
  RESET(DVBuilding*, lastBuilding, nullptr)                                                    \
  RESET(bool, isDrowLineMyHome, false)                                                         \
  KEPT(bool, RepeatCheck, false) /* an overlap has been reported */                            \
  KEPT(bool, AutoMove, false)                                                                  \
  RESET(int, NumSoilder, 0) /* tombstones */                                                   \
  RESET(int, HeroMaxLevel, 0)                                                                  \
  KEPT(int, CommandCenterMaxLv, 0)                                                             \
  LIST(std::vector<RefPtr<Node>>, ArrayTomSprite)                                              \
  LIST(std::vector<RefPtr<DVFarmer>>, Farmers)                                                 \
  LIST(std::vector<RefPtr<DVFarmer>>, Hfarmers)                                                \
  LIST(std::vector<RefPtr<DVFarmer>>, H2farmers)                                               \
  LIST(std::vector<std::string>, CollectAllData)                                               \
  /* Screens */                                                                                \
  RESET(bool, IsSmithToShop, false)                                                            \
  RESET(int, SmithType, 2)                                                                     \
  RESET(bool, IsTowerPmToSmith, false)                                                         \
  KEPT(bool, IsSmithToVip, false)                                                              \
  RESET(bool, HasAnotherMenuWorking, false) /* a button is held */                             \
  KEPT(bool, IsCreate, false)                                                                  \
  LIST(TaskTips, TaskTipsDic) /* where a task leads to */                                      \
  RESET(int, MsgCount, 0)                                                                      \
  KEPT(int, NoticeCount, 0)                                                                    \
  KEPT(Json::Value, ShopMsgJson, 0)                                                            \
  RESET(int, VipRewardTag, 0)                                                                  \
  LIST(std::vector<std::string>, ReportKeys)                                                   \
  KEPT(Json::Value, ReportValue, Json::Value())                                                \
  LIST(std::vector<std::string>, DfReportKeys)                                                 \
  KEPT(Json::Value, DfReportValue, Json::Value())                                              \
  RESET(bool, HaveNewBattleReport, false)                                                      \
  KEPT(Json::Value, Notice, Json::Value())                                                     \
  KEPT(Json::Value, ActiveNotice, Json::Value())                                               \
  KEPT(Json::Value, RecruitHeroLimit, Json::Value())                                           \
  KEPT(Json::Value, NewSpeedUp, Json::Value())                                                 \
  KEPT(Json::Value, AllianceBuffInfo, Json::Value())                                           \
  KEPT(int, lastShareTime, 0)                                                                  \
  RESET(int, EditAllianceTime, 0)                                                              \
  /* Log-in, device, friends */                                                                \
  KEPT(bool, IfLogin, true) /* the next user-info request is a fresh log-in */                 \
  KEPT(int, FirstLoginLevel, 0)                                                                \
  RESET(bool, IsFirstLogin, false)                                                             \
  KEPT(int, IsHadLogIn, 0) /* the player who has been greeted */                               \
  RESET(std::string, UsingLanguange, "")                                                       \
  KEPT(int, GameIdNeedToBind, 0)                                                               \
  KEPT(std::string, Android_package_name, "")                                                  \
  KEPT(std::string, Udid, "")                                                                  \
  KEPT(std::string, ServerUrl, "") /* only set: requests go to ServerSettings::apiHost */      \
  KEPT(std::string, ChatUrl, "")   /* only set: the chat uses ServerSettings::chatHost */      \
  KEPT(SwitchTime, SwitchTimeOut, SwitchTime())                                                \
  KEPT(int, SwitchServerTimeOut, 0)                                                            \
  KEPT(Json::Value, Friends, Json::Value())                                                    \
  KEPT(Json::Value, NotInstalledFriends, Json::Value())                                        \
  KEPT(Json::Value, NotInstalledFriendsId, Json::Value())                                      \
  KEPT(Json::Value, ExitdList, Json::Value())                                                  \
  KEPT(Json::Value, InvitedList, Json::Value())                                                \
  KEPT(int, InvitedNum, 0)                                                                     \
  KEPT(int, MVInviteState, 0)                                                                  \
  /* Nobody asks for these */                                                                  \
  RESET(DVBuilding*, BuildingSpeedUp, nullptr)                                                 \
  RESET(HeroModel*, HeroSpeedUp, nullptr)                                                      \
  TRIP(int, IsRevengeThrowSoldier, 0)                                                          \
  TRIP(bool, IsExpendition, false)                                                             \
  RESET(int, ReplayType, 0)                                                                    \
  KEPT(bool, OpenBatchMove, false)                                                             \
  RESET(bool, isSpeedOb, false)                                                                \
  RESET(bool, isDrowLinePlayerHome, false)                                                     \
  RESET(bool, isGetChat, true)                                                                 \
  KEPT(std::string, ServerId, "")                                                              \
  KEPT(Json::Value, ServerInfo, Json::Value())                                                 \
  KEPT(std::string, PushUserId, "")                                                            \
  RESET(std::string, ItoderID, "")                                                             \
  KEPT(std::vector<RefPtr<Object>>, ChatData, {})                                              \
  RESET(int, contry, 0)

class DvGM : public Node {
 public:
  static DvGM* shared();
  DvGM();
  ~DvGM() override;
  bool init() override;

#define DVGM_ACCESS(Type, Name, first) \
  virtual Type get##Name() const;      \
  virtual void set##Name(Type value);
#define DVGM_LIST_ACCESS(Type, Name)            \
  virtual Type& get##Name() { return Name##_; } \
  virtual void set##Name(Type value);
  DVGM_PROPERTIES(DVGM_ACCESS, DVGM_ACCESS, DVGM_ACCESS, DVGM_LIST_ACCESS)
#undef DVGM_ACCESS
#undef DVGM_LIST_ACCESS

  // The bodies live here and nowhere else. Setting another one, or null, lets the old one go.
  PlayerBody* getPlayer() const;
  void setPlayer(PlayerBody* body);
  GhostBody* getGhost() const;
  void setGhost(GhostBody* body);
  AllianceBody* getAlliance() const;
  void setAlliance(AllianceBody* body);
  AllianceBattleBody* getAllianceBattle() const;
  void setAllianceBattle(AllianceBattleBody* body);
  void dropOtherBody();  // the alliance's, the war map's or the enemy's, whatever is loaded

  virtual bool getIsEditHouseMode() const { return false; }
  virtual int getTimeStamp() const { return 0; }  // the server's time is NetAPI's
  virtual int getHouseState() const { return 0; }
  DVTipsSystem* gettipsSystem() const;
  DVBuilding* getLightBuilding() const;  // the selected building
  void setLightBuilding(DVBuilding* building);

  // In-game friends. Setting them also refreshes the friends page and the achievement.
  const Json::Value& getFriendsInfo() const { return friendsInfo_; }
  void setFriendsInfo(const Json::Value& friends);
  const Json::Value& getallianceInfoMessage() const { return allianceMessages_; }
  void setallianceInfoMessage(const Json::Value& messages) { allianceMessages_ = messages; }

  // --- Toasts
  void showTipsToCurScene(const std::string& text, bool goodNews = false);
  void showTipsToNode(const std::string& text, Node* node, bool goodNews = false);

  // --- Trips to another base: a door closes over a picture of the old scene
  void gotoGhostHouseByFid(int fid, bool visit, int attackLevel, int chapter, int stage);
  void getReplayDataWithFidAndBattleId(int fid, int battleId);
  void backHome();
  // Forgets what kind of battle or visit the trip was. Called on every way home, at every reload, and when a
  // search from home finds no opponent.
  void endTrip();

  // --- Spending: false when it can't be paid. The player is told, but not by `payCredit` and
  // `payGoldOnUICtrl`.
  bool payGold(int amount, DVUIController* panel, bool checkOnly);
  bool payCredit(int amount, DVUIController* panel, bool checkOnly);
  bool payGoldOnUICtrl(int amount);
  bool checkGoldShowOnUICtrl(int amount, DVUIController* panel);

  void setWorkerJobStatus();
  int getMsCapacity();  // speed class of the device, 1 (fast) to 5; measured once

  // --- No screen asks these today: `Shortfall` offers what is lacking of a price
  bool payMagic(int amount, DVUIController* panel, bool checkOnly);
  bool payOrder(int amount, DVUIController* panel, bool checkOnly);
  bool hasSoldierToPushLayer(Layer* layer);
  bool attemptAtk(int unused, DVUIController* panel, int unused2);
  bool attemptAtkBattleByLevel(int level, DVUIController* panel);
  bool checkRaOnCtrl(int amount, DVBuilding* building);
  bool checkRbOnCtrl(int amount, DVBuilding* building);
  bool checkRcOnCtrl(int amount, DVBuilding* building);

 private:
  void removeTipLabel(Node* label);
  void clreanTipsCount();

  // A pointer to somebody else's object is only known, not owned.
  template <class T>
  struct Held {
    using As = T;
  };
  template <class T>
  struct Held<T*> {
    using As = WeakPtr<T>;
  };
#define DVGM_FIELD(Type, Name, first) Held<Type>::As Name##_ = first;
#define DVGM_LIST_FIELD(Type, Name) Type Name##_;
  DVGM_PROPERTIES(DVGM_FIELD, DVGM_FIELD, DVGM_FIELD, DVGM_LIST_FIELD)
#undef DVGM_FIELD
#undef DVGM_LIST_FIELD

  RefPtr<PlayerBody> player_;
  RefPtr<GhostBody> ghost_;
  RefPtr<AllianceBody> alliance_;
  RefPtr<AllianceBattleBody> allianceBattle_;
  RefPtr<DVTipsSystem> tipsSystem_;
  WeakPtr<DVBuilding> lightBuilding_;
  std::vector<WeakPtr<Node>> toasts_;  // on screen, oldest first
  Json::Value friendsInfo_, allianceMessages_;
};
