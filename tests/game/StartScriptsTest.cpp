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

class Scripts : public StartStage {
 protected:
  void SetUp() override {
    StartStage::SetUp();
    openGameScripts();
    NetAPI::create("ada", "lantern");
  }

  // Runs the code. Returns what it prints last, or its error.
  std::string run(const std::string& code) {
    phone.forgetLogged();
    Script::shared().runText(code, "test");
    if (phone.logged().empty()) return "";
    const std::string line = phone.logged().back().substr(0, phone.logged().back().find('\n'));
    return line.substr(line.find(": ") + 2);
  }

  static void give(const char* name, Object* object, const char* className) {
    Script::shared().push(object, className);
    lua_setglobal(Script::shared().state(), name);
  }
};

}  // namespace

TEST_F(Scripts, WrongCallsAreNamed) {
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
  run(R"(NetAPI:shareInstance():registerScriptRequestHandler(function(text) answer = text end)
         NetAPI:shareInstance():customRequest('{"action": "activity.custom", "page": 2}'))");
  waitForServers();
  ASSERT_EQ(server.countRequests("activity.custom"), 1u);
  EXPECT_EQ(server.requests().back().params["page"], 2);
  frame();
  EXPECT_EQ(run("local reply = cjson.decode(answer) print(reply.s.u.action, reply.c)"), "activity.custom\t1");
}

TEST_F(Scripts, TheGameAsScriptsSeeIt) {
  EXPECT_EQ(run("print(MainUICtrl:shareMainUICtrl())"), "nil");
  NetAPI::shareInstance()->setTimeStamp(1'700'000'001);
  DvGM::shared()->setCurIsPlayer(false);
  EXPECT_EQ(run("print(Def_TimeStamp() - 1700000000, CurIsPlayer())"), "1\tfalse");

  const auto account = RefPtr<NetAccount>::adopt(new NetAccount);
  account->setGold(77);
  give("account", account, "NetAccount");
  EXPECT_EQ(run("account:setLevelIconType('s2') print(account:getGold())"), "77");
  EXPECT_EQ(account->getLevelIconType(), "s2");

  const RefPtr<SoldierConfig> army = SoldierConfig::createWithData({});
  give("army", army, "SoldierConfig");
  EXPECT_EQ(run("army:setSoulNum(12.9) print(army:getSoulNum())"), "12");

  run("DvGM:shared():showTipsToCurScene('Дом 100%d')");
  const auto shown = scene()->children();
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(dynamic_cast<Label&>(*shown[0]).text(), "Дом 100%d");
}

TEST_F(Scripts, HeroesAreListedAndGivenAndBuildingsListed) {
  reloadGame();
  play(2);
  ASSERT_TRUE(ownAccount());
  give("army", currentSoldierConfig(true), "SoldierConfig");
  give("items", currentItemConfig(true), "ItemConfig");
  give("village", currentBuildingSystem(true), "DVBuildingSystem");
  EXPECT_EQ(run("print(#village:getBuildArrayByCategory('basement', 'basement'))"), "1");

  const int points = currentSoldierConfig(true)->getJifen();
  EXPECT_EQ(run("print(army:getFarHeroes():getMyHeroes()['77'])"), "nil");
  run(R"(items:addHeroValue('{"h2": {"data": {"77": {"c": "a", "l": 1}}}, "jf": 5}'))");
  EXPECT_EQ(run("print(army:getFarHeroes():getMyHeroes()['77'] ~= nil)"), "true");
  EXPECT_EQ(currentSoldierConfig(true)->getJifen(), points + 5);
  EXPECT_EQ(run("army:addSoilderWithName('c1', 2^31 - 1) print('they have come')"), "they have come");
}
