// What the link to the server costs: requests a second over the loopback, each signed and answered, against
// the same transfers without the game's part; and a log-in's reply of 200 KB, against its mere parsing.
#include "benches/Bench.h"

#include <thread>

#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "backend/Http.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/HttpClient.h"

namespace {

// Times two things apart: requests that really go over the loopback to a server in this process,
// and the handling of one large reply that never leaves memory. main() opens the server before
// requests() asks for its port. Afterwards it creates a base and drops what the client still has
// under way, so that logIn() measures nothing but its own reply.
constexpr int kRequests = 500;
constexpr size_t kReplySize = 200 * 1024;

// The answers are handed over by deliver(), on this thread: without that call in the loop the wait
// would not end.
void awaitAll() {
  for (HttpClient& client = HttpClient::shared(); client.awaited(); client.deliver())
    std::this_thread::sleep_for(std::chrono::microseconds(100));
}

void requests(backend::HttpServer& server, NetAPI* net) {
  ServerSettings::shared().apiHost = "127.0.0.1:" + std::to_string(server.port());
  const std::string address = ServerSettings::shared().apiAddress();
  const double signedOnes = bench::fastest(
      [&] {
        for (int i = 0; i < kRequests; ++i)
          net->request("user.moveBuild", {{"bid", i}, {"x", 100}, {"y", 200}});
        awaitAll();
      },
      5);
  // Made once, outside the timing, so the bare transfers pay nothing for building a body.
  const std::string body(400, 'x');
  const double bare = bench::fastest(
      [&] {
        for (int i = 0; i < kRequests; ++i)
          HttpClient::shared().send({.url = address, .method = HttpRequest::Method::Post, .body = body},
                                    nullptr);
        awaitAll();
      },
      5);
  // 500 requests in 250 ms are 2,000 a second. The ratio compares the times and not the rates, so
  // row() cannot print this line: it would divide the printed value.
  std::printf("%-24s %9.0f %-3s %5.1f\n", "net/requests", kRequests / signedOnes * 1000, "1/s",
              signedOnes / bare);
}

void logIn(NetAPI* net) {
  Json::Value reply;
  reply["c"] = 1;
  reply["t"] = 1'700'000'000;
  reply["s"]["u"]["action"] = "init.getUserinfo";
  reply["d"]["u"]["id"] = 10001;
  HttpResponse response;
  response.ok = true;
  response.status = 200;
  // The length is known only once the reply is written out, so it is written again after each
  // hundred buildings. The loop stops at the first text of at least 204,800 bytes.
  for (int i = 0; response.body.size() < kReplySize; i += 100) {
    for (int k = i; k < i + 100; ++k) {
      Json::Value& building = reply["d"]["b"]["tower"]["t1"][std::to_string(k)];
      building["level"] = k % 20;
      // The buildings fill rows of 44, so no two share a place: number 100 stands at x 12, y 2.
      building["x"] = k % 44;
      building["y"] = k / 44;
      building["note"] = "башня";
    }
    response.body = json::compact(reply);
  }
  // Handed straight to the handler, so the time contains the parsing and all the game does after
  // it, but no transfer.
  const double all = bench::fastest([&] { net->onHttpRequestCompleted(response); });
  const double bare = bench::fastest([&] { json::parse(response.body); });
  bench::row("net/log-in reply 200 KB", all, "ms", bare);
}

}  // namespace

int main() {
  // The log of every request is part of the work, but nobody reads it here.
  if (!std::freopen("/dev/null", "w", stderr)) return 1;
  backend::HttpServer server([](const backend::HttpRequest&) {
    return backend::HttpReply{.body = R"({"c": 1, "s": {"u": {"action": "user.moveBuild"}}, "d": {}})"};
  });
  server.open();
  NetAPI* net = NetAPI::create("ada", "word");
  requests(server, net);
  const RefPtr<PlayerBody> base = PlayerBody::create();
  HttpClient::shared().dropAll();
  logIn(net);
}
