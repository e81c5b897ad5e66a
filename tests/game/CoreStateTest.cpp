// Game state, settings, texts, sounds and tables.
#include <gmock/gmock.h>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/STL/DVLabel.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/I18N.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/CurrentBody.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Settings.h"
#include "tests/game/CoreStage.h"
#include "tests/game/UiStage.h"

namespace {

// The tables mix types on purpose: a speed given as text, a single number among tables. The
// readers have to cope with both.
class StateTest : public CoreStage {
 protected:
  StateTest()
      : CoreStage(R"({
      "level": {"7": {"xp": 420}},
      "hero": {"data": {"h1": 1}, "window": 5},
      "commoncfg": {"magicRecoverSpeed": 3, "orderRecoverSpeed": "2", "attackFriendOrder": 4},
      "attackBarrier": {"3": {"m": 6}},
      "specialcard": {"herocard": 8}, "vipcard": 9})") {}

  // Texts on screen, the newest last, with their heights.
  static std::vector<std::pair<std::string, float>> toasts() {
    std::vector<std::pair<std::string, float>> found;
    for (const auto& node : scene()->children())
      if (auto* label = dynamic_cast<DVLabel*>(node.get()))
        found.emplace_back(label->text(), label->position().y);
    return found;
  }
};

// First the values of a fresh game, then a second init() on a game in use. The log-in flag, the
// address and the report value survive it, while report keys, smith type and revenge id go back to
// their beginnings.
TEST_F(StateTest, SecondInitForgetsTheBattleAndKeepsTheLogIn) {
  DvGM* game = DvGM::shared();
  EXPECT_TRUE(game->getCurIsPlayer() && game->getisMyHome() && game->getIfLogin() && game->getisGetChat());
  EXPECT_EQ(game->getCurBuildDirection(), 5);
  EXPECT_EQ(game->getCurWallDirection(), 1);
  EXPECT_EQ(game->getSmithType(), 2);
  EXPECT_EQ(game->getLandMineAtkHero(), 1);
  EXPECT_EQ(game->getrankPointFix(), 1.6f);

  game->setIfLogin(false);
  game->setServerUrl("here");
  game->setReportValue(5);
  game->setReportKeys({"a"});
  game->setSmithType(1);
  game->setRevengeId(77);
  // Leaves a text on screen, so that init() runs while one is still up.
  game->showTipsToCurScene("old");
  game->init();
  EXPECT_FALSE(game->getIfLogin());
  EXPECT_EQ(game->getServerUrl(), "here");
  EXPECT_EQ(game->getReportValue(), 5);
  EXPECT_TRUE(game->getReportKeys().empty());
  EXPECT_EQ(game->getSmithType(), 2);
  EXPECT_EQ(game->getRevengeId(), 0);
}

// currentBody(true) means the own base whatever is on screen, while shownBody() follows the flags.
// The alliance battle comes before the enemy's base when both are set.
TEST_F(StateTest, FlagsTellWhichBaseIsMeant) {
  DvGM* game = DvGM::shared();
  EXPECT_EQ(currentBody(true), nullptr);
  EXPECT_EQ(shownAccount(), nullptr);
  OwnBase* own = ownBase();
  OtherBase* enemy = otherBase();
  const auto war = RefPtr<AllianceBattleBody>::adopt(new AllianceBattleBody);
  game->setAllianceBattle(war);
  EXPECT_EQ(currentBody(true), own);
  EXPECT_EQ(shownBody(), enemy);
  game->setIsAllianceBattle(true);
  EXPECT_EQ(shownBody(), war);

  // On the way home the game clears the flags before it drops the bodies.
  game->setIsAllianceBattle(false);
  game->dropOtherBody();
  EXPECT_EQ(game->getGhost(), nullptr);
  // The one reference left is the test's own, so the game has let go of the battle as well as of
  // the enemy's base. The own base is kept.
  EXPECT_EQ(war->refCount(), 1);
  EXPECT_EQ(game->getPlayer(), own);
}

