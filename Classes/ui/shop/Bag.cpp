/*
 * Turns what the player owns into key strings, and turns such a key back into a count, a framed
 * picture or a card action. ItemKey takes the text apart, and its kind decides who answers: the
 * item config of the base on show for gems, equipment and props, SoldierCardManager for cards.
 * That config is fetched anew on each call and may be null, which yields an empty list, a zero or
 * an empty slot. A Card holds nothing beyond its key and reads its settings row when asked.
 */
#include "Classes/ui/shop/Bag.h"

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/ItemIcons.h"

namespace {

const ItemConfig* inventory() { return currentItemConfig(ownBaseIsShown()); }

struct Look {
  std::string picture;
  float scale = 1;
};

Look lookOf(const Card& card) {
  if (card.kind == "soildercard") {
    const std::string troop = json::textAt(card.row(), "t");
    const bool golden = troop.find('h') != std::string::npos;
    return {"UI/soilders/" + rosterName(troop) + "_s.png", golden ? 0.83f : 0.9f};
  }
  // The first letter of the type is dropped: "x12" gives "UI/soilders/m12_n.png". For an empty
  // type the cut starts at 0, since substr(1) would throw.
  if (card.kind == "missilecard")
    return {"UI/soilders/m" + card.type.substr(!card.type.empty()) + "_n.png", 0.57f};
  if (card.kind == "herocard" && card.type.find('o') != std::string::npos)
    return {"UI/hero/" + card.type + ".jpg", 0.56f};
  return {"UI/items/" + card.plain() + "_s.png", 0.9f};
}

Sprite* emptySlot() {
  Sprite* slot = Sprite::create();
  slot->setFrame(kBagSlot);
  return slot;
}

Node* counted(Node* icon, int count) {
  addItemCount(icon, count);
  return icon;
}

Node* slotWith(const Look& look, int count) {
  Sprite* slot = emptySlot();
  addIcon(slot, look.picture, {slot->width() / 2, slot->height() / 2}, {.scale = look.scale, .z = 0});
  return counted(slot, count);
}

Node* getEquipSprite(const EquipmentModel& piece) {
  Sprite* icon = makePieceIcon(piece);
  if (!piece.getOwner().empty()) addIcon(icon, "EquIcon.png", {5, 4}, {.anchor = {0, 0}, .z = 4});
  return counted(icon, 1);
}

}  // namespace

// The list runs gems, equipment, props, cards. Without an inventory it is empty, cards included,
// although those come from another store.
std::vector<std::string> bagKeys(BagTab tab) {
  std::vector<std::string> keys;
  const ItemConfig* items = inventory();
  if (!items) return keys;
  if (tab == BagTab::All || tab == BagTab::Gems)
    for (const auto& [name, gems] : items->getDiamondData()) keys.push_back("diamond." + name);
  if (tab == BagTab::All || tab == BagTab::Equipment)
    for (const auto& [id, piece] : items->getEquipData()) keys.push_back("equipment." + id);
  if (tab != BagTab::All && tab != BagTab::Items) return keys;
  for (const auto& [key, count] : items->getGdata()) keys.push_back(key);
  for (const std::string kind : SoldierCardManager::kCategories)
    for (const std::string& name : SoldierCardManager::orEmpty()->keysOf(kind))
      keys.push_back(kind + "." + name);
  return keys;
}

// Gems are found by the bare name, "d2-3", props by the whole text, "protect.prt1". Cards are
// counted even without an inventory.
int ownedCount(const ItemKey& key) {
  if (key.isCard()) return SoldierCardManager::orEmpty()->countOf(key.kind, key.type, key.gtime);
  const ItemConfig* items = inventory();
  if (!items) return 0;
  if (const auto* gems = key.kind == "diamond" ? items->getDiamondData().find(key.name) : nullptr)
    return gems->num;
  const int* count = items->getGdata().find(key.text);
  return count ? *count : 0;
}

Node* getSpriteInBag(const std::string& text) {
  const ItemKey key(text);
  if (key.kind == "equipment" && inventory())
    if (const EquipmentModel* piece = inventory()->getEquipmenModel(key.name)) return getEquipSprite(*piece);
  const int count = ownedCount(key);
  if (count <= 0) return emptySlot();
  if (key.kind == "diamond") return counted(makeGemIcon(key.name, kBagSlot), count);
  if (!key.isCard()) return slotWith({"UI/items/" + key.text + "_s.png", 0.9f}, count);
  const Card card(key);
  // A soldier card shows troops instead of cards: 3 cards with a soilderNum of 20 show 60. Once
  // put aside, it counts as one. The product is formed as a double, as two large ints could
  // overflow.
  const int each = card.kind == "soildercard" && !card.putAside() ? json::intAt(card.row(), "soilderNum") : 1;
  return slotWith(lookOf(card), truncated(static_cast<double>(count) * each));
}

// --- Cards

const Json::Value& Card::row() const { return json::at(DvConfig::shared()->getPropConfig(), kind, type); }

// Granted at 1700000000 with an "expire" of 86400, a card has 6400 seconds left at server time
// 1700080000. The result is negative after expiry, and 0 for a card put aside.
int Card::timeLeft() const {
  return putAside() ? 0
                    : addClamped(json::toInt(gtime), int64_t{json::intAt(row(), "expire")} - serverTime());
}

bool Card::refuseExpired() const {
  if (timeLeft() > 0) return false;
  showToast(tr(kind) + tr("alreadyOverdue"));
  return true;
}

bool Card::take(int count) const {
  if (count < 1 || count > ownedCount(*this)) return false;
  SoldierCardManager::orEmpty()->removeCards(kind, type, gtime, count);
  return true;
}

// Drops the whole stack at once. The server is told the kind and type, without the second of the
// grant.
void Card::throwAway() const {
  SoldierCardManager::orEmpty()->removeCards(kind, type, gtime, ownedCount(*this));
  if (kind == "soildercard")
    NetAPI::shareInstance()->throwSoldierCard(type);
  else
    NetAPI::shareInstance()->throwItemCard(kind, type);
  toast(kind == "soildercard"  ? "soildierCardThrowed"
        : kind == "herocard"   ? "heroCardThrowed"
        : kind == "heroJfBook" ? "jfBookThrowed"
                               : "CardTheDiscarded");
}
