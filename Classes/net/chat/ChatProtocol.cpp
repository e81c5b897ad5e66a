/*
 * Turns texts into enciphered frames and cuts them back out of a growing input buffer. The header
 * stays unenciphered, so the length can be read before the whole frame has arrived.
 */
#include "Classes/net/chat/ChatProtocol.h"

#include <cstring>

#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/Rc4.h"

namespace {

constexpr size_t kHeader = 5;

}  // namespace

sds encodeFrame(sds out, std::string_view text, const std::string& key) {
  const size_t length = text.size() + kHeader;
  // A text of 300 bytes gives a length of 305, or 0x131, sent as 0x31 and then 0x01.
  const char header[kHeader] = {'*', static_cast<char>(length), static_cast<char>(length >> 8), 3, 0};
  out = sdscatlen(out, header, kHeader);
  out = sdscatlen(out, text.data(), text.size());
  // Counted from the end, since `out` may hold earlier frames and appending may have moved it.
  rc4(out + sdslen(out) - text.size(), text.size(), key);
  return out;
}

bool takeFrame(sds buffer, std::string& text, const std::string& key) {
  if (sdslen(buffer) < kHeader) return false;
  const auto byte = [buffer](int at) { return static_cast<unsigned char>(buffer[at]); };
  const size_t length = byte(1) + (byte(2) << 8);
  if (length < kHeader) {  // no frame begins here, and nothing tells where the next one does
    sdsclear(buffer);
    return false;
  }
  // Nothing is taken off yet, so a later call can try again with more bytes.
  if (sdslen(buffer) < length) return false;
  text.assign(buffer + kHeader, length - kHeader);
  rc4(text.data(), text.size(), key);
  text.resize(std::strlen(text.c_str()));
  sdsrange(buffer, static_cast<int>(length), -1);
  return true;
}

std::string chatLoginText(int channel, const std::string& type, int uid, const std::string& nickname,
                          int time) {
  Json::Value text;
  text["access_token"] = ServerSettings::shared().chatToken;
  text["channel"] = channel;
  text["nickname"] = nickname;
  text["ts"] = time;
  text["type"] = type;
  text["uid"] = uid;
  return json::styled(text);
}
