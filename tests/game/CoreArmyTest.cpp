// Troops, commanders, missiles and equipment: what they are worth, to the last digit.
#include <gmock/gmock.h>

#include "Classes/core/DvConfig.h"
#include "tests/game/CoreStage.h"

namespace {

// Every attribute begins at 100 and gains 10 with the first level, 20 with the second; the top aptitude gains
// ten times that. Damage comes every 1.2 seconds.
constexpr const char* kTables = R"({
  "changeSoilderAttr": {"lasttime": 86400, "to": 30},
  "soilders": {
    "c1": {"1": {"resource": {"rb": 5}, "type": "s", "atkSpeed": 1200, "isAir": 0, "isRange": true,
                 "_data": {"h": 2, "t": 30, "ft": [1]}},
           "2": {"resource": {"rb": 7}, "ur": {"rb": 70}, "uh": 60, "tcLevel": 4},
           "3": {"resource": {"rb": 9}, "ur": {"rb": 90}, "uh": 90, "tcLevel": 5}},
    "c8": {"1": {"atkSpeed": 1000}},
    "c103": {"1": {"atkSpeed": 0}, "2": {"tcLevel": 3, "resource": {"rc": 4}}},
    "c104": {"1": {"summonTime": 9, "summonLimitMax": 2, "summonStateAtk": 1.5},
             "2": {"summonTime": 8, "summonLimitMax": 3, "summonStateAtk": 7}}},
  "soilderP": {
    "soilders.c1": {
      "d": {"1": {"base": [100], "addValue": {"1": 10, "2": 20}}, "4": {"base": [400], "addValue": {"1": 100, "2": 200}}},
      "df": {"1": {"base": [100], "addValue": {"1": 10, "2": 20}}},
      "l": {"1": {"base": [1000], "addValue": {"1": 10, "2": 20}}},
      "s": {"1": {"base": [50]}}},
    "soilders.c8": {"d": {"1": {"base": [100]}}}},
  "equipment": {"e10": {"1": {"sLevel": 1, "target": "d", "sell": 11, "n": "e11"},
                        "2": {"percent": 90, "sell": 12, "_need": {"credit": 20, "gold": 2}}},
                "e11": {"1": {"sLevel": 5, "percent": 70, "sell": 21, "_need": {"credit": 50, "gold": 5}}},
                "tiny": {"1": {}}, "top": {"1": {"sell": 99}}},
  "equipmentP": {"e10": {"3": {"base": [10], "addPercent": {"2": 2.5, "5": 4}}}, "e11": {"4": {"base": [40]}},
                 "tiny": {"1": {"base": [0.3]}}, "top": {"4": {"base": [50]}}},
  "missile": {"m1": {"1": {"_data": {"t": 100, "d": 50, "r": 3}, "resource": {"rb": 10}},
                     "2": {"_data": {"d": 70, "ut": 5}, "resource": {"rb": 20}, "uresource": {"rb": 200},
                           "_need": {"techcenter.tc1": [4]}}},
              "m2": {"1": {"_data": {"d": 50}}},
              "m3": {"1": {"_data": {"sBoost": 0.1, "dBoost": 0.2, "boostTime": 5}},
                     "2": {"_data": {"sBoost": 0.3, "dBoost": 0.4, "boostTime": 6}},
                     "3": {"_data": {"sBoost": 0.5, "dBoost": 0.6, "boostTime": 7}}},
              "m4": {"1": {"_data": {"boostTime": 5, "dBoost": 0.2}}, "2": {"_data": {"boostTime": 8, "dBoost": 0.5}}}},
  "soilderBuff": {"b1": {"sdm": 0.1, "m": 0.2, "ss": 0.249, "as": 0.2485}},
  "hero": {"maxHeroNum": {"h1": 3, "h2": 3}, "commandLv": {"maxlv": 60}, "init": {"h1": {"id": 5, "c": "o1"}},
           "data": {"h1": {"o1": {"p": 1, "atrAtk": [9000000, 0], "atrDef": [4500000, 0], "realtion": [1, 0, 0, 0]},
                           "even": {"atrAtk": [45000000, 0], "atrDef": [45000000, 0], "atrHlp": [45000000, 0],
                                    "atrCri": [45000000, 0], "realtion": [1, 2]}}}}})";

