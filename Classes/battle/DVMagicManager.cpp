/*
 * Keeps the strikes of a battle in one shared list. In a live battle each cast is added and
 * numbered, and getMagicJson() writes the casts out; for a replay initReplayData() rebuilds the
 * list and tick() starts and ends the strikes by battle time. disposeAll() empties it, which also
 * restarts the numbers.
 */
#include "Classes/battle/DVMagicManager.h"

#include "Classes/battle/DVMagic.h"
#include "Classes/core/Json.h"
#include "engine/base/Log.h"

namespace {

std::vector<RefPtr<DVMagic>>& strikes() {
  static auto* all = new std::vector<RefPtr<DVMagic>>;  // never destroyed: that would be after the engine
  return *all;
}

}  // namespace

void DVMagicManager::addMagic(DVMagic* strike) {
  strikes().push_back(strike);
  // Numbers start at 1 and keep the keys apart: two strikes of one kind become "m2.1" and "m2.2".
  strike->setsoldierID(static_cast<int>(strikes().size()));
}

void DVMagicManager::disposeAll() { strikes().clear(); }

void DVMagicManager::tick(int battleMs) {
  for (DVMagic* strike : strikes()) {
    if (strike->replayActions().empty()) continue;
    const ActionDataObject& cast = *strike->replayActions().front();
    if (battleMs >= cast.end) strike->hiddenReSprite();
    if (battleMs < cast.start || !strike->getIsReplayDone()) continue;
    // Cleared before the cast, so later ticks don't start it again.
    strike->setIsReplayDone(false);
    strike->replayCast(cast);
  }
}

void DVMagicManager::getMagicJson(Json::Value& replay) {
  // The casts are taken out, so a second call writes none of them again.
  for (DVMagic* strike : strikes())
    for (const ActionDataObject* cast : std::exchange(strike->recordedActions(), {}))
      replay["m"][strike->getname() + "." + std::to_string(strike->getsoldierID())].append(
          cast->getMagicActionJson());
}

void DVMagicManager::initReplayData(const Json::Value& replay) {
  constexpr size_t kMostStrikes = 100;  // far more than a missile base holds
  for (const std::string& key : json::members(json::get(replay, "m"))) {
    const Json::Value& cast = json::at(replay, "m", key, 0);  // a strike is cast once
    const bool usable = cast.isArray() && strikes().size() < kMostStrikes;
    // "m2.3" gives "m2"; a key without a dot is used whole.
    DVMagic* strike = usable ? DVMagic::creatMagic(key.substr(0, key.find('.'))) : nullptr;
    if (!strike) {
      log("replay: a strike is skipped");
      continue;
    }
    strike->replayActions().push_back(ActionDataObject::readMagic(cast));
    addMagic(strike);
  }
}
