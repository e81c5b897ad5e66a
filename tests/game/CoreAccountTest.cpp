// The account of a base, its inventory, and the rewards and buffs that change them.
#include <gmock/gmock.h>

#include <functional>

#include "Classes/STL/DVLabel.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Platform.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"
#include "tests/game/CoreStage.h"

namespace {

using testing::ElementsAre;

// The level table gives the experience at which each level begins and leaves out levels 5 to 58,
// so tests jump straight to 59. The gem, equipment and buff tables hold just enough entries to
// tell a known key from an unknown one.
class AccountTest : public CoreStage {
 protected:
  AccountTest()
      : CoreStage(R"({
      "level": {"1": {"xp": 0}, "2": {"xp": 100}, "3": {"xp": 300}, "4": {"xp": 600}, "59": {"xp": 9000},
                "60": {"xp": 9999}},
      "diamond": {"g1": {"3": {"addPercent": 2.5}, "4": {"addPercent": 4}}},
      "suite": {"s1": {"r": [{"name": "diamond.g1", "num": 2, "n": {"level": 3}},
                             {"name": "diamond.g9", "num": 1, "n": {"level": 1}}]}},
      "equipment": {"sd11": {"1": {"type": "s", "sell": 3}, "2": {"type": "t"}}},
      "equipmentP": {"sd11": {"2": {"base": [10], "addPercent": {"2": 2.5}}}},
      "protect": {"p1": {"hour": 48}}, "order": {"o1": {"add": 5}}, "magic": {"m1": {"add": 7}},
      "vipcard": {"v1": {"xp": 30}},
      "soilderBuff": {"b1": {"t": 3600, "sdm": 0.2}, "b2": {"t": 7200, "sdm": 9}},
      "landmineBuff": {"b1": {"t": 60}}})") {}

  // The language file and its setting are in place before the stage is set up. `account` and
  // `items` are plain pointers taken from `base`, which has to stay alive as long as they are
  // used.
  void SetUp() override {
    folder.put("i18n/lang_en.txt",
               R"({"gain": "Got ", "user.gold": "gold", "herocard": "card", "buySuccess": "Bought.",
                   "protectUsed": "%d days", "orderUsed": "%d orders"})");
    Settings::shared().setText("language", "English");
    CoreStage::SetUp();
    base = ownBase();
    account = base->getAccount();
    // Every test starts with two protect.p1 props. That is why one more makes 3 in the reward
    // table and one used leaves 1 in UsedItems.
    base->setItems(json::parse(R"({"protect": {"p1": {"1": 2}}})"), Json::Value());
    items = base->getItemConfig();
  }

  static Json::Value reply(const char* text) { return json::parse(text); }
  // Walks all children of the scene and keeps the text of the last label, so older toasts may stay
  // in the scene. Without a label it answers an empty string.
  static std::string lastToast() {
    std::string text;
    for (const auto& node : scene()->children())
      if (auto* label = dynamic_cast<DVLabel*>(node.get())) text = label->text();
    return text;
  }

  RefPtr<OwnBase> base;
  PlayerNetAccount* account = nullptr;
  ItemConfig* items = nullptr;
};

