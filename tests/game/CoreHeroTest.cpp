// Heroes: their values, life and repair, their levels as commanders, and their rosters.
#include <gmock/gmock.h>

#include <functional>

#include "engine/scene/Scheduler.h"
#include "engine/system/Notifications.h"
#include "tests/game/CoreStage.h"

namespace {

// "a" is a plain fighter, "b" of a higher grade; the break-through table has one element more than levels.
constexpr const char* kTables = R"({
  "hero": {"maxHeroNum": {"h1": 3, "h2": 3},
    "data": {"h1": {"a": {"p": 1, "d": [50, 5], "l": [100, 10], "s": [7, 1], "pl": [2, 1],
                          "atrAtk": [10.5, 2], "atrCri": [1, 0.5], "realtion": [1, 1, 1, 1]},
                    "b": {"p": 2, "l": [100, 0], "pl": [1, 0]}},
             "h2": {"a": {"p": 1, "l": [100, 10]}}},
    "init": {"h1": {"id": 5, "c": "a", "s": "k1"}},
    "baseState": {"h1": {"attackRange": 20, "healedFix": 0.5}},
    "levelup": {"h1": {"3": {"resource": {"rc": 73}, "soul": 6, "t": 77}}},
    "commandLv": {"maxlv": 5, "xp": [0, 10, 30, 60, 100]},
    "breakCost": {"breakLv": 2, "1": [4, 10]}, "breakEffect": {"1": [3, 6, 9]},
    "stateUp": {"addLimit": 10, "addEffect": 2}},
  "heroSkill": {"k1": {"target": "c1", "add": {"1": 0.25}}},
  "heroBuff": {"b1": {"ddm": 0.5, "dlife": 0.5, "dss": 0.5}}})";

// Sets up an own base with a hall of "h1" and an army, so a test can take heroes two ways: fill()
// puts them into the army's roster, while hero() makes a single model outside it. The numbers
// expected below follow from kTables.
class HeroTest : public CoreStage {
 protected:
  // The tables have to go to the base class here, since its SetUp writes them out before the game
  // first asks for one.
  HeroTest() : CoreStage(kTables) {}

  // The order matters: the stage and its clock come first, then the current base, then the hall
  // and army that belong to it. The last step gives the army an empty roster, so that
  // getNearHeroes() has something to return.
  void SetUp() override {
    CoreStage::SetUp();
    base = ownBase();
    hall = base->build<DVHeroHall>("herohall.h1");
    // Caps hero levels at 3, which getMaxDamage() shows: 50 + 2 * 5 = 60 for "a".
    DvGM::shared()->setHeroMaxLevel(3);
    army = base->setArmy(json::parse(R"({"soilders.c1": {}})"));
    fill("{}");
  }

  // Fills the roster of near heroes; `at` tells who stands at the hall.
  void fill(const char* heroes, const char* at = R"({"id": 1, "st": 1})") {
    Json::Value part;
    part["d"]["h1"]["data"] = json::parse(heroes);
    part["d"]["h1"]["at"] = json::parse(at);
    army->setHeroInfo(part);
  }
  // The key is fixed to "1" and the kind to "h1", so two models made here differ only by their
  // record.
  static HeroModel* hero(const char* record) { return HeroModel::create(json::parse(record), "1", "h1"); }
  // Writes a space after each key, the last one too, so expected texts end in a space and "10 "
  // cannot be taken for two keys.
  std::string order() const {
    std::string ids;
    for (const auto& model : army->getNearHeroes()->getMyHeroesSort()) ids += model->getKey() + " ";
    return ids;
  }
  // Lets time pass in steps of one second. The server's clock moves before the frame runs, so a
  // timer that fires in that frame already reads the new second; one long step would give the
  // repairs a single tick instead of many.
  static void seconds(int count) {
    for (; count > 0; --count) {
      NetAPI::shareInstance()->setTimeStamp(NetAPI::shareInstance()->getTimeStamp() + 1);
      frame(1);
    }
  }

