// A dictionary by text that lists its entries in the order of their first storing.
#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// entries_ keeps the pairs in order, places_ the index of each key in it, and both must change
// together. Loops get the key writable, but changing it there would leave the old one in places_.
template <class Value>
class OrderedMap {
 public:
  using Entry = std::pair<std::string, Value>;

  // The pointer holds only until an entry is added or erased, since the vector may move its items.
  Value* find(const std::string& key) {
    const auto found = places_.find(key);
    return found == places_.end() ? nullptr : &entries_[found->second].second;
  }
  const Value* find(const std::string& key) const { return const_cast<OrderedMap*>(this)->find(key); }
  bool contains(const std::string& key) const { return places_.count(key) > 0; }

  Value& operator[](const std::string& key) {
    // The size is the index that a new entry will get; a known key keeps its place and value.
    const auto [place, fresh] = places_.try_emplace(key, entries_.size());
    if (fresh) entries_.emplace_back(key, Value());
    return entries_[place->second].second;
  }

  bool erase(const std::string& key) {
    const auto found = places_.find(key);
    if (found == places_.end()) return false;
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(found->second));
    const size_t gone = found->second;
    places_.erase(found);
    // Entries behind the gap moved up by one: after b is erased from a, b, c, the place of c goes
    // from 2 to 1.
    for (auto& [name, place] : places_) place -= place > gone;
    return true;
  }

  void clear() {
    entries_.clear();
    places_.clear();
  }
  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::vector<Entry> entries_;
  std::unordered_map<std::string, size_t> places_;
};

}  // namespace engine
