// Whatever the server says of a building, the base around it stands.
#include "Classes/core/DvConfig.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

class Records : public BuildingPlay {
 protected:
  // Hands the record to the game directly: the stand-in server would put some records right.
  static DVBuilding* load(const std::string& category, const std::string& name, const std::string& bid,
                          const Json::Value& record) {
    return village()->bindWithData(record, category, name, bid);
  }
};

}  // namespace

// A record that cannot be matched to a building must leave nothing behind: no object, no node on
// the map, no change in the count for its kind.
TEST_F(Records, WhatNamesNoBuildingIsSkippedWhole) {
  logInToVillage();
  const size_t nodes = map()->children().size();
  // The rows cover kinds and names that do not exist, names that lead out of a folder, empty
  // names, a negative number, the largest 32-bit integer and a number that the village's own tower
  // already has.
  const struct {
    const char *category, *name, *bid;
  } rows[] = {{"castle", "c1", "20"},   {"tower", "t99", "21"},        {"tower", "../tower_t1", "22"},
              {"../tower", "t1", "23"}, {"house", "h1_npc", "24"},     {"", "", "25"},
              {"tower", "t1", "-4"},    {"tower", "t1", "2147483647"}, {"tower", "t1", "3"}};
  for (const auto& row : rows)
    EXPECT_EQ(load(row.category, row.name, row.bid, record(kFree)), nullptr) << row.name << " " << row.bid;
  EXPECT_EQ(load("tower", "t1", "26", "a tower"), nullptr);
  EXPECT_EQ(map()->children().size(), nodes);
  EXPECT_EQ(village()->getBuildingInfoWithCatogoryName("tower.t1")->getC(), 1);

  offer("tower", "t1");
  press(kOk);
  // The highest usable number among the skipped records is 26, so the next is 27. Counting on from
  // 2147483647 would overflow.
  EXPECT_EQ(lastSent("user.startBuild")["bid"], 27) << "the server still has the skipped ones";
}

// A known kind is loaded whatever its members hold. It must come out with a level that has an
// entry in the configuration and with a look to draw.
TEST_F(Records, AnyMemberOfAnyKindMayBeMissingOrAbsurd) {
  logInToVillage();
  const Json::Value values =
      json::parse(R"([null, "x", [], [2, 1e30], {"air": {}}, 0, 2, 3, 999, -2147483648, 1e30])");
  const char* const members[] = {"life", "x",  "level", "start", "st", "status", "lastStatus", "lt",
                                 "pq",   "pt", "uw",    "d",     "d2", "m",      "r",          "ra"};
  int bid = 100;
  for (const std::string& category : json::members(DvConfig::shared()->getBuildingConfig())) {
    const std::string name = json::members(DvConfig::shared()->getBuildingConfig()[category]).front();
    for (const Json::Value& value : values) {
      // The first record is sound except for its repair and times, which leads the odd values into
      // the repair code. In the second, all the listed members are odd at once.
      Json::Value odd = record(kFree), allOdd;
      for (const char* member : members) allOdd[member] = value;
      odd["status"] = kStateRepair;
      odd["start"] = odd["st"] = odd["lastStatus"] = value;
      for (const Json::Value& record : {odd, allOdd}) {
        // A fresh number for each record, since one that is taken would be refused.
        const DVBuilding* loaded = load(category, name, std::to_string(++bid), record);
        ASSERT_TRUE(loaded) << category << " " << json::compact(record);
        EXPECT_FALSE(loaded->levelEntry(loaded->getLevel()).isNull());
        EXPECT_FALSE(loaded->currentLook().empty());
      }
    }
  }
  // Three seconds give repairs with an end in the past the chance to finish. Those still running
  // must have an end that lies ahead.
  skip(3);
  for (const DVBuilding* building : village()->getAllBuildings())
    if (building->getStatus() == kStateRepair) {
      EXPECT_GT(building->getSt(), now()) << "a repair that is over ends";
    }
}

// The three towers lie on the headquarters, outside the grid and nowhere at all. Each needs a cell
// of its own, and the headquarters must not give way.
TEST_F(Records, MisplacedBuildingsFindFreeGroundAndStayThere) {
  logInToVillage([](Json::Value& d) {
    Json::Value& towers = d["b"]["tower"]["t2"]["_ab"];
    towers["10"] = record({27, 27});  // on the headquarters
    towers["11"] = record({60, -9});
    towers["12"] = record({});
    towers["12"].removeMember("x");
    towers["12"].removeMember("y");
  });
  for (DVBuilding* building : village()->getAllBuildings())
    EXPECT_EQ(Pathing::getBidFromXY(building->getUnitPosition()), building->getBid()) << building->kindKey();
  EXPECT_EQ(building(kHeadquarters)->getUnitPosition(), (Point{27, 27}));
  wait(0.3);
  // The new place has reached the server, not just the map.
  EXPECT_EQ(account()["b"]["tower"]["t2"]["_ab"]["11"]["x"].asInt(), building(11)->position().x);
  // Forgetting the earlier requests makes the last check count new moves alone: a building whose
  // place has been saved is not moved a second time.
  forgetSent();
  expectNothingLost();
  EXPECT_TRUE(sent("fun.autoMoveBuild").empty());
}

TEST_F(Records, CountsWithoutMeasureDoNotHoldTheGameUp) {
  logInToVillage([](Json::Value& d) {
    // That is 2900 walls on a single cell, while the grid has 44 times 44, or 1936. The surplus
    // has to be dropped instead of searching for ground without end.
    for (int bid = 100; bid < 3000; ++bid) d["b"]["wall"]["w1"]["_ab"][std::to_string(bid)] = record(kFree);
  });
  EXPECT_LE(village()->getAllBuildings().size(), 44u * 44);

  Json::Value troops;
  // 89 levels of a million each ask for 89 million soldiers, of whom 1000 are made.
  for (int level = 1; level < 90; ++level) troops["c1"][std::to_string(level)] = 1'000'000;
  BaseBody* own = currentBody(true);
  own->setAllienceSoldier(troops);
  own->initallenceSoldier();
  EXPECT_EQ(own->getallenceSoldiers().size(), 1000u);
}

TEST_F(Records, NamesShowOverBuildingsButNotOverWalls) {
  logInToVillage();
  upgrade(kTower);
  showAllBuildingNames(true);
  EXPECT_EQ(textOf(building(kStorage)), tr("storage.s1"));
  EXPECT_EQ(textOf(building(kWall)), "");
  shot("buildings/names");
  showAllBuildingNames(false);
  EXPECT_EQ(textOf(building(kStorage)), "");
}
