// The HUD over a base that is attacked, visited or replayed. The enemy's body makes it; it owns the battle
// and drives it, and outlives its scene while the report is shown. One source a topic.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

#include "Classes/battle/BattleMode.h"
#include "Classes/core/Prelude.h"
#include "Classes/core/Resource.h"
#include "engine/base/Property.h"
#include "engine/nodes/TableView.h"

class BaseBody;
class BattleLogic;
class DVMagic;
struct LabelLook;
namespace engine {
struct Animation;
}

class CommandUI : public Layer, public TableSource, public TableDelegate {
 public:
  // The tags of the HUD's children.
  enum Tag {
    kCountdown = 16,
    kLootRa = 17,
    kLootRb = 18,
    kStake = 19,
    kLootRc = 20,
    kCountdownCaption = 21,
    kReplayTime = 37,
    kChestsLeftIcon = 38,
    kChestsLeft = 39,
    kChestsTakenIcon = 40,
    kChestsTaken = 41,
    kEndMenu = 44,
    kDialog = 92,
    kNextTargetMenu = 108,
    kSettingsMenu = 109,
    kVisitHomeMenu = 122,
    kSpeedMenu = 301,
    kReplayShade = 3010,
    kSpeedButton = 3011,
    kSpeedCaption = 3012,
    kReplayCaption = 3013,
    kDropHint = 10001,
    kStarPanel = 10011,
    kDestruction = 10085,
    kUnitBar = 12345,
  };
  static constexpr int kFirstStar = 345;  // in the star panel; the other two stars follow it
  // The frame of the report in its scene, and what stands in that frame.
  static constexpr int kReportTag = 1001;
  static constexpr int kMiddleStar = -10000, kRightStar = -11000, kReportDestruction = 1002;
  enum GainTag { kGainRa = 1010, kGainRb, kGainRc, kGainCredit, kGainPoints, kLostLoot };

  // `attacker` is the own body, `defender` the one that is shown.
  static CommandUI* createByBeAttack(BaseBody* attacker, BaseBody* defender, int attackLevel, bool visit);
  static CommandUI* shareInstance();
  CommandUI();
  ~CommandUI() override;

  // --- What the simulation reads. It holds for the whole process, and is reset when the HUD goes.
  static bool getIsReplay() { return state_.isReplay; }
  static void setIsReplay(bool replay) { state_.isReplay = replay; }
  static float getPlaySpeed() { return state_.playSpeed; }
  static void setPlaySpeed(float speed) { state_.playSpeed = speed; }
  static int getBattlePassTime() { return state_.battlePassTime; }  // ms
  static void setBattlePassTime(int milliseconds) { state_.battlePassTime = milliseconds; }
  static bool getBattleStarted() { return state_.battleStarted; }  // the preparation is over
  static void setBattleStarted(bool started) { state_.battleStarted = started; }
  static int getReplayEndTime() { return state_.replayEndTime; }
  static void setReplaySubTime(int recordTime);
  static void resetState() { state_ = {}; }

  PROPERTY(bool, allowAirborne, false)
  PROPERTY(Point, selectpoint, Point())
  PROPERTY(bool, isVisit, false)
  PROPERTY(Json::Value, AdvanceValue, 0)  // of the reply to the end of an elite, arena or instance battle
  int getStars() const { return starsShown_; }

  // --- Coming and going (CommandUI.cpp)
  void performAttack(int battleId);
  void change();  // asks for the next target
  bool getisChanging() const { return isChanging_; }
  void endChange() { isChanging_ = false; }  // no target was found
  void goHome();
  void backHome();  // from a visit
  void lookoverCommanderXp();
  void exitBattleWithoutThrowSoldier();

  void settingMenu();

  // --- The clocks (CommandUI_clock.cpp)
  void startTick();
  void comupdate();
  void recordReplayTime();   // the game goes to the background,
  void recoverReplayTime();  // and comes back: the time between is no battle time
  void stopClocks();

  // --- Destruction, stars and loot (CommandUI_progress.cpp)
  void robValueScheduler();
  void showChests(int taken, int left);

  // --- Points (CommandUI_points.cpp): what the battle would bring if it ended now, and at its best and worst
  int warpointget() const;
  int warpointGhostLost() const;
  int rankingPointGetTrue() const;
  int warpointBeattackLost() const;
  int warpointlostTrue() const;
  int rankingPointGetMax() const;
  int rankingPointLostMax() const;
  int getCreditMax() const;

  // --- The unit bar and its drops (CommandUI_units.cpp)
  bool takesDrops() const;
  bool mayLand() const;  // what is chosen, at the selected point
  bool airborne();       // drops it there; false when it was refused
  bool touchBegan(Touch* touch) override;
  int rowCount(TableView* table) override;
  Size rowSize(TableView* table, int index) override;
  TableCell* row(TableView* table, int index) override;
  void rowTouched(TableView* table, TableCell* cell) override;
  void scrolled(ScrollView* view) override;

