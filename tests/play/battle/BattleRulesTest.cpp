// Hits, loot, drops, strikes and uploads, each on a small base.
#include <gmock/gmock.h>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/battle/BattleResBaseBuilding.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "tests/play/battle/Battle.h"

namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

constexpr support::Built kHeadquarters{"basement", "basement", 9, -2, -2};  // as high as the attacker's

// A fighter for use as attacker or target, without a place in an army. Damage comes first, so
// unit(50) is a plain attacker, while unit(0, 100, 100) is a target with a life and a defence of
// 100.
BattleBaseSoldier* unit(float damage, float life = 100, float defense = 0, float crit = 0) {
  return BattleBaseSoldier::create("soldiers", "c1", life, life, defense, damage, crit, 0, 0, nullptr);
}

TEST(Hits, FollowDefenceCritsAndWhatIsLeft) {
  // Each case starts at a life of 100. Exactly 50 left is still kHitAlive, 49 is below half. A
  // defence of 100 halves 51 to 25.5, which reads as 75 left. A crit of 100 doubles 20 to 40, and
  // a crack of 0.5 makes it 30. The damage of 3e38 is close to the largest float and must still
  // end at 0.
  const struct {
    float defense = 0, crit = 0, cracked = 0, damage;
    HitResult result;
    int life;
  } kCases[] = {
      {.damage = 50, .result = kHitAlive, .life = 50},
      {.damage = 51, .result = kHitBelowHalf, .life = 49},
      {.defense = 100, .damage = 51, .result = kHitAlive, .life = 75},
      {.crit = 100, .damage = 20, .result = kHitAlive, .life = 60},
      {.cracked = 0.5f, .damage = 20, .result = kHitAlive, .life = 70},
      {.damage = 100, .result = kHitDestroyed, .life = 0},
      {.damage = 3e38f, .result = kHitDestroyed, .life = 0},
  };
  for (const auto& each : kCases) {
    BattleBaseSoldier* target = unit(0, 100, each.defense);
    target->setBeebEffectDamage(each.cracked);
    EXPECT_EQ(target->beAttacked(unit(each.damage, 100, 0, each.crit), 1), each.result) << each.life;
    EXPECT_EQ(target->getlife(), each.life);
  }

  // A factor of -1 heals. Defence does not weaken it: 60 becomes 90, not 75, and the next 30 stop
  // at the full life of 100.
  BattleBaseSoldier* patient = unit(0, 100, 100);
  patient->setlife(60);
  for (const int life : {90, 100}) EXPECT_EQ((patient->beAttacked(unit(30), -1), patient->getlife()), life);
  // Healing must not bring back the dead.
  patient->beAttackToKillSelf();
  EXPECT_EQ(patient->beAttacked(unit(30), -1), kHitRefused);
}

TEST(Hits, OfABeamGrowUpToALimit) {
  auto* beam = BattleBaseAttackBuilding::create(nullptr, "tower", "t8", 1, 1, 0, 1, 0, 1000, 0, 0, 0);
  beam->setDamageAddpersent(1.0625f);
  std::vector<int> hits;
  // Each hit meets a fresh target with life to spare, so the growth belongs to the beam and no hit
  // is cut short by a death.
  for (int i = 0; i < 60; ++i) {
    BattleBaseSoldier* target = unit(0, 1e6f);
    target->beAttacked(beam, 1);
    hits.push_back(1'000'000 - target->getlife());
  }
  // Hit i deals 1000 * 1.0625^(i-1), without the fraction: 941 at first, then 1000, then 1062. Hit
  // 51 has the exponent 50 and gives 20722; hit 59 gives the same, so the growth has stopped.
  EXPECT_THAT((std::vector{hits[0], hits[1], hits[2], hits[51], hits[59]}),
              ElementsAre(941, 1000, 1062, 20722, 20722));
}

