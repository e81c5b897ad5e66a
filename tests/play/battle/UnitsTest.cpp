/*
 * Drives single units through small staged battles and checks how they pick targets, hit, heal,
 * summon, get recorded and get replayed. A test first lays out a field or logs in, then places
 * units: some are sent to fight with put, others stand as dummies to be hit, counted or asked for
 * a target. Battle time moves by fight for a fixed span, or by waitUntil until a condition holds,
 * so the order of placing, waiting and checking decides what a check proves. Results are read as
 * life lost, as unit lists per side, or as the JSON that a battle uploads.
 */
#include "Classes/Custom/Soldier/UnitFrames.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/core/Json.h"
#include "Classes/map/DVFarmer.h"
#include "engine/system/Files.h"
#include "tests/play/battle/Skirmish.h"

namespace {

using Troops = Skirmish;

std::vector<std::string> plainArts() {
  std::vector<std::string> arts = troopKinds();
  // The erase has to come before the insert below, because h1 and h2 start with 'h' as well and
  // would be thrown out again.
  std::erase_if(arts, [](const std::string& kind) { return kind.starts_with('h'); });
  arts.insert(arts.end(), {"d104", "d105", "d106", "h1", "h2"});
  return arts;
}
// Filled during static initialisation, before a fixture exists, so troopKinds() has to work
// without a login.
const std::vector<std::string> kPlainArts = plainArts();

int living(const std::string& art) {
  return static_cast<int>(
      std::ranges::count(Soldiers::getAllUnDieSoldiersByOwner(true), art, &Soldier::getActionName));
}

TEST_F(Troops, TheConfigurationNamesTheBranchThatTheGameKnows) {
  logIn();
  for (const std::string& kind : troopKinds()) {
    SCOPED_TRACE(kind);
    const int branch = unitKind(artName(kind)).commanderGroup;
    // The branch number indexes the literal: 1 gives "s", 2 gives "t", 3 gives "a". A branch of 0
    // picks the blank, which no longer names one of the three.
    EXPECT_EQ(currentSoldierConfig(true)->getSoldierModelWithName(kind)->getType(),
              std::string(1, " sta"[branch]));
  }
}

TEST_F(Troops, EveryKindBringsAllItsFramesAndSounds) {
  logIn();
  // The golden names go into a copy, since appending to the list being looped over would
  // invalidate the loop.
  std::vector<std::string> arts = kPlainArts;
  for (const std::string& art : kPlainArts)
    if (*unitKind(art).golden) arts.push_back(unitKind(art).golden);
  for (const std::string& art : arts) {
    SCOPED_TRACE(art);
    wait(0.05);
    Pictures::shared().purgeUnused();  // no kind may live on the sheets of the one before
    const UnitKind& kind = Soldier::creatWithName(art)->kind();
    UnitFrames* frames = UnitFrames::of(art);
    // Steps run from 0 through walkFrames inclusive, so a kind with walkFrames 4 needs five
    // pictures in each direction. A spinning figure has just two directions to check.
    for (int direction = 1; direction <= (kind.figure.spins ? 2 : kFigureSectors); ++direction)
      for (int step = 0; step <= kind.figure.walkFrames; ++step) EXPECT_TRUE(frames->figure(step, direction));
    for (int sector = 1; sector <= (kind.fire.sixteenWays ? kFigureSectors : kShotSectors); ++sector) {
      // These checks read as "if the kind has it, the picture must be there": the left side is
      // true for a kind without a bullet, tracks or fire, and the lookup is then skipped.
      EXPECT_TRUE(!kind.bullet.form || frames->getBulletSpriteFrame(sector));
      EXPECT_TRUE(!kind.figure.leavesTracks || frames->tracks(sector));
      EXPECT_TRUE(!kind.fire.form ||
                  std::ssize(frames->getFireAnimationArray(sector)->frames) == kind.fire.frames);
    }
    EXPECT_TRUE(!kind.bullet.frames || std::ssize(frames->bulletInFlight()->frames) == kind.bullet.frames);
    EXPECT_TRUE(!kind.impact.frames || std::ssize(frames->impact()->frames) == kind.impact.frames);
    for (const char* sound : {kind.sound.attack, kind.sound.hit})
      EXPECT_TRUE(!sound || Files::shared().exists(std::string("Music/") + sound));
  }
}

TEST_F(Troops, EveryKindWalksUpFacesItsTargetAndHitsIt) {
  field({{"barracks", "b1", 10, 0, 0}});
  DVBuilding* barracks = building("barracks", "b1");
  int turn = 0;
  for (const std::string& art : kPlainArts) {
    // A healer would not hurt the barracks, and the wait below would run out.
    if (unitKind(art).heals()) continue;
    SCOPED_TRACE(art);
    barracks->getbattleBase()->setmaxLifeCfg(kTough);
    // Life is refilled for each kind, so a value below kTough means that the unit of this round
    // has struck.
    barracks->getbattleBase()->setlife(kTough);
    // The angle grows by 67 per tested kind (67, 134, 201 and so on), so the units come from
    // different sides and the facing check below sees many directions.
    Soldier* unit = put(art, barracks->position() + ellipseSidePos(380, 200, 67.f * ++turn));
    waitUntil([&] { return barracks->getbattleBase()->getlife() < kTough; }, 30);
    EXPECT_EQ(unit->direction(), Soldier::CalculateIndex(pointAngle(unit->position(), barracks->position())));
    unit->soldierDie();
    fight(2);
    EXPECT_EQ(unit->parent() != nullptr, unit->kind().isHero());  // the fallen hero stays
  }
}

TEST_F(Troops, AFavouriteBeatsADefenderAndADefenderAnyOtherBuilding) {
  field({{"barracks", "b1", 1, 3, 0}, {"storage", "s1", 1, 12, 0}});
  const Point start = cell(0, 0);
  // The last argument, 563, is the reach of the search; the dummies below stand on both sides of
  // that limit.
  const auto choice = [](const Soldier* unit, int targets = UnitValues::kGround) {
    return Soldiers::findTarget(unit, targets, true, false, 563);
  };
  Soldier *raider = dummy("c3", start), *rifle = dummy("c1", start);
  // One step beyond the reach: at 564 this defender is passed over, so the rifle falls back on the
  // barracks. The flyer is near enough but does not count for a search limited to kGround.
  dummy("c1", start + Point{-564, 0}, false);
  Soldier* flyer = dummy("c9", start + Point{0, 50}, false);
  EXPECT_EQ(choice(rifle), building("barracks", "b1"));
  EXPECT_EQ(choice(rifle, UnitValues::kBoth), flyer);

  // A distance of exactly 563 is still in reach. The next dummy stands equally far on the other
  // side, and the tie goes to the one placed first.
  Soldier* first = dummy("c1", start + Point{563, 0}, false);
  dummy("c1", start + Point{-563, 0}, false);
  EXPECT_EQ(choice(rifle), first);
  // The storage wins for c3 although the barracks are nearer and defenders stand in reach.
  EXPECT_EQ(choice(raider), building("storage", "s1"));
  first->setHidden(true);
  EXPECT_NE(choice(rifle), first);
}

TEST_F(Troops, WallsAreBrokenOnFootAndCrossedInTheAir) {
  std::vector<support::Built> base{{"storage", "s1", 1, -1, -1}};
  // The edge of a 9 by 9 square, 81 - 49 = 32 walls, closes the storage in without a gap.
  for (int x = -4; x <= 4; ++x)
    for (int y = -4; y <= 4; ++y)
      if (std::abs(x) == 4 || std::abs(y) == 4) base.push_back({"defense", "d1", 1, x, y});
  field(base);
  const auto walls = [](auto test) {
    return std::ranges::count_if(shownBuildingSystem()->getBuildArrayByCategory("defense"), test);
  };
  const auto scratched = [](const DVBuilding* wall) { return lost(wall) > 0; };
  DVBuilding* storage = building("storage", "s1");

  for (const char* art : {"c101", "c102"}) {
    Soldier* unit = put(art, cell(10, 0));
    // The capture takes the loss at the moment the wait starts, so the second flyer must do damage
    // of its own and cannot pass on that of the first.
    waitUntil([&, before = lost(storage)] { return lost(storage) > before; });
    unit->soldierDie();
    fight(1);
  }
  EXPECT_EQ(walls(scratched), 0);

  Soldier* raider = put("c3", cell(10, 0));
  waitUntil([&, before = lost(storage)] { return lost(storage) > before; }, 60);
  // Exactly one wall is down once the storage is hit: the raider opens a single gap and goes
  // through it.
  EXPECT_EQ(walls(&DVBuilding::isDead), 1);
  raider->soldierDie();

  // Comes from the opposite side, away from the gap that the raider made. The count of 3 below
  // includes the raider's wall, so the blast has to take at least two more.
  Soldier* sapper = put("c5", cell(-10, 0));
  waitUntil([&] { return sapper->isDead(); });
  EXPECT_GE(walls(&DVBuilding::isDead), 3);  // the blast takes its neighbours too
  EXPECT_EQ(std::ranges::count(sapper->recordedActions(), ActionDataObject::kDie,
                               [](auto& action) { return action->kind; }),
            1);
}

TEST_F(Troops, EachBlowHitsWhomItShould) {
  field({});
  struct Case {
    const char* art;
    int ground;  // how many it hits of four that stand together
    // Whether the blow also reaches a d106 hovering 30 aside and 22 up from the first of the four.
    bool flyer;
  };
  for (const Case& blow : {Case{"c1", 1, false},
                           {"c5", 4, false},
                           {"c103", 4, false},
                           {"c7", 4, true},
                           {"c106", 1, false},
                           {"h2", 3, false}}) {
    SCOPED_TRACE(blow.art);
    std::vector<Soldier*> crowd;
    // The four stand 8 apart. The shooter comes from x - 300, which makes crowd[0] the nearest,
    // and the wait below relies on that one being hit.
    for (float x : {0, 8, 16, 24}) crowd.push_back(dummy("c1", cell(0, 0) + Point{x, 0}, false));
    Soldier *flyer = dummy("d106", cell(0, 0) + Point{30, 22}, false),
            *apart = dummy("c1", cell(0, 0) + Point{120, 0}, false);
    put(blow.art, cell(0, 0) - Point{300, 0});
    waitUntil([&] { return lost(crowd[0]) > 0; });
    EXPECT_EQ(std::ranges::count_if(crowd, [](Soldier* unit) { return lost(unit) > 0; }), blow.ground);
    EXPECT_EQ(lost(flyer) > 0, blow.flyer);
    EXPECT_EQ(lost(apart), 0);
    // Both sides are cleared, or the dummies left over would draw the shots of the next case.
    for (bool side : {true, false})
      for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(side)) unit->soldierDie();
    fight(2);
  }
}

