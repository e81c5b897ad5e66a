// Replies: what the player is told, what changes, and that no reply can hurt.
#include <lua.hpp>
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"

#include "engine/script/Script.h"
#include "engine/system/Notifications.h"
#include "tests/game/NetStage.h"

using NetReply = NetStage;

namespace {

// Every action that the game itself hears. The first ones mean something only at home.
const char* const kHomeActions[] = {
    "user.upgradeEquipment", "user.upgradeDiamond",      "user.getAttacklogs",     "fun.getNotice",
    "alliance.initAlliance", "alliance.getAllianceInfo", "alliance.joinAlliance",  "alliance.exitAlliance",
    "fun.getCdkeyReward",    "alliance.getAllianceMsg",  "alliance.donateBastion", "alliance.createAlliance",
};
// Actions whose replies the game handles itself, so that none of them may reach a script handler.
// They are sent without touching the home flag when the routing is tested, and both at home and
// away when the shapes of data are tested. An action that the game newly handles belongs in one of
// the two lists to get both checks.
const char* const kActions[] = {
    "init.getUserinfo",
    "fun.initArmFriend",
    "user.initAttackBarrier",
    "user.initFriend",
    "user.replayBattle",
    "fun.initFubenInfo",
    "user.refreshBattle",
    "fun.freshRankingBattle",
    "alliance.refreshBattle",
    "fun.getPRankInfo",
    "fun.getARankInfo",
    "c.updateStatus",
    "active.getSystemReward",
    "fun.getDailySignReward",
    "alliance.shareBattleVideo",
    "active.getA245Bastion",
    "alliance.checkWhetherHaveNewMsg",
    "alliance.initFcList",
    "user.changeSoildersAttribute",
    "user.getVipDailyReward",
    "hero.recruitHero",
    "fun.getFriends",
    "hero.useHeroCard",
    "hero.useHeroJfBook",
    "fun.getRankerInfo",
    "fun.getRankingfaceInfo",
    "fun.getRankingVsInfo",
    "fun.getRankingResultInfo",
    "fun.getRankingRewardDetails",
    "fun.getRankingReward",
    "active.get219Details",
    "user.addAttackRecord",
    "fun.endJingjiBattle",
    "fun.endFubenBattle",
    "fun.reportChat",
    "fun.deleteUserData",
    "active.getA225Details",
    "fun.getSignReward",
    "fun.getTotalDay",
    "active.getA229Details",
    "active.sportSignUp",
    "active.getSportsNum",
    "active.getSpeed",
    "active.getA229Reward",
    "user.recycleBox",
    "active.getA233Details",
    "fun.signUpFuben",
    "fun.exchangeFubenReward",
    "alliance.initAllianceBasement",
    "hero.smeltHero",
    "active.getA245Details",
    "active.zhanbaolist",
    "hero.getVipHeroWindow",
    "active.getA245Reward",
    "active.getA245FlushDetails",
};

// A script function that keeps what it hears.
int listen() {
  Script& script = Script::shared();
  // Running this again sets the counter back to 0 and defines a new function, so each call of
  // listen() starts a fresh count.
  EXPECT_TRUE(script.runText("heard = 0; last = ''; function hear(text) heard = heard + 1; last = text end"));
  lua_getglobal(script.state(), "hear");
  // Index -1 is the top of the Lua stack, where the line above has put the function. The handle
  // returned is what registerScriptRequestHandler takes.
  return script.keepFunction(-1);
}
int heard() {
  lua_getglobal(Script::shared().state(), "heard");
  return static_cast<int>(lua_tointeger(Script::shared().state(), -1));
}
std::string lastHeard() {
  lua_getglobal(Script::shared().state(), "last");
  return lua_tostring(Script::shared().state(), -1);
}

}  // namespace

