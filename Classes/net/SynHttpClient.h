// One HTTP transfer that returns when it is over: at most 10 seconds (Posts and Gets: 3). Every result is
// libcurl's code, 0 for a completed transfer whatever its HTTP status. The body is appended to `out` in any
// case.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"

namespace engine {
struct HttpRequest;
}

class SynHttpClient {
 public:
  int Post(const std::string& url, const std::string& body, std::string& out);
  int Get(const std::string& url, std::string& out);
  // `caFile`: certificates to trust in place of the system's; may be null.
  int Posts(const std::string& url, const std::string& body, std::string& out, const char* caFile);
  int Gets(const std::string& url, std::string& out, const char* caFile);

  void SetDebug(bool debug) { debug_ = debug; }  // prints what goes over the line

 private:
  int run(const HttpRequest& request, std::string& out) const;

  bool debug_ = false;
};
