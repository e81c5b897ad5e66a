// Arena, contest, championship and expedition, and the size of the alliances that take part.
#include "backend/Layouts.h"
#include "tests/backend/RealWorld.h"

using namespace backend;

// The fights are uploaded but their end is not sent. The log-in has to book them, and the second
// one must not book them again.
TEST_F(RealWorld, anArenaOrContestFightIsBookedOnceWhenItsEndIsLost) {
  start("rich");
  server->startPhase("contest", "race");
  act("active.sportSignUp", {});
  // The opponent stands on place 9, which the winner takes over: hence the rank of 9 expected
  // below.
  const std::string victory = R"({"target":10009,"battleId":7,"no":9,"dPert":1.0,"bf":true})";
  act("fun.addJingjiBattle", {}, victory);
  logIn(), logIn();
  const Json::Value arena = act("active.getA229Details", {})["basic"];
  EXPECT_EQ(arena["myRank"], 9);
  EXPECT_EQ(arena["myVictory"], 1);

  const int64_t orders = user("order");
  act("fun.addRankingBattle", {}, victory);
  logIn(), logIn();
  EXPECT_EQ(act("fun.getRankingfaceInfo", {})["m"]["success"], 1);
  // Exactly one order is spent on the fight, however many log-ins follow it.
  EXPECT_EQ(user("order"), orders - 1);
}

// The game was closed after the last upload, or the uploads were lost, and meanwhile the round has ended.
TEST_F(RealWorld, aFightCountsInTheRoundInWhichItWasWon) {
  start("rich");
  // The two competitions run through the same steps and differ in the names of their actions and
  // in where the rank of the finished round is found.
  const struct {
    const char *event, *phase, *upload, *end;
    std::function<int64_t()> rank;
  } contests[] = {{"a229", "on", "fun.addJingjiBattle", "fun.endJingjiBattle",
                   [this] { return toInt(act("active.getA229Details", {})["reward"]["h2"]["rank"]); }},
                  {"contest", "race", "fun.addRankingBattle", "fun.endRankingBattle",
                   [this] { return toInt(act("fun.getRankingRewardDetails", {})["rank"]); }}};
  for (const auto& [event, phase, upload, end, rank] : contests) {
    // If true, the upload arrives and the end is lost; if false, the end is all that the server
    // gets to know of the fight.
    for (const bool heard : {true, false}) {
      SCOPED_TRACE(std::string(event) + (heard ? ", its end is lost" : ", only its end arrives"));
      server->startPhase(event, phase);
      logIn();
      act("active.sportSignUp", {});
      // The rank from the round before, or 0 if there was none. It must be read before the fight,
      // as the next round's result takes its place.
      const int64_t last = rank();
      // The time serves as the number of the battle. An hour passes with each turn of the loop, so
      // no number comes twice.
      const std::string id = std::to_string(now);
      act(heard ? upload : end, {},
          R"({"target":10009,"fid":10009,"no":9,"dPert":1.0,"bf":true,"battleId":)" + id + "}");
      logIn(3600);
      EXPECT_GT(rank(), 0);
      // After a rank of 9 the limit is 10, so he may not fall behind it. Without an earlier rank
      // the limit is 10 as well, because he has beaten the ninth.
      EXPECT_LT(rank(), last ? last + 1 : 10) << "not the last place";
    }
  }
}