  // Keeps the base alive for the whole test. The two plain pointers below are owned by it: the
  // hall by its buildings, the army by its soldierConfig_. Another call of setArmy() would leave
  // `army` pointing at the old one.
  RefPtr<OwnBase> base;
  DVHeroHall* hall = nullptr;
  SoldierConfig* army = nullptr;
};

// A value is its first number plus the second for each level above the first: "d" [50, 5] gives 50
// at level 1 and 55 at level 2.
TEST_F(HeroTest, ValuesGrowFromTheSecondLevelOn) {
  HeroModel* model = hero(R"({"c": "a", "l": 1, "life": {"v": 100}})");
  EXPECT_EQ(model->getD(), 50);
  EXPECT_EQ(model->getL(), 100);
  EXPECT_EQ(model->getPl(), 2);
  EXPECT_TRUE(model->checkBloodIsFull());
  EXPECT_EQ(model->getMaxDamage(), 60);
  // Costs are looked up under the level to be reached. Level 1 asks for "2", which is missing and
  // counts as 0; level 2 asks for "3" and finds 6 souls and 77 seconds.
  EXPECT_EQ(model->getLevelUpNeedTime(), 0) << "the table lacks the second level";
  model->setLevel(2);
  EXPECT_EQ(model->getD(), 55);
  // A hero who was full stays full when his level rises: the life of 100 has become the new
  // maximum of 110.
  EXPECT_EQ(model->getLife(), 110);
  EXPECT_EQ(model->getPl(), 3);
  EXPECT_EQ(model->getLevelUpNeedSoul(), 6);
  // Begun 70 seconds ago, with 77 needed, so 7 are left.
  model->setUpgradeSt(kNow - 70);
  EXPECT_EQ(model->getUpgradeLeftTime(), 7);
  // The life is nearly used up first to show that a finished upgrade heals completely: level 3 has
  // 100 + 2 * 10 = 120.
  model->setLife(1);
  model->upgradeHeroLevel();
  EXPECT_EQ(model->getLife(), 120);
  model->calculateAllValue();
  EXPECT_EQ(model->getLife(), 120);
  // At level 3 the table has no "4", so no cost is left, and the upgrade that has ended leaves no
  // time running. One sum checks all three for zero.
  EXPECT_EQ(model->getLevelUpNeedRes() + model->getLevelUpNeedSoul() + model->getUpgradeLeftTime(), 0);
}

// Without a row in the tables there is no maximum to heal towards, so the hero must count as full;
// otherwise his repair could not come to an end.
TEST_F(HeroTest, ATypeThatTheTablesLackIsWhole) {
  HeroModel* model = hero(R"({"c": "?", "l": 4, "life": {"v": 3}})");
  EXPECT_TRUE(model->checkBloodIsFull());
  EXPECT_EQ(model->getRepairNeddTime(), 0);
  EXPECT_EQ(model->getRepairLeftTime(), 0);
}

// The record comes from "init": id 5, type "a" and skill "k1". The skill's target and its 0.25 are
// then found through "heroSkill".
TEST_F(HeroTest, TheFirstHeroOfAHallFights) {
  HeroModel* model = HeroModel::createNew("h1");
  EXPECT_EQ(model->getKey(), "5");
  EXPECT_EQ(model->getStatus(), kHeroStAttack);
  EXPECT_EQ(model->getSkillTarget(), "c1");
  EXPECT_EQ(model->getSkillPointS(), 0.25f);
  EXPECT_EQ(model->getLife(), 100);
  // A new hero begins at commander level 1 with no experience: 10 points lead to the second level,
  // and the first break-through costs 4.
  EXPECT_EQ(model->getLevelTotalXp(), 10);
  EXPECT_EQ(model->getLevelTotalBreak(), 4);
}

