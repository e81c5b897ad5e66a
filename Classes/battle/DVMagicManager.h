// The strikes of a battle: numbers them, writes their casts into the replay record and runs them again from
// it.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"

class DVMagic;

class DVMagicManager {
 public:
  static void addMagic(DVMagic* strike);
  static void tick(int battleMs);  // in a replay only
  static void getMagicJson(Json::Value& replay);
  static void initReplayData(const Json::Value& replay);
  static void disposeAll();
};
