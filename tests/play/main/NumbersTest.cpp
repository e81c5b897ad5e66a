// What a player reads while time passes and boosts run, against what he pays and gets.
#include <gmock/gmock.h>

#include <set>

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/ui/army/KindStats.h"
#include "Classes/ui/main/BarOffers.h"
#include "Classes/ui/main/BuildingFacts.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "engine/base/Text.h"
#include "tests/play/main/BuildingBar.h"

namespace {

// Reads the numbers back out of the texts the player sees, so that what a row promises as
// "now+gain" can be compared with the row one level later.
class Numbers : public BuildingBar {
 protected:
  // Boosts, commanders, a gem in each socket, and equipment for the first troop.
  void strengthenAll() {
    editAccount([](Json::Value& d) {
      for (const char* group : kBuffGroups) d["u"]["buff"][group] = now() + 86400;
      for (Json::Value& kind : d["b"]["tower"])
        for (Json::Value& tower : kind["_ab"])
          for (const char* socket : {"dm", "df", "life", "r", "bj"}) tower["d"][socket] = 5;
      // The attribute is the name without its first letter and its last two digits: "sd11" gives
      // "d" and "sdf11" gives "df". The equipment is then entered by its id in that slot of
      // soilders.c1.
      for (const std::string& id : json::members(d["a"]["equipment"])) {
        const std::string name = json::toText(d["a"]["equipment"][id]["name"]);  // "sd11", "sdf11"
        if (name[0] != 's') continue;
        d["a"]["equipment"][id]["level"] = 9;
        d["s"]["soilders.c1"]["attr"][name.substr(1, name.size() - 3)]["equipment"] = json::toInt(id);
      }
      Json::Value& heroes = d["hero"]["d"]["h1"];
      for (int position = 0; const std::string& id : json::members(heroes["data"])) {
        // The hero named in "at" is passed over before the counter moves, so he uses up no post.
        // The others fill posts 1 to 5, and from the sixth on they are left out.
        if (id == json::toText(heroes["at"]["id"]) || ++position > 5) continue;
        Json::Value& post = d["hero"]["deploy"][std::to_string(position)] = Json::objectValue;
        post["hid"] = id, post["type"] = "h1", post["c"] = heroes["data"][id]["c"];
      }
    });
  }
  // "Life: 1,250+300" is {1250, 300}.
  static std::vector<int> numbersIn(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& part : split(text, '+')) {
      std::string digits;
      for (const char c : part)
        if (std::isdigit(static_cast<unsigned char>(c))) digits += c;
      numbers.push_back(json::toInt(digits));
    }
    return numbers;
  }
  static void expectKept(const std::string& promise, const std::string& then) {
    const std::vector<int> now = numbersIn(promise), next = numbersIn(then);
    // The test stops here unless there is both a value and a gain, since the next line reads the
    // second number. The sum may miss the later value by 1, which allows for rounding: "1,250+300"
    // may be followed by 1,549 to 1,551.
    ASSERT_EQ(now.size(), 2u) << promise;
    EXPECT_NEAR(now[0] + now[1], next[0], 1) << promise << ", then " << then;
  }
};

TEST_F(Numbers, TheNextLevelKeepsWhatItsPanelPromises) {
  // The account is strengthened before logIn. With boosts running, a gain worked out from the bare
  // values would no longer match the next level.
  strengthenAll();
  logIn();
  std::set<std::string> seen;
  for (DVBuilding* one : shownBuildingSystem()->getAllBuildings()) {
    const int code = kindUi(one).upgrade, top = getBuildingMaxLevel(one->getCategory(), one->getName());
    // Two levels below the top are needed, so a top under 3 is left out. The insert stands last,
    // so a kind is marked as seen only when it is really going to be checked.
    if (code == kPanelNone || top < 3 || !seen.insert(one->kindKey()).second) continue;
    SCOPED_TRACE(one->kindKey());
    // With a top of 10 the rows are read at levels 8 and 9. Both still have a next level, so the
    // later rows have the same form as the earlier ones.
    one->setLevel(top - 2);
    const AttributeRows before = upgradeRows(one, code);
    one->setLevel(top - 1);
    const AttributeRows after = upgradeRows(one, code);
    for (size_t i = 0; i < before.size(); ++i) expectKept(before[i].text, after[i].text);
  }
  for (const auto& [name, troop] : currentSoldierConfig(true)->getSoilders()) {
    if (!name.starts_with('c')) continue;  // the others are not taught
    SCOPED_TRACE(name);
    troop->setLevel(5);
    const auto before = troopBars(*troop, StatView::Upgrade);
    troop->setLevel(6);
    const auto after = troopBars(*troop, StatView::Upgrade);
    for (size_t i = 0; i < before.size(); ++i) expectKept(before[i].title, after[i].title);
  }
}

