/*
 * Loads the settings and the tables and answers lookups in them. The settings come first, because
 * config.dat is unscrambled with them; footprints are read from their own files when first asked
 * for and then remembered.
 */
#include "backend/Tables.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "backend/Codec.h"
#include "backend/Json.h"

namespace backend {

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream bytes;
  bytes << file.rdbuf();
  return bytes.str();
}

// Settings that are already an object are kept and not read again. Only missing settings make this
// fail; unreadable tables are reported, and the program goes on.
bool Tables::load(const std::string& settingsPath) {
  if (!settings.isObject() && !parse(readFile(settingsPath), settings)) {
    std::fprintf(stderr, "backend: no settings in %s\n", settingsPath.c_str());
    return false;
  }
  // Without a slash rfind gives npos, and npos + 1 is 0, so the folder is empty and paths stay
  // relative.
  folder = settingsPath.substr(0, settingsPath.rfind('/') + 1);

  const std::string bytes = scramble(readFile(folder + "config.dat"), settings, Scramble::Undo);
  if (!bytes.empty() && !parse(bytes, config)) std::fprintf(stderr, "backend: config.dat cannot be read\n");
  return true;
}

const Json::Value& Tables::building(const std::string& category, const std::string& name,
                                    int64_t level) const {
  return at(config, category, name, std::to_string(level));
}

int64_t Tables::buildingLife(const std::string& category, const std::string& name, int64_t level) const {
  // At least 1, also for a level that the tables lack, so callers may divide by it.
  return std::max<int64_t>(1, toInt(at(building(category, name, level), "_data", "life")));
}

int Tables::side(const std::string& category, const std::string& name) const {
  const std::string file = category + "_" + name;
  if (const auto known = sides_.find(file); known != sides_.end()) return known->second;
  Json::Value description;
  const std::string text = readFile(folder + "buildings/" + file + ".json");
  if (!text.empty()) parse(text, description);
  const int64_t row = toInt(at(description, "row"));
  const int usual = category == "defense" || category == "landmine" ? 1 : category == "basement" ? 4 : 3;
  // A row outside 1 to 6 gives way to the usual side: a "defense" with row 7 takes 1 cell.
  const int side = row >= 1 && row <= 6 ? static_cast<int>(row) : usual;
  // The usual side is remembered as well, so a missing description is looked for only once.
  sides_[file] = side;
  return side;
}

int64_t Tables::xpOfLevel(int64_t level) const {
  return toInt(at(config, "level", std::to_string(level), "xp"));
}

std::string Tables::word(const char* setting) const { return toText(at(settings, setting)); }

}  // namespace backend