class Loot : public Battle {
 protected:
  // Attacks a base with two storages of each kind and one producer. Only ra varies; rb is 0 and rc
  // 1010. The producer's lt is set an hour back, and the tests rely on it having something to
  // give. `more` runs last, so it can change all that was set before.
  void attackStock(int ra, const Edit& more = {}) {
    enemyBase({kHeadquarters,
               {"storage", "s1", 9, 5, 5},
               {"storage", "s1", 9, 5, -9},
               {"storage", "s2", 5, -9, 5},
               {"storage", "s2", 5, -9, -9},
               {"producer", "ra", 9, 12, 12}});
    editEnemy([&](Json::Value& account) {
      account["u"]["ra"] = ra, account["u"]["rb"] = 0, account["u"]["rc"] = 1010;
      (*account["b"]["producer"]["ra"]["_ab"].begin())["lt"] = now() - 3600;
      if (more) more(account);
    });
    attack();
  }
  // One amount for each building of that name, in the building system's order. The cast holds only
  // for buildings that can be looted, so other categories must not be passed.
  static std::vector<int> fullOf(const char* category, const char* name, Resource resource) {
    std::vector<int> amounts;
    for (const DVBuilding* holder : currentBuildingSystem(false)->getBuildArrayByCategory(category, name))
      amounts.push_back(static_cast<BattleResBaseBuilding*>(holder->getbattleBase())->getFull()[resource]);
    return amounts;
  }
};

TEST_F(Loot, IsSharedOutAmongThoseWhoHoldIt) {
  attackStock(12000);
  // The headquarters offers 2000 and each s1 1000. The rc on offer is 51, which cannot be halved,
  // so one s2 holds 25 and the other 26.
  EXPECT_THAT(fullOf("basement", "basement", Resource::ra), ElementsAre(2000));
  EXPECT_THAT(fullOf("storage", "s1", Resource::ra), ElementsAre(1000, 1000));
  EXPECT_THAT(fullOf("storage", "s2", Resource::rc), ElementsAre(25, 26));

  // With only 1500 in stock the headquarters takes it all, and nothing is left for the storages.
  attackStock(1500);
  EXPECT_THAT(fullOf("basement", "basement", Resource::ra), ElementsAre(1500));
  EXPECT_THAT(fullOf("storage", "s1", Resource::ra), ElementsAre(0, 0));

  attackStock(12000, [](Json::Value& account) {
    // One of the two s1 is still being built for ten minutes. Both then offer nothing, the
    // finished one too, and the loot left is that of the headquarters and the producer.
    Json::Value& unfinished = *account["b"]["storage"]["s1"]["_ab"].begin();
    unfinished["status"] = 1, unfinished["start"] = now(), unfinished["st"] = now() + 600;
  });
  EXPECT_THAT(fullOf("storage", "s1", Resource::ra), ElementsAre(0, 0));
  EXPECT_EQ(BattleLogic::running()->lootLeft().ra, 2000 + fullOf("producer", "ra", Resource::ra)[0]);
}

TEST_F(Loot, OfAPlayerIsAShareOfHisStockAndLessOfAWeakOne) {
  // Against a headquarters of level 9, 12000 ra offer 4000, 1000 rb offer 1000 and 400 rc offer
  // 20. At level 7, two below the attacker's, each of them is halved.
  for (const auto& [headquarters, offer] : {std::pair{9, Resources{4000, 1000, 20}}, {7, {2000, 500, 10}}}) {
    enemyBase({{"basement", "basement", headquarters, -2, -2},
               {"storage", "s1", 9, 5, 5},
               {"storage", "s1", 9, 5, -9},
               {"storage", "s2", 5, -9, 5}});
    editEnemy([](Json::Value& d) { d["u"]["ra"] = 12000, d["u"]["rb"] = 1000, d["u"]["rc"] = 400; });
    attack();
    const BattleLogic* battle = BattleLogic::running();
    EXPECT_EQ(battle->lootLeft(), offer);
    // First all buildings are struck lightly, then all are destroyed. The most that can be won
    // must stay the same throughout, while the loot taken grows until it equals the offer.
    for (const float strength : {100.0f, 1e9f})
      for (DVBuilding* each : currentBuildingSystem(false)->getFlyTargetBuilding()) {
        each->beAttacked(unit(strength), 1);
        EXPECT_EQ(battle->getMaxLoot(), offer);
      }
    EXPECT_EQ(record().loot(), offer);
  }
}