TEST_F(RealWorld, aPrizeThatTheNextOneWouldOverwriteComesByMail) {
  start("rich");
  // Counts only mails whose flag is 1. A multiset is needed because the same title may come
  // several times.
  const auto titles = [this] {
    std::multiset<std::string> all;
    for (const Json::Value& mail : at(info, "fun", "sysRd", "d"))
      if (toInt(mail["flag"]) == 1) all.insert(toText(mail["title"]));
    return all;
  };
  // The world has mails of its own, so the test compares against what was there before.
  const auto before = titles();
  const std::string victory = R"({"target":10009,"no":9,"dPert":1.0,"bf":true,"battleId":)";
  // Gives the account a chest count and two task categories with f set, beside the fights. One
  // ChestTitle and one task mail are expected from this.
  server->withWorld([](Json::Value& world) {
    Json::Value& hunt = world["accounts"]["ada"]["chests"];
    hunt["gathered"] = 6;
    for (const char* category : {"2", "5"}) world["accounts"]["ada"]["info"]["dt"]["d"][category]["f"] = 1;
  });
  // Two rounds are needed: only the second brings a prize that would overwrite the one not yet
  // fetched from the first.
  for (int round = 0; round < 2; ++round) {
    server->startPhase("a229", "on"), server->startPhase("contest", "race");
    act("active.sportSignUp", {});
    for (const char* end : {"fun.endJingjiBattle", "fun.endRankingBattle"})
      act(end, {}, victory + std::to_string(++now) + "}");
    logIn(kDay);
  }
  auto expected = before;
  // Of the arena the first season's reward and both days'; of the contest the first prize.
  for (const char* title :
       {"RankingPlaza", "RankingPlaza", "RankingPlaza", "hallOfFame", "task", "ChestTitle"})
    expected.insert(title);
  EXPECT_EQ(titles(), expected);
  // Nothing has followed the last arena reward, so it stays in its place and is not mailed.
  EXPECT_EQ(act("active.getA229Details", {})["reward"]["h2"]["f"], 1) << "the last one waits";
  const int64_t gold = user("gold");
  // Fetching the mails must pay out and leave none with flag 1, the old ones included.
  for (const std::string& id : keysOf(at(info, "fun", "sysRd", "d")))
    act("active.getSystemReward", {}, R"({"tid":)" + id + "}");
  EXPECT_GT(user("gold"), gold);
  EXPECT_TRUE(titles().empty());
}

// He signs up but does not fight before the arena closes, so the reward is refused.
TEST_F(RealWorld, theArenaPaysNothingForSigningUpAlone) {
  start("rich");
  act("active.sportSignUp", {});
  server->startPhase("a229", "off");
  EXPECT_EQ(act("active.getA229Reward", {}, R"({"tid":2})")["flag"], false);
}

TEST_F(RealWorld, aClockThatFallsBehindLeadsNobodyBackIntoTheLastRound) {
  start("rich");
  server->startPhase("a229", "on");
  act("active.sportSignUp", {});
  // Requests now carry a time five seconds before the server's, which lies before the round began.
  // Taken at its word, it would lead back into the round before and lose the sign-up.
  client->clock = static_cast<int>(now - 5);
  act("active.getA229Details", {});
  // With 0 the player goes by the server's time again.
  client->clock = 0;
  EXPECT_EQ(act("active.getA229Details", {})["f"], 1) << "he has signed up";
}

TEST_F(RealWorld, nobodyStandsTwiceInARoundOfTheBracketAndItsWinnersGoOn) {
  start("rich");
  server->startPhase("contest", "duels");
  now += 1200;  // the final
  const Json::Value rounds = act("fun.getRankingResultInfo", {})["top"];
  // Holds the winners of the round before. It is empty for the first round, which therefore has
  // nothing to be compared with.
  std::set<int64_t> winners;
  for (const Json::Value& round : rounds) {
    std::set<int64_t> players, next;
    for (const Json::Value& entry : round) {
      // A place in the bracket may be vacant.
      if (entry.empty()) continue;
      // insert() reports false for an id that is in the set already, that is, for a player who
      // stands twice in this round.
      EXPECT_TRUE(players.insert(toInt(entry["id"])).second) << entry["name"];
      if (toInt(entry["win"]) == 1) next.insert(toInt(entry["id"]));
    }
    // Neighbours form the pairs, 0 with 1 and 2 with 3, and at most one of a pair may win.
    for (Json::ArrayIndex i = 0; i < round.size(); i += 2)
      EXPECT_FALSE(toInt(round[i]["win"]) == 1 && toInt(round[i + 1]["win"]) == 1) << "both of a pair go on";
    // The players of a round must be exactly the winners of the one before: nobody drops out and
    // nobody slips in.
    EXPECT_TRUE(winners.empty() || players == winners) << round;
    winners = next;
  }
  EXPECT_EQ(rounds[4].size(), 2u);
}

