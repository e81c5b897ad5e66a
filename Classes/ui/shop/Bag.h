// What the player owns as items: the keys that a tab of the bag lists, their pictures, and the cards among
// them.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "Classes/ui/shop/ItemKey.h"
#include "engine/scene/Node.h"

enum class BagTab { All, Equipment, Gems, Items };
std::vector<std::string> bagKeys(BagTab tab);

inline constexpr const char* kBagSlot = "item_bg.png";
Node* getSpriteInBag(const std::string& key);  // an empty slot for ""

int ownedCount(const ItemKey& key);  // of a gem, a prop or a card

// The five kinds of cards work alike: each is usable for a time after its grant.
struct Card : ItemKey {
  explicit Card(const ItemKey& key) : ItemKey(key) {}

  const Json::Value& row() const;
  bool putAside() const { return gtime.empty(); }  // it can only be thrown away
  int timeLeft() const;
  bool refuseExpired() const;  // tells the player
  bool take(int count) const;  // false, and nothing taken, when there are fewer
  void throwAway() const;
};
