/*
 * Performs HTTP transfers, one at a time, on a libcurl handle that is kept from run to run. run()
 * resets the handle, sets it up from the request and lets perform() drive it; meanwhile libcurl
 * calls the static functions, which find their object through the user pointer and fill response_
 * or pass the bytes on to write, progress and trace. These callbacks run on the thread that called
 * run(), so the functions must be set before it starts; cancelled is atomic and may change from
 * elsewhere.
 */
#include "engine/system/HttpTransfer.h"

#include <curl/curl.h>

#include <memory>

#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int kLookEveryMilliseconds = 20;  // how soon a cancelled transfer ends
constexpr long kLowestSpeed = 2048;         // bytes a second

struct FreeList {
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
struct FreeMulti {
  void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
};

void setAddressAndLimits(CURL* curl, const HttpRequest& request) {
  curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  // Keeps libcurl from using signals for its timeouts, which would be unsafe in a program with
  // several threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // a name that is still looked up holds nobody up
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 1L);
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 2L);
  if (!request.caFile.empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, request.caFile.c_str());
  curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, static_cast<long>(request.connectSeconds));
  curl_easy_setopt(curl, CURLOPT_TIMEOUT, static_cast<long>(request.totalSeconds));
  // A total of 0 means no time limit to libcurl, so a stalled transfer is ended by its speed
  // instead: with the default slowSeconds, after 20 seconds below 2048 bytes a second.
  if (request.totalSeconds == 0) {
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, kLowestSpeed);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.slowSeconds));
  }
}

void setMethod(CURL* curl, const HttpRequest& request) {
  using Method = HttpRequest::Method;
  if (request.method == Method::Post || request.method == Method::Put) {
    curl_easy_setopt(curl, CURLOPT_POST, 1L);
    // The size is given apart from the text, so a zero byte within the body does not cut it short.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    // libcurl keeps this pointer and makes no copy: the request must stay alive and unchanged
    // until perform() returns.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
  } else if (request.follows) {
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
  }
  // A PUT is set up as a POST above, which sends the body, and only the word in the request line
  // is replaced.
  if (request.method == Method::Put) curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, "PUT");
  if (request.method == Method::Delete) curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, "DELETE");
}

}  // namespace

void HttpTransfer::startUp() {
  // The static makes this run once, even when several threads come here together.
  static const bool started = curl_global_init(CURL_GLOBAL_ALL) == CURLE_OK;
  if (!started) warn("the HTTP library does not start");
}

HttpTransfer::HttpTransfer() {
  startUp();
  curl_ = curl_easy_init();
}

HttpTransfer::~HttpTransfer() { curl_easy_cleanup(curl_); }

// Returns how many bytes were taken: libcurl ends the transfer when some were not.
size_t HttpTransfer::keep(std::string& place, std::string_view bytes) {
  // Compared before the subtraction, as bytesLeft_ is unsigned and would wrap round. With 100
  // left, a piece of 150 is refused whole and the transfer ends with a write error.
  if (bytes.size() > bytesLeft_) {
    warn("an answer larger than all that is expected is given up");
    return 0;
  }
  bytesLeft_ -= bytes.size();
  place += bytes;
  return bytes.size();
}

size_t HttpTransfer::takeHeader(const char* data, size_t size, size_t count, void* self) {
  auto& transfer = *static_cast<HttpTransfer*>(self);
  const std::string_view line(data, size * count);
  // A new answer begins here: the headers of the redirect before it say nothing about it.
  if (line.starts_with("HTTP/")) transfer.response_.headers.clear();
  return transfer.keep(transfer.response_.headers, line);
}

size_t HttpTransfer::takeBody(const char* data, size_t size, size_t count, void* self) {
  auto& transfer = *static_cast<HttpTransfer*>(self);
  long status = 0;
  curl_easy_getinfo(transfer.curl_, CURLINFO_RESPONSE_CODE, &status);
  // Only the body of a 200 goes to write, and it does not count against bytesLeft_. An error page,
  // say of a 404, is kept in the response even when write is set.
  if (transfer.write && status == 200) return transfer.write(data, size * count) ? size * count : 0;
  return transfer.keep(transfer.response_.body, {data, size * count});
}

int HttpTransfer::tellProgress(void* self, long long total, long long done, long long, long long) {
  auto& transfer = *static_cast<HttpTransfer*>(self);
  if (transfer.progress) transfer.progress(static_cast<double>(done), static_cast<double>(total));
  // Anything but 0 makes libcurl abort the transfer.
  return transfer.cancelled;
}

