// Digest, cipher and form coding of the link between game and servers.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace backend {

// 32 lower-case hexadecimal characters.
std::string md5(const std::string& text);

std::string rc4(const std::string& key, std::string text);

// "a=1&b=%20": undoes the percent coding; "+" is a blank.
std::map<std::string, std::string> parseForm(const std::string& text);

}  // namespace backend
