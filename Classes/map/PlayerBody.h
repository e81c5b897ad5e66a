// The player's own base: asks the server for the user's data and builds the base from the reply over some
// frames, which move the loading bar on. Its buildings can be dragged, alone or as a row of walls.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/map/EditableBody.h"

class PlayerBody : public EditableBody {
 public:
  CREATE(PlayerBody)
  PlayerBody();
  ~PlayerBody() override;
  bool init() override;

  void getUserInfoEnd(const Json::Value& reply);
  void attackLogBy(const Json::Value& log);
  void releasePlayerCacheWhenAttack() override;

  void setNewbuilding(DVBuilding* building);  // the one being placed; null when that is over
  DVBuilding* getNewbuilding() const { return newBuilding_; }
  std::vector<RefPtr<DVBuilding>>& getBatchWall() { return batchWall_; }  // the walls that move as one
  void setBatchWall(std::vector<RefPtr<DVBuilding>> walls);
  void unselectAllWalls();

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
  std::vector<RefPtr<DVBuilding>> batchWall_;
};
