// The instance's shop: rewards for the points that the player has won.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"

class AllianceInsShopNode : public Node {
 public:
  CREATE(AllianceInsShopNode)
  void reloadData(const Json::Value& reply);
  void reloadTable(int count, int price);  // the offer touched last was bought

 private:
  const Json::Value& offerAt(int index) const;
  bool isLocked(const Json::Value& offer) const;
  int points() const;
  void fillCell(TableCell* cell, int index);
  void offerTouched(TableCell* cell, int index);

  Json::Value data_;  // the reply's "d"
  int selected_ = 0;
  WeakPtr<GridView> grid_;
  WeakPtr<Label> pointsLabel_;
};

std::string offerName(const Json::Value& offer);
// How often the offer can be bought before the own storages are full; what is no resource always finds room.
int purchasesWithRoom(const Json::Value& offer);
// The picture of an offer, 80 points large, with its level and count.
Sprite* addOfferIcon(Node* parent, const Json::Value& offer, Point middle);