// Because the tables use round numbers, an expected value can be worked out by hand: the aptitude
// picks the column of gains, the level decides how many of them are added to the base.
class ArmyTest : public CoreStage {
 protected:
  ArmyTest() : CoreStage(kTables) {}

  // Pieces 1 and 2 are equal, 10 percent each, so tests can wear two at once. Piece 3 is worth 0.3
  // percent, small enough to round away.
  void SetUp() override {
    CoreStage::SetUp();
    base = ownBase();
    base->setItems({}, json::parse(R"({"equipment": {
        "1": {"name": "e10", "level": 1}, "2": {"name": "e10", "level": 1}, "3": {"name": "tiny", "level": 1}}})"));
  }

  // The own army with commanders {type: …} at the positions from 1 on.
  SoldierConfig* army(const std::vector<std::string>& commanders = {}, const char* troops = "") {
    // An empty `troops` stands for the usual army: c1 at level 1 with aptitude 1 throughout. Each
    // call replaces the army of `base`, so base->getSoldierConfig() afterwards is the one made
    // last.
    SoldierConfig* made = base->setArmy(json::parse(*troops ? troops : R"({"soilders.c1": {"level": 1,
        "attr": {"d": {"_p": 1, "base": 100}, "df": {"_p": 1, "base": 100}, "l": {"_p": 1, "base": 1000},
                 "s": {"_p": 1, "base": 50}}}})"));
    Json::Value heroes;
    // Position and hero id are the same number, i + 1. The commander's name goes into the hero's
    // "c", which selects its entry in the hero table.
    for (size_t i = 0; i < commanders.size(); ++i) {
      const std::string id = std::to_string(i + 1);
      heroes["d"]["h1"]["data"][id]["c"] = commanders[i];
      heroes["deploy"][id]["hid"] = static_cast<int>(i + 1);
      heroes["deploy"][id]["type"] = "h1";
    }
    made->setHeroInfo(heroes);
    return made;
  }
  // Makes a model outside any army, so the effects of commanders do not reach it unless a test
  // sets them.
  static SoldierModel* fresh(const char* type, int level = 1) {
    return SoldierModel::createWithLevel(level, type);
  }

  RefPtr<OwnBase> base;
};

TEST_F(ArmyTest, KindsThatTheReplyLacksAreMadeNew) {
  // The level of c1 is text and is still read as 7. The records for c2 and d104 are not taken
  // over, so those two come out as new models, just as kinds that the reply does not name at all.
  SoldierConfig* roster = base->setArmy(json::parse(R"({"soilders.c1": {"_c": 4, "level": "7", "lst": 9,
      "attr": {"d": {"equipment": 1}}}, "soilders.c2": {"lst": 9}, "soilders.d104": {"_c": 4}, "c3": {"_c": 4},
      "soilders.": {}})"));
  EXPECT_EQ(roster->getSoilders().size(), 10u + 5 + 6 + 3 + 6);
  const SoldierModel* first = roster->getSoldierModelWithName("c1");
  EXPECT_EQ(first->getC(), 4);
  EXPECT_EQ(first->getLevel(), 7);
  EXPECT_EQ(first->getLastFreeTransform(), 9);
  EXPECT_EQ(roster->getSoldierModelWithName("c2")->getLastFreeTransform(), 0);
  EXPECT_EQ(roster->getSoldierModelWithName("c2")->getLevel(), 1);
  EXPECT_EQ(roster->getSoldierModelWithName("d104")->getC(), 0);
  EXPECT_EQ(roster->getSoldierModelWithName("c3")->getC(), 0) << "a name without its prefix is none of ours";
  // Loading a soldier whose attribute names a piece of equipment also marks that piece as owned by
  // the soldier. The items must therefore be there before the army, as SetUp does it.
  EXPECT_EQ(base->getItemConfig()->getEquipmenModel("1")->getOwner(), "soilders.c1");
  // An empty reply gives an army without any kinds, not one of thirty new models.
  EXPECT_TRUE(base->setArmy({})->getSoilders().empty());
}

