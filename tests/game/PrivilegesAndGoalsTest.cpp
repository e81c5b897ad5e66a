// VIP privileges, alliance technologies, achievements and daily tasks, on tables of their own and without a
// HUD.
#include "Classes/core/Constants.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "engine/base/Text.h"
#include "engine/scene/Director.h"
#include "tests/game/CoreStage.h"

namespace {

class Privileges : public CoreStage {
 protected:
  // Level 2 leaves out speedbuild on purpose, to show that a level does not inherit from the one
  // below. The ornaments stand out of order so that the sorting of the result shows.
  Privileges()
      : CoreStage(R"({
      "vipConfig": {
        "1": {"needCost": 100, "speedbuild": 300, "equipDiscount": 1.0, "maxOrderAdd": 0, "r": {},
              "takeResourceRare": [0, 0.5], "takeResourceRcRare": [0.2, 0]},
        "2": {"needCost": 300, "equipDiscount": 0.8, "landmineAdd": {"l1": 2, "l4": 1}, "getAllRes": 1,
              "upgradeAllWall": 6, "r": {"1": 5}}},
      "ornament": {"d2": {"1": {"needVipLevel": 2}}, "d1": {"1": {"needVipLevel": 2}}, "d3": {"1": {}}},
      "allianceTech": {"skill": {"s1": {"3": {"v": 0.127}, "5": {"v": 0.5}}, "s8": {"1": {"v": 10}}}}})") {}
};

TEST_F(Privileges, ALevelListsOnlyWhatItGives) {
  using Keys = std::vector<std::string>;
  EXPECT_TRUE(VipInfo::getVipInfoByLevel(0).isNull());
  // Values that give nothing are dropped: a discount of 1, an addition of 0, an empty reward. Of
  // the two shares in a pair the second decides, so [0, 0.5] is listed and [0.2, 0] is not.
  EXPECT_EQ(json::members(VipInfo::getVipInfoByLevel(1)), (Keys{"btakeResourceRare", "kspeedbuild"}));
  EXPECT_EQ(VipInfo::getVipInfoByLevel(2), json::parse(R"({"ar": {"1": 5}, "gequipDiscount": 0.8,
      "fvipornament": ["ornament.d1", "ornament.d2"], "nlandmineAddL1": 2, "nlandmineAddL4": 1,
      "oupgradeAllWall": 6, "pcollectAllRes": 1})"));
  // The answer is the first level that allows so many walls at once. No level allows 7, which
  // gives one more than the last level, 2 + 1 = 3.
  EXPECT_EQ(VipInfo::upgradeWallNeedVipLevel(6), 2);
  EXPECT_EQ(VipInfo::upgradeWallNeedVipLevel(7), 3);
}

TEST_F(Privileges, TheOwnLevelCountsOnEveryBase) {
  ownBase();
  // The visited base has level 2, so a lookup that used its account instead of the player's would
  // fail in the rows for levels 0 and 1.
  otherBase()->getAccount()->setVipLevel(2);
  // The defaults are what a level without the privilege must return. For the discount that is 1,
  // since it is a factor and 0 would make things free.
  const struct {
    int level, freeSeconds = 0, mines = 0, nextCost = 0;
    float discount = 1, extraShare = 0;
  } cases[] = {
      {.level = 0, .nextCost = 100},
      {.level = 1, .freeSeconds = 300, .nextCost = 300, .extraShare = 0.5f},
      {.level = 2, .mines = 2, .discount = 0.8f},
  };
  for (const auto& c : cases) {
    DvGM::shared()->getPlayer()->getAccount()->setVipLevel(c.level);
    EXPECT_EQ(VipInfo::getVipAddNumberValue(kVipSpeedBuild), c.freeSeconds);
    EXPECT_EQ(VipInfo::getVipAddNumberValue(kVipLandmineAdd[0]), c.mines);
    EXPECT_EQ(VipInfo::getVipAddNumberValue(kVipLandmineAdd[3]), 0);
    // This is the cost of the following level: 100 at level 0, 300 at level 1, and 0 once the
    // table has no further level.
    EXPECT_EQ(VipInfo::getNextVipNeedGoldValue(), c.nextCost);
    EXPECT_EQ(VipInfo::getVipDiscountValue(kVipEquipDiscount), c.discount);
    EXPECT_EQ(VipInfo::getVipResourceAddPercent(), c.extraShare);
    EXPECT_EQ(VipInfo::getVipRcAddRate(), 0);
  }
}

