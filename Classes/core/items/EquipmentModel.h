// One piece of equipment: its bonus, its price, and what the smithy makes of it next.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Json.h"
#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class EquipmentModel : public Object {
 public:
  static EquipmentModel* create(const Json::Value& record, const std::string& key);
  virtual bool init(const Json::Value& record, const std::string& key);

  PROPERTY(std::string, Key, "")
  PROPERTY(std::string, Name, "")
  PROPERTY(std::string, Owner, "")  // the troop that wears it; "" when free
  PROPERTY(std::string, Type, "")
  PROPERTY(float, Base, 0)
  PROPERTY(int, MaxLevel, 0)
  PROPERTY(int, SLevel, 0)
  PROPERTY(int, SuccessRate, 0)  // per cent, of the next step in the smithy
  PROPERTY(int, NeedCredit, 0)
  PROPERTY(int, NeedGold, 0)
  PROPERTY(int, SellCredit, 0)

  virtual int getLevel() const { return level_; }
  virtual void setLevel(int level);
  virtual int getP() const { return quality_; }
  virtual void setP(int quality);
  virtual std::string getTarget() const { return target_; }
  // The item after the next step; null at the top of the last quality.
  virtual EquipmentModel* getNewEquip() const { return next_; }
  virtual void setNewEquip(EquipmentModel* next) { next_ = next; }

  float getAddValue() const { return addValue_; }
  bool isEquipmentUpgradeable() const;  // there is a next quality
  void calculateAddValue();
  void updateNextEquip();
  void transEquipment();  // becomes its next quality

 private:
  void describe(const std::string& name, int level, int quality);

  const Json::Value* rows_ = &json::kNull;  // the rows of this piece in the tables, by level
  int level_ = 1, quality_ = 1;
  float addValue_ = 0;
  std::string target_;
  RefPtr<EquipmentModel> next_;
};