TEST_F(ArmyTest, KindsHaveTheirClassAndCurrency) {
  const struct {
    const char* type;
    int soldierClass;
    bool dark;
  } cases[] = {{"c1", 1, false}, {"c10", 2, false}, {"c101", 3, true},  {"c103", 2, true},
               {"c9", 3, false}, {"h6", 0, false},  {"d104", 0, false}, {"d106", 3, false}};
  for (const auto& row : cases) {
    const SoldierModel* model = SoldierModel::createNew(row.type);
    EXPECT_EQ(model->getClass(), row.soldierClass) << row.type;
    EXPECT_EQ(model->getIsDark(), row.dark) << row.type;
    EXPECT_EQ(model->getResType(), row.dark ? "rc" : "rb") << row.type;
  }
  // A model created from an empty record keeps class 0, whereas createNew gives the same kind
  // class 3.
  EXPECT_EQ(SoldierModel::create({}, "d106")->getClass(), 0);
}

TEST_F(ArmyTest, GradesOfAptitudes) {
  SoldierModel* model = SoldierModel::createNew("c1");
  // The grade is not a plain sum of the aptitudes: 2, 4, 4, 4 add up to 14 and give 4, while 4, 4,
  // 4, 1 add up to 13 and give 5. Values outside the known range, such as 0 and 9, fall back to
  // grade 1.
  const struct {
    std::array<int, 4> aptitudes;
    int grade;
  } cases[] = {{{1, 1, 1, 1}, 1}, {{2, 1, 1, 1}, 1}, {{2, 2, 2, 2}, 2}, {{2, 4, 4, 4}, 4},
               {{3, 3, 4, 3}, 5}, {{4, 4, 4, 1}, 5}, {{0, 9, 4, 4}, 1}};
  for (const auto& [aptitudes, grade] : cases) {
    const auto [damage, defence, life, speed] = aptitudes;
    model->setDP(damage);
    model->setDfP(defence);
    model->setLP(life);
    model->setSP(speed);
    EXPECT_EQ(model->gradeBeforeTransform(), grade) << damage << defence << life << speed;
  }
}

TEST_F(ArmyTest, ATransformationIsOfferedAndTaken) {
  // Without an offer the later grade is 0, and taking the change leaves the model as it was.
  SoldierModel* model = fresh("c1");
  EXPECT_EQ(model->gradeAfterTransform(), 0);
  model->useChangeInfo();
  EXPECT_EQ(model->getDP(), 1) << "nothing was offered";
  // The offer covers damage and defence only, so life and speed have no new values of their own.
  model->setChange(json::parse(R"({"d": {"_p": 4, "base": 410}, "df": {"_p": 1, "base": 100}})"));
  EXPECT_EQ(model->gradeAfterTransform(), 2);
  // Both comparisons show the damage at the top level, not at the present one: 100 + 10 + 20 = 130
  // before, and 410 + 100 + 200 = 710 with the gains of aptitude 4.
  EXPECT_EQ(model->transformBeforeValues().d, 130);
  EXPECT_EQ(model->transformAfterValues().d, 710);
  // Taking the offer moves base and aptitude into the model, which is still at level 1: 410 now
  // and 410 + 100 at the next level. The offer is then cleared, so it cannot be taken twice.
  model->useChangeInfo();
  EXPECT_EQ(model->getDamage(), 410);
  EXPECT_EQ(model->getNextDamage(), 510);
  EXPECT_TRUE(model->getChange().isNull());
}

