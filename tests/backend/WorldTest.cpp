// The world with the game's real tables: bases, the calendar, battles and the neighbours' turn.
#include <cmath>

#include "backend/Upkeep.h"
#include "tests/backend/RealWorld.h"

using namespace backend;

TEST_F(RealWorld, theRichHaveEveryKindWithinTheirLimitsAndMayUpgradeAll) {
  start("rich");
  expectAllStandFree(info);
  // The limits are those of the player's own headquarters level. At least two thirds of a limit
  // must stand, rounded down but not below one: a limit of 4 asks for 2, a limit of 1 for 1.
  const Json::Value& limits = at(tables.building("basement", "basement", headquartersLevel(info)), "unlock");
  for (const std::string& key : keysOf(limits)) {
    const auto built = std::ranges::count(buildings(info), key, &Building::key);
    EXPECT_LE(built, toInt(limits[key])) << key;
    EXPECT_GE(built, std::max<int64_t>(1, toInt(limits[key]) * 2 / 3)) << key;
  }
  EXPECT_LE(user("population"), user("maxPopulation"));
  EXPECT_EQ(toInt(at(info, "fun", "buildSwitch", "basement", "basement")), 10);
  EXPECT_EQ(toInt(at(info, "fun", "buildSwitch", "ahouse", "ahouse")), 10);
  for (int64_t id = 10001; id < client->id; ++id) {
    Json::Value base = visit(id);
    expectAllStandFree(base);
  }
}

TEST_F(RealWorld, stagesGrowHarderAndHoldTheirPrize) {
  start("new");
  server->withAccount("ada", [this](Json::Value& account) {
    for (int n = 1; n <= 50; ++n) account["ch"][std::to_string(n)] = openStage(tables, n);
  });
  int64_t lastLife = 0, lastFire = 0;
  for (int n = 1; n <= 50; ++n) {
    Json::Value base = stage(n);
    expectAllStandFree(base);
    int64_t life = 0, fire = 0;
    for (const Building& building : buildings(base)) {
      const Json::Value& row =
          tables.building(building.category, building.name, toInt((*building.record)["level"]));
      // Life is summed over real buildings and those of category defense, fire over the whole
      // base. Life must grow with each stage, while fire may stand still.
      if (building.isReal() || building.category == "defense") life += toInt(at(row, "_data", "life"));
      fire += toInt(at(row, "_data", "dm"));
    }
    EXPECT_GT(life, lastLife) << n;
    EXPECT_GE(fire, lastFire) << n;
    lastLife = life, lastFire = fire;
    EXPECT_EQ(toInt(at(base, "u", "ra")), toInt(openStage(tables, n)[0]["ra"])) << n;
  }
}

// The strength of the largest army of riflemen that such headquarters allow, as good as their training centre
// can make them. It grows with their number, and with the root of one man's damage a second times his life;
// the strength of a base is measured alike.
double fullArmy(const Tables& tables, int64_t headquarters) {
  // Climbs one level at a time while the next one's need for headquarters is met. A next level
  // that is missing, or that names no such need, ends the climb.
  const auto levelOf = [&](const char* category, const char* name) {
    int64_t level = 1;
    const auto need = [&] {
      return at(tables.building(category, name, level + 1), "_need", "basement.basement");
    };
    while (need().isArray() && toInt(need()[0]) <= headquarters) ++level;
    return level;
  };
  const Json::Value& levels = at(tables.config, "soilders", "c1");
  const int64_t taught = levelOf("techcenter", "tc1");
  int64_t level = 1;
  while (toInt(at(levels, std::to_string(level + 1), "tcLevel")) <= taught &&
         level < static_cast<int64_t>(levels.size()))
    ++level;
  double power = 1;  // a rifleman shoots once a second
  for (const char* value : {"d", "l"}) {
    const Json::Value& row = at(tables.config, "soilderP", "soilders.c1", value, "1");
    double sum = toReal(row["base"][0]);
    for (int64_t step = 1; step < level; ++step) sum += toReal(at(row, "addValue", std::to_string(step)));
    power *= sum;
  }
  const Json::Value& houses = at(tables.building("basement", "basement", headquarters), "unlock", "house.h1");
  const Json::Value& beds = at(tables.building("house", "h1", levelOf("house", "h1")), "population");
  // The root makes damage and life together weigh as much as numbers: twice the damage and twice
  // the life give sqrt(4), which equals twice the men.
  return toReal(houses) * toReal(beds) * std::sqrt(power);
}

