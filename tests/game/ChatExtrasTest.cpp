// What stands ready beside the chat: emoji for older phones, and the client for requests that can wait.
#include <gtest/gtest.h>
#include <unistd.h>

#include <set>

#include "Classes/core/DvGM.h"
#include "Classes/net/HttpClient2.h"
#include "Classes/net/chat/EmojiConv.h"
#include "backend/Http.h"
#include "engine/scene/Scheduler.h"

// Checks the conversion of emoji to a carrier's private codes, first by examples and then over the
// whole table, and the client that holds back HTTP answers. The client's answers wait until the
// own base is shown and then reach their callbacks one per frame, in the order of sending.
TEST(EmojiConv, replacesEmojiAndNothingElse) {
  // A digit with a keycap and a pair of flag letters are replaced as a unit, while a single flag
  // letter stays. One emoji may become several codes, several may share one, and those without a
  // code become ordinary text.
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},
      {"plain 1 # 中文", "plain 1 # 中文"},
      {"a☀b", "a\uE04Ab"},
      {"☀☀", "\uE04A\uE04A"},
      {"☁⚡👌", "\uE049\uE13D\uE420"},
      {"1\u20E3 #\u20E3", "\uE21C \uE210"},
      {"\U0001F1EF\U0001F1F5\U0001F1FA\U0001F1F8 \U0001F1EF", "\uE50B\uE50C \U0001F1EF"},
      {"⛅😅💌", "\uE04A\uE049\uE415\uE331\uE103\uE328"},
      {"📖📚📇", "\uE148\uE148\uE148"},
      {"⌛🌑⁉🙈", "[砂時計]●！？(/_＼)"},
  };
  for (const auto& [text, expected] : cases) {
    std::string converted = text;
    EmojiConv::emojiToSoftbank(converted);
    EXPECT_EQ(converted, expected) << text;
  }
}

TEST(EmojiConv, knowsEverySymbolOfTheCarrier) {
  const auto& table = EmojiConv::table();
  std::set<std::string> codes;
  int single = 0;
  for (const auto& [emoji, text] : table) {
    // A character of this private range takes three bytes in UTF-8, and comparing such strings
    // byte by byte keeps the order of the code points, so the range can be tested on the strings.
    const bool isCode = text.size() == 3 && text >= "\uE001" && text <= "\uE537";
    single += isCode;
    if (isCode) codes.insert(text);
    for (const auto& [other, unused] : table) {  // or the order of replacing would matter
      ASSERT_EQ(text.find(other), std::string::npos) << emoji << " " << other;
      ASSERT_TRUE(other == emoji || emoji.find(other) == std::string::npos) << emoji << " " << other;
    }
  }
  EXPECT_EQ(codes.size(), 469u);
  // There are 104 more entries than different codes, since some emoji share one.
  EXPECT_EQ(single, 573);
}

TEST(HttpClient2, handsOutOneAnswerAFrameInTheOwnBase) {
  backend::HttpServer server([](const backend::HttpRequest& request) {
    return backend::HttpReply{.status = request.path == "/missing" ? 404 : 200, .body = request.path};
  });
  ASSERT_TRUE(server.open());
  std::vector<std::string> answers;
  const auto send = [&](const std::string& path) {
    HttpClient2::getInstance()->send({.url = "http://127.0.0.1:" + std::to_string(server.port()) + path},
                                     [&answers](const HttpResponse& response) {
                                       answers.push_back(response.body + (response.ok ? "" : " failed"));
                                     });
  };
  const auto frames = [](int count) {
    while (count-- > 0) Scheduler::shared().advance(0.01f);
  };
  DvGM::shared()->setCurIsPlayer(false);
  send("/a");
  send("/missing");
  send("/b");
  while (HttpClient::busy()) usleep(1000);
  frames(5);
  // All three transfers have ended, but another base is shown, so five frames deliver nothing.
  EXPECT_TRUE(answers.empty());
  DvGM::shared()->setCurIsPlayer(true);
  frames(1);
  EXPECT_EQ(answers, std::vector<std::string>{"/a"});
  frames(1);
  EXPECT_EQ(answers.back(), "/missing failed");
  frames(5);
  EXPECT_EQ(answers.size(), 3u);

  send("/late");
  // Destroying the client drops the answer still under way. Its callback refers to a local list
  // and must not run later.
  HttpClient2::destroyInstance2();
  frames(5);
  EXPECT_EQ(answers.size(), 3u);
}
