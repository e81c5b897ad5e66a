// The card of one offer in the shop's list: its front with name, picture, limits and price, and for some a
// back with the description.
#pragma once

#include "Classes/STL/Widgets.h"
#include "Classes/ui/shop/ShopGoods.h"

class DVProtectLabel;

class ShopCard : public Sprite {
 public:
  static constexpr const char* kGround = "shop_small_bg.png";

  CREATE(ShopCard)
  using Sprite::init;
  // `place` in the list: the gold packs at two of them carry a banner. `onInfo` gets the card.
  bool init(const Offer& offer, int place, Callback<Node*> onInfo);

  void showBack(bool back);
  void dim();  // it cannot be had now
  DVProtectLabel* shieldLabel() const;

 private:
  void addBuilder(const Offer& offer);
  void addMap(const Offer& offer);
  void addBuilding(const Offer& offer);
  void addCount(const DVBuildingInfo& count, float right);
  void addBuildTime(int seconds);
  void addGoods(const Offer& offer, int place);
  void addGoldPack(const Offer& offer, int place);
  void addPublisherPage();
  void addShield(const Offer& offer);
  void addEquipment(const Offer& offer);
  void addDiscount(const Offer& offer);
  void addPrice(const Offer& offer, float size, float iconGap);
  DVLabel* addLine(const std::string& text, float y, float size, Color color = kWhite);
  void addDetail(const std::string& text);

  std::string key_;
  WeakPtr<Node> front_, bright_, back_;  // `bright_`: what is never dimmed
  WeakPtr<DVLabel> name_;
  WeakPtr<Node> shield_;
};
