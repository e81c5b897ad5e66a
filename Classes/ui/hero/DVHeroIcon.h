// A hero's portrait in the frame of his quality, with his level and state; or a place without a hero. It is
// placed by its lower-left corner.
#pragma once

#include <json/value.h>
#include <string>

#include "Classes/core/army/HeroModel.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"

class DVSoldierLevelStar;

enum kHeroLvType { kHeroLvEmpty, kHeroLvFighter, kHeroLvCommander, kHeroLvOnOffer, kHeroLvLocked };

class DVHeroIcon : public Node {
 public:
  static constexpr Point kMiddle{80, 80};

  CREATE(DVHeroIcon)
  bool init() override;

  void setHeroLvType(kHeroLvType type) { type_ = type; }  // before setHeroInfo and setHeroJsonInfo
  void setHeroInfo(HeroModel* hero);                      // null: an empty place
  void setHeroJsonInfo(const Json::Value& place);         // a place that VIPs can buy: {"vip", "gold"}
  void setLightSelect(bool lit);
  void setStateBgVisible(bool visible);
  void showPortraitOnly();
  void resetLevel();
  void resetStateIcon();
  void setCategorySprite(const std::string& roster);
  void offerSale();
  void changeSoulItem(Node* sender);

  HeroModel* getModel() const { return hero_; }
  bool getIsSelected() const { return light_->visible(); }
  kHeroLvType getLvType() const { return type_; }
  const Json::Value& getVipJsonData() const { return place_; }
  DVSoldierLevelStar* badge() const;

 private:
  RefPtr<HeroModel> hero_;
  kHeroLvType type_ = kHeroLvEmpty;
  Json::Value place_;
  WeakPtr<Node> face_, badge_;
  WeakPtr<Sprite> light_, stateBg_, roster_, state_;
};

DVHeroIcon* addHeroIcon(Node* parent, HeroModel* hero, kHeroLvType type, Point corner, int z = 2);