TEST_F(Privileges, BoughtGoldLiftsNoHigherThanTheLastLevelOfTheTable) {
  NetAccount* account = ownBase()->getAccount();
  // 5000 is far above the 300 that level 2 costs, so the climb has to stop at the end of the
  // table.
  account->addBuyGoldCoins(5000);
  EXPECT_EQ(account->getVipLevel(), 2);
}

TEST_F(Privileges, ATechnologyCountsAsFarAsTheBaseAllows) {
  AllianceTechInfo* techs = AllianceTechInfo::shareInstance();
  // Before any skills are read the buff is the neutral factor 1.
  EXPECT_EQ(techs->getAllianceBuff(kTechRaOutput), 1);
  // The lower of level and ablevel counts. For s1 that is 3, whose 0.127 becomes the factor 1.13
  // after rounding to two places; for s8 it is 1, which gives 10.
  techs->readSkills(
      json::parse(R"({"s1": {"level": 5, "ablevel": 3}, "s8": {"level": 1, "ablevel": 9}, "": 1})"));
  // Empty data must leave the skills read before in place, as the next two checks show.
  techs->readSkills({});
  EXPECT_FLOAT_EQ(techs->getAllianceBuff(kTechRaOutput), 1.13f);
  EXPECT_EQ(techs->getAllianceBuffInt(kTechBattleTime), 10);
  // An ablevel below zero switches the technology off, although its own level is 5.
  techs->readSkills(json::parse(R"({"s1": {"level": 5, "ablevel": -1}})"));
  EXPECT_EQ(techs->getAllianceBuff(kTechRaOutput), 1);
}

class Goals : public CoreStage {
 protected:
  Goals()
      : CoreStage(R"({
      "achievements": {"a1": {"2": {"need": {"v": 6}}}, "a2": {"2": {"need": {"v": 99}}}},
      "dailyTask": {"4": {
        "1": {"r": {"1": {"name": "user.gold", "num": 7}},
              "_need": {"a1": {"n": 100, "g": 5}, "a2": {"n": 1, "g": 3}, "a3": {"n": 2, "g": 8}}},
        "4": {"_need": {"d1": {"n": 2, "g": 3}, "d4": {"n": 5, "g": 4}}}}}})") {}

  // The login level must match the "4" in the table, under which the day's tasks stand. Category 1
  // starts with a1 at 10 of 100, a2 at 0 of 1 and a3 at 9 of 2; category 2 is empty.
  DailyTaskInfo* startDay() {
    DvGM::shared()->setFirstLoginLevel(4);
    DailyTaskInfo::shareInstance()->setDailyTaskInfo(json::parse(R"({"2": {},
        "1": {"f": 0, "info": {"a1": {"n": 10}, "a2": {"n": 0}, "a3": {"n": 9}}},
        "4": {"f": 0, "info": {"d1": {"n": 0}, "d4": {"n": 0}}}})"));
    return DailyTaskInfo::shareInstance();
  }
};

