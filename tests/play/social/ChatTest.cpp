/*
 * Plays the chat and the alliance's events against a test server that also speaks for other
 * players. A chat test logs in, waits with awaitConnection until a line comes back, and then opens
 * the panel to write, or has the server send lines and waits to see them. The tests of events
 * build on the same fixture and get their entries from a turn of the neighbours or straight from
 * showEvents. Further tests time the loading door frame by frame and give broken lines and
 * forbidden words to the code that reads them.
 */
#include <algorithm>
#include <random>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/I18N.h"
#include "Classes/map/BaseBody.h"
#include "Classes/net/chat/SocketHandler.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/social/AllianceInfoMessageCell.h"
#include "Classes/ui/social/ChatView.h"
#include "Classes/ui/social/IllegalWords.h"
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"
#include "engine/system/Files.h"
#include "tests/play/social/Social.h"

namespace {

// A line that is complete and can be read, so that a test may spoil one member of it and know what
// the refusal is about. Channel 1 is the world's.
Json::Value chatLine(const std::string& name = "Ada", const std::string& text = "Hello", int channel = 1) {
  Json::Value line = json::parse(R"({"type": "chat", "sender": 77, "recivername": "", "content": {"ts": 5,
      "level": 3, "VipLv": 10, "allianceName": "", "allianceIcon": 2, "allianceMember": 1}})");
  line["channel"] = channel, line["sendername"] = name;
  line["content"]["message"] = text, line["content"]["allianceName"] = name;
  return line;
}

// Repeats whole pieces, so the result may be longer than asked: "ab" for 3 bytes gives "abab". The
// piece must not be empty, or the loop would not end.
std::string repeated(const std::string& piece, size_t bytes) {
  std::string text;
  while (text.size() < bytes) text += piece;
  return text;
}

// How far the clouds of the door are from where they meet: 0 is shut, and without a door it is less.
float doorGap(const Node* node) {
  if (dynamic_cast<const DVLoadingDoor*>(node))
    return node->children().front()->position().distance(Director::shared().center());
  // Below 0 stands for no door in this branch. The largest value wins, so a shut door with its 0
  // still counts against branches without one.
  float gap = -1;
  for (const auto& child : node->children()) gap = std::max(gap, doorGap(child));
  return gap;
}

// Looks at the labels directly in the row: their bounds have to lie within its width and height.
void expectInside(const Node* row) {
  for (const auto& part : row->children())
    if (const auto* label = dynamic_cast<const Label*>(part.get())) {
      const Rect place = label->bounds();
      EXPECT_TRUE(place.x >= 0 && place.y >= 0 && place.right() <= row->width() &&
                  place.top() <= row->height())
          << label->text();
    }
}

class Chat : public Social {
 protected:
  static ChatView* chat() { return ChatView::sharedChat(); }
  void open(const char* tab = nullptr) {
    press("chatRightBtn.png");
    if (tab) press(tab);
  }
  // The chat has logged in when a line of this log-in comes back.
  void awaitConnection() {
    // A line sent before the log-in is through would reach nobody, so another one is sent at each
    // try until the list has grown. Several of them may arrive.
    const size_t before = chat()->getWorldChatArray().size();
    await([&] {
      if (chat()->getWorldChatArray().size() == before)
        server().sendChatLine(1, 10001, "Old Jory", "Anyone here?");
      return chat()->getWorldChatArray().size() > before;
    });
  }
  void say(const std::string& text) {
    type("alliance_text_input.png", text);
    press("inputBtn.png");
  }
  void showEvents(const std::string& entries) {
    Json::Value reply;
    reply["d"]["info"] = json::parse(entries);
    // Each entry is made 25 hours old whatever time it names, so that its age reads the same on
    // every run.
    for (Json::Value& entry : reply["d"]["info"]) entry["t"] = now() - 90000;
    DvGM::shared()->setallianceInfoMessage(reply);
    chat()->refreshAllianceInfoMessage();
  }
};

