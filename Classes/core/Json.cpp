/*
 * Reads and writes JsonCpp values without assuming anything about their shape. Lookups hand out a
 * shared null where a member is missing, and the conversions turn a value of the wrong kind into a
 * default, so chained reads need no checks in between. Lookups return references into the value
 * they were given, which has to outlive them. Parsing turns text into values, and two writers turn
 * values back into text, one of them built for speed.
 */
#include "Classes/core/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <algorithm>
#include <cfloat>
#include <climits>
#include <cmath>
#include <cstdlib>
#include <memory>

#include "Classes/core/Ratio.h"

namespace json {

// Failed lookups return a reference to this, so it has to live as long as the program.
// Initialisers of globals in other files can't count on it being constructed yet.
const Json::Value kNull;

const Json::Value& get(const Json::Value& value, const std::string& key) {
  // The library's find() throws on a text, number or array, so the kind is tested first.
  if (!value.isObject()) return kNull;
  const Json::Value* found = value.find(key.data(), key.data() + key.size());
  return found ? *found : kNull;
}

const Json::Value& get(const Json::Value& value, int index) {
  if (!value.isArray() || index < 0 || index >= static_cast<int>(value.size())) return kNull;
  return value[index];
}

// A text, number or array standing here is replaced by {} and lost, while an object keeps its
// members. A missing key is added as null, ready to be assigned.
Json::Value& into(Json::Value& value, const std::string& key) {
  if (!value.isObject()) value = Json::objectValue;
  return value[key];
}

int toInt(const Json::Value& value) {
  if (value.isString()) return truncated(static_cast<double>(std::strtoll(value.asCString(), nullptr, 10)));
  return truncated(toDouble(value));
}

double toDouble(const Json::Value& value) {
  const double number = value.isString()                      ? std::strtod(value.asCString(), nullptr)
                        : value.isNumeric() || value.isBool() ? value.asDouble()
                                                              : 0;
  // strtod() also accepts "inf" and "nan", and "1e999" overflows to infinity; they end as 0 here.
  return std::isfinite(number) ? number : 0;
}

float toFloat(const Json::Value& value) {
  // Clamped before the cast, since converting a double beyond the range of float is undefined:
  // 1e300 becomes FLT_MAX.
  return static_cast<float>(std::clamp<double>(toDouble(value), -FLT_MAX, FLT_MAX));
}

bool toBool(const Json::Value& value) {
  if (value.isString()) {
    const std::string text = value.asString();
    // Compared as text, so "0.0" is true although the number 0.0 is false.
    return !text.empty() && text != "0" && text != "false";
  }
  return toDouble(value) != 0;
}

std::string toText(const Json::Value& value) {
  // asString() throws for arrays and objects; they give an empty text instead.
  return value.isString() || value.isNumeric() || value.isBool() ? value.asString() : std::string();
}

bool isEmpty(const Json::Value& value) {
  // The text "0" is not empty here, although toBool() takes it for false.
  if (value.isString()) return value.asString().empty();
  return value.isObject() || value.isArray() ? value.empty() : toDouble(value) == 0;
}

bool has(const Json::Value& value, const std::string& key) { return value.isObject() && value.isMember(key); }

int size(const Json::Value& value) {
  return value.isObject() || value.isArray() ? static_cast<int>(value.size()) : 0;
}

std::vector<std::pair<int, const Json::Value*>> numbered(const Json::Value& value) {
  std::vector<std::pair<int, const Json::Value*>> all;
  for (const std::string& name : members(value)) all.emplace_back(toInt(name), &value[name]);
  // Names come sorted as text, "10" before "2", hence the sort by number. Names without leading
  // digits count as 0, and equal numbers keep their name order. The pointers lead into value,
  // which must outlive the list.
  std::ranges::stable_sort(all, {}, [](const auto& member) { return member.first; });
  return all;
}

std::vector<std::string> members(const Json::Value& value) {
  return value.isObject() ? value.getMemberNames() : std::vector<std::string>();
}

Json::Value parse(std::string_view text, bool& ok) {
  Json::CharReaderBuilder builder;
  builder["collectComments"] = false;
  // A reply nested deeper than this is hostile; the library throws beyond it.
  builder["stackLimit"] = 900;
  const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
  Json::Value value;
  std::string errors;
  try {
    ok = reader->parse(text.data(), text.data() + text.size(), &value, &errors);
  } catch (const Json::Exception&) {
    // A throw may leave value half filled, so it is reset; a plain syntax error keeps what was
    // read.
    ok = false;
    value = Json::nullValue;
  }
  return value;
}

Json::Value parse(std::string_view text) {
  bool ok = false;
  return parse(text, ok);
}

namespace {

std::string libraryText(const Json::Value& value) {
  static const Json::StreamWriterBuilder builder = [] {
    Json::StreamWriterBuilder made;
    made["emitUTF8"] = true;
    made["indentation"] = "";
    return made;
  }();
  return Json::writeString(builder, value);
}

void appendText(std::string& line, const std::string& text) {
  // Such text needs no escaping. Bytes of UTF-8 sequences fail the range test whether char is
  // signed or not, and one of them sends the whole text to the library.
  const bool plain =
      std::ranges::all_of(text, [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; });
  line += plain ? '"' + text + '"' : libraryText(text);
}

// As the library writes it, in a third of the time: a battle reports itself in the middle of its frames.
void append(std::string& line, const Json::Value& value) {
  switch (value.type()) {
    case Json::arrayValue:
      line += '[';
      for (Json::ArrayIndex i = 0; i < value.size(); ++i) {  // an iterator leaves out what was never set
        if (i > 0) line += ',';
        append(line, value[i]);
      }
      line += ']';
      break;
    case Json::objectValue:
      line += '{';
      for (auto member = value.begin(); member != value.end(); ++member) {
        // No comma directly after the opening brace. A written member can't be mistaken for it:
        // even the text "{" ends in a quote.
        if (line.back() != '{') line += ',';
        appendText(line, member.name());
        line += ':';
        append(line, *member);
      }
      line += '}';
      break;
    case Json::intValue:
      line += Json::valueToString(value.asLargestInt());
      break;
    case Json::realValue:
      line += Json::valueToString(value.asDouble());
      break;
    case Json::stringValue:
      appendText(line, value.asString());
      break;
    default:
      // Null, booleans and unsigned numbers.
      line += libraryText(value);
  }
}

}  // namespace

std::string compact(const Json::Value& value) {
  std::string line;
  append(line, value);
  return line + "\n";
}

std::string styled(const Json::Value& value) { return Json::StyledWriter().write(value); }

}  // namespace json
