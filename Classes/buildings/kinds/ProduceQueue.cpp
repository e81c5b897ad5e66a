/*
 * Keeps waiting orders as a kind and a count per slot. add() raises the count of the kind's slot
 * or takes the first free one, and take() removes one order and moves free slots behind the busy
 * ones. A free slot has an empty name, which is how slotOf("") finds it. toJson() and fromJson()
 * translate to and from the server's list, whose entry 0, the order in production, is never kept
 * in a slot.
 */
#include "Classes/buildings/kinds/ProduceQueue.h"

#include <algorithm>

#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

bool ProduceQueue::init() {
  Name_.clear();
  OrderCount_ = 0;
  IsLeisure_ = true;
  return true;
}

bool ProduceQueue::putOrderToWorkshop() {
  OrderCount_ = addClamped(OrderCount_, 1);
  return true;
}

void ProduceQueue::activateWorkshopByName(const std::string& name) {
  Name_ = name;
  IsLeisure_ = false;
  OrderCount_ = 1;
}

std::string ProduceQueue::pickupOrder() {
  // Copied first, because init() clears the name when the last order leaves.
  const std::string kind = Name_;
  if (OrderCount_ <= 0) return kind;
  --OrderCount_;
  if (OrderCount_ == 0) init();
  return kind;
}

OrderQueue::OrderQueue() {
  for (int i = 0; i < kSlots; ++i) slots_.push_back(ProduceQueue::create());
}

ProduceQueue* OrderQueue::slotOf(const std::string& kind) const {
  for (ProduceQueue* slot : slots_)
    if (slot->getName() == kind) return slot;
  return nullptr;
}

bool OrderQueue::add(const std::string& kind) {
  // An empty kind must stop here: slotOf("") would return a free slot and count a nameless order
  // in it.
  if (kind.empty()) return false;
  if (ProduceQueue* slot = slotOf(kind)) return slot->putOrderToWorkshop();
  ProduceQueue* free = slotOf("");
  if (free) free->activateWorkshopByName(kind);
  return free;
}

std::string OrderQueue::take(int index) {
  if (index < 0 || index >= kSlots) return "";
  const std::string kind = slots_[index]->pickupOrder();
  // The stable form keeps busy slots in their order of arrival. With counts 1, 2, 0, 0, taking
  // from slot 0 brings the slot with 2 to the front, so an index held from before may now mean
  // another slot.
  std::stable_partition(slots_.begin(), slots_.end(),
                        [](const ProduceQueue* slot) { return !slot->getIsLeisure(); });
  return kind;
}

int OrderQueue::total(const std::function<int(const std::string&)>& ofOne) const {
  int sum = 0;
  // The product is formed in 64 bits and then clamped, so it cannot overflow. Free slots ask
  // ofOne("") too, but their count of 0 adds nothing.
  for (const ProduceQueue* slot : slots_)
    sum = addClamped(sum, int64_t{slot->getOrderCount()} * ofOne(slot->getName()));
  return sum;
}

Json::Value OrderQueue::toJson(const std::string& prefix, const std::string& inProduction) const {
  Json::Value entries(Json::objectValue);
  const auto append = [&](const std::string& kind, int count) {
    Json::Value& entry = entries[std::to_string(entries.size())];
    // Empty places are written as well, with "_n" false, so the entries keep the keys "0" to "4".
    entry["_n"] = count > 0 ? Json::Value(prefix + kind) : Json::Value(false);
    entry["_c"] = count;
  };
  append(inProduction, inProduction.empty() ? 0 : 1);
  for (const ProduceQueue* slot : slots_) append(slot->getName(), slot->getOrderCount());
  return entries;
}

std::string OrderQueue::fromJson(const std::string& prefix, const Json::Value& entries) {
  const auto kindAt = [&](int index) {
    const std::string name = json::textAt(entries, index, "_n");
    return name.starts_with(prefix) && json::intAt(entries, index, "_c") > 0 ? name.substr(prefix.size())
                                                                             : "";
  };
  for (ProduceQueue* slot : slots_) slot->init();
  // With nothing in production the waiting orders are not read, and the queue stays empty.
  if (kindAt(0).empty()) return "";
  // A boolean "_n" ends the list. Entries with another prefix or no count are skipped, and later
  // ones move up.
  for (int index = 1; index <= kSlots && !json::at(entries, index, "_n").isBool(); ++index) {
    if (kindAt(index).empty()) continue;
    // A free slot is certain: all were emptied above and at most kSlots entries are read.
    ProduceQueue* slot = slotOf("");
    slot->activateWorkshopByName(kindAt(index));
    slot->setOrderCount(json::intAt(entries, index, "_c"));
  }
  return kindAt(0);
}
