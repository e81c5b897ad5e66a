// Requests as the server receives them.
#include "Classes/core/DvGM.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/Md5.h"
#include "tests/game/NetStage.h"

using NetSend = NetStage;

// The log in goes out with stamp 0 and a session made from that stamp, the name and the salt. Its
// answer brings the stamp from which later requests are numbered.
TEST_F(NetSend, TheLogInIsUnsignedAndTheRequestsAfterItAreNumbered) {
  logIn();
  const auto logIns = sent("init.getUserinfo");
  ASSERT_EQ(logIns.size(), 1u);
  EXPECT_EQ(logIns[0].refusal, "");
  EXPECT_EQ(logIns[0].fields.size(), 1u) << "neither signature nor number";
  EXPECT_EQ(logIns[0].document["ts"], 0);
  EXPECT_EQ(logIns[0].document["sessionid"], md5("0ada" + ServerSettings::shared().sessionSalt));
  EXPECT_EQ(logIns[0].params["ifLogin"], true);
  EXPECT_FALSE(logIns[0].params.isMember("changeid"));

  answered();
  // The log in has no number, so it is not counted.
  const size_t ofTheBase = server->requests().size() - 1;  // notices and the alliance's messages
  net->request("user.buyWorker", {{"num", 2}, {"name", "w"}, {"gold", true}, {"percent", 0.5f}});
  net->request("user.buyWorker");
  answered();
  const auto requests = sent("user.buyWorker");
  ASSERT_EQ(requests.size(), 2u);
  const std::string stamp = std::to_string(net->getLoginStamp());
  for (size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(requests[i].refusal, "") << "signature, session and parameters are the server's";
    // The number is the log in stamp followed by a running count. If the base has sent 2 requests,
    // these two end in 3 and 4.
    EXPECT_EQ(requests[i].fields.at("rid"), stamp + std::to_string(ofTheBase + i + 1));
  }
  EXPECT_EQ(requests[0].params["num"], 2);
  EXPECT_EQ(requests[0].params["name"], "w");
  EXPECT_EQ(requests[0].params["gold"], true);
  // One half is exact in binary, so it passes through float and text unchanged and can be compared
  // for equality.
  EXPECT_EQ(requests[0].params["percent"], 0.5);
}

// Whatever a player types, the server reads the same text, and no field more.
TEST_F(NetSend, TypedTextStaysWhatItIs) {
  logIn();
  const std::string texts[] = {
      "a&sig=1&rid=2", "1+1=2", "100%",  "%26", "\"quoted\\\" + \\", "中文 🙂", "line\nbreak\ttab\x01",
      "\\u0026",       "\\",    "\\\"+", "",
  };
  for (const std::string& text : texts) {
    server->clearRequests();
    Json::Value list;
    list.append(text);
    list.append(1e25);  // written with an exponent
    // The text is used both as the name of a parameter and inside its value, so both places have
    // to be escaped.
    net->request("fun.changeUserName", {{text.c_str(), list}});
    answered();
    const auto requests = sent("fun.changeUserName");
    ASSERT_EQ(requests.size(), 1u) << text;
    EXPECT_EQ(requests[0].refusal, "") << text;
    // The document, the signature and the number. Text such as "a&sig=1&rid=2" that was not
    // escaped would be read as further fields.
    EXPECT_EQ(requests[0].fields.size(), 3u) << text;
    EXPECT_EQ(requests[0].params[text], list) << text;
  }
}

// A held back request returns 0 whether or not the caller wanted to wait, and never reaches the
// server.
TEST_F(NetSend, TheTutorialLetsOnlyItsOwnActionsThrough) {
  logIn();
  DvGM::shared()->setCurNewTask(true);
  EXPECT_EQ(net->request("user.buyWorker"), 0);
  EXPECT_EQ(net->request("user.buyWorker", {}, true), 0);
  net->request("fun.newGuildStep");
  answered();
  EXPECT_EQ(server->countRequests("user.buyWorker"), 0u);
  EXPECT_EQ(server->countRequests("fun.newGuildStep"), 1u);
}

// Not every request shows the spinner: user.buyWorker works in the background, fun.getRankerInfo
// makes the player wait.
TEST_F(NetSend, TheSpinnerTurnsWhileThePlayerWaits) {
  logIn();
  net->request("user.buyWorker");
  EXPECT_FALSE(scene()->child(NetAPI::kSpinnerTag));
  net->request("fun.getRankerInfo");
  EXPECT_TRUE(scene()->child(NetAPI::kSpinnerTag));
  answered();
  EXPECT_FALSE(scene()->child(NetAPI::kSpinnerTag));
}

TEST_F(NetSend, NothingSecretIsLogged) {
  logIn();
  // Sent once without waiting and once with waiting, since each way of sending could log by
  // itself.
  net->request("alliance.sendMsg", {{"text", "typed by a player"}});
  net->request("alliance.sendMsg", {{"text", "typed by a player"}}, true);
  answered();
  const ServerSettings& settings = ServerSettings::shared();
  const std::string session = NetAPI::getSessionid(net->getLoginStamp(), "ada");
  for (const std::string& line : phone.logged())
    for (const std::string& secret :
         {settings.accessWord, settings.signatureWord, session, NetAPI::getSessionid(0, "ada"),
          std::string("typed by a player"), sent("alliance.sendMsg")[0].fields.at("sig")})
      EXPECT_EQ(line.find(secret), std::string::npos) << line;
}

TEST_F(NetSend, ScriptsNameTheirRequestsInJson) {
  logIn();
  answered();
  server->clearRequests();
  // Whole numbers, even beyond 32 bits, and texts are passed on as they are. Anything else is
  // reduced to its truth: 1.5 and [1] become true, while false, {} and null are left out. "ng"
  // replaces the value that every request carries.
  net->customRequest(
      R"({"action": "user.startUpgrade", "bid": 12, "name": "tower", "useGold": false, "half": 1.5, "ng": "own",
          "list": [1], "empty": {}, "null": null, "big": 5000000000})");
  // None of these makes a request, be it cut off, no object, or without an action that is a text.
  for (const char* text : {"", "7", "[1]", "{", "{}", R"({"action": 7})", R"({"bid": 1})",
                           R"({"action": "user.startUpgrade", "bid": 12, "na)"})
    net->customRequest(text);
  answered();
  const auto requests = server->requests();
  ASSERT_EQ(requests.size(), 1u);
  const Json::Value expected = json::parse(
      R"({"bid": 12, "name": "tower", "half": true, "ng": "own", "list": true, "big": 5000000000,
          "testerid": "ada"})");
  Json::Value params = requests[0].params;
  for (const char* common : {"id", "t", "mid"}) {
    EXPECT_TRUE(params.isMember(common));
    params.removeMember(common);
  }
  EXPECT_EQ(json::compact(params), json::compact(expected));
}