TEST_F(RealWorld, theChampionshipMailsItsPrizeOnceToWhoWonARaid) {
  start("rich");
  const auto mails = [this] { return at(info, "fun", "sysRd", "d").size(); };
  const auto before = mails();
  // The first championship passes with a raid that was not won and brings no mail, so the second
  // starts from the same number of mails.
  for (const bool won : {false, true}) {
    server->startPhase("league", "on");
    // The won raid becomes {"target":10003,"battleId":2,"dPert":1}, the other
    // {"target":10003,"battleId":1}. The different numbers keep the second from passing for a
    // repeat of the first.
    const std::string raid = R"({"target":10003,"battleId":)" + std::string(won ? R"(2,"dPert":1})" : "1}");
    for (const char* action : {"user.addBattle", "user.endBattle"}) act(action, {}, raid);
    logIn();
    EXPECT_EQ(mails(), before) << "it still runs";
    server->startPhase("league", "off");
    // The first log-in after the end delivers the prize; the second must not deliver it again.
    logIn(), logIn();
    // `won` counts as 0 or 1, so one more mail is expected only after the won raid.
    ASSERT_EQ(mails(), before + won);
  }
  const int64_t gold = user("gold");
  // Takes the number of mails as the id of the newest one, which holds while the ids run from 1
  // without gaps.
  act("active.getSystemReward", {}, R"({"tid":)" + std::to_string(mails()) + "}");
  server->startPhase("league", "on");
  const Json::Value list = act("fun.getARankInfo", {})["1"];
  // The gold that the mail paid must be the amount that the championship's own list names for the
  // first entry of "ma".
  EXPECT_EQ(user("gold") - gold, toInt(at(list, "active", "r", keysOf(list["ma"]).at(0), "num")));
}

TEST_F(RealWorld, neighboursWearAStageOfTheExpeditionDownAndLeaveItsLastBlow) {
  start("rich");
  server->startPhase("a233", "on");
  act("fun.signUpFuben", {});
  // Twelve turns are enough to bring the stage below half, and they must still not finish it,
  // however often the neighbours attack.
  for (int turn = 0; turn < 12; ++turn) server->askNeighboursTurn(), logIn(10);
  const Json::Value expedition = act("active.getA233Details", {});
  const double destroyed = toReal(at(expedition, "c", "1", "i", "1", "dPert"));
  EXPECT_GT(destroyed, 0.5);
  EXPECT_LT(destroyed, 1);
  EXPECT_GT(toInt(expedition["a"][0]["v"]), 0);
  EXPECT_EQ(expedition["m"]["tjf"], 0);
  Json::Value base = act("fun.initFubenInfo", {}, R"({"cid":1,"sid":1})");
  const Json::Value& headquarters = *first(base, "basement.basement").record;
  const int64_t whole = tables.buildingLife("basement", "basement", toInt(headquarters["level"]));
  // The base handed out for a fight must agree with the share shown in the overview: if 0.8 is
  // destroyed, the headquarters has about a fifth of its full life left.
  EXPECT_NEAR(toReal(headquarters["life"]) / static_cast<double>(whole), 1 - destroyed, 0.01);
}

TEST_F(RealWorld, anApplicationIsNotAcceptedIntoAFullAlliance) {
  start("rich");
  const auto members = [this] { return toInt(act("alliance.initAlliance", {})["m"]["mn"]); };
  const int64_t present = members();
  server->withWorld([&](Json::Value& world) {
    // Fills the alliance up to 29. With 4 present, n runs from 4 to 28 and adds 25 accounts.
    for (int64_t n = present; n < 29; ++n) {
      Json::Value& member = world["accounts"]["member" + std::to_string(n)];
      member["id"] = 20000 + n;
      member["info"]["alliance"]["id"] = info["alliance"]["id"];
    }
  });
  // The first applicant takes the thirtieth and last place, so the second is turned away with eid
  // 2 and the number stays at 30.
  EXPECT_FALSE(act("alliance.acceptJoinAlliance", {}, R"({"targetuser":10011})").isMember("eid"));
  EXPECT_EQ(act("alliance.acceptJoinAlliance", {}, R"({"targetuser":10012})")["eid"], 2);
  EXPECT_EQ(members(), 30);
}

