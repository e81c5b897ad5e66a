// Every report, the attack menu, the log and the attacked popup in all languages.
#include "Classes/core/Json.h"
#include "Classes/core/army/SoldierConfig.h"
#include "tests/play/reports/Reports.h"

namespace {

// One kind of battle and what its report must show. A stage of 0 means the neighbour's base, and
// stars left out mean 0.
struct Kind {
  const char* name;
  // Setters of the game's state, called with true before the battle is entered, as they decide
  // which kind of battle it becomes.
  std::vector<void (DvGM::*)(bool)> flags{};
  const char* end;  // the request that ends the battle
  int stars = 0;
  // Texts and pictures that must or must not be on the report. They are looked for in English
  // only.
  std::vector<std::string> shown, absent{};
  int stage = 0, width = 960;
};
// Serves as the name of the test, so a kind's name must be unique and without spaces.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

// What counts as won differs by kind. The elite stage is won with three stars and lost with two,
// and it pays credit or gold accordingly; the arena calls two stars lost as well.
const Kind kKinds[] = {
    {.name = "Player",
     .end = "user.endBattle",
     .stars = 3,
     .shown = {"win", "x1.5", "x2", "icon_rc.png", "box_colect_icon.png", "commanderGetXp"}},
    {.name = "Stage",
     .end = "user.addAttackRecord",
     .shown = {"lose", "icon_credit.png"},
     .absent = {"x1.5", "icon_rc.png", "icon_score.png"},
     .stage = 2,
     .width = 1422},
    {.name = "Elite",
     .flags = {&DvGM::setAdvanceBattle},
     .end = "user.addAttackRecord",
     .stars = 3,
     .shown = {"win", "x1.0", "icon_credit.png"},
     .absent = {"icon_gold.png"},
     .stage = 101},
    {.name = "EliteLost",
     .flags = {&DvGM::setAdvanceBattle},
     .end = "user.addAttackRecord",
     .stars = 2,
     .shown = {"lose", "icon_gold.png"},
     .absent = {"icon_credit.png"},
     .stage = 101},
    {.name = "Contest",
     .flags = {&DvGM::setRankingBattle},
     .end = "fun.endRankingBattle",
     .stars = 1,
     .shown = {"6,000", "icon_rankingpoint.png"},
     .absent = {"icon_rc.png", "x2"},
     .width = 1138},
    {.name = "Qualifier",
     .flags = {&DvGM::setRankingBattle, &DvGM::setQualifying},
     .end = "fun.endRankingBattle",
     .stars = 1,
     .shown = {"3"},
     .absent = {"icon_rankingpoint.png"}},
    {.name = "War",
     .flags = {&DvGM::setIsAllianceBattleField},
     .end = "fun.endjuntuanBattle",
     .stars = 2,
     .shown = {"icon_rc.png"},
     .absent = {"icon_credit.png", "icon_score.png"}},
    {.name = "Arena",
     .flags = {&DvGM::setIsArenaRanking},
     .end = "fun.endJingjiBattle",
     .stars = 2,
     .shown = {"lose", "maxRankstr", "200"},
     .absent = {"icon_ra.png"}},
    {.name = "Instance",
     .flags = {&DvGM::setIsAllianceFuBen},
     .end = "fun.endFubenBattle",
     .stars = 1,
     .shown = {"60.00%", "allianceGetRank"},
     .absent = {"gameoverstar_black.png"}},
};

class ReportLooks : public Reports, public testing::WithParamInterface<Kind> {};

TEST_P(ReportLooks, ShowsWhatBelongsToIt) {
  const Kind& kind = GetParam();
  given.width = kind.width;
  enemy = "neighbour1";
  checkScreen(std::string("Reports/") + kind.name, [&] {
    // The body runs once for each language, so the requests of the run before are forgotten.
    // Otherwise the count of the ending request below would add up.
    forgetSent();
    for (const auto flag : kind.flags) (game()->*flag)(true);
    // The id of a stage is 100000 plus its number, so the elite stage 101 is entered as 100101.
    enter(kind.stage ? 100000 + kind.stage : enemyId(), kind.stage);
    for (const char* unit : {"c3", "c1", "c2"}) choose(unit), tap(ground(0, 23));
    currentSoldierConfig(true)->setCommanderConfig(json::parse(R"({"1":{"id":1}})"));
    // The multipliers and the other extras are set by hand after entering, so that the report has
    // them to show whatever the server has sent: 1.5 appears as "x1.5" and 2 as "x2".
    game()->setresouseMultiple(1.5f);
    game()->setrankMultiple(2);
    game()->setIsboxActivities(true);
    game()->setRankingResFix(json::parse(R"({"rs":3,"cs":0.01})"));
    // The result is written into the record instead of being fought for, so the pictures come out
    // the same. Three stars need everything destroyed. One or two get 60 percent, and the
    // headquarters make the difference between them. No stars mean nothing destroyed: of a total
    // of 1000 the values are 1000, 600 and 0.
    record().destroyedLife = kind.stars == 3 ? record().totalLife : kind.stars ? record().totalLife * 0.6 : 0;
    record().headquartersDown = kind.stars >= 2;
    giveUp();
    awaitReport(2);
    // The other languages are only drawn and compared as pictures, since the texts looked for
    // below are English.
    if (game()->getUsingLanguange() != "English") return;
    for (const std::string& thing : kind.shown) expect(thing);
    for (const std::string& thing : kind.absent) expectNo(thing);
    EXPECT_EQ(sent(kind.end).size(), 1u);
  });
  // Leaves from the report of the last run, to prove that the way home works for this kind too.
  travelBy("battle.goHome");
  EXPECT_FALSE(hud());
}

INSTANTIATE_TEST_SUITE_P(Reports, ReportLooks, testing::ValuesIn(kKinds), testing::PrintToStringParamName());

TEST_F(Reports, TheMenuLooksGood) {
  given.width = 1138;
  openStagesUpTo(2);
  editAccount([](Json::Value& d) { d["u"]["order"] = 3, d["u"]["lastUseorder"] = now(); });
  checkScreen("Reports/Menu", [&] { openMenu(); },
              {"battlefield_up_kuang.png"});  // the map runs on under its frame
  // Stages further along the map, each opened with a new login so that the menu is built from the
  // changed account.
  for (const int stage : {12, 36, 50}) {
    openStagesUpTo(stage);
    logIn();
    openMenu();
    shot("Reports/Menu" + std::to_string(stage));
    EXPECT_TRUE(canPress("attackLevel"));
  }
}

TEST_F(Reports, TheLogAndThePopupLookGood) {
  logIn();
  sufferRaids(4);
  editAccount([](Json::Value& d) {
    d["m"]["attackLog"] = json::parse(
        R"({"r":-24,"d":{"1":{"m":"Ada","lv":7},"2":{"m":"Harbour Master","lv":41,"lvSymbol":"s2"},"3":{"m":"Bo","lv":12},"4":{"m":"Cy","lv":9}}})");
    // Spreads the attacks over time, 40 minutes for each level: level 7 lies 16800 seconds back,
    // level 41 lies 98400, which is more than a day. Both short and long times thus appear in the
    // popup.
    for (Json::Value& attack : d["m"]["attackLog"]["d"]) attack["t"] = now() - 2400 * attack["lv"].asInt();
  });
  checkScreen("Reports/Attacked", [&] { expect("battle.attacked"); });
  checkScreen("Reports/Log", [&] {
    game()->setIsFirstLogin(false);
    game()->setMsgCount(0);
    // The popup is not there in every run, so it is closed only when seen.
    if (sees("battle.attacked")) press("confirm");
    // This is a copy, and "full" refers into it. The changes reach the log only when the copy is
    // set again below.
    Json::Value reports = game()->getReportValue();
    Json::Value& full = reports[game()->getReportKeys().back()];
    full["fc"] = 0, full["replay"] = false, full["d"]["cupnum"] = 2, full["d"]["dmVipLv"] = 4;
    full["d"]["pvpActive"] = json::parse(R"({"p1":2,"p2":1.5})");
    // Nine kinds of units with three digits each make the row as crowded as a big battle would.
    for (const char* unit : {"c3", "c4", "c5", "c6", "c7", "h1", "h101", "h2", "c10"})
      full["d"]["s"][std::string("soilders.") + unit]["num"] = 120;
    game()->setReportValue(reports);
    // The player has attacked nobody here. The defences are shown as his attacks too, so that the
    // other page has something to draw.
    game()->setDfReportValue(reports);
    game()->setDfReportKeys(game()->getReportKeys());
    openLog();
    // The page of the defences is compared at once, because the next press replaces it. The page
    // of the attacks is left open for the comparison after the body.
    checkNow("Reports/Defences");
    press("attackLog");
  });
  tap(placeOf(Target("fighticon.png").nth(2)));
  expect("visitmember");
  shot("Reports/Details");
  // A drag on the list closes the details, which would otherwise stay behind while their record
  // moves away.
  drag({400, 250}, {100, 250});
  expectNo("visitmember");
}

}  // namespace
