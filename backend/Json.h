// Reading JSON that came from a client or a file: whatever is missing or of another kind reads as 0, "" or
// null.
#pragma once

#include <json/json.h>

#include <string>
#include <vector>

namespace backend {

const Json::Value& at(const Json::Value& value, const std::string& key);

template <typename... Keys>
const Json::Value& at(const Json::Value& value, const std::string& key, const Keys&... more) {
  return at(at(value, key), more...);
}

int64_t toInt(const Json::Value& value);
double toReal(const Json::Value& value);
std::string toText(const Json::Value& value);
bool toBool(const Json::Value& value);

// The keys of an object; none for any other value.
std::vector<std::string> keysOf(const Json::Value& value);

// The member, made an object first where it is none: for walking down to a place that will be written.
Json::Value& into(Json::Value& value, const std::string& key);

template <typename... Keys>
Json::Value& into(Json::Value& value, const std::string& key, const Keys&... more) {
  return into(into(value, key), more...);
}

// False when the text is no JSON document; the value is null then.
bool parse(const std::string& text, Json::Value& value);
std::string compact(const Json::Value& value);

}  // namespace backend