// A toast leaves the game running and a dialog halts it, and no row expects both. The rows also
// fix the finer distinctions: code "-502" works as text, an "issend" member silences -249 even
// when it is null, and code 0 halts with an empty "s" but not with an empty "u". A reply that is
// no object at all counts as a wrong response.
TEST_F(NetReply, CodesAndWhatThePlayerIsTold) {
  logIn();
  const struct {
    const char* reply;
    const char* toast;  // its key
    const char* halts;  // the key of the dialog's text
  } cases[] = {
      {R"({"c": -501, "s": {"u": {"action": "user.getAttacklogs"}}})", "havealliace", ""},
      {R"({"c": -500})", "alliancEerrorTips", ""},
      {R"({"c": "-502"})", "pointsRaceEnd", ""},
      {R"({"c": -503})", "AllianceSkillErrorTip1", ""},
      {R"({"c": -249})", "", "multiAccount"},
      {R"({"c": -249, "issend": null})", "", ""},
      {R"({"c": 1, "d": {"eid": 2}})", "allianceErrorTip2", ""},
      {R"({"c": 1, "d": {"eid": 6}})", "kickoutTip", ""},
      {R"({"c": 1, "d": [1]})", "", ""},
      {R"({"c": 0, "s": {}})", "", "wrongResponse"},
      {R"({"c": 0, "s": {"u": {}}})", "", ""},
      {R"({"c": 0, "s": {"u": {"action": "user.buyWorker"}}})", "", "wrongResponse"},
      {R"({"c": -1, "s": {"u": {"action": "user.replayBattle"}}})", "", "replayIsWrong"},
      {R"({})", "", "wrongResponse"},
      {R"(123)", "", "wrongResponse"},
      {R"([{"c": 1}])", "", "wrongResponse"},
      {R"(null)", "", "wrongResponse"},
  };
  for (const auto& c : cases) {
    // toastShown() and dialogShown() read the current scene, so every row needs one without the
    // messages of the row before.
    show();
    // The explicit std::string chooses the overload that passes the text on as it is, which
    // matters for rows such as 123 or null.
    hear(std::string(c.reply));
    // An empty key stands for "no message"; the star looks at its first character. toastShown()
    // gives "" as well when there is no label.
    EXPECT_EQ(toastShown(), *c.toast ? tr(c.toast) : "") << c.reply;
    EXPECT_EQ(halted(), *c.halts != 0) << c.reply;
    EXPECT_EQ(dialogShown(), *c.halts ? tr(c.halts) : "") << c.reply;
    Director::shared().resume();
  }
  // If one of these texts were empty, the comparisons above could not tell a message from none.
  for (const char* key : {"havealliace", "multiAccount", "wrongResponse", "replayIsWrong"})
    EXPECT_NE(tr(key), "");
}

// Replies of one frame arrive one after the other; the game may have been halted by the first.
TEST_F(NetReply, BehindTheDialogOfOneTheOthersMeanNothing) {
  // The first reply halts the game. The second alone would bring up the wrongResponse dialog, and
  // the third belongs to a visit. The text still shown at the end proves that neither was taken
  // up.
  logIn();
  hear(std::string(R"({"c": -249})"));
  hear(std::string(R"({"c": 0})"));
  hear(success("user.initFriend"));
  Director::shared().resume();  // the dialog's button
  frame(0);
  EXPECT_EQ(dialogShown(), tr("multiAccount"));
}

TEST_F(NetReply, EachGoesToTheGameOrElseToTheScripts) {
  logIn();
  net->registerScriptRequestHandler(listen());
  // The handler is already registered here, so each reply that the game failed to take would raise
  // the count.
  for (const char* action : kActions) hear(success(action));
  for (const char* action : kHomeActions) {
    // Set again for every action, since handling a reply may change where the player is, and away
    // from home these replies are ignored.
    DvGM::shared()->setisMyHome(true);
    hear(success(action));
  }
  EXPECT_EQ(heard(), 0);

  Json::Value data;
  data["name"] = "中";
  hear(success("user.startUpgrade", data));
  EXPECT_EQ(heard(), 1);
  // The script gets the whole reply as styled JSON text, not just its data, and the non-ASCII name
  // has to survive the way.
  EXPECT_EQ(lastHeard(), json::styled(success("user.startUpgrade", data)));
  // Some replies go to the script only while the player is at home, as the pairs for
  // fun.getJRankInfo and active.getActiviesDetails show. user.startUpgrade gets through from
  // anywhere, and a reply without an action name goes nowhere.
  const struct {
    const char* action;
    bool home;
    int heard;
  } cases[] = {{"fun.getJRankInfo", true, 1},
               {"fun.getJRankInfo", false, 0},
               {"active.getActiviesDetails", true, 1},
               {"active.getActiviesDetails", false, 0},
               {"user.startUpgrade", false, 1},
               {"alliance.applyBastion", true, 1},
               {"", true, 0}};
  for (const auto& c : cases) {
    // The counter runs on through the rows, so each row looks at the difference.
    const int before = heard();
    DvGM::shared()->setisMyHome(c.home);
    hear(success(c.action));
    EXPECT_EQ(heard() - before, c.heard) << c.action << c.home;
  }
  // listen() sets the count to 0. Both functions add to the same global, so a count of 1 after the
  // next reply shows that the first handler is no longer called; with both it would be 2.
  net->registerScriptRequestHandler(listen());  // in place of the first
  hear(success("user.startUpgrade"));
  EXPECT_EQ(heard(), 1);
  net->unregisterScriptRequestHandler();
  hear(success("user.startUpgrade"));
  EXPECT_EQ(heard(), 1);
}