int HttpTransfer::tellTrace(void*, int kind, char* data, size_t size, void* self) {
  static_cast<HttpTransfer*>(self)->trace(kind, {data, size});
  return 0;
}

// Runs the transfer in short steps: libcurl's blocking call looks only once a second whether it is cancelled.
int HttpTransfer::perform() {
  std::unique_ptr<CURLM, FreeMulti> multi(curl_multi_init());
  if (!multi || curl_multi_add_handle(multi.get(), curl_) != CURLM_OK) return CURLE_FAILED_INIT;
  // This result stands when cancelled ends the loop before libcurl has reported one of its own.
  int result = CURLE_ABORTED_BY_CALLBACK;
  for (int running = 1; running && !cancelled;) {
    if (curl_multi_perform(multi.get(), &running) != CURLM_OK) {
      result = CURLE_FAILED_INIT;
      break;
    }
    // CURLM_OK above only says that the driving worked; how the transfer itself ended comes as a
    // message.
    int left;
    while (CURLMsg* message = curl_multi_info_read(multi.get(), &left))
      if (message->msg == CURLMSG_DONE) result = message->data.result;
    // Returns early when the connection has something to do, so the 20 ms delay only the look at
    // cancelled, not the data.
    if (running) curl_multi_poll(multi.get(), nullptr, 0, kLookEveryMilliseconds, nullptr);
  }
  // The handle must leave before multi is freed at the end of the scope; it lives on for the next
  // run.
  curl_multi_remove_handle(multi.get(), curl_);
  return result;
}

HttpResponse HttpTransfer::run(const HttpRequest& request) {
  response_ = {};
  bytesLeft_ = request.mostBytes;
  if (!curl_) {
    response_.error = "no transfer handle";
    response_.code = CURLE_FAILED_INIT;
    return response_;
  }
  char error[CURL_ERROR_SIZE] = "";
  curl_slist* lines = curl_slist_append(nullptr, "Expect:");  // no waiting for a leave to send the body
  for (const std::string& header : request.headers) lines = curl_slist_append(lines, header.c_str());
  // libcurl does not copy the list, so it has to outlive perform().
  const std::unique_ptr<curl_slist, FreeList> headers(lines);

  // Without the reset, options of the last request would carry over, such as the "DELETE" of
  // setMethod() into a later Get. It must come before all the settings below.
  curl_easy_reset(curl_);
  setAddressAndLimits(curl_, request);
  setMethod(curl_, request);
  curl_easy_setopt(curl_, CURLOPT_ERRORBUFFER, error);
  curl_easy_setopt(curl_, CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl_, CURLOPT_HEADERFUNCTION, &HttpTransfer::takeHeader);
  curl_easy_setopt(curl_, CURLOPT_HEADERDATA, this);
  curl_easy_setopt(curl_, CURLOPT_WRITEFUNCTION, &HttpTransfer::takeBody);
  curl_easy_setopt(curl_, CURLOPT_WRITEDATA, this);
  curl_easy_setopt(curl_, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(curl_, CURLOPT_XFERINFOFUNCTION, &HttpTransfer::tellProgress);
  curl_easy_setopt(curl_, CURLOPT_XFERINFODATA, this);

  if (trace) {
    curl_easy_setopt(curl_, CURLOPT_VERBOSE, 1L);
    curl_easy_setopt(curl_, CURLOPT_DEBUGFUNCTION, &HttpTransfer::tellTrace);
    curl_easy_setopt(curl_, CURLOPT_DEBUGDATA, this);
  }

  const auto result = static_cast<CURLcode>(perform());
  long status = 0;
  curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
  // The status stays when the transfer breaks off later: a 200 that times out in its body gives
  // status 200 with ok false. 0, when no status line came, becomes -1.
  response_.status = status > 0 ? static_cast<int>(status) : -1;
  response_.code = result;
  response_.ok = result == CURLE_OK && status == 200;
  // The buffer holds the more precise text, but libcurl may leave it empty; then the general text
  // for the code serves.
  if (result != CURLE_OK) response_.error = *error ? error : curl_easy_strerror(result);
  return std::move(response_);
}

std::string HttpTransfer::encode(std::string_view text) {
  if (text.empty()) return "";  // the library would take a length of 0 for "measure it"
  // For example, "a b&c" becomes "a%20b%26c". The text belongs to libcurl and must go back through
  // curl_free.
  const std::unique_ptr<char, decltype(&curl_free)> encoded(
      curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), &curl_free);
  return encoded ? encoded.get() : "";
}

}  // namespace engine