TEST_F(RealWorld, noStageIsMuchHarderThanThoseThatFollow) {
  start("new");
  double hardest = 0;
  for (int n = 2; n <= 50; ++n) {
    Json::Value base = stage(n);
    double damageASecond = 0, life = 0;
    for (const Building& building : buildings(base)) {
      const Json::Value& data =
          at(tables.building(building.category, building.name, toInt((*building.record)["level"])), "_data");
      if (building.isReal()) life += toReal(at(data, "life"));
      // ls is taken as milliseconds, hence the 1000: dm 30 with ls 1500 makes 20 a second. Only
      // towers add to the damage here.
      if (building.category == "tower")
        damageASecond += 1000 * toReal(at(data, "dm")) / toReal(at(data, "ls"));
    }
    const double hardness = std::sqrt(damageASecond * life) / fullArmy(tables, headquartersLevel(base));
    // A stage may be easier than the hardest before it, but by less than 15 percent. The ceiling
    // rises from 0.522 of a full army at stage 2 to 1.05 at stage 50.
    EXPECT_GT(hardness, 0.85 * hardest) << n;
    EXPECT_LT(hardness, 0.5 + 0.011 * n) << n;
    hardest = std::max(hardest, hardness);
  }
}

TEST_F(RealWorld, aStagePaysOnceEvenWhenItsEndIsLost) {
  start("new");
  const int64_t ra = user("ra"), credit = user("credit");
  // Copied now, because act() and logIn() replace info, and the won stage no longer shows its
  // stock.
  const Json::Value prize = info["ch"]["1"][0];
  const std::string all = R"({"level":1,"dPert":1.0,"bf":true,"cupnum":3,"resource":{"ra":"99999"}})";
  // The victory is in this request alone, and the log-in that follows takes the place of the lost
  // end. Sending it again, with the end this time, must pay nothing more, and the player gets the
  // stage's prize, not the 99999 that the request claims.
  act("user.attackWild", {}, all);
  logIn();
  EXPECT_EQ(info["ch"]["1"][1], 3);
  EXPECT_TRUE(info["ch"]["2"].isArray());
  EXPECT_EQ(toInt(at(stage(1), "u", "ra")), 0);
  act("user.attackWild", {}, all);
  act("user.addAttackRecord", {}, all);
  EXPECT_EQ(user("ra"), ra + toInt(prize["ra"]));
  EXPECT_EQ(user("credit"), credit + toInt(prize["c"]));
}

TEST_F(RealWorld, anEliteStageIsWonEvenWhenItsEndIsLost) {
  start("rich");
  const int64_t credit = user("credit");
  act("user.attackWild", {}, R"({"level":101,"dPert":1.0,"bf":true})");
  for (int i = 0; i < 2; ++i) logIn();
  EXPECT_EQ(user("credit"), credit + 200);
}

// Each battle ends with the next log-in, as when the game was closed.
TEST_F(RealWorld, aRaidPaysWhatFindsRoomAndTheBoostInNoRevenge) {
  start("rich");
  const int64_t full = user("maxRa");
  // A plain raid takes 600 + 400 and its log names 1200 with the boost, so 1200 are paid. Both
  // forms of revenge pay the bare 1000. In the last case there is room for 100, so 100 are paid
  // and no experience comes.
  const struct {
    const char *more, *named;  // the game names no boost in a revenge
    int64_t stock, paid, xp;
  } cases[] = {{"", "1200", 0, 1200, 5},
               {R"(,"fcId":5)", "1000", 0, 1000, 5},
               {R"(,"tcmpfc":true)", "1000", 0, 1000, 5},
               {"", "1200", full - 100, 100, 0}};
  int id = 0;
  for (const auto& [more, named, stock, paid, xp] : cases) {
    SCOPED_TRACE(++id);
    server->withAccount("ada", [stock = stock](Json::Value& d) { d["u"]["ra"] = stock; });
    logIn();
    const int64_t experience = user("xp"), points = user("warpoint");
    act("user.addBattle", {},
        R"({"target":10009,"res":{"ra":600},"rank":2,"log":{"res":{"ra":600}},"battleId":)" +
            std::to_string(id) + more + "}");
    // A revenge ends with 10 points and not 2 + 10, so a later rank replaces the earlier one; a
    // plain raid gets the 12 that its ranklost names.
    act("user.addBattle", {},
        R"({"target":10009,"res":{"ra":400},"rank":10,"log":{"res":{"ra":)" + std::string(named) +
            R"(},"params":{"ranklost":)" + (*more ? "10" : "12") + R"(}},"battleId":)" + std::to_string(id) +
            more + "}");
    logIn();
    EXPECT_EQ(user("ra"), stock + paid);
    EXPECT_EQ(user("xp"), experience + xp);
    EXPECT_EQ(user("warpoint"), points + (*more ? 10 : 12));
    EXPECT_EQ(at(act("user.getAttacklogs", {}), "dm", std::to_string(id), "l", "ra"), paid);
    // The defender's report shows the 1000 taken, whatever the boost or a lack of room changed on
    // the player's side.
    server->withWorld([&](const Json::Value& world) {
      EXPECT_EQ(at(world, "accounts", "neighbour9", "reports", "df", std::to_string(id), "l", "ra"), 1000);
    });
  }
}