// The buff adds half to damage, speed and life while its end lies ahead on the server's clock: 50
// becomes 75, 7 becomes 10.5 and 100 becomes 150.
TEST_F(HeroTest, BuffsAndRounding) {
  Json::Value ends;
  ends["heroBuff"] = kNow + 10;
  base->setBuffs(ends);
  HeroModel* model = hero(R"({"c": "a", "l": 1, "life": {"v": 100}})");
  EXPECT_EQ(model->getD(), 75);
  EXPECT_EQ(model->getS(), 11) << "10.5, rounded up";
  EXPECT_EQ(model->getL(), 150);
  // setLife() takes the life without the buff and getLife() gives it with the buff: 75 * 1.5 =
  // 112.5, cut to 112. The repair time follows from the 25 points missing without the buff, not
  // from the 38 missing with it.
  model->setLife(75);
  EXPECT_EQ(model->getLife(), 112);
  EXPECT_EQ(model->getRepairLeftTime(), 13) << "as long as without the buff";
  model->calculateAllValue();
  EXPECT_EQ(model->getLife(), 112) << "what has healed stays healed";
}

// Both heroes carry skill "k1", which works on troop "c1", with 0.1 for hero 1 and 0.3 for hero 2,
// who also holds commander slot 1. The different numbers tell whose skill has reached the troop.
TEST_F(HeroTest, OnlyTheHallsHeroIsLed) {
  fill(R"({"1": {"c": "a", "l": 1, "skill": {"c": {"sid": "k1", "add": {"d": 0.1}}}},
           "2": {"c": "a", "l": 1, "command": {"lv": 1}, "skill": {"c": {"sid": "k1", "add": {"d": 0.3}}}}})");
  Json::Value deployment;
  deployment["1"]["hid"] = 2;
  deployment["1"]["type"] = "h1";
  army->setCommanderConfig(deployment);
  // Fetched once before the loop, because resetCommanderSoldierEffect() changes the troop's model
  // in place.
  const SoldierModel* troop = army->getSoldierModelWithName("c1");
  const struct {
    int first, second;
    // The general's skill wins over the guard's and is not added to it, or the first row would
    // give 0.4. With no general the guard's counts, and with both on standby none does.
    float effect;
  } cases[] = {{kHeroStAttack, kHeroStGeneral, 0.3f},
               {kHeroStAttack, kHeroStStandby, 0.1f},
               {kHeroStStandby, kHeroStGeneral, 0.3f},
               {kHeroStStandby, kHeroStStandby, 0}};
  for (const auto& row : cases) {
    army->getHeroModel("1")->setStatus(static_cast<kHeroStType>(row.first));
    army->getHeroModel("2")->setStatus(static_cast<kHeroStType>(row.second));
    // A changed status does not reach the troops by itself; the effects have to be worked out
    // again before they are read.
    army->resetCommanderSoldierEffect();
    EXPECT_EQ(troop->getHeroEffectD(), row.effect) << row.first << row.second;
  }
}

// Experience is kept as a total, and "xp" lists the totals at which the levels begin. 5 + 60 = 65
// lies between 60 and 100: level 4, with 5 of 40 points gained, and attack 10.5 + 3 * 2 = 16.5.
TEST_F(HeroTest, ExperienceCrossesSeveralLevels) {
  HeroModel* model = hero(R"({"c": "a", "l": 1, "command": {"lv": 1, "xp": 5}})");
  EXPECT_EQ(model->getLevelXp(), 5);
  EXPECT_EQ(model->getLevelTotalXp(), 10);
  EXPECT_EQ(model->getMaxXp(), 100);
  EXPECT_EQ(model->getAtrAtk(), 10.5f);
  model->addCommanderXp(60);
  EXPECT_EQ(model->getCommanderLevel(), 4);
  EXPECT_EQ(model->getLevelXp(), 5);
  EXPECT_EQ(model->getLevelTotalXp(), 40);
  EXPECT_EQ(model->getAtrAtk(), 16.5f);

  // While another base is shown, the level still rises but the attack is not worked out again;
  // level 5 would give 18.5.
  DvGM::shared()->setCurIsPlayer(false);
  model->addCommanderXp(1000);
  EXPECT_EQ(model->getCommanderLevel(), 5);
  // At the highest level nothing is left to fill, so both numbers are 0 although the total has run
  // far past 100.
  EXPECT_EQ(model->getLevelXp(), 0);
  EXPECT_EQ(model->getLevelTotalXp(), 0);
  EXPECT_EQ(model->getAtrAtk(), 16.5f) << "waits until the own base is shown again";
  model->addCommanderXp(7);
  // The total goes on counting past the cap: 65 + 1000 + 7.
  EXPECT_EQ(model->getXp(), 1072);
  EXPECT_EQ(model->getLevelXp(), 7);
}

