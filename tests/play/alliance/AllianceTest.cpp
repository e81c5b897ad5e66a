/*
 * Plays through the life of an alliance against the test server: finding, joining, founding,
 * editing, promoting, revenge and the giving of troops. Records are shaped before a log-in where
 * the game is to know of them, and after it where it is to be taken by surprise. The windows are
 * then worked by what they show. What came of it is read from three sides: the texts on the
 * screen, the requests sent and the records that the server keeps.
 */
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/alliance/ViewAllianceInfo.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "tests/play/alliance/AlliancePlay.h"

namespace {

using backend::Trouble;

class Alliance : public AlliancePlay {
 protected:
  Texts offersFor(const std::string& member) {
    touch(member);
    expect("visitmember");
    Texts offers;
    for (const char* key : {"toleader", "toofficer", "appointToMember", "kickout"})
      if (canPress(key)) offers.push_back(key);
    // A tap beside the menu closes it; were it still open, the next member's touch might not reach
    // the list.
    tap({100, 500});
    expectNo("visitmember");
    return offers;
  }
  void decide(const std::string& member, const char* measure) {
    openWindow();
    touch(member);
    press(measure);
    press("confirm");
  }
  // Opens the donation for a mate's call for troops, as the chat does.
  Json::Value openDonation() {
    Json::Value call;
    // The messages are copied, because the record that stored() returns is gone at the end of the
    // line. With several calls the last one wins; the player's own are passed over.
    const Json::Value messages = stored()["messages"];
    for (const Json::Value& message : messages)
      if (message["c"] == 11 && message["id"] != account()["u"]["id"]) call = message;
    auto* panel = AllianceDonateSoldierNode::create(call["max"].asInt() - call["used"].asInt(), 0);
    panel->setMId(call["id"].asInt());
    panel->setPosition(280, 145);
    openOnHud(panel, hud::kDonation);
    wait(0.1);
    return call;
  }
  void haveMateCall() {
    // The only mate left is the one with the largest bastion.
    for (const char* mate : {"neighbour3", "neighbour5", "neighbour7"})
      server().withAccount(mate, [](Json::Value& d) { d["alliance"]["id"] = 59; });
    // The hour of protection keeps the neighbours' turn from bringing a raid along with the call
    // for troops.
    editAccount([](Json::Value& d) { d["u"]["protect"] = now() + 3600; });
    server().askNeighboursTurn();
  }
};

TEST_F(Alliance, ARefusedQuestionAboutItIsNotRepeatedForEver) {
  logIn();
  // A hundred refusals stand ready, so that a window asking over and over would show in the count
  // of requests.
  server().spoil("alliance.initAlliance", Trouble::Denied, 100);
  openWindow();
  expect("allianceErrorTip4");
  wait(1);
  EXPECT_EQ(sent("alliance.initAlliance").size(), 1u);
}

TEST_F(Alliance, AFormerLeadersWindowLosesWhatHisPostNoLongerAllows) {
  logIn();
  openWindow(), press("editalliance");
  // The post changes on the server only, while the open window still shows the leader's buttons.
  // The refusal of the edit has to make them go.
  holdPost(0);
  press("Alliance_edit");
  expect("allianceErrorTip4");
  expectNo("Alliance_edit"), expectNo("editalliance");
}

TEST_F(Alliance, IsFoundViewedJoinedAndLeft) {
  leaveAlliance();
  logIn();
  openWindow();
  search("nobody");
  expect("Alliance_noResult");
  search("Lantern");
  expectNo("Salt Harbour");
  touch("Lantern Watch");
  expect("Wren");
  press("back_button.png");
  touch("Lantern Watch");
  press("join");
  expect("Alliance_joined");
  expectNothingLost();
  EXPECT_EQ(ownAllianceId(), kOwn);

  openWindow();
  press("leavealliance");
  press("confirm");
  EXPECT_EQ(ownAllianceId(), 0);
  expectNothingLost();
  openWindow();
  touch("Lantern Watch");
  press("join");
  expect("leaveAllianceTime");
  // The one request is from the first joining: the waiting time after leaving is checked in the
  // game, before anything is sent.
  EXPECT_EQ(sent("alliance.joinAlliance").size(), 1u);
  // Full hours drop the spare seconds: 7230 is two hours and half a minute, shown as 2h. Less than
  // a minute counts as one, and 0 stays 0.
  for (const auto& [seconds, text] :
       {std::pair{25 * 3600 + 180, "25h3m"}, {7230, "2h"}, {30, "1m"}, {0, "0"}})
    EXPECT_EQ(joinWaitText(seconds), text);
}

TEST_F(Alliance, AnApplicationIsAnswered) {
  leaveAlliance();
  logIn();
  for (const char* answer : {"Alliance_applyed", "haveaapplyalliance"}) {
    openWindow();
    touch("Salt Harbour");
    press("join");
    press("confirm");
    expect(answer);
  }
  EXPECT_EQ(lastSent("alliance.joinAlliance")["msg"], tr("Alliance_IWantJoin"));
  // The neighbours' turn accepts the application on the server; the game learns of it at the next
  // log-in.
  server().askNeighboursTurn();
  logIn();
  EXPECT_EQ(ownAllianceId(), kHarbour);
}

TEST_F(Alliance, IsAppliedToFromItsViewWithOwnWords) {
  const auto join = [&] { openOnHud(ViewAllianceInfo::create(kHarbour), hud::kPanel), press("join"); };
  holdPost(kPlainMember);
  logIn();
  join();
  expect("havealliace");

  leaveAlliance();
  logIn();
  join();
  press("Alliance_IWantJoin"), type("Hello"), press("confirm");
  expect("Alliance_applyed");
  EXPECT_EQ(lastSent("alliance.joinAlliance")["msg"], "Hello") << "the proposed words make way";
}

TEST_F(Alliance, ClosedAndDemandingOnesLetNobodyIn) {
  leaveAlliance();
  server().withAlliance(kOwn, [](Json::Value& alliance) { alliance["atype"] = 3; });
  server().withAlliance(kHarbour, [](Json::Value& alliance) { alliance["np"] = 99999; });
  logIn();
  openWindow();
  touch("Lantern Watch");
  expect("Wren");
  EXPECT_FALSE(canPress("join"));
  press("back_button.png");
  touch("Salt Harbour");
  press("join");
  expect("lackofwarpoint");
  // Both are turned away within the game: one offers no button, the other is stopped by its demand
  // of 99999.
  EXPECT_TRUE(sent("alliance.joinAlliance").empty());
}

TEST_F(Alliance, IsFoundedWithGoldForMissingMetalAndEdited) {
  leaveAlliance();
  // 80,000 metal are needed and 35,000 are there. The missing 45,000 cost 44 gold, so that 56 of
  // the 100 are left.
  editAccount([](Json::Value& d) { d["u"]["ra"] = 35000, d["u"]["gold"] = 100; });
  logIn();
  openWindow();
  press("createAlliance");
  for (const auto& [name, why] : {std::pair{"A", "Alliance_short"}, {"A&B", "wordContainIllegalWords"}}) {
    type(tag(102), name);
    press("80,000");
    expect(why);
  }
  // The percent signs would be garbled or worse if the text were used as a format; the emoji needs
  // four bytes in UTF-8.
  type(tag(102), "100%sOwls🦉");
  type(tag(103), "50%d off 🙂");
  press("Alliance_choose");
  press("allianceIcon_35.png");
  press(tag(111));
  press("80,000");
  press("44");
  expect("Alliance_complete");
  const int id = ownAllianceId();
  EXPECT_EQ(stored(id)["name"], "100%sOwls🦉");
  EXPECT_EQ(stored(id)["np"], 3000);
  EXPECT_EQ(account()["u"]["gold"], 56);
  expectNothingLost();

  openWindow();
  expect("50%d off 🙂");
  press("editalliance");
  type(tag(103), "Salt & 100% pepper");
  press("Alliance_choose");
  press("back_button.png");
  press("alliance_left.png");
  hold(tag(212), 0.5);
  // The first save is lost on the line. The window must stay with all that was entered, so that a
  // second press is enough.
  server().spoil("alliance.modAllianceInfo", Trouble::Dropped);
  press("Alliance_edit");
  expect("lostConnection");
  expectNo("Alliance_edited");
  press("Alliance_edit");
  expect("Alliance_edited");
  EXPECT_EQ(stored(id)["desc"], "Salt & 100% pepper");
  EXPECT_EQ(stored(id)["pic"], 35);
  EXPECT_EQ(stored(id)["atype"], 3);
  EXPECT_GT(stored(id)["np"].asInt(), 100);
  EXPECT_LT(stored(id)["np"].asInt(), 500);
}

TEST_F(Alliance, AFoundingUnderATakenNameCostsNothing) {
  leaveAlliance();
  server().withAlliance(kHarbour, [](Json::Value& alliance) { alliance["name"] = "Harbour"; });
  // With 35,000 the founding goes by way of gold, with 90,000 it is paid in metal alone; the
  // refusal has to leave both untouched.
  for (const int metal : {35000, 90000}) {
    editAccount([=](Json::Value& d) { d["u"]["ra"] = metal, d["u"]["gold"] = 100; });
    logIn();
    openWindow();
    press("createAlliance");
    type(tag(102), "Harbour");
    press("80,000");
    if (metal < 80000) press("44");
    expect("allianceErrorTip8");
    EXPECT_EQ(std::pair(own()->getRa(), gold()), std::pair(metal, 100));
    expectNothingLost();
  }
}

TEST_F(Alliance, IsPaidForOnceHoweverOftenTheButtonIsTapped) {
  leaveAlliance();
  // Enough for two foundings at 80,000, so a second request could not be stopped merely by a lack
  // of metal.
  editAccount([](Json::Value& d) { d["u"]["ra"] = 170000; });
  logIn();
  openWindow();
  press("createAlliance");
  type(tag(102), "NightOwls");
  pressTwice("80,000");
  EXPECT_EQ(sent("alliance.createAlliance").size(), 1u);
  expectNothingLost();
}

TEST_F(Alliance, APostDecidesWhatIsOffered) {
  // Bram is a plain member and Wren an officer. An officer has power over those below him but not
  // over his equal, which is why his last list is empty.
  const struct {
    int post;
    Texts forMember, forOfficer;
  } kCases[] = {{kChairman, {"toleader", "toofficer", "kickout"}, {"toleader", "appointToMember", "kickout"}},
                {kOfficer, {"toofficer", "kickout"}, {}},
                {kPlainMember, {}, {}}};
  for (const auto& [post, forMember, forOfficer] : kCases) {
    holdPost(post);
    logIn();
    openWindow();
    EXPECT_EQ(offersFor("Bram"), forMember) << post;
    EXPECT_EQ(offersFor("Wren"), forOfficer) << post;
    EXPECT_EQ(canPress("editalliance"), post == kChairman);
    search("Salt");
    touch("Salt Harbour");
    EXPECT_EQ(offersFor("Marlow"), Texts{});
  }
}

TEST_F(Alliance, MembersArePromotedRemovedAndVisited) {
  logIn();
  decide("Bram", "toofficer");
  decide("Wren", "appointToMember");
  decide("Oksana", "kickout");
  openWindow();
  press("leavealliance");
  press("confirm");
  expect("allianceErrorTip9");
  // The leadership goes last, since the steps before it need the leader's post. Until then he
  // cannot leave either, as the refusal above shows.
  decide("Corvin", "toleader");
  EXPECT_EQ(membership("neighbour3")["po"], kOfficer);
  EXPECT_EQ(membership("neighbour7")["po"], kPlainMember);
  EXPECT_EQ(membership("neighbour5")["id"], 0);
  EXPECT_EQ(membership("neighbour9")["po"], kChairman);
  expectNothingLost();
  openWindow();
  expectNo("editalliance");
  touch("Bram");
  travelBy("visitmember");
  EXPECT_EQ(shownAccount()->getName(), "Bram");
}

TEST_F(Alliance, ARefusalIsExplainedOverAWindowThatWorks) {
  leaveAlliance();
  logIn();
  openWindow();
  // The first reply is a plain error code; the second has the "c" of a good answer but carries an
  // eid in place of an alliance.
  for (const auto& [reply, told] :
       {std::pair{R"({"c": -500})", "allianceErrorTip1"}, {R"({"c": 1, "d": {"eid": 6}})", "kickoutTip"}}) {
    server().misbehave("alliance.getAllianceInfo", {.body = reply});
    touch("Salt Harbour");
    expect(told);
  }
  press("confirm");
  search("Mill");
  expect("The Quiet Mill");
}

TEST_F(Alliance, QuestionsOpenAboveAWindowThatHasAskedAnew) {
  logIn();
  openWindow();
  search("Salt");
  server().misbehave("alliance.getAllianceInfo", {.body = R"({"c": -500})"});
  touch("Salt Harbour");
  expect("allianceErrorTip1");
  press("leavealliance");
  press("confirm");
  expect("allianceErrorTip9");
}

TEST_F(Alliance, ARevengeNeedsTheMetalForItsSearch) {
  sufferRaids(1);
  editAccount([](Json::Value& d) { d["u"]["protect"] = d["u"]["ra"] = 0; });
  logIn();
  openWindow();
  press("revengeList");
  press("smallBtn_red.png");
  expect("battle.lackra");
  // The lack is noticed before the request, so no search is begun that could not be paid.
  EXPECT_TRUE(sent("alliance.refreshBattle").empty());
}

TEST_F(Alliance, SlowLostAndOddAnswersLeaveAWindowThatWorks) {
  leaveAlliance();
  logIn();
  openWindow();
  holdAnswers(true);
  touch("Lantern Watch");
  press("back_button.png");
  touch("Salt Harbour");
  // Both answers come now, the one for the closed view as well. It must not fill the view of Salt
  // Harbour with Lantern Watch's members.
  holdAnswers(false);
  expect("Dagny");
  expectNo("Wren");

  search("Mill");
  server().spoil("alliance.findAlliance", Trouble::Dropped);
  search("Salt");
  expect("The Quiet Mill");

  for (const char* data :
       {R"({"o": [1, "x", null, {"pic": 99}]})", R"({"o": 5, "m": []})",
        R"({"m": {"po": 9, "mds": {"x": 1, "2": []}, "skill": 3, "donate": {"1": "9999999999-"},
                               "train": {"target": "s99", "time": 5}}})"}) {
    // The broken data goes straight into the window, past the server: wrong types, null, an odd
    // target and a number too large for an int. The wait gives the window some frames in which to
    // stumble over it.
    AllianceUICtrl::shared()->reloadAllianceListView(json::parse(std::string(R"({"d":)") + data + "}"));
    wait(1.5);
  }
  press("AllianceTech");
  press("AllianceTechDonate");
  press(tag(200));
  EXPECT_TRUE(sent("alliance.donateTech").empty());
}