TEST_F(AccountTest, FillsItselfFromTheReply) {
  int barracks = 0;
  const auto count = [&](const std::string&) { ++barracks; };
  Notifications::shared().listen("LsPop", count);
  // The reply mixes numbers, numbers as text and plain nonsense: "1500" is read as 1500, while
  // "much" becomes 0. Silver `rb` of 5000 is cut to its maximum of 900 although the maximum is
  // written after it.
  account->setValueWithJson(reply(R"({"id": "77", "name": "player7", "ra": "1500", "maxRa": 2000, "rb": 5000,
      "maxRb": 900, "rc": "much", "maxRc": 10, "xp": 350, "level": 3, "maxXp": 600, "population": 20,
      "maxPopulation": 40, "bRepeatCheck": 1, "moveflag": true, "lvSymbol": "s2",
      "vip": {"level": 4, "tradeSum": 90, "f": 1, "map": {"use": 3, "own": [1, "3"]}}})"),
                            {});
  EXPECT_EQ(account->getGameId(), 77);
  EXPECT_EQ(Platform::ownGameId(), 77);
  EXPECT_EQ(account->getRa(), 1500);
  EXPECT_EQ(account->getRb(), 900) << "never above its cap";
  EXPECT_EQ(account->getRc(), 0);
  EXPECT_EQ(account->getPopulation(), 20);
  EXPECT_EQ(barracks, 1) << "told once, when the cap is known too";
  EXPECT_EQ(account->getVipLevel(), 4);
  EXPECT_THAT(account->getOwnMapIdsArray(), ElementsAre(1, 3));
  EXPECT_EQ(DvGM::shared()->getVipRewardTag(), 1);
  EXPECT_TRUE(DvGM::shared()->getRepeatCheck());
  // A true moveflag switches automatic moving off; the next test shows it on for replies without
  // the flag.
  EXPECT_FALSE(DvGM::shared()->getAutoMove());
  // The symbol that came with the reply stays when "s1" is set afterwards.
  account->setLevelIconType("s1");
  EXPECT_EQ(account->getLevelIconType(), "s2");
  // Map 3 is owned already, so adding it again changes nothing, while 4 is appended.
  account->addMapToOwerMap(3);
  account->addMapToOwerMap(4);
  EXPECT_THAT(account->getOwnMapIdsArray(), ElementsAre(1, 3, 4));
}

TEST_F(AccountTest, WithoutVipThereIsTheFirstMap) {
  // The vip entry is missing, empty, a list, null or a number. Each form has to end at map 1, both
  // in use and owned.
  for (const char* user : {"{}", R"({"vip": {}})", R"({"vip": []})", R"({"vip": null})", R"({"vip": 3})"}) {
    account->setValueWithJson(reply(user), {});
    EXPECT_EQ(account->getUsingMapId(), 1) << user;
    EXPECT_THAT(account->getOwnMapIdsArray(), ElementsAre(1)) << user;
  }
  EXPECT_TRUE(DvGM::shared()->getAutoMove());
  // The same kind of reply, without a moveflag, turns automatic moving off once the current place
  // is a stage.
  DvGM::shared()->setCurPlace(kPlaceStage);
  account->setValueWithJson({}, {});
  EXPECT_FALSE(DvGM::shared()->getAutoMove());
}

TEST_F(AccountTest, ExperienceRaisesTheLevel) {
  // An experience of 350 at level 1 passes 100 and 300 but not 600, so the level rises by two at
  // once to 3 and the next goal is 600. In the last row, 50 points at level 3 do not lower the
  // level.
  const struct {
    int level, xp, newLevel, maxXp;
  } cases[] = {{1, 99, 1, 100}, {1, 100, 2, 300}, {1, 350, 3, 600}, {3, 50, 3, 600}};
  for (const auto& row : cases) {
    const auto other = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
    other->setLevel(row.level);
    other->setXp(row.xp);
    EXPECT_EQ(other->getLevel(), row.newLevel) << row.level << " " << row.xp;
    EXPECT_EQ(other->getMaxXp(), row.maxXp) << row.level << " " << row.xp;
  }
  account->setMaxXp(1);
  // 9999 points would reach the start of level 60 in the table, yet level 59 stays. The maximum is
  // set to 1 beforehand to show that it is left alone as well.
  account->setLevel(59);
  account->setXp(9999);
  EXPECT_EQ(account->getLevel(), 59) << "the last level comes from the server only";
  EXPECT_EQ(account->getMaxXp(), 1);
}

TEST_F(AccountTest, ANewLevelFillsTheMagicUp) {
  // Filling up depends on a change from one known level to a higher one: the first level and a
  // repeated 3 leave the magic at 0, and the step to 4 brings it to the maximum of 50.
  account->setMaxMagic(50);
  account->setLevel(3);
  EXPECT_EQ(account->getMagic(), 0) << "the first filling is no new level";
  account->setLevel(3);
  EXPECT_EQ(account->getMagic(), 0);
  account->setLevel(4);
  EXPECT_EQ(account->getMagic(), 50);
}

