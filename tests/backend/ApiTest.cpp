/*
 * Talks over real HTTP to a Backend in the same process and checks what comes back: the codes of
 * game requests, the reason a spoiled request is refused for, faults made on order, and the files
 * and scripts beside the game. A reply whose c is 1 was accepted, one with 0 or less refused. The
 * log-in comes before other game requests, since it gives the client the stamp and the number that
 * they carry. Each test builds its own server, with a clock that stands still.
 */
#include <curl/curl.h>
#include <gtest/gtest.h>

#include <functional>
#include <thread>

#include "backend/Json.h"
#include "tests/backend/Client.h"

using backend::at;
using backend::Backend;
using backend::toInt;
using backend::toText;

namespace {

// As the time does not move, the stamp of a log-in is known beforehand, here exactly 1700000000.
backend::Options atNoon() {
  backend::Options options;
  options.clock = [] { return int64_t{1700000000}; };
  return options;
}

}  // namespace

TEST(Api, aNewPlayerLogsInAndIsAnswered) {
  Backend server(atNoon());
  Client client(server);
  const Answer login = client.logIn();
  EXPECT_EQ(toInt(at(login.json, "c")), 1);
  EXPECT_EQ(toText(at(login.json, "s", "u", "action")), "init.getUserinfo");
  EXPECT_EQ(client.stamp, 1700000000);
  EXPECT_GT(client.id, 0);
  EXPECT_EQ(at(login.json, "d", "b", "basement", "basement", "_ab").size(), 1u);

  EXPECT_EQ(toInt(at(client.send("c.updateStatus").json, "c")), 1);
  // An action that the server does not know is still accepted, and does not add to the count of
  // another one.
  EXPECT_EQ(toInt(at(client.send("no.suchAction").json, "c")), 1);
  EXPECT_EQ(server.countRequests("c.updateStatus"), 1u);
}

TEST(Api, everyPartOfTheEnvelopeIsChecked) {
  const struct {
    const char* refusal;
    std::function<void(Client&)> spoil;
  } kCases[] = {
      {"session id", [](Client& c) { c.salt += "x"; }},
      {"session id", [](Client& c) { c.stamp += 1; }},
      {"session id", [](Client& c) { c.stamp = 0; }},
      {"signature", [](Client& c) { c.signatureWord = "hidden"; }},
      {"request id", [](Client& c) { c.requestId = "17"; }},
      {"repeated request id", [](Client& c) { c.requestId = std::to_string(c.stamp) + "1"; }},
      {"access word", [](Client& c) { c.accessWord = ""; }},
      {"player id", [](Client& c) { c.id += 1; }},
  };
  for (const auto& [refusal, spoil] : kCases) {
    Backend server(atNoon());
    Client client(server);
    client.logIn();
    // This accepted request was the client's first, so its id was the stamp and a 1: 17000000001.
    // The case of the repeated id sends just that one again.
    ASSERT_EQ(toInt(at(client.send("c.updateStatus").json, "c")), 1);
    // Spoiled only after the log-in, which sets the stamp and the id anew and itself needs the
    // right words.
    spoil(client);
    EXPECT_LE(toInt(at(client.send("c.updateStatus").json, "c")), 0) << refusal;
    // The code alone would not tell which of the checks refused the request.
    EXPECT_EQ(server.requests().back().refusal, refusal);
  }
}

TEST(Api, strangeBodiesAreRefusedAndHarmless) {
  Backend server(atNoon());
  Client client(server);
  // Nesting this deep could exhaust the stack of a parser that calls itself for each bracket.
  const std::string deep(100000, '[');
  for (const std::string& body :
       {std::string(), std::string("N2JkNWVmMj=17"), std::string("N2JkNWVmMj=[1]"), "N2JkNWVmMj=" + deep,
        std::string("N2JkNWVmMj={\"params\":3,\"action\":[]}")}) {
    EXPECT_LE(toInt(at(post(client.address(), body).json, "c")), 0) << body.substr(0, 40);
  }
  // A log-in that still works shows that the server has survived the bodies above.
  EXPECT_EQ(toInt(at(client.logIn().json, "c")), 1);
}

