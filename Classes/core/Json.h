// Tolerant reading of JSON from outside: absent, null or of the wrong kind reads as 0, "", false; digits in a
// text read as a number, as far as they lead. Nothing here throws.
#pragma once

#include <json/value.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace json {

extern const Json::Value kNull;

// A member of an object or an element of an array; kNull where there is none.
const Json::Value& get(const Json::Value& value, const std::string& key);
const Json::Value& get(const Json::Value& value, int index);

// One step after the other: at(reply, "d", "u", "id").
inline const Json::Value& at(const Json::Value& value) { return value; }
template <class Key, class... Keys>
const Json::Value& at(const Json::Value& value, const Key& key, const Keys&... rest) {
  return at(get(value, key), rest...);
}

// A member to write into; whatever is no object on the way there becomes one.
Json::Value& into(Json::Value& value, const std::string& key);
template <class... Keys>
Json::Value& into(Json::Value& value, const std::string& key, const Keys&... rest) {
  return into(into(value, key), rest...);
}

// Fractions are cut off, numbers beyond the range end at it.
int toInt(const Json::Value& value);
double toDouble(const Json::Value& value);  // always a number: what is none, or endless, is 0
float toFloat(const Json::Value& value);
// True, a number other than 0, or a text that is neither "", "0" nor "false".
bool toBool(const Json::Value& value);
std::string toText(const Json::Value& value);  // numbers in decimal

template <class... Keys>
int intAt(const Json::Value& value, const Keys&... keys) {
  return toInt(at(value, keys...));
}
template <class... Keys>
float floatAt(const Json::Value& value, const Keys&... keys) {
  return toFloat(at(value, keys...));
}
template <class... Keys>
bool boolAt(const Json::Value& value, const Keys&... keys) {
  return toBool(at(value, keys...));
}
template <class... Keys>
std::string textAt(const Json::Value& value, const Keys&... keys) {
  return toText(at(value, keys...));
}

// null, {}, [], 0, false and "": the ways in which the server writes "nothing".
bool isEmpty(const Json::Value& value);
bool has(const Json::Value& value, const std::string& key);  // present, even as null
int size(const Json::Value& value);
std::vector<std::string> members(const Json::Value& value);  // none for anything but an object
// The members of an object by the numbers in their names, rising: "2" before "10".
std::vector<std::pair<int, const Json::Value*>> numbered(const Json::Value& value);

// What was read before the first error, for a text that is no JSON. Comments are allowed.
Json::Value parse(std::string_view text);
Json::Value parse(std::string_view text, bool& ok);
std::string compact(const Json::Value& value);  // one line, raw UTF-8, ascending keys, a final line feed
std::string styled(const Json::Value& value);   // members on their own lines

}  // namespace json