TEST_F(Loot, ComesHitByHitAndNeverMoreThanThereIs) {
  attackStock(12000);
  DVBuilding* storage = building("storage", "s1");
  const auto life = static_cast<float>(storage->getLife());
  // A quarter of the life frees a quarter of the 1000 stored, give or take one for rounding.
  storage->beAttacked(unit(life / 4), 1);
  EXPECT_NEAR(record().storageLoot.ra, 250, 1);
  // Hundreds of tiny hits, each with its own rounding. Their sum may never pass 1000 on the way
  // and must be exactly 1000 at the end; a hit on the ruin is refused and brings nothing.
  while (storage->beAttacked(unit(life / 1800 + 1), 1) != kHitDestroyed)
    ASSERT_LE(record().storageLoot.ra, 1000);
  EXPECT_EQ(storage->beAttacked(unit(life), 1), kHitRefused);
  EXPECT_EQ(record().storageLoot, (Resources{1000, 0, 0}));

  const int made = fullOf("producer", "ra", Resource::ra)[0];
  for (int hit = 0; hit < 3; ++hit) building("producer", "ra")->beAttacked(unit(life * 0.3f), 1);
  // Without this the next check could pass with 0 on both sides.
  EXPECT_GT(made, 0);
  EXPECT_EQ(record().producerLoot.ra, made);
  EXPECT_EQ(record().getResp().begin()->asInt(), made);
}

TEST_F(Loot, OfAStageIsAllItHas) {
  attackStage(4);
  // Read before the first blow, as the whole stock is what must be won. A stage gives no rc.
  const Resources stock{stockOf(currentAccount(false), Resource::ra),
                        stockOf(currentAccount(false), Resource::rb), 0};
  building("basement", "basement")->beAttacked(unit(1e9f), 1);
  // The fallen headquarters adds half to the destroyed share. With a share of 0.5, success is 1.0
  // and the credit is 0.6 of the stage's; with everything destroyed it would be all of it.
  const float success = record().dPert() + 0.5f;
  EXPECT_EQ(BattleLogic::running()->getMaxLoot(), stock);
  EXPECT_NEAR(BattleLogic::share()->getCredit(), currentAccount(false)->getCredit() * (success * 0.8 - 0.2),
              1);
  for (DVBuilding* each : currentBuildingSystem(false)->getFlyTargetBuilding())
    each->beAttacked(unit(1e9f), 1);
  EXPECT_EQ(record().storageLoot, stock);

  commander->end();
  EXPECT_EQ(lastSent("user.startAttackBarrier")["level"], 4);
  EXPECT_EQ(lastSent("user.attackWild")["resource"], stock.toJsonTexts());
  EXPECT_EQ(lastSent("user.addAttackRecord")["result"], true);
}

TEST_F(Loot, CreditGrowsWithTheDefendersLevelWithinBounds) {
  attackStock(0);
  // The attacker's level comes first. At equal levels 0.75 gives 24, but 0.49 gives nothing. With
  // everything destroyed, 18 levels of difference give 48 against the stronger and 18 against the
  // weaker.
  for (const auto& [own, other, destruction, credit] :
       {std::tuple{10, 10, 0.75f, 24}, {10, 10, 0.49f, 0}, {2, 20, 1.0f, 48}, {20, 2, 1.0f, 18}}) {
    currentAccount(true)->setLevel(own);
    currentAccount(false)->setLevel(other);
    EXPECT_EQ(record().creditByDamagePert(destruction), credit);
  }
}

using Dropping = Battle;

TEST_F(Dropping, ABattleIsNotLostWhileSomebodyIsStillToCome) {
  army({{"m2", 1}, {"h1", 1}, {"c10", 1}, {"c2", 1}, {"h101", 1}}, {{"c1", 2}});
  enemyBase({kHeadquarters});
  attack();
  const BattleLogic* battle = BattleLogic::share();
  // The keys come as units, allies, heroes, strikes, whatever the order in army. c2 stands before
  // c10, so the numbers are compared and not the texts. The unit given as h101 is called h11 in
  // battle.
  EXPECT_THAT(battle->getDeployableKeys(),
              ElementsAre("c2", "c10", "h11", "allenceSoldierbuild", "h1", "m2"));
  // There are six keys, so index 6 wraps round to the first.
  EXPECT_EQ(battle->getSoldierNameByIndex(6), "c2");
  // Kills whoever of the attacker's side is on the field and asks at once whether the battle is
  // decided. Each call changes the battle, so the order of the checks below matters.
  const auto decidedOnceAllAreDead = [&] {
    for (Soldier* each : Soldiers::getAllUnDieSoldiersByOwner(true)) each->beAttacked(unit(1e9f), 1);
    return battle->isFinishBattle();
  };

  for (const char* kind : {"c2", "c10", "h11", "m2", "h1"}) drop(kind, 21, 21);
  // Long enough for the hero to land, so that he is among those killed next. The allies, not yet
  // dropped, then keep the battle open.
  fight(2.5);
  EXPECT_FALSE(decidedOnceAllAreDead());
  drop("allenceSoldierbuild", 21, 21);
  EXPECT_FALSE(decidedOnceAllAreDead()) << "the allies are on board";
  // Now the allies have come out. They keep the battle open while they live, and their death
  // decides it.
  fight(1);
  EXPECT_FALSE(battle->isFinishBattle());
  EXPECT_TRUE(decidedOnceAllAreDead());
}

