// The account of one base: profile, currencies, resources with their caps, army housing, VIP and alliance
// standing. Changes go through the setters: they reach the HUD and the buildings.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"
#include "engine/scene/Node.h"

class NetAccount : public Object {
 public:
  PROPERTY(Json::Value, AllianceInfo, Json::Value())
  PROPERTY(bool, BelongPlayer, false)  // true only for the own base's account
  PROPERTY(Json::Value, Akb, Json::Value())
  PROPERTY(std::string, PId, "")
  PROPERTY(std::string, Pic, "")
  PROPERTY(int, MaxXp, 0)
  PROPERTY(int, Magic, 0)
  PROPERTY(int, MaxMagic, 0)
  PROPERTY(int, LastUsemagic, 0)
  PROPERTY(int, RegDate, 0)
  PROPERTY(int, Workers, 0)
  PROPERTY(int, Order, 0)
  PROPERTY(int, LastUseorder, 0)
  PROPERTY(int, LoginDay, 0)
  PROPERTY(int, LoginCount, 0)
  PROPERTY(int, Migrated, 0)
  PROPERTY(int, MaxOrder, 0)
  PROPERTY(int, BarrackLevel, 0)
  PROPERTY(int, Barrack2Level, 0)
  PROPERTY(int, BasementLevel, 0)
  PROPERTY(int, BattleCost, 0)
  PROPERTY(int, BuyGoldCoins, 0)
  PROPERTY(int, UsingMapId, 0)
  PROPERTY(std::vector<int>, OwnMapIds, {})  // not in use: the maps are in OwnMapIdsArray
  PROPERTY(std::vector<int>, OwnMapIdsArray, {})
  PROPERTY(int, AllianceCtv, 0)
  PROPERTY(int, AllianceCsv, 0)
  PROPERTY(int, AlliancePos, 0)
  PROPERTY(int, AllianceCtvLimit, 0)

  // Setters that tell others of the change.
#define ACCOUNT_VALUE(Type, Name)                    \
 public:                                             \
  virtual Type get##Name() const { return Name##_; } \
  virtual void set##Name(Type value);                \
                                                     \
 protected:                                          \
  Type Name##_{};
  ACCOUNT_VALUE(std::string, Name)
  ACCOUNT_VALUE(int, GameId)
  ACCOUNT_VALUE(int, Level)
  ACCOUNT_VALUE(int, Credit)
  ACCOUNT_VALUE(int, Gold)
  ACCOUNT_VALUE(int, Xp)
  ACCOUNT_VALUE(int, Protect)
  ACCOUNT_VALUE(int, Population)
  ACCOUNT_VALUE(int, MaxPopulation)
  ACCOUNT_VALUE(int, Ra)
  ACCOUNT_VALUE(int, Rb)
  ACCOUNT_VALUE(int, Rc)
  ACCOUNT_VALUE(int, MaxRa)
  ACCOUNT_VALUE(int, MaxRb)
  ACCOUNT_VALUE(int, MaxRc)
  ACCOUNT_VALUE(int, Warpoint)
  ACCOUNT_VALUE(int, MissileNumber)
  ACCOUNT_VALUE(int, MaxMissileNumber)
  ACCOUNT_VALUE(int, VipLevel)
  ACCOUNT_VALUE(std::string, LevelIconType)
#undef ACCOUNT_VALUE

 public:
  void setValueWithJson(const Json::Value& user, const Json::Value& extra);
  void setRaUI(int value, bool refresh);
  void setRbUI(int value, bool refresh);
  void setRcUI(int value, bool refresh);
  void addGold(int amount);
  void addBuyGoldCoins(int gold);         // the VIP level rises with it
  void buyGoldSuccessWithType(int type);  // 0 is the month card, 1 the pack "g0", 2 "g1", …
  void addMapToOwerMap(int id);
  void removeLevel();  // ends the level-up presentation
  void tip() {}        // the presentation's last step, which has nothing to do
};

// The account that a base holds.
class PlayerNetAccount : public NetAccount {
 public:
  ~PlayerNetAccount() override;
};