// A new text appears at a fixed place and pushes the older ones up by 29, so after three the first
// stands 58 higher.
TEST_F(StateTest, ToastsStackUpwards) {
  DvGM* game = DvGM::shared();
  for (const char* text : {"1", "2", "3"}) {
    game->showTipsToCurScene(text);
    frames(60);
  }
  // The newest text marks the lowest place; the others are measured from it, so the test does not
  // depend on the screen's size.
  const float place = toasts().back().second;
  using testing::Pair;
  EXPECT_THAT(toasts(), testing::ElementsAre(Pair("1", place + 58), Pair("2", place + 29), Pair("3", place)));
  frames(60 * 3 + 2);
  EXPECT_THAT(toasts(), testing::IsEmpty());
  // Once the older texts are gone the next starts at the lowest place again and not on top of
  // where they were.
  game->showTipsToCurScene("4");
  EXPECT_THAT(toasts(), testing::ElementsAre(Pair("4", place)));
}

// At these points a rare good costs what a hundred times as much of a usual one does: 10 and 1000
// both give 3 gold. Even the smallest shortfall costs 1.
TEST_F(StateTest, GoldForAShortfall) {
  const std::map<int, int> usual{{1, 1}, {200, 1}, {1000, 3}, {100000, 77}};
  const std::map<int, int> rare{{2, 1}, {10, 3}, {1000, 77}};
  for (const auto& [amount, gold] : usual) EXPECT_EQ(goldForShortfall(amount), gold) << amount;
  for (const auto& [amount, gold] : rare) EXPECT_EQ(goldForRareShortfall(amount), gold) << amount;
}

TEST_F(StateTest, PaysOnlyWhatIsThere) {
  DvGM* game = DvGM::shared();
  EXPECT_FALSE(game->payGoldOnUICtrl(0)) << "without an own base there is no account";
  PlayerNetAccount* account = ownBase()->getAccount();
  account->setGold(10);
  account->setCredit(10);
  account->setMagic(10);
  account->setOrder(10);
  // The last argument asks whether the sum could be paid: the answer is yes, but the 10 gold stay.
  // With false, 4 are really taken.
  EXPECT_TRUE(game->payGold(10, nullptr, true));
  EXPECT_EQ(account->getGold(), 10);
  EXPECT_TRUE(game->payGold(4, nullptr, false));
  EXPECT_FALSE(game->payGold(7, nullptr, false));
  EXPECT_EQ(account->getGold(), 6);
  EXPECT_FALSE(game->payCredit(11, nullptr, false));
  EXPECT_EQ(account->getCredit(), 10);
  // A lack of gold or credit puts no text on screen, while a lack of orders puts up one.
  EXPECT_TRUE(toasts().empty());
  EXPECT_FALSE(game->payOrder(11, nullptr, false));
  EXPECT_EQ(toasts().size(), 1u);
  EXPECT_TRUE(game->attemptAtk(0, nullptr, 0));
  // The attack cost the 4 orders of "attackFriendOrder".
  EXPECT_EQ(account->getOrder(), 6);
  // Troops are checked before magic is spent: with a population of 1 the same call succeeds and
  // takes the 6 of barrier 3, leaving 4.
  EXPECT_FALSE(game->attemptAtkBattleByLevel(3, nullptr)) << "no troops";
  account->setPopulation(1);
  EXPECT_TRUE(game->attemptAtkBattleByLevel(3, nullptr));
  EXPECT_EQ(account->getMagic(), 4);
}

class HopTest : public UiStage {};