TEST_F(Dropping, AHeroCountsWhenHeHasLanded) {
  army({{"h2", 1}});
  enemyBase({kHeadquarters});
  attack();
  const Soldier* hero = drop("h2", 30, 0);
  fight(2.2);
  // Nobody stands on the field yet, but a hero on his way must neither count as in nor let the
  // battle end. He lands between 2.2 and 2.5 seconds after the drop.
  EXPECT_FALSE(hero->visible() || BattleLogic::share()->isAllSolidersIn() || commander->isOver());
  fight(0.3);
  EXPECT_TRUE(hero->visible() && BattleLogic::share()->isAllSolidersIn());
}

using Uploads = Battle;

TEST_F(Uploads, CarryWhatIsNewEveryFifteenSeconds) {
  army({{"c1", 3}, {"h101", 1}, {"h1", 1}, {"m1", 1}});
  enemyBase({kHeadquarters, {"house", "h1", 1, 10, 10}});
  attack();
  // The experience is the destroyed life divided by this number; 0 must give no experience rather
  // than a division by zero.
  DvGM::shared()->setBattleXpVar(0);
  for (const char* kind : {"c1", "c1", "h11"}) drop(kind, -21, -21)->beAttacked(unit(1e9f), 1);
  drop("h1", -21, -21);
  drop("m1", -21, 21);
  building("house", "h1")->beAttacked(unit(1e9f), 1);
  // Nothing may go out after 13 seconds; after 16 the first upload must be there.
  fight(13);
  EXPECT_TRUE(sent("user.addBattle").empty());
  fight(3);
  const Json::Value first = lastSent("user.addBattle");
  EXPECT_THAT(
      first.getMemberNames(),
      IsSupersetOf({"bastion", "fbastion", "ammof", "herof", "res", "resp", "resa", "tflag", "ml", "fl",
                    "isGhostShowRc", "isAttackShowRc", "dPert", "cupnum", "rank", "ranklost", "bf", "fcId"}));
  // Numbers travel as texts here, and h11 goes back to the name the account knows it by, h101.
  EXPECT_EQ(first["soilder"], json::parse(R"({"soilders.c1": {"num": "2", "lv": "5"},
                                              "soilders.h101": {"num": "1", "lv": "5"}})"));
  EXPECT_EQ(first["missile"], json::parse(R"({"missile.m1": {"num": "1"}})"));
  EXPECT_GT(first["Attribute"]["soilders.h101"]["l"].asInt(), 0);
  EXPECT_EQ(first["target"], enemyId());
  EXPECT_EQ(first["build"]["house.h1-2"]["life"], "0");
  EXPECT_TRUE(first["hero"]["h1"]["life"].isString() && first["ifFirst"].asBool());
  EXPECT_EQ(first["allBuildingLife"], record().totalLife);
  EXPECT_EQ(first["addXP"], 0);
  // The list keeps gaps: it has five places for three dead, with null at place 3 and coordinates
  // at place 4.
  EXPECT_TRUE(first["tomb"].size() == 5 && first["tomb"][3].isNull() && first["tomb"][4]["x"].isNumeric());
  EXPECT_EQ(first["replay"]["m"]["m1.1"][0].size(), 16u);

  DvGM::shared()->setBattleXpVar(10);
  // One more c1 after the first upload, so the last one must report 1 and not 3. Only its log
  // holds the total, this time as numbers. The strike, the tombs and the ruined house were sent
  // before and must not come again.
  drop("c1", -21, -21);
  commander->end();
  const Json::Value last = lastSent("user.addBattle");
  EXPECT_EQ(last["soilder"], json::parse(R"({"soilders.c1": {"num": "1", "lv": "5"}})"));
  EXPECT_EQ(last["log"]["s"]["soilders.c1"], json::parse(R"({"num": 3, "lv": 5})"));
  EXPECT_EQ(last["addXP"], record().destroyedLife / 10);
  EXPECT_TRUE(last["missile"].empty() && last["tomb"].empty() && !last["replay"].isMember("m"));
  EXPECT_FALSE(last["ifFirst"].asBool() || last.isMember("allBuildingLife") ||
               last["build"].isMember("house.h1-2"));
  EXPECT_EQ(account()["s"]["soilders.c1"]["_c"], 0);
}

