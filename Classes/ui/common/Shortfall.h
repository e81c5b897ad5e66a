// Paying in a resource, and with gold for what is missing of it:
//
//   payOrOffer(cost_, this, call(this, &Page::upgrade));
//
//   void Page::upgrade(bool ifFillRes) {
//     if (ifFillRes && refusedByStorages(cost_, "goldTurnLackRc")) return close();
//     if (!DvGM::shared()->checkGoldShowOnUICtrl(cost_.gold(), window_)) return close();
//     cost_.pay();
//     …
#pragma once

#include "Classes/core/Prelude.h"
#include "Classes/core/Resource.h"
#include "engine/scene/Node.h"

// A price in one resource. Each question is answered by what the own account holds at that moment.
struct Cost {
  Resource resource = Resource::rb;
  int amount = 0;

  int lacking() const;
  int gold() const;  // for what is lacking; 0 when nothing is
  bool exceedsStorages() const;
  void pay() const;  // the stock as far as it goes, and the gold for the rest
};

inline constexpr int kOfferTag = 92;

struct OfferLook {
  int z = 101, tag = kOfferTag;
  bool needsVault = false;  // without room for any uranium the answer is a toast, and the offer stays
};

// Runs `buy(false)` at once where the stock is enough. Otherwise it puts the offer into `parent`, unless one
// is there, and answers false; a yes closes the offer and runs `buy(true)`, never at more gold than was
// shown. `buy` makes its last checks and pays.
bool payOrOffer(Cost cost, Node* parent, Callback<bool> buy, const OfferLook& look = {});

// True after the toast and the arrow at a storage of that resource; the caller closes its window.
bool refusedByStorages(Cost cost, const char* key);
