/*
 * Lists the paths into a JSON reply that are worth damaging, and damages one of them in a numbered
 * way. membersOf keeps one path for each group of alike entries, by comparing their likeness
 * texts. spoil follows such a path and replaces, removes or renames what it finds, in the reply
 * itself, so a path may lead nowhere after an earlier change.
 */
#include "tests/support/Spoiling.h"

#include <algorithm>
#include <cctype>
#include <climits>
#include <set>

#include "Classes/core/Json.h"

namespace spoiling {
namespace {

std::string withoutDigits(std::string name) {
  std::erase_if(name, [](unsigned char c) { return std::isdigit(c); });
  return name;
}

// Entries are alike when they differ only in numbers: "t1" and "t2" with the same members, but not two plain
// values "m1" and "m2".
std::string likeness(const std::string& name, const Json::Value& value) {
  const std::string stem = withoutDigits(name);
  // A plain value goes by its full name unless that is all digits: "m1" and "m2" stay apart, while
  // elements 0 and 1 of an array both give "" and count as one.
  if (!value.isObject() && !value.isArray()) return stem.empty() ? stem : name;
  std::set<std::string> inner;
  for (const std::string& member : json::members(value)) inner.insert(withoutDigits(member));
  std::string text = stem + "/";
  for (const std::string& member : inner) text += member + ",";
  return text;
}

void collect(const Json::Value& value, Member way, std::vector<Member>& found) {
  std::set<std::string> met;
  // The new last place is overwritten for each entry; way is a copy, so the caller's path stays as
  // it was.
  way.emplace_back();
  for (auto entry = value.begin(); entry != value.end(); ++entry) {
    way.back() = entry.key();
    if (!met.insert(likeness(way.back().asString(), *entry)).second) continue;
    found.push_back(way);
    collect(*entry, way, found);
  }
}

Json::Value* find(Json::Value& holder, const Json::Value& key) {
  // Checked first because operator[] on a missing name or index would create it.
  if (key.isString()) return json::has(holder, key.asString()) ? &holder[key.asString()] : nullptr;
  return holder.isArray() && key.asUInt() < holder.size() ? &holder[key.asUInt()] : nullptr;
}

Json::Value otherKind(const Json::Value& value) {
  // An object becomes an array of its values and an array an object with numbers as names: {"a":
  // 5} turns into [5], and [5, 6] into {"0": 5, "1": 6}.
  if (!value.isObject() && !value.isArray()) return json::parse(R"([1, {"1": []}])");
  Json::Value other(value.isObject() ? Json::arrayValue : Json::objectValue);
  for (const Json::Value& entry : value)
    (value.isObject() ? other[other.size()] : other[std::to_string(other.size())]) = entry;
  return other;
}

std::string longText() {
  std::string text;
  for (int i = 0; i < 20; ++i) text += "%s%n%9$d ../語\n";
  return text;
}

}  // namespace

std::vector<Member> membersOf(const Json::Value& reply) {
  std::vector<Member> found;
  collect(reply, {}, found);
  std::ranges::stable_sort(found, {}, &Member::size);
  return found;
}

std::string spoil(Json::Value& reply, const Member& member, size_t way) {
  Json::Value *holder = nullptr, *value = &reply;
  std::string path;
  for (const Json::Value& key : member) {
    holder = value;
    if (!(value = find(*holder, key))) return "";
    path += "/" + key.asString();
  }
  const std::pair<const char*, Json::Value> others[] = {
      {"INT_MAX", INT_MAX}, {"null", {}},      {"-7", -7},           {"of another kind", otherKind(*value)},
      {"1e300", 1e300},     {"a name", "x.9"}, {"INT_MIN", INT_MIN}, {"a long format", longText()}};
  static_assert(std::size(others) + 2 == kWays);
  // Ways 0 to 7 replace the value, 8 removes it, and 9 removes it and puts it back elsewhere.
  if (way < std::size(others)) {
    *value = others[way].second;
    return path + ": " + others[way].first;
  }

  const Json::Value& key = member.back();
  Json::Value taken;
  key.isString() ? holder->removeMember(key.asString(), &taken) : holder->removeIndex(key.asUInt(), &taken);
  if (way == std::size(others)) return path + ": absent";
  // "t1" comes back as "t2147483647". In an array of three, two remain after the removal and the
  // element goes to index 3, which leaves a null at index 2.
  if (key.isString())
    (*holder)[withoutDigits(key.asString()) + std::to_string(INT_MAX)] = taken;
  else
    (*holder)[holder->size() + 1] = taken;
  return path + ": under another name";
}

}  // namespace spoiling