// "bt" is the break-through level and "bhn" the count spent. The bonus of level n is the n-th
// number of "breakEffect", so level 0 has none yet; at "breakLv" 2 there is neither a next bonus
// nor a span.
TEST_F(HeroTest, BreakThrough) {
  const struct {
    const char* command;
    int inLevel, span, add, next;
  } loaded[] = {
      {.command = R"({"bt": 0, "bhn": 3})", .inLevel = 3, .span = 4, .add = 0, .next = 3},
      {.command = R"({"bt": 1, "bhn": 5})", .inLevel = 5, .span = 10, .add = 3, .next = 6},
      {.command = R"({"bt": 2, "bhn": 12})", .inLevel = 12, .span = 0, .add = 6, .next = 0},
  };
  for (const auto& row : loaded) {
    // The text put together here is a temporary that lives until the end of the statement, which
    // is enough, as hero() parses it before returning.
    const HeroModel* model = hero((std::string(R"({"c": "a", "command": )") + row.command + "}").c_str());
    EXPECT_EQ(model->getLevelBreak(), row.inLevel) << row.command;
    EXPECT_EQ(model->getLevelTotalBreak(), row.span) << row.command;
    EXPECT_EQ(model->getBreakAddValue(), row.add) << row.command;
    EXPECT_EQ(model->getNextBreakAddValue(), row.next) << row.command;
  }
  HeroModel* model = hero(R"({"c": "a", "command": {"lv": 1}})");
  // The greatest bonus is the last number of the table, 9, although level 2 itself gives 6.
  EXPECT_EQ(model->getMaxBreakAddValue(), 9);
  // First value 10.5, four commander levels of 2, ten state-ups of 2 and the greatest
  // break-through bonus; the half is cut off, giving 47.
  EXPECT_EQ(model->getMaxAtrAtk(), 10 + 4 * 2 + 20 + 9);
  // Counts added in play are measured from the threshold passed, unlike those of a loaded record:
  // 5 passes 4, so 1 of 10 - 4 = 6 is done. Five more make 10 and reach level 2 exactly, with
  // nothing over.
  model->addCommanderBreakCount(5);
  EXPECT_EQ(model->getBreakLevel(), 1);
  EXPECT_EQ(model->getLevelBreak(), 1);
  EXPECT_EQ(model->getLevelTotalBreak(), 6);
  model->addCommanderBreakCount(5);
  EXPECT_EQ(model->getBreakLevel(), 2);
  EXPECT_EQ(model->getLevelBreak(), 0);
  model->setAtrAtkUpTimes(3);
  // First value, the bonus of break-through level 2, and three state-ups of 2 each.
  EXPECT_EQ(model->getAtrAtk(), 10.5f + 6 + 6);
  EXPECT_EQ(model->getStateUpAddValue(1), 6);
  EXPECT_EQ(model->getStateUpAddValue(0) + model->getStateUpAddValue(5), 0);
}