// All marks of a battle must be gone when the player comes home, or the next attack would be taken
// for a revenge or an arena fight.
TEST_F(HopTest, BackHomeEndsTheBattle) {
  DvGM* game = DvGM::shared();
  game->setIsRevenge(1);
  game->setRevengeId(5);
  game->setIsArenaRanking(true);
  game->setArenaRankingstr(9);
  game->setQualifying(true);
  game->backHome();
  EXPECT_EQ(game->getIsRevenge(), 0);
  EXPECT_EQ(game->getRevengeId(), 0);
  EXPECT_FALSE(game->getIsArenaRanking() || game->getQualifying());
  EXPECT_EQ(game->getArenaRankingstr(), 0);
  EXPECT_TRUE(game->getIsBackHome());
  // The flags change at once, but the door is looked for only after a frame has let the change of
  // scene happen.
  frame();
  EXPECT_NE(scene()->child<DVLoadingDoor>(-1), nullptr);

  // Going to a replay is a way out again: it notes whom and which battle to fetch and takes back
  // both flags of being at home.
  game->getReplayDataWithFidAndBattleId(7, 8);
  EXPECT_EQ(game->getAtkUid(), 7);
  EXPECT_EQ(game->getBattleId(), 8);
  EXPECT_FALSE(game->getIsBackHome() || game->getisMyHome());
}

// A building of the one category here that must not get arrows.
struct Obstacle : DVBuilding {
  Obstacle() { setCategory("obstacle"); }
};

TEST_F(HopTest, ArrowsStandAroundTheSelectedBuilding) {
  DvGM* game = DvGM::shared();
  const auto house = RefPtr<DVBuilding>::adopt(new DVBuilding),
             tree = RefPtr<DVBuilding>::adopt(new Obstacle);
  game->setLightBuilding(house);
  // Selecting the same building twice must not add a second set; four arrows remain, not eight.
  game->setLightBuilding(house);
  EXPECT_EQ(house->children().size(), 4u);
  // Two arrows on opposite sides, so their positions cancel out.
  EXPECT_EQ(house->child(2012)->position() + house->child(2015)->position(), Point());
  // The obstacle gets no arrows itself, yet selecting it still clears those of the house.
  game->setLightBuilding(tree);
  EXPECT_TRUE(house->children().empty());
  EXPECT_TRUE(tree->children().empty());
  game->setLightBuilding(nullptr);
  EXPECT_EQ(game->getLightBuilding(), nullptr);
}

// A missing level gives 0, and recovery speeds are multiplied by 60, even when written as text:
// "2" becomes 120.
TEST_F(StateTest, TablesAreReadTolerantly) {
  DvConfig* config = DvConfig::shared();
  EXPECT_EQ(config->userXpByLevel(7), 420);
  EXPECT_EQ(config->userXpByLevel(8), 0);
  EXPECT_EQ(config->getMagicRecoverSpeed(), 180);
  EXPECT_EQ(config->getOrderRecoverSpeed(), 120);
  // This view leaves out the large "data" part, but must not remove it from the full table, which
  // still has it in the next line.
  EXPECT_EQ(json::members(config->getHeroNoDataConfig()), std::vector<std::string>{"window"});
  EXPECT_TRUE(config->getHeroesConfig().isMember("data"));
  // The members of "specialcard" and the lone "vipcard" end up side by side in one table.
  EXPECT_EQ(config->getPropConfig()["herocard"], 8);
  EXPECT_EQ(config->getPropConfig()["vipcard"], 9);
  // The full file name is given for "pvr" only; for "png" the path comes without an ending.
  EXPECT_EQ(config->getSoldierPathByName("c6", "pvr"), "UI/soldierres/soldier_c6.pvr.ccz");
  EXPECT_EQ(config->getSoldierPathByName("c6", "png"), "UI/soldierres/soldier_c6");
}

