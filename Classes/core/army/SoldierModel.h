// One kind of troops of one base: how many there are, level, aptitudes, equipment, and the values that follow
// from them.
#pragma once

#include <json/value.h>

#include <array>
#include <string>

#include "Classes/core/Prelude.h"
#include "Classes/core/army/Home.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

enum kSoldierClass { kClassNone = 0, kClassSoldier = 1, kClassTank = 2, kClassPlane = 3 };

// Which buffs of its home apply: allies who defend it, its own troops, allies who attack with them.
enum SoldierSide { kSideOther = 0, kSideOwn = 1, kSideAlliance = 2 };

class SoldierModel : public Object {
 public:
  // Without a home it fights for the player.
  explicit SoldierModel(BaseBody* home = nullptr) : home_(home) {}
  static SoldierModel* create(const Json::Value& record, const std::string& typeName,
                              BaseBody* home = nullptr);
  // Of a kind that the reply did not carry.
  static SoldierModel* createNew(const std::string& typeName, BaseBody* home = nullptr);
  static SoldierModel* createWithLevel(int level, const std::string& typeName, BaseBody* home = nullptr);
  virtual bool init(const Json::Value& record, const std::string& typeName);
  virtual bool initNew(const std::string& typeName);

  PROPERTY(int, BelongIsPlayer, kSideOwn)
  PROPERTY(bool, IsUnlock, false)
  PROPERTY(int, C, 0)  // units that the base holds
  PROPERTY(int, Wishes, 0)
  PROPERTY(int, LastFreeTransform, 0)           // server second; on "c1" only, for the whole army
  PROPERTY(Json::Value, Change, Json::Value())  // transformation offered: {"d": {"_p", "base"}, …}
  PROPERTY(int, Crit, 0)                        // per cent
  PROPERTY(float, DefRdc, 0)
  PROPERTY(kSoldierClass, Class, kClassNone)
  PROPERTY(int, SummonMaxlimit, 0)
  PROPERTY(int, SummonlimitOnce, 0)
  PROPERTY(int, SummonCollDownTime, 0)
  PROPERTY(int, SummonlimitInLand, 0)
  PROPERTY(float, SummonsoldierDam, 0)
  PROPERTY(float, Summonsoldierlife, 0)
  PROPERTY(float, Summonsoldierdef, 0)
  PROPERTY(float, Summonsoldiermove, 0)
  PROPERTY(bool, IsDark, false)

  // The four attributes: damage, defence, life, speed.
  enum Attribute { kDamage, kDefense, kLife, kSpeed };
#define ATTRIBUTE(Letter, attribute)                                                               \
  virtual int get##Letter##P() const { return lines_[attribute].aptitude; } /* aptitude, 1 to 4 */ \
  virtual void set##Letter##P(int value) { lines_[attribute].aptitude = value; }                   \
  virtual int get##Letter##Base() const { return lines_[attribute].base; }                         \
  virtual void set##Letter##Base(int value) { lines_[attribute].base = value; }                    \
  virtual std::string get##Letter##E() const {                                                     \
    return lines_[attribute].equipment;                                                            \
  } /* item id, "0" = none */                                                                      \
  virtual void set##Letter##E(std::string id) { lines_[attribute].equipment = std::move(id); }     \
  virtual float getHeroEffect##Letter() const { return lines_[attribute].heroEffect; }             \
  virtual void setHeroEffect##Letter(float value) { lines_[attribute].heroEffect = value; }
  ATTRIBUTE(D, kDamage)
  ATTRIBUTE(Df, kDefense)
  ATTRIBUTE(L, kLife)
  ATTRIBUTE(S, kSpeed)
