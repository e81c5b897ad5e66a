// The levels of the alliance's technologies and what they give. They last until a reply brings others, or the
// player's membership ends.
#pragma once

#include <json/value.h>

#include <map>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

enum AllianceTech {
  kTechRaOutput = 1,
  kTechRbOutput = 2,
  kTechRcOutput = 3,
  kTechMissileSpeed = 4,
  kTechBattleCredit = 5,
  kTechCommanderXp = 6,
  kTechReinforcements = 7,
  kTechBattleTime = 8,
  kTechCount = 8,
};

class AllianceTechModel : public Object {
 public:
  static AllianceTechModel* create() { return ReleasePool::add(new AllianceTechModel); }
  PROPERTY(int, Level, 0)
  PROPERTY(bool, IsTrain, false)
  PROPERTY(int, SkillXp, 0)  // over all levels
  PROPERTY(int, Blevel, 0)   // the highest level that the alliance's base allows
  PROPERTY(int, NeedCtv, 0)
};

class AllianceTechInfo : public Object {
 public:
  using Models = std::map<int, RefPtr<AllianceTechModel>>;

  static AllianceTechInfo* shareInstance();
  virtual bool init();
  // Takes the player's alliance, or none: what another one has researched ends. A record without "skill" says
  // nothing of the technologies.
  void readAlliance(const Json::Value& alliance);
  void readSkills(const Json::Value& skills);

  AllianceTechModel* getAllianceTechInfo(int id) const;
  void setAllianceTechInfo(int id, AllianceTechModel* model) { models_[id] = model; }
  virtual const Models& getAllianceTechDict() const { return models_; }
  virtual void setAllianceTechDict(Models models) { models_ = std::move(models); }

  float getAllianceBuff(int id) const;  // a factor; 1 without the technology
  int getAllianceBuffInt(int id) const;

 private:
  const Json::Value& valueOf(int id) const;

  Models models_;
  int alliance_ = 0;  // whose they are
};
