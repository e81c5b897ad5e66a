// The door: what each of the game's places asks of the server, and what is left of the place before.
#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/core/items/PropertyModel.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Touches.h"
#include "engine/system/HttpClient.h"
#include "tests/game/StartStage.h"

namespace {

// Runs the door's step between two places without its animation and reads off what it does. Each
// test puts flags and bodies into the shared DvGM, lets asked() trigger the door, then compares
// the requests the test server has noted, or the bodies that survive. DvGM outlives a single case,
// so the tables reset it with init() before each row.
class Door : public StartStage {
 protected:
  void SetUp() override {
    StartStage::SetUp();
    I18N::getInstance();
    NetAPI::create("ada", "lantern");
  }

  // The actions that a door asks of the server when it has closed.
  std::vector<std::string> asked() {
    // Only what this one door asks may count, so earlier requests are forgotten first. call() is
    // run directly, which spares the closing animation.
    server.clearRequests();
    DVLoadingDoor::creatDoor()->call();
    waitForServers();
    // The requests have to reach the server before the pending answers are thrown away. An answer
    // left in the queue could build the next place and disturb the following case.
    HttpClient::shared().dropAll();
    std::vector<std::string> actions;
    for (const backend::ApiRequest& request : server.requests()) actions.push_back(request.action);
    return actions;
  }

  DvGM* game = DvGM::shared();
};

}  // namespace

// Each row sets flags and names the exact requests, in order, that must follow. Attack level 1
// alone asks for user.initAttackBarrier; with the new task flag, levels 1 and 2 ask for nothing,
// while level 3 asks again. The last two rows show the precedence: a replay silences the stage's
// request, and going home overrides both.
TEST_F(Door, AsksForTheNextPlace) {
  const std::string status = "c.updateStatus";
  const struct {
    const char* name;
    std::function<void()> mode;
    std::vector<std::string> asked;
  } cases[] = {
      {"another player", [] {}, {status, "user.initFriend"}},
      {"stage", [&] { game->setAttackLevel(1); }, {"user.initAttackBarrier"}},
      {"guided battle", [&] { game->setAttackLevel(1), game->setCurNewTask(true); }, {}},
      {"second guided battle", [&] { game->setAttackLevel(2), game->setCurNewTask(true); }, {}},
      {"stage 3 in the tutorial",
       [&] { game->setAttackLevel(3), game->setCurNewTask(true); },
       {"user.initAttackBarrier"}},
      {"alliance instance",
       [&] { game->setIsAllianceFuBen(true), game->setIsAlliance(true); },
       {status, "fun.initFubenInfo"}},
      {"alliance base",
       [&] { game->setIsAlliance(true), game->setIsAllianceBattle(true); },
       {status, "alliance.initAllianceBasement"}},
      {"war map",
       [&] { game->setIsAllianceBattle(true), game->setIsAllianceBattleField(true); },
       {"active.getA245Details"}},
      {"member on the war map", [&] { game->setIsAllianceBattleField(true); }, {status, "fun.initArmFriend"}},
      {"visit on the war map",
       [&] { game->setIsAllianceBattleFieldVisit(true); },
       {status, "fun.initArmFriend"}},
      {"last replay again", [&] { game->setReplayAgain(true), game->setAttackLevel(1); }, {}},
      {"home",
       [&] { game->setIsBackHome(true), game->setReplayAgain(true), game->setAttackLevel(1); },
       {"init.getUserinfo"}},
  };
  for (const auto& c : cases) {
    // The reset must come before c.mode(): clearing the alliance battle flag afterwards would wipe
    // out what the alliance base and war map rows have just set.
    game->init();
    game->setIsAllianceBattle(false);
    // The id is the same in every row, so that only the flags decide which request is made.
    game->setAtkUid(12345);
    c.mode();
    // Vectors are compared whole, so an extra request or a changed order fails as well as a
    // missing one.
    EXPECT_EQ(asked(), c.asked) << c.name;
  }
}

