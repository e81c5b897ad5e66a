// Offers for gold, and paying in a resource with gold for what is missing of it:
//
//   payOrOffer(cost_, this, call(this, &Page::upgrade));
//
//   void Page::upgrade(bool ifFillRes) {
//     if (!mayUpgrade() || !DvGM::shared()->checkGoldShowOnUICtrl(cost_.gold(), nullptr)) return;
//     cost_.pay();
//     …
//
// An offer opens when nothing stands in its way that gold cannot help. When the player says yes, the world
// has gone on: the deed asks its question again, and what the offer costs is reckoned anew. What has become
// dearer is offered anew.
#pragma once

#include <functional>

#include "Classes/core/Prelude.h"
#include "Classes/core/Resource.h"
#include "engine/scene/Node.h"

class ModalWindow;

// A price in one resource. Each question is answered by what the own account holds at that moment.
struct Cost {
  Resource resource = Resource::rb;
  int amount = 0;

  int lacking() const;
  int gold() const;              // for what is lacking; 0 when nothing is
  bool exceedsStorages() const;  // gold makes up only for what they could hold
  void pay() const;              // the stock as far as it goes, and the gold for the rest
};

inline constexpr int kOfferTag = 92;

struct OfferLook {
  int z = 101, tag = kOfferTag;
};

struct GoldOffer {
  std::function<int()> price;  // now, or kOver when there is nothing to pay for any more
  std::function<ModalWindow*(int gold, const Callback<Node*>& yes)> question;
  Callback<int> accept;  // takes the gold, which is never more than was shown
};
inline constexpr int kOver = -1;
// Puts the question into `parent`, unless one is there.
void offerForGold(const GoldOffer& offer, Node* parent, const OfferLook& look = {});

// The price of time falls while a question names it. Then the question gives way to the one that `again`
// makes, in the same place, so that the player reads what he is charged.
void followPrice(ModalWindow* question, int shown, std::function<int()> price,
                 std::function<ModalWindow*()> again);

// Runs `buy(false)` at once where the stock is enough. Otherwise it offers the rest for gold and answers
// false; a yes runs `buy(true)`, or `buy(false)` if the stock has become enough. `buy` makes its last checks
// and pays.
bool payOrOffer(const std::function<Cost()>& cost, Node* parent, const Callback<bool>& buy,
                const OfferLook& look = {});
bool payOrOffer(Cost cost, Node* parent, const Callback<bool>& buy, const OfferLook& look = {});

// True after the toast and the arrow at a storage of that resource; the caller closes its window.
bool refusedByStorages(Cost cost, const char* key);
