/*
 * Holds the levels of an alliance's techs and looks up the bonus that the configuration gives for
 * them. readAlliance takes in the server's record, and both buff getters read through valueOf,
 * which answers with a JSON null for an id that has no model.
 */
#include "Classes/core/progress/AllianceTechInfo.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "engine/base/Singleton.h"
#include "engine/base/Text.h"

AllianceTechInfo* AllianceTechInfo::shareInstance() { return Singleton<AllianceTechInfo>::get(); }

bool AllianceTechInfo::init() {
  models_.clear();
  for (int id = 1; id <= kTechCount; ++id) setAllianceTechInfo(id, AllianceTechModel::create());
  return true;
}

void AllianceTechInfo::readAlliance(const Json::Value& alliance) {
  const int id = json::intAt(alliance, "id");
  // readSkills replaces only the techs it is given, so another alliance needs blank models first,
  // or the former one's levels would remain. The exchange stores the new id while comparing the
  // old.
  if (std::exchange(alliance_, id) != id) init();
  readSkills(json::get(alliance, "skill"));
}

void AllianceTechInfo::readSkills(const Json::Value& skills) {
  for (const std::string& key : json::members(skills)) {
    if (key.empty()) continue;
    AllianceTechModel* model = AllianceTechModel::create();
    model->setBlevel(json::intAt(skills, key, "ablevel"));
    model->setSkillXp(json::intAt(skills, key, "xp"));
    model->setLevel(json::intAt(skills, key, "level"));
    // The id is the two characters at most after the first, "s12" giving 12.
    setAllianceTechInfo(json::toInt(key.substr(1, 2)), model);
  }
}

AllianceTechModel* AllianceTechInfo::getAllianceTechInfo(int id) const {
  const auto found = models_.find(id);
  return found == models_.end() ? nullptr : found->second.get();
}

const Json::Value& AllianceTechInfo::valueOf(int id) const {
  const AllianceTechModel* model = getAllianceTechInfo(id);
  if (!model) return json::kNull;
  // The lower of the two levels counts: level 5 with a Blevel of 3 reads the entry "3".
  const int level = std::min(model->getLevel(), model->getBlevel());
  return json::at(DvConfig::shared()->getAllianceTechConfig(), "skill", "s" + std::to_string(id),
                  std::to_string(level), "v");
}

// Two decimals, rounded as they are printed: the player reads the same share in the research list.
float AllianceTechInfo::getAllianceBuff(int id) const {
  // A configured 0.256 prints as "0.26" and gives the factor 1.26.
  return 1 + std::strtof(formatText("%.2f", json::toDouble(valueOf(id))).c_str(), nullptr);
}

int AllianceTechInfo::getAllianceBuffInt(int id) const { return json::toInt(valueOf(id)); }