TEST_F(AccountTest, EveryRewardReachesItsPlace) {
  SoldierConfig* army = base->setArmy(reply(R"({"soilders.c1": {}})"));
  account->setMaxRa(1000);
  account->setRa(900);
  // Gems are kept under type and level joined by a dash, such as "g1-4"; a missing key counts as
  // 0.
  const auto gems = [](const char* key) {
    const auto* found = DiamondManager::shared()->getDiamondDic().find(key);
    return found ? found->num : 0;
  };
  const auto props = [](const char* key) {
    const int* found = PropertyModel::shared()->getMyProperty().find(key);
    return found ? *found : 0;
  };
  // The rows run in order on one account and compare totals, so their order matters. Gold ends at
  // 5, and 900 + 500 of `ra` stops at the cap of 1000. The second equipment row asks for two
  // billion pieces but brings one id, 7, which is known already: the ids decide, not the number,
  // and the size stays 3.
  const struct {
    const char* entry;
    std::function<int()> get;
    int expected;
  } cases[] = {
      {R"({"name": "user.gold", "num": 5})", [&] { return account->getGold(); }, 5},
      {R"({"name": "resource.ra", "num": 500})", [&] { return account->getRa(); }, 1000},
      {R"({"name": "diamond.g1", "num": 2, "n": {"level": 4}})", [&] { return gems("g1-4"); }, 2},
      {R"({"name": "suite.s1", "num": 1})", [&] { return gems("g1-3"); }, 0},
      {R"({"name": "equipment.sd11", "num": 3, "n": {"level": 2}, "ids": [7, 8, 9]})",
       [&] { return static_cast<int>(items->getEquipData().size()); }, 3},
      {R"({"name": "equipment.sd11", "num": 2000000000, "ids": [7]})",
       [&] { return static_cast<int>(items->getEquipData().size()); }, 3},
      {R"({"name": "hero.anything", "num": 6})", [&] { return army->getSoulNum(); }, 6},
      {R"({"name": "protect.p1", "num": 1})", [&] { return props("protect.p1"); }, 3},
      {R"({"name": "magic.m1", "num": 2})", [&] { return props("magic.m1"); }, 2},
      {R"({"name": "rename.r1", "num": 1})", [&] { return props("rename.r1"); }, 1},
      {R"({"name": "user.order", "num": 3})", [&] { return account->getOrder(); }, 3},
      {R"({"name": "soilderBuff.b2", "num": 1})", [&] { return props("soilderBuff.b2"); }, 1},
      {R"({"name": "vipcard.v1", "num": 4})", [&] { return props("vipcard.v1"); }, 4},
      {R"({"name": "user.vipadd", "num": 30})", [&] { return account->getBuyGoldCoins(); }, 30},
      {R"({"name": "herocard.o1", "num": 2, "gtime": 55})",
       [] {
         // Cards are filed under the end time from `gtime`, here 55, and then under the name
         // without its prefix.
         return json::intAt(SoldierCardManager::shared()->getHeroCardJson(), "inUse", "55", "o1", "num");
       },
       2},
  };
  for (const auto& row : cases) {
    Json::Value list(Json::arrayValue);
    list.append(reply(row.entry));
    items->addItemsFromJson(list);
    EXPECT_EQ(row.get(), row.expected) << row.entry;
  }

  // Piece 8 was added at level 2, so it is worth the base 10 plus the 2.5 of that level. The id
  // "0" belongs to no piece and gives 0.
  EXPECT_FLOAT_EQ(items->getEquipmentAddValue("8"), 12.5f);
  EXPECT_EQ(items->getEquipmentAddValue("0"), 0);
  // addItem unpacks a suite into its gems, two of g1 at level 3, whereas the same suite in the
  // list above left that gem at 0.
  items->addItem("suite.s1", 1, 0, 0);
  EXPECT_EQ(gems("g1-3"), 2);
  // Through addItem the soul counts and "hero.other" does not: 6 + 1 = 7. In the list above,
  // "hero.anything" had been taken as souls.
  items->addItem("hero.soul", 1, 0, 0);
  items->addItem("hero.other", 1, 0, 0);
  EXPECT_EQ(army->getSoulNum(), 7);

  const Json::Value list = reply(R"([{"name": "resource.rc", "num": 1}, {"name": "user.gold", "num": 1}])");
  // The cap leaves room for `rc`, so the 0 below comes from the skipped entry and not from a full
  // store. Gold rises from 5 to 6 in the same call.
  account->setMaxRc(10);
  items->addItems(list);
  EXPECT_EQ(account->getGold(), 6);
  EXPECT_EQ(account->getRc(), 0) << "the older form does not know it";
}