  // --- The end of the battle, and its reports (CommandUI_report.cpp)
  void ToShowBattleReport();
  void toGetReward();
  void delayToShowBattleReport();
  void retreat();
  void showBattleReport();
  void showArenaRankingBattleReport();
  void showAlliacneFuBenBattleReport();
  bool awaitsReport() const { return rewardTaken_ && !reportShown_; }  // from the server
  void leaveWithoutReport();                                           // the server has given none

 private:
  struct State {
    bool isReplay = false, battleStarted = false;
    float playSpeed = 1;
    int battlePassTime = 0, replayEndTime = 0;
  };

  const BattleModeRow& mode() const { return rowOf(mode_); }

  std::string endQuestion() const;
  bool isSettledByServer() const;
  void endFighting();
  bool openReport();

  // --- What the battle has brought (CommandUI_gains.cpp)
  struct Gains {
    Resources loot;
    int credit = 0, points = 0;
    float lootFactor = 1, pointFactor = 1;  // of the event
  };
  Gains gains() const;
  void addGains();
  void addCommanderXp();
  void addArenaGains();
  void addInstanceGains();

  // --- What the reports are made of (CommandUI_result.cpp)
  void addStarRow(bool cheers);
  void addUnitsUsed();
  bool isWon() const;
  void showResultEffect();
  void createBlockActionStarTwo(Animation* sparkle);
  void createBlockActionStarThree(Animation* sparkle);
  void createBlock3InBlock3(Animation* sparkle);
  void playStarEffectMusic();
  Node* createScrollViewContainerByDicKeys(const std::vector<std::string>& keys) const;

  // --- What each mode shows (CommandUI_layout.cpp)
  void initByBeAttackVisit();
  void initByBeAttack();
  Node* addHomeButton(Point place, Callback<Node*> action, int z, int menuTag = -1);
  Node* addWarning(const char* key, Point place, LabelLook look);
  void addSettingsButton();
  void addBattleButtons();
  void addCountdown();
  void addEnemy();
  std::string enemyName() const;
  void addLootOnOffer();
  void addContestStakes();
  void addChests();
  void addStarPanel();
  void addHints();

  // --- Replays (CommandUI_replay.cpp)
  void addReplayControls();
  void followReplay();
  void setRePlaySpeed();
  void showReplayButton();
  void replayAgain();

  void startClocks();
  int serverSecond();
  void atkLogic();
  void prepare(int secondsLeft);
  void countDown(int secondsLeft);
  bool isDecided() const;  // nothing that fights or falls can change the result
  void startBattle(int preparationLength);
  static void sendWalkersHome();

  void addOwnStock();
  void showOwnStock(const Resources& won);
  void showProgress(bool replayOver);
  void showDestruction(float percent);
  void showStars(float percent);
  void showLoot();

  void addUnitBar();
  void updateSoldierKeyArray();
  void calledLeftArrowItem();
  void calledRightArrowItem();
  void scrollUnitBar(int cells);
  int unitsLeft(const std::string& key) const;
  int levelOfEntry(int index);
  void endDropDemonstration();
  std::string chosenKind() const;
  void refuseDropPoint();
  void drowPlayerHomeCall();
  void startByDrop();
  void dropUnit(const std::string& key);
  void allianceBorne();
  void playAirborneMusicEffect(const std::string& key);
  void isPlaySoMusic() { deploySoundReady_ = true; }

  static State state_;

  WeakPtr<BaseBody> attackerBody_, defenderBody_;
  RefPtr<BattleLogic> battleLogic_;  // null in a visit
  BattleMode mode_ = BattleMode::Player;
  int attackLevel_ = 0;         // 0: a player's base
  bool inAllianceWar_ = false;  // as attacker or as visitor
  bool isChanging_ = false;     // the next target has been asked for

  bool rewardTaken_ = false, reportShown_ = false;
  WeakPtr<Node> reportNode_;

  int64_t lastTickTime_ = -1, backgroundTime_ = -1;  // ms of the wall clock; -1: none
  int lastSecond_ = 0, secondsAway_ = 0;             // of the server's clock
  int preparationLength_ = 0, allianceTimeBonus_ = 0;
  bool timeIsUp_ = false;

  int starsShown_ = 0;
  float lastDamagePercent_ = 0;
  Resources lastRob_;

  WeakPtr<TableView> unitTable_;
  WeakPtr<Node> leftArrowItem_, rightArrowItem_;
  std::vector<std::string> unitKeys_;
  std::map<int, int> unitLevelStars_;  // by entry
  int selectedIndex_ = 0;
  bool deploySoundReady_ = true;
  std::vector<RefPtr<DVMagic>> magicArray_;  // the strikes that were cast
};