// As on a phone, each frame is told how long the one before has taken.
TEST_F(Chat, ItsWaitsFallBehindTheClosedDoorWhichIsSeenToCloseAndToOpen) {
  constexpr double kFrame = 1.0 / 60;
  constexpr int kWays = 2 * 40;  // frames of the door's closing and of its opening
  logIn();
  press("bastion.b1");
  SocketHandler::second = 1000;
  // Four ways, each of them through the door: out to the base and the alliance battle, and home
  // after each.
  for (const char* button : {"action_base", "gohome", "alliancebattle.png", "gohome"}) {
    SCOPED_TRACE(button);
    const Point place = placeOf(button);
    Touches::shared().began(0, place), Touches::shared().ended(0, place);
    int moving = 0, waits = 0;
    float gap = -1;
    double passed = kFrame;
    // Runs for at least 60 frames, so that the door has time to appear, and then until it is gone.
    // The limit of 1000 ends a run in which it stays.
    for (int frames = 0; frames < 60 || gap >= 0; ++frames) {
      ASSERT_LT(frames, 1000);
      const double before = Clock::steady();
      server();  // has answered
      Clock::advance(kFrame);
      Director::shared().frame(static_cast<float>(passed));
      // Holds the frame's own 60th of a second and whatever the game has waited within it.
      passed = Clock::steady() - before;
      if (passed > 0.9) {
        // The gap is still that of the frame before, which is the picture that stands on the
        // screen during the wait. It has to be 0, a shut door.
        ++waits;
        EXPECT_EQ(gap, 0) << "of the door, as the player sees it meanwhile";
      }
      gap = doorGap(Director::shared().running());
      // Counts the frames in which there is a door that is not shut. Without one the gap is -1 and
      // adds nothing.
      moving += gap > 0;
    }
    EXPECT_EQ(waits, 1);
    EXPECT_GE(moving, kWays);
  }
}

TEST_F(Chat, BothChannelsCarryOwnAndOthersLines) {
  server().askNeighboursTurn();
  logIn();
  // The neighbours have spoken in both channels by the time their turn is over.
  await([] { return !chat()->getWorldChatArray().empty() && !chat()->getAllianceChatArray().empty(); });
  logIn();  // without the report of the neighbours' attack
  awaitConnection();
  open();
  say("Good morning & all");
  awaitSight("Good morning & all");
  expect("ChatYou");
  press("Good morning & all");
  // Nobody can report a line of his own.
  expectNo("reportPeopleTip");

  press("AllianceChat");
  expectNo("Good morning & all");
  // A second line right after the first is refused as too quick, as the next test shows, even in
  // the other channel.
  wait(1.5);
  say("Ready?");
  awaitSight("Ready?");
  EXPECT_EQ(server().chat().received().back()["channel"], kOwnAlliance);
  server().sendChatLine(kOwnAlliance, kWren, "Wren", "Always");
  awaitSight("Always");
  expect("officer");
  // A greater y is higher up, so the newer line stands above the older.
  EXPECT_GT(placeOf("Always").y, placeOf("Ready?").y);

  press("head_info.png");
  expect("Corvin");  // in the alliance's window
  expectNothingLost();
}

TEST_F(Chat, WhatMayNotBeSentIsRefusedWithAWord) {
  leaveAlliance();
  logIn();
  awaitConnection();
  open();
  for (const auto& [text, refusal] : {std::pair("", "ChatNOBlank"),
                                      {"   ", "ChatNOOnlyBlank"},
                                      {"what bullshit", "desContainIllegalWords"}}) {
    say(text);
    expect(refusal);
  }
  say("one");
  // Follows without a wait, so it is refused; the count at the end finds "one" alone.
  say("two");
  expect("ChatQuickly");
  wait(1.5);
  press("AllianceChat");
  expect("AllianceNullNotice");
  press("inputBtn.png");
  expect("ChatNOAlliance");
  press("worldChat");
  awaitSight("one");
  // The server also notes messages of other types, so only those of type "chat" are counted.
  EXPECT_EQ(std::ranges::count(server().chat().received(), "chat",
                               [](const Json::Value& line) { return json::textAt(line, "type"); }),
            1);
}