TEST_F(Troops, ABlowLandsAfterItsShooterHasFallen) {
  field({});
  Soldier *target = dummy("c1", cell(0, 0), false), *rocket = put("c2", cell(0, 0) + Point{150, 0});
  fight(0.1);
  // The shot must still be under way here; had it landed already, the rest would prove nothing
  // about a fallen shooter.
  ASSERT_EQ(lost(target), 0);
  hurt(rocket, 2 * kTough);
  fight(3);
  EXPECT_EQ(lost(target), rocket->getattackDamage());
  // A unit that is already dead answers a further blow with -1.
  EXPECT_EQ(rocket->beAttacked(target->getbattleBase(), 1), -1);
}

TEST_F(Troops, TheHealerGoesToTheWoundedAndHealsHeroesHalf) {
  field({});
  Soldier *well = dummy("c1", cell(0, 1)), *tank = dummy("c4", cell(10, 0)), *hero = dummy("h1", cell(10, 1));
  hurt(tank, 5000), hurt(hero, 5000);
  // The wounds are read back instead of assuming 5000, so the comparison holds whatever hurt
  // really took off.
  const int wound = lost(tank), heroWound = lost(hero);
  Soldier* healer = put("c8", cell(0, 0));
  waitUntil([&] { return lost(tank) < wound; });
  EXPECT_EQ(wound - lost(tank), healer->getattackDamage());
  // Tank and hero stand in neighbouring cells and are healed by the same pulse, the hero by half.
  EXPECT_EQ(heroWound - lost(hero), healer->getattackDamage() / 2);
  EXPECT_EQ(lost(well), 0);
}

