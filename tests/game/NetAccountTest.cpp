// Look-ups at the server's plain addresses.
#include <mutex>

#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Md5.h"
#include "Classes/net/ZBase64.h"
#include "backend/Codec.h"
#include "backend/Http.h"
#include "tests/game/NetStage.h"

// The game logs in at the stand-in server, and asks this one.
class NetAccounts : public NetStage {
 protected:
  void SetUp() override {
    NetStage::SetUp();
    logIn();
    // The port can be read only once the desk is open, so the address is set after this.
    ASSERT_TRUE(desk.open());
    ServerSettings::shared().apiHost = "127.0.0.1:" + std::to_string(desk.port());
  }
  void TearDown() override {
    // Closed first, so that no request reaches the desk while the stage is taken down.
    desk.close();
    NetStage::TearDown();
  }
  void answer(const std::string& body) {
    // The desk's handler uses the same two fields, so each access takes the mutex.
    std::lock_guard lock(mutex);
    answer_ = body;
  }
  std::vector<std::string> asked() {
    std::lock_guard lock(mutex);
    return asked_;
  }
  // Lets seconds pass without heartbeats, which would ask this server too.
  void wait(int seconds) {
    while (seconds-- > 0) {
      net->setTimeStamp(0);
      frame(1);
      answered();
    }
  }

  // The mutex and both fields stand before the desk: members are destroyed in reverse order, and
  // its handler must not outlive what it uses.
  std::mutex mutex;
  std::string answer_;
  std::vector<std::string> asked_;
  backend::HttpServer desk{[this](const backend::HttpRequest& request) {
    std::lock_guard lock(mutex);
    // Only GET requests are recorded; others get the same answer without a trace.
    if (request.method == "GET") asked_.push_back(request.path + "?" + request.query);
    return backend::HttpReply{.body = answer_};
  }};
};

TEST_F(NetAccounts, LookUps) {
  const std::string base = "/backend-3.5/";
  answer(R"({"id": 42, "list": [1], "u": {"name": "Ada", "none": null}})");
  // Lists and nulls are dropped from the reply, at inner levels too.
  EXPECT_EQ(json::compact(net->login()), "{\"id\":42,\"u\":{\"name\":\"Ada\"}}\n");
  // The space, & and = have to be escaped, or the id would end at the & and the rest be read as
  // another parameter.
  EXPECT_EQ(net->getUserIdByMid("a b&c=d"), "42");
  EXPECT_EQ(asked(), (std::vector<std::string>{
                         base + "app/admin/reg.php?testerid=ada&mid=" + ServerSettings::shared().accessWord,
                         base + "/app/admin/getuser.php?id=a%20b%26c%3Dd"}));

  // Nothing, no JSON, a list, data that is no object, and data without the field: each must give
  // an empty string.
  for (const char* useless : {"", "garbage", "[]", R"({"data": 5})", R"({"data": {}})"}) {
    answer(useless);
    EXPECT_EQ(net->getUcid("s"), "") << useless;
    EXPECT_EQ(net->getUserIdByMid("m"), "") << useless;
  }
  const Node* before = scene();
  // A change of scene would show only after a frame, so one is run before comparing.
  frame(0);
  EXPECT_EQ(scene(), before) << "no account, no fresh start";

  answer(R"({"data": {"ucid": "42"}})");
  EXPECT_EQ(net->getUcid("s"), "42");
  frame(0);
  EXPECT_NE(scene(), before) << "the game starts again";

  // With nobody listening, login gives null and a look-up an empty string.
  desk.close();
  EXPECT_TRUE(net->login().isNull());
  EXPECT_EQ(net->getUserIdByMid("m"), "");
}

TEST_F(NetAccounts, AnOrderIsAskedForUntilItIsPaidAndPaysOnce) {
  ownAccount()->setGold(100);
  answer(R"({"flag": 0})");
  net->getUcidPay("order 1");
  answered();
  wait(20);
  // One request at once and three repeats within the twenty seconds, as flag 0 means not paid yet.
  EXPECT_EQ(asked(), std::vector<std::string>(4, "/backend-3.5/app/admin/uccallback.php?orderid=order%201"));
  EXPECT_EQ(ownAccount()->getGold(), 100);

  answer(R"({"flag": 1, "gold": 60})");
  // The gold must reach the player's own account and not that of the base on show.
  DvGM::shared()->setCurIsPlayer(false);  // on another's base
  // Order 1 is asked for twice more but adds its 60 once, 100 to 160. A different order with the
  // same answer pays again, up to 220.
  net->getUcidPay("order 1");
  net->getUcidPay("order 1");
  answered();
  EXPECT_EQ(ownAccount()->getGold(), 160);
  net->getUcidPay("order 2");
  answered();
  EXPECT_EQ(ownAccount()->getGold(), 220);
}

TEST_F(NetAccounts, ClientId) {
  ownAccount()->setGameId(7);
  net->setTimeStamp(1000);
  const std::string id = net->getClientId();
  // The id opens with the last four of the 32 hex digits of the time's MD5; the rest is Base64
  // over RC4.
  EXPECT_EQ(id.substr(0, 4), md5("1000").substr(28));
  int length = 0;
  const std::string secret = ZBase64::Decode(id.data() + 4, static_cast<int>(id.size()) - 4, length);
  // RC4 is its own inverse, so the server's cipher also opens the text.
  EXPECT_EQ(backend::rc4(ServerSettings::shared().rc4Word, secret), "7,1000");
}