TEST_F(RealWorld, aJobCanBeCancelledUntilItEndsByThePlayersClock) {
  start("rich");
  for (const int64_t late : {5, 15}) {  // only a clock that is some seconds behind is believed
    const int64_t level = of("producer.ra", "level");
    act("user.startUpgrade", the("producer.ra"));
    const int64_t paid = user("rb");
    // The server is 5 or 15 seconds past the job's end, while the client's clock says one second
    // before it. At 5 the cancel is accepted, with the level kept and rb given back; at 15 the
    // upgrade has happened and the level is one higher.
    now = of("producer.ra", "st") + late;
    client->clock = static_cast<int>(now - late - 1);
    act("user.stopUpgrade", the("producer.ra"));
    client->clock = 0;
    EXPECT_EQ(of("producer.ra", "level"), late < 10 ? level : level + 1);
    EXPECT_EQ(user("rb") > paid, late < 10);
  }
}

TEST_F(RealWorld, workRestsDuringAnUpgradeAndGoesOnFromItsEnd) {
  start("new");
  const int64_t since = of("producer.ra", "lt"), troops = toInt(at(info, "s", "soilders.c1", "_c"));
  act("user.addQueue", the("barracks.b1"), R"({"qn":{"0":{"_n":"soilders.c1","_c":1}}})");
  now += 4;
  for (const char* key : {"producer.ra", "barracks.b1"}) act("user.startUpgrade", the(key));
  // An upgrade turns lt from a time into minus the amount made so far, at 1500 an hour: 4 seconds
  // would give 6000 / 3600, cut to 1. In the same way pt keeps the 4 seconds already trained.
  EXPECT_EQ(of("producer.ra", "lt"), -(now - since) * 1500 / 3600);
  EXPECT_EQ(of("barracks.b1", "pt"), -4);

  const int64_t ready = of("producer.ra", "st"), held = -of("producer.ra", "lt");
  // With 4 seconds trained before the upgrade, 5 after it make 9 of the 10 that a unit needs; the
  // next second completes it.
  logIn(of("barracks.b1", "st") - now + 5);
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops);
  logIn(1);
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops + 1);
  const double rate = toReal(at(tables.building("producer", "ra", 2), "_data", "ps"));
  // lt is a time again, set so far before the upgrade's end that the new rate yields what was
  // held: at a rate of 0.5, an amount of 2 would put it 4 seconds back.
  EXPECT_NEAR(static_cast<double>(ready - of("producer.ra", "lt")) * rate, static_cast<double>(held), 1);
}

TEST_F(RealWorld, aQueueThatArrivedLateKeepsTheGamesTime) {
  start("new");
  const int64_t troops = toInt(at(info, "s", "soilders.c1", "_c"));
  act("user.addQueue", the("barracks.b1"),
      R"({"qn":{"0":{"_n":"soilders.c1","_c":1},"1":{"_n":"soilders.c1","_c":3}}})");
  // After 10 seconds there is still one new unit, because the second is due at 15. The lead of 5
  // seconds is given once to the queue, not to each unit.
  for (int heard = 0; heard < 2; ++heard) {  // the first is ready 5 s after the upload, the second 10 s later
    now += 5;
    act("c.updateStatus", {});
    EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops + 1);
  }
}

