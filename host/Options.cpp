/*
 * Turns the command line into `Options`. One pass stores flags at once and texts through a table
 * of pointers; what needs a certain form or a fixed choice is checked after it. The first fault is
 * printed to the standard error and ends the reading without a result.
 */
#include "host/Options.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <sstream>

namespace host {

namespace {

// The `%c` catches a leftover: 1280x720 fills two fields and passes, 1280x720p fills three and is
// refused. At most five characters are read for each number, which keeps it within an int.
bool readSize(const std::string& text, int& width, int& height) {
  char rest;
  return std::sscanf(text.c_str(), "%5dx%5d%c", &width, &height, &rest) == 2 && width >= 16 && height >= 16;
}

// Leaves HOST:PORT of an address that may begin with "http://". The game speaks nothing else to its servers.
bool readAddress(std::string& address) {
  constexpr std::string_view kScheme = "http://";
  if (address.starts_with(kScheme)) address.erase(0, kScheme.size());
  while (address.ends_with('/')) address.pop_back();
  return !address.empty() && address.find('/') == address.npos;
}

struct Choice {
  const char* option;
  std::string value;
  std::vector<std::string> allowed;
};

bool isAllowed(const Choice& choice) {
  // An empty value means that the option was not given.
  if (choice.value.empty() || std::ranges::count(choice.allowed, choice.value)) return true;
  std::string list;
  for (const std::string& each : choice.allowed) list += (list.empty() ? "" : ", ") + each;
  std::fprintf(stderr, "%s is one of %s, not %s\n", choice.option, list.c_str(), choice.value.c_str());
  return false;
}

}  // namespace

const char* Options::usage() {
  return "./play [--headless] [--size 1280x720] [--script FILE] [--backend URL] [--player "
         "beginner|new|rich]\n"
         "       [--data DIR] [--language en] [--edition android_mm] [--social ID] [--friends A,B] [--log]";
}

std::optional<Options> Options::read(const std::vector<std::string>& arguments) {
  Options options;
  std::string size, friends;
  const std::map<std::string, std::string*> texts = {
      {"--size", &size},
      {"--script", &options.script},
      {"--backend", &options.backend},
      {"--player", &options.player},
      {"--data", &options.data},
      {"--language", &options.language},
      {"--edition", &options.identity.edition},
      {"--social", &options.identity.socialId},
      {"--friends", &friends},
      {"--resources", &options.resources},
  };
  for (size_t i = 0; i < arguments.size(); ++i) {
    const auto text = texts.find(arguments[i]);
    // Reading goes on after --help, so a wrong argument beside it is still reported.
    if (arguments[i] == "--help" || arguments[i] == "-h") {
      options.help = true;
    } else if (arguments[i] == "--headless") {
      options.headless = true;
    } else if (arguments[i] == "--log") {
      options.log = true;
    } else if (text != texts.end()) {
      // "--script --log" is taken for a missing value, so no value can begin with two dashes.
      if (i + 1 == arguments.size() || arguments[i + 1].starts_with("--")) {
        std::fprintf(stderr, "%s wants a value.\n", arguments[i].c_str());
        return std::nullopt;
      }
      *text->second = arguments[++i];
    } else {
      std::fprintf(stderr, "%s is not understood.\n%s\n", arguments[i].c_str(), usage());
      return std::nullopt;
    }
  }
  if (!size.empty() && !readSize(size, options.width, options.height)) {
    std::fprintf(stderr, "--size wants WIDTHxHEIGHT, not %s\n", size.c_str());
    return std::nullopt;
  }
  if (!isAllowed({"--player", options.player, {"beginner", "new", "rich"}}) ||
      !isAllowed({"--language", options.language, {"ar", "en", "ja", "ko", "ru", "zh"}}))
    return std::nullopt;
  // `readAddress` shortens the address in place, so the message needs the copy.
  if (const std::string asked = options.backend; !asked.empty() && !readAddress(options.backend)) {
    std::fprintf(stderr, "--backend wants http://HOST:PORT, not %s\n", asked.c_str());
    return std::nullopt;
  }
  std::istringstream names(friends);
  // "A,B" gives two names, an empty text none.
  for (std::string name; std::getline(names, name, ',');) options.identity.friends.push_back(name);
  return options;
}

}  // namespace host
