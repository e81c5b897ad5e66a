// What the smithy has asked of the server and not yet heard of: at most one piece and one set of gems, which
// are out of the bag meanwhile. An answer is booked here, exactly as it was ordered, whichever window is open
// by then; the windows hear of it afterwards, also of an order that got no answer.
#pragma once

#include <array>
#include <string>

#include "Classes/core/items/EquipmentModel.h"
#include "engine/base/Singleton.h"

class SmithOrders : public Object {
 public:
  // Notifications.
  static constexpr const char* kPieceDone = "SmithPieceDone";  // with the status, or ""
  static constexpr const char* kGemsDone = "SmithGemsDone";    // with the new gem's key, or ""

  struct Strengthening {
    RefPtr<EquipmentModel> piece;
    int credit = 0, gold = 0;  // what is charged
    bool withGold = false;     // a failure then costs no level
    bool inForge = false;      // the forge has other rules for a failure
  };
  using Gems = std::array<std::string, 4>;  // keys of one level

  static SmithOrders* shared() { return Singleton<SmithOrders>::get(); }
  void init();

  void strengthen(Strengthening order);
  void compose(const Gems& gems);
  EquipmentModel* pieceInWork() const {
    return pieceStock_.isCurrent() ? strengthening_.piece.get() : nullptr;
  }
  const Gems* gemsInWork() const { return gemStock_.isCurrent() ? &gems_ : nullptr; }

 private:
  // An order ends with the inventory it was given for: the next log-in brings its outcome.
  struct Stock {
    bool isCurrent() const;
    WeakPtr<Object> inventory;
  };

  void smithEquipRequestCallback(const std::string& status);
  void smithDiamondRequestCallback(const std::string& kind);
  void giveUpPiece();
  void giveUpGems();
  void endPiece(const std::string& status);
  void endGems(const std::string& result);

  Strengthening strengthening_;
  Gems gems_;
  Stock pieceStock_, gemStock_;
};