// Less than half the damage earns nothing. At equal damage, attacking a stronger player pays more:
// 80 against 30 at 1.5. The row with INT_MAX and INT_MIN has a difference that no int can hold,
// and it must still count as a far weaker defender.
TEST_F(StateTest, CreditForDamage) {
  const struct {
    int attacker, defender;
    float damage;
    int credit;
  } cases[] = {{10, 20, 0.49f, 0}, {10, 20, 0.5f, 16},           {10, 20, 1.5f, 80},
               {20, 10, 1.5f, 30}, {INT_MAX, INT_MIN, 1.5f, 30}, {1, 2, 1, 39}};
  for (const auto& row : cases)
    EXPECT_EQ(DvConfig::shared()->getCreditByDamagePersent(row.attacker, row.defender, row.damage),
              row.credit)
        << row.attacker << " " << row.defender << " " << row.damage;
}

TEST_F(StateTest, BrokenTablesLeaveAGameWithoutValues) {
  // Replaces the tables that SetUp wrote, which works because nothing has asked for one yet. The
  // text breaks off in the middle of "hero".
  putTables("{\"level\": {\"7\": {\"xp\": 420}}, \"hero\": ");
  EXPECT_EQ(DvConfig::shared()->userXpByLevel(7), 420) << "read before the error";
  EXPECT_TRUE(DvConfig::shared()->getHeroNoDataConfig().isNull());
}

// A known language in the settings wins; an unknown one such as "Klingon" is passed over in favour
// of the device's, and a device language without texts ends at Korean. For Russian the font
// follows the device: korean.fnt on "ru", en.fnt on "en".
TEST_F(StateTest, LanguageOfThePlayerThenOfTheDevice) {
  const struct {
    const char *setting, *device, *language, *font;
  } cases[] = {{"English", "ko", "English", "UI/font/en.fnt"},
               {"", "fr", "Korean", "UI/font/korean.fnt"},
               {"", "ru", "Russian", "UI/font/korean.fnt"},
               {"Russian", "en", "Russian", "UI/font/en.fnt"},
               {"Klingon", "zh", "Chinese", "UI/font/zh-Hans.fnt"}};
  for (const auto& row : cases) {
    Settings::shared().setText("language", row.setting);
    Device::setLanguage(row.device);
    // Setting and device are looked at when the texts are loaded, so a change needs this call to
    // show.
    I18N::getInstance()->reloadData();
    EXPECT_EQ(I18N::getInstance()->getCurLanguage(), row.language);
    EXPECT_EQ(DvGM::shared()->getUsingLanguange(), row.language);
    EXPECT_EQ(I18N::getInstance()->getCurLocalFnt(), row.font) << row.setting << " " << row.device;
  }
}

// Chinese and Japanese use the wide colon, and Arabic gets a left-to-right mark so that "2+1"
// keeps its order. Russian separates groups by a narrow space and leaves numbers of four digits
// whole.
TEST_F(StateTest, NumbersAndTitlesAreWrittenAsTheLanguageDoes) {
  const struct {
    const char *language, *thousands, *millions, *title;
  } cases[] = {{"English", "9,999", "-1,601,600", "Life: 2+1"},
               {"Korean", "9,999", "-1,601,600", "Life: 2+1"},
               {"Chinese", "9,999", "-1,601,600", "Life：2+1"},
               {"Japanese", "9,999", "-1,601,600", "Life：2+1"},
               {"Arabic", "9,999", "-1,601,600", "Life: \u200e2+1"},
               {"Russian", "9999", "-1\u2004601\u2004600", "Life: 2+1"}};
  folder.put("i18n/lang_ru.txt", R"({"a": "%s: %d, %02d:%02d"})");
  for (const auto& row : cases) {
    Settings::shared().setText("language", row.language);
    I18N::getInstance()->reloadData();
    EXPECT_EQ(amountText(9999), row.thousands) << row.language;
    EXPECT_EQ(amountText(-1601600), row.millions) << row.language;
    EXPECT_EQ(amountText("x%d/%d", 9999, 7), std::string("x") + row.thousands + "/7") << row.language;
    EXPECT_EQ(titled("Life", "2+1"), row.title);
  }
  // Two texts joined, not a sum: three digits need no separator, and the minus sign does not count
  // as a digit.
  EXPECT_EQ(amountText(999) + amountText(-999), "999-999");
  // Relies on Russian being the last row, as the language stays set after the loop. Grouping
  // applies to "%d" only: the text "12345" and the padded "%02d" fields are left as they are.
  EXPECT_EQ(tr("a", "12345", 12345, 7, 5), "12345: 12\u2004345, 07:05") << "a text is nobody's number";
}

