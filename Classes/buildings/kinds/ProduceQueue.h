// The orders that wait at a barracks or a missile base: four slots of one kind each, served from the front.
#pragma once

#include <json/value.h>

#include <functional>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

// One slot of the queue.
class ProduceQueue : public Object {
 public:
  CREATE(ProduceQueue)
  virtual bool init();  // empties the slot
  PROPERTY(std::string, Name, "")
  PROPERTY(int, OrderCount, 0)
  PROPERTY(bool, IsLeisure, true)

  bool putOrderToWorkshop();
  void activateWorkshopByName(const std::string& name);
  std::string pickupOrder();
};

class OrderQueue {
 public:
  static constexpr int kSlots = 4;
  using Slots = std::vector<RefPtr<ProduceQueue>>;

  OrderQueue();
  const Slots& slots() const { return slots_; }
  ProduceQueue* slotOf(const std::string& kind) const;  // "" finds a free one
  bool add(const std::string& kind);                    // false when other kinds fill every slot
  std::string take(int index);                          // one order; "" from a free slot
  int total(const std::function<int(const std::string& kind)>& ofOne) const;

  // The server's forms have the order in production in front, and `prefix` before every kind.
  Json::Value toJson(const std::string& prefix, const std::string& inProduction) const;
  std::string fromJson(const std::string& prefix, const Json::Value& entries);  // gives the one in production

 private:
  Slots slots_;
};