TEST_F(RealWorld, afterALogInNoUnitIsReadyEarly) {
  start("new");
  const int64_t troops = toInt(at(info, "s", "soilders.c1", "_c"));
  act("user.addQueue", the("barracks.b1"), R"({"qn":{"0":{"_n":"soilders.c1","_c":1}}})");
  // One second short of the full time. The lead that a late queue gets in the test above must not
  // carry over a log-in.
  logIn(secondsToMake(tables, info, "soilders.c1") - 1);
  act("c.updateStatus", {});
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops);
}

TEST_F(RealWorld, eventsGoRoundAndADiscountHoldsUntilTheNextLogIn) {
  start("rich");
  EXPECT_FALSE(server->startPhase("a245", "dancing"));
  ASSERT_TRUE(server->startPhase("a245", "signUp"));
  std::string phases;
  // The flag is read before the clock moves on by ten minutes: 1, 2, three times 3, 4, and the
  // seventh reading is back at 1, so a round takes an hour.
  for (int step = 0; step < 7; ++step, now += 600) phases += toText(act("active.getA245Details", {})["flag"]);
  EXPECT_EQ(phases, "1233341");

  server->startPhase("a225", "hunt");
  server->startPhase("a230", "on");
  logIn();
  EXPECT_EQ((toInt(at(info, "z", "a225", "et")) - now) / kDay, 2);
  EXPECT_EQ(at(info, "b", "box", "b1", "_ab").size(), 2u);
  now += 1800;
  const int64_t ra = user("ra");
  const Json::Value& row = tables.building("tower", "t1", of("tower.t1", "level") + 1);
  act("user.startUpgrade", the("tower.t1"));
  // A quarter off the price and half the time: 1000 ra would become 750, and 120 seconds 60. The
  // last log-in is half an hour old by now, and the discount still holds.
  EXPECT_EQ(ra - user("ra"), toInt(at(row, "resource", "ra")) * 3 / 4);
  EXPECT_EQ(of("tower.t1", "st") - now, toInt(row["time"]) / 2);
  logIn(600);
  EXPECT_FALSE(info["z"].isMember("a230"));
  // The event has come to the phase in which chests are opened.
  EXPECT_LT(toInt(at(info, "z", "a225", "et")) - now, kDay);
}

TEST_F(RealWorld, anAttackWearsTheDefenderDownAndItsRecordShowsTheBaseAsItWas) {
  start("rich");
  // The tower gets an upgrade with 100 seconds left, which the attack must interrupt; lastStatus
  // then keeps the status and the remaining time as [2,-100].
  server->withAccount("neighbour9", [this](Json::Value& account) {
    Json::Value& tower = *first(account, "tower.t1").record;
    tower["status"] = 2;
    tower["st"] = now + 100;
  });
  server->withAccount("ada", [this](Json::Value& account) { account["u"]["protect"] = now + kDay; });
  Json::Value before = visit(10009), upload;
  for (const char* key : {"tower.t1", "landmine.l1"}) {
    upload["build"][first(before, key).battleKey()]["life"] = "0";
    upload["build"][first(before, key).battleKey()]["lifeMax"] = "50";
  }
  upload["ammof"][first(before, "tower.t7").battleKey()]["num"] = "17";
  const int64_t orders = user("order");
  const std::string battle =
      R"({"target":10009,"battleId":7,"rank":-99999,"replay":{"time":1},"res":{"ra":500},
      "fbastion":{"c2":{"5":2}},"tomb":[{"x":1,"y":2},null]})";
  // The same battle arrives three times, yet costs one order. The losses in fbastion come to 4,
  // which is 2 for each addBattle and nothing more for the end.
  for (const char* action : {"user.addBattle", "user.addBattle", "user.endBattle"})
    act(action, upload, battle);
  EXPECT_EQ(user("order"), orders - 1);
  EXPECT_EQ(user("protect"), 0);
  EXPECT_EQ(user("warpoint"), 0);

  Json::Value after = visit(10009);
  EXPECT_EQ(compact((*first(after, "tower.t1").record)["lastStatus"]), "[2,-100]");
  EXPECT_EQ((*first(after, "landmine.l1").record)["m"], true);
  EXPECT_EQ((*first(after, "tower.t7").record)["d2"]["am"], 17);
  EXPECT_EQ(toInt(at(after, "alliance", "s", "c2", "5")), toInt(at(before, "alliance", "s", "c2", "5")) - 4);
  EXPECT_EQ(act("user.replayBattle", {}, R"({"battleId":7})")["u"]["ra"], before["u"]["ra"]);

  // The repair ends at st and the upgrade then goes on with its 100 seconds, so 99 later one is
  // left.
  now = toInt((*first(after, "tower.t1").record)["st"]) + 99;  // repaired; the upgrade has a second left
  after = visit(10009);
  EXPECT_EQ(toInt((*first(after, "tower.t1").record)["status"]), 2);
  EXPECT_EQ(toInt((*first(after, "tower.t1").record)["st"]), now + 1);
  logIn(kDay);
  EXPECT_EQ(user("order"), orders);
}

