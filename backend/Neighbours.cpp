/*
 * Plays the part of the computer players when a player logs in. letNeighboursAct() decides whether
 * a turn takes place and numbers it; a Turn then brings the neighbours up to date, may raid the
 * player, and deals with alliances by actions carried out in a neighbour's name. The number seeds
 * the turn's random choices, so the same world, clock and number repeat them. refill() and
 * answerCall() also work outside a turn.
 */
#include "backend/Neighbours.h"

#include <algorithm>
#include <random>
#include <utility>

#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"

namespace backend {

namespace {

const char* const kSayings[] = {"Good morning, harbour!", "Who left my storage empty?",
                                "Walls first, towers second.", "Stage 12 is harder than it looks.",
                                "Anyone up for an alliance?"};

// Fills the bastion with troops of allies, up to half of its room.
void garrison(const Tables& tables, Json::Value& info, int64_t level) {
  // With room for 40 and 5 allied troops housed, 20 - 5 = 15 are added. A bastion already half
  // full, or a player without an alliance, gets none.
  const int64_t count = bastionRoom(tables, info) / 2 - housedAllies(tables, info);
  if (count > 0 && toInt(at(info, "alliance", "id")))
    addNumber(into(info, "alliance", "s", "c2")[std::to_string(level)], count);
}

// Offers troops. Nothing comes of it unless the player has called for some and has room.
void giveTroops(World& world, const Json::Value& player, Json::Value& mate) {
  Json::Value gift;
  gift["targetuser"] = player["id"];
  gift["bds"]["c1"]["3"] = 1;
  // Five requests of one troop each, so that a bastion with little room left can still take some
  // of them.
  for (int unit = 0; unit < 5; ++unit) actAs(world, mate, "alliance.donateBastion", gift);
}

// One round of the neighbours' doings. It holds references and pointers into the world's accounts,
// so it is made and used up within a single call.
class Turn {
 public:
  Turn(World& world, Json::Value& player, int64_t number)
      : world_(world), player_(player), info_(player["info"]), chance_(static_cast<uint64_t>(number)) {
    for (size_t i = 1; i <= std::size(kNeighbours); ++i) {
      const std::string pid = neighbourPid(i);
      // Addresses are compared so that someone who logs in as a neighbour is not among his own
      // neighbours.
      if (at(world.data, "accounts", pid).isObject() && &world.account(pid) != &player)
        neighbours_.push_back(&world.account(pid));
    }
    // The order decides who speaks, which ally or stranger memberOf() finds, and which of several
    // equal rivals attacks.
    std::shuffle(neighbours_.begin(), neighbours_.end(), chance_);
  }

  void take() {
    if (neighbours_.empty()) return;
    // settle() comes first because it works out the storage limits from which refill() takes its
    // half.
    for (Json::Value* neighbour : neighbours_) {
      settle(world_, (*neighbour)["info"]);
      refill(world_, (*neighbour)["info"]);
    }
    if (toInt(at(info_, "u", "protect")) <= world_.now()) raid(world_, rival(), player_, chance_());
    allianceOf(player_) ? actInAlliance() : answerApplication();
    const Json::Value& speaker = at(*neighbours_.front(), "info", "u");
    world_.said.push_back(
        {toInt(at(speaker, "id")), toText(at(speaker, "name")), kSayings[chance_() % std::size(kSayings)]});
    // The alliance is looked up again, since answerApplication() may have taken the player in a
    // moment ago.
    if (Json::Value* mate = allianceOf(player_) ? memberOf(allianceOf(player_)) : nullptr) {
      shareDefence(*mate);
      fightInInstance(world_, *mate);
    }
  }

 private:
  // The stranger who is nearest in strength.
  Json::Value& rival() const {
    // False sorts before true, so an ally attacks only when there is nobody else. Halving the
    // distance makes near levels equal: for a player at level 5, levels 4, 5 and 6 all give 0 and
    // level 8 gives 1. Needs at least one neighbour, which take() checks.
    return **std::ranges::min_element(neighbours_, {}, [this](const Json::Value* other) {
      const bool ally = allianceOf(player_) && allianceOf(*other) == allianceOf(player_);
      return std::pair(ally, std::abs(headquartersLevel(at(*other, "info")) - headquartersLevel(info_)) / 2);
    });
  }

  void shareDefence(Json::Value& mate) {
    Json::Value& attacker = rival();
    // The raid has to come before the message, which refers to the battle recorded last.
    raid(world_, attacker, mate, chance_());
    Json::Value battle;
    battle["battleId"] = world_.data["lastBattle"];
    battle["target"] = attacker["id"];
    battle["o"] = true;
    actAs(world_, mate, "alliance.shareBattleVideo", battle);
    world_.said.push_back({toInt(mate["id"]), toText(at(mate, "info", "u", "name")),
                           "Have a look at my last defence.", allianceOf(mate)});
  }

