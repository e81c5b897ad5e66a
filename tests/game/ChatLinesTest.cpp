// What the game says in the chat, as the server receives it.
#include <gtest/gtest.h>
#include <unistd.h>

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/chat/SocketHandler.h"
#include "backend/Backend.h"
#include "engine/system/Files.h"

namespace {

// A base with nothing but its account.
template <class Body>
struct Home : Body {
  // The level is set to id + 1, so Ada with id 7 speaks at level 8 and Bert with id 20 at level
  // 21. An alliance of "null" ends up as empty name and zeros in the lines below.
  Home(int id, const char* name, int vip, const char* alliance) {
    this->account_ = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
    this->account_->setGameId(id);
    this->account_->setName(name);
    this->account_->setLevel(id + 1);
    this->account_->setVipLevel(vip);
    this->account_->setAllianceInfo(json::parse(alliance));
  }
};

}  // namespace

TEST(ChatLines, tellWhoSpeaksOnWhichChannel) {
  Files::shared().setPackagedDirectory("content/");
  SocketHandler::second = 10;
  const auto ada = RefPtr<Home<PlayerBody>>::adopt(
      new Home<PlayerBody>(7, "Ada", 3, R"({"id":57,"name":"Owls","pic":4,"po":2})"));
  const auto bert = RefPtr<Home<GhostBody>>::adopt(new Home<GhostBody>(20, "Bert", 9, "null"));
  DvGM* game = DvGM::shared();
  game->setPlayer(ada.get());
  game->setGhost(bert.get());
  game->setCurIsPlayer(true);
  NetAPI* net = NetAPI::shareInstance();
  net->setTimeStamp(1000);

  backend::Backend server;
  SocketHandler* chat = SocketHandler::shared();
  ASSERT_EQ(chat->connectChatServer("127.0.0.1", server.chatPort()), 0);
  // Waits up to 20000 rounds of one millisecond, about 20 seconds, for the server to have received
  // `count` lines. It then takes one snapshot and answers the last line if the number matches
  // exactly, otherwise null. A surplus line therefore fails the comparison just like a missing
  // one.
  const auto heard = [&](size_t count) {
    for (int patience = 20000; server.chat().received().size() < count && patience > 0; --patience)
      usleep(1000);
    const auto all = server.chat().received();
    return all.size() == count ? all.back() : Json::Value();
  };
  const std::string& token = ServerSettings::shared().chatToken;
  // Builds the expected login or quit line; its ts of 1000 is the time stamp set on NetAPI above.
  const auto logIn = [&](int channel, const char* type, int id, const char* name) {
    return json::parse(R"({"access_token":")" + token + R"(","channel":)" + std::to_string(channel) +
                       R"(,"nickname":")" + name + R"(","ts":1000,"type":")" + type + R"(","uid":)" +
                       std::to_string(id) + "}");
  };
  // Connecting alone makes the client log in, on channel 57, the id of Ada's alliance.
  EXPECT_EQ(heard(1), logIn(57, "login", 7, "Ada"));

  // Quotes, Chinese text, an ampersand and a percent sign must arrive unchanged, which covers both
  // JSON escaping and formatting.
  net->sendChat(57, "hi \"中文\" & 100%");
  EXPECT_EQ(
      heard(2),
      json::parse(R"({"channel":57,"reciver":0,"recivername":"","sender":7,"sendername":"Ada","type":"chat",
      "content":{"VipLv":3,"allianceIcon":4,"allianceMember":2,"allianceName":"Owls","level":8,
                 "message":"hi \"中文\" & 100%","ts":1000}})"));

  // While another base is on screen its player's badge stands beside the line, with the own VIP level.
  game->setCurIsPlayer(false);
  net->sendChat(ChatOperations::kWorldChannel, "hello");
  EXPECT_EQ(
      heard(3),
      json::parse(R"({"channel":1,"reciver":0,"recivername":"","sender":20,"sendername":"Bert","type":"chat",
      "content":{"VipLv":3,"allianceIcon":0,"allianceMember":0,"allianceName":"","level":21,"message":"hello","ts":1000}})"));

  // Bert's base is still on screen, yet the quit line carries Ada's id and name, unlike the chat
  // line before it.
  net->sendMyChatLogin(1, "quit");
  EXPECT_EQ(heard(4), logIn(1, "quit", 7, "Ada"));
  // Disconnect and clear both bases while the server, `ada` and `bert` still exist, since they are
  // locals and the handler and the game outlive them.
  chat->disConnect();
  game->setPlayer(nullptr);
  game->setGhost(nullptr);
}