TEST_F(Chat, ASenderIsReportedAndStaysMuted) {
  logIn();
  awaitConnection();
  open();
  server().sendChatLine(1, 10011, "Pell", "Cheap gold");
  awaitSight("Cheap gold");
  press("Cheap gold");
  press("reportPeopleTip");
  EXPECT_EQ(lastSent("fun.reportChat")["c"], "Cheap gold");
  EXPECT_GT(json::intAt(lastSent("fun.reportChat"), "time"), 0);  // also of one without an alliance
  expect("reportmessage_nomal");
  press("Cheap gold");
  // The popup has two buttons side by side; this one mutes the sender on the player's own side.
  press(Target("Shield").beside("reportPeopleTip"));
  expectNo("Cheap gold");

  expectNothingLost();
  awaitConnection();
  open();
  server().sendChatLine(1, 10011, "Pell", "Cheap gold");
  // The muted line is sent first. Once this one is seen, the other has had its chance to appear,
  // so its absence means something.
  server().sendChatLine(1, kWren, "Wren", "Quiet here");
  awaitSight("Quiet here");
  expectNo("Cheap gold");
}

TEST_F(Chat, APanelClosesItAndLeavingHangsUp) {
  logIn();
  awaitConnection();
  open();
  press("mainui_btn_setup.png");
  closeWindow();
  expect("chatRightBtn.png");
  // The new name is set after the chat has logged in. The last message before hanging up has to
  // carry it and not the old one.
  ownAccount()->setName("Renamed");
  DvGM::shared()->gotoGhostHouseByFid(kWren, true, 0, 0, 0);
  expectVisitOf(kWren);
  await([&] { return server().chat().clients(1) == 0; });
  EXPECT_EQ(server().chat().received().back()["nickname"], "Renamed");
  // There is no chat during a visit; it comes back with the player's own base.
  EXPECT_EQ(chat(), nullptr);
  goHome();
  awaitConnection();
}

TEST_F(Chat, OnlyWholeLinesAreRead) {
  logIn();
  // Builds a good line and changes one member, either of the line or of its content. A null value
  // removes the member, other values are parsed as JSON.
  const auto with = [](const char* member, const char* value, bool inContent) {
    Json::Value line = chatLine();
    Json::Value& holder = inContent ? line["content"] : line;
    if (value)
      holder[member] = json::parse(value);
    else
      holder.removeMember(member);
    return ChatMessage::read(json::compact(line));
  };
  // A sender may be written as text, of which the leading digits count. The time below may not.
  EXPECT_EQ(with("sender", "\"123abc\"", false)->getUid(), 123);
  EXPECT_FALSE(with("channel", "7", false)->getIsWorld());
  EXPECT_NE(with("sendername", nullptr, false), nullptr);
  // The cast gives the list a single type; a bare nullptr beside the texts would not compile.
  for (const char* wrong : {static_cast<const char*>(nullptr), "[1]", "{}", "null"}) {
    for (const char* member : {"type", "channel", "sender", "recivername", "content"})
      EXPECT_EQ(with(member, wrong, false), nullptr) << member;
    for (const char* member :
         {"message", "ts", "level", "allianceName", "allianceIcon", "allianceMember", "VipLv"})
      EXPECT_EQ(with(member, wrong, true), nullptr) << member;
  }
  EXPECT_EQ(with("ts", "\"5\"", true), nullptr);
  EXPECT_EQ(with("type", "\"quit\"", false), nullptr);
  // One byte more than 30 needs a second row of text, which makes the cell 28 higher. In the
  // alliance's channel a single row takes 120 instead of 110.
  for (const auto& [bytes, channel, height] : {std::tuple(30, 1, 110), {31, 1, 138}, {30, 57, 120}})
    EXPECT_EQ(
        ChatMessage::read(json::compact(chatLine("Ada", std::string(bytes, 'a'), channel)))->getCellHeight(),
        height);
}

