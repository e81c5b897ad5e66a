// The alliance war ("a245"). The record holds "round"; "signed": who did, and when; "enemy"; "sides": the
// members' numbers, the own first; "attacks" in their order; "troops" and "gifts" by base; and what has been
// paid.
#pragma once

#include <algorithm>

#include "backend/Calendar.h"
#include "backend/actions/Actions.h"

namespace backend {

// The war of the caller's alliance; `settle` it before anything else is asked of it. Without an alliance it
// is one that nobody signed up for.
class War {
 public:
  explicit War(Call& call);
  void settle();  // carries it on to now: signs up, draws the enemy, lets neighbours attack, pays the prize

  Json::Value details() const;
  Json::Value report() const;
  Json::Value signUp();
  Json::Value takeByeReward();
  Json::Value contribute();
  const Json::Value& troopsAt(int64_t id) const { return at(state_, "troops", std::to_string(id)); }
  void book(int64_t target);
  void endAttack();  // pays what it earns beside the loot; called again, it does nothing
  static Json::Value lootOf(const Json::Value& info);

 private:
  static constexpr int64_t kAttacksEach = 2, kMostGifts = 5, kRoomForTroops = 30, kAllStars = 3,
                           kEnemyGuards = 4;
  enum Side { kOwn, kEnemy };
  enum Result { kWon = 1, kTie, kLost };
  struct Score {
    int64_t stars = 0, attacks = 0, won = 0, seconds = 0, byStars[kAllStars + 1] = {};
    double destroyed = 0;  // of all the other side's bases
  };

  bool isSigned() const { return at(state_, "signed").isObject(); }
  bool hasBye() const { return isSigned() && state_.isMember("enemy") && members(kOwn).empty(); }
  const Json::Value& members(Side side) const { return at(state_, "sides", std::to_string(side)); }
  bool isOn(Side side, int64_t id) const {
    return std::ranges::any_of(members(side), [=](const Json::Value& member) { return toInt(member) == id; });
  }
  int64_t self() const { return toInt(call_.account["id"]); }
  const Json::Value& infoOf(const Json::Value& id) const {
    const Json::Value* account = call_.world.accountById(toInt(id));
    return at(account ? *account : Json::Value::nullSingleton(), "info");
  }
  const Json::Value& nameOf(const Json::Value& id) const { return at(infoOf(id), "u", "name"); }
  Json::Value factsOf(Side side) const {
    return allianceFacts(call_.world, side == kOwn ? call_.alliance() : toInt(at(state_, "enemy")));
  }
  std::vector<const Json::Value*> attacks(const char* role, int64_t id) const;  // "by" or "on"
  const Json::Value& bestOn(int64_t id, const Json::Value* before = nullptr) const;
  Json::Value starsOf(const Json::Value& attack) const;
  int64_t housed(int64_t id) const;
  Score score(Side side) const;
  Result result() const;

  static Json::Value prizeFor(Result result);

  void begin();
  void sign(const Json::Value& member, int64_t time);
  void draw();
  void letNeighboursAttack(int64_t until);
  void finish();

  Json::Value base(const Json::Value& id) const;
  Json::Value team(Side side) const;
  Json::Value recommended() const;
  Json::Value memberRow(const Json::Value& id) const;
  Json::Value events() const;

  Call& call_;
  Season season_;
  Json::Value none_;
  Json::Value& state_;
};

}  // namespace backend
