// The player's own base: asks the server for the user's data and builds the base from the reply over some
// frames, which move the loading bar on.
#pragma once

#include <json/value.h>

#include "Classes/map/BaseBody.h"

class PlayerBody : public BaseBody {
 public:
  CREATE(PlayerBody)
  bool init() override;

  void getUserInfoEnd(const Json::Value& reply);
  void releasePlayerCacheWhenAttack() override;

 private:
  // What can end the loading: a new version, an attack that goes on, maintenance. True: go on.
  void handleUpdateInfo();
  bool handleRegInfo(const Json::Value& reg);
  bool handleMaintInfo(const Json::Value& maintenance);

  void update();  // one step a frame
  void startModels();
  void fillModels();

  Json::Value userInfo_;
  int loadStep_ = 0;
};