TEST_F(Alliance, ARivalIsSeenFromTheLogAndStruckBack) {
  sufferRaids(1);
  editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
  logIn();
  openLog();
  tap(placeOf("fighticon.png"));
  press("battle.visitalliance");
  touch("Dagny");
  expect("visitmember");
  EXPECT_FALSE(canPress("join"));  // the player leads another alliance
  logIn();
  openWindow();
  press("revengeList");
  expect("Salt Harbour");
  // With "f" false no opponent was found. The marks of a revenge must be off then, or the next
  // ordinary attack could be taken for one.
  server().misbehave("alliance.refreshBattle",
                     {.body = R"({"c":1,"s":{"u":{"action":"alliance.refreshBattle"}},"d":{"f":false}})"});
  press("smallBtn_red.png");
  expect("lackallianceorderplayer");
  EXPECT_FALSE(DvGM::shared()->getIsAllianceRevenge() || DvGM::shared()->getIsRevenge());
  wait(3);
  travelBy("smallBtn_red.png");
  EXPECT_TRUE(
      (std::set<std::string>{"Ilse", "Marlow", "Dagny", "Isolde"}).contains(shownAccount()->getName()));
}

TEST_F(Alliance, TroopsAreGivenFiveAtMost) {
  army({{"c1", 20}});
  haveMateCall();
  logIn();
  const Json::Value call = openDonation();
  press(tag(2002));
  expect("donateSoldierLack");
  server().misbehave("alliance.donateBastion",
                     {.body = R"({"c":1,"s":{"u":{"action":"alliance.donateBastion"}},"d":{"flag":false}})"});
  press(tag(2001));
  expect("0/5");
  press(tag(2001));
  expect("1/5");
  EXPECT_EQ(account()["dt"]["d"]["2"]["info"]["b2"]["n"], 1);
  holdAnswers(true);
  hold(tag(2001), 1.5);
  holdAnswers(false);
  waitUntil([] { return !AllianceDonateSoldierNode::share(); });
  // Six requests for five troops: one answered with a false flag, one accepted, and four during
  // the hold. The touch of 2002 sent none.
  EXPECT_EQ(sent("alliance.donateBastion").size(), 6u);
  EXPECT_EQ(account()["s"]["soilders.c1"]["_c"], 15);
  EXPECT_EQ(account()["ach"]["d"]["a18"]["v"], 5);
  EXPECT_EQ(openDonation()["used"].asInt(), call["used"].asInt() + 5);
  expectNothingLost();
}

