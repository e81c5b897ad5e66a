// One unit on the battlefield: a troop, a hero, a summoned unit, the allies' drop ship, or the base of a
// strike. Make it, give it its values, place it, `enterBattlefield`, `Soldiers::addSoldier`; the registry
// then ticks it. What it decides (_decisions, _combat) stands apart from how it is shown (_look, _shots).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Classes/Custom/Soldier/RoleModel.h"
#include "Classes/Custom/Soldier/UnitTarget.h"
#include "Classes/battle/Pathing.h"

class ActionDataObject;
class BattleBaseElement;
class BattleBaseSoldier;
class HeroModel;
class SoldierModel;
class UnitFrames;
enum class Category;

// What a troop goes into battle with.
struct UnitValues {
  enum Targets { kGround = 0, kAir = 1, kBoth = 2 };

  int level = 1, life = 0, damage = 0;
  int attackDistance = 0;  // points on the map
  int moveSpeedValue = 0;  // as the tables have it
  int attackIntervalMs = 0;
  bool isFly = false;
  std::vector<std::string> favourites{};  // categories of buildings
  int targetType = kGround;               // which units it can hit
  float crit = 0;

  static UnitValues of(const SoldierModel& model);  // with equipment and buffs
};

class Soldier : public RoleModel, public DVBaseUnit {
 public:
  using Actions = std::vector<RefPtr<ActionDataObject>>;

  static Soldier* creatWithName(const std::string& art);
  Soldier();
  ~Soldier() override;
  bool initWithName(const std::string& art);  // loads the sheets that it needs
  Soldier* asSoldier() override { return this; }

  // --- Values (Soldier.cpp). The model gives defence, areas and summons; a hero has none of these.
  SoldierModel* model() const { return model_; }
  void resetParamBydata(const UnitValues& values, SoldierModel* model, bool isAttacker);
  void resetHeroParambyModel(const HeroModel* hero, bool isAttacker);
  void enterBattlefield();

  PROPERTY(int, level, 0)
  PROPERTY(int, life, 0)
  PROPERTY(int, lifeBase, 0)
  PROPERTY(int, defense, 0)
  PROPERTY(float, DefRdc, 0)
  PROPERTY(float, crit, 0)         // per cent
  PROPERTY(float, attackSpeed, 0)  // seconds between two attacks
  PROPERTY(float, attackSpeedBase, 0)
  PROPERTY(int, attackDistance, 0)
  PROPERTY(int, attackDamage, 0)
  PROPERTY(int, attackDamageBase, 0)
  PROPERTY(int, moveSpeed, 0)  // points a second
  PROPERTY(int, helthDistance, 0)
  PROPERTY(float, bombRange, 0)
  PROPERTY(bool, isallience, false)
  PROPERTY(std::string, bid, "")  // a hero's key
  PROPERTY(bool, IsHaveHeroBuff, false)
  PROPERTY(int, soldierID, 0)
  const std::vector<std::string>& getfaveAttack() const { return faveAttack_; }
  void setfaveAttack(std::vector<std::string> categories);
  bool prefers(Category category) const { return favouriteBits_ >> static_cast<int>(category) & 1; }
  BattleBaseSoldier* getbattleBase() const { return battleBase_; }  // null until it has entered
  bool isAttacker() const { return isAttacker_; }
  bool isPersonSoldier() const { return kind_->isInfantry(); }

  // A defender that waits unseen, and cannot be shot at, until it has found a target.
  bool isHidden() const { return hidden_; }
  void setHidden(bool hidden) { hidden_ = hidden; }  // the caller shows or hides the figure
  bool isParked() const { return allianceHidden_; }
  void park();  // out of play for good
  // Stuns are counted: the unit stands still until every one has been released.
  void stun() { ++stuns_; }
  void releaseStun() { --stuns_; }
  bool isStunned() const { return stuns_ > 0; }

  // --- Boosts and summons (Soldier_boosts.cpp)
  void addHeroBuff(float share);
  void addAttribute(float damageFactor, float intervalFactor, float seconds);
  // One pulse of a strike over the attacking units.
  static void addAttributes(Point point, float radius, float seconds, float damageFactor, float speedFactor);
  static void helthSoldier(Point point, float amount, Soldier* healer);
  void setBoostTint(bool on);
  void setSummoner(Soldier* summoner);  // the unit then counts among the summoner's living ones

  // --- Decisions (Soldier_decisions.cpp), in milliseconds of the battle
  void tick(int now);
  int getsoldieCurAction() const {
    return soldieCurAction_;
  }  // an ActionDataObject::Kind: move, attack or idle
  DVBuilding* getbuildingTarget() const { return victim_.building(); }
  Soldier* getsoldiertarget() const { return victim_.unit(); }
  bool attacksDefence() const;  // a wall or a tower
  int getRandTime() const;      // its stagger: units that lose a target together search one after the other
  void setRefindTarget();

  // --- Blows and death (Soldier_combat.cpp)
  virtual int beAttacked(BattleBaseElement* attacker, float factor);  // -1 when it was dead, else 1
  void soldierDie();
  void checkIsDieWhenReplay(int now);