TEST_F(RealWorld, aPlainMemberIsToldThatHeMayNotDecide) {
  start("rich");
  // With po at 0 he may neither accept nor refuse; both are answered with eid 4.
  server->withAccount("ada", [](Json::Value& d) { d["alliance"]["po"] = 0; });
  for (const char* action : {"alliance.acceptJoinAlliance", "alliance.refuseJoinAlliance"})
    EXPECT_EQ(act(action, {}, R"({"targetuser":10011})")["eid"], 4);
  // With po at 2 he may decide, so the answer now names the next obstacle instead of his rank.
  server->withAccount("ada", [](Json::Value& d) { d["alliance"]["po"] = 2; });
  // That player is in another alliance already.
  EXPECT_EQ(act("alliance.acceptJoinAlliance", {}, R"({"targetuser":10004})")["eid"], 5);
}

// He founds an alliance and is its only member. The war of the others is reported to him, but
// without an opponent or a part in it.
TEST_F(RealWorld, anAllianceOfOneIsNotAtWar) {
  start("new");
  act("alliance.createAlliance", {}, R"({"name":"Alone","pic":1,"atype":1,"np":0,"desc":""})");
  const Json::Value war = act("active.getA245Details", {});
  EXPECT_EQ(war["flag"], 3);  // a war between the other alliances runs
  EXPECT_EQ(war["bm"], 0);
  EXPECT_FALSE(war["info"].isMember("buluoinfo"));
}

TEST_F(RealWorld, aCallForTroopsIsAnsweredWithoutALogIn) {
  start("rich");
  // Starts from an empty list, so that whatever arrives later can only be an answer to the call.
  server->withAccount("ada", [](Json::Value& d) { d["alliance"]["s"] = Json::objectValue; });
  EXPECT_TRUE(act("alliance.getAllianceMsg", {})["s"].empty());
  EXPECT_EQ(act("alliance.checkWhetherHaveNewMsg", {})["flag"], false);
  // The call comes some seconds after the last fetch and not within the same one.
  now += 5;
  act("alliance.applyBastion", {}, R"({"msg":"Troops, please!"})");
  EXPECT_EQ(act("alliance.checkWhetherHaveNewMsg", {})["flag"], true);
  const Json::Value arrived = act("alliance.getAllianceMsg", {})["s"];
  EXPECT_FALSE(arrived.empty());
  // The messages handed out are also the ones kept in the account, so a later log-in shows the
  // same list.
  EXPECT_EQ(arrived, at(info, "alliance", "s"));
  EXPECT_TRUE(act("alliance.getAllianceMsg", {})["s"].empty()) << "they are told of once";
}

TEST_F(RealWorld, revengesOnOnePlayerAreCountedForADay) {
  start("rich");
  for (int revenge = 0; revenge < 2; ++revenge) {
    // Looked up before each fight, so it shows the revenges already taken: 0, then 1.
    EXPECT_EQ(visit(10009)["fcNum"], revenge);
    // Each fight has a number of its own, 1 and 2; with the same number the second could pass for
    // a repeat.
    act("user.addBattle", {}, R"({"target":10009,"fcId":5,"battleId":)" + std::to_string(revenge + 1) + "}");
    act("user.endBattle", {});
  }
  // The count belongs to one opponent: two revenges on 10009 do not show at 10008.
  EXPECT_EQ(visit(10008)["fcNum"], 0);
  logIn(kDay);
  EXPECT_EQ(visit(10009)["fcNum"], 0);
}

