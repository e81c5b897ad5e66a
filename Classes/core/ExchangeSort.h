// Puts a list in rising order of a number by exchanging each entry with the first smallest one behind it.
// That is not stable, and the screens' order of equal entries rests on it. An entry without a number keeps
// its place.
#pragma once

#include <optional>
#include <utility>
#include <vector>

template <class Entry>
void sortByExchange(std::vector<Entry>& list, auto numberOf) {
  const auto number = [&](const Entry& entry) { return std::optional<int>(numberOf(entry)); };
  for (auto place = list.begin(); place != list.end(); ++place) {
    if (!number(*place)) continue;
    auto smallest = place;
    for (auto other = place + 1; other != list.end(); ++other)
      if (number(*other) && number(*other) < number(*smallest)) smallest = other;
    std::iter_swap(place, smallest);
  }
}