// The file holds a comment and breaks off after "c". What was read before the break is used, and a
// key without a value gives an empty text.
TEST_F(StateTest, TextsOfAnUpdateComeFirstAndMayBeBroken) {
  Settings::shared().setText("language", "English");
  folder.put("i18n/lang_en.txt", R"({"a": "%s: %d%%", /* why */ "b": "two", "c": )");
  I18N::getInstance()->reloadData();
  EXPECT_EQ(tr("b"), "two");
  EXPECT_EQ(tr("a", "x", 3), "x: 3%");
  EXPECT_EQ(tr("c"), "");
  EXPECT_EQ(tr("confirm"), "") << "the packaged table is not looked at";
}

class SoundTest : public CoreStage {
 protected:
  // Asks for an effect with a volume that no other has: the sound device has that volume if it was played.
  static bool plays(const std::function<void(float volume)>& ask) {
    // Static, so the count goes on through all sounds of a run and no volume returns. Dividing by
    // 256 is exact in a float, which makes the comparison with == reliable.
    static int asked = 0;
    const float volume = static_cast<float>(++asked) / 256;
    ask(volume);
    return Audio::shared().effectsVolume() == volume;
  }
  static bool throttled(const char* name, float coolDown) {
    return plays(
        [&](float volume) { DVAudioGM::sharedEngine()->playEffectMd(name, volume, true, coolDown); });
  }
  static bool once(const char* name) {
    return plays([&](float volume) { DVAudioGM::sharedEngine()->playOnceEffect(name, volume); });
  }
};

// A cool-down starts when an effect is really heard and runs down in ticks, which must be started
// with starSchedule(). Until then no passing time helps, as the ten frames show.
TEST_F(SoundTest, AThrottledEffectWaitsForItsTicks) {
  DVAudioGM* sounds = DVAudioGM::sharedEngine();
  sounds->setIsOnEffect(false);
  EXPECT_FALSE(throttled("a.mp3", 0.4f));
  sounds->setIsOnEffect(true);
  EXPECT_TRUE(throttled("a.mp3", 0.4f)) << "what was not heard leaves no cool-down";
  frames(10, 0.1f);
  EXPECT_FALSE(throttled("a.mp3", 0.4f)) << "only an enemy's base starts the ticks";
  EXPECT_TRUE(throttled("b.mp3", 0.7f));

  sounds->starSchedule();
  // A missing entry reads as 0, which here means not heard yet. The check before the && keeps an
  // effect from being asked for again once it was heard, as that would start a new cool-down.
  std::map<std::string, int> ticks;
  for (int tick = 1; tick <= 8; ++tick) {
    frame(0.1f);
    if (!ticks["a"] && throttled("a.mp3", 0.4f)) ticks["a"] = tick;
    if (!ticks["b"] && throttled("b.mp3", 0.7f)) ticks["b"] = tick;
  }
  EXPECT_EQ(ticks["a"], 5);
  // Each name waits on its own: the longer cool-down of "b" ends two ticks after that of "a".
  EXPECT_EQ(ticks["b"], 7);
}

// Here the caller gives no cool-down: the second request for the same name is dropped, another
// name is free, and four ticks later the first is heard again.
TEST_F(SoundTest, SomeEffectsAreHeardOnceInAWhile) {
  DVAudioGM::sharedEngine()->starSchedule();
  EXPECT_TRUE(once("a.mp3"));
  EXPECT_FALSE(once("a.mp3"));
  EXPECT_TRUE(once("b.mp3"));
  frames(4, 0.1f);
  EXPECT_TRUE(once("a.mp3"));
}