TEST_F(RealWorld, theDaysTasksAreThoseThatTheBaseCanDo) {
  start("rich");
  // Changes the account and lets a day pass, so that tasks are chosen anew for the changed base.
  // The keys are joined with a space after each, hence the one at the end of the expected texts.
  // Changes add up from call to call.
  const auto tasksAfter = [this](const std::function<void(Json::Value&)>& change) {
    server->withAccount("ada", [&](Json::Value& d) { change(d); });
    logIn(kDay);
    std::string tasks;
    for (const Json::Value& category : info["dt"]["d"])
      for (const std::string& task : keysOf(category["info"])) tasks += task + " ";
    return tasks;
  };
  // Without an alliance b1 and b2 are missing. The alliance stays at 0 in the later calls, so they
  // do not come back.
  EXPECT_EQ(tasksAfter([](Json::Value& d) { d["alliance"]["id"] = 0; }),
            "a1 a2 a3 a4 b3 b4 c1 c2 c3 c4 c5 d1 d2 d3 d4 e1 e2 e3 e4 ");
  EXPECT_EQ(tasksAfter([this](Json::Value& d) {
              d["u"]["workers"] = 1;
              Json::Value& house = *first(d, "house.h1").record;
              // The work takes three days and the log-in comes after one, so the only builder is
              // still busy when the tasks are chosen. Against the list above, a2, c3, c5, d3 and
              // d4 drop out.
              house["status"] = 2, house["start"] = now.load(), house["st"] = now + 3 * kDay;
            }),
            "a1 a3 a4 b3 b4 c1 c2 c4 d1 d2 e1 e2 e3 e4 ")
      << "his one builder is busy";
  EXPECT_EQ(
      tasksAfter([this](Json::Value& d) {
        // Enough builders, so that a task can be missing only because nothing is left to raise or
        // build.
        d["u"]["workers"] = 5;
        d["b"] = Json::objectValue;
        layOutGrownBase(tables, d, 10, 0);
        for (const std::string& key : keysOf(at(tables.building("basement", "basement", 10), "unlock"))) {
          // Splits the key at its first dot: "house.h1" gives the category "house" and the name
          // "h1".
          const Kind kind{key.substr(0, key.find('.')), key.substr(key.find('.') + 1)};
          Json::Value& all = into(d, "b", kind.category, kind.name, "_ab");
          const int64_t top = allowedLevel(tables, kind, 10);
          for (Json::Value& each : all) each["level"] = top;
          // Adds buildings until the permitted number stands, at the highest permitted level.
          // Their numbers start at 5000, well away from the small ones of the layout.
          for (int64_t bid = 5000; static_cast<int64_t>(all.size()) < allowedCount(tables, kind, 10); ++bid)
            all[std::to_string(bid)] = newBuilding(tables, kind.category, kind.name, top);
        }
        for (Json::Value& troop : d["s"]) troop["level"] = 10;
      }),
      "a1 a3 a4 b3 b4 c1 c4 c5 d2 e1 e2 e3 e4 ")
      << "all is as high as it gets";
}

TEST_F(RealWorld, theMonthCardPaysOnThirtyDays) {
  start("new");
  // Moves on to noon of the next day: from 1700000000 to 1700049600. The log-ins thus stay hours
  // away from midnight, where a day's payment could fall on either side.
  now = (now / kDay + 1) * kDay + 12 * 3600;
  logIn();
  server->bookPurchase("ada", "f1");
  int64_t gold = user("gold"), payments = 0;
  // Ten days more than the card should pay for, so that payments which do not stop would be
  // noticed.
  for (int day = 0; day < 40; ++day) {
    gold = toInt(at(info, "u", "gold"));
    logIn(day == 0 ? kDay + 3600 : kDay);  // always later than the hour of the purchase
    // Adds 1 for a day on which the gold grew, whatever the amount.
    payments += user("gold") > gold;
  }
  EXPECT_EQ(payments, 30);
}
