// Digest, cipher and form coding of the link between game and servers.
#pragma once

#include <json/value.h>
#include <cstdint>

#include <map>
#include <string>

namespace backend {

constexpr char kApiPath[] = "/backend-3.5/";
constexpr char kDocumentField[] = "N2JkNWVmMj";  // of a request's form

// 32 lower-case hexadecimal characters.
std::string md5(const std::string& text);

std::string rc4(const std::string& key, std::string text);

// "a=1&b=%20": undoes the percent coding; "+" is a blank.
std::map<std::string, std::string> parseForm(const std::string& text);

// The light scramble of tables and scripts, by the amounts in the settings.
enum class Scramble { Apply = 1, Undo = -1 };
std::string scramble(std::string bytes, const Json::Value& settings, Scramble way);

}  // namespace backend
