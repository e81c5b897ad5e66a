// One hero of one base: a fighter whose life is repaired over time, and a commander who lends his strength to
// the troops. HeroModel_commander.cpp holds the commander's side.
#pragma once

#include <json/value.h>

#include <array>
#include <functional>
#include <string>

#include "Classes/core/Json.h"
#include "Classes/core/Prelude.h"
#include "Classes/core/army/Home.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

inline constexpr const char* kHeroRosters[] = {"h1", "h2"};  // near and far

enum kHeroStType {
  kHeroStNone = 0,
  kHeroStAttack = 1,
  kHeroStStandby = 2,
  kHeroStSleep = 3,
  kHeroStGeneral = 4
};

// A level that rises when a growing total reaches the next number of a table.
struct StepLevel {
  int total = 0, level = 0;
  int inLevel = 0, span = 0;  // gathered within the level, and how much it takes
  int next = 0;               // total at which the next level is reached; -1 at the top

  void place(const Json::Value& totals, int top);  // finds the rest when total and level have been loaded
  // Returns the levels gained.
  int add(int amount, const Json::Value& totals, int top, const std::function<void()>& eachLevel = nullptr);
};

class HeroModel : public Object {
 public:
  explicit HeroModel(BaseBody* home = nullptr) : home_(home) {}  // null: the player's own
  static HeroModel* create(const Json::Value& record, const std::string& key, const std::string& category,
                           BaseBody* home = nullptr);
  static HeroModel* createNew(const std::string& category);  // the first hero of a new hall
  virtual bool init(const Json::Value& record, const std::string& key, const std::string& category);
  virtual bool initNew(const std::string& category);

  virtual bool getBelongIsPlayer() const { return home_.isOwn(); }
  virtual void setBelongIsPlayer(bool own);
  PROPERTY(int, RepairTime, 0)  // server second at which the repair period began; 0 = none
  PROPERTY(int, UpgradeSt, 0)   // server second at which the level-up began; 0 = none
  PROPERTY(int, HeroP, 0)       // grade
  PROPERTY(int, Crit, 0)        // per cent
  PROPERTY(float, DefRdc, 0)

  virtual kHeroStType getStatus() const { return status_; }
  virtual void setStatus(kHeroStType status);
  // Only the hero who stands at the hall is led by the commanders.
  bool isLed() const { return status_ == kHeroStAttack || status_ == kHeroStStandby; }
  virtual std::string getKey() const { return key_; }
  virtual std::string getCategory() const { return category_; }  // "h1" near, "h2" far
  virtual std::string getType() const { return type_; }
  virtual int getLevel() const { return level_; }
  virtual void setLevel(int level);
  virtual std::string getSkillTarget() const { return skillTarget_; }  // the troop kind that it strengthens
  virtual float getSkillPointD() const { return skillPoints_[0]; }
  virtual float getSkillPointDf() const { return skillPoints_[1]; }
  virtual float getSkillPointL() const { return skillPoints_[2]; }
  virtual float getSkillPointS() const { return skillPoints_[3]; }
  virtual float getAddPl() const { return repair_.gain; }
  virtual float getMaxPl() const { return maxPl_; }
  virtual int getAddD() const { return damage_.gain; }
  virtual int getAddL() const { return fullLife_.gain; }
  virtual int getAddS() const { return speed_.gain; }
  int getMaxDamage() const { return damage_.max; }
  int getMaxLife() const { return fullLife_.max; }
  int getMaxSpeed() const { return speed_.max; }
  virtual int getAttackRange() const { return attackRange_; }
  virtual int getAttackRate() const { return attackRate_; }
  virtual float getHealedFix() const { return healedFix_; }
  virtual int getSearchRange() const { return searchRange_; }
  int getLevelUpNeedRes() const { return levelUpNeedRes_; }
  int getLevelUpNeedSoul() const { return levelUpNeedSoul_; }
  int getLevelUpNeedTime() const { return levelUpNeedTime_; }

  // --- Values, with the timed buffs of the base that it belongs to
  void calculateAllValue();
  void levelChanged();
  int getD() const;
  int getL() const;  // full life
  int getS() const;
  float getPl() const { return repair_.value; }  // life repaired a second
  void setD(int value) { damage_.value = value; }
  void setL(int value) { fullLife_.value = value; }
  void setS(int value) { speed_.value = value; }
  void setPl(float value) { repair_.value = value; }