TEST_F(Uploads, ExperienceIsForTheLootThatFits) {
  enemyBase({kHeadquarters});
  attack();
  record().storageLoot = {3000, 0, 50};
  // Leaves room for 1000 of the 3000 ra won, so the 5 points are for less than the record shows.
  ownAccount()->setRa(ownAccount()->getMaxRa() - 1000);
  commander->end();
  EXPECT_DOUBLE_EQ(lastSent("user.endBattle")["xp"].asDouble(), 5);
}

TEST_F(Uploads, GoWhereTheModeWantsThem) {
  // Each row names the flag that chooses a mode, the upload it must use, a member to be found in
  // it, and the request that ends the battle. The last mode shares its requests with the ordinary
  // battle, so only the member tmcpfc can tell them apart.
  const struct {
    void (DvGM::*flag)(bool);
    const char *upload, *member, *end;
  } kModes[] = {{&DvGM::setRankingBattle, "fun.addRankingBattle", "vs", "fun.endRankingBattle"},
                {&DvGM::setIsArenaRanking, "fun.addJingjiBattle", "no", "fun.endJingjiBattle"},
                {&DvGM::setIsAllianceFuBen, "fun.addFubenBattle", "dlife", "fun.endFubenBattle"},
                {&DvGM::setIsAllianceBattleField, "fun.addjuntuanBattle", "replay", "fun.endjuntuanBattle"},
                {&DvGM::setIsAllianceRevenge, "user.addBattle", "tcmpfc", "user.endBattle"}};
  enemyBase({kHeadquarters});
  for (const auto& mode : kModes) {
    attack([&] { (DvGM::shared()->*mode.flag)(true); });
    // Requests from the journey and the rounds before are forgotten, so that exactly one end
    // request can be asked for.
    forgetSent();
    commander->end();
    EXPECT_TRUE(lastSent(mode.upload).isMember(mode.member)) << mode.upload;
    EXPECT_EQ(sent(mode.end).size(), 1u) << mode.end;
  }
}

TEST_F(Battle, AHeadquartersThatLayInRuinsGivesNoStarInTheReplayEither) {
  army({{"c1", 12}});
  enemyBase({kHeadquarters, {"house", "h1", 1, 10, 10}});
  editEnemy([](Json::Value& d) {
    Json::Value& ruin = *d["b"]["basement"]["basement"]["_ab"].begin();
    ruin["life"] = 0, ruin["status"] = kStateRepair;
    ruin["start"] = now() + 3600, ruin["st"] = now() + 86400;  // nothing of it has come back yet
  });
  attack();
  for (int i = 0; i < 12; ++i) drop("c1", 14, 12);
  const Outcome fought = fightToTheEnd();
  watchReplay();
  fight(5);
  // A headquarters at 0 from the first frame was not brought down by this attack. The replay must
  // not count it at the start, nor give other stars than the fight did.
  EXPECT_EQ(record().headquartersDown, false);
  EXPECT_EQ(fightToTheEnd().stars, fought.stars);
}

class Strikes : public Battle {
 protected:
  // Every test begins in the battle with all strikes still to be used. The two d1 stand far apart,
  // so that a strike on one leaves the other as it was for comparison.
  void SetUp() override {
    army({{"c10", 2}, {"m1", 1}, {"m2", 1}, {"m3", 1}, {"m4", 2}, {"m5", 2}});
    enemyBase({kHeadquarters,
               {"tower", "t1", 1, 10, 10},
               {"defense", "d1", 5, -10, -10},
               {"defense", "d1", 5, -10, 10}});
    attack();
  }
  // Effects and durations come from the configuration, so the expectations follow when its values
  // change. The kind must exist there, since the result is dereferenced.
  static const MissileModel& model(const char* kind) {
    return *currentSoldierConfig(true)->getMissileModelWithName(kind);
  }
};

