// The key of an offer or of a thing in the bag, taken apart: "protect.prt1", "diamond.d2-3" (type and level),
// "equipment.sd11_1" (the same), "herocard.1700000000-a1" (the second of its grant, and type).
#pragma once

#include <string>

struct ItemKey {
  explicit ItemKey(const std::string& text);
  ItemKey(const std::string& kind, const std::string& name) : ItemKey(kind + "." + name) {}

  bool isBuff() const { return kind.ends_with("Buff"); }
  bool isCard() const;
  std::string plain() const { return kind + "." + type; }  // of its texts and pictures

  std::string text, kind, name;
  std::string type;  // the name without level or second
  std::string level = "1";
  std::string gtime;  // "" for a card that the server has put aside as expired
};

std::string shopItemDisplayName(const std::string& key);