  // --- Life and repair. A buff stretches the life that he has and what he lacks alike, so that healing takes
  // as long as without one.
  int getLife() const;
  float getLifeFloat() const;
  float getLifeNoAdd() const { return life_; }
  float getMissingLife() const { return static_cast<float>(fullLife_.value) - life_; }  // without buffs too
  void setLife(float life);
  void setHeroFullLife();
  bool checkBloodIsFull() const { return getLife() >= getL(); }
  int getRepairNeddTime() const;
  int getRepairLeftTime() const;

  // --- Level-up
  int getUpgradeLeftTime() const;  // below 0 when it is over: the caller finishes the level-up
  void upgradeHeroLevel();

  // --- The commander: attack, defence, help, critical
  virtual int getCommanderLevel() const { return experience_.level; }
  virtual int getBreakLevel() const { return breakThrough_.level; }
  virtual int getXp() const { return experience_.total; }
  virtual int getBreakTimes() const { return breakThrough_.total; }
  virtual int getLevelXp() const { return experience_.inLevel; }
  virtual int getLevelTotalXp() const { return experience_.span; }
  virtual int getLevelBreak() const { return breakThrough_.inLevel; }
  virtual int getLevelTotalBreak() const { return breakThrough_.span; }
  virtual int getMaxXp() const { return maxXp_; }
  virtual int getMaxBreakNum() const { return maxBreakNum_; }
  virtual int getBreakNeedValue() const { return 0; }
  virtual int getStateUpNeedValue() const { return 0; }
#define COMMANDER_LINE(Name, line)                                        \
  virtual float get##Name() const { return commander_[line].value; }      \
  virtual float get##Name##Add() const { return commander_[line].gain; }  \
  virtual float getMax##Name() const { return commander_[line].max; }     \
  virtual int get##Name##UpTimes() const { return commander_[line].ups; } \
  virtual void set##Name##UpTimes(int times) { setUpTimes(line, times); }
  COMMANDER_LINE(AtrAtk, 0)
  COMMANDER_LINE(AtrDef, 1)
  COMMANDER_LINE(AtrHlp, 2)
  COMMANDER_LINE(AtrCri, 3)
#undef COMMANDER_LINE
  virtual const Json::Value& getRealtion() const {  // weights of the four rows of the bonus table
    return json::get(*typeRow_, "realtion");
  }

  void addCommanderXp(int amount);
  void addCommanderBreakCount(int points);
  void commanderValueChanged();
  int getBreakAddValue() const;
  int getNextBreakAddValue() const;
  int getMaxBreakAddValue() const;
  int getStateUpAddValue(int line) const;  // 1 to 4
  int isCanBreak() const;                  // 0 = yes, else the reason
  int isCanGoBattle(int position) const;   // 0 = yes, else the reason
  bool isHasSameNameCommander(int position) const;

 private:
  template <class Number>
  struct Growing {
    Number value = 0, gain = 0, max = 0;
  };
  struct CommanderLine {
    float value = 0, gain = 0, max = 0;
    int ups = 0;
  };

  void readType();
  void loadCommander(const Json::Value& record);
  void startCommander();
  void readCommanderType();
  int limit(int (SoldierConfig::*get)() const) const;
  void setUpTimes(int line, int times);

  Home home_;
  const Json::Value* typeRow_ = &json::kNull;  // the row of his type in the hero tables
  std::string key_, category_, type_, skillTarget_;
  kHeroStType status_ = kHeroStNone;
  int level_ = 0;
  float life_ = 0, lifeRatio_ = 1;
  std::array<float, 4> skillPoints_{};
  Growing<int> damage_, fullLife_, speed_;
  Growing<float> repair_;
  float maxPl_ = 0, healedFix_ = 0;
  int attackRange_ = 0, attackRate_ = 0, searchRange_ = 0;
  int levelUpNeedRes_ = 0, levelUpNeedSoul_ = 0, levelUpNeedTime_ = 0;

  std::array<CommanderLine, 4> commander_;
  StepLevel experience_, breakThrough_;
  int maxXp_ = 0, maxBreakNum_ = 0;
};