TEST_F(ArmyTest, ValuesOfTheLevels) {
  // At level 2 one gain has been added, 100 + 10 = 110, and the next level adds 20 more. The
  // costs, time and laboratory level of an upgrade are read from the row of level 3, the level to
  // be reached.
  const SoldierModel* model = fresh("c1", 2);
  EXPECT_EQ(model->getDamage(), 110);
  EXPECT_EQ(model->getPerSecondDamage(), 92) << "91.67, rounded";
  EXPECT_EQ(model->getNextDamage(), 130);
  EXPECT_EQ(model->getNextLife(), 1030);
  EXPECT_EQ(model->getNeedResure(), 7);
  EXPECT_EQ(model->getNextRes(), 9);
  EXPECT_EQ(model->getUpgradeNeedRes(), 90);
  EXPECT_EQ(model->getUpgradeNeedTime(), 90);
  EXPECT_EQ(model->getNextLevelNeedTcLevl(), 5);
  EXPECT_EQ(model->calculateMaxParamWithNameAndType("d"), 400) << "its own base, the top aptitude's gains";
  // The damage per second of that maximum: 400 / 1.2 = 333.3, rounded to 333.
  EXPECT_EQ(model->calculateMaxParamWithNameAndType("db"), 333);
  EXPECT_EQ(model->calculateMaxParamWithNameAndType("x"), 0);
  EXPECT_EQ(model->getMaxResure(), 9);

  // At the top level there is no next row, so each of these values is 0; adding them up checks
  // them in one go.
  const SoldierModel* top = fresh("c1", 3);
  EXPECT_EQ(top->getNextDamage() + top->getNextPerSecondDamage() + top->getNextDefense() +
                top->getNextLife() + top->getNextRes() + top->getUpgradeNeedRes() +
                top->getUpgradeNeedTime() + top->getNextLevelNeedTcLevl(),
            0);
  EXPECT_EQ(fresh("c103")->getPerSecondDamage(), 0) << "no interval, no hits";
  const SoldierModel* summoner = fresh("c104", 2);
  EXPECT_EQ(summoner->getSummonCollDownTime(), 8);
  EXPECT_EQ(summoner->getSummonMaxlimit(), 3);
  EXPECT_EQ(summoner->getSummonsoldierDam(), 1.5f) << "the first level's at every level";
  // A kind without tables has no values and still answers 0 at a level above the first.
  EXPECT_EQ(fresh("unknown", 3)->getDamage(), 0);
}

TEST_F(ArmyTest, BuffedSpeedIsRoundedToHundredthsFirst) {
  Json::Value ends;
  ends["soilderBuff"] = kNow + 10;
  base->setBuffs(ends);
  SoldierModel* model = fresh("c1");
  // With the base at 4, the own side's buff of 0.249 gives 4.996. Rounded to hundredths this is
  // 5.00, and dropping the fraction leaves 5. The alliance's 0.2485 gives 4.994, then 4.99, and so
  // 4. Dropping the fraction straight away would give 4 in both cases.
  model->setSBase(4);
  model->calculateSValue();
  EXPECT_EQ(model->getSpeed(), 5) << "4.996";
  model->setBelongIsPlayer(kSideAlliance);
  EXPECT_EQ(model->getSpeed(), 4) << "4.994";
}

TEST_F(ArmyTest, EquipmentCompounds) {
  SoldierModel* model = fresh("c1");
  // The second piece works on the result of the first: 10 percent of 200 is 20, then 10 percent of
  // 220 is 22, together 42. A plain sum of percentages would give 40.
  model->setDBase(200);
  model->equipmentWithInfo("1", "d");
  EXPECT_EQ(model->getAddDamege(), 20);
  model->equipmentWithInfo("2", "s");
  EXPECT_EQ(model->getAddDamege(), 42);
  EXPECT_EQ(model->getRealDamage(), 242);
  EXPECT_EQ(model->getAddLife(), 100) << "the speed slot counts for all";
  model->takeOffEquipmentWithInfo("d");
  EXPECT_EQ(model->getAddDamege(), 20);
  // Emptying a slot that is already empty changes nothing.
  model->takeOffEquipmentWithInfo("s");
  model->takeOffEquipmentWithInfo("s");
  EXPECT_EQ(model->getAddDamege(), 0);
  model->setDBase(100);
  // 0.3 percent of 100 is 0.3 and would round to 0, so a worn piece is given at least 1.
  model->equipmentWithInfo("3", "d");
  EXPECT_EQ(model->getAddDamege(), 1) << "a bonus is never 0";
  // An unknown piece put into the damage slot takes the place of piece 3 and brings no bonus. A
  // slot that does not exist adds nothing either.
  model->equipmentWithInfo("gone", "d");
  model->equipmentWithInfo("1", "head");
  EXPECT_EQ(model->getAddDamege(), 0);
}