TEST_F(AccountTest, RewardsAreSummedUpOnTwoLines) {
  // Equal names are not merged. Two spaces part the entries, and the line break comes after the
  // fourth, so the fifth stands on the second line.
  items->addItemsFromJson(reply(R"([{"name": "user.gold", "num": 1}, {"name": "herocard.o1", "num": 2},
      {"name": "user.gold", "num": 3}, {"name": "user.gold", "num": 4}, {"name": "user.gold", "num": 5}])"));
  EXPECT_EQ(lastToast(), "Got gold x1  card x2  gold x3  gold x4\n  gold x5");
  // With 900 of 1000 in store, 100 of the 500 fit, and the toast names the amount that was really
  // gained.
  account->setMaxRa(1000), account->setRa(900);
  items->addItemsFromJson(reply(R"([{"name": "resource.ra", "num": 500}])"));
  EXPECT_NE(lastToast().find("x100"), std::string::npos) << "no more has found room";
  // An empty list and anything that is not a list show the bare opening word, without an entry and
  // without failing.
  for (const char* nothing : {"[]", "null", "7", "\"x\"", R"({"a": 1})"}) {
    items->addItemsFromJson(reply(nothing));
    EXPECT_EQ(lastToast(), "Got ") << nothing;
  }
}

TEST_F(AccountTest, UsedItems) {
  // The old protection ended 100 seconds ago, so the 48 hours count from now and not from that
  // past end. The second use finds a running protection and adds to its end, which makes 96 hours.
  account->setProtect(kNow - 100);
  items->useProtectByInfo("p1", false);
  EXPECT_EQ(account->getProtect(), kNow + 48 * 3600);
  EXPECT_EQ(lastToast(), "2 days");
  items->useProtectByInfo("p1", true);
  EXPECT_EQ(account->getProtect(), kNow + 96 * 3600);
  EXPECT_EQ(lastToast(), "Bought. 2 days");
  EXPECT_EQ(*items->getGdata().find("protect.p1"), 1) << "what was bought takes no prop";
  EXPECT_EQ(json::intAt(DvConfig::shared()->getMessageConfig(), "protect", "p1"), kNow);
  items->useOrderByInfo("o1", false);
  EXPECT_EQ(account->getOrder(), 5);
  EXPECT_EQ(lastToast(), "5 orders");
}

TEST_F(AccountTest, GemsOfABase) {
  // The gem with a count of 0 and the kind given as a list are both left out, which leaves one
  // entry.
  DiamondManager* gems = DiamondManager::create(reply(R"({"g1": {"3": 2, "4": 0}, "g2": []})"));
  ASSERT_EQ(gems->getDiamondDic().size(), 1u);
  EXPECT_EQ(gems->getDiamondDic().find("g1-3")->num, 2);
  EXPECT_EQ(gems->getDiamondDic().find("g1-3")->add, 2.5f);
  // Added gems take their percentage from the table, 4 for g1 at level 4. An unknown key is still
  // stored, with a percentage of 0.
  gems->addDiamondByInfo("g1-4", 1);
  gems->addDiamondByInfo("unknown", 1);
  EXPECT_EQ(gems->getDiamondDic().find("g1-4")->add, 4);
  EXPECT_EQ(gems->getDiamondDic().find("unknown")->add, 0);
  // Taking 1 of 2 leaves 1, taking 5 of the single g1-4 removes its entry instead of going
  // negative, and a gem that is not there is ignored.
  gems->useDiamondyByInfo("g1-3", 1);
  gems->useDiamondyByInfo("g1-4", 5);
  gems->useDiamondyByInfo("g7-1", 1);
  EXPECT_EQ(gems->getDiamondDic().find("g1-3")->num, 1);
  EXPECT_FALSE(gems->getDiamondDic().contains("g1-4"));
  DiamondManager::drop();
  EXPECT_EQ(DiamondManager::shared(), nullptr);
}