TEST_F(Goals, AStageBecomesClaimableOnce) {
  AchievementInfo* goals = AchievementInfo::shareInstance();
  goals->setAchievementInfo(json::parse(R"({"n": 0, "d": {"a1": {"f": 0, "p": 2, "v": 4},
      "a2": {"f": 0, "p": 2, "v": 1}, "a3": {"f": 2, "p": 3, "v": 9}}})"));
  // The sum is 1 + 1 + 3: a goal on stage 2 has one stage behind it, while a3, with f at 2, counts
  // all three.
  EXPECT_EQ(goals->getCompleteNum(), 5);
  // Goal 1 stands at 4 and needs 6, and these two calls must leave it short. Goal 3 is already
  // finished and goal 40 is not in the data, so neither becomes claimable.
  goals->setAchievemen(1, 2);
  goals->setAchievementAdd(1, 1);
  goals->setAchievemen(3, 10);
  goals->setAchievemen(40, 10);
  EXPECT_EQ(goals->getCanGetNum(), 0);
  goals->setAchievementAdd(1, 1);
  // Going on past the target must not count the same stage a second time.
  goals->setAchievemen(1, 7);
  EXPECT_EQ(goals->getCanGetNum(), 1);
  goals->setAchievemen(2, 2);  // counted in stages, whatever the table says
  EXPECT_EQ(goals->getCanGetNum(), 2);
  EXPECT_TRUE(Director::shared().running()->child(AchievementInfo::kTipTag));
  // Fifty frames of 0.1 add up to five seconds, after which the tip must have removed itself from
  // the scene.
  frames(50, 0.1f);
  EXPECT_FALSE(Director::shared().running()->child(AchievementInfo::kTipTag));
}

TEST_F(Goals, TheLastTaskMakesItsCategoryClaimable) {
  DailyTaskInfo* day = startDay();
  const TaskCategoryModel* first = day->getAllTaskDic()["a"];
  // Reads progress in percent, the gold to finish the open tasks, the finished tasks of the day
  // and the claimable categories, in this order.
  const auto state = [&] {
    return std::vector{first->getcurProgress(), first->getCompleteNeedGold(), day->getCurCompleteNum(),
                       day->getCanGetRewardNum()};
  };
  EXPECT_EQ(day->getNeedCompleteNum(), 5);
  EXPECT_EQ(first->getRewardData().at(0).num, 7);
  // One task of three gives 33 percent, and the open ones cost 5 + 3 = 8 gold.
  EXPECT_EQ(state(), std::vector({33, 8, 1, 0})) << "a task beyond its target is finished";
  // Adding 89 brings a1 to 99, one short of its target. The finished a3 and the unknown keys must
  // change nothing.
  for (const char* key : {"a1", "a3", "a9", "b1", ""}) day->setDailyTaskAdd(key, 89);
  EXPECT_EQ(state(), std::vector({33, 8, 1, 0}));
  // Adding INT_MAX to 99 would overflow an int, so the sum has to be limited to the target of 100.
  day->setDailyTaskAdd("a1", INT_MAX);
  EXPECT_EQ(first->task("a1")->getCurP(), 100);
  EXPECT_EQ(state(), std::vector({66, 3, 2, 0}));
  for (int twice = 0; twice < 2; ++twice) day->setDailyTaskAdd("a2", 1);
  EXPECT_EQ(state(), std::vector({100, 3, 3, 1}));

  // Paying for category 4 finishes both its tasks, 3 + 2 = 5, and makes it the second claimable
  // one. Paying again, paying for the finished category 1 or for an unknown one adds nothing.
  for (const char* paid : {"4", "4", "1", "9"}) day->completeATask(paid);
  EXPECT_EQ(state(), std::vector({100, 3, 5, 2}));
}

TEST_F(Goals, ATaskLeadsToTheShopWhenItsBuildingIsMissing) {
  // Each call starts the day anew, so the tips are worked out against the base as it stands at
  // that moment.
  const auto way = [&](const char* key) {
    startDay();
    const auto* tip = static_cast<CompleteTaskTipsModel*>(DvGM::shared()->getTaskTipsDic().at(key).get());
    return formatText("%d %s %d %d %s", tip->getTag(), tip->getCategory().c_str(), tip->getIsHaveBuilding(),
                      tip->getShopIndex(), tip->getShopCate().c_str());
  };
  OwnBase* base = ownBase();
  EXPECT_EQ(way("a3"), "2 barracks 1 -1 ");
  // This task names no building, so it counts as having one and still leads to the shop. For d4
  // the shop is offered only until a defense is built; then its index turns to -1.
  EXPECT_EQ(way("d1"), "1  1 5 landmine");
  EXPECT_EQ(way("d4"), "0 defense 0 5 defense");
  base->build("defense.d1", 1);
  EXPECT_EQ(way("d4"), "0 defense 1 -1 ");
}

}  // namespace
