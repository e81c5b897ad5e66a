/*
 * Parses a text as a JSON object and falls back to an empty object when the parser refuses it,
 * throws or finds another kind of value.
 */
#include "engine/system/JsonText.h"

#include <json/reader.h>

#include <memory>

namespace engine {

Json::Value parseJsonObject(std::string_view text, bool* intact) {
  Json::CharReaderBuilder builder;
  builder["allowSpecialFloats"] = true;
  std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
  Json::Value value;
  std::string errors;
  bool read = false;
  try {  // the library throws for too deep a nesting
    read = reader->parse(text.data(), text.data() + text.size(), &value, &errors) && value.isObject();
  } catch (const std::exception&) {
  }
  if (intact) *intact = read;
  // A failed parse may leave value partly filled, hence the new object.
  return read ? value : Json::Value(Json::objectValue);
}

}  // namespace engine
