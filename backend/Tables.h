// The settings shared with the game and, where the resource folder holds them, the game's tables: levels,
// costs, times. Without tables everything is free and done at once.
#pragma once

#include <json/json.h>

#include <map>
#include <string>

namespace backend {

// Empty when there is no such file.
std::string readFile(const std::string& path);

struct Tables {
  Json::Value settings;
  Json::Value config;
  std::string folder;  // of the settings file

  // settingsPath: "settings.json" of the resource folder, or content/settings.json.
  bool load(const std::string& settingsPath);

  const Json::Value& building(const std::string& category, const std::string& name, int64_t level) const;
  int64_t buildingLife(const std::string& category, const std::string& name, int64_t level) const;
  // Cells along one side of the footprint, from the kind's description.
  int side(const std::string& category, const std::string& name) const;
  int64_t xpOfLevel(int64_t level) const;
  std::string word(const char* setting) const;

 private:
  mutable std::map<std::string, int> sides_;  // as far as they have been read
};

}  // namespace backend
