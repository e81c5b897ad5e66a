// The choice of a game server.
#include "Classes/ChooseServerUICtrl.h"
#include "Classes/ServerCell.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ServerSettings.h"
#include "backend/Http.h"
#include "tests/game/StartStage.h"

using Servers = StartStage;

TEST_F(Servers, TheOneMostUsedIsChosen) {
  std::string list, query;
  // The server holds `list` and `query` by reference: a new `list` changes the next reply, and
  // `query` keeps the last request.
  backend::HttpServer lists([&](const backend::HttpRequest& request) {
    query = request.path + "?" + request.query;
    return backend::HttpReply{.body = list};
  });
  ASSERT_TRUE(lists.open());
  // The port is known only after open(), so the address is set here.
  ServerSettings::shared().serverListHost = "127.0.0.1:" + std::to_string(lists.port());

  // The most log-in days win, 9 over 5, and a number written as text counts too. A list that is an
  // array, broken or empty gives no rows and server "1".
  const struct {
    const char *list, *chosen;
    int rows;
  } cases[] = {
      {R"({"1": {"user": {"loginDay": 5}}, "2": {"user": {}}, "3": {"user": {"loginDay": 9}, "backurl": "b", "imurl": "i"}})",
       "3", 3},
      {R"({"2": {"user": {"loginDay": 7}}, "10": {"user": {"loginDay": "7"}}})", "10", 2},
      {R"({"1": {"user": {"loginDay": 0}}, "2": {"user": []}})", "1", 2},
      {R"({"1": 5, "2": {"user": {"loginDay": 1, "level": [], "name": null}, "state": "2"}})", "2", 2},
      {R"([{"user": {"loginDay": 3}}])", "1", 0},
      {"<html>", "1", 0},
      {"", "1", 0},
  };
  DvGM* game = DvGM::shared();
  for (const auto& c : cases) {
    list = c.list;
    // The user name is full of characters that mean something in a URL. The last check shows them
    // escaped.
    ChooseServerUICtrl* panel = ChooseServerUICtrl::createCS("a b&uid=x/../%", nullptr);
    ASSERT_TRUE(panel) << c.list;
    show(panel);
    EXPECT_EQ(ChooseServerUICtrl::shared(), panel);
    EXPECT_EQ(panel->rowCount(nullptr), c.rows) << c.list;
    panel->doMakeSure();
    frame();
    EXPECT_EQ(game->getServerId(), c.chosen) << c.list;
    // Of the chosen servers only "3" brings addresses of its own. The others must leave both
    // empty, also after "3" was chosen in the first round.
    EXPECT_EQ(game->getServerUrl(), c.chosen[0] == '3' ? "b" : "");
    EXPECT_EQ(game->getChatUrl(), c.chosen[0] == '3' ? "i" : "");
    EXPECT_FALSE(ChooseServerUICtrl::shared());
  }

  // This list preselects "3", so "2" can only come from the tap.
  list = cases[0].list;
  ChooseServerUICtrl* panel = ChooseServerUICtrl::createCS("a b&uid=x/../%", nullptr);
  show(panel);
  tap({480, 440});  // the second row
  panel->doMakeSure();
  EXPECT_EQ(game->getServerId(), "2");
  EXPECT_EQ(query, "/platlist_3.4.php?uid=a%20b%26uid%3Dx%2F..%2F%25");
}