// The same reply is given twice. Away from home the alliance with id 7 stays; at home it is
// replaced by the empty record with id 0, and the time of the change is taken from the server's
// time stamp.
TEST_F(NetReply, AwayFromHomeItsRepliesMeanNothing) {
  logIn();
  Json::Value alliance;
  alliance["id"] = 7;
  ownAccount()->setAllianceInfo(alliance);
  DvGM::shared()->setisMyHome(false);
  hear(success("alliance.exitAlliance"));
  EXPECT_EQ(ownAccount()->getAllianceInfo()["id"], 7);
  DvGM::shared()->setisMyHome(true);
  hear(success("alliance.exitAlliance"));
  EXPECT_EQ(json::compact(ownAccount()->getAllianceInfo()), "{\"id\":0,\"name\":\"\",\"pic\":0,\"po\":0}\n");
  EXPECT_EQ(DvGM::shared()->getEditAllianceTime(), net->getTimeStamp());
}

// Under the sanitizers: every handler with data of every shape, on the own base and away from it.
TEST_F(NetReply, NoShapeOfDataHurts) {
  logIn();
  // Shapes run from bare values to objects whose members have familiar names but the wrong types,
  // among them the limits of int, an id of twenty digits and numbers far beyond int such as 1e300.
  std::vector<Json::Value> shapes;
  for (
      const char* text : {
          "null",
          "true",
          "\"text\"",
          "\"\"",
          "-7",
          "1e300",
          "[]",
          "[null, [], {}, 1, \"a\"]",
          "{}",
          R"({"flag": true})",
          R"({"flag": true, "r": 5, "m": [], "info": "x", "bds": 3, "df": "x", "dm": [1], "fun": 1, "n": "x"})",
          R"({"flag": true, "r": [1, null, "x", {}, {"name": 5, "num": "x", "n": 7}, {"name": "", "n": {}}],
               "bds": {"nothing": 1}, "df": {"1": null, "2": 5}, "dm": {"1": {"replay": {}}}, "info": {"id": "5x"},
               "f": 1, "tid": "-1", "max": 2147483647, "used": -2147483648, "bfull": "yes", "addXp": 1e12})",
          R"({"flag": 1, "r": {"box": 1, "qd": {}, "ling": {"a": 1}}, "m": {"id": {}, "name": [], "pic": null},
               "d": [], "u": [], "reward": "x", "good": {"a": {"name": {}}}, "status": {}, "f": true,
               "n": {"id": "99999999999999999999"}, "rc": [], "fscore": {}, "mscore": "x"})",
      })
    shapes.push_back(json::parse(text));
  // Two places, 13 shapes and 67 actions, each heard twice, make 2 x 13 x 67 x 2 = 3484 replies.
  for (const bool home : {true, false})
    for (const auto& shape : shapes)
      for (const auto& list : {std::vector<const char*>(std::begin(kActions), std::end(kActions)),
                               std::vector<const char*>(std::begin(kHomeActions), std::end(kHomeActions))})
        for (const char* action : list) {
          // Both flags are set before each action and not once per place, because a handler that
          // has just run may have changed them.
          DvGM::shared()->setisMyHome(home);
          DvGM::shared()->setCurIsPlayer(home);
          Json::Value reply = success(action, shape);
          hear(reply);
          // The second round puts the same odd value into the envelope as well, in members that
          // lie outside "d".
          reply["t"] = shape;
          reply["s"]["u"]["xp"] = shape;
          hear(reply);
          // An odd reply may halt the game, and replies heard while it is halted mean nothing.
          // Without this, one dialog would make the rest of the run test nothing.
          Director::shared().resume();
        }
  // Gives whatever the handlers have left for later frames a chance to run within the test.
  frames(3);
}

TEST_F(NetReply, ASmithHearsHowItWent) {
  struct Smith : Object {
    // The semicolons keep the messages apart, so one string shows their number, order and text.
    void hear(const std::string& text) { heard += text + ";"; }
    std::string heard;
  };
  // adopt() takes over the reference that new starts with. The smith has to outlive the replies
  // below, because the listeners point at it.
  const auto smith = RefPtr<Smith>::adopt(new Smith);
  for (const char* name : {"SmithEquip", "SmithDiamond"})
    Notifications::shared().listen(name, call(smith.get(), &Smith::hear));
  hear(success("user.upgradeEquipment", json::parse(R"({"status": 2})")));
  // With status 1 the smith hears the new diamond's name. The next reply has status 0 and carries
  // the same name, yet the smith hears "0".
  hear(success("user.upgradeDiamond", json::parse(R"({"status": 1, "newDiamondName": "d-3"})")));
  hear(success("user.upgradeDiamond", json::parse(R"({"status": 0, "newDiamondName": "d-3"})")));
  EXPECT_EQ(smith->heard, "2;d-3;0;");
}

