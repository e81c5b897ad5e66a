// The gems of the base that was loaded last, by type and level, with their bonus.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/items/CurrentStock.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Property.h"

// One gem by itself.
class DiamondModel : public Object {
 public:
  CREATE(DiamondModel)
  virtual bool init(const Json::Value& record, const std::string& key);

  PROPERTY(std::string, Key, "")
  PROPERTY(int, Level, 0)
  PROPERTY(std::string, Name, "")
  PROPERTY(std::string, Owner, "")
};

class DiamondManager : public CurrentStock<DiamondManager> {
 public:
  struct Gems {
    int num = 0;
    float add = 0;  // per cent
  };
  using Dictionary = OrderedMap<Gems>;  // "type-level"

  virtual bool init(const Json::Value& stock);
  const Json::Value& getDiamondJson() const;  // the table: {type: {level: {"addPercent"}}}
  virtual const Dictionary& getDiamondDic() const { return gems_; }
  virtual void setDiamondDic(Dictionary gems) { gems_ = std::move(gems); }

  void addDiamondByInfo(const std::string& key, int number);
  void useDiamondyByInfo(const std::string& key, int number);
  float getAddPercentByKey(const std::string& key) const;
  void releaseWhenAttack() { gems_.clear(); }

 private:
  Dictionary gems_;
};
