// The numbers of one battle that the uploads, the HUD and the report need. The battle logic owns it.
#pragma once

#include <json/value.h>

#include <map>
#include <string>

#include "Classes/core/Prelude.h"
#include "Classes/core/Resource.h"
#include "engine/base/Object.h"

class BattleRecordMgr : public Object {
 public:
  CREATE(BattleRecordMgr)
  bool init();
  static BattleRecordMgr* share();    // logs when there is none
  static BattleRecordMgr* running();  // logs nothing: for code that also runs outside a battle

  Resources storageLoot;  // with the headquarters'
  Resources producerLoot, bastionLoot;
  int boxnum = 0;         // chests broken
  int destroyedLife = 0;  // with the damage that was there before
  int damageDealt = 0;    // by the hits of this battle
  int totalLife = 0;
  bool headquartersDown = false;

  Resources loot() const { return storageLoot + producerLoot + bastionLoot; }
  float dPert() const;  // destruction, 0 to 1
  int starsAt(float percent) const;
  int creditByDamagePert(float destruction) const;
  static int creditShare(float credit, float destruction);
  void refreshBuildingLifes();  // counts the damage that the base had before the attack

  void includeBuildingLifeByBid(int bid, const std::string& category, const std::string& name, int life,
                                int lifeMax);
  void includeBulletNumById(int bid, const std::string& category, const std::string& name, int num);
  void includeHeroLifeById(const std::string& hid, const std::string& kind, int life, int lifeMax, int damage,
                           int range);
  void includeFheroLifeById(const std::string& hid, const std::string& kind, int life, int lifeMax,
                            int damage, int range);
  void includeRespByBid(int bid, const std::string& category, const std::string& name, int amount);

  // These parts have the form of the uploads. All but the ammunition are emptied after each upload.
  Json::Value getBuild() const;
  const Json::Value& getAmmo() const { return ammo_; }
  const Json::Value& getHero() const { return hero_; }
  const Json::Value& getHerof() const { return herof_; }
  const Json::Value& getResp() const { return resp_; }
  void cleanResP() { resp_.clear(); }
  void cleanBuildingLifeData() { lives_.clear(); }
  void cleanHeroLifeData();

 private:
  struct Life {
    std::string key;
    int life = 0, lifeMax = 0;
  };
  std::map<int, Life> lives_;  // by bid, not by name: hits are too many to build a text for each
  Json::Value ammo_{Json::objectValue}, hero_{Json::objectValue}, herof_{Json::objectValue},
      resp_{Json::objectValue};
};