TEST_F(Chat, AThousandHostileTextsStayInTheirRows) {
  // Pairs of these mix line breaks, printf marks, bytes that are no UTF-8, writing from right to
  // left and piled-up accents. The zero byte is built by count, since a literal would end before
  // it.
  const std::string pieces[] = {"W",
                                "\n",
                                "%s%n%d",
                                "\xff\xc3",
                                "\u202eabc مرحبا ",
                                "e\u0301\u0301\u0301\u0301",
                                "漢",
                                "i ",
                                std::string(1, '\0'),
                                "😀"};
  // None of these is a chat line: some are no JSON at all, one is 8,000 brackets deep, others are
  // JSON of the wrong shape.
  const std::string noLines[] = {
      "", "7", "[]", "\"chat\"", "{\"type\":", std::string(8000, '['), "{\"content\": 3}"};
  // The fixed seed gives the same sequence of numbers on each run, so a failure can be repeated.
  std::mt19937 chance(1);
  const auto hostile = [&](size_t most) {
    return repeated(pieces[chance() % std::size(pieces)] + pieces[chance() % std::size(pieces)],
                    chance() % most);
  };
  logIn();
  awaitConnection();
  open();
  for (int i = 0; i < 1000; ++i) {
    // Every ninth text is one word of 7,000 letters without a place to break it. The channel
    // alternates between the world's and the alliance's, so both lists fill up.
    Json::Value line = chatLine(hostile(200), i % 9 ? hostile(900) : std::string(7000, 'W'), 1 + i % 2);
    // The shift spreads the numbers over all sizes, from a few units to the limits of int, and
    // some are negative.
    for (const char* number : {"ts", "level", "VipLv", "allianceIcon", "allianceMember"})
      line["content"][number] = static_cast<int>(chance()) >> chance() % 32;
    const std::string text = i % 5 ? json::compact(line) : noLines[chance() % std::size(noLines)];
    // The row is built here as well, because the panel keeps only the last 50 lines of a channel
    // and most would go unchecked.
    if (ChatMessage* message = ChatMessage::read(text)) expectInside(ChatViewCell::create(message));
    server().chat().broadcast(1, text);
  }
  server().sendChatLine(1, kWren, "Wren", "The end");
  // The panel reads such a flood over many frames, so that none of them is held up.
  constexpr int kTextsAFrame = 40;
  const auto lines = [] {
    std::vector all(chat()->getWorldChatArray().begin(), chat()->getWorldChatArray().end());
    all.insert(all.end(), chat()->getAllianceChatArray().begin(), chat()->getAllianceChatArray().end());
    return all;
  };
  // Compares the lines themselves and not their number, which stands still once both lists are
  // full. Exchange keeps the former list in before and stores the new one for the next look.
  auto known = lines();
  await([&] {
    const auto before = std::exchange(known, lines());
    EXPECT_LE(std::ranges::count_if(
                  known, [&](const auto& line) { return std::ranges::find(before, line) == before.end(); }),
              kTextsAFrame);
    return chat()->getWorldChatArray().back()->getMsg() == "The end";
  });
  EXPECT_EQ(chat()->getWorldChatArray().size(), 50u);
  EXPECT_EQ(chat()->getAllianceChatArray().size(), 50u);
  expect("The end");
  shot("ChatHostile");
}

TEST_F(Chat, TheWordFilter) {
  logIn();
  // The list has an empty entry and a printf mark in it. The empty one must not match, or every
  // name would be refused.
  Files::shared().write("i18n/senwords.txt", ",toad,,%s,");
  // A single Chinese character is long enough where a single letter is not, and eight of them are
  // too many where 14 letters still fit. "TOAD" is refused as a whole word and "toad" also within
  // another, but capitals inside a longer word pass.
  for (const auto& [name, refusal] : std::initializer_list<std::pair<std::string, std::string>>{
           {"a b", "wordContainNoSpace"},
           {"a", "wordMustHaveTwoWords"},
           {std::string(15, 'a'), "wordMustHaveSevenWords"},
           {repeated("漢", 24), "wordMustHaveSevenWords"},
           {"a&b", "wordContainIllegalWords"},
           {"TOAD", "wordContainIllegalWords"},
           {"mytoads", "wordContainIllegalWords"},
           {"myTOADs", ""},
           {"漢", ""},
           {std::string(14, 'a'), ""}}) {
    EXPECT_EQ(IllegalWords::checkWords(name), refusal.empty()) << name;
    if (!refusal.empty()) expect(refusal);
    // The same refusal is expected several times in a row, so the tip before has to be gone by
    // then.
    skip(5);
  }
  // These two checks each leave out one rule: the first does not mind the space, and still finds
  // the word behind it.
  EXPECT_FALSE(IllegalWords::checkWordsWithNoSpace("a toad"));
  expect("wordContainIllegalWords"), expectNo("wordContainNoSpace");
  EXPECT_FALSE(IllegalWords::checkWordsWithAndSymbol("a&b"));
  Files::shared().write("i18n/senwords.txt", "");
  EXPECT_TRUE(IllegalWords::checkWordsWithIllegalWorlds("toad & co"));
}

