// What activity scripts reach of the game, and what they hear when they call it wrongly.
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/script/ScriptBindings.h"
#include "engine/nodes/Label.h"
#include "engine/script/Binding.h"
#include "engine/script/Script.h"
#include "tests/game/StartStage.h"

namespace {

// Scripts are run as text here, and what they print is read back from the phone's log, so a test
// compares plain strings.
class Scripts : public StartStage {
 protected:
  void SetUp() override {
    // The stage comes first, then the script bindings, then the NetAPI instance that
    // shareInstance() hands to the scripts.
    StartStage::SetUp();
    openGameScripts();
    NetAPI::create("ada", "lantern");
  }

  // Runs the code. Returns what it prints last, or its error.
  std::string run(const std::string& code) {
    // Earlier output is dropped, so that back() below can only be a line of this code and an empty
    // log means it printed nothing.
    phone.forgetLogged();
    Script::shared().runText(code, "test");
    if (phone.logged().empty()) return "";
    // Only the first line of the last entry counts. Its prefix up to the first ": " is cut off, so
    // "x: 1\tfalse" comes back as "1\tfalse". The entry has to contain such a prefix.
    const std::string line = phone.logged().back().substr(0, phone.logged().back().find('\n'));
    return line.substr(line.find(": ") + 2);
  }
};

}  // namespace

TEST_F(Scripts, WrongCallsAreNamed) {
  // A wrong argument is answered with an error naming the function. A method called with a dot, on
  // nil or on an object of another class, is told that its 'self' is invalid.
  const std::pair<const char*, const char*> cases[] = {
      {"NetAPI:shareInstance():customRequest(5)", "#ferror in function 'customRequest'."},
      {"NetAPI:shareInstance():customRequest('{}', 1)", "#ferror in function 'customRequest'."},
      {"NetAPI.customRequest(nil, '{}')", "invalid 'self' in function 'customRequest'"},
      {"NetAPI.customRequest(DvGM:shared(), '{}')", "invalid 'self' in function 'customRequest'"},
      {"JumpShopUI('1', 'gold')", "#ferror in function 'JumpShopUI'."},
      {"HeroUICtrl:create(DvGM:shared())", "#ferror in function 'create'."},
  };
  for (const auto& [code, error] : cases) EXPECT_EQ(run(code), error) << code;
}

TEST_F(Scripts, RequestsGoOutAndAnswersComeIn) {
  // The handler keeps the text in the global `answer`, which outlives this run and is read by a
  // later one. It is registered before the request goes out.
  run(R"(NetAPI:shareInstance():registerScriptRequestHandler(function(text) answer = text end)
         NetAPI:shareInstance():customRequest('{"action": "activity.custom", "page": 2}'))");
  // The request can be counted once the servers are done. The frame further down gives the answer
  // its turn to reach the handler before `answer` is decoded.
  waitForServers();
  ASSERT_EQ(server.countRequests("activity.custom"), 1u);
  EXPECT_EQ(server.requests().back().params["page"], 2);
  frame();
  EXPECT_EQ(run("local reply = cjson.decode(answer) print(reply.s.u.action, reply.c)"), "activity.custom\t1");
}

TEST_F(Scripts, TheGameAsScriptsSeeIt) {
  EXPECT_EQ(run("print(MainUICtrl:shareMainUICtrl())"), "nil");
  // The last digit has to survive the way into Lua. A 32-bit float could not hold it at this size,
  // and the difference would not be 1.
  NetAPI::shareInstance()->setTimeStamp(1'700'000'001);
  DvGM::shared()->setCurIsPlayer(false);
  EXPECT_EQ(run("print(Def_TimeStamp() - 1700000000, CurIsPlayer())"), "1\tfalse");

  // The text has letters outside ASCII and a "%d", and must arrive unchanged. Were it used as a
  // format, the "%d" would be replaced.
  run("DvGM:shared():showTipsToCurScene('Дом 100%d')");
  const auto shown = scene()->children();
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(dynamic_cast<Label&>(*shown[0]).text(), "Дом 100%d");
}

TEST_F(Scripts, APictureThatMayBeLeftOutIsNil) {
  // Only the second argument may be left out: without the first picture no button is made, and the
  // script gets nil instead of an error.
  EXPECT_EQ(run("print(DVMenuItem:create('UI/head_cancel.png', nil) ~= nil, DVMenuItem:create(nil, nil))"),
            "true\tnil");
  EXPECT_EQ(run("print(DVMenuItem:createWithFrame(nil, 'a', nil))"), "nil");
}

// The script is older than the log-ins; what it reaches is always that of the last one.
TEST_F(Scripts, WhatThePlayerHas) {
  // The function looks its four globals up at each call, not when it is defined, so one definition
  // serves both log-ins below.
  run("function own() return account, inventory, army, buildings end");
  EXPECT_EQ(run("print(own())"), "nil\tnil\tnil\tnil");
  // Two rounds, because objects kept from the first log-in would pass the first round and fail the
  // second.
  for (const char* badge : {"s2", "s3"}) {
    reloadGame();
    play(2);
    ASSERT_TRUE(ownAccount());
    ownAccount()->setGold(77);
    // The parentheses around own() cut its four results down to the first, the account.
    EXPECT_EQ(run("print((own()):getGold())"), "77");
    run("account:setLevelIconType('" + std::string(badge) + "')");
    EXPECT_EQ(ownAccount()->getLevelIconType(), badge);
    // The fraction is dropped, not rounded: 12.9 becomes 12.
    EXPECT_EQ(run("army:setSoulNum(12.9) print(army:getSoulNum())"), "12");
    // The gold item lands in the account: 77 + 5 = 82.
    run("inventory:addItem('user.gold', 5, 0, 0)");
    EXPECT_EQ(ownAccount()->getGold(), 82);
    EXPECT_EQ(run("print(#buildings:getBuildArrayByCategory('basement', nil))"), "1");
  }
  // run returns "" when nothing is logged, so any other result means that the call was refused
  // with an error.
  EXPECT_NE(run("setmetatable(_G, {})"), "") << "another script would lose them";
}

TEST_F(Scripts, HeroesAreListedAndGivenAndBuildingsListed) {
  reloadGame();
  play(2);
  ASSERT_TRUE(ownAccount());
  EXPECT_EQ(run("print(#buildings:getBuildArrayByCategory('basement', 'basement'))"), "1");

  // The points are remembered first, because the gift below adds its "jf" of 5 to whatever the
  // player already has.
  const int points = currentSoldierConfig(true)->getJifen();
  EXPECT_EQ(run("print(army:getFarHeroes():getMyHeroes()['77'])"), "nil");
  run(R"(inventory:addHeroValue('{"h2": {"data": {"77": {"c": "a", "l": 1}}}, "jf": 5}'))");
  EXPECT_EQ(run("print(army:getFarHeroes():getMyHeroes()['77'] ~= nil)"), "true");
  EXPECT_EQ(currentSoldierConfig(true)->getJifen(), points + 5);
  // 2^31 - 1 is the largest 32-bit int. The print after it is reached only if the call raised no
  // error.
  EXPECT_EQ(run("army:addSoilderWithName('c1', 2^31 - 1) print('they have come')"), "they have come");
}