TEST_F(Strikes, ShellsHitWhatStandsNearAndFallAgainInTheReplay) {
  DVBuilding* headquarters = building("basement", "basement");
  const int life = headquarters->getLife();
  drop("m1", 0, 1);
  fight(4);
  // Six hits in all reach the headquarters within the four seconds, and the record must count the
  // same loss.
  EXPECT_EQ(life - headquarters->getLife(), 6 * model("m1").getEffect());
  EXPECT_EQ(record().destroyedLife, life - headquarters->getLife());
  // Ending uploads the battle; only then is there a record to watch.
  commander->end();
  watchReplay();
  fight(4);
  EXPECT_EQ(record().destroyedLife, 6 * model("m1").getEffect());

  // The viewer's army may be the stronger one; the star still comes only from the record.
  building("basement", "basement")->beAttacked(unit(1e9f), 1);
  EXPECT_EQ(fightToTheEnd().stars, 0);
}

TEST_F(Strikes, Looks) {
  fight(2);  // the door opens
  CommandUI::shareInstance()->setVisible(false);
  // Stunned, so that it stays where m2 is about to come down.
  drop("c10", -8, 2)->stun();
  const std::tuple<const char*, int, int> kCasts[] = {
      {"m2", -8, 2}, {"m3", 2, -8}, {"m4", -10, -10}, {"m5", 11, 11}, {"m1", 0, 1}};
  for (const auto& [kind, x, y] : kCasts) drop(kind, x, y);
  lookAt(support::mapPoint(0, 0), 0.8f);
  for (const char* moment : {"falling", "landing", "spreading", "lasting"}) {
    // The pictures are taken 0.3, 1.4, 2.5 and 3.6 seconds after the drops.
    fight(moment[0] == 'f' ? 0.3 : 1.1);
    shot(std::string("strikes/") + moment);
  }
  EXPECT_FALSE(wasLogged("missing"));
}

TEST_F(Strikes, HealAndBoostOnlyThoseInsideAndOnlyForAWhile) {
  Soldier *inside = drop("c10", -20, 0), *outside = drop("c10", 0, -20);
  for (Soldier* each : {inside, outside}) {
    // Neither may walk into or out of the circle while the strikes last. Both are of one kind and
    // take the same share of damage, so the wounded life read from one holds for the other.
    each->stun();
    each->beAttacked(unit(static_cast<float>(each->getlife()) * 0.8f), 1);
  }
  const int wounded = inside->getlife();
  drop("m2", -20, 0);
  drop("m3", -20, 0);
  fight(5);
  EXPECT_GT(inside->getlife(), wounded);
  EXPECT_GT(inside->getattackDamage(), outside->getattackDamage());
  EXPECT_EQ(outside->getlife(), wounded);
  fight(12);
  const int healed = inside->getlife();
  // Two more seconds must heal nothing. As the life is still below its full value, it is the end
  // of the strike that stops the healing and not the limit.
  fight(2);
  EXPECT_EQ(inside->getlife(), healed);
  EXPECT_LT(healed, inside->getlifeBase());
  EXPECT_EQ(inside->getattackDamage(), outside->getattackDamage());
}

TEST_F(Strikes, StunsAndCracksLastUntilTheLastOfThemEnds) {
  const auto* tower = static_cast<DVTower*>(building("tower", "t1"));
  const std::vector<DVBuilding*> walls = currentBuildingSystem(false)->getBuildArrayByCategory("defense");
  const struct {
    const char* kind;
    int x, y;
    double landing;
    std::function<bool()> holds;
  } kCases[] = {{"m5", 11, 11, 0.52, [&] { return tower->isGuardPaused(); }},
                {"m4", -10, -10, 2.44, [&] { return walls[0]->getbattleBase()->getIsBeenEffect(); }}};
  for (const auto& each : kCases) {
    drop(each.kind, each.x, each.y);
    fight(2);
    drop(each.kind, each.x, each.y);
    // The second strike falls two seconds after the first. This wait ends one second after the
    // first has worn off and one before the second does, so the effect must still hold. Two
    // seconds later both are over. An effect cleared by the first to end would fail the first
    // check.
    fight(each.landing + model(each.kind).getBoostTime() - 1);
    EXPECT_TRUE(each.holds()) << each.kind;
    // The other wall is out of reach of every strike here and must stay untouched.
    EXPECT_FALSE(walls[1]->getbattleBase()->getIsBeenEffect());
    fight(2);
    EXPECT_FALSE(each.holds()) << each.kind;
  }
}

}  // namespace
