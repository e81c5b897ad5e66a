#include "host/Options.h"

#include <cstdio>
#include <map>
#include <sstream>

namespace host {

namespace {

bool readSize(const std::string& text, int& width, int& height) {
  char rest;
  return std::sscanf(text.c_str(), "%5dx%5d%c", &width, &height, &rest) == 2 && width >= 16 && height >= 16;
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
    if (arguments[i] == "--headless") {
      options.headless = true;
    } else if (arguments[i] == "--log") {
      options.log = true;
    } else if (text != texts.end() && i + 1 < arguments.size()) {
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
  if (options.player != "beginner" && options.player != "new" && options.player != "rich") {
    std::fprintf(stderr, "--player is beginner, new or rich, not %s\n", options.player.c_str());
    return std::nullopt;
  }
  std::istringstream names(friends);
  for (std::string name; std::getline(names, name, ',');) options.identity.friends.push_back(name);
  return options;
}

}  // namespace host