TEST_F(Troops, ABoostDoesNotStackAndEndsAtItsOwnTime) {
  field({});
  Soldier *unit = dummy("c1", cell(0, 0)), *outside = dummy("c1", cell(9, 0));
  const int damage = unit->getattackDamage();
  // Pulses come at 0 and 0.9 seconds and the loop ends at 1.8. Damage is then doubled, not
  // fourfold. At 2.1 the boost is over, though the second pulse alone would have lasted until 2.9:
  // a repeated pulse neither adds to a running boost nor prolongs it.
  for (int pulse = 0; pulse < 2; ++pulse, fight(0.9)) Soldier::addAttributes(cell(0, 0), 100, 2, 2, 4);
  EXPECT_EQ(unit->getbattleBase()->getdamage(), 2 * damage);
  EXPECT_FLOAT_EQ(unit->getattackSpeed(), unit->getattackSpeedBase() / 4);
  EXPECT_EQ(outside->getattackDamage(), damage);
  fight(0.3);
  EXPECT_EQ(unit->getbattleBase()->getdamage(), damage);
}

TEST_F(Troops, AStunnedUnitGoesOnFromWhereItStood) {
  field({});
  Soldier* unit = put("c9", cell(15, -15));
  fight(1);
  unit->stun();
  const Point stood = unit->position();
  fight(4);
  EXPECT_EQ(unit->position(), stood);
  unit->releaseStun();
  fight(1);
  // One second after release it has gone one second's way. Making up for the four seconds of stun
  // would have carried it about five times as far.
  EXPECT_NEAR(unit->position().distance(stood), unit->getmoveSpeed(), 5);
}