// The answers are codes: 0 lets the hero lead, and other numbers name what stands in the way. The
// rows build on one another, as no change is undone, so their order must stay.
TEST_F(HeroTest, WhoMayLeadAndWhoMayBreakThrough) {
  fill(R"({"1": {"c": "a", "l": 1, "life": {"v": 100}}, "2": {"c": "b", "l": 1, "life": {"v": 100}}})");
  // Slots 2 and 3 hold a number and an empty list instead of an object; setCommanderConfig() has
  // to take both as slots without a hero.
  army->setCommanderConfig(json::parse(R"({"1": {"hid": 2, "type": "h1", "c": "a"}, "2": 0, "3": []})"));
  HeroModel* model = army->getHeroModel("1");
  const struct {
    // A default that does nothing lets a row leave the state as the rows before it made it.
    std::function<void()> change = [] {};
    int position, battle, breaks;
  } cases[] = {
      {.position = 2, .battle = 5, .breaks = 1},
      {.position = 1, .battle = 0, .breaks = 1},
      {.change = [&] { model->setStatus(kHeroStSleep); }, .position = 2, .battle = 6, .breaks = 0},
      {.position = 1, .battle = 0, .breaks = 0},
      {.change = [&] { model->setStatus(kHeroStGeneral); }, .position = 1, .battle = 7, .breaks = 1},
      {.change = [&] { model->setStatus(kHeroStSleep), model->setLife(5); },
       .position = 1,
       .battle = 3,
       .breaks = 4},
      {.change = [&] { model->setRepairTime(1); }, .position = 1, .battle = 2, .breaks = 3},
      {.change = [&] { model->setUpgradeSt(1); }, .position = 1, .battle = 1, .breaks = 2},
  };
  // In the last row the hero is hurt, under repair and being upgraded at once. The upgrade is
  // reported before the repair, and the repair before the missing life.
  for (size_t i = 0; i < std::size(cases); ++i) {
    cases[i].change();
    EXPECT_EQ(model->isCanGoBattle(cases[i].position), cases[i].battle) << i;
    EXPECT_EQ(model->isCanBreak(), cases[i].breaks) << i;
  }
}

// The sorted list leaves out the guard, hero 1. Higher levels come first, then higher grades, then
// smaller ids taken as numbers: as texts, "10" would come before "9".
TEST_F(HeroTest, RosterKnowsItsOrderAndItsGuard) {
  fill(R"({"1": {"c": "a", "l": 1, "life": {"v": 100}}, "10": {"c": "a", "l": 1}, "9": {"c": "a", "l": 1},
           "3": {"c": "b", "l": 1}, "4": {"c": "a", "l": 2}})");
  EXPECT_EQ(order(), "4 3 9 10 ");
  EXPECT_EQ(army->getAttackHeroModel("h1"), army->getHeroModel("1"));
  EXPECT_EQ(army->getAttackHeroModel("h3"), nullptr);
  // Heroes 1, 9 and 10 share type "a" with hero 4, the guard included. Hero 3 is the single "b",
  // so he has nobody to break through with.
  EXPECT_EQ(army->getBreakHeroes(army->getHeroModel("4")).size(), 3u);
  EXPECT_FALSE(army->isCanBreakHeroes(army->getHeroModel("3")));
  army->deleteHero(army->getHeroModel("3"));
  EXPECT_EQ(order(), "4 9 10 ");
  fill(R"({"1": {"c": "a", "l": 1, "life": {"v": 100}}})", R"({"id": 1, "st": 0})");
  EXPECT_EQ(army->getHeroModel("1")->getStatus(), kHeroStStandby);
  EXPECT_EQ(army->getAttackHeroModel("h1"), nullptr);
}