  // --- The replay record
  // Notes that the unit enters, searches for a building or dies, and where.
  void recordAction(int kind, int start);
  Actions& recordedActions() { return recordedActions_; }  // not yet uploaded
  Actions& replayActions() { return replayActions_; }      // not yet played

  // --- Look (Soldier_look.cpp)
  static int CalculateIndex(float angle) { return sector16(angle, kUnitFirstBound); }
  int direction() const { return direction_; }

 private:
  struct Deed {
    int kind;  // a move or an attack
    int start, end;
    Point from{}, to{};
    UnitTarget target{};
    bool started = false;
  };
  static constexpr int kNever = -1;
  static constexpr int kRetargetNear = 2100, kRetargetFar = 4000;  // ms until it thinks again about a unit

  void takeValues(const UnitValues& values, bool isAttacker);
  void readModel(const SoldierModel& model);
  void becomeHero();
  void landAsDropShip();
  void setDamage(int damage);
  void removeAddAttribute();
  void callSoldierToBattle();
  void iscollDownDown();
  void summon(Point offset);

  void followVillageHero();
  void leaveVillage();
  bool checkTarget(int now);
  void planDeed(int now);
  void takeStep(int now);
  void planAttack(const UnitTarget& target, bool started = false);
  void carryOut(int now);
  void startDeed(int now);
  void walk(int now);
  bool stopsToAttack() const;
  bool strike(int now);
  void attackWhenReady(int now);
  void findTarget(int now);
  void setOut(bool firstSearch);
  DVBaseUnit* chooseTarget(int defenderRange) const;
  Path findPath();
  Path searchTargetFly();
  bool isWithin(const UnitTarget& target, int slack) const;
  bool standsOnWall() const;
  float getMoveTime(Point point) const;

  static bool needsHealing(const UnitTarget& target);
  void attack();
  float getBulletMoveTime() const;
  void callBackToDamage(const UnitTarget& target);
  void hit(DVBuilding* building, float factor = 1);
  void hit(Soldier* unit);
  void healAround(Point point);
  void beHealed(BattleBaseElement* healer);
  void hitGround(const UnitTarget& target, float radius, float wallFactor);
  void hitSplash(const UnitTarget& target);
  void hitChain(const UnitTarget& target);
  void blowUp();
  void fall();
  void blastAtDeath();
  void callForHelp();

  void face(Point point, bool announce);
  void faceTarget(const UnitTarget& target);
  void getCurDirectIndex(Point point);
  void turnToUnitPos(Point from, Point to, bool announce);
  void turnTo();
  void turnToUnitPosEnd() override { facingTarget_ = true; }
  void animate(int now, bool walking);
  void changeSoldierFrame(bool walking);
  void updowmAction();
  void recoverUpdownAction();
  void setshadownByTime();
  void runflyanimation();
  void showLifeBar();
  void removeBlood();
  void showDeath();
  void showFallenHero();
  void playAttEffect() const;
  void playHitEffect() const;

  void runanimwithindexforbullet();
  Point getFirePoint(float angle) const;
  float fireTime() const;
  void runFrieAnimation(float angle, int index);
  void runFireAnimationUseRotateTo(float angle);
  void runFireAnimationUseRotateAndScaleTo(float angle);
  void runBulletAction(float angle, int index);
  void runBombAnimation();

  RefPtr<SoldierModel> model_;
  RefPtr<BattleBaseSoldier> battleBase_;
  std::vector<std::string> faveAttack_;
  uint32_t favouriteBits_ = 0;
  int targetType_ = UnitValues::kGround;
  bool isAttacker_ = false, hidden_ = false, allianceHidden_ = false, attributeBoosted_ = false;
  int stuns_ = 0;
  Actions recordedActions_, replayActions_;

  WeakPtr<Soldier> summoner_;
  struct {
    int inLand = 0, most = 0, alive = 0, total = 0;
    int coolDown = 0, lastWave = 0, created = 0;  // server seconds
  } summons_;

  UnitTarget currentTarget_, wallTarget_;  // what it wants, and what stands in the way
  UnitTarget victim_;                      // what it is attacking
  std::optional<Deed> deed_;
  Path pathSteps_;  // the next step stands last
  int soldieCurAction_ = 1;
  bool firstSearch_ = true, figurePending_ = true, needRefind_ = false, refindFree_ = false,
       facingTarget_ = false;
  int currentTime_ = 0, reFindWait_ = kNever, targetChosenTime_ = 0, retargetInterval_ = kRetargetNear,
      lastAttackTime_ = kNever;
  std::optional<int64_t> lastHelpCallTime_;  // on the wall clock

  RefPtr<UnitFrames> frames_;
  int direction_ = 1, turnGoal_ = 1, walkFrame_ = 1, lastFrameTime_ = kNever, lastTurnTime_ = kNever;
  bool announcesTurn_ = false, isUpDown_ = false;
  Point spriteBasePosition_, lastTrack_;
};

// The hero's figure in the village stops and hides, for the unit fights in its place. With a radius it does
// so only when it stands closer than that to the point.
void hideVillageHero(const UnitKind& hero, Point point = {}, float radius = 1e9f);

// The allies' ship lets its troops out for so many rounds of its animation, and shuts its hatch.
void openDropShip(Sprite* ship, int rounds);
void closeDropShip(Sprite* ship);
