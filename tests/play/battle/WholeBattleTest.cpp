// Whole battles, their replays, and records that nobody should trust.
#include <gmock/gmock.h>

#include <map>

#include "Classes/Custom/Soldier/Soldiers.h"

#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Json.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "backend/Backend.h"
#include "engine/base/Random.h"
#include "engine/draw/Pictures.h"
#include "tests/play/battle/Battle.h"

namespace {

using testing::AllOf;
using testing::Ge;
using testing::Le;

struct Plan {
  // Becomes part of the test's name through PrintTo, so it must be unique among the plans and hold
  // just letters, digits and underscores.
  const char* name;
  const char* enemy;
  support::Army army, allies{}, defenders{};
  // Lowest percentage of destruction that the attack has to reach; a plan that leaves it out
  // accepts 0.
  int leastPercent = 0;
  std::vector<const char*> takePart{};  // must appear in the uploads, beside the army
};
void PrintTo(const Plan& plan, std::ostream* out) { *out << plan.name; }

// Every kind of troop, hero, summon and strike; the largest base has every kind of tower and mine.
const Plan kPlans[] = {
    {.name = "Infantry",
     .enemy = "neighbour3",
     .army = {{"c1", 14}, {"c2", 12}, {"c3", 6}, {"c5", 4}},
     .allies = {{"c1", 4}},
     .defenders = {{"c2", 4}},
     .leastPercent = 25},
    {.name = "Tanks",
     .enemy = "neighbour6",
     .army = {{"c4", 6}, {"c7", 4}, {"c10", 3}, {"c8", 2}, {"h1", 1}, {"m2", 1}, {"m4", 1}},
     .defenders = {{"c1", 3}, {"c5", 2}, {"c6", 2}},
     .leastPercent = 75},
    {.name = "Aircraft",
     .enemy = "neighbour5",
     .army = {{"c6", 8}, {"c9", 4}, {"c101", 8}, {"c106", 2}, {"m3", 1}, {"m5", 1}},
     .defenders = {{"c101", 2}},
     .leastPercent = 100},
    {.name = "Summoners",
     .enemy = "neighbour8",
     .army = {{"c102", 4}, {"c103", 4}, {"c104", 4}, {"c105", 3}, {"h2", 1}, {"m1", 2}},
     .allies = {{"c7", 2}, {"c10", 1}},
     .defenders = {{"c104", 1}, {"c105", 1}, {"c8", 1}},
     .leastPercent = 25},
    {.name = "Golden",
     .enemy = "neighbour10",
     .army = {{"h6", 2},
              {"h7", 2},
              {"h8", 2},
              {"h9", 2},
              {"h10", 4},
              {"h101", 2},
              {"h102", 4},
              {"h103", 2},
              {"h104", 2},
              {"h105", 2},
              {"h106", 3},
              {"h1", 1},
              {"h2", 1},
              {"m1", 1},
              {"m5", 2}},
     .defenders = {{"c4", 2}},
     .leastPercent = 25},
    {.name = "Overwhelming",
     .enemy = "neighbour10",
     .army = {{"c1", 30},
              {"c4", 20},
              {"c6", 16},
              {"c10", 12},
              {"c101", 16},
              {"c104", 6},
              {"c105", 3},
              {"c106", 6}},
     .leastPercent = 75,
     .takePart = {".d104.1", ".d105.1", ".d106.1", ".h1.0", ".h2.0", "tower.t1", "tower.t2", "tower.t3",
                  "tower.t4", "tower.t5", "tower.t6", "tower.t7", "tower.t8", "landmine.l1", "landmine.l2",
                  "landmine.l3", "landmine.l4", "landmine.l5"}},
    {.name = "Hopeless", .enemy = "neighbour10", .army = {{"c1", 3}}},
};

// Adds two things to a battle: a watch for units that stand about, called again and again during
// the fight, and two independent sums of the loot, one from what the defender holds and one from
// what was uploaded.
class WholeBattle : public Battle, public testing::WithParamInterface<Plan> {
 protected:
  // A unit is busy when it moves or when it has something to shoot at.
  void expectNobodyIdles() {
    constexpr int kPatience = 6;  // seconds: the last of many waits long for his turn to search
    // Once the battle is decided, standing still is no fault.
    if (BattleLogic::running()->isFinishBattle()) return;
    for (Soldier* unit : currentBody(false)->getinWorldSoldier()) {
      const DVBuilding* building = unit->getbuildingTarget();
      const Soldier* other = unit->getsoldiertarget();
      // A unit seen for the first time gets a default place and 0 seconds.
      auto& [place, seconds] = idle_[unit->getsoldierID()];
      // The exchange stores the new place and hands back the old one. It has to stay first in this
      // chain: behind another condition it would be skipped whenever that one held, and the stored
      // place would grow stale.
      const bool busy = std::exchange(place, unit->position()) != unit->position() || unit->kind().heals() ||
                        (building && !building->isDead()) || (other && !other->isDead());
      seconds = busy ? 0 : seconds + 1;
      // Compares for exactly 6 instead of "at least", so a unit that stays idle is reported once,
      // at the sixth count, and not again at 7 or 8. One call counts as one second.
      EXPECT_NE(seconds, kPatience) << unit->getname() << " " << unit->getsoldierID() << " idles at "
                                    << CommandUI::getBattlePassTime() << " ms";
    }
  }

