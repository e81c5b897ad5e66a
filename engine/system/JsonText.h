// Reads JSON that may be damaged: no exception gets out.
#pragma once

#include <json/value.h>

#include <string_view>

namespace engine {

// An object in any case: empty when the text is broken or holds something else, and `intact` tells.
Json::Value parseJsonObject(std::string_view text, bool* intact = nullptr);

}  // namespace engine
