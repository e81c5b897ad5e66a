// The static configuration: "config.dat" and "dailyReward.json", parsed anew only when an update has brought
// others. Getters hand out the one shared value; copy it to change it. The message and active-event
// configurations are the server's and come with the log-in.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Json.h"
#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

// The sections of "config.dat": name of the getter, and member of the file.
#define CONFIG_SECTIONS(SECTION)                 \
  SECTION(EquipConfig, "equipment")              \
  SECTION(EquipPConfig, "equipmentP")            \
  SECTION(SoldierConfig, "soilders")             \
  SECTION(SoldierPConfig, "soilderP")            \
  SECTION(DailyTaskConfig, "dailyTask")          \
  SECTION(MissileConfig, "missile")              \
  SECTION(DailySign, "dailySign")                \
  SECTION(LevelProtectConfig, "robResourceRate") \
  SECTION(VipInfoConfig, "vipConfig")            \
  SECTION(HeroesConfig, "hero")                  \
  SECTION(HeroSkillConfig, "heroSkill")          \
  SECTION(AllianceTechConfig, "allianceTech")

// Owns the parsed tree together with pointers into it and separate copies of parts of it.
// References to the pointed-at sections die when `init` parses again, so fetch them afresh after
// each loading instead of storing them.
class DvConfig : public Object {
 public:
  static DvConfig* shared();
  virtual bool init();

  const Json::Value& getConfig() const { return config_; }
// Dereferences without a check: the pointer is never null, since it starts at the shared null
// value and `init` moves it to a section.
#define SECTION(Name, member) \
  const Json::Value& get##Name() const { return *Name##_; }
  CONFIG_SECTIONS(SECTION)
#undef SECTION
  const Json::Value& getPropConfig() const { return props_; }
  // Sections keep their names from the file here, so a building's description is found under its
  // category first.
  const Json::Value& getBuildingConfig() const { return buildings_; }
  const Json::Value& getDailyRewardConfig() const { return dailyReward_; }
  const Json::Value& getBufferConfig() const { return buffs_; }
  const Json::Value& getHeroDataConfig() const;
  const Json::Value& getHeroWindowConfig() const;
  // The hero section without its "data" member; a section that is not an object is passed on
  // unchanged.
  const Json::Value& getHeroNoDataConfig() const { return heroesWithoutData_; }

  virtual const Json::Value& getMessageConfig() const { return messages_; }
  virtual void setMessageConfig(const Json::Value& value) { messages_ = value; }
  virtual const Json::Value& getActiveConfig() const { return active_; }
  virtual void setActiveConfig(const Json::Value& value) { active_ = value; }
  virtual const Json::Value& getBasementMapConfig() const { return basementMap_; }
  // Lasts until `init` parses changed tables, which puts the file's map back; an `init` that finds
  // the same texts keeps it.
  virtual void setBasementMapConfig(const Json::Value& value) { basementMap_ = value; }

  PROPERTY(int, EdaTime, 0)  // seconds before another alliance can be joined
  int getMagicRecoverSpeed() const { return magicRecoverSpeed_; }
  // In seconds, like the magic one: 5 in the file is held as 300.
  int getOrderRecoverSpeed() const { return orderRecoverSpeed_; }
  int getAttackFriendOrder() const { return attackFriendOrder_; }

  // Levels are looked up by their decimal text, so level 7 reads "level", "7", "xp".
  int userXpByLevel(int level) const;
  int userMaxOrderByLevel(int level) const;
  int userMaxMagicByLevel(int level) const;
  const Json::Value& attackBarrierInfoByLevel(int level) const;
  // Zero below half damage, whatever the levels; `fraction` is the damage as a part of 1, not a
  // percentage.
  int getCreditByDamagePersent(int attackerLevel, int defenderLevel, float fraction) const;

  std::string getSoldierPath() const { return "UI/soldierres"; }
  // `kind` is "plist" or "pvr": name "a" with "plist" gives "UI/soldierres/soldier_a.plist".
  std::string getSoldierPathByName(const std::string& name, const std::string& kind) const;

 private:
// Starting at the shared null value lets the getters be called before the first `init`.
#define SECTION(Name, member) const Json::Value* Name##_ = &json::kNull;
  CONFIG_SECTIONS(SECTION)
#undef SECTION
  Json::Value config_, props_, buildings_, buffs_, dailyReward_, heroesWithoutData_, messages_, active_,
      basementMap_;
  int magicRecoverSpeed_ = 0, orderRecoverSpeed_ = 0, attackFriendOrder_ = 0;
};
