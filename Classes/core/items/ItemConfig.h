// The inventory of one base: its equipment, and the gems, props and cards made with it. The one place where
// rewards from the server are applied to the player's state.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/items/DiamondManager.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/core/items/PropertyModel.h"

class ItemConfig : public Object {
 public:
  using Equipment = OrderedMap<RefPtr<EquipmentModel>>;  // by item id

  static ItemConfig* createWithData(const Json::Value& stock, const Json::Value& items);
  virtual bool initWithData(const Json::Value& stock, const Json::Value& items);

  const PropertyModel::Dictionary& getGdata() const { return PropertyModel::orEmpty()->getMyProperty(); }
  const DiamondManager::Dictionary& getDiamondData() const {
    return DiamondManager::orEmpty()->getDiamondDic();
  }
  const Equipment& getEquipData() const { return equipment_; }
  EquipmentModel* getEquipmenModel(const std::string& id) const;
  float getEquipmentAddValue(const std::string& id) const;

  void releaseWhenAttack();

  // Descriptions by category and name; the tables of this edition carry none.
  const Json::Value& getDescConfig() const { return descConfig_; }
  const Json::Value& getItemParamsByCategoryAndName(const std::string& category,
                                                    const std::string& name) const;

  void addEquipmentByInfo(const Json::Value& record, const std::string& id);
  void removeEquipMentEquipId(const std::string& id);
  void bindingEquipByInfo(const std::string& owner, const std::string& id);
  void releaseEquipByEqId(const std::string& id) { bindingEquipByInfo("", id); }

  void addaddDiamondByInfo(const std::string& key);
  void addItemByInfo(const std::string& key, int number);
  void removeItemByInfo(const std::string& key, int number);

  float getDiamondAddValue(const std::string& type, int level) const;
  int getpPropAddValue(const std::string& category, const std::string& name) const;

  // A reward list [{"name": "user.gold", "num", "n": {"level"}, "gtime", "ids"}, …]: applied, with one toast.
  void addItemsFromJson(const Json::Value& entries);
  void addItems(const Json::Value& entries);  // an older form, which knows fewer rewards
  void addItem(const std::string& key, int number, int levelOrTime, int id);
  void addHeroValue(const std::string& text);  // {"h1": {"data": {…}}, "h2": …, "jf": 5}
  // The record that the server would send for a new item.
  Json::Value getEquipPropByEqName(const std::string& key, int level) const;

  // `bought`: bought and used at once, else taken from the props.
  void useProtectByInfo(const std::string& name, bool bought);
  void useOrderByInfo(const std::string& name, bool bought);
  void useMagicByInfo(const std::string& name, bool bought);

 private:
  Equipment equipment_;
  Json::Value descConfig_ = 0;
};