TEST_F(ArmyTest, BuffsOfTheSide) {
  Json::Value ends;
  ends["soilderBuff"] = kNow + 10;
  base->setBuffs(ends);
  SoldierModel* model = fresh("c1");
  // The 10 percent on damage reaches the own side alone. The last row uses a side outside the
  // named ones and must simply get no buff.
  const std::map<int, int> cases{{kSideOther, 100}, {kSideOwn, 110}, {kSideAlliance, 100}, {3, 100}};
  for (const auto& [side, damage] : cases) {
    model->setBelongIsPlayer(side);
    EXPECT_EQ(model->getDamage(), damage) << side;
  }
  EXPECT_EQ(fresh("c8")->getDamage(), 100) << "takes no damage buff";
}

TEST_F(ArmyTest, CommandersStrengthenTheirKinds) {
  // Without commanders each position has no effect, and neither does position 7.
  const SoldierConfig* none = army();
  EXPECT_EQ(none->getCommanderAddEffect(1).atk, 0);
  EXPECT_EQ(none->getCommanderAddEffect(7).atk, 0);

  SoldierConfig* one = army({"o1"});
  // The expected damage effects fit the curve 5x / (x + 45,000,000). The 9,000,000 of "o1" give 5
  // * 9 / 54 = 0.8333, and its second weight of 0 leaves the tanks with nothing.
  EXPECT_EQ(one->getCommanderEffectSoldier().atk, 0.8333334f);
  EXPECT_EQ(one->getCommanderEffectSoldier().def, 0.18518519f);
  EXPECT_EQ(one->getCommanderEffectTank().atk, 0);
  // 100 * 1.8333 is 183.3, so 183. Defence is treated differently: the value itself stays 100, and
  // the commander's share is reported as a reduction.
  EXPECT_EQ(one->getSoldierModelWithName("c1")->getDamage(), 183);
  EXPECT_EQ(one->getSoldierModelWithName("c1")->getDefRdc(), 0.18518519f);
  EXPECT_EQ(one->getSoldierModelWithName("c1")->getDefense(), 100);

  // 45,000,000 lies at the middle of the curve, so the effect is 5 / 2 = 2.5.
  const CommanderEffect even = army({"even"})->getCommanderEffectSoldier();
  EXPECT_EQ(even.atk, 2.5f);
  EXPECT_EQ(even.hlp, 2.5f);
  EXPECT_EQ(even.cri, 1);
  EXPECT_EQ(even.def, 0.5555556f);
  EXPECT_EQ(base->getSoldierConfig()->getSoldierModelWithName("c1")->getCrit(), 100);
  // The weight 2 for tanks doubles the attribute first, and 90,000,000 give 5 * 90 / 135 = 3.33.
  // Doubling the finished effect would give 5.
  EXPECT_FLOAT_EQ(base->getSoldierConfig()->getCommanderEffectTank().atk, 5 * 2 / 3.0f)
      << "weighted before the curve";
  EXPECT_EQ(base->getSoldierConfig()->getBuildingBloodAddPoint().atk, 0) << "a missing weight";

  Json::Value buff;
  buff["pert"] = 0.2;
  // A buff whose end equals the present moment is over, so the effect stays 2.5. One second more
  // and it counts: 2.5 * 1.2 = 3.
  buff["et"] = kNow;
  DvGM::shared()->setAllianceBuffInfo(buff);
  EXPECT_EQ(army({"even"})->getCommanderEffectSoldier().atk, 2.5f);
  buff["et"] = kNow + 1;
  DvGM::shared()->setAllianceBuffInfo(buff);
  EXPECT_EQ(army({"even"})->getCommanderEffectSoldier().atk, 3);
}

