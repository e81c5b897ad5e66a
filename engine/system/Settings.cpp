/*
 * Holds named values as one JSON object in memory, with a file behind it. Getters look in the lent
 * values first and then in the stored ones; setters all meet in `set`, which notes a change for
 * `flush` to write. `load` comes first, since without a path `flush` writes nothing. There is no
 * lock, so callers keep to one thread.
 */
#include "engine/system/Settings.h"

#include <json/writer.h>

#include <cstdio>
#include <fstream>
#include <iterator>
#include <limits>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/JsonText.h"

namespace engine {

Settings& Settings::shared() {
  static Settings settings;
  return settings;
}

void Settings::load(std::string path) {
  path_ = std::move(path);
  Files::shared().guard(path_);
  values_ = Json::objectValue;
  changed_ = false;
  std::ifstream file(path_, std::ios::binary);
  if (!file) return;
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  bool intact;
  values_ = parseJsonObject(text, &intact);
  if (intact) return;
  // The damaged file is kept aside, since the next flush would write over it.
  const std::string aside = path_ + ".broken";
  warn("settings in %s are damaged; kept as %s", path_.c_str(), aside.c_str());
  std::rename(path_.c_str(), aside.c_str());
}

const Json::Value& Settings::value(const std::string& key) const {
  // A missing key yields a null value here and adds nothing, so the type checks in the getters
  // lead to the fallback.
  return (lent_.isMember(key) ? lent_ : values_)[key];
}

bool Settings::getBool(const std::string& key, bool fallback) const {
  const Json::Value& value = this->value(key);
  return value.isBool() || value.isNumeric() ? value.asBool() : fallback;
}

int Settings::getInt(const std::string& key, int fallback) const {
  const double value = getDouble(key, fallback);
  // Only NaN differs from itself; it would slip past both comparisons below and has no int to be
  // cast to.
  if (value != value) return fallback;
  constexpr auto low = std::numeric_limits<int>::min(), high = std::numeric_limits<int>::max();
  // Clamped before the cast, which is undefined out of range: 3e9 gives 2147483647, and 2.9 gives
  // 2.
  return value <= low ? low : value >= high ? high : static_cast<int>(value);
}

double Settings::getDouble(const std::string& key, double fallback) const {
  const Json::Value& value = this->value(key);
  return value.isNumeric() ? value.asDouble() : fallback;
}

std::string Settings::getText(const std::string& key, const std::string& fallback) const {
  const Json::Value& value = this->value(key);
  return value.isString() ? value.asString() : fallback;
}

void Settings::lend(const std::string& key, const std::string& value) { lent_[key] = value; }

void Settings::set(const std::string& key, Json::Value value) {
  // The loan ends even when the new value equals the stored one, so this stands before the early
  // return.
  lent_.removeMember(key);
  Json::Value& place = values_[key];
  if (place == value) return;
  place = std::move(value);
  changed_ = true;
}

void Settings::setBool(const std::string& key, bool value) { set(key, value); }
void Settings::setInt(const std::string& key, int value) { set(key, value); }
void Settings::setDouble(const std::string& key, double value) { set(key, value); }
void Settings::setText(const std::string& key, const std::string& value) { set(key, value); }

void Settings::flush() {
  if (!changed_ || path_.empty()) return;
  Json::StreamWriterBuilder builder;
  builder["emitUTF8"] = true;
  builder["useSpecialFloats"] = true;
  builder["indentation"] = " ";
  // After a failed write the mark stays, and the next flush tries again. Lent values are not
  // written.
  if (Files::replace(path_, Json::writeString(builder, values_))) changed_ = false;
}

}  // namespace engine
