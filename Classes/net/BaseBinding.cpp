/*
 * Keeps the game id that waits to be bound both in DvGM and, as "id user", in the settings, which
 * answer once DvGM has none; endBinding clears both.
 */
#include "Classes/net/BaseBinding.h"

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/SettingKeys.h"
#include "engine/system/Settings.h"

namespace {

void keep(const std::string& text) {
  Settings& settings = Settings::shared();
  if (settings.getText(setting::kBinding) == text) return;
  settings.setText(setting::kBinding, text);
  settings.flush();
}

}  // namespace

int baseToBind(const std::string& user) {
  if (const int id = DvGM::shared()->getGameIdNeedToBind(); id != 0) {
    keep(std::to_string(id) + " " + user);
    return id;
  }
  // The cut is at the first space: "57 ann lee" belongs to "ann lee" alone.
  const std::string kept = Settings::shared().getText(setting::kBinding);
  return kept.substr(kept.find(' ') + 1) == user ? json::toInt(kept) : 0;
}

void endBinding() {
  DvGM::shared()->setGameIdNeedToBind(0);
  keep("");
}
