/*
 * Fills a missile model from the missile tables in two steps. load reads the values of the top
 * level and those that stay as loaded, then levelChanged reads price, effect and the needs of the
 * next level. setLevel repeats the second step alone; the production time is renewed by
 * resetProducerTime. The missile buff is left out of the stored effect and multiplied in when the
 * effect is read.
 */
#include "Classes/core/army/MissileModel.h"

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "engine/base/Log.h"

MissileModel* MissileModel::create(const Json::Value& record, const std::string& kind, BaseBody* home) {
  auto* model = ReleasePool::add(new MissileModel(home));
  model->init(record, kind);
  return model;
}

MissileModel* MissileModel::createNew(const std::string& kind, BaseBody* home) {
  auto* model = ReleasePool::add(new MissileModel(home));
  model->initNew(kind);
  return model;
}

const Json::Value& MissileModel::row(int level) const {
  return json::at(DvConfig::shared()->getMissileConfig(), kind_, std::to_string(level));
}

bool MissileModel::init(const Json::Value& record, const std::string& kind) {
  kind_ = kind;
  level_ = json::intAt(record, "l");
  setC(json::intAt(record, "n"));
  load();
  return true;
}

// A new kind starts at level 1, and the count keeps its initial 0.
bool MissileModel::initNew(const std::string& kind) {
  kind_ = kind;
  level_ = 1;
  load();
  return true;
}

void MissileModel::load() {
  // The number of rows serves as the top level, so the rows must be numbered from "1" without
  // gaps. It must be known before the top row is read and before levelChanged compares against it.
  maxLevel_ = json::size(json::get(DvConfig::shared()->getMissileConfig(), kind_));
  const Json::Value &now = json::get(row(level_), "_data"), &top = json::get(row(maxLevel_), "_data");
  time_ = producerTime();
  R_ = json::intAt(now, "r");
  N_ = json::intAt(now, "n");
  Dur_ = json::intAt(now, "dur");
  Br_ = json::intAt(now, "br");
  MaxRes_ = json::intAt(row(maxLevel_), "resource", "rb");
  // These kinds work by a boost time; the others are measured by the single effect "d".
  if (kind_ == "m3" || kind_ == "m4" || kind_ == "m5") {
    BoostTime_ = json::intAt(now, "boostTime");
    BosstTimeMax_ = json::intAt(top, "boostTime");
  } else {
    MaxEffect_ = json::intAt(top, "d");
  }
  if (kind_ == "m3") {
    MaxEffectS_ = json::floatAt(top, "sBoost");
    MaxEffectD_ = json::floatAt(top, "dBoost");
  }
  if (kind_ == "m4") DamagePersentMax_ = json::floatAt(top, "dBoost");
  levelChanged();
}

// The technology factor divides the time: 100 seconds at 1.25 become 80. A factor of 0 or less
// gives 0 instead of a division by zero.
int MissileModel::producerTime() const {
  const float speed = AllianceTechInfo::shareInstance()->getAllianceBuff(kTechMissileSpeed);
  return speed > 0 ? truncated(json::floatAt(row(level_), "_data", "t") / speed) : 0;
}

void MissileModel::resetProducerTime() {
  log("missile %s, level %d: %d s at speed %.2f", kind_.c_str(), level_,
      json::intAt(row(level_), "_data", "t"),
      AllianceTechInfo::shareInstance()->getAllianceBuff(kTechMissileSpeed));
  time_ = producerTime();
  log("missile %s: now %d s", kind_.c_str(), time_);
}

void MissileModel::setLevel(int level) {
  level_ = level;
  levelChanged();
}

void MissileModel::levelChanged() {
  const bool atTop = level_ >= maxLevel_;
  // One past the top has no row, so that every value of the next level reads as 0 there.
  const Json::Value &nextRow = atTop ? json::kNull : row(level_ + 1), &next = json::get(nextRow, "_data");
  // A level above the top reads the top row: with ten rows, level 12 shows the price and effect of
  // level 10.
  const Json::Value& now = json::get(row(atTop ? maxLevel_ : level_), "_data");
  Res_ = json::intAt(row(atTop ? maxLevel_ : level_), "resource", "rb");
  NextRes_ = json::intAt(nextRow, "resource", "rb");
  UpgradeNeedRes_ = json::intAt(nextRow, "uresource", "rb");
  UpgradeNeedTime_ = json::intAt(next, "ut");
  NextLevelNeedTcLevl_ = json::intAt(nextRow, "_need", "techcenter.tc1", 0);
  if (kind_ == "m3") {
    // The boost time of "m3" stays that of the level at which the model was loaded.
    setEffectS(json::floatAt(now, "sBoost"));
    setEffectD(json::floatAt(now, "dBoost"));
    NextEffectS_ = json::floatAt(next, "sBoost");
    NextEffectD_ = json::floatAt(next, "dBoost");
  } else if (kind_ == "m4" || kind_ == "m5") {
    BoostTime_ = json::intAt(now, "boostTime");
    NextbosstTime_ = json::intAt(next, "boostTime");
    if (kind_ == "m4") {
      DamagePersent_ = json::floatAt(now, "dBoost");
      NextdamagePersent_ = json::floatAt(next, "dBoost");
    }
  } else {
    effect_ = json::intAt(now, "d");
    nextEffect_ = json::intAt(next, "d");
  }
}

// The buff belongs to "m1" alone: 200 at a factor of 1.25 gives 250, while other kinds return 200
// unchanged. Present and next effect both pass through here, so they can be compared.
int MissileModel::buffed(int effect) const {
  return kind_ == "m1"
             ? truncated(static_cast<float>(effect) * home_.buff(&DVBuffInfo::getSoldierBuffMissileAdd))
             : effect;
}

int MissileModel::getEffect() const { return buffed(effect_); }
int MissileModel::getNextEffect() const { return buffed(nextEffect_); }
