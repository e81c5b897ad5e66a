// One kind of missiles ("m1" to "m5") of one base: count, level, price, time, and the effect of its level, of
// the next and of the top one.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "Classes/core/army/Home.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class MissileModel : public Object {
 public:
  explicit MissileModel(BaseBody* home = nullptr) : home_(home) {}  // null: the player's own
  static MissileModel* create(const Json::Value& record, const std::string& kind, BaseBody* home = nullptr);
  static MissileModel* createNew(const std::string& kind, BaseBody* home = nullptr);
  virtual bool init(const Json::Value& record, const std::string& kind);
  virtual bool initNew(const std::string& kind);

  PROPERTY(int, C, 0)  // missiles that the base holds
  PROPERTY(float, EffectD, 0)
  PROPERTY(float, EffectS, 0)

  virtual int getMaxLevel() const { return maxLevel_; }
  virtual int getLevel() const { return level_; }
  virtual void setLevel(int level);
  virtual int getTime() const { return time_; }  // seconds, with the alliance's technology
  virtual int getEffect() const;                 // with its base's missile buff, for "m1"
  virtual void setEffect(int effect) { effect_ = effect; }
  virtual int getNextEffect() const;
  virtual void setNextEffect(int effect) { nextEffect_ = effect; }

#define VALUE(Type, Name) \
  virtual Type get##Name() const { return Name##_; }
  VALUE(int, Res)
  VALUE(int, MaxRes)
  VALUE(int, MaxEffect)
  VALUE(float, MaxEffectD)
  VALUE(float, MaxEffectS)
  VALUE(int, URes)
  VALUE(float, NextEffectD)
  VALUE(float, NextEffectS)
  VALUE(int, NextRes)
  VALUE(int, NextLevelNeedTcLevl)
  VALUE(int, UpgradeNeedTime)
  VALUE(int, UpgradeNeedRes)
  VALUE(int, BoostTime)
  VALUE(int, BosstTimeMax)
  VALUE(int, NextbosstTime)
  VALUE(int, R)
  VALUE(int, N)
  VALUE(int, Dur)
  VALUE(int, Br)
  VALUE(float, DamagePersent)
  VALUE(float, NextdamagePersent)
  VALUE(float, DamagePersentMax)
#undef VALUE

  void resetProducerTime();  // the alliance's technology has changed

 private:
  const Json::Value& row(int level) const;
  void load();
  void levelChanged();
  int producerTime() const;
  int buffed(int effect) const;

  const Home home_;
  std::string kind_;
  int maxLevel_ = 0, level_ = 0, time_ = 0, effect_ = 0, nextEffect_ = 0;
  int Res_ = 0, MaxRes_ = 0, MaxEffect_ = 0, URes_ = 0, NextRes_ = 0, NextLevelNeedTcLevl_ = 0,
      UpgradeNeedTime_ = 0;
  int UpgradeNeedRes_ = 0, BoostTime_ = 0, BosstTimeMax_ = 0, NextbosstTime_ = 0, R_ = 0, N_ = 0, Dur_ = 0,
      Br_ = 0;
  float MaxEffectD_ = 0, MaxEffectS_ = 0, NextEffectD_ = 0, NextEffectS_ = 0;
  float DamagePersent_ = 0, NextdamagePersent_ = 0, DamagePersentMax_ = 0;
};