TEST_F(ArmyTest, AModelCountsWithTheBaseForWhichItFightsWhateverIsShown) {
  Json::Value ends;
  ends["soilderBuff"] = kNow + 10;
  base->setBuffs(ends);
  SoldierConfig* own = army({"o1"});
  SoldierModel* model = own->getSoldierModelWithName("c1");
  const int damage = model->getDamage(), next = fresh("c1")->getNextDamage();
  // Makes sure that both the commander and the buff are at work; otherwise the comparisons below
  // could hold without proving anything.
  ASSERT_GT(damage, 183);

  OtherBase* enemy = otherBase();
  const SoldierConfig* other = enemy->setArmy(json::parse(R"({"soilders.c8": {}})"));
  // Recomputing after the enemy base exists must give the same values, and a new model made
  // without naming a base still counts with the own one. Naming the enemy gives the plain 100.
  own->resetCommanderEffect();
  EXPECT_EQ(model->getDamage(), damage);
  EXPECT_EQ(fresh("c1")->getDamage(), damage);
  EXPECT_EQ(fresh("c1")->getNextDamage(), next);
  EXPECT_EQ(SoldierModel::createWithLevel(1, "c1", enemy)->getDamage(), 100);
  // The piece is looked up among the own items even with the other base in play.
  model->equipmentWithInfo("1", "d");
  EXPECT_GT(model->getAddDamege(), 0) << "the enemy has no such piece";

  // The reverse case: the own base is shown, and setting the level makes the enemy's model count
  // again. It must not pick up the own buff or commander.
  DvGM::shared()->setCurIsPlayer(true);
  other->getSoldierModelWithName("c1")->setLevel(1);
  EXPECT_EQ(other->getSoldierModelWithName("c1")->getDamage(), 100);
}

TEST_F(ArmyTest, ACommandersFactorAndAHerosSkillMultiply) {
  SoldierConfig* roster = army({"o1"});
  SoldierModel* model = roster->getSoldierModelWithName("c1");
  // The two factors multiply: 100 * 1.8333 * 1.2 = 220, where adding them would give 203. The
  // values are recomputed by calculateAllValue after the skills are set. Life has no commander
  // factor here, so 1000 * 1.1 = 1100.
  model->setHeroEffectD(0.2f);
  model->setHeroEffectL(0.1f);
  model->calculateAllValue();
  EXPECT_EQ(model->getDamage(), 220);
  EXPECT_EQ(model->getPerSecondDamage(), 183);
  EXPECT_EQ(model->getLife(), 1100);
}

TEST_F(ArmyTest, Deployment) {
  SoldierConfig* roster = base->setArmy(json::parse(R"({"soilders.c1": {}})"));
  // Position 1 is an empty record and position 3 a number, and both must read as free. Position 2
  // leads to hero 1001, the same object that the list of heroes holds.
  roster->setHeroInfo(json::parse(R"({"soul": 4, "jf": 5, "window": {"jf": 1},
      "deploy": {"1": {}, "2": {"hid": 1001, "type": "h2", "c": "o9"}, "3": 0}, "d": {"h2": {"data": {"1001": {"c": "o9"}}}}})"));
  EXPECT_EQ(roster->getSoulNum(), 4);
  EXPECT_TRUE(roster->isHasCommander());
  EXPECT_EQ(roster->getCommanderModel(1), nullptr);
  HeroModel* hero = roster->getHeroModel("1001");
  ASSERT_NE(hero, nullptr);
  EXPECT_EQ(roster->getCommanderModel(2), hero);
  EXPECT_EQ(roster->getCommanderModel(3), nullptr);
  EXPECT_EQ(roster->getHeroPosition(hero), 2);
  EXPECT_EQ(hero->getStatus(), kHeroStGeneral);
  // The table allows 3 places and one was bought, which makes 4. As long as there is no hero hall,
  // one is taken off.
  EXPECT_EQ(roster->getMaxNearHeroNum(), 3) << "one place fewer until the hall stands, one bought";
  base->build<DVHeroHall>("herohall.h1");
  // The first hero of h1 gets the id 5 from the table and becomes the second hero beside 1001.
  roster->firstHeroWithInfo("h1");
  EXPECT_EQ(roster->getMaxNearHeroNum(), 4);
  EXPECT_EQ(roster->getBuildingHeroModel("h1"), roster->getHeroModel("5", "h1"));
  EXPECT_EQ(roster->allHeroseCount(), 2);
}