TEST_F(NetReply, SearchForAnOpponent) {
  logIn();
  DvGM* game = DvGM::shared();
  // Arranges the server's answer to a search, starts that search and waits for the answer. The
  // text of the search is both the action that the server answers and the one named in the reply,
  // so the two can't differ.
  const auto find = [&](const std::string& search, const char* data) {
    server->misbehave(search, {.body = json::compact(success(search, json::parse(data)))});
    search == "user.refreshBattle" ? net->addaDefense(scene()) : net->refreshRankingBattle(scene());
    answered();
  };
  game->setRankingBattle(true);
  game->setisTouchAttack(true);
  // "f" is false, so there is no opponent: the player is told, and both the ranking mode and the
  // touch flag are cleared so that another search can begin.
  find("fun.freshRankingBattle", R"({"f": false})");
  EXPECT_EQ(toastShown(), tr("lackoderPlayer"));
  EXPECT_FALSE(game->getRankingBattle());
  EXPECT_FALSE(game->getisTouchAttack());

  NetAccount* account = ownAccount();
  account->setMaxRa(1000);
  account->setRa(500);
  account->setBattleCost(30);
  game->setisTouchAttack(true);
  // An opponent was found, but with a reserved id. The cost of 30 is not taken, so 500 stays, and
  // the touch flag is cleared.
  find("user.refreshBattle", R"({"f": true, "n": {"id": 9999}})");
  EXPECT_FALSE(game->getisTouchAttack()) << "the player can search again";
  EXPECT_EQ(account->getRa(), 500) << "a reserved id";
  game->setlastPlayerID(10005);
  // The id comes as text and is still read as the number 10001. Now the search is paid for: 500 -
  // 30 = 470.
  find("user.refreshBattle", R"({"f": true, "n": {"id": "10001"}})");
  EXPECT_EQ(account->getRa(), 470);
  EXPECT_EQ(game->getAtkUid(), 10001);
  EXPECT_FALSE(game->getVisit());
  // The message that frees the opponent set as the last one, 10005, goes out after the reply has
  // been handled, so it needs another round.
  answered();
  ASSERT_EQ(sent("user.exitBattle").size(), 1u) << "the skipped opponent is free again";
  EXPECT_EQ(sent("user.exitBattle")[0].params["fid"], 10005);
}

TEST_F(NetReply, JoiningAnAlliance) {
  logIn();
  // Id 0 means that the player is in no alliance yet, and "aFlag" decides which of the two texts
  // about the application is shown. With a real id the player has joined at once.
  const struct {
    const char *data, *toast;
    int id;
  } cases[] = {
      {R"({"info": {"id": 0}, "aFlag": true, "flag": true})", "haveaapplyalliance", 0},
      {R"({"info": {"id": 0}, "flag": true})", "Alliance_applyed", 0},
      {R"({"info": {"id": 12, "name": "Gulls", "pic": 3}})", "Alliance_joined", 12},
  };
  for (const auto& c : cases) {
    show();
    hear(success("alliance.joinAlliance", json::parse(c.data)));
    EXPECT_EQ(toastShown(), tr(c.toast));
    EXPECT_EQ(json::intAt(ownAccount()->getAllianceInfo(), "id"), c.id) << c.data;
  }
  // A new alliance comes under "m", where a joined one comes under "info", and its founder gets
  // "po" 2.
  hear(success("alliance.createAlliance", json::parse(R"({"m": {"id": 13, "name": "Terns", "pic": 4}})")));
  EXPECT_EQ(json::compact(ownAccount()->getAllianceInfo()),
            "{\"id\":13,\"name\":\"Terns\",\"pic\":4,\"po\":2}\n");
}