TEST_F(RealWorld, neighboursAttackWithARecordAndARevengeIsUsedUp) {
  start("rich", 600);
  // The turn is due at 600 seconds: at 599 nothing has happened, and one second more brings one
  // attack.
  logIn(599);
  EXPECT_FALSE(info.isMember("m"));
  const int64_t ra = user("ra");
  logIn(1);
  ASSERT_EQ(at(info, "m", "attackLog", "d").size(), 1u);
  EXPECT_LT(user("ra"), ra);
  EXPECT_FALSE(info["tomb"].empty());
  const std::string id = keysOf(at(info, "m", "attackLog", "d"))[0];
  const Json::Value entry = act("user.getAttacklogs", {})["df"][id];
  EXPECT_EQ(entry["fc"], 1);
  EXPECT_EQ(entry["replay"], true);

  Json::Value record = act("user.replayBattle", {}, R"({"battleId":)" + id + "}");
  EXPECT_EQ(record["replay"]["s"].size(), 8u);
  EXPECT_GE(record["replay"]["b"].size(), 3u);
  // A building has events in the record exactly when it now stands at status 3, and its second
  // event comes before the replay's end. Where there are no events, 0 is compared instead.
  for (const Building& building : buildings(info)) {
    const Json::Value& events = at(record, "replay", "b", building.bid);
    EXPECT_EQ(toInt((*building.record)["status"]) == 3, events.isArray()) << building.battleKey();
    EXPECT_LT(events.isArray() ? toInt(events[1][1]) : 0, toInt(record["replay"]["time"]));
  }
  EXPECT_FALSE(at(info, "alliance", "s", "c2").empty());  // a mate has donated
  std::set<int64_t> messages;
  const Json::Value board = act("alliance.getAllianceMsg", {});
  for (const Json::Value& message : board["info"]) messages.insert(toInt(message["c"]));
  // An application, a shared battle and a call for troops, after the alliance's past.
  EXPECT_EQ(messages, (std::set<int64_t>{1, 2, 3, 4, 5, 7, 9, 10, 11}));

  act("user.addBattle", {},
      R"({"battleId":5,"target":)" + toText(entry["target"]) + R"(,"fcId":)" + id + "}");
  EXPECT_EQ(act("user.getAttacklogs", {})["df"][id]["fc"], 0);
}

TEST_F(RealWorld, theNeighboursRebuildWhatThePlayerHasRazed) {
  start("rich");
  const std::string target = R"("battleId":5,"target":10007)";
  Json::Value base = act("user.initFriend", {}, R"({"fid":10007})");
  const std::string headquarters = first(base, "basement.basement").battleKey();
  act("user.addBattle", {},
      "{" + target + R"(,"build":{")" + headquarters + R"(":{"life":"0","lifeMax":"9"}}})");
  act("user.endBattle", {}, "{" + target + "}");
  // The first visit finds the headquarters under repair, the second finds it idle. The clock
  // stands still meanwhile, so it is the neighbours' turn that did it and not the passing of time.
  for (const int status : {kRepair, kIdle}) {
    base = act("user.initFriend", {}, R"({"fid":10007})");
    EXPECT_EQ(toInt((*first(base, "basement.basement").record)["status"]), status);
    server->askNeighboursTurn();
    logIn();
  }
}

