// Transfers and the asynchronous client against small servers of this machine.
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "backend/Http.h"
#include "engine/system/HttpClient.h"

using namespace engine;
using Method = HttpRequest::Method;

namespace {

constexpr int kHour = 3600;  // seconds: longer than any test may run

// Hands out answers until all have come; false when that takes too long.
bool deliverAll(HttpClient& client) {
  // Every pass sleeps for at least a millisecond before `deliver` runs as the loop's step, so
  // 20000 passes give the answers about twenty seconds. With nothing awaited the loop is skipped
  // and the result is true at once.
  for (int patience = 20000; client.awaited(); client.deliver()) {
    if (--patience == 0) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

// The handler captures `this` and counts in `slowOnes`, so the counter is declared before the
// server: it is there before the first request can come and is destroyed after the server.
struct Server {
  std::atomic<int> slowOnes = 0;  // requests that hang
  backend::HttpServer server{[this](const backend::HttpRequest& request) {
    backend::HttpReply reply;
    // The echo keeps its blanks even where a part is empty, so a GET of /a without a body comes
    // back as "GET /a " with a blank at its end.
    reply.body = request.method + " " + request.path + " " + request.body;
    if (request.path == "/missing") reply.status = 404;
    if (request.path == "/slow") {
      reply.delayMs = kHour * 1000;
      // Counted before the delay starts, so that a test can wait until the request has really
      // arrived and only then break it off.
      ++slowOnes;
    }
    if (request.path == "/cut") reply.cutAt = 3;
    if (request.path == "/drop") reply.drop = true;
    if (request.path == "/moved") {
      reply.status = 302;
      // The line break inside the type ends that header line and lets a Location header follow it.
      reply.type = "text/plain\r\nLocation: /target";
    }
    return reply;
  }};
  // EXPECT and not ASSERT, since ASSERT returns from the function and a constructor does not allow
  // that.
  Server() { EXPECT_TRUE(server.open()); }
  std::string url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(server.port()) + path;
  }
};

}  // namespace

TEST(Http, AnswersOfEveryKind) {
  const Server server;
  // Each request is handed the body "text", but the echo shows it only for Post and Put. The
  // redirect is followed for Get and Delete, while Post stays with the 302. A cut answer keeps its
  // status and the three bytes that came, "GET", yet is not ok; a dropped one has no status, which
  // is -1.
  const struct {
    Method method;
    const char* path;
    bool ok;
    int status;
    const char* body;
  } cases[] = {
      {Method::Get, "/a", true, 200, "GET /a "},
      {Method::Post, "/a", true, 200, "POST /a text"},
      {Method::Put, "/a", true, 200, "PUT /a text"},
      {Method::Delete, "/a", true, 200, "DELETE /a "},
      {Method::Get, "/missing", false, 404, "GET /missing "},
      {Method::Get, "/moved", true, 200, "GET /target "},
      {Method::Delete, "/moved", true, 200, "DELETE /target "},
      {Method::Post, "/moved", false, 302, "POST /moved text"},
      {Method::Get, "/cut", false, 200, "GET"},
      {Method::Get, "/drop", false, -1, ""},
  };
  for (const auto& c : cases) {
    HttpTransfer transfer;
    const HttpResponse response =
        transfer.run({.url = server.url(c.path), .method = c.method, .body = "text"});
    EXPECT_EQ(response.ok, c.ok) << c.path;
    EXPECT_EQ(response.status, c.status) << c.path;
    EXPECT_EQ(response.body, c.body) << c.path;
    // `error` tells of a transfer that failed, not of an unwelcome status: a complete 404 or an
    // unfollowed 302 leaves it empty, while /cut and /drop fill it.
    EXPECT_EQ(response.error.empty(), c.ok || c.status == 404 || c.status == 302) << response.error;
    EXPECT_EQ(response.code == 0, response.error.empty());
    EXPECT_EQ(response.headers.empty(), c.status == -1);
  }
  EXPECT_EQ(HttpTransfer().run({.url = server.url("/moved"), .follows = false}).status, 302);
  // Escaping goes byte by byte over UTF-8, so ü becomes the two escapes %C3%BC, and the slash is
  // escaped as well.
  EXPECT_EQ(HttpTransfer::encode("a b&ü/"), "a%20b%26%C3%BC%2F");
  EXPECT_EQ(HttpTransfer::encode(""), "");
}

TEST(Http, AnAnswerWithoutMeasureIsGivenUp) {
  const Server server;
  const std::string text(1000, 'x');
  for (const auto& [path, status] : {std::pair{"/a", 200}, {"/missing", 404}}) {
    // The echo of /a is "POST /a " and 1000 letters, 1008 bytes, and that of /missing is 1014.
    // Both pass a limit of 1000 and stay, headers included, below 1500.
    for (const auto& [most, fits] : {std::pair{size_t{1500}, true}, {size_t{1000}, false}}) {
      HttpTransfer transfer;
      // `write` gets only the body of a 200: that of an error is kept in memory, where it is measured too.
      if (status == 404) transfer.write = [](const char*, size_t) { return true; };
      const HttpResponse response =
          transfer.run({.url = server.url(path), .method = Method::Post, .body = text, .mostBytes = most});
      // The status is known even when the transfer is given up for its size, because it comes
      // ahead of the body.
      EXPECT_EQ(response.status, status);
      EXPECT_EQ(response.error.empty(), fits) << path << most;
      // Headers count against the limit together with the body, and what was kept before giving up
      // must not exceed it either.
      EXPECT_LE(response.body.size() + response.headers.size(), most);
    }
  }
}

TEST(Http, NoServerAndNoOtherProtocols) {
  // Set inside the block, whose end closes the server: afterwards the port is one where nobody
  // listens any more.
  int port;
  {
    const Server gone;
    port = gone.server.port();
  }
  for (const std::string& url : {"http://127.0.0.1:" + std::to_string(port) + "/", std::string("not a url"),
                                 std::string("file:///etc/passwd"), std::string()}) {
    const HttpResponse response = HttpTransfer().run({.url = url});
    EXPECT_FALSE(response.ok);
    EXPECT_EQ(response.status, -1);
    EXPECT_EQ(response.body, "");
    EXPECT_NE(response.error, "");
  }
}

TEST(Http, TheClientAnswersInTheOrderOfSending) {
  const Server server;
  HttpClient client;
  std::string heard;
  // The failing request stands in the middle, to show that it neither stops the queue nor changes
  // its order.
  for (const char* path : {"/1", "/missing", "/3"})
    client.send({.url = server.url(path)}, [&heard, thread = std::this_thread::get_id()](auto& response) {
      // `thread` was stored while sending, so this holds only if the answer is handed out on the
      // thread of the test, not on one that transfers.
      EXPECT_EQ(std::this_thread::get_id(), thread);
      heard += response.body + std::to_string(response.status) + ";";
    });
  EXPECT_TRUE(client.busy());
  ASSERT_TRUE(deliverAll(client));
  EXPECT_FALSE(client.busy());
  EXPECT_EQ(heard, "GET /1 200;GET /missing 404;GET /3 200;");
}

TEST(Http, DroppingSilencesEverythingAndTheNextRequestGoesOut) {
  Server server;
  // Lives outside the block, because the callbacks write into it and it is read once more after
  // the client is gone.
  std::string heard;
  {
    HttpClient client;
    const auto add = [&heard](auto& response) { heard += response.body; };
    client.send({.url = server.url("/first")}, [&](auto& response) {
      add(response);
      client.dropAll();  // while the second answer waits to be delivered
    });
    client.send({.url = server.url("/second")}, add);
    while (client.busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The loop above waited for both transfers without delivering, so both answers are ready here
    // and the first callback has a second one to drop.
    client.deliver();
    EXPECT_EQ(heard, "GET /first ");

    // A transfer that was not broken off would now hold the test up for an hour.
    const HttpRequest slow{.url = server.url("/slow"), .totalSeconds = kHour};
    client.send(slow, add);
    client.send({.url = server.url("/queued")}, add);
    while (server.slowOnes < 1) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The wait above makes sure that one transfer is under way at the server while /queued still
    // stands behind it; both must go, and /after must get through at once.
    client.dropAll();
    client.send({.url = server.url("/after")}, add);
    ASSERT_TRUE(deliverAll(client));
    EXPECT_EQ(heard, "GET /first GET /after ");
    // `slowOnes` is not reset, so the second hanging request brings it to 2. The block then ends
    // with the transfer running, and the client's destructor has to break it off.
    client.send(slow, add);
    while (server.slowOnes < 2) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(heard, "GET /first GET /after ");
}

TEST(Http, RequestsWithoutAnswersStillGoOutUntilTheLineIsDead) {
  std::string arrived, heard;
  std::atomic<bool> queued = false;
  backend::HttpServer server{[&](const backend::HttpRequest& request) {
    // Holds the first request back until the flag is set, so that no answer can exist before
    // `dropAnswers` has been called.
    queued.wait(false);
    arrived += request.path;
    return backend::HttpReply{.body = request.path, .drop = request.path == "/dead"};
  }};
  ASSERT_TRUE(server.open());
  HttpClient client;
  const auto send = [&](const char* path) {
    client.send({.url = "http://127.0.0.1:" + std::to_string(server.port()) + path, .method = Method::Post},
                [&heard](auto& response) { heard += response.body; });
  };
  for (const char* path : {"/first", "/second", "/dead", "/never"}) send(path);
  // Silences the four requests sent so far but leaves them in the queue; /after is sent later and
  // keeps its answer.
  client.dropAnswers();
  send("/after");
  queued = true;
  queued.notify_all();
  ASSERT_TRUE(deliverAll(client));
  // /dead reaches the server and loses its connection, whereupon /never is not sent any more.
  // /after belongs to a new batch and goes out all the same.
  EXPECT_EQ(arrived, "/first/second/dead/after");
  EXPECT_EQ(heard, "/after");
  EXPECT_FALSE(client.busy());
}

TEST(Http, ADeadTargetHearsNothing) {
  struct Window : Object {
    void heard(const HttpResponse&) { ADD_FAILURE() << "called after death"; }
  };
  const Server server;
  HttpClient client;
  {
    const auto window = RefPtr<Window>::adopt(new Window);
    // Answers are handed out by `deliver`, which runs only after this block, so the window has
    // lost its owner by then. The answer must still count as delivered, or `deliverAll` would run
    // out of patience.
    client.send({.url = server.url("/")}, call(window.get(), &Window::heard));
  }
  EXPECT_TRUE(deliverAll(client));
}
