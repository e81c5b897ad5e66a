// What hangs on the alliance begins and ends with the membership, however the game learns of it.
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/ChatView.h"
#include "tests/play/social/Social.h"

namespace {

// The membership exists twice, in the server's account and in the running game, and these tests
// change the one and watch the other follow. An edit of the account touches the server alone; the
// game hears of it through the answer to a later request.
class Membership : public Social {
 protected:
  // The technologies of the own alliance, one of them for faster missiles.
  void invent() {
    server().withAlliance(kOwnAlliance, [](Json::Value& alliance) {
      for (const char* skill : {"s1", "s4", "s8"}) alliance["skill"][skill]["level"] = 1;
    });
    // The 70 is a mark to wait for: once getAllianceCtv() gives it, the game has the alliance's
    // data, and the 0 in expectNoMember() means that something was taken away.
    editAccount([](Json::Value& d) { d["alliance"]["po"] = 0, d["alliance"]["ctv"] = 70; });
  }
  void openAlliance() {
    if (!canPress("action_alliance")) press("bastion.b1");
    press("action_alliance");
  }
  void enterAlliancesBase() {
    press("bastion.b1"), press("action_base");
    waitUntil([] { return DvGM::shared()->getIsAlliance() && shownAccount(); });
    wait(3);
  }
  static ChatView* chat() { return ChatView::sharedChat(); }
  static int missileSeconds() { return currentSoldierConfig(true)->getMissiles().begin()->second->getTime(); }
  static bool knowsTechnologies() {
    const AllianceTechInfo* techs = AllianceTechInfo::shareInstance();
    return techs->getAllianceBuff(kTechRaOutput) > 1 && techs->getAllianceBuffInt(kTechBattleTime) > 0;
  }
  // A line sent before the game has joined the channel would not be heard, so another goes out at
  // each look until one has arrived.
  void hearTheChannel() {
    await([&] {
      if (chat()->getAllianceChatArray().empty())
        server().sendChatLine(kOwnAlliance, kWren, "Wren", "Among ourselves");
      return !chat()->getAllianceChatArray().empty();
    });
  }
  // The id is compared at once, so a caller who has just entered must first wait for it; the
  // technologies and the chat may come later.
  void expectMember() {
    EXPECT_EQ(ownAllianceId(), kOwnAlliance);
    waitUntil(knowsTechnologies);
    await([&] { return server().chat().clients(kOwnAlliance) == 1; });
  }
  // Id, technologies and ctv must be gone by the time of the call. The chat is given time to move
  // to channel 1, and the two lists are looked at after the move, so that a line heard before it
  // counts too.
  void expectNoMember() {
    EXPECT_EQ(ownAllianceId(), 0);
    EXPECT_FALSE(knowsTechnologies());
    EXPECT_EQ(own()->getAllianceCtv(), 0);
    await([&] { return server().chat().clients(kOwnAlliance) == 0 && server().chat().clients(1) == 1; });
    EXPECT_TRUE(chat()->getAllianceChatArray().empty());
    EXPECT_TRUE(chat()->getAllianceInfoArray().empty());
  }
  void startAnew() {
    press("confirm");
    expect("mainui_btn_attack.png", 30);
  }
  // As the server does it when an officer sends the player away.
  void beSentAway() {
    // Leaves the game believing in its alliance until some answer tells it otherwise. The skills
    // keep their entries and fall to level 0.
    editAccount([](Json::Value& d) {
      for (const char* key : {"id", "pic", "po", "ctv"}) d["alliance"][key] = 0;
      d["alliance"]["name"] = "";
      for (Json::Value& skill : d["alliance"]["skill"]) skill["level"] = skill["xp"] = 0;
    });
  }
  // Puts a ready-made body in place of the server's own answer, so it has to be called before the
  // press or request that asks for it.
  void answer(const char* action, const char* reply) { server().misbehave(action, {.body = reply}); }
};

TEST_F(Membership, EndsWithAllThatCameFromIt) {
  const struct {
    const char* how;
    std::function<void()> leave;
  } kWays[] = {
      {"by the button", [&] { press("leavealliance"), press("confirm"); }},
      {"sent away, and told when he gives",
       [&] {
         // The account comes first: after the tip the game starts anew and loads it, and by then
         // it must be without an alliance.
         beSentAway();
         answer("alliance.donateTech",
                R"({"c": 1, "s": {"u": {"action": "alliance.donateTech"}}, "d": {"eid": 6}})");
         press("AllianceTech"), press("AllianceTechDonate"), press(tag(200));
         expect("kickoutTip");
         startAnew();  // his metal comes back
       }},
      {"sent away, and told while he looks for another",
       [&] {
         // The same eid 6 as with the gift, but here the window turns to createAlliance and no new
         // start is expected.
         beSentAway();
         press("searchAlliance"), type(tag(102), "Salt");
         answer("alliance.findAlliance", R"({"c": 1, "d": {"eid": 6}})");
         press("Alliance_search");
         expect("createAlliance");
         closeWindow();
       }},
      {"the alliance is gone",
       [&] {
         beSentAway();
         answer("alliance.donateTech", R"({"c": -500, "s": {"u": {"action": "alliance.donateTech"}}})");
         press("AllianceTech"), press("AllianceTechDonate"), press(tag(200));
         expect("alliancEerrorTips");
         startAnew();
       }},
      {"he finds out by himself",
       [&] {
         // The loop has opened the window already; it is closed so that openAlliance() opens it
         // afresh after the change.
         closeWindow();
         beSentAway();
         openAlliance();
         expect("createAlliance");
         closeWindow();
       }},
      {"told by the alliance's news, of which there are none",
       [&] {
         closeWindow();
         beSentAway();
         press("chatRightBtn.png"), press("AllianceInfo"), press("alliance_refreshBtn.png");
       }},
  };
  for (const auto& [how, leave] : kWays) {
    SCOPED_TRACE(how);
    invent();
    // The way before has emptied the account, so the membership is written back for each login;
    // otherwise the second way would have nothing to leave.
    editAccount([](Json::Value& d) {
      d["alliance"]["id"] = kOwnAlliance, d["alliance"]["name"] = "Lantern Watch", d["alliance"]["pic"] = 3;
      d["alliance"].removeMember("eat");
    });
    logIn();
    hearTheChannel();
    const int fast = missileSeconds();
    openAlliance();
    waitUntil([] { return own()->getAllianceCtv() == 70; });
    leave();
    expectNoMember();
    EXPECT_GT(missileSeconds(), fast);
    expectNothingLost({"account.ra"});  // some were about to give metal
  }
}

TEST_F(Membership, BeginsWithAllThatBelongsToIt) {
  const struct {
    const char* how;
    std::function<void()> enter;
  } kWays[] = {
      {"by the button",
       [&] {
         openAlliance();
         tap(placeOf("Lantern Watch"));
         press("join");
         expect("Alliance_joined");
       }},
      {"accepted while he plays, and told by the window",
       [&] {
         editAccount([](Json::Value& d) { d["alliance"]["id"] = kOwnAlliance; });
         openAlliance();
       }},
      {"accepted while he plays, and told by the alliance's news",
       [&] {
         editAccount([](Json::Value& d) { d["alliance"]["id"] = kOwnAlliance; });
         press("chatRightBtn.png"), press("AllianceInfo"), press("alliance_refreshBtn.png");
       }},
      {"accepted while he founds one",
       [&] {
         openAlliance();
         press("createAlliance"), type(tag(102), "NightOwls");
         // The membership falls between filling in the form and paying, so the founding is
         // refused, and he must end up in kOwnAlliance, not in NightOwls.
         editAccount([](Json::Value& d) { d["alliance"]["id"] = kOwnAlliance; });
         press("80,000");
         expect("havealliace");
       }},
      {"accepted while he joins another",
       [&] {
         openAlliance();
         tap(placeOf("Salt Harbour"));
         press("join");
         // Set between join and its confirmation, so the request for Salt Harbour reaches a server
         // where he is already a member elsewhere.
         editAccount([](Json::Value& d) { d["alliance"]["id"] = kOwnAlliance; });
         press("confirm");
         expect("AllianceSkillErrorTip1");
       }},
  };
  for (const auto& [how, enter] : kWays) {
    SCOPED_TRACE(how);
    invent();
    leaveAlliance();
    logIn();
    await([&] { return server().chat().clients(1) == 1; });
    EXPECT_FALSE(knowsTechnologies());
    enter();
    waitUntil([] { return ownAllianceId() != 0; });
    expectMember();
    hearTheChannel();
    expectNothingLost();
  }
}

TEST_F(Membership, AnAllianceOfOnesOwnIsNotHauntedByTheLast) {
  invent();
  logIn();
  hearTheChannel();
  openAlliance();
  press("leavealliance"), press("confirm");
  await([&] { return server().chat().clients(kOwnAlliance) == 0; });
  openAlliance();
  press("createAlliance"), type(tag(102), "NightOwls"), press("80,000");
  expect("Alliance_complete");
  const auto own = static_cast<size_t>(ownAllianceId());
  await([&] { return server().chat().clients(static_cast<int64_t>(own)) == 1; });
  EXPECT_FALSE(knowsTechnologies());
  press("chatRightBtn.png"), press("AllianceChat");
  expectNo("Among ourselves");
  // A line that was on its way when he left.
  server().sendChatLine(kOwnAlliance, kWren, "Wren", "Late");
  // This one goes out by way of channel 1 while the line itself names 57 as its channel; it must
  // not turn up in the new alliance's chat either.
  server().chat().broadcast(1, json::compact(json::parse(R"({"type": "chat", "channel": 57, "sender": 77,
      "recivername": "", "content": {"message": "Late too", "ts": 5, "level": 3, "VipLv": 1, "allianceName": "",
      "allianceIcon": 2, "allianceMember": 1}})")));
  // Sent after the two late lines: once it is on show they have had their chance, and expectNo()
  // does not pass merely because nothing has come yet.
  server().sendChatLine(static_cast<int64_t>(own), kWren, "Wren", "A new beginning");
  awaitSight("A new beginning");
  expectNo("Late"), expectNo("Late too");
}

TEST_F(Membership, WhoIsSentAwayDoesNotStayInTheAlliancesBase) {
  invent();
  holdPost(2);
  logIn();
  enterAlliancesBase();
  beSentAway();
  answer("alliance.upgradeAllianceBuild",
         R"({"c": 1, "s": {"u": {"action": "alliance.upgradeAllianceBuild"}}, "d": {"eid": 6}})");
  NetAPI::shareInstance()->request("alliance.upgradeAllianceBuild");
  expect("kickoutTip");
  press("confirm");
  waitUntil([] { return ownBaseIsShown() && currentBuildingSystem(true); });
  EXPECT_EQ(ownAllianceId(), 0);
}

TEST_F(Membership, AMemberWithoutNewsIsAMember) {
  invent();
  server().withAlliance(kOwnAlliance, [](Json::Value& alliance) { alliance["messages"].clear(); });
  logIn();
  // Three empty answers, with a second for each to arrive; not one may make the game send
  // alliance.initAlliance.
  for (int times = 0; times < 3; ++times) NetAPI::shareInstance()->getAllianceInfoMessage(), wait(1);
  EXPECT_TRUE(sent("alliance.initAlliance").empty());
  expectMember();
}

TEST_F(Membership, WhoIsSentAwayInABattleHearsItThere) {
  editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
  logIn();
  press("mainui_btn_attack.png"), press("loot");
  expect("battle.end");
  wait(2);  // the door opens
  beSentAway();
  // The tip must come up during the battle and the id must go, but the battle is not broken off:
  // battle.end can still be pressed.
  answer("c.updateStatus", R"({"c": 1, "s": {"u": {"action": "c.updateStatus"}}, "d": {"eid": 6}})");
  NetAPI::shareInstance()->updatestatusBySp(true, 0);
  expect("kickoutTip");
  EXPECT_EQ(ownAllianceId(), 0);
  EXPECT_TRUE(canPress("battle.end"));
}

TEST_F(Membership, WhoFindsTheAlliancesDoorClosedHearsWhy) {
  // An empty reply stands for the server's own answer: *reply is then the closing zero, and
  // nothing is put in its place.
  for (const auto& [reply, reason] :
       {std::pair{"", "alliancEerrorTips"}, {R"({"c": 1, "d": {"eid": 6}})", "kickoutTip"}}) {
    leaveAlliance();
    // He logs in as a member and loses the membership afterwards, so the refusal meets him at the
    // door of the base and not at the login.
    editAccount([](Json::Value& d) { d["alliance"]["id"] = kOwnAlliance; });
    logIn();
    beSentAway();
    if (*reply) answer("alliance.initAllianceBasement", reply);
    press("bastion.b1"), press("action_base");
    expect(reason, 30);
    startAnew();
    EXPECT_EQ(ownAllianceId(), 0);
  }
}

TEST_F(Membership, WhoseAllianceIsGoneIsLedHomeFromItsBase) {
  holdPost(2);
  logIn();
  enterAlliancesBase();
  beSentAway();
  // Here the word comes as the code -500, without an eid, in answer to a request for news; it must
  // lead home from the base just as eid 6 does.
  answer("alliance.getAllianceMsg", R"({"c": -500, "s": {"u": {"action": "alliance.getAllianceMsg"}}})");
  NetAPI::shareInstance()->getAllianceInfoMessage();
  expect("alliancEerrorTips");
  press("confirm");
  waitUntil([] { return ownBaseIsShown() && currentBuildingSystem(true); });
  EXPECT_EQ(ownAllianceId(), 0);
}

}  // namespace