TEST_F(RealWorld, aBeginnerIsLeftInPeaceAndObstaclesGrowAfterwards) {
  start("beginner");
  const size_t standing = buildings(info).size();
  server->askNeighboursTurn();
  logIn(kDay);
  EXPECT_FALSE(info.isMember("m"));
  EXPECT_EQ(buildings(info).size(), standing);
  // The turn asked for above brought no attack on a beginner. Once the tutorial is skipped, the
  // next log-in brings one without a second askNeighboursTurn().
  act("fun.jumpGuildStep", {});
  logIn();
  EXPECT_TRUE(info.isMember("m"));
  constexpr size_t kOfTheTutorial = 4, kGrown = 3, kChests = 2;
  EXPECT_EQ(buildings(info).size(), standing + kOfTheTutorial + kGrown + kChests);
}

TEST_F(RealWorld, eachTroubleRunsTheActionOrNot) {
  start("new");
  const std::pair<Trouble, bool> kCases[] = {{Trouble::Dropped, false},
                                             {Trouble::AnswerLost, true},
                                             {Trouble::Refused, false},
                                             {Trouble::Garbled, true}};
  Json::Value move = the("house.h1");
  for (const auto& [trouble, runs] : kCases) {
    // x moves one further in each round, also after a round that did not run, so a position left
    // by an earlier round cannot be mistaken for the new one. The request goes through send(),
    // since act() would expect a c of 1.
    addNumber(move["x"], 1);
    server->spoil("user.moveBuild", trouble);
    EXPECT_NE(at(client->send("user.moveBuild", move).json, "c"), 1);
    logIn();
    EXPECT_EQ(of("house.h1", "x") == toInt(move["x"]), runs);
  }
}

TEST_F(RealWorld, whatIsDoneRaisesItsTaskOrAchievement) {
  start("rich");
  const auto task = [this](const std::string& key) {
    return toInt(at(info, "dt", "d", std::to_string(key[0] - 'a' + 1), "info", key, "n"));
  };
  const struct {
    const char *task, *action, *building, *params = "{}";
  } kDeeds[] = {
      {"a2", "user.startUpgrade", "producer.ra"},
      {"b3", "user.buyOrder", "", R"({"name":"o1","useGold":true})"},
      {"c2", "user.trainSoilder", "techcenter.tc1", R"({"catogory":"soilders","name":"c1"})"},
      {"c3", "user.startUpgrade", "barracks.b1"},
      {"c4", "hero.recruitHero", "", R"({"type":"h1","tid":"3","payType":"gold"})"},
      {"c5", "hero.startUpgrade", "", R"({"type":"h1"})"},
      {"b1", "alliance.applyBastion", ""},
      {"d1", "user.startBuild", "", R"({"catogory":"landmine","name":"l1","bid":9000})"},
      {"d3", "user.startUpgrade", "tower.t1"},
      {"d4", "user.startUpgrade", "defense.d1"},
      {"e3", "user.addAttackRecord", "", R"({"level":1,"cupnum":3})"},
  };
  for (const auto& [key, action, building, params] : kDeeds) {
    // Each task is read right after its own deed, before a later row could raise it again.
    act(action, *building ? the(building) : Json::Value(), params);
    EXPECT_EQ(task(key), 1) << key;
  }
  // An order that is taken from the stock is no purchase.
  act("user.buyOrder", {}, R"({"name":"o1","useGold":false})");
  EXPECT_EQ(task("b3"), 1);
  const auto reached = [this](const char* key) { return toInt(at(info, "ach", "d", key, "v")); };
  EXPECT_EQ(reached("a7"), 0);
  act("user.buyItem", {}, R"({"catogory":"suite","name":"s1","payType":"gold","num":1})");
  EXPECT_EQ(reached("a7"), 1) << "the game shows it at once for any pack of gems";
  // Gives the account what the next three actions work on: aptitudes to replace, four d1 of level
  // 4 to merge, and a piece of equipment at level 5.
  server->withAccount("ada", [](Json::Value& d) {
    for (Json::Value& aptitude : d["s"]["soilders.c1"]["attr"]) aptitude["_p"] = 3;
    d["a"]["dia"] = d["a"]["equipment"] = Json::objectValue;
    d["a"]["dia"]["d1"]["4"] = 4;
    d["a"]["equipment"]["7"]["name"] = "sd12", d["a"]["equipment"]["7"]["level"] = 5;
  });
  act("user.setSoildersAttribute", {}, R"({"name":"c1","type":"replace"})");
  act("user.upgradeDiamond", {},
      R"({"firstType":"d1","secondType":"d1","thirdType":"d1","fourthType":"d1","level":4})");
  act("user.upgradeEquipment", {}, R"({"equipmentId":7,"keepEquipLevel":true})");
  act("fun.getFriends", {}, R"({"fids":["neighbour1","nobody","neighbour2"]})");
  // Neighbours have no achievements, unlike a player who is attacked.
  server->withAccount("neighbour3", [this](Json::Value& d) { d["ach"] = info["ach"]; });
  // Two attacks on one neighbour: the first loots 70 ra and 80 rb, which a3 and a4 count, and ends
  // at 0.6, the second ends at 0.1. Of the two, the defender's a16 counts one.
  act("user.addBattle", {}, R"({"target":10003,"battleId":1,"fcId":5,"res":{"ra":70,"rb":80}})");
  act("user.endBattle", {}, R"({"dPert":0.6})");
  act("user.addBattle", {}, R"({"target":10003,"battleId":2})");
  act("user.endBattle", {}, R"({"dPert":0.1})");
  server->withAccount("neighbour3",
                      [](Json::Value& d) { EXPECT_EQ(toInt(at(d, "ach", "d", "a16", "v")), 1); });
  for (const auto& [key, count] :
       {std::pair{"a3", 70}, {"a4", 80}, {"c1", 1}, {"d2", 1}, {"e1", 2}, {"e2", 1}})
    EXPECT_EQ(task(key), count) << key;
  // The next day clears the daily tasks, as a2 shows at the end, but the achievements stay.
  logIn(kDay);
  for (const auto& [key, value] : {std::pair{"a5", 2},
                                   {"a19", 1},
                                   {"a6", 2},
                                   {"a7", 2},
                                   {"a8", 42},
                                   {"a15", 1840},
                                   {"a20", 2},
                                   {"a21", 2}})
    EXPECT_EQ(reached(key), value) << key;
  EXPECT_GE(reached("a9"), 3);
  EXPECT_EQ(task("a2"), 0);
}