TEST_F(SoundTest, SwitchesCountFromTheFirstLaunchOn) {
  EXPECT_TRUE(DVAudioGM::sharedEngine()->getIsOnMusic());
  // With "firstrun" set the stored switches are believed. Music was stored as on, while nothing
  // was stored for effects, so they are off.
  Settings::shared().setBool("firstrun", true);
  Settings::shared().setBool("isMusic", true);
  // A second object is needed because init() reads the switches, and the shared one has done so
  // already.
  const auto later = RefPtr<DVAudioGM>::adopt(new DVAudioGM);
  later->init();
  EXPECT_TRUE(later->getIsOnMusic());
  EXPECT_FALSE(later->getIsOnEffect());

  Audio::shared().setMusicVolume(0.25f);
  later->setIsOnMusic(false);
  // With music off, neither the piece nor the volume asked for may reach the device, so 0.25
  // stays.
  later->playBackgroundMd("main.mp3", 0.5f);
  EXPECT_EQ(Audio::shared().music(), "");
  EXPECT_EQ(Audio::shared().musicVolume(), 0.25f);
}

// Any value can be read as any type without an error: text gives the number it begins with,
// objects and lists give 0, and numbers too large are held at the limits of the type instead of
// wrapping round.
TEST(CoreJson, ReadsWhateverAServerSends) {
  const struct {
    const char* text;
    int number = 0;
    float fraction = 0;
    bool truth = false, empty = false;
    const char* shown = "";
  } cases[] = {
      {.text = "null", .empty = true},
      {.text = "{}", .empty = true},
      {.text = "[]", .empty = true},
      {.text = "[1]"},
      {.text = "\"\"", .empty = true},
      {.text = "\" 15x\"", .number = 15, .fraction = 15, .truth = true, .shown = " 15x"},
      {.text = "\"-7.5\"", .number = -7, .fraction = -7.5f, .truth = true, .shown = "-7.5"},
      {.text = "\"false\"", .shown = "false"},
      {.text = "\"nan\"", .truth = true, .shown = "nan"},
      {.text = "true", .number = 1, .fraction = 1, .truth = true, .shown = "true"},
      {.text = "2.9", .number = 2, .fraction = 2.9f, .truth = true, .shown = nullptr},
      {.text = "99999999999",
       .number = INT_MAX,
       .fraction = 99999999999.0f,
       .truth = true,
       .shown = "99999999999"},
      {.text = "-1e300", .number = INT_MIN, .fraction = -FLT_MAX, .truth = true, .shown = nullptr},
  };
  for (const auto& row : cases) {
    const Json::Value value = json::parse(row.text);
    EXPECT_EQ(json::toInt(value), row.number) << row.text;
    EXPECT_EQ(json::toFloat(value), row.fraction) << row.text;
    EXPECT_EQ(json::toBool(value), row.truth) << row.text;
    EXPECT_EQ(json::isEmpty(value), row.empty) << row.text;
    // nullptr marks values whose exact spelling is not fixed, such as the digits of 2.9.
    if (row.shown) {
      EXPECT_EQ(json::toText(value), row.shown) << row.text;
    }
  }
  const Json::Value tree = json::parse(R"({"d": [{"a": 3}]})");
  // A path may mix names and positions. A list takes a number as its step; the text "0" or a
  // position of -1 finds nothing and gives 0.
  EXPECT_EQ(json::intAt(tree, "d", 0, "a"), 3);
  EXPECT_EQ(json::intAt(tree, "d", "0", "a"), 0);
  EXPECT_EQ(json::intAt(tree, "d", -1, "a"), 0);
  // Nesting this deep would use up the stack of a parser that follows it without a limit; the
  // answer has to be null instead.
  EXPECT_TRUE(json::parse(std::string(100000, '[')).isNull());
}

}  // namespace