TEST_F(ArmyTest, TrainingStatus) {
  SoldierConfig* roster = army();
  // The laboratory stands at 3, and level 2 of c1 needs 4. The building is kept as a pointer so
  // that its level can be changed between the checks.
  Building* tech = base->build("techcenter.tc1", 3);
  PlayerNetAccount* account = base->getAccount();
  account->setBarrackLevel(10);
  account->setBarrack2Level(2);
  // A barracks level of 10 is not enough by itself: the kind stays locked until unlockSoldie has
  // been called. The call with INT_MAX must pass without harm.
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(1), SoldierConfig::kLocked);
  roster->unlockSoldie(INT_MAX);
  roster->unlockSoldie(10);
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(1), SoldierConfig::kTechTooLow);
  tech->level = 4;
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(1), SoldierConfig::kCanUpgrade);
  // With the last level reached, the status is "at top" whatever the laboratory has.
  roster->getSoldierModelWithName("c1")->setLevel(3);
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(1), SoldierConfig::kAtTop);
  tech->level = 2;
  // Kind 103 depends on the level of the second barracks: locked at 2, open at 3. The laboratory
  // at 2 is then still below the 3 that it needs.
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(103), SoldierConfig::kLocked);
  account->setBarrack2Level(3);
  EXPECT_EQ(roster->getSoldierTrainingStatusWithSoldier(103), SoldierConfig::kTechTooLow);

  // The counts of the known missiles are added up, 7 + 2 = 9, and the entry "x" is skipped. All
  // five kinds of the table are listed, although the reply names two.
  roster->setMissileInfo(
      json::parse(R"({"missile.m1": {"l": 1, "n": 7}, "missile.m2": {"l": 1, "n": 2}, "x": 1})"));
  EXPECT_EQ(account->getMissileNumber(), 9);
  EXPECT_EQ(roster->getMissiles().size(), 5u);
  // A maximum of 3 opens m1 to m3 and leaves m4 locked. m1 needs laboratory level 4 and has 2,
  // while m2 has a single level in the table and is thus at its top.
  account->setMaxMissileNumber(3);
  EXPECT_EQ(roster->getMissileStatusWithSoldier("m4"), SoldierConfig::kLocked);
  EXPECT_EQ(roster->getMissileStatusWithSoldier("m1"), SoldierConfig::kTechTooLow);
  EXPECT_EQ(roster->getMissileStatusWithSoldier("m2"), SoldierConfig::kAtTop);
  roster->setMissileInfo({});
  EXPECT_EQ(account->getMissileNumber(), 0);
}

TEST_F(ArmyTest, TheHeroesOfAStageDoNotStrengthenItsTroops) {
  OtherBase* enemy = otherBase();
  SoldierConfig* roster = enemy->setArmy(json::parse(R"({"soilders.c1": {}})"));
  EXPECT_EQ(roster->getSoldierModelWithName("c1")->getBelongIsPlayer(), kSideOther);
  SoldierModel* model = roster->getSoldierModelWithName("c1");
  model->setHeroEffectD(0.5f);
  // While the flag is set, resetting leaves the hero effects untouched. Without it, the same call
  // on an army that has no commanders clears them to 0.
  DvGM::shared()->setIsAllianceFuBen(true);
  roster->resetCommanderSoldierEffect();
  EXPECT_EQ(model->getHeroEffectD(), 0.5f) << "left as it was";
  DvGM::shared()->setIsAllianceFuBen(false);
  roster->resetCommanderSoldierEffect();
  EXPECT_EQ(model->getHeroEffectD(), 0);
}