// --- The alliance's events

class Events : public Chat {
 protected:
  // The neighbours' turn fills the alliance's list. The first log-in brings the report of their
  // attack, the second is without it and leaves the way to the chat free.
  void afterATurn() {
    server().askNeighboursTurn();
    logIn();
    logIn();
    open("AllianceInfo");
  }
};

TEST_F(Events, AnApplicantIsAcceptedOrRefused) {
  for (const auto& [button, action, result] :
       {std::tuple("AllianceMessage_refuse", "alliance.refuseJoinAlliance", "AllianceMessage_refuseFor"),
        {"AllianceMessage_agree", "alliance.acceptJoinAlliance", "AllianceMessage_acceptFor"}}) {
    // Each round begins with a new turn, so that there is an applicant who has not been decided
    // on.
    afterATurn();
    const auto others = [] { return json::at(DvGM::shared()->getallianceInfoMessage(), "d", "info"); };
    const Json::Value before = others();
    scrollTo(button);
    press(button);
    expect(result), expectNo(button);
    for (Json::ArrayIndex i = 0; i < before.size(); ++i) {
      // Only the entry of this applicant may change: an application, still open, with the id that
      // was sent. All others have to stay as they were.
      const bool decided = before[i]["c"] == 3 && before[i]["accept"] == 0 &&
                           before[i]["id"] == lastSent(action)["targetuser"];
      EXPECT_EQ(others()[i] != before[i], decided) << i;
    }
    expectNothingLost();
    open("AllianceInfo");
    scrollTo(result);
  }
}

TEST_F(Events, OnlyAnOfficerIsAskedAndTheServersAnswerCounts) {
  afterATurn();
  const auto full = [](Json::Value& alliance) {
    for (Json::Value& message : alliance["messages"])
      if (message["c"] == 3) message["accept"] = 3;
  };
  scrollTo("AllianceMessage_agree");
  // The answer and the alliance on the server are both changed behind the window's back: it still
  // shows the button, but the place has been taken.
  server().misbehave("alliance.acceptJoinAlliance", {.body = R"({"c": 1, "d": {"eid": 3}})"});
  server().withAlliance(kOwnAlliance, full);
  press("AllianceMessage_agree");
  expect("AllianceMessage_isFull"), expectNo("AllianceMessage_acceptFor");

  // The applications are opened again, so that it is the lost post that hides the buttons and not
  // a decision already made.
  server().withAlliance(kOwnAlliance, [](Json::Value& alliance) {
    for (Json::Value& message : alliance["messages"])
      if (message["c"] == 3) message["accept"] = 0;
  });
  holdPost(0);
  logIn();
  open("AllianceInfo");
  EXPECT_FALSE(sees("AllianceMessage_agree") || sees("AllianceMessage_refuse"));
}

TEST_F(Events, ANewPostBringsItsButtonsAndALostOneTakesThem) {
  holdPost(0);
  afterATurn();
  EXPECT_FALSE(sees("AllianceMessage_agree"));
  holdPost(1);
  server().withAlliance(kOwnAlliance, [](Json::Value& alliance) {
    // The first message serves as a pattern, and the copy is put on top as news about the player
    // himself.
    Json::Value news = alliance["messages"][0];
    news["c"] = 9, news["t"] = now(), news["id"] = own()->getGameId();
    alliance["messages"].insert(0, news);
  });
  press("alliance_refreshBtn.png");
  scrollTo("AllianceMessage_agree");
  // The news makes the game fetch the alliance anew, and once is enough.
  EXPECT_EQ(sent("alliance.initAlliance").size(), 1u);

  // Only the server knows of the loss yet. The buttons are still there to be pressed, and go with
  // the refusal.
  holdPost(0);
  press("AllianceMessage_agree");
  expect("allianceErrorTip4");
  EXPECT_FALSE(sees("AllianceMessage_agree") || sees("AllianceMessage_refuse"));
}

