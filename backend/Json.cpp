/*
 * Reads, walks and writes JSON values of uncertain shape. The at functions look without changing
 * anything and end in a null, which the conversions turn into a plain default; into builds the
 * path instead. The parser and the writer each share one set of options, made at the first use.
 */
#include "backend/Json.h"

#include <cmath>
#include <cstdlib>
#include <memory>

namespace backend {

const Json::Value& at(const Json::Value& value, const std::string& key) {
  // Shared by all failed look-ups, since a reference is returned. Any other result points into the
  // value and lives no longer than that does.
  static const Json::Value none;
  if (!value.isObject()) return none;
  const Json::Value* found = value.find(key.data(), key.data() + key.size());
  return found ? *found : none;
}

int64_t toInt(const Json::Value& value) {
  // Reads the leading number: "12abc" is 12, and a text without one is 0.
  if (value.isString()) return std::strtoll(value.asCString(), nullptr, 10);
  if (value.isBool()) return value.asBool() ? 1 : 0;
  if (value.isInt64()) return value.asInt64();
  // The bound lies just inside the range of int64_t, beyond which the cast would be undefined.
  // Fractions are cut off: 2.7 gives 2.
  if (value.isDouble() && std::abs(value.asDouble()) < 9e18) return static_cast<int64_t>(value.asDouble());
  return 0;
}

double toReal(const Json::Value& value) {
  return value.isDouble() ? value.asDouble() : static_cast<double>(toInt(value));
}

std::string toText(const Json::Value& value) {
  if (value.isString()) return value.asString();
  // A whole number such as 5.0 gives "5", while 2.5, booleans and null give "".
  return value.isIntegral() ? std::to_string(toInt(value)) : std::string();
}

// Texts count by their number, so "1" is true, but "0" and even "true" are false.
bool toBool(const Json::Value& value) { return value.isBool() ? value.asBool() : toInt(value) != 0; }

std::vector<std::string> keysOf(const Json::Value& value) {
  return value.isObject() ? value.getMemberNames() : std::vector<std::string>();
}

// A value of another kind in the way is overwritten, so this must not be used for mere reading.
Json::Value& into(Json::Value& value, const std::string& key) {
  if (!value.isObject()) value = Json::objectValue;
  Json::Value& member = value[key];
  if (!member.isObject()) member = Json::objectValue;
  return member;
}

bool parse(const std::string& text, Json::Value& value) {
  // A depth that no document of the game comes near, and that the parser's recursion survives.
  static const Json::CharReaderBuilder builder = [] {
    Json::CharReaderBuilder made;
    made["stackLimit"] = 200;
    return made;
  }();
  const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
  std::string errors;
  try {  // the reader throws where a document is nested too deeply
    if (reader->parse(text.data(), text.data() + text.size(), &value, &errors)) return true;
  } catch (const Json::Exception&) {
  }
  // A failed parse may have filled in part of the document.
  value = Json::nullValue;
  return false;
}

std::string compact(const Json::Value& value) {
  static const Json::StreamWriterBuilder builder = [] {
    Json::StreamWriterBuilder made;
    made["indentation"] = "";
    made["emitUTF8"] = true;
    // Significant digits: 0.1 is written as 0.1, not as 0.10000000000000001.
    made["precision"] = 10;
    return made;
  }();
  return Json::writeString(builder, value);
}

}  // namespace backend
