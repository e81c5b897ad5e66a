// Whose commanders, boosts, levels and equipment count in a fight: those of the base for which one stands.
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/HeroModel.h"
#include "backend/Backend.h"
#include "backend/Base.h"
#include "tests/play/battle/Skirmish.h"

namespace {

// Both accounts are copied before a test, and measure() goes back to these copies, so that one
// case does not carry its changes into the next.
class Sides : public Skirmish {
 protected:
  // What one unit or building of a kind does in the fight.
  struct Strength {
    // The ally is a c4 donated to the attacker, the defender a c4 in the enemy's bastion. Being of
    // one kind, they show which side's values were used.
    int ally, defender, mine, tower;
  };

  void SetUp() override {
    own_ = account();
    editEnemy([this](Json::Value& d) { enemy_ = d; });
  }

  // Edits are applied to fresh copies and must be complete before field(), which starts the
  // attack. An empty Edit leaves its side as it was. The strengths are read from the units and
  // buildings directly, so no shot has to be fired.
  Strength measure(const Edit& own = {}, const Edit& enemy = {}) {
    editAccount([&](Json::Value& d) {
      d = own_;
      if (own) own(d);
    });
    army({{"c1", 1}}, {{"c4", 1}});
    editEnemy([&](Json::Value& d) {
      d = enemy_;
      if (enemy) enemy(d);
    });
    field({{"bastion", "b1", 3, 0, 0}, {"landmine", "l1", 3, 8, 0}, {"tower", "t1", 3, -8, 0}}, {{"c4", 1}});
    const auto damage = [](const char* category, const char* name) {
      return static_cast<BattleBaseAttackBuilding*>(building(category, name)->getbattleBase())->getdamage();
    };
    return {.ally = currentBody(true)->getallenceSoldiers().at(0)->getattackDamage(),
            .defender = defender()->getattackDamage(),
            .mine = damage("landmine", "l1"),
            .tower = damage("tower", "t1")};
  }
  static Soldier* defender() { return Soldiers::getAllUnDieSoldiersByOwner(false).at(0); }

  // Every position of the command centre is taken.
  void appoint(Json::Value& d) const {
    // The heroes are copied along with their posts, so the ids also exist when d is the enemy's
    // account.
    d["hero"] = own_["hero"];
    int position = 0;
    for (const char* roster : {"h1", "h2"})
      for (const std::string& id : json::members(own_["hero"]["d"][roster]["data"])) {
        // Positions count from 1 and run on across both rosters: with two h1 and one h2, posts 1
        // and 2 are of type h1 and post 3 is of type h2.
        Json::Value& post = d["hero"]["deploy"][std::to_string(++position)] = Json::objectValue;
        post["hid"] = id;
        post["type"] = roster;
      }
  }
  static Edit boosted(const char* boost) {
    // The value is the time at which the boost ends, far enough ahead to outlast the measuring.
    return [boost](Json::Value& d) { d["u"]["buff"][boost] = now() + 9999; };
  }