TEST_F(Door, TakesTheOldPlaceDown) {
  // `left` has a letter for each body that is still there: own, enemy's, alliance's, war map.
  const struct {
    tPlayerPlace place;
    bool home;
    const char* left;
  } cases[] = {
      {kPlaceOwnBase, false, "oeaw"},      {kPlaceStage, false, "oeaw"},      {kPlaceOtherBase, false, "o"},
      {kPlaceAllianceBase, false, "oeaw"}, {kPlaceAllianceWar, false, "oea"}, {kPlaceOtherBase, true, ""},
      {kPlaceAllianceBase, true, ""},
  };
  for (const auto& c : cases) {
    game->init();
    // The pool gives up its reference in drain(), after which the game's own one keeps the body
    // alive. Without that drain the pool would still hold the bodies, and none would seem to be
    // taken down.
    game->setPlayer(ReleasePool::add(new PlayerBody));
    game->setGhost(ReleasePool::add(new GhostBody));
    game->setAlliance(ReleasePool::add(new AllianceBody));
    game->setAllianceBattle(ReleasePool::add(new AllianceBattleBody));
    ReleasePool::drain();
    // Weak pointers watch the bodies without holding them, and turn null when the door lets the
    // last reference go.
    const std::pair<char, WeakPtr<BaseBody>> bodies[] = {{'o', game->getPlayer()},
                                                         {'e', game->getGhost()},
                                                         {'a', game->getAlliance()},
                                                         {'w', game->getAllianceBattle()}};
    // Going home removes both of these, so they are made anew for each row.
    DiamondManager::create({});
    PropertyModel::create({});
    game->setCurPlace(c.place);
    game->setIsBackHome(c.home);
    // Called for its effect on the bodies; the list of requests is of no interest here.
    asked();
    std::string left;
    for (const auto& [letter, body] : bodies)
      if (body) left += letter;
    // From another player's base the door leaves "o", so only the own body stays. The same place
    // with home set leaves "", as even the old own body goes, though getPlayer() is not null
    // afterwards because a new one has taken its place.
    EXPECT_EQ(left, c.left) << "from place " << c.place << (c.home ? " home" : "");
    EXPECT_EQ(game->getCurIsPlayer(), c.home);
    EXPECT_EQ(DiamondManager::shared() == nullptr, c.home);
    EXPECT_EQ(PropertyModel::shared() == nullptr, c.home);
    EXPECT_EQ(game->getPlayer() != nullptr, true) << "kept, or new at home";
  }
}

// A layer under the door that counts the touches reaching it. The count is also the return value,
// so from the first touch on it is non-zero and the touch is accepted.
struct Below : Layer {
  CREATE(Below)
  bool touchBegan(Touch*) override { return ++touched; }
  int touched = 0;
};

TEST_F(Door, ClosesAsksOpensAndGoes) {
  Below* below = Below::create();
  below->setTouchPriority(-299, true);
  below->setTouchEnabled(true);
  show(below);
  // This tap proves that the layer does get touches here; otherwise an unchanged count later would
  // say nothing about the door.
  tap({480, 320});
  ASSERT_EQ(below->touched, 1);

  DVLoadingDoor* door = DVLoadingDoor::creatDoor();
  scene()->add(door, 9, DVLoadingDoor::kTag);
  scene()->add(Node::create(), 1, 1);  // the picture of the old place
  server.clearRequests();
  door->closeDoor();
  // The door must not ask or remove the old picture while the player can still see it. After 66
  // frames neither has happened; after 12 more, 78 in all, both have.
  frames(66);
  EXPECT_EQ(server.countRequests("user.initFriend"), 0u);
  EXPECT_TRUE(scene()->child(1));
  frames(12);
  waitForServers();
  // The answer is dropped, so the door opens by the call below and not by a new place arriving.
  HttpClient::shared().dropAll();
  EXPECT_EQ(server.countRequests("user.initFriend"), 1u);
  EXPECT_FALSE(scene()->child(1));

  door->openDoor();
  // An opening door still holds back touches. They get through again once it has left the scene,
  // which it must have done 48 frames later.
  tap({480, 320});
  EXPECT_EQ(below->touched, 1) << "nothing goes through the door";
  frames(48);
  EXPECT_FALSE(scene()->child(DVLoadingDoor::kTag));
  tap({480, 320});
  EXPECT_EQ(below->touched, 2);
}