TEST_F(RealWorld, nothingIsPaidThatWasNotEarned) {
  start("new");
  // The whole of u is compared at the end, so a payment in whatever currency would show. act()
  // expects c to be 1, so an undue claim is answered like a success and simply pays nothing.
  const Json::Value before = info["u"];
  act("fun.getAchievementReward", {}, R"({"aid":"a13"})");
  act("user.getDailyTaskReward", {}, R"({"rewardid":1})");
  act("fun.getSignReward", {}, R"({"rid":2})");
  act("fun.getTotalDay", {}, R"({"rid":7})");
  act("fun.getFunStepGuild", {}, R"({"type":"f1"})");
  act("active.getA225Reward", {});
  EXPECT_TRUE(act("fun.getDailySignReward", {}, R"({"rewardid":"2"})")["r"].empty());
  EXPECT_EQ(info["u"], before);
}

TEST_F(RealWorld, aHigherHeadquartersBringsItsGuideAndItsTasks) {
  start("new");
  EXPECT_TRUE(at(info, "dt", "d", "3", "info", "c1").isNull());  // there is no smithy yet
  // Set by hand, so that the upgrade to level 3 is the one that brings the guide and the task.
  server->withAccount("ada", [](Json::Value& d) { (*first(d, "basement.basement").record)["level"] = 2; });
  act("user.startUpgrade", the("basement.basement"));
  logIn(kDay);
  EXPECT_TRUE(toBool(at(info, "fun", "guide", "f1")));
  EXPECT_TRUE(at(info, "dt", "d", "3", "info", "c1").isObject());
}

TEST_F(RealWorld, aNewHallHasItsHeroWhateverTheCommandCentreBroughtBefore) {
  start("new");
  act("hero.recruitHero", {}, R"({"type":"h2","tid":"1","payType":"gold"})");
  act("user.startBuild", {}, R"({"catogory":"herohall","name":"h2","bid":9000})");
  // While the hall is being built the recruit is alone; the finished hall adds a hero of its own,
  // and the id under at must be one that data holds.
  EXPECT_EQ(at(info, "hero", "d", "h2", "data").size(), 1u);
  logIn(kDay);
  const Json::Value& heroes = at(info, "hero", "d", "h2");
  EXPECT_EQ(at(heroes, "data").size(), 2u);
  EXPECT_TRUE(at(heroes, "data", toText(at(heroes, "at", "id"))).isObject());

  // Accounts of older versions do not say who stands at a hall.
  server->withAccount("ada", [](Json::Value& d) { d["hero"]["d"]["h2"].removeMember("at"); });
  logIn();
  EXPECT_EQ(toInt(at(info, "hero", "d", "h2", "at", "st")), 1);
}

