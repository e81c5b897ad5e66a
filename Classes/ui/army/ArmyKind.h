// A kind of troops or of missiles of the base shown, as the army panels name, number and draw it.
#pragma once

#include <string>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Resource.h"

class MissileModel;
class SoldierModel;

enum kSoldierType { kTypeTroop = 11, kTypeMissile = 12 };

inline constexpr int kDarkIds = 100;  // the second barracks' kinds count on from here

struct ArmyKind {
  kSoldierType type = kTypeTroop;
  int id = 1;

  static ArmyKind named(const std::string& name);
  bool operator==(const ArmyKind&) const = default;

  bool isMissile() const { return type == kTypeMissile; }
  bool isDark() const { return id > kDarkIds; }
  int rank() const { return isDark() ? id - kDarkIds : id; }  // the level of its building that opens it
  std::string name() const { return (isMissile() ? "m" : "c") + std::to_string(id); }
  const char* category() const { return isMissile() ? "missile" : "soilders"; }
  Resource resource() const { return isDark() ? Resource::rc : Resource::rb; }
  std::string picture(char size) const;  // 's', 'n' or 'l'
  std::string title() const;
  std::string lockedText() const;
  std::string statusText() const;  // why it cannot be upgraded; "" when it can

  // Null, or 0, for a kind that the army does not know.
  SoldierModel* troop() const;
  MissileModel* missile() const;
  int level() const;
  int unitCost() const;
  int status() const;  // SoldierConfig::Training
  struct Upgrade {
    int cost = 0, seconds = 0, centreLevel = 0;
  };
  Upgrade upgrade() const;
};

int darkKindsSwitchedOn();

// A kind's card is this picture, dressed with its portrait; a locked one is faint.
const char* cardPicture(bool locked);
void dressCard(Node* card, ArmyKind kind, bool locked);
DVLabel* addCardText(Node* card, const std::string& text, float size);

// The small yellow button that finishes something for gold. Hands back the price's label.
DVLabel* addFinishButton(Node* parent, Point place, Callback<Node*> action);

struct PageArrows {
  // Puts the arrows at the edges of a panel, and hands back their menu.
  Menu* addTo(Node* parent, Callback<Node*> onLeft, Callback<Node*> onRight);
  void setEnabled(bool enabled) const;

  WeakPtr<Button> left, right;
};
