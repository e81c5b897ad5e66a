/*
 * Builds the requests of a player and sends them with libcurl, one blocking transfer at a time.
 * The constructor reads the secret words from the settings, logIn() fetches the stamp and the
 * player's number, and send() puts both into a signed request. The words are public members read
 * anew for each request, so a change to one shows in the next.
 */
#include "tests/backend/Client.h"

#include <curl/curl.h>

#include "backend/Codec.h"
#include "backend/Json.h"
#include "backend/Tables.h"

// curl calls this for each portion of the body. Returning anything but the full size would abort
// the transfer.
static size_t append(char* bytes, size_t size, size_t count, void* text) {
  static_cast<std::string*>(text)->append(bytes, size * count);
  return size * count;
}

// Without a body this is a GET, with one, even an empty one, a POST. Failures are not thrown:
// `curl` tells of them, and the body keeps what had arrived.
static Answer transfer(const std::string& url, const std::string* body) {
  Answer answer;
  CURL* curl = curl_easy_init();
  curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
  // Without this curl may use signals for its time limits, which does not go with requests made
  // from several threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_TIMEOUT, 20L);
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, append);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer.body);
  if (body) {
    // With the size given, curl does not look for a terminating zero. It does not copy the data
    // either, so the body must live until the transfer is done.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE, static_cast<long>(body->size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body->data());
  }
  answer.curl = curl_easy_perform(curl);
  curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &answer.status);
  curl_easy_cleanup(curl);
  backend::parse(answer.body, answer.json);
  return answer;
}

Answer get(const std::string& url) { return transfer(url, nullptr); }
Answer post(const std::string& url, const std::string& body) { return transfer(url, &body); }

Client::Client(const backend::Backend& server, std::string pid)
    : pid(std::move(pid)), address_("http://" + server.apiHost() + "/backend-3.5/") {
  backend::Tables tables;
  tables.load("content/settings.json");
  salt = tables.word("sessionSalt");
  signatureWord = tables.word("signatureWord");
  accessWord = tables.word("accessWord");
}

static std::string document(const Client& client, const std::string& action, const Json::Value& params) {
  Json::Value made;
  made["action"] = action;
  made["params"] = params;
  made["ts"] = client.stamp;
  // The server can work this out again from the stamp and the player, so a changed stamp, pid or
  // salt no longer fits.
  made["sessionid"] = backend::md5(std::to_string(client.stamp) + client.pid + client.salt);
  return backend::compact(made) + "\n";
}

Answer Client::logIn() {
  Json::Value params;
  params["testerid"] = params["id"] = pid;
  params["mid"] = accessWord;
  params["name"] = signatureWord;
  params["retF"] = true;
  // A repeated log-in must not carry the old stamp. The count is kept, so request ids stay
  // distinct even when the new stamp equals the old one.
  stamp = 0;
  Answer answer = post(address_, "N2JkNWVmMj=" + document(*this, "init.getUserinfo", params));
  stamp = static_cast<int>(backend::toInt(backend::at(answer.json, "t")));
  id = static_cast<int>(backend::toInt(backend::at(answer.json, "d", "u", "id")));
  return answer;
}

Answer Client::send(const std::string& action, Json::Value params) {
  // These five replace whatever the caller passed under the same names.
  params["id"] = id;
  params["t"] = clock;
  params["testerid"] = pid;
  params["mid"] = accessWord;
  params["ng"] = false;
  const std::string text = document(*this, action, params);
  const std::string rid = requestId.empty() ? std::to_string(stamp) + std::to_string(++count) : requestId;
  // The signature covers the text with its final line break, so exactly the same bytes must be
  // signed and sent.
  return post(address_,
              "N2JkNWVmMj=" + text + "&sig=" + backend::md5(text + rid + signatureWord) + "&rid=" + rid);
}