TEST_F(RealWorld, aWarsPrizeOutlastsTheNeighboursTurn) {
  start("rich");
  server->withAccount("ada", [](Json::Value& d) {
    Json::Value& bastion = *first(d, "bastion.b1").record;
    bastion["level"] = 1;
    bastion["ra"] = 60000, bastion["rb"] = 0;
  });
  server->askNeighboursTurn();
  logIn();
  // rb has grown, so the turn took place, and the 60000 came through it unchanged.
  EXPECT_EQ(of("bastion.b1", "ra"), 60000);
  EXPECT_GT(of("bastion.b1", "rb"), 0);
}

TEST_F(RealWorld, theFirstDaysCountFromTheTutorialsEnd) {
  start("beginner");
  // Six days pass before the tutorial ends. Were they counted, the reward of the second day would
  // be open as well.
  logIn(6 * kDay);
  act("fun.jumpGuildStep", {});
  now += 3600;
  EXPECT_FALSE(act("fun.getDailySignReward", {}, R"({"rewardid":"1"})")["r"].empty());
  EXPECT_TRUE(act("fun.getDailySignReward", {}, R"({"rewardid":"2"})")["r"].empty());
}

TEST_F(RealWorld, whatIsNotInTheStockHasNoEffect) {
  start("new");
  Json::Value before = info;
  // useGold is false where it is given, so nothing may be bought with gold instead; the requests
  // are still answered with c 1.
  for (const auto& [action, params] : {std::pair{"user.useVipCard", R"({"name":"v3","num":1000})"},
                                       {"user.useBuff", R"({"category":"baseBuff","name":"b1"})"},
                                       {"user.buyProtect", R"({"name":"prt3","useGold":false})"},
                                       {"user.buyOrder", R"({"name":"o3","useGold":false})"},
                                       {"hero.useHeroCard", R"({"name":"a3","gtime":"5","num":1})"},
                                       {"hero.useHeroJfBook", R"({"name":"b3","gtime":"5","num":9})"}}) {
    act(action, {}, params);
    EXPECT_EQ(info["u"], before["u"]) << action;
    EXPECT_EQ(info["hero"], before["hero"]) << action;
  }
}

TEST_F(RealWorld, goldForAShortfallIsTheSameInWhateverOrderTheQueuesArrive) {
  start("new");
  act("user.startBuild", {}, R"({"catogory":"barracks","name":"b1","bid":9000})");
  logIn(60);
  const std::string first = toText(the("barracks.b1")["bid"]);
  const auto order = [&](const std::string& bid, int count, bool fill) {
    act("user.addQueue", {},
        R"({"name":"b1","bid":)" + bid + R"(,"ifFillRes":)" + (fill ? "true" : "false") +
            R"(,"qn":{"0":{"_n":"soilders.c4","_c":1},"1":{"_n":"soilders.c4","_c":)" +
            std::to_string(count - 1) + "}}}");
  };
  std::set<int64_t> paid;
  for (const bool filledFirst : {true, false}) {
    // Both rounds start from the same stock and empty queues, or the second would pay on top of
    // the first.
    server->withAccount("ada", [&](Json::Value& d) {
      d["u"]["rb"] = 1000, d["u"]["gold"] = 100;
      for (const char* bid : {first.c_str(), "9000"})
        d["b"]["barracks"]["b1"]["_ab"][bid]["pq"] = Json::arrayValue;
    });
    // A unit costs 200 rb, so the orders of 10 and 4 need 2800, and 1000 are there. With the 10
    // first, gold covers 1000 and then 800; with the 4 first, it covers 1800 at once. In both
    // rounds it is the order of 10 that asks for the fill.
    order(filledFirst ? "9000" : first, filledFirst ? 10 : 4, filledFirst);
    order(filledFirst ? first : "9000", filledFirst ? 4 : 10, !filledFirst);
    EXPECT_EQ(user("rb"), 0);
    paid.insert(100 - user("gold"));
  }
  EXPECT_EQ(paid, std::set<int64_t>{4});  // the price of 1800 oil in one go
}
