// A client of the game server for the tests: signs as the servers expect it, or with one part made wrong.
#pragma once

#include <json/json.h>

#include <string>

#include "backend/Backend.h"

struct Answer {
  int curl = 0;  // libcurl's result
  long status = 0;
  std::string body;
  Json::Value json;
};

Answer get(const std::string& url);
Answer post(const std::string& url, const std::string& body);

class Client {
 public:
  explicit Client(const backend::Backend& server, std::string pid = "ada");

  // The log-in; later requests carry its stamp and number.
  Answer logIn();
  Answer send(const std::string& action, Json::Value params = Json::objectValue);
  std::string address() const { return address_; }

  // A test may spoil any of these.
  std::string salt, signatureWord, accessWord, pid, requestId;
  int stamp = 0, id = 0, count = 0;
  int clock = 0;  // the player's; 0: he goes by the server's

 private:
  std::string address_;
};