TEST_F(Troops, AWalkerBurstsAndLeavesThreeOfItsColour) {
  field({});
  Soldier *walker = dummy("h14", cell(0, 0), true, 10), *near = dummy("c1", cell(1, 0), false),
          *far = dummy("c1", cell(5, 0), false);
  // The walker was given a life of 10, so 100 kills it.
  hurt(walker, 100);
  EXPECT_EQ(living("h104"), 3);
  // The three new units are the whole list: the fallen walker has left it, and the enemy dummies
  // are not in it.
  EXPECT_EQ(Soldiers::inField().size(), 3u);
  EXPECT_GT(lost(near), 0);
  EXPECT_EQ(lost(far), 0);
}

TEST_F(Troops, ASummonerFillsItsRanksInWaves) {
  field({});
  const SoldierModel* model = currentSoldierConfig(true)->getSoldierModelWithName("c105");
  const int inLand = model->getSummonlimitInLand();
  ASSERT_LE(inLand, 3);
  put("c105", cell(18, -18));
  fight(1.9);
  EXPECT_EQ(living("d105"), 0);
  fight(1.2);
  EXPECT_EQ(living("d105"), inLand);
  // Expects the newest entry in the field to be one of the summoned d105, not the summoner.
  hurt(Soldiers::inField().back(), kTough);
  // The first wave comes between 1.9 and 3.1 seconds. With a cooldown of 10 the next is due
  // between 11.9 and 13.1; the checks fall at 11.1, still one short, and at 14.1, full again.
  fight(model->getSummonCollDownTime() - 2);
  EXPECT_EQ(living("d105"), inLand - 1);
  fight(3);
  EXPECT_EQ(living("d105"), inLand);
}

TEST_F(Troops, DefendersLeaveTheBastionForWhoComesNearAndAreCountedWhenTheyFall) {
  field({{"bastion", "b1", 3, 0, 0}}, {{"c1", 3}});
  dummy("c4", cell(20, -20));
  fight(2);
  EXPECT_TRUE(Soldiers::getAllEnemySoldiers().empty());

  Soldier* intruder = dummy("c4", cell(6, 1));
  waitUntil([&] { return lost(intruder) > 0; });
  const Soldiers::Found out = Soldiers::getAllEnemySoldiers();
  ASSERT_EQ(out.size(), 3u);
  EXPECT_TRUE(out[0]->visible());
  // The second defender is struck twice, yet the expected count is 2 and not 3: a fallen one is
  // counted once.
  for (int fallen : {0, 1, 1}) hurt(out[fallen], kTough);
  Json::Value first, second;
  Soldiers::getAllianceDieSoldierJson(first);
  // Reading the fallen also empties the list, so a second read yields null.
  Soldiers::getAllianceDieSoldierJson(second);
  EXPECT_EQ(first, json::parse(R"({"fbastion": {"c1": {"3": 2}}})"));
  EXPECT_TRUE(second.isNull());
}

TEST_F(Troops, DefendersOfAFallenBastionStayInside) {
  field({{"bastion", "b1", 3, 0, 0}}, {{"c1", 3}});
  building("bastion", "b1")->beAttacked(dummy("c4", cell(20, -20))->getbattleBase(), 1000);
  // The same cell as drew the defenders out of a standing bastion in the test before.
  Soldier* intruder = dummy("c4", cell(6, 1));
  fight(5);
  EXPECT_EQ(lost(intruder), 0);
}

