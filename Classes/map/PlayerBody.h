// The player's own base: asks the server for the user's data and builds the base from the reply over some
// frames, which move the loading bar on. Its buildings can be dragged, alone or as a row of walls.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/map/EditableBody.h"

class ChatView;

class PlayerBody : public EditableBody {
 public:
  CREATE(PlayerBody)
  PlayerBody();
  ~PlayerBody() override;
  bool init() override;

  void getUserInfoEnd(const Json::Value& reply);
  void attackLogBy(const Json::Value& log);
  // What the player did and the server has not heard yet goes out now: the base or the game is being left.
  void sendUnsent();
  void releasePlayerCacheWhenAttack() override;

  // --- Editing (PlayerBody_editing.cpp)
  void setNewbuilding(DVBuilding* building);  // the one being placed; null when that is over
  std::vector<RefPtr<DVBuilding>>& getBatchWall() { return batchWall_; }  // the walls that move as one
  void setBatchWall(std::vector<RefPtr<DVBuilding>> walls);
  void putRowDown();              // where it stands, unless it collides there; the server is told
  void putDown(DVBuilding* lit);  // the light is about to leave it; DvGM calls this
  void unselectAllWalls();
  void touchMoved(Touch* touch) override;

 private:
  // These can end the loading: a new version, an attack that goes on, maintenance. True: the loading goes on.
  void handleUpdateInfo();
  bool handleRegInfo(const Json::Value& reg);
  bool handleMaintInfo(const Json::Value& maintenance);

  void update();  // one step a frame
  void startModels();
  void readTutorial();
  void addHud();
  void readRecords();
  void buildBase();
  void startTutorial();
  void askForNotices();
  void readAlliance();
  void readDailyTasks();
  void placeObstacles();
  void addTombstones();
  void showOffers();
  void resumeWork();
  void greet();
  void addChat(ChatView* chat);

  void grab(const Touch* touch) override;
  void endDrag() override;
  bool rowSelected() const;
  std::vector<DVBuilding*> heldBuildings() const;
  bool rowCollides() const;
  void fixRow();

  Json::Value userInfo_;
  int loadStep_ = 0;
  std::string newTaskName_;  // where the tutorial goes on

  std::vector<RefPtr<DVBuilding>> batchWall_;
  Point touchStart_;  // in the window: where the finger was when the buildings last followed it
  bool touchOnSelected_ = false;
};