TEST_F(Events, AnApplicantWhoHasJoinedAnotherAllianceIsNotShownAsAccepted) {
  afterATurn();
  // Puts everyone without an alliance into number 58, the applicant among them.
  server().withWorld([](Json::Value& world) {
    for (Json::Value& account : world["accounts"])
      if (account["info"]["alliance"]["id"] == 0) account["info"]["alliance"]["id"] = 58;
  });
  scrollTo("AllianceMessage_agree");
  press("AllianceMessage_agree");
  expect("allianceErrorTip5");
  expect("AllianceMessage_refuseFor"), expectNo("AllianceMessage_acceptFor");
}

TEST_F(Events, ThePopupKeepsTapsFromTheButtonsBeneathIt) {
  logIn();
  showEvents(R"([{"c": 3, "id": 10007, "name": "Wren"}])");
  open("AllianceInfo");
  // Noted before the popup opens, as the button lies beneath it afterwards.
  const Point refuse = placeOf("AllianceMessage_refuse");
  press("AllianceMessage_applyForJoin");
  tap(refuse);
  EXPECT_TRUE(sent("alliance.refuseJoinAlliance").empty());
  // The popup has to be still open after that tap.
  press("visitmember");
  expectVisitOf(kWren);
}

TEST_F(Events, ACallForTroopsIsAnswered) {
  afterATurn();
  const int population = ownAccount()->getPopulation();
  scrollTo("AllianceMessage_contribute");
  press("AllianceMessage_contribute");
  shot("ChatDonation");
  press("c1_s.png");
  EXPECT_LT(ownAccount()->getPopulation(), population);
  closeWindow();
  // Each troop given brings 5 points, so the second one below makes it 10.
  expect(tr("AllianceMessage_getXp", 5));
  press("AllianceMessage_contribute");
  expect("1/5");
  press("c1_s.png");
  closeWindow();
  expect(tr("AllianceMessage_getXp", 10));
  expectNothingLost();
  open("AllianceInfo");
  scrollTo(tr("AllianceMessage_getXp", 10));
}

TEST_F(Events, ASharedBattleIsWatched) {
  afterATurn();
  press("lookVedio");
  waitUntil(
      [] {
        return CommandUI::shareInstance() && CommandUI::getIsReplay() &&
               CommandUI::getBattlePassTime() > 1000;
      },
      20);
  shot("SharedReplay");
  press("gohome");
  waitUntil([] { return ownBaseIsShown() && currentBuildingSystem(true); });
  wait(2);
  expectNothingLost();
}

TEST_F(Events, TheRefreshButtonRestsAndTroopsAddUp) {
  logIn();
  open("AllianceInfo");
  forgetSent();
  // Two troops of c1 at level 3 and one of c4 at level 1, with no news beside them.
  const Json::Value troops = json::parse(R"({"s": {"c1": {"3": 2}, "c4": {"1": 1}}, "info": []})");
  answerWith("alliance.getAllianceMsg", troops);
  const int had = json::intAt(currentBody(true)->getAllienceSoldier(), "c1", "3");
  press("alliance_refreshBtn.png");
  // What arrives is added to the troops already there and does not replace them.
  EXPECT_EQ(json::intAt(currentBody(true)->getAllienceSoldier(), "c1", "3"), had + 2);
  EXPECT_EQ(json::intAt(currentBody(true)->getAllienceSoldier(), "c4", "1"), 1);
  expect("AllianceMessage_ChangeMes");  // an empty list leaves what was shown
  press("alliance_refreshBtn.png");
  expect("AllianceMessage_hasBeSend");
  skip(15);
  press("alliance_refreshBtn.png");
  // Three presses, of which the second came too soon and sent nothing.
  EXPECT_EQ(sent("alliance.getAllianceMsg").size(), 2u);
}