 private:
  Json::Value own_, enemy_;
};

TEST_F(Sides, EachHasItsOwnCommandersAndBoostsAndTheAlliesTheirLevel) {
  const Strength plain = measure();
  const Edit commanders = [this](Json::Value& d) { appoint(d); };
  // The level of c4 is raised in the account only. A donated unit brings its own level, so no
  // strength may change.
  const Edit veterans = [](Json::Value& d) { d["s"]["soilders.c4"]["level"] = 10; };
  const struct {
    const char* name;
    Edit own{}, enemy{};
    // Names are joined in the order ally, defender, mine, tower, each with a leading space, and
    // the expected text has to follow that order. An empty one means that nobody gains.
    const char* stronger = "";  // who is so for it
  } kCases[] = {
      {.name = "own commanders", .own = commanders, .stronger = " ally"},
      {.name = "his commanders", .enemy = commanders, .stronger = " defender tower"},
      {.name = "own troops' boost", .own = boosted("soilderBuff"), .stronger = " ally"},
      {.name = "his troops' boost", .enemy = boosted("soilderBuff")},
      {.name = "own defence boost", .own = boosted("towerBuff")},
      {.name = "his defence boost", .enemy = boosted("towerBuff"), .stronger = " defender mine tower"},
      {.name = "own veterans", .own = veterans},
      {.name = "his veterans", .enemy = veterans},
  };
  for (const auto& each : kCases) {
    const Strength found = measure(each.own, each.enemy);
    std::string stronger;
    for (const auto& [name, value] : {std::pair{" ally", &Strength::ally},
                                      {" defender", &Strength::defender},
                                      {" mine", &Strength::mine},
                                      {" tower", &Strength::tower}}) {
      // Nobody may become weaker either, which the joined names alone would not show.
      EXPECT_GE(found.*value, plain.*value) << each.name << name;
      if (found.*value > plain.*value) stronger += name;
    }
    EXPECT_EQ(stronger, each.stronger) << each.name;
  }
}

TEST_F(Sides, APrizeOfTheOwnAllianceDoesNotStrengthenTheEnemysCommanders) {
  const Edit commanders = [this](Json::Value& d) { appoint(d); };
  const Strength before = measure(commanders, commanders);
  // Set only after the first measurement, so that "before" is free of the prize. The end time is
  // the largest signed 32-bit number, so it does not run out during the test.
  server().editReplies([](const std::string& action, Json::Value& reply) {
    if (action == "init.getUserinfo")
      reply["d"]["alliance"]["fubenbuff"] = json::parse(R"({"pert": 0.5, "et": 2147483647, "rank": 1})");
  });
  const Strength after = measure(commanders, commanders);
  EXPECT_GT(after.ally, before.ally);
  // The enemy has commanders as well, so a prize credited to the wrong side would show here and in
  // the tower.
  EXPECT_EQ(after.defender, before.defender);
  EXPECT_EQ(after.tower, before.tower);
}

TEST_F(Sides, WalkersOfADonatedCarrierHaveItsLevel) {
  // The enemy's own c104 are at level 10, while the donated carrier's walkers must be at 3, so the
  // two sources cannot be confused.
  editEnemy([](Json::Value& d) { d["s"]["soilders.c104"]["level"] = 10; });
  field({{"bastion", "b1", 3, 0, 0}}, {{"c104", 1}});
  // Far more than its life, so the carrier breaks and its three walkers are the only defenders
  // left.
  hurt(defender(), 1e9f);
  const Soldiers::Found walkers = Soldiers::getAllUnDieSoldiersByOwner(false);
  ASSERT_EQ(walkers.size(), 3u);
  for (const Soldier* walker : walkers) EXPECT_EQ(walker->getlevel(), 3);
}

TEST_F(Sides, ArmourIsWornInTheFight) {
  army({{"c4", 1}});
  editAccount([](Json::Value& d) {
    for (const std::string& id : json::members(d["a"]["equipment"]))
      if (d["a"]["equipment"][id]["name"] == "tdf11") d["s"]["soilders.c4"]["attr"]["df"]["equipment"] = id;
  });
  field({});
  const SoldierModel* model = currentSoldierConfig(true)->getSoldierModelWithName("c4");
  // Without this the comparison below would also hold for a unit that wears nothing.
  ASSERT_GT(model->getAddDefense(), 0);
  // The unit is dropped and not placed with put(), which would set its defence to 0.
  EXPECT_EQ(drop("c4", 20, 0)->getbattleBase()->getdefense(), model->getRealDefense());
}

// A boost stretches the life of a battle. At home he lacks the same share, and heals in the same time.
TEST_F(Sides, ABoostedHeroComesHomeAsHurtAsHeLeftTheField) {
  editAccount(boosted("heroBuff"));
  field({});
  Soldier* hero = drop("h1", 20, 0);
  fight(3);
  hurt(hero, static_cast<float>(hero->getlife()) / 2);
  // Read at the last moment before the end, as this is the life to be compared at home.
  const int life = hero->getlife();
  commander->end();
  logIn();
  HeroModel* home = currentSoldierConfig(true)->getBuildingHeroModel("h1");
  // The margin is a fiftieth of the full life, 20 of 1000, for what healing and rounding change on
  // the way.
  EXPECT_NEAR(home->getLife(), life, home->getL() / 50.0);
  EXPECT_FALSE(home->checkBloodIsFull());
  const int left = home->getRepairLeftTime();
  // Ten short of the time left he is still hurt, and 12 more take him 2 past it. With 300 left,
  // the checks fall at 290 and 302.
  skip(left - 10);
  EXPECT_FALSE(home->checkBloodIsFull());
  skip(12);
  EXPECT_TRUE(home->checkBloodIsFull());
  expectNothingLost();
}

}  // namespace
