/*
 * Makes the table from which the shell answers the game's Java calls, with the friends split into
 * two JSON objects by whether they play.
 */
#include "host/Identity.h"

#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"

namespace host {

std::map<std::string, std::string> Identity::answers() const {
  Json::Value playing(Json::objectValue), others(Json::objectValue);
  for (const std::string& name : friends) {
    // "neighbour3" goes to `playing`, "Ann" to `others`; a name given twice fills the same entry
    // again.
    Json::Value& entry = (name.starts_with("neighbour") ? playing : others)[name];
    entry["name"] = name;
    entry["pic"] = ServerSettings::shared().contentServer + "/heads/" + name + ".png";
    entry["os"] = "true";  // has a phone that the game runs on
    entry["block"] = "false";
  }
  return {{"Dovrane.getPackagename", edition},
          {"Dovrane.getFBid", socialId},
          {"Dovrane.getFBFriends", json::compact(playing)},
          {"Dovrane.getNotFBFriends", json::compact(others)}};
}

}  // namespace host
