// What the headquarters, the bastion and the command centre do to the base around them.
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "tests/play/kinds/KindsPlay.h"

namespace {

using Headquarters = KindsPlay;

// Looks the basement up at each call, so a call after a fresh login gets the one of the base then
// shown. front() needs a base that has one, so log in first.
DVBasement* headquarters() { return shownBuildingSystem()->allOf<DVBasement>().front(); }

TEST_F(Headquarters, ANewLevelAllowsMoreAndTellsThePlayer) {
  given.account = "new";
  javaAnswers("Dovrane.getIsZelbor", "no");
  logIn();
  const int heroLevel = DvGM::shared()->getHeroMaxLevel(), cost = ownAccount()->getBattleCost();
  const DVBuildingInfo* walls = shownBuildingSystem()->getBuildingInfoWithCatogoryName("defense.d1");
  // The three starting values are read before the level changes. The same walls object is asked
  // again afterwards, so its limit has to follow the headquarters.
  const int allowed = walls->getM();
  // Raises one level at a time: from level 1 it sets 2, then 3. An account already at 3 would skip
  // the loop and fail the comparisons below.
  for (int level = headquarters()->getLevel() + 1; level <= 3; ++level) headquarters()->setLevel(level);
  EXPECT_GT(walls->getM(), allowed);
  EXPECT_GT(ownAccount()->getBattleCost(), cost);
  EXPECT_GT(json::intAt(DvGM::shared()->getShopMsgJson(), "5", "defense"), 0);
  EXPECT_TRUE(json::boolAt(DvConfig::shared()->getMessageConfig(), "guide", "f1"));
  expect("achievement1.name");
  wait(0.5);
  shot("achievement");
  press("goToRegister");
  EXPECT_EQ(javaCalls("Dovrane.enterSNS").size(), 1u);

  removeFromHud(hud::kDialog);
  // The level is 3 already. Setting it again must not bring back the dialog that was just removed.
  headquarters()->setLevel(3);
  wait(0.5);
  expectNo("goToRegister");
  headquarters()->setLevel(7);
  EXPECT_GT(DvGM::shared()->getHeroMaxLevel(), heroLevel);
}

TEST_F(Headquarters, ItAsksForARatingUntilThePlayerHasAnswered) {
  given.account = "new";
  // Goes into the account before the login, which is when the game reads it.
  editAccount([](Json::Value& d) { d["fun"]["switch"].append("discuss"); });
  logIn();
  headquarters()->setLevel(2);
  wait(0.5);
  expectNo("doyoulovethisgame");
  headquarters()->setLevel(3);
  // The press needs the question on screen, so it also proves that level 3 asks. Putting it off
  // counts as an answer, hence the silence at level 4.
  press("delaytogotoappstore");
  headquarters()->setLevel(4);
  wait(0.5);
  expectNo("doyoulovethisgame");
}

TEST_F(Headquarters, AnAchievementIsNotAnnouncedAgainAtEveryLogIn) {
  logIn();
  // Keeps the comparison below from passing as 0 equal to 0.
  EXPECT_GT(account()["ach"]["n"].asInt(), 0);
  EXPECT_EQ(AchievementInfo::shareInstance()->getCanGetNum(), account()["ach"]["n"].asInt());
}

TEST_F(Headquarters, TheArmyFillsTheHousesInTheirOrder) {
  settle({{"house", "h1"}});
  const std::vector<DVHouse*> houses = shownBuildingSystem()->allOf<DVHouse>();
  DVTipsSystem* tips = DvGM::shared()->gettipsSystem();
  for (auto& [kind, troop] : army()->getSoilders()) troop->setC(1);
  // Room for far more than one troop of each kind, so the whole army shows in one house.
  houses[0]->setPopulation(999);
  tips->soldierTipsWithBuilding();
  shot("house-of-all");

  for (auto& [kind, troop] : army()->getSoilders()) troop->setC(0);
  army()->getSoldierModelWithName("c1")->setC(2);
  army()->getSoldierModelWithName("c3")->setC(5);  // they take 2 each
  // The two c1 take 2 of the 7 places and two c3 take 4 more. One place is still free, so a third
  // c3 enters although it needs 2, and the other two go to the next house.
  houses[0]->setPopulation(7);
  tips->soldierTipsWithBuilding();
  EXPECT_EQ(houses[0]->getSoldier(), (DVHouse::Dwellers{{"c1", 2}, {"c3", 3}}));
  EXPECT_EQ(houses[1]->getSoldier(), (DVHouse::Dwellers{{"c3", 2}}));
  shot("houses");
}

TEST_F(Headquarters, ItsSignsAreNotPiledUp) {
  logIn();
  DvGM::shared()->setNoticeCount(1);
  DvGM::shared()->setAllianceBuffInfo(json::parse(formatText(R"({"et": %d, "rank": 1})", now() + 60)));
  headquarters()->showBuildingTip();
  // Counted after the first call, so a second call that adds signs instead of renewing them shows
  // up as a larger number.
  const size_t children = headquarters()->children().size();
  headquarters()->showBuildingTip();
  EXPECT_EQ(headquarters()->children().size(), children);
  expect("building_tip_systemMsg");
  expect("allianceIns_top1.png");
  wait(1.1);
  shot("rich");
  // The buff ends 60 seconds after it was set, so this passes its end. The picture goes when the
  // signs are next renewed.
  skip(62);
  headquarters()->showBuildingTip();
  expectNo("allianceIns_top1.png");
}

TEST_F(Headquarters, TheBastionAsksForTroopsWhenItMay) {
  settle({{"bastion", "b1"}});
  // Sets the troops in the bastion and the time of the last request, then logs in anew through
  // withAccount().
  const auto sentTroops = [&](const char* troops, int secondsAgo) {
    withAccount([&](Json::Value& d) {
      d["alliance"]["s"] = json::parse(troops);
      d["alliance"]["dt"] = now() - secondsAgo;
    });
  };
  // After the skip of 18 seconds the request is about 1193 seconds old and the sign is still
  // missing. It has to come within the next ten. The troops under both inner keys count, 2 + 1 =
  // 3.
  sentTroops(R"({"c2": {"1": 2, "3": 1}})", 1175);
  EXPECT_EQ(first<DVAllianceBuilding>()->getAllianceSoldiersPopulation(),
            3 * army()->soldierPopWithName("c2"));
  skip(18);
  expectNo("building_tip_donate");
  expect("building_tip_donate", 10);
  press("bastion.b1");
  expect("tower_DefAreaX300.png");
  shot("bastion");
  press("bastion.b1");
  expectNo("tower_DefAreaX300.png");

  sentTroops(R"({"c4": {"1": 99}})", 0);
  expect("building_tip_full");
}

TEST_F(Headquarters, TheAlliancesBilletsMakeRoomInTheBastion) {
  settle({{"bastion", "b1"}});
  const int room = first<DVAllianceBuilding>()->getMaxAllianceNum();
  // The bastion holds exactly its basic room of c1. At level 0 that is full; at level 1 there are
  // two places more, so the same troops leave room to ask for others.
  for (const int level : {0, 1}) {
    server().withAlliance(57, [=](Json::Value& alliance) { alliance["skill"]["s7"]["level"] = level; });
    withAccount([&](Json::Value& d) {
      d["alliance"]["s"] = Json::objectValue;
      d["alliance"]["s"]["c1"]["1"] = room;
      // Puts the last request far back, so that the waiting time does not hide the sign.
      d["alliance"]["dt"] = 0;
    });
    expect(level == 0 ? "building_tip_full" : "building_tip_donate");
    press("bastion.b1"), press("action_info");
    expect(titled(PXProgressTimer::getTitleFromType(kPXPeople), amountText("%d/%d", room, room + 2 * level)));
    closeWindow();
    press(tag(BuildingOpUICtrl::kReinforcements));
    expect(level == 0 ? "allianceIsFull" : "confirm");
  }
}

TEST_F(Headquarters, TheCommandCentreOpensOnePositionALevel) {
  settle({{"commandCenter", "cc"}});
  army()->setCommanderConfig({});
  // The order matters. Level 3 straight after 1 opens nothing, 2 then opens the second position,
  // and 2 once more does not open a third.
  for (const auto& [level, positions] : {std::pair{1, 1}, {3, 1}, {2, 2}, {2, 2}}) {
    building(1)->setLevel(level);
    EXPECT_EQ(army()->positions(), positions) << level;
  }
}

}  // namespace