TEST_F(NetReply, DonatedTroopsLeaveTheArmy) {
  logIn();
  SoldierModel* troop = currentSoldierConfig(true)->getSoldierModelWithName("c1");
  ASSERT_TRUE(troop);
  NetAccount* account = ownAccount();
  // A single unit, so that the second donation below meets an empty army.
  troop->setC(1);
  account->setPopulation(10);
  const int xp = account->getXp();
  const std::string done = R"({"flag": true, "addXp": 5, "bds": {"c1": {"1": 1}}})";
  // The first three steps change nothing: a refused donation, one without troops, and one of an
  // unknown troop, which earns no experience either. The first "done" takes the count from 1 to 0
  // and adds 5. The second leaves the count at 0, not -1, and adds 5 again, hence 10 above the
  // start.
  const struct {
    std::string data;
    int count, xp;
  } steps[] = {{R"({"flag": false, "bds": {"c1": 1}})", 1, 0},
               {R"({"flag": true, "addXp": 5})", 1, 0},
               {R"({"flag": true, "addXp": 5, "bds": {"dragon": 1}})", 1, 0},
               {done, 0, 5},
               {done, 0, 10}};
  for (const auto& step : steps) {
    hear(success("alliance.donateBastion", json::parse(step.data)));
    EXPECT_EQ(troop->getC(), step.count) << step.data;
    EXPECT_EQ(account->getXp(), xp + step.xp) << step.data;
  }
  show();
  // Room for 20 with 15 used leaves 5, the number in the text.
  hear(success("active.getA245Bastion", json::parse(R"({"bfull": true, "max": 20, "used": 15})")));
  EXPECT_EQ(toastShown(), tr("AllianceMessage_populationFullLast", 5));
}

// Each digit is the flag of the chest for day 7, 15 or 30, in that order. Opening the chest of day
// 15 turns "211" into "221" and keeps the count "q" at 9. Opening day 30 on "221" would make all
// three 2, so the calendar starts over: every flag is 1 and "q" is 0.
TEST_F(NetReply, ChestsOfTheSignInCalendar) {
  logIn();
  const struct {
    const char *flags, *day, *after;
    int count;
  } cases[] = {{"211", "15", "221", 9}, {"111", "7", "211", 9}, {"221", "30", "111", 0}};
  const char* const days[] = {"7", "15", "30"};
  for (const auto& c : cases) {
    Json::Value messages;
    for (int i = 0; i < 3; ++i) messages["sign"]["reward"][days[i]]["flag"] = c.flags[i] - '0';
    messages["sign"]["q"] = 9;
    DvConfig::shared()->setMessageConfig(messages);
    Json::Value data;
    data["flag"] = true;
    data["tid"] = std::atoi(c.day);
    hear(success("fun.getTotalDay", data));
    std::string after;
    for (const char* day : days)
      after +=
          std::to_string(json::intAt(DvConfig::shared()->getMessageConfig(), "sign", "reward", day, "flag"));
    EXPECT_EQ(after, c.after);
    EXPECT_EQ(json::intAt(DvConfig::shared()->getMessageConfig(), "sign", "q"), c.count);
  }
}

TEST_F(NetReply, DailyVipRewards) {
  logIn();
  const int orders = ownAccount()->getOrder();
  // Of the three rewards the gold has no number and leaves no trace in the toast. The diamond is
  // named with its level, 3, and the orders are added to the account.
  hear(
      success("user.getVipDailyReward",
              json::parse(R"({"r": [{"name": "diamond.d", "num": 2, "n": {"level": 3}}, {"name": "user.gold"},
                                     {"name": "user.order", "num": 4}]})")));
  EXPECT_EQ(toastShown(), tr("vipleveldiamond", 3) + tr("diamond.d") + " x2 " + tr("order") + " x4 ");
  EXPECT_EQ(ownAccount()->getOrder(), orders + 4);
  EXPECT_EQ(DvGM::shared()->getVipRewardTag(), 2);
}

TEST_F(NetReply, BattleReports) {
  logIn();
  DvGM* game = DvGM::shared();
  hear(success("user.getAttacklogs",
               json::parse(R"({"df": {"9": {"replay": true}, "10": {"a": 1}, "11": []}, "dm": {}})")));
  // Keys are in text order, so "10" comes before "9". The empty list under "11" gives no key,
  // though it still counts in the value, whose size is 3.
  EXPECT_EQ(game->getReportKeys(), (std::vector<std::string>{"10", "9"}));
  EXPECT_EQ(json::size(game->getReportValue()), 3);
  EXPECT_TRUE(game->getDfReportKeys().empty());
  EXPECT_EQ(game->getDfReportValue(), 0);
  // A reply without any reports must clear what the one before left, and the value falls back to
  // the number 0.
  hear(success("user.getAttacklogs", json::parse("[]")));
  EXPECT_TRUE(game->getReportKeys().empty());
  EXPECT_EQ(game->getReportValue(), 0);
}