#undef ATTRIBUTE

  std::string getTypeName() const { return typeName_; }
  std::string getResType() const { return resType_; }  // what training costs: "rb", or "rc" for dark troops
  virtual int getMaxLevel() const { return maxLevel_; }
  virtual int getLevel() const { return level_; }
  virtual void setLevel(int level);
  virtual int getHouse() const { return house_; }
  virtual int getTime() const { return time_; }
  virtual std::string getType() const { return type_; }  // "s", "t", "a"
  virtual bool getIsAir() const { return isAir_; }
  virtual int getTargetType() const { return targetType_; }
  virtual int getAtkRange() const { return atkRange_; }
  virtual int getAreaRange() const { return areaRange_; }
  virtual int getAtkSpeed() const { return atkSpeed_; }  // milliseconds
  virtual bool getIsRange() const { return isRange_; }
  virtual Json::Value getFt() const { return ft_; }

  // --- Grades of the aptitudes, 1 to 5, and the transformation offered
  int gradeBeforeTransform() const;
  int gradeAfterTransform() const;  // 0 when none is offered
  struct Values {
    int d = 0, df = 0, l = 0, s = 0;
  };
  Values transformBeforeValues() const;
  Values transformAfterValues() const;
  void useChangeInfo();

  // --- Equipment in a slot "d", "df", "l" or "s"
  void equipmentWithInfo(const std::string& id, const std::string& slot);
  void takeOffEquipmentWithInfo(const std::string& slot);
  void emptyEquipmentOwenr(const std::string& id);
  void equipmentRefreshWithInfo(const std::string& slot);

  // --- Values. First what follows from level, aptitudes, commanders and equipment …
  void levelChanged();
  void calculateAllValue();
  void calculateDValue();
  void calculateDfValue();
  void calculateLValue();
  void calculateSValue();
  void calculateMaxValue();
  int getValue(const std::string& attribute) const;
  int getNextValue(const std::string& attribute) const;
  int calculateMaxParamWithNameAndType(const std::string& key) const;  // "d", "db" (a second), "df", "l", "s"
  // What that many levels add to an attribute. The row is that of the attribute's aptitude.
  static int sumGains(const Json::Value& aptitudeRow, int levels);
  int perSecond(int damage) const;  // of one hit
  int getNeedResure() const { return needResure_; }
  int getMaxResure() const { return maxResure_; }
  int getNextRes() const { return nextRes_; }
  int getUpgradeNeedRes() const { return upgradeNeedRes_; }
  int getUpgradeNeedTime() const { return upgradeNeedTime_; }
  int getNextLevelNeedTcLevl() const { return nextLevelNeedTcLevl_; }

  // … then with the timed buffs of its side.
  int getDamage() const { return buffed(kDamage, lines_[kDamage].value); }
  int getPerSecondDamage() const { return buffed(kDamage, perSecond_.value); }
  int getDefense() const { return buffed(kDefense, lines_[kDefense].value); }
  int getLife() const { return buffed(kLife, lines_[kLife].value); }
  int getSpeed() const;
  int getAddDamege() const { return buffed(kDamage, lines_[kDamage].add); }
  int getAddPerSecondDamage() const { return buffed(kDamage, perSecond_.add); }
  int getAddDefense() const { return buffed(kDefense, lines_[kDefense].add); }
  int getAddLife() const { return buffed(kLife, lines_[kLife].add); }
  int getRealDamage() const { return getDamage() + getAddDamege(); }
  int getRealPerSecondDamage() const { return getPerSecondDamage() + getAddPerSecondDamage(); }
  int getRealDefense() const { return getDefense() + getAddDefense(); }
  int getRealLife() const { return getLife() + getAddLife(); }
  int getNextDamage() const { return buffed(kDamage, lines_[kDamage].next); }
  int getNextPerSecondDamage() const { return buffed(kDamage, perSecond_.next); }
  int getNextDefense() const { return buffed(kDefense, lines_[kDefense].next); }
  int getNextLife() const { return buffed(kLife, lines_[kLife].next); }
  int getNextAddPerSecondDamage() const { return buffed(kDamage, equipmentBonus(kDamage, perSecond_.next)); }
  int getNextAddDefense() const { return buffed(kDefense, equipmentBonus(kDefense, lines_[kDefense].next)); }
  int getNextAddLife() const { return buffed(kLife, equipmentBonus(kLife, lines_[kLife].next)); }

 private:
  static constexpr const char* kKeys[] = {"d", "df", "l", "s"};  // of the attributes

  struct Line {
    int aptitude = 0, base = 0;
    std::string equipment;
    float heroEffect = 0;
    int value = 0, add = 0, next = 0, max = 0;
  };

  static int slotIndex(const std::string& slot);  // -1 for what is no slot
  void readType(const std::string& typeName);
  const Json::Value& levelRow(int level) const;
  void readSummons(const Json::Value& row);
  const Json::Value& gains(int attribute, int aptitude) const;
  int valueAt(int attribute, int levels) const;
  Values topValues(const std::array<int, 4>& aptitudes, const std::array<int, 4>& bases) const;
  int withCommander(int attribute, int value, const CommanderEffect& commander) const;
  int equipmentBonus(int attribute, int value) const;
  float buffFactor(int attribute) const;
  int buffed(int attribute, int value) const;

  const Home home_;
  std::array<Line, 4> lines_;
  Line perSecond_;  // damage a second
  std::string typeName_, resType_, type_;
  int maxLevel_ = 0, level_ = 0, house_ = 0, time_ = 0, targetType_ = 0, atkRange_ = 0, areaRange_ = 0,
      atkSpeed_ = 0;
  int maxResure_ = 0, needResure_ = 0, nextRes_ = 0, upgradeNeedRes_ = 0, upgradeNeedTime_ = 0,
      nextLevelNeedTcLevl_ = 0;
  bool isAir_ = false, isRange_ = false;
  Json::Value ft_;
};
