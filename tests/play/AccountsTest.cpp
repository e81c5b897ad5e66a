// Another player logs in on the same phone, and a guest's base goes with him into a network.
#include <jni.h>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "engine/system/Settings.h"
#include "tests/play/Play.h"

extern "C" {
// Declared by hand, and with C linkage the linker does not compare parameters, so these lines have
// to be kept in step with the definitions.
void Java_com_pexal_dovrane_Dovrane_nativeReloadGame(JNIEnv*, jclass, jstring);
void Java_com_pexal_dovrane_Dovrane_nativeReloadGame2(JNIEnv*, jclass);
}

namespace {

using backend::Trouble;

class Accounts : public Play {
 protected:
  // Java has another player, and has the game loaded anew.
  void changePlayer(const std::string& id) {
    // Must come before the reload, which asks Java who is playing.
    javaAnswers("Dovrane.getUserid", id);
    Java_com_pexal_dovrane_Dovrane_nativeReloadGame2(nullptr, nullptr);
    awaitBase();
  }
  void awaitBase() {
    // The base counts as there when the loading layer is gone and an account exists. The limit is
    // 30 seconds, and one more lets the scene settle.
    waitUntil([] { return !MainLoadingLayer::instance() && ownAccount(); }, 30);
    wait(1);
  }
  void connectTo(const std::string& id) {
    // Does not wait for the base as changePlayer does, because its caller expects the connection
    // to fail first.
    javaAnswers("Dovrane.getUserid", id);
    Java_com_pexal_dovrane_Dovrane_nativeReloadGame(nullptr, nullptr, nullptr);
  }
};

TEST_F(Accounts, TheSecondFindsNothingOfTheFirst) {
  // Gives the first player's alliance a skill, so that a buff left over from it would differ from
  // the plain factor 1 expected for the second.
  server().withAlliance(57, [](Json::Value& alliance) { alliance["skill"]["s1"]["level"] = 1; });
  editAccount([](Json::Value& d) {
    d["alliance"]["po"] = 0;
    d["fun"]["sysRd"] = json::parse(R"({"flag": false, "d": {"1": {"title": "A", "tid": 1, "flag": 1}}})");
  });
  given.greeted = true;  // the mail waits
  logIn();
  // These would be in the way of the presses on the base.
  for (const hud::Slot slot : {hud::kMessageCentre, hud::kNotices}) removeFromHud(slot);
  press("bastion.b1"), press("action_alliance"), press("leavealliance"), press("confirm");
  DvGM* game = DvGM::shared();
  // Makes sure that the first player really leaves something behind; otherwise the zeros checked
  // later would prove nothing.
  EXPECT_GT(game->getEditAllianceTime(), 0);
  EXPECT_GT(game->getNoticeCount(), 0);
  game->setFriends(json::parse(R"({"neighbour2": {}})"));  // as the first one's network has told
  game->setInvitedList(json::parse(R"(["Adam"])"));
  Settings::shared().setBool(setting::kRenameHintSeen, true);

  given.account = "new";
  server().withAccount("ben", [](Json::Value& d) {  // a server may leave out what there is nothing of
    for (const char* member : {"alliance", "ach"}) d.removeMember(member);
    d["fun"].removeMember("sysRd"), d["fun"].removeMember("dSign");
  });
  // With no answer about notices, nothing can overwrite the old ones. That they are gone must come
  // from the reload itself.
  server().misbehave("fun.getNotice", {.drop = true});
  changePlayer("ben");
  EXPECT_EQ(ownAllianceId(), 0);
  EXPECT_EQ(game->getEditAllianceTime(), 0);
  EXPECT_EQ(game->getNoticeCount(), 0);
  EXPECT_TRUE(game->getNotice().isNull());
  EXPECT_TRUE(game->getFriends().isNull());
  EXPECT_TRUE(game->getInvitedList().isNull());
  EXPECT_EQ(AllianceTechInfo::shareInstance()->getAllianceBuff(kTechRaOutput), 1);
  EXPECT_EQ(AchievementInfo::shareInstance()->getCanGetNum(), 0);
  // The hint was marked as seen for the first player, yet the second has to get it again.
  EXPECT_TRUE(sees(tag(hud::kRenameHint)));
}

TEST_F(Accounts, WhoLeavesTheTutorialLeavesItsHandcuffs) {
  given.account = "beginner";
  logIn();
  wait(3);
  // Set on a shared object that outlives the reload, so somebody has to set it back.
  DVUIConfig::shared()->setDrag(false);  // as some steps do
  server().withAccount("ben", [](Json::Value& d) { d.removeMember("rt"); });
  changePlayer("ben");
  EXPECT_FALSE(DvGM::shared()->getCurNewTask());
  EXPECT_TRUE(DVUIConfig::shared()->getDrag());
}

// A reload from the own base begins as afresh as one from elsewhere.
TEST_F(Accounts, AReloadForgetsTheOldGameWhereverThePlayerWas) {
  logIn();
  DvGM* game = DvGM::shared();
  for (const bool visiting : {false, true}) {
    // Four values that differ from those of a fresh game, which are 2, 0, 0 and false below.
    game->setSmithType(1), game->setBoxNum(99), game->setMVInviteState(3), game->setOpenBatchMove(true);
    if (visiting) {
      visitBase(10007);
      waitUntil([&] { return game->getGhost(); });
      wait(2);
    }
    reloadGame();
    // Looks as soon as the old player is gone, before the new log-in could fill the values again.
    waitUntil([&] { return !game->getPlayer(); });
    EXPECT_EQ(game->getSmithType(), 2) << visiting;
    EXPECT_EQ(game->getBoxNum(), 0) << visiting;
    EXPECT_EQ(game->getMVInviteState(), 0) << visiting;
    EXPECT_FALSE(game->getOpenBatchMove()) << visiting;
    // The next round needs a loaded base to start from.
    awaitBase();
  }
}

TEST_F(Accounts, AGuestKeepsHisBaseThoughTheLogInThatBindsItIsLost) {
  // Lost: the request never reaches the server. AnswerLost: the server has acted on it but the
  // game does not know. AppClosed: the request is lost too, and the game is started anew before it
  // can be repeated.
  enum Way { Lost, AnswerLost, AppClosed };
  for (const Way way : {Lost, AnswerLost, AppClosed}) {
    const std::string guest = "guest" + std::to_string(way), user = "FB" + std::to_string(way);
    javaAnswers("Dovrane.getUserid", guest);
    logIn();
    const int id = own()->getGameId();
    server().spoil("init.getUserinfo", way == AnswerLost ? Trouble::AnswerLost : Trouble::Dropped);
    connectTo(user);
    expect("lostConnection", 30);
    if (way == AppClosed) {
      DvGM::shared()->setGameIdNeedToBind(0);  // what the phone does not keep
      // Another player logs in between, so the guest's base must not go to him and must still be
      // found for the right user afterwards.
      javaAnswers("Dovrane.getUserid", "somebody else");
      logIn();
      javaAnswers("Dovrane.getUserid", user);
      launch();
    } else {
      press("confirm");
    }
    awaitBase();
    EXPECT_EQ(own()->getGameId(), id) << way;
    // Clears the record of what was sent, so that the check below sees only the second log-in. The
    // base is bound by then, and changeid must not be sent again.
    forgetSent();
    logIn();
    EXPECT_EQ(own()->getGameId(), id) << way;
    EXPECT_FALSE(lastSent("init.getUserinfo").isMember("changeid"));
  }
}

// --- What is sent has not arrived

TEST_F(Accounts, AReportOfAnAttackIsShownThoughTheFirstAnswerIsLost) {
  editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
  server().askNeighboursTurn();
  // The server has handled this log-in, but its answer with the report never arrives. The report
  // must therefore come again with the repeated one.
  server().spoil("init.getUserinfo", Trouble::AnswerLost);
  launch();
  expect("lostConnection", 30);
  press("confirm");
  awaitBase();
  EXPECT_TRUE(onHud(hud::kAttackedPopup));
  logIn();
  EXPECT_FALSE(onHud(hud::kAttackedPopup)) << "once is enough";
}

TEST_F(Accounts, MailsAreClaimedThoughTheNoticesDoNotCome) {
  given.greeted = true;
  for (const bool lost : {true, false}) {
    // Put back in each round, since the first round claims the mail.
    editAccount([](Json::Value& d) {
      d["fun"]["sysRd"] = json::parse(R"({"flag": false, "d": {"1": {"title": "Thanks", "c": "For you.",
          "tid": 1, "flag": 1, "r": [{"name": "user.gold", "num": 20}]}}})");
    });
    // Two ways to have no notices: the request is dropped, or a well-formed answer comes with an
    // empty d. The mail must be claimable in both.
    if (lost)
      server().spoil("fun.getNotice", Trouble::Dropped);
    else
      server().misbehave("fun.getNotice",
                         {.body = R"({"c": 1, "s": {"u": {"action": "fun.getNotice"}}, "d": {}})"});
    logIn();
    for (const hud::Slot slot : {hud::kMessageCentre, hud::kNotices}) removeFromHud(slot);
    const int before = gold();
    press("basement.basement"), press("action_notice");
    expect("Thanks");
    press("getAward");
    EXPECT_EQ(gold(), before + 20);
    closeWindow();
    expectNothingLost();
  }
}