TEST_F(Events, TheBadgeAndTheLimits) {
  logIn();
  const auto badgeAfter = [&](const std::string& entries) {
    // Opening and closing the chat first clears a badge left by the call before.
    open(), press("chatLeftBtn.png");
    showEvents(entries);
    return sees(Target("attention_icon.png").beside("chatRightBtn.png")) &&
           placeOf(Target("attention_icon.png").beside("chatRightBtn.png")).x < 60;
  };
  EXPECT_TRUE(badgeAfter(R"([{"c": 2, "id": 1}])"));
  EXPECT_FALSE(badgeAfter(R"([{"c": 2, "id": 2}])"));
  std::string many = "[";
  // With the call for troops that is added below there are 60 entries, ten more than are kept.
  for (int id = 1; id < 60; ++id) many += formatText(R"({"c": 6, "id": %d},)", id);
  showEvents(many + R"({"c": 11, "id": 60, "used": 0, "max": 0}])");
  ASSERT_EQ(chat()->getAllianceInfoArray().size(), 50u);
  EXPECT_EQ(chat()->getAllianceInfoArray()[48]->getId(), 49);
  // The call for troops keeps a place although it stands last: the first 49 entries stay, and it
  // takes the fiftieth.
  EXPECT_EQ(chat()->getAllianceInfoArray()[49]->getId(), 60);

  showEvents(R"([{"c": 11, "id": 7, "used": 2, "max": 20}])");
  open("AllianceInfo");
  expect("AllianceMessage_contribute"), expectNo("AllianceMessage_getXp");
  // The answer finds its entry by "tid": the call with the id 7 goes from 2 to 7 troops, and the
  // points take the place of the button.
  chat()->refreshWithJson(json::parse(R"({"d": {"tid": 7, "used": 7, "max": 20, "hd": 5, "tXp": 25}})"));
  expect("7/20"), expect("AllianceMessage_getXp"), expectNo("AllianceMessage_contribute");
}

TEST_F(Events, Looks) {
  checkScreen("ChatEvents", [&] {
    open();
    // Checked before the connection is awaited, while no lines have come in.
    checkNow("ChatEmpty");
    awaitConnection();
    server().sendChatLine(1, 10011, "WWWWWWWWWWWWWW", "Short");
    server().sendChatLine(
        1, 10009, "Corvin",
        "A longer line, which has to be broken more than once before it has come to its end at last.");
    server().sendChatLine(kOwnAlliance, kWren, "Wren", "今晚八点一起进攻，大家准备好部队。");
    // The alliance's line was sent last, so the two before it are expected to be there as well.
    await([] { return !chat()->getAllianceChatArray().empty(); });
    checkNow("ChatWorld");
    press("Short");
    checkNow("ChatPopup");
    press("AllianceChat");
    checkNow("ChatAlliance");
    press("AllianceInfo");
    // Each list replaces the one before it, so the different kinds of news are seen a few at a
    // time.
    for (const char* entries :
         {R"([{"c": 1, "name": "Ada"}, {"c": 7, "tname": "WWWWWWWWWWWWWW"}])",
          R"([{"c": 8, "tname": "Ada"}, {"c": 9, "tname": "Ada"}])",
          R"([{"c": 3, "accept": 2, "tname": "Ada"}, {"c": 5, "o": true, "tname": "Runa", "name": "Wren"}])"})
      showEvents(entries), checkNow("ChatNews");
    showEvents(
        R"([{"c": 3, "id": 5, "name": "WWWWWWWWWWWWWW", "viplv": 10, "lv": 99, "po": 2, "msg": "May I join you?"},
        {"c": 11, "id": 7, "name": "Wren", "lv": 35, "po": 1, "msg": "Troops, please!", "used": 12, "max": 20, "hd": 2, "tXp": 10}])");
  });
  // Without an alliance the same tab has a look of its own.
  leaveAlliance();
  checkScreen("ChatAlone", [&] { open("AllianceChat"); });
}

}  // namespace