TEST_F(ArmyTest, MissilesOfEachKind) {
  Json::Value ends;
  ends["soilderBuff"] = kNow + 10;
  base->setBuffs(ends);
  Json::Value record;
  record["l"] = 1;
  // The running buff adds 20 percent: 50 becomes 60 and the next level's 70 becomes 84. The needed
  // laboratory level 4 comes from the row of level 2.
  MissileModel* m1 = MissileModel::create(record, "m1");
  EXPECT_EQ(m1->getEffect(), 60);
  EXPECT_EQ(m1->getNextEffect(), 84);
  EXPECT_EQ(m1->getTime(), 100);
  EXPECT_EQ(m1->getNextLevelNeedTcLevl(), 4);
  m1->setLevel(2);
  EXPECT_EQ(m1->getEffect(), 84);
  EXPECT_EQ(m1->getRes(), 20);
  EXPECT_EQ(m1->getNextEffect() + m1->getNextRes() + m1->getUpgradeNeedRes() + m1->getNextLevelNeedTcLevl(),
            0);
  EXPECT_EQ(m1->getTime(), 100) << "stays that of the level at which it was loaded";
  // The same 50 of damage stays 50 for m2, since the missile buff does not reach this kind.
  EXPECT_EQ(MissileModel::createNew("m2")->getEffect(), 50);

  MissileModel* m3 = MissileModel::createNew("m3");
  // Strength and duration follow different rules here: the effect is that of the new level, 0.3,
  // while the boost time stays the 5 of the level at loading. The longest time, 7, comes from the
  // last level.
  m3->setLevel(2);
  EXPECT_EQ(m3->getEffectS(), 0.3f);
  EXPECT_EQ(m3->getNextEffectD(), 0.6f);
  EXPECT_EQ(m3->getBoostTime(), 5);
  EXPECT_EQ(m3->getBosstTimeMax(), 7);
  MissileModel* m4 = MissileModel::createNew("m4");
  m4->setLevel(2);
  // Unlike m3, this kind reads its boost time from the present level, 8 instead of 5. At the top
  // there is no next percentage, so it is 0.
  EXPECT_EQ(m4->getBoostTime(), 8);
  EXPECT_EQ(m4->getDamagePersent(), 0.5f);
  EXPECT_EQ(m4->getNextdamagePersent(), 0);
  EXPECT_EQ(MissileModel::createNew("m9")->getMaxLevel(), 0);
}

TEST_F(ArmyTest, AGapInATableOfGainsCostsOnlyThatLevel) {
  // Adds the gains up to and including the given step: 1 + 10 + 100 = 111. The missing "2" is
  // passed over instead of ending the sum, and "11" lies beyond the limit.
  EXPECT_EQ(
      SoldierModel::sumGains(json::parse(R"({"addValue": {"1": 1, "3": 10, "10": 100, "11": 1000}})"), 10),
      111);
  // Levels 3 and 4 have no gain, so level 5 is worth 10 + 2.5 + 4 = 16.5.
  EXPECT_EQ(EquipmentModel::create(json::parse(R"({"name": "e10", "level": 5})"), "1")->getAddValue(), 16.5f);
}

TEST_F(ArmyTest, EquipmentGrowsInTheSmithy) {
  // The next form of e10 is its own level 2, worth 10 + 2.5. Price and chance of success are taken
  // from the row of that next level.
  EquipmentModel* item = EquipmentModel::create(json::parse(R"({"name": "e10", "level": 1})"), "1");
  EXPECT_EQ(item->getP(), 3);
  EXPECT_EQ(item->getAddValue(), 10);
  EXPECT_EQ(item->getNewEquip()->getAddValue(), 12.5f);
  EXPECT_EQ(item->getNeedCredit(), 20);
  EXPECT_EQ(item->getSuccessRate(), 90);
  // After a new level the next form has to be worked out again by updateNextEquip. Level 2 is the
  // last of e10, so the next form is now the piece named by "n" in the table, e11, with its own
  // price of 50.
  item->setLevel(2);
  item->updateNextEquip();
  EXPECT_EQ(item->getSellCredit(), 12) << "the price of its level";
  EXPECT_EQ(item->getNewEquip()->getName(), "e11");
  EXPECT_EQ(item->getNewEquip()->getP(), 4);
  EXPECT_EQ(item->getNeedCredit(), 50);
  // The piece turns into its next form, e11 with a value of 40. As e11 names no successor, the
  // next form is then null, and transforming once more changes nothing.
  item->transEquipment();
  item->updateNextEquip();
  EXPECT_EQ(item->getAddValue(), 40);
  EXPECT_EQ(item->getNewEquip(), nullptr);
  item->transEquipment();
  EXPECT_EQ(item->getName(), "e11");

  EXPECT_EQ(EquipmentModel::create(json::parse(R"({"name": "top", "level": 1})"), "1")->getNewEquip(),
            nullptr);
  // An unknown name together with the greatest possible level must end with 0 for both values,
  // without running past the range of int.
  const EquipmentModel* unknown =
      EquipmentModel::create(json::parse(R"({"name": "?", "level": 2147483647})"), "1");
  EXPECT_EQ(unknown->getP(), 0);
  EXPECT_EQ(unknown->getAddValue(), 0);
}

}  // namespace