TEST_F(Troops, ADefendingHeroTakesOverFromHisFigureInTheVillage) {
  field({{"herohall", "h1", 1, 0, 0}});
  ASSERT_EQ(DVFarmer::heroWalkers("h1").size(), 1u);
  DVFarmer* figure = DVFarmer::heroWalkers("h1")[0];
  fight(3);
  Soldier* hero = Soldiers::getAllEnemySoldiers().at(0);
  // Until an intruder comes, the hidden hero keeps to the spot of the visible figure, so the swap
  // happens without a jump.
  EXPECT_LT(hero->position().distance(figure->position()), 3);
  EXPECT_TRUE(figure->visible() && !hero->visible());
  Soldier* intruder = dummy("c4", cell(8, 0));
  waitUntil([&] { return lost(intruder) > 0; });
  EXPECT_TRUE(!figure->visible() && hero->visible());
}

TEST_F(Troops, AUnitUnderFireCallsThoseWithNothingBetterToDo) {
  field({{"barracks", "b1", 10, 0, 0}, {"storage", "s1", 10, 0, 6}});
  Soldier *victim = put("c1", cell(5, 1)), *comrade = put("c1", cell(5, 0)), *raider = put("c3", cell(4, 7));
  fight(4);
  // Both must be busy with a building first, or the comrade's later change of target would not
  // show that he was called.
  ASSERT_TRUE(victim->getbuildingTarget() && comrade->getbuildingTarget());
  Soldier* enemy = put("c2", cell(9, 2), false);
  waitUntil([&] { return comrade->getsoldiertarget() == enemy; });
  EXPECT_EQ(raider->getbuildingTarget(), building("storage", "s1"));
}

TEST_F(Troops, TheRecordTellsEachEntrySearchAndDeathOnce) {
  field({{"barracks", "b1", 10, 0, 0}});
  CommandUI::setBattlePassTime(500);
  Soldier* unit = put("h7", {1500.7f, 900.2f});
  Soldiers::tick(600);
  Soldiers::setThrowAllianceInfo(550, 2550, {10.9f, 20});
  Soldiers::tick(700);
  unit->soldierDie();
  Json::Value first, second;
  for (Json::Value* record : {&first, &second})
    Soldiers::getSoldierJson(*record), Soldiers::getThrowAllianceJson(*record);
  // Coordinates are cut to whole numbers, 1500.7 to 1500 and 10.9 to 10. Entry and death both
  // carry 500, the battle pass time, not the 600 and 700 given to tick. The search (7) stands
  // there once despite two ticks.
  EXPECT_EQ(first, json::parse(R"({"s": {"1.c7.1": [[6, 500, 1500, 900], [7, 1500, 900], [4, 500]]},
                                   "a": {"t": 550, "x": 10, "y": 20, "et": 2550}})"));
  EXPECT_TRUE(second.isNull());
}

TEST_F(Troops, AReplayedUnitEntersAndDiesOnlyAsRecorded) {
  field({});
  CommandUI::setIsReplay(true);
  CommandUI::setReplaySubTime(60000);
  CommandUI::setBattlePassTime(0);
  // Only soldier 7 is well formed. The others lack a part of the key, name no troop, carry an
  // extreme id or hold no list; they are due at 0, so accepting one would show in the first check
  // at 0.9 seconds.
  Soldiers::initReplayData(
      json::parse(R"({"s": {"7.c1.1": [[6, 1000, 1500, 900], [9], [4, 3000]], "8.c1": [[6, 0, 1, 1]],
      "9.m1.1": [[6, 0, 1, 1]], "10.x/y.1": [[6, 0, 1, 1]], "2147483647.c1.1": [[6, 0, 1, 1]], "11.c1.1": 5}})"));
  fight(0.9);
  EXPECT_TRUE(Soldiers::inField().empty());
  fight(0.2);
  ASSERT_EQ(Soldiers::inField().size(), 1u);
  Soldier* unit = Soldiers::inField()[0];
  EXPECT_EQ(unit->getsoldierID(), 7);
  hurt(unit, kTough);
  fight(1.7);
  // At 2.8 seconds a deadly blow has left the unit with 1 life, because its recorded death is due
  // at 3.0; at 3.2 it is dead.
  EXPECT_EQ(unit->getlife(), 1);
  fight(0.4);
  EXPECT_TRUE(unit->isDead());
}

}  // namespace
