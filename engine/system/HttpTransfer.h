// One HTTP transfer: owns the libcurl handle and its header list. Blocks the thread that runs it.
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <vector>

namespace engine {

struct HttpRequest {
  enum class Method { Get, Post, Put, Delete };

  std::string url;
  Method method = Method::Get;  // only Get and Delete follow redirects
  std::string body;
  std::vector<std::string> headers;
  int connectSeconds = 30;
  int totalSeconds = 60;  // 0 = no limit
};

struct HttpResponse {
  bool ok = false;  // a completed 200
  int status = -1;  // -1 when nothing arrived
  std::string headers, body, error;
};

class HttpTransfer {
 public:
  HttpTransfer();
  ~HttpTransfer();
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  // `write` takes the body piece by piece instead of the response; false ends the transfer.
  std::function<bool(const char*, size_t)> write;
  std::function<void(double done, double total)> progress;
  std::atomic<bool> cancelled{false};

  HttpResponse run(const HttpRequest& request);

  static std::string encode(std::string_view text);  // percent-encoding of one value
  static void startUp();                             // the library, once

 private:
  void* curl_ = nullptr;
};

}  // namespace engine
