// A slot of a troop or a cell of the bag: a piece of equipment, the shadow of what belongs there, or nothing.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class EquipmentModel;

class DVEquipIcon : public Sprite {
 public:
  CREATE(DVEquipIcon)
  // A slot ("d", "df", "l", "s") and a troop's group ("s", "t", "a") name a shadow; "" for none.
  virtual bool init(const std::string& slot, const std::string& troopType);

  void setEquipNameString(const std::string& name, const std::string& eid, int quality, int level);
  // Shows the shadow in place of a null piece, which stands for an id that the inventory does not hold.
  void show(const EquipmentModel* piece, const std::string& slot = "", const std::string& troopType = "");
  void takeOff();
  void takeOffAndShowShadow(const std::string& slot, const std::string& troopType);

  PROPERTY(std::string, EId, "")
  PROPERTY(WeakPtr<Sprite>, WSprite, nullptr)  // the piece or the shadow
  virtual bool getIsEquipEnable() const { return usable_; }
  virtual void setIsEquipEnable(bool usable);  // else it is pale

 private:
  using Sprite::init;
  void put(Sprite* picture);

  bool usable_ = true;
};

// A slot in the smithy, which can be the chosen one.
class SmithEquipIcon : public DVEquipIcon {
 public:
  CREATE(SmithEquipIcon)
  bool init(const std::string& slot, const std::string& troopType) override;
  void setFrameVisible(bool visible) { frame_->setVisible(visible); }

 private:
  WeakPtr<Sprite> frame_;
};
