// Addresses, keys and words shared with the servers, read from one file that the stand-in servers read too.
// None of it belongs into the log.
#pragma once

#include <array>
#include <cstdint>
#include <string>

struct ServerSettings {
  // From "settings.json" on first use; a member that it lacks keeps its default.
  static ServerSettings& shared();

  std::string apiHost = "127.0.0.1:8300";  // host, and port where it is not 80
  std::string contentServer = "http://127.0.0.1:8300";
  std::string serverListHost = "127.0.0.1:8300";
  std::string chatHost = "127.0.0.1";
  int chatPort = 3001;
  std::string sessionSalt, signatureWord, accessWord, partnerPassword, rc4Word, chatToken;
  std::array<uint32_t, 4> textureKey{};
  uint8_t scrambleEven = 0, scrambleOdd = 0;
  std::string updatePublicKey;  // PEM; empty = packages are taken unsigned

  std::string apiAddress() const { return "http://" + apiHost + "/backend-3.5/"; }
};
