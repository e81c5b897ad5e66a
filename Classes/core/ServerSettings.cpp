/*
 * Fills one ServerSettings from settings.json when shared() is first called, and hands the same
 * object to every later caller. The reference is not const, so a change made through it is seen by
 * all.
 */
#include "Classes/core/ServerSettings.h"

#include "Classes/core/Json.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace {

void read(const Json::Value& file, const char* name, std::string& value) {
  // Writes only if the file has the name, which is how the default survives.
  if (json::has(file, name)) value = json::textAt(file, name);
}

ServerSettings load() {
  ServerSettings settings;
  const auto text = engine::Files::shared().read("settings.json");
  if (!text) engine::warn("settings.json is missing: the servers will not know us");
  // A missing file ends in a warning, not a failure: empty text is parsed instead and loading goes
  // on.
  const Json::Value file = json::parse(text.value_or(""));
  read(file, "apiHost", settings.apiHost);
  read(file, "contentServer", settings.contentServer);
  read(file, "serverListHost", settings.serverListHost);
  read(file, "chatHost", settings.chatHost);
  if (json::has(file, "chatPort")) settings.chatPort = json::intAt(file, "chatPort");
  read(file, "sessionSalt", settings.sessionSalt);
  read(file, "signatureWord", settings.signatureWord);
  read(file, "accessWord", settings.accessWord);
  read(file, "partnerPassword", settings.partnerPassword);
  read(file, "rc4Word", settings.rc4Word);
  read(file, "chatToken", settings.chatToken);
  read(file, "updatePublicKey", settings.updatePublicKey);
  // Read as doubles, because a 32-bit word can reach 4294967295, beyond an int, and a double holds
  // it exactly.
  for (int i = 0; i < 4; ++i)
    settings.textureKey[i] = static_cast<uint32_t>(json::toDouble(json::at(file, "textureKey", i)));
  settings.scrambleEven = static_cast<uint8_t>(json::intAt(file, "scrambleEven"));
  settings.scrambleOdd = static_cast<uint8_t>(json::intAt(file, "scrambleOdd"));
  return settings;
}

}  // namespace

ServerSettings& ServerSettings::shared() {
  // The language runs this initialisation once, even if several threads arrive together.
  static ServerSettings settings = load();
  return settings;
}
