// Who the phone says it is: the store's edition, and the player in the social network.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace host {

struct Identity {
  std::string edition = "android_mm";
  std::string socialId;              // empty: not logged in there
  std::vector<std::string> friends;  // the servers' neighbours ("neighbour3") play the game, others do not

  // What the Java side answers, by "Class.method". The friends' pictures come from the content server.
  std::map<std::string, std::string> answers() const;
};

}  // namespace host