  Json::Value* memberOf(int64_t alliance) const {
    // With 0 as the alliance this finds a neighbour who belongs to none.
    const auto found =
        std::ranges::find(neighbours_, alliance, [](auto* other) { return allianceOf(*other); });
    return found == neighbours_.end() ? nullptr : *found;
  }

  // Whoever may decide takes the player in.
  void answerApplication() {
    Json::Value whom;
    whom["targetuser"] = player_["id"];
    for (Json::Value* other : neighbours_) {
      const Json::Value& alliance = at(world_.data, "alliances", std::to_string(allianceOf(*other)));
      if (hasApplied(player_, alliance)) actAs(world_, *other, "alliance.acceptJoinAlliance", whom);
    }
  }

  // Adds a tenth of what the bastion can store, until it is full. A war's prize may exceed that, and stays.
  void shareSpoils() {
    for (const Building& bastion : buildings(info_)) {
      if (bastion.category != "bastion") continue;
      const Json::Value& row = rowOf(world_.tables, bastion);
      for (const char* resource : kResources) {
        // With room for 1000, 950 held becomes min(1000, 1050) = 1000, while 1200 held stays 1200.
        const int64_t room = toInt(at(row, "storage", resource)), held = toInt(at(*bastion.record, resource));
        (*bastion.record)[resource] = std::max(held, std::min(room, held + room / 10));
      }
    }
  }

  void actInAlliance() {
    const std::string id = std::to_string(allianceOf(player_));
    if (!at(world_.data, "alliances", id).isObject()) return;
    Json::Value words;
    for (bool first = true; Json::Value * mate : neighbours_) {
      if (allianceOf(*mate) != allianceOf(player_) || bastionRoom(world_.tables, (*mate)["info"]) == 0)
        continue;
      // Only the first ally with a bastion calls for troops, and the player's garrison and spoils
      // grow once a turn, however many allies follow.
      if (std::exchange(first, false)) {
        words["msg"] = "Troops, please!";
        actAs(world_, *mate, "alliance.applyBastion", words);
        garrison(world_.tables, info_, 3);
        shareSpoils();
      }
      giveTroops(world_, player_, *mate);
    }
    // An applicant gives the player's alliance something to decide.
    if (Json::Value* stranger = memberOf(0)) {
      words["msg"] = "May I join you?";
      Call call(world_, *stranger, words);
      leaveApplication(call, world_.data["alliances"][id]);
    }
  }

  World& world_;
  Json::Value& player_;
  Json::Value& info_;
  std::mt19937_64 chance_;
  std::vector<Json::Value*> neighbours_;
};

}  // namespace

void refill(const World& world, Json::Value& info) {
  Json::Value& user = info["u"];
  const int64_t headquarters = headquartersLevel(info);
  // Stocks are raised to half of the limit but not lowered: with a limit of 2000, 300 becomes 1000
  // and 1500 stays.
  for (const char* resource : kResources)
    user[resource] = std::max(toInt(user[resource]), resourceLimit(user, resource) / 2);
  for (const std::string kind : {"c1", "c2"})
    info["s"]["soilders." + kind] = makeTroop(world.tables, kind, 5 * headquarters, 1 + headquarters / 2);
  for (const Building& building : buildings(info)) {
    // What lies in ruins cannot be destroyed: nobody would win against them.
    if (toInt(at(*building.record, "status")) == kRepair) endJob(world.tables, info, building, world.now());
    arm(world.tables, building);
  }
  // Levels 1, 4, 7 and 10 get no garrison here, so the bastions differ from one neighbour to the
  // next.
  if (headquarters % 3 != 1) garrison(world.tables, info, 1 + headquarters / 2);
}

void answerCall(World& world, const Json::Value& player) {
  // Goes backwards because the first ten entries of the table rise in level, so the strongest ally
  // among them is met first.
  for (size_t i = std::size(kNeighbours); i > 0; --i) {
    const int64_t alliance = allianceOf(at(world.data, "accounts", neighbourPid(i)));
    // Without the first test, a player with no alliance would match a neighbour with none, as both
    // have 0.
    if (alliance && alliance == allianceOf(player))
      return giveTroops(world, player, world.account(neighbourPid(i)));
  }
}

void letNeighboursAct(World& world, Json::Value& player) {
  // Counting from registration as well keeps a new player from being visited at his first log-in.
  const int64_t last = std::max(toInt(at(player, "lastTurn")), toInt(at(player, "info", "u", "regDate")));
  const bool due = world.turnSeconds > 0 && world.now() - last >= world.turnSeconds;
  // The request is used up even when a turn is due anyway, so it cannot cause a second one. With
  // turnSeconds at 0 only requested turns take place.
  if (!std::exchange(world.turnAsked, false) && !due) return;
  player["lastTurn"] = world.now();
  addNumber(world.data["turns"], 1);
  Turn(world, player, toInt(world.data["turns"])).take();
}

}  // namespace backend
