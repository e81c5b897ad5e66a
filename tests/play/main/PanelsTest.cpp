// The information panel and the upgrade panel of the buildings.
#include <gmock/gmock.h>

#include <set>

#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ExchangeSort.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Resource.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/RecentPictures.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/InfoUICnmeroller.h"
#include "Classes/ui/main/UpgradeUIController.h"
#include "engine/draw/Pictures.h"
#include "tests/play/Play.h"

namespace {

using testing::ElementsAre;

// Opens the two panels for a building of the shown base and compares their pictures, and gives the
// tests short ways to a building and to the texts of its rows.
class Panels : public Play {
 protected:
  static DVBuilding* building(const std::string& category, const std::string& name) {
    return shownBuildingSystem()->getBuildingByInfo(category, name);
  }
  static Texts textsOf(const AttributeRows& rows) {
    Texts texts;
    for (const AttributeRow& row : rows) texts.push_back(row.text);
    return texts;
  }
  void checkBoth(DVBuilding* one, int top) {
    const BuildingKindUi& kind = kindUi(one);
    const std::string name = one->kindKey() + "_" + std::to_string(one->getLevel()) + "_" + given.language;
    InfoUICnmeroller::pushLayerWithBuilding(one, kind.info);
    wait(0.4, 0.2);
    checkNow("Info_" + name);
    removeFromHud({0, kind.info});
    // A kind without an upgrade panel, or a building already at its top, has only the information
    // panel to check.
    if (kind.upgrade == kPanelNone || one->getLevel() >= top) return;
    UpgradeUIController::pushLayerWithBuilding(one, kind.upgrade);
    wait(1, 0.5);
    checkNow("Upgrade_" + name, {"saleIcon.png"});
    removeFromHud(hud::kUpgradePanel);
  }
  // The hero halls show the hero's own view; obstacles and ornaments offer no panel.
  void checkEveryKind() {
    std::set<std::string> done;
    for (DVBuilding* one : shownBuildingSystem()->getAllBuildings()) {
      // The insert comes last in the condition, so it is reached only by kinds that have these
      // panels, and each kind is then checked on the first building found.
      if (one->is(Category::HeroHall) || one->is(Category::Obstacle) || one->is(Category::Ornament) ||
          !done.insert(one->kindKey()).second)
        continue;
      // A kind that cannot be upgraded gets a top of 1, so it is looked at on a single level.
      const int top =
          kindUi(one).upgrade == kPanelNone ? 1 : getBuildingMaxLevel(one->getCategory(), one->getName());
      // The set drops levels that coincide: a top of 10 gives 1, 5 and 10, a top of 2 gives 1 and
      // 2, and a top of 1 gives only 1.
      for (const int level : std::set{1, (top + 1) / 2, top}) {
        one->setLevel(level);
        checkBoth(one, top);
      }
    }
  }
};

class PanelsIn : public Panels, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(Languages, PanelsIn,
                         testing::Values("English", "Chinese", "Korean", "Arabic", "Japanese", "Russian"),
                         [](const auto& language) { return language.param; });

TEST_P(PanelsIn, EveryKindAtItsFirstAMiddleAndItsTopLevel) {
  // The language is chosen before logIn and is also part of each picture's name, so the languages
  // do not share pictures.
  given.language = GetParam();
  logIn();
  checkEveryKind();
  // The second round is for the alliance's base. checkEveryKind asks for the shown buildings, so
  // it must wait until that base has arrived, which the way home on the HUD tells.
  DvGM::shared()->setIsAlliance(true);
  DvGM::shared()->gotoGhostHouseByFid(0, false, 0, 0, 0);
  expect("gohome", 20);
  wait(3, 0.1);
  checkEveryKind();
}

TEST_F(Panels, TheEventStrikesOutTheUsualPriceAndTime) {
  given.event = "a230", given.phase = "on";
  checkScreen("UpgradeInEvent", [&] {
    ownAccount()->setRb(0);
    // A top of 99 keeps checkBoth from leaving out the upgrade panel. With one resource at zero,
    // the panels also show a price that cannot be paid.
    for (DVBuilding* one : {building("producer", "ra"), building("basement", "basement")}) checkBoth(one, 99);
  });
}

TEST_F(Panels, AClosedPanelKeepsItsPortraitUntilOthersFollow) {
  logIn();
  DVBuilding* headquarters = building("basement", "basement");
  InfoUICnmeroller::pushLayerWithBuilding(headquarters, kPanelBasement);
  // The weak pointer watches the texture without holding it, so the checks see whether the game
  // itself still keeps it.
  const WeakPtr<Texture> portrait =
      Pictures::shared().texture(buildingPicture(headquarters, headquarters->getLevel()));
  wait(1, 0.5);
  // If the picture had never been loaded, the last check would pass for no reason, so the test
  // stops here.
  ASSERT_TRUE(portrait);
  closeWindow();
  wait(1, 0.5);
  EXPECT_TRUE(portrait) << "the panel may be opened again";
  // Twelve further pictures are let go after the portrait, which must be enough to push it out.
  for (int i = 0; i < 12; ++i) letGoLater("UI/other" + std::to_string(i) + ".png");
  EXPECT_FALSE(portrait);
}

TEST_F(Panels, BarsTellWhatIsHeldAndWhatComes) {
  logIn();
  // The headquarters counts only what fits its own 2,000: of 800 it shows 800, and of 5,000 no
  // more than 2,000.
  ownAccount()->setRa(800), ownAccount()->setRb(5000);
  DVBuilding* headquarters = building("basement", "basement");
  EXPECT_THAT(textsOf(infoRows(headquarters, kPanelBasement)),
              ElementsAre("800/2,000", "2,000/2,000", testing::_));

  // Only the second resource is filled to its limit, the first stays at 800. That is why the depot
  // shows an empty bar next to a full one.
  ownAccount()->setRb(ownAccount()->getMaxRb());
  const AttributeRows stored = infoRows(building("storage", "s1"), kPanelStorage);
  EXPECT_EQ(stored[0].now, 0) << "the headquarters holds the first 2000";
  EXPECT_EQ(stored[1].now, 100);

  DVBuilding* centre = building("commandCenter", "cc");
  centre->setLevel(2);
  const AttributeRow posts = upgradeRows(centre, kPanelCommandCenter)[1];
  // Two posts fill the bar to 40 and the promised third to 60, so five posts make a full bar.
  EXPECT_EQ(std::tuple(posts.text, posts.now, posts.next), std::tuple("2+1", 40.0f, 60.0f));

  DVBuilding* tower = building("tower", "t7");
  // Level 1 does 50 every 500 milliseconds, or 100 a second. Level 2 gives no interval, so the
  // promise goes on with 500: 80 * 1000 / 500 = 160, a gain of 60.
  tower->setBuildConfig(
      json::parse(R"({"1": {"_data": {"dm": 50, "ls": 500}}, "2": {"_data": {"dm": 80}}})"));
  tower->setLevel(1);
  EXPECT_THAT(upgradeRows(tower, kPanelTower)[0].text, testing::EndsWith("+60"));
  tower->setLevel(2);  // no interval, and no top level
  // At level 2 itself there is no interval to divide by, and the row must read 0. The upgrade rows
  // must also still come out although the settings have no level 3.
  EXPECT_EQ(infoRows(tower, kPanelTower)[0].text, "0");
  EXPECT_EQ(upgradeRows(tower, kPanelTower).size(), 4u);
}

TEST_F(Panels, TellWhomADefenceHitsAndHowHard) {
  logIn();
  const auto says = [](DVBuilding* defence, const char* text) {
    // A fact is a label and a value joined by "+++", so only the end is compared and the label
    // does not matter.
    return std::ranges::any_of(combatFacts(defence),
                               [&](const std::string& fact) { return fact.ends_with("+++" + tr(text)); });
  };
  auto* cannon = static_cast<DVTower*>(building("tower", "t8"));
  for (const auto& [mode, text] :
       {std::pair{DVTower::kNarrow, "singleDamage"}, {DVTower::kWide, "splashDamage"}}) {
    cannon->changeAttackType(mode);
    EXPECT_TRUE(says(cannon, text)) << mode;
    // The tower enters the battlefield after its mode was changed, so the damage read next belongs
    // to that mode.
    cannon->enterBattlefield();
    const int hit = static_cast<BattleBaseAttackBuilding*>(cannon->getbattleBase())->getdamage();
    // The panel shows damage per second, the battle damage per hit. One point lost to rounding in
    // a hit is worth 1000 divided by the interval, and 1 more is allowed for the text: with 500
    // milliseconds the two may differ by 3.
    EXPECT_NEAR(std::atoi(infoRows(cannon, kPanelTower)[0].text.c_str()), hit * 1000 / cannon->getlsCfg(),
                1000 / cannon->getlsCfg() + 1);
  }
  EXPECT_TRUE(says(building("landmine", "l4"), "splashDamage"));
  EXPECT_TRUE(says(building("landmine", "l5"), "singleDamage"));
}

TEST_F(Panels, NewKindsLeadTheUnlocks) {
  logIn();
  // tower.t2 goes from 0 to 1 and is new, so it comes before tower.t1, which gains one from 2 to
  // 3. Left out are tower.t3, which the second list lacks, tower.t99 and the wall, though the last
  // two have higher numbers there.
  const auto unlocks = unlocksBetween(
      json::parse(R"({"tower.t1": 2, "tower.t2": 0, "tower.t3": 1, "tower.t99": 0, "wall": 1})"),
      json::parse(R"({"tower.t1": 3, "tower.t2": 1, "tower.t99": 4, "wall": 9})"));
  EXPECT_THAT(unlocks, ElementsAre(Unlock{"tower.t2", 1, true}, Unlock{"tower.t1", 1, false}));

  std::vector<std::string> list{"2a", "-", "2b", "1"};
  // An entry without a key stays where it is. "1" changes places with "2a", which therefore lands
  // behind "2b": equal entries do not keep their order, and the expected list holds to that.
  sortByExchange(list, [](const std::string& entry) {
    return entry == "-" ? std::nullopt : std::optional<int>(entry[0]);
  });
  EXPECT_THAT(list, ElementsAre("1", "-", "2b", "2a"));
}

class PanelsAt : public Panels, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Widths, PanelsAt, testing::Values(960, 1422), testing::PrintToStringParamName());

TEST_P(PanelsAt, TheHeadquartersIsUpgradedWhereTheTutorialPoints) {
  given.account = "new", given.width = GetParam();
  logIn();
  // The two resources are added up, so the check holds whichever of them pays for the upgrade.
  const int metal = ownAccount()->getRa() + ownAccount()->getRb();
  press("basement.basement");
  press(tag(2001));
  expect("NEW");
  // The point is counted from the middle of the screen: 480 + 170 = 650 at a width of 960 and 711
  // + 170 = 881 at 1422, both at a height of 87. The upgrade button has to lie there at either
  // width.
  tap({given.width / 2 + 170.0f, 320 - 266 + 33});
  EXPECT_EQ(sent("user.startUpgrade").size(), 1u);
  EXPECT_LT(ownAccount()->getRa() + ownAccount()->getRb(), metal);
  expectNo("upgradeNeedTime");
  // The time left is asked from the building itself and ten seconds are added, so the upgrade is
  // over whatever it takes.
  skip(building("basement", "basement")->surplusTime() + 10);
  EXPECT_EQ(shownBuildingSystem()->getBasementLevel(), 2);
  expectNothingLost();
}

}  // namespace