TEST_F(Accounts, AStatusTakesNothingThatWasEarnedSinceItWasAskedFor) {
  logIn();
  const int xp = own()->getXp(), vip = own()->getVipLevel();
  // Pins each status reply to the values from the start, as if the server had not yet heard of
  // what is earned later.
  server().editReplies([&](const std::string& action, Json::Value& reply) {
    if (action == "c.updateStatus") reply["s"]["u"]["xp"] = xp, reply["d"]["vip"]["level"] = vip;
  });
  const auto askMeanwhile = [&](const std::function<void()>& earn) {
    // The order matters: the status is asked for first, something is earned while the answer is
    // held back, and only then does the answer arrive with its older numbers.
    holdAnswers(true);
    NetAPI::shareInstance()->updatestatusBySp(false, 0);
    earn();
    holdAnswers(false);
    wait(1);
  };
  askMeanwhile([&] { own()->setXp(xp + 7), own()->setVipLevel(vip + 1); });
  EXPECT_EQ(own()->getXp(), xp + 7);
  EXPECT_EQ(own()->getVipLevel(), vip + 1);
  // With nothing earned in between, the same reply is accepted although it lowers the values: xp
  // 107 stays when it was earned meanwhile, but goes back to 100 here.
  askMeanwhile([] {});
  EXPECT_EQ(own()->getXp(), xp);
  EXPECT_EQ(own()->getVipLevel(), vip);
}

}  // namespace
