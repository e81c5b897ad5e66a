/*
 * Keeps each alliance's list of messages and fills a new world with invented ones. tell turns a
 * piece of news into a message and hands it to addMessage, which adds the player's details and
 * stores it at the front of the list. inventThePast sends the table kPast through the same path
 * and then sets the times back, so the accounts and alliances must be in the world before it runs.
 */
#include "backend/Chronicle.h"

#include "backend/Json.h"
#include "backend/Neighbours.h"

namespace backend {

namespace {

constexpr Json::ArrayIndex kMostMessages = 50;

// What has happened in the alliances, the oldest first. `about` and `by` are numbers of neighbours.
constexpr struct {
  int alliance;
  News news;
  int about, by = 0;
} kPast[] = {
    {.alliance = 57, .news = News::Founded, .about = 9},
    {.alliance = 57, .news = News::Joined, .about = 7},
    {.alliance = 57, .news = News::MadeOfficer, .about = 7, .by = 9},
    {.alliance = 57, .news = News::Expelled, .about = 11, .by = 7},
    {.alliance = 57, .news = News::Left, .about = 12},
    {.alliance = 57, .news = News::Changed, .about = 7},
    {.alliance = 58, .news = News::Founded, .about = 10},
    {.alliance = 58, .news = News::Joined, .about = 8},
    {.alliance = 58, .news = News::MadeChairman, .about = 8, .by = 10},
};

}  // namespace

void addMessage(Json::Value& alliance, const Json::Value& about, int kind, int64_t time,
                Json::Value message) {
  const Json::Value& user = at(about, "info", "u");
  // The members written from here on replace those of the same name in the message passed in.
  message["c"] = kind;
  message["id"] = at(about, "id");
  message["lv"] = at(user, "level");
  message["viplv"] = at(user, "vip", "level");
  message["name"] = at(user, "name");
  message["po"] = at(about, "info", "alliance", "po");
  message["t"] = time;
  Json::Value& list = alliance["messages"];
  if (!list.isArray()) list = Json::arrayValue;
  list.insert(0, message);
  // The newest is at the front, so cutting the end drops the oldest.
  if (list.size() > kMostMessages) list.resize(kMostMessages);
}

void tell(World& world, int64_t alliance, News news, const Json::Value& about, const std::string& by) {
  const std::string id = std::to_string(alliance);
  // News for an alliance that is not stored is dropped; otherwise operator[] below would create
  // one.
  if (!at(world.data, "alliances", id).isObject()) return;
  Json::Value message;
  message["tname"] = by;
  addMessage(world.data["alliances"][id], about, static_cast<int>(news), world.now(), message);
}

void inventThePast(World& world) {
  const auto neighbour = [&](int number) -> const Json::Value& {
    return at(world.data, "accounts", neighbourPid(number));
  };
  constexpr int64_t kBetween = 7 * 3600;
  // The table's nine entries lie seven hours apart: the first is dated 63 hours ago, the last 7.
  int64_t time = world.now() - kBetween * std::ssize(kPast);
  for (const auto& [alliance, news, about, by] : kPast) {
    tell(world, alliance, news, neighbour(about), toText(at(neighbour(by), "info", "u", "name")));
    // tell has just stamped the message with the present time and put it first, so index 0 is the
    // one to date back.
    world.data["alliances"][std::to_string(alliance)]["messages"][0]["t"] = time;
    time += kBetween;
  }
  for (Json::Value& account : world.data["accounts"]) {
    // The remainders spread the numbers without chance, the same for an id each time: id 10 gets
    // 370 % 90 = 10 attacks and 230 % 40 = 30 defences.
    account["attacksWon"] = toInt(account["id"]) * 37 % 90;
    account["defencesWon"] = toInt(account["id"]) * 23 % 40;
  }
}

}  // namespace backend