TEST_F(Alliance, TroopsAskedForComeAndFight) {
  editAccount([](Json::Value& d) { d["alliance"]["s"] = Json::objectValue; });
  logIn();
  atBastion("action_reinforcements");
  type(tag(103), "A&B");
  press("confirm");
  EXPECT_EQ(lastSent("alliance.applyBastion")["msg"], "A*B");
  expectNothingLost();
  // Calls the handler directly, past the window, to see that a call without words of its own gets
  // the ready-made text.
  BuildingOpUICtrl::shared()->confirReinforcements(nullptr);
  EXPECT_EQ(lastSent("alliance.applyBastion")["msg"], tr("needalliancesoldier"));
  atBastion("nextallianceRein");
  expect("allianceReinTip");

  haveMateCall();
  logIn();
  const int sent = account()["alliance"]["s"]["c1"]["3"].asInt();
  EXPECT_GE(sent, 5);
  army({{"c1", 1}}, {{"c1", sent}});
  enterEnemy();
  choose("allenceSoldierbuild");
  tap(ground(0, 23));
  wait(3);
  giveUp();
  awaitReport();
  EXPECT_TRUE(account()["alliance"]["s"].empty());
}

TEST_F(Alliance, ARefusedCallForTroopsMayBeRepeated) {
  logIn();
  const auto counted = [] {  // by the day's task
    const auto& tasks = DailyTaskInfo::shareInstance()->getAllTaskDic();
    return ask(tasks.at("b")->task("b1"), &DailyTaskModel::getCurP);
  };
  server().spoil("alliance.applyBastion", Trouble::Denied);
  for (const size_t calls : {1u, 2u}) {
    // Nought in both rounds: a refused call must not count for the day's task. Only the second,
    // accepted one brings it to 1.
    EXPECT_EQ(counted(), 0);
    atBastion("action_reinforcements");
    press("confirm");
    wait(1);
    EXPECT_EQ(sent("alliance.applyBastion").size(), calls);
  }
  EXPECT_EQ(counted(), 1);
  EXPECT_FALSE(canPress("action_reinforcements"));
  expectNothingLost();
}

