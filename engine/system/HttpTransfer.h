// One HTTP transfer: owns the libcurl handle and its header list. Blocks the thread that runs it.
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct HttpRequest {
  enum class Method { Get, Post, Put, Delete };

  std::string url = {};
  Method method = Method::Get;  // only Get and Delete follow redirects
  std::string body = {};
  std::vector<std::string> headers = {};
  int connectSeconds = 30;
  int totalSeconds = 60;  // 0 = as long as it is fast enough
  int slowSeconds = 20;   // so long it may then be slower than 2 KB/s, at which no log-in would come through
  bool follows = true;    // redirects, where the method allows them
  std::string caFile = {};  // certificates to trust in place of the system's
  // An answer that is kept in memory ends the transfer when it is larger than this, headers included: read as
  // JSON it can grow fiftyfold.
  size_t mostBytes = 8 << 20;
};

struct HttpResponse {
  bool ok = false;  // a completed 200
  int status = -1;  // -1 when nothing arrived
  std::string headers, body, error;
  int code = 0;    // libcurl's result: 0 when the transfer was completed, whatever its status
  double age = 0;  // seconds from the request to the delivery of its answer, with the machine's sleep
};

class HttpTransfer {
 public:
  HttpTransfer();
  ~HttpTransfer();
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  // `write` takes the body of a 200 piece by piece instead of the response; false ends the transfer.
  std::function<bool(const char*, size_t)> write;
  std::function<void(double done, double total)> progress;
  // Gets what goes over the line, headers and data both ways, with libcurl's kind of it (a `curl_infotype`).
  std::function<void(int kind, std::string_view bytes)> trace;
  std::atomic<bool> cancelled{false};  // from any thread: ends the transfer within a moment

  HttpResponse run(const HttpRequest& request);

  static std::string encode(std::string_view text);  // percent-encoding of one value
  static void startUp();                             // libcurl; only the first call counts

 private:
  static size_t takeHeader(const char* data, size_t size, size_t count, void* self);
  static size_t takeBody(const char* data, size_t size, size_t count, void* self);
  static int tellProgress(void* self, long long total, long long done, long long, long long);
  static int tellTrace(void* curl, int kind, char* data, size_t size, void* self);
  size_t keep(std::string& place, std::string_view bytes);
  int perform();  // a CURLcode

  void* curl_ = nullptr;
  size_t bytesLeft_ = 0;  // how many the response may still take
  HttpResponse response_;
};

}  // namespace engine