TEST(Api, misbehavesAsTold) {
  Backend server(atNoon());
  Client client(server);
  client.logIn();
  const auto ask = [&client] { return client.send("c.updateStatus"); };

  server.misbehave("c.updateStatus", {.status = 500, .body = "oh"});
  EXPECT_EQ(client.send("user.buyWorker").status, 200);  // another action is spared
  const Answer failed = ask();
  EXPECT_EQ(failed.status, 500);
  EXPECT_EQ(failed.body, "oh");

  // An empty name fits whatever action comes. The five bytes that arrived stay in the body
  // although curl reports an error.
  server.misbehave("", {.cutAt = 5}, 1, true);
  const Answer cut = ask();
  EXPECT_NE(cut.curl, 0);
  EXPECT_EQ(cut.body.size(), 5u);

  server.misbehave("", {.drop = true});
  EXPECT_NE(ask().curl, 0);

  server.refuseConnections(true);
  EXPECT_NE(ask().curl, 0);
  // The drop was used up by one request, so the next one that gets through is answered normally.
  server.refuseConnections(false);
  EXPECT_EQ(toInt(at(ask().json, "c")), 1);
}

TEST(Api, stopsAtOnceWhileAClientWaits) {
  // Held by pointer, so that the server can be destroyed while a request is under way. The client
  // keeps only a copy of the address and may outlive it.
  auto server = std::make_unique<Backend>(atNoon());
  Client client(*server);
  client.logIn();
  // Less than the client's limit of 20 seconds: a server that sat the delay out would still
  // answer, and curl would report no error.
  server->misbehave("", {.delayMs = 15000});
  // Neither an answer nor the client's own time limit ends the request: the server hangs up.
  std::thread waiting([&client] { EXPECT_EQ(client.send("c.updateStatus").curl, CURLE_GOT_NOTHING); });
  while (server->countRequests("c.updateStatus") == 0) std::this_thread::yield();
  // The request has been counted by now, so the client is waiting for an answer and no longer for
  // a connection.
  server.reset();
  waiting.join();
}

TEST(Api, servesTheUpdatePackageAndTheServerList) {
  Backend server(atNoon());
  Client client(server);
  client.logIn();
  const std::string host = "http://" + server.apiHost();
  server.setUpdatePackage("3.5.1", {{"texts/en.json", "{}"}, {"readme", "hello"}});
  EXPECT_EQ(get(client.address() + "packageVersion_m.php").body, "3.5.1");
  for (const std::string& url :
       {host + "/marrowkit/kestrum/cdn3.5/updatePackageMap.zip", client.address() + "updatePackage_t.zip"}) {
    const Answer package = get(url);
    EXPECT_EQ(package.status, 200);
    // A zip archive with files in it begins with these four bytes.
    EXPECT_EQ(package.body.substr(0, 4), "PK\3\4") << url;
  }
  EXPECT_EQ(get(host + "/nothing").status, 404);

  const Json::Value list = get(host + "/platlist_3.4.php?uid=ada").json;
  EXPECT_EQ(toInt(at(list, "1", "user", "level")), 1);
  EXPECT_TRUE(at(list, "2", "user").empty());
}

TEST(Api, accountScriptsAnswer) {
  Backend server(atNoon());
  Client client(server);
  const std::string scripts = client.address() + "app/admin/";
  // Registered before the log-in: equal ids then show that both lead to the same account.
  const Answer made = get(scripts + "reg.php?testerid=ada&mid=" + client.accessWord);
  client.logIn();
  EXPECT_EQ(toInt(at(made.json, "id")), client.id);
  EXPECT_TRUE(get(scripts + "reg.php?testerid=eve&mid=guess").json.empty());
  // The address ends in a slash already, so the path has two in a row and must be found all the
  // same.
  EXPECT_EQ(toText(at(get(client.address() + "/app/admin/getuser.php?id=ada").json, "id")),
            std::to_string(client.id));
  EXPECT_GT(toInt(at(get(scripts + "ucreg.php?sid=s1").json, "data", "ucid")), 0);

  // Asking too early gives 0 but does not spoil the order: once it is paid, the same question
  // gives 1 and the gold.
  EXPECT_EQ(toInt(at(get(scripts + "uccallback.php?orderid=7").json, "flag")), 0);
  server.payOrder("7", 60);
  const Answer paid = get(scripts + "uccallback.php?orderid=7");
  EXPECT_EQ(toInt(at(paid.json, "flag")), 1);
  EXPECT_EQ(toInt(at(paid.json, "gold")), 60);
}