// Type "b" has 100 life at any level and heals one point a second here, so missing points equal
// seconds. A repair that ends posts its notification and starts the next one without another call.
TEST_F(HeroTest, OneHeroIsRepairedAfterTheOther) {
  int complete = 0;
  Notifications::shared().listen("HeroRepairComplete", [&](const std::string&) { ++complete; });
  fill(R"({"1": {"c": "b", "l": 1, "life": {"v": 98}}, "2": {"c": "b", "l": 3, "life": {"v": 97}}})");
  DVHeroesInfo* heroes = army->getNearHeroes();
  EXPECT_EQ(heroes->getRepairingModel(), nullptr);
  heroes->checkRepairingStatus();
  EXPECT_EQ(heroes->getRepairingModel()->getKey(), "1") << "the guard first, whatever his level";
  seconds(1);
  EXPECT_EQ(army->getHeroModel("1")->getLife(), 99);
  seconds(1);
  EXPECT_EQ(army->getHeroModel("1")->getLifeNoAdd(), 100);
  EXPECT_EQ(complete, 1);
  EXPECT_EQ(heroes->getRepairingModel()->getKey(), "2");

  // Stops the ticks while the clock runs on, so hero 2 gains nothing in these five seconds.
  Notifications::shared().post("stopHeroRepairTimer");
  seconds(5);
  EXPECT_EQ(army->getHeroModel("2")->getLife(), 97);
  army->getHeroModel("2")->setRepairTime(0);
  // "t" is ten seconds before kNow, and by the end of the next second the test has used 1 + 1 + 5
  // + 1 = 8: 18 seconds at one point each.
  fill(R"({"2": {"c": "b", "l": 3, "life": {"v": 50, "t": 1699999990}}})");
  seconds(1);
  EXPECT_EQ(army->getHeroModel("2")->getLife(), 50 + 18) << "goes on from the server's second";
}

TEST_F(HeroTest, ABuffThatBeginsOrEndsDoesNotChangeTheTimeOfAHealing) {
  // The buff is already over, ends half-way through the healing, or outlasts it. Its end is
  // counted from the present clock because the earlier rounds have moved that on.
  for (const int lasts : {0, 20, 1000}) {
    Json::Value ends;
    ends["heroBuff"] = NetAPI::shareInstance()->getTimeStamp() + lasts;
    base->setBuffs(ends);
    fill(R"({"1": {"c": "b", "l": 1, "life": {"v": 60}}})");
    HeroModel* model = army->getHeroModel("1");
    army->getNearHeroes()->checkRepairingStatus();
    // 40 points are missing, so the hero must still be hurt after 39 seconds and full after 40.
    // The time left may be off by one second of rounding.
    seconds(39);
    EXPECT_FALSE(model->checkBloodIsFull()) << lasts;
    EXPECT_LE(model->getRepairLeftTime(), 2) << lasts;
    seconds(1);
    EXPECT_TRUE(model->checkBloodIsFull()) << lasts;
    EXPECT_EQ(army->getNearHeroes()->getRepairingModel(), nullptr) << lasts;
  }
}

// One hero at a time may be under repair. With two running, the guard keeps his but starts again
// at the present second, and the start of the other is cleared.
TEST_F(HeroTest, TwoRepairsInOneReply) {
  fill(
      R"({"1": {"c": "b", "l": 1, "life": {"v": 9, "t": 5}}, "2": {"c": "b", "l": 1, "life": {"v": 9, "t": 6}}})");
  EXPECT_EQ(army->getNearHeroes()->getRepairingModel(), army->getHeroModel("1"));
  EXPECT_EQ(army->getHeroModel("1")->getRepairTime(), kNow);
  EXPECT_EQ(army->getHeroModel("2")->getRepairTime(), 0);
}

// The repair claims to have begun a hundred million seconds from now. Taken as it is, the time
// passed would be negative and life would be lost; instead two seconds bring one point.
TEST_F(HeroTest, AClockSetBackTakesNoLife) {
  fill(R"({"1": {"c": "b", "l": 1, "life": {"v": 60, "t": 1800000000}}})");
  seconds(2);
  EXPECT_EQ(army->getHeroModel("1")->getLife(), 61);
}

}  // namespace