TEST_F(Numbers, ThePriceOfTimeFallsWhereverItIsShown) {
  giveJob("techcenter.tc1", kStateUpgrade, 7230);
  logIn();
  select("techcenter.tc1");
  // The text is read from the button at each call, so the checks follow what it shows at that
  // moment.
  const auto onTheBar = [&] { return textOf(tag(Bar::kComplete)); };
  EXPECT_THAT(onTheBar(), testing::HasSubstr("36"));
  skip(3600);
  // About 3630 seconds are left now. The bar has stayed open, so its number must have come down by
  // itself.
  EXPECT_THAT(onTheBar(), testing::HasSubstr(std::to_string(goldToFinish(lit()))));
  act("complete");
  // The question is already open when another 1200 seconds pass, and the price in its text has to
  // follow as well.
  skip(1200);
  expect(tr("comepleteBuild", goldToFinish(lit())));
  // Some 1130 seconds remain, few enough for this VIP level to finish for nothing. The open
  // question must change to say so, and confirming it must then raise the level without taking
  // gold.
  skip(1300);
  const std::string freeTime = durationText(VipInfo::getVipAddNumberValue(kVipSpeedBuild));
  expect(tr("vipFreeSpeedUp", ownVipLevel(), freeTime));
  const int before = gold();
  confirm();
  EXPECT_EQ(gold(), before);
  EXPECT_EQ(lit()->getLevel(), 2);
  expectNothingLost();
}

TEST_F(Numbers, AQuestionNamesWhatItsAnswerCosts) {
  setVip(0);
  setUser("workers", 1);
  giveJob("techcenter.tc1", kStateUpgrade, 7200);
  logIn();
  select("obstacle.o1");
  act("remove");
  // The question opened with two hours left on the upgrade and is answered with one. The text and
  // the charge must both use the price at that moment, so it is worked out after the skip.
  skip(3600);
  int price = goldToFinish(shownBuildingSystem()->getBuildingByInfo("techcenter", "tc1")), before = gold();
  expect(tr("comepleteBuidingUseGold", price));
  confirm();
  EXPECT_EQ(gold(), before - price);

  // The hero is left with one point of life as of now, so healing has a price. The new logIn is
  // needed to load the changed record.
  editHero([](Json::Value& hero) { hero["life"]["v"] = 1, hero["life"]["t"] = now(); });
  logIn();
  select("herohall.h1");
  const HeroModel* hero = currentSoldierConfig(true)->getBuildingHeroModel("h1");
  const auto healing = [&] { return goldForHeroSpeedUp(hero->getRepairLeftTime()); };
  const int first = healing();
  act("complete");
  skip(hero->getRepairLeftTime() / 2);
  price = healing(), before = gold();
  // If the price had not fallen, a question still showing the old one would pass too, so the test
  // stops here in that case.
  ASSERT_LT(price, first);
  expect(tr("comepleterepairhero", price));
  confirm();
  EXPECT_EQ(gold(), before - price);
  expectNothingLost();
}

TEST_F(Numbers, APageFollowsItsBuilding) {
  // The house is put under a repair of 60 seconds with no life left, so its life rises while the
  // page is open.
  editEach("house.h1", [](Json::Value& record) {
    record["status"] = kStateRepair, record["life"] = 0;
    record["start"] = now(), record["st"] = now() + 60;
  });
  logIn();
  select("house.h1");
  act("info");
  const std::string life = amountText(lit()->getlifeMaxCf());
  // At first the full amount may appear only after the slash. Once the repair has ended, the same
  // page must show it on both sides without being opened again.
  expect("/" + life);
  expectNo(life + "/" + life);
  skip(60);
  expect(life + "/" + life);
  closeWindow();

  select("producer.ra");
  act("colletAll");
  act("info");
  // The page is opened before the ten minutes pass, so the amount it shows has to grow with what
  // the producer holds.
  skip(600);
  expect(amountText(static_cast<DVProducer*>(lit())->producerResAmount()) + "/");
}

TEST_F(Numbers, AHalfBuiltDepotHoldsNothing) {
  editAccount([](Json::Value& d) {
    // Only the first depot is put under construction. Any other storage.s1 stays finished, and its
    // text must not begin with "0/".
    Json::Value& depot = *recordsOf(d, "storage.s1").begin();
    depot["status"] = kStateConstruction, depot["start"] = now(), depot["st"] = now() + 600;
  });
  logIn();
  for (DVBuilding* depot : shownBuildingSystem()->getBuildArrayByCategory("storage", "s1"))
    EXPECT_EQ(infoRows(depot, kPanelStorage)[0].text.starts_with("0/"), depot->isBeingBuilt());
}

}  // namespace
