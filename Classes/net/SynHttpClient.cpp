/*
 * Runs a single blocking HTTP transfer for each call. The public methods describe the request with
 * the small helpers get, post and trusting, then pass it to run, which performs it and appends the
 * answer. The calling thread waits until then, so a slow server holds it up for the whole time
 * limit.
 */
#include "Classes/net/SynHttpClient.h"

#include <curl/curl.h>

#include <cstdio>

#include "engine/system/HttpTransfer.h"

namespace {

constexpr int kSeconds = 10, kSecureSeconds = 3;

// Serves as the trace callback. Kinds without a title, such as libcurl's own messages, are
// dropped.
void print(int kind, std::string_view bytes) {
  const char* title = kind == CURLINFO_HEADER_IN    ? "[HEADER_IN]"
                      : kind == CURLINFO_HEADER_OUT ? "[HEADER_OUT]"
                      : kind == CURLINFO_DATA_IN    ? "[DATA_IN]"
                      : kind == CURLINFO_DATA_OUT   ? "[DATA_OUT]"
                                                    : nullptr;
  if (!title) return;
  std::fputs(title, stdout);
  // Written by length, since a body may contain zero bytes or lack a terminator.
  std::fwrite(bytes.data(), 1, bytes.size(), stdout);
  std::fputc('\n', stdout);
}

// The same limit applies to connecting and to the whole transfer, so time spent connecting is
// taken from the total, not added to it. Redirects are not followed: the caller gets the
// redirect's own answer.
HttpRequest get(const std::string& url, int seconds) {
  return {.url = url, .connectSeconds = seconds, .totalSeconds = seconds, .follows = false};
}

// Starts from get, so a change to the limits or the redirect rule there applies to posts as well.
HttpRequest post(const std::string& url, const std::string& body, int seconds) {
  HttpRequest request = get(url, seconds);
  request.method = HttpRequest::Method::Post;
  request.body = body;
  return request;
}

HttpRequest trusting(HttpRequest request, const char* caFile) {
  // A null pointer must not be assigned to a string; the request then keeps its default.
  if (caFile) request.caFile = caFile;
  return request;
}

}  // namespace

int SynHttpClient::run(const HttpRequest& request, std::string& out) const {
  HttpTransfer transfer;
  // Set before the run, so the trace covers the transfer from its first byte.
  if (debug_) transfer.trace = print;
  const HttpResponse response = transfer.run(request);
  // Appending means that a caller reusing a string must clear it first, or the old answer stays in
  // front.
  out += response.body;
  return response.code;
}

int SynHttpClient::Post(const std::string& url, const std::string& body, std::string& out) {
  return run(post(url, body, kSeconds), out);
}
int SynHttpClient::Get(const std::string& url, std::string& out) { return run(get(url, kSeconds), out); }
int SynHttpClient::Posts(const std::string& url, const std::string& body, std::string& out,
                         const char* caFile) {
  return run(trusting(post(url, body, kSecureSeconds), caFile), out);
}
int SynHttpClient::Gets(const std::string& url, std::string& out, const char* caFile) {
  return run(trusting(get(url, kSecureSeconds), caFile), out);
}