TEST_F(Alliance, LooksWithoutOne) {
  leaveAlliance();
  editAccount([](Json::Value& d) { d["u"]["ra"] = 35000; });
  // The steps run once for each language. Screens on the way are checked by checkNow(), the last
  // one by checkScreen() itself.
  checkScreen("AllianceApplication", [&] {
    openWindow();
    checkNow("AllianceList");
    press("createAlliance");
    checkNow("AllianceCreate");
    press("Alliance_choose");
    checkNow("AllianceIcons");
    press("back_button.png");
    search("nobody");
    checkNow("AllianceNoneFound");
    search("a");
    checkNow("AllianceSearch");
    touch("Salt Harbour");
    checkNow("AllianceDetails");
    press("join");
  });
}

TEST_F(Alliance, LooksAsItsLeader) {
  // Long names of wide letters, a two-digit level and seven-digit sums show whether the rows hold
  // wide contents, and the many members make the list long.
  for (int i = 1; i <= 24; ++i)
    server().withAccount("member" + std::to_string(i), [](Json::Value& d) {
      d["u"]["name"] = "WWWWWWWWWWWWWW", d["u"]["vip"]["level"] = 10;
      d["alliance"]["po"] = 0, d["alliance"]["ctv"] = 1234567;
    });
  checkScreen("AllianceView", [&] {
    openWindow();
    checkNow("AllianceOwn");
    touch("Corvin");
    checkNow("AllianceMember");
    tap({100, 500});
    press("editalliance");
    checkNow("AllianceEdit");
    press("revengeList");
    checkNow("AllianceNoRivals");
    closeWindow();
    atBastion("action_reinforcements");
    checkNow("AllianceCall");
    press("cancel");
    openOnHud(ViewAllianceInfo::create(kHarbour), hud::kPanel);
    wait(0.5);
  });
}

TEST_F(Alliance, LooksOfRivalsAndGifts) {
  sufferRaids(1);
  checkScreen("AllianceGift", [&] {
    openWindow();
    press("revengeList");
    expect("Salt Harbour");
    checkNow("AllianceRivals");
    closeWindow();
    openDonation();
  });
  Json::Value switches = DvConfig::shared()->getMessageConfig();
  // The panel is opened anew after the change. With b2 switched off, 2010 stays and 2011 is gone.
  switches["buildSwitch"]["barracks"]["b2"] = 0;
  DvConfig::shared()->setMessageConfig(switches);
  closeWindow();
  openDonation();
  expect(tag(2010)), expectNo(tag(2011));
  checkNow("AllianceGiftWithoutDarkTroops");
}

}  // namespace