  static Resources held() {
    Resources all;
    for (const Resource resource : kResources) all[resource] = stockOf(currentAccount(false), resource);
    // What lies uncollected in the producers can be looted too, so it is added to the stock. A
    // producer belongs to the resource whose key equals its name.
    for (const DVProducer* producer : currentBuildingSystem(false)->allOf<DVProducer>())
      for (const Resource resource : kResources)
        if (producer->getName() == keyOf(resource)) all[resource] += producer->producerResAmount();
    return all;
  }

  Resources uploadedLoot() {
    Resources all;
    // Loot is spread over several uploads and, within one, over three places: "res", "resa" and
    // the entries of "resp" that belong to a producer.
    for (const Json::Value& upload : sent("user.addBattle")) {
      all += Resources::from(upload["res"]) + Resources::from(upload["resa"]);
      for (const std::string& key : json::members(upload["resp"]))
        for (const Resource resource : kResources)
          if (key.starts_with(std::string("producer.") + keyOf(resource)))
            all[resource] += upload["resp"][key].asInt();
    }
    return all;
  }

 private:
  std::map<int, std::pair<Point, int>> idle_;
};

TEST_P(WholeBattle, EndsAndItsReplaysTellTheTruth) {
  const Plan& plan = GetParam();
  enemy = plan.enemy;
  army(plan.army, plan.allies);
  // The defenders must be in the enemy's account before attack() loads the base.
  editEnemy([&](Json::Value& account) { support::giveAllies(account, plan.defenders); });
  attack();
  // Taken before the first unit lands, as the upper limit for the loot checked below.
  const Resources before = held();
  commander->dropAll();
  const Outcome fought = fightToTheEnd([this] { expectNobodyIdles(); });
  EXPECT_TRUE(BattleLogic::running()->isAllSolidersIn());
  EXPECT_THAT(fought.percent, AllOf(Ge(plan.leastPercent), Le(100)));
  for (const Resource resource : kResources) EXPECT_LE(record().loot()[resource], before[resource]);
  EXPECT_EQ(uploadedLoot(), record().loot());
  EXPECT_EQ(lastSent("user.endBattle")["cupnum"], fought.stars);
  std::string uploads;
  for (const Json::Value& upload : sent("user.addBattle")) uploads += json::compact(upload);
  // A plain text search: a name such as ".d104.1" matches the end of a record key, behind the
  // soldier's number.
  for (const char* name : plan.takePart) EXPECT_NE(uploads.find(name), std::string::npos) << name;

  // Drops the uploads of the real fight, so that the last check can show that watching a replay
  // sends none.
  forgetSent();
  // The replay has to come out the same however much battle time passes per frame.
  for (const float speed : {1.0f, 1.5f, 2.0f}) {
    watchReplay(speed);
    const Outcome seen = fightToTheEnd();
    EXPECT_EQ(seen.destroyed, fought.destroyed) << speed;
    EXPECT_EQ(seen.percent, fought.percent) << speed;
    EXPECT_EQ(seen.stars, fought.stars) << speed;
  }
  EXPECT_TRUE(sent("user.addBattle").empty() && sent("user.endBattle").empty());
}

// The parameter's printed form is the suffix of the test's name, which is why PrintTo writes the
// plan's name alone.
INSTANTIATE_TEST_SUITE_P(Plans, WholeBattle, testing::ValuesIn(kPlans), testing::PrintToStringParamName());

using BattleRecords = Battle;

TEST_F(BattleRecords, TheSameSeedGivesTheSameRecord) {
  given.event = "a225", given.phase = "off";  // chests are dealt only once
  enemy = "neighbour6";
  army({{"c1", 6}, {"c4", 3}, {"c6", 2}, {"c104", 1}, {"h2", 1}, {"m1", 1}});
  const Json::Value attacker = account();
  Json::Value defender;
  // Nothing is edited here; the callback is used to copy the enemy's account.
  editEnemy([&](Json::Value& account) { defender = account; });
  const auto recordOf = [&](int seed) {
    // Both accounts go back to the saved state before each run, since a battle uses up troops and
    // takes loot, and the next one would start differently.
    editAccount([&](Json::Value& account) { account = attacker; });
    editEnemy([&](Json::Value& account) { account = defender; });
    // Seeded inside attack(), not before it, so the runs share the sequence from that point on.
    attack([&] { Random::seed(seed); });
    forgetSent();
    commander->dropAll();
    fight(14);
    commander->end();
    return json::compact(lastSent("user.addBattle")["replay"]);
  };
  const std::string first = recordOf(1);
  // 6 + 3 + 2 + 1 + 1 = 13 soldiers; the strike m1 is not among them, as strikes are recorded
  // under "m". Summoned units may raise the number.
  EXPECT_GE(json::parse(first)["s"].size(), 13u);
  // Another seed must give another record, otherwise the equality below would hold for battles
  // without chance. Running seed 1 again after seed 2 also shows that nothing carries over between
  // runs.
  EXPECT_NE(recordOf(2), first);
  EXPECT_EQ(recordOf(1), first);
}

TEST_F(BattleRecords, AReplayEndsAlikeWhoeverWatches) {
  enemy = "neighbour6";
  army({{"c1", 10}, {"c4", 6}, {"c6", 2}});
  editEnemy([](Json::Value& account) { support::giveAllies(account, {{"c1", 3}}); });
  attack();
  commander->dropAll();
  fight(45);
  commander->end();
  // Copied out now, because the commander is let go in the loop below.
  const Outcome fought = commander->outcome();
  for (const int level : {20, 1, 0}) {  // 0: a viewer who has riflemen alone
    SCOPED_TRACE(level);
    commander = nullptr;
    goHome();
    editAccount([&](Json::Value& d) {
      // For levels 20 and 1 the viewer's kinds all get that level. For 0, "soilders.c1" stays,
      // with level 0, and the other kinds are removed. The key is spelled this way in the account
      // data.
      for (const std::string& kind : json::members(d["s"]))
        level || kind == "soilders.c1" ? void(d["s"][kind]["level"] = level)
                                       : void(d["s"].removeMember(kind));
    });
    watchReplay();
    size_t most = 0;
    const Outcome seen =
        fightToTheEnd([&] { most = std::max(most, currentBody(false)->getinWorldSoldier().size()); });
    // The army has 10 + 6 + 2 = 18 units; seeing more than 15 at once rules out a replay that
    // matches merely because units were left out.
    EXPECT_GT(most, 15u);
    EXPECT_EQ(seen.destroyed, fought.destroyed);
    EXPECT_EQ(seen.percent, fought.percent);
    EXPECT_EQ(seen.stars, fought.stars);
  }
}

TEST_F(BattleRecords, AHostileOneEndsItsReplayInGoodOrder) {
  enemy = "neighbour3";
  army({{"c1", 2}});
  attack();
  commander->dropAll();
  fight(2);
  commander->end();
  // Loads the replay's base, so that the next line can ask for the real id of its headquarters.
  watchReplay();
  const std::string hq = std::to_string(building("basement", "basement")->getBid());

  std::vector<Json::Value> records;
  // The texts grow from wrong types at the top, through wrong types inside the fields, to
  // well-shaped entries with bad keys, missing values and wrong order, and last to numbers at and
  // beyond the limits of int and float.
  for (const char* text :
       {"null", "[1, 2]", R"({"time": -5, "dp": 900})",
        R"({"b": 1, "s": "x", "a": [], "m": [3], "time": "2000", "dp": {}})",
        R"({"time": 3000, "b": {"HQ": [[4], [], 7, ["x", "y"], [4, 900], [3, -5], [4, 100], [9, 1]], "x": 1},
               "s": {"1": [], "2.c1": [[6, 0, 900, 900]], "3.../../etc.1": [[6, 0, 900, 900]], "4.m1.1": [[6, 0, 9, 9]],
                     "5.f1.1": [[6, 0, 9, 9]], "6.allenceSoldierbuild.1": [[6, 0, 9, 9]], "7.c2.1": 5,
                     "8.c3.1": [[4, 1], [6, 0, 900, 900]], "9.c1.1": [[6, 900, 900, 900], [7], {}, [4, 10]]},
               "m": {"": 1, "m": [[]], "m9.1": [[1]], "c1.1": [[1]], "../.1": [[1]], "m1.1": [[]], "m2.2": [["a", {}]],
                     "m5.3": [[900, 1280, 1024, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 5]]},
               "a": {"t": 900, "et": 10}})",
        R"({"time": 3000, "a": {"t": 0, "x": 1e30, "y": -1e30, "et": 2147483647},
               "s": {"2147483647.c1.1": [[6, -2147483648, 2147483647, -2147483648], [7, 2147483647, 2147483647]],
                     "-2147483648.c7.1": [[6, 0, -99999999, 99999999], [7, 5, 5], [7, 900, 900]],
                     "0.c9.1": [[6, 0, 2147483647, 2147483647]], "3.h2.0": [[6, 0, -2147483648, -2147483648]],
                     "4.c6.0": [[6, 0, 1e99, 0], [1, 1e99, 5], [2, 1, 1e99, 1]]},
               "m": {"m1.1": [[-9, 1e30, 1e30, 1e30, -1e30, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, -1e30]],
                     "m4.2": [[0, -1e30, 1e30]]}})"}) {
    std::string filled = text;
    // Puts a real building id in place of the marker, so that those entries address a building
    // that exists instead of being dropped for an unknown one.
    if (const size_t place = filled.find("HQ"); place != std::string::npos) filled.replace(place, 2, hq);
    bool parsed = false;
    records.push_back(json::parse(filled, parsed));
    // The text itself must be valid JSON, so what is tested is the handling of the content and not
    // a parse error.
    ASSERT_TRUE(parsed) << text;
  }
  // A reference into the vector: adding another record while it is in use could leave it dangling.
  Json::Value& flood = records.emplace_back(json::parse(R"({"time": 1000})"));
  for (int i = 0; i < 10'000; ++i) {
    flood["b"][hq].append(json::parse("[4, 0]"));
    // The first entry brings soldier 1 in, the other 9,999 are searches. The next line also
    // creates "1.c2.1" for i = 1, a second soldier with the same number.
    flood["s"]["1.c1.1"].append(json::parse(i ? "[7, 900, 900]" : "[6, 0, 900, 900]"));
    flood["s"][std::to_string(i) + ".c2.1"].append(json::parse("[6, 0, 700, 900]"));
    flood["m"]["m1." + std::to_string(i)].append(json::parse("[0, 1280, 1024, 1280, 1024]"));
  }

  for (const Json::Value& hostile : records) {
    watchRecord(hostile);
    // Confirms that the record arrived unaltered, so the checks below do speak about the hostile
    // one.
    ASSERT_EQ(BattleReplayMgr::getLastReplayJsonData()["d"]["replay"], hostile);
    EXPECT_THAT(fightToTheEnd().percent, AllOf(Ge(0), Le(100)));
    // In milliseconds. The longest record claims 3000, and entries far beyond that must not
    // stretch the replay.
    EXPECT_LT(CommandUI::getBattlePassTime(), 6000);
  }
  // An absurd length is held within limits: the end must lie between 180,000 ms, three minutes,
  // and 900,000 ms, a quarter of an hour.
  watchRecord(json::parse(R"({"time": 2147483647})"));
  EXPECT_THAT(CommandUI::getReplayEndTime(), AllOf(Ge(180'000), Le(15 * 60 * 1000)));
}

TEST_F(Battle, ABattleAtItsHeight) {
  army({{"c1", 24},
        {"c2", 16},
        {"c4", 12},
        {"c6", 8},
        {"c7", 6},
        {"c8", 3},
        {"c9", 4},
        {"c10", 6},
        {"c105", 2},
        {"c106", 2},
        {"h1", 1},
        {"h2", 1},
        {"m1", 1},
        {"m2", 1},
        {"m3", 1},
        {"m4", 1},
        {"m5", 1}},
       {{"c4", 4}});
  attack();
  // The counts repeat those given to army(), so no wave asks for more than there is. With 84 units
  // at 0.1 seconds each, the landing takes 8.4 seconds.
  const std::pair<const char*, int> kWaves[] = {{"c10", 6}, {"c4", 12},  {"h1", 1},   {"c1", 24},
                                                {"c2", 16}, {"c7", 6},   {"c105", 2}, {"c6", 8},
                                                {"c9", 4},  {"c106", 2}, {"c8", 3}};
  for (const auto& [kind, count] : kWaves)
    for (int i = 0; i < count; ++i, fight(0.1)) drop(kind, Random::between(-12, 12), -22);
  drop("allenceSoldierbuild", 6, -22);
  drop("h2", -8, -22);
  drop("m2", -5, -17);
  drop("m3", 6, -16);
  drop("m4", 0, -12);
  drop("m5", -6, -8);
  // The pictures are taken 2.9 seconds after the last of the strikes m2 to m5 and 1.4 after m1;
  // changing these waits changes which of them are still to be seen.
  fight(1.5);
  drop("m1", 5, -6);
  fight(1.4);
  CommandUI::shareInstance()->setVisible(false);
  // The first pair is spelled out because the list's type is deduced from it. Below a zoom of 1
  // the view centres on y = -4, otherwise on -14, nearer to where the units landed.
  for (const auto& [name, zoom] : {std::pair{"far", 0.45f}, {"near", 1.0f}, {"nearest", 1.6f}}) {
    lookAt(support::mapPoint(0, zoom < 1 ? -4 : -14), zoom);
    shot(std::string("battle/") + name);
  }
  EXPECT_GT(record().destroyedLife, 0);
}

}  // namespace

using Aftermath = Battle;

TEST_F(Aftermath, TheRuinsOfAnAlliancesStageCountFromTheStartAndDoNotShoot) {
  army({{"c4", 12}});
  Json::Value left;  // what the attacks before this one have left
  support::giveBase(left, {{"basement", "basement", 1, -2, -2}, {"tower", "t1", 5, 6, 0}});
  // Marks the tower as already lost in the base data: no life, and a state that takes the look
  // from the life.
  for (Json::Value& tower : left["b"]["tower"]["t1"]["_ab"]) {
    tower["life"] = 0;
    tower["status"] = kStateLookByLife;
  }
  // The lambda holds its own copy of the base and swaps just the buildings in the stage's reply;
  // the rest of the answer stays as the server gave it.
  server().editReplies([left](const std::string& action, Json::Value& reply) {
    if (action == "fun.initFubenInfo") reply["d"]["b"] = left["b"];
  });
  attack([] { DvGM::shared()->setIsAllianceFuBen(true); });
  const DVBuilding* ruin = building("tower", "t1");
  ASSERT_TRUE(ruin);
  EXPECT_TRUE(ruin->currentLook().ends_with("-destroyed"));
  // The ruin's place carries no building id on the path map, so it is not an obstacle to walkers.
  EXPECT_EQ(Pathing::getBidFromXY(ruin->getUnitPosition()), -1);
  const int before = record().destroyedLife;
  EXPECT_GT(before, 0);
  // Holds a reference, so the tank can still be asked for its life below even if it had fallen and
  // left the field.
  const RefPtr<Soldier> tank = drop("c4", 11, 0);
  fight(4);
  EXPECT_EQ(tank->getlife(), tank->getlifeBase());
  commander->dropAll();
  EXPECT_EQ(fightToTheEnd().percent, 100);
  // With a total of 1000 and 300 gone at the start, the attack may claim 700, although the
  // percentage still reaches 100.
  EXPECT_EQ(record().damageDealt, record().totalLife - before) << "the ruin is not this attack's work";
}

TEST_F(Aftermath, ThePicturesOfAFightDoNotComeHome) {
  army({{"c2", 3}});
  enemyBase({{"basement", "basement", 9, -2, -2}, {"tower", "t1", 5, 6, 0}, {"tower", "t2", 5, 6, 4}});
  attack();
  drop("c2", 12, 0);
  fight(5);
  // Weak pointers watch the textures without keeping them alive; a strong one would itself be the
  // reason for a texture staying loaded.
  std::map<std::string, WeakPtr<Texture>> used;
  for (const char* frame :
       {"c2_stand1_1_1.png", "c2_1_1_1.png", "soldier_die1_1_1.png", "t1_1_1_1.png", "t2_1_2_1.png"}) {
    const Frame* found = Pictures::shared().frame(frame);
    // Each picture has to be loaded during the fight, or the empty pointer at the end would prove
    // nothing.
    ASSERT_TRUE(found) << frame;
    used[frame] = found->texture.get();
  }
  commander->end();
  // The commander is released before going home, and the textures are checked after both steps,
  // when nothing of the battle should hold them.
  commander = nullptr;
  goHome();
  for (const auto& [frame, texture] : used) EXPECT_FALSE(texture) << frame;
}
