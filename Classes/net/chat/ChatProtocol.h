// What goes over the chat's line: frames of one JSON text each. A frame is "*", its whole length in two bytes
// (low byte first), 3, 0 and the text, enciphered from the key's beginning.
#pragma once

#include <string>
#include <string_view>

#include "Classes/net/chat/ByteString.h"

constexpr size_t kLargestChatText = 8192;  // that the server takes

// Puts the frame of a text behind `out`.
sds encodeFrame(sds out, std::string_view text, const std::string& key);
// Takes one frame off the front; false when none is complete. The text ends at its first zero byte.
bool takeFrame(sds buffer, std::string& text, const std::string& key);

// `type` is "login" or "quit".
std::string chatLoginText(int channel, const std::string& type, int uid, const std::string& nickname,
                          int time);