TEST_F(AccountTest, PropsOfABase) {
  // The amount of each prop stands under the key "1". The o2 with 0 pieces and the empty list drop
  // out, so order.o1 and specialcard.x remain.
  PropertyModel* props = PropertyModel::create(
      reply(R"({"order": {"o1": {"1": 3}, "o2": {"1": 0}}, "magic": [], "specialcard": {"x": {"1": 1}}})"));
  EXPECT_EQ(props->getMyProperty().size(), 2u);
  props->usePropertyByInfo("order.o1", 1);
  EXPECT_EQ(*props->getMyProperty().find("order.o1"), 2);
  // Using up the last 2 pieces removes the entry rather than leaving a 0 behind.
  props->usePropertyByInfo("order.o1", 2);
  EXPECT_FALSE(props->getMyProperty().contains("order.o1"));
}

TEST_F(AccountTest, CardsOfABase) {
  // Of the four names under time 99, one has the soldier card prefix and is listed as time, dash
  // and short name. Expired cards have no time level, so their key is the bare name "r1".
  SoldierCardManager* cards = SoldierCardManager::create(reply(R"({"expire": {
      "inUse": {"99": {"soildercard.c1": {"num": 2}, "a.b.c": {"num": 1}, "other.x": {"num": 1}, ".x": {}}},
      "outDate": {"rescard.r1": {"num": 3}}}})"));
  EXPECT_THAT(cards->getSoldierKeys(), ElementsAre("99-c1"));
  EXPECT_EQ(json::intAt(cards->getSoldierCardJson(), "inUse", "99", "c1", "num"), 2);
  EXPECT_THAT(cards->getOutDateResMetalKeys(), ElementsAre("r1"));
  EXPECT_EQ(json::intAt(cards->getResMetalJson(), "outDate", "r1", "num"), 3);
  // Adding the same card again lists its key a second time, while the stored amount is replaced:
  // 5, not 2 + 5.
  cards->addSoldierCard("c1", 5, "99");
  EXPECT_THAT(cards->getSoldierKeys(), ElementsAre("99-c1", "99-c1"));
  EXPECT_EQ(json::intAt(cards->getSoldierCardJson(), "inUse", "99", "c1", "num"), 5) << "set, not added";
}

// Buffs are stored as end times, and the time left is the end minus the current time stamp. An end
// equal to now and an unknown kind both give 0.
TEST_F(AccountTest, BuffsRunUntilTheirEnd) {
  const int running = kNow + 600;
  Json::Value ends;
  ends["soilderBuff"] = running;
  ends["heroBuff"] = kNow;
  base->setBuffs(ends);
  DVBuffInfo* buffs = base->getBuffInfo();
  EXPECT_EQ(buffs->getBuffTimesStatus("soilderBuff"), 600);
  EXPECT_EQ(buffs->getHeroBuffTimeStatus(), 0);
  EXPECT_EQ(buffs->getBuffTimesStatus("otherBuff"), 0);
  // The factor is 1 plus the table's 0.2 while the buff runs.
  EXPECT_EQ(buffs->getSoldierBuffBarrackDamageAdd(), 1.2f);
  EXPECT_EQ(buffs->getSoldierBuffMissileAdd(), 1) << "the tables know none";

  // A running buff is extended from its end, 600 + 3600 = 4200 seconds, and one that is not
  // running starts now, giving 60. The kind without a table must do no harm.
  buffs->userBuffInfo("soilderBuff", "b1");
  buffs->userBuffInfo("landmineBuff", "b1");
  buffs->userBuffInfo("otherBuff", "b1");
  EXPECT_EQ(buffs->getSoilderBuffTimeStatus(), 4200);
  EXPECT_EQ(buffs->getLandMineBuffTimeStatus(), 60);
  // Moving the clock exactly to the end of the buff brings the factor back to 1, so the last
  // moment no longer counts.
  NetAPI::shareInstance()->setTimeStamp(kNow + 4200);
  EXPECT_EQ(buffs->getSoldierBuffBarrackDamageAdd(), 1);
}

}  // namespace
