// The battle HUD of every mode.
#include "tests/play/command/Command.h"

namespace {

// One way into the battle HUD. The flags are switched on before entering, and the two lists name
// what must and must not be seen there.
struct Mode {
  const char* name;
  // Setters of the game object, each called with true.
  std::vector<void (DvGM::*)(bool)> flags{};
  std::vector<std::string> shown{}, absent{};
  const char* language = nullptr;  // where it has no texts of its own; else all six
  // A stage other than 0 is entered in place of the enemy, and serves as both id and level.
  int stage = 0, width = 960;
  bool visit = false, checksOnline = false, tablet = false;
};
// The test framework takes the name of each parameterised test from this output, so a mode's name
// has to be unique and made of letters, digits or underscores.
void PrintTo(const Mode& mode, std::ostream* out) { *out << mode.name; }

// The modes differ in what can be won or lost and in whether another opponent may be chosen, which
// is what most of the expected and forbidden items check.
const Mode kModes[] = {
    {.name = "Player",
     .shown = {"battle.change", "robres", "robresLose", "icon_rc.png", "airborneTip", "box_colect_icon.png"},
     .checksOnline = true},
    {.name = "Tablet",
     .shown = {"battle.change", "robresLose", "box_colect_icon.png"},
     .language = "English",
     .checksOnline = true,
     .tablet = true},
    {.name = "Revenge",
     .flags = {&DvGM::setIsAllianceRevenge},
     .shown = {"robresLose"},
     .absent = {"battle.change"},
     .language = "Japanese",
     .width = 1422,
     .checksOnline = true},
    {.name = "Stage",
     .shown = {"robres", "icon_credit.png"},
     .absent = {"battle.change", "robresLose", "#16", "#20"},
     .language = "Russian",
     .stage = 25,
     .width = 1138},
    {.name = "Elite",
     .flags = {&DvGM::setAdvanceBattle},
     .shown = {"elitnotice"},
     .absent = {"robres", "icon_ra.png", "#16"},
     .stage = 102},
    {.name = "Contest",
     .flags = {&DvGM::setRankingBattle},
     .shown = {"icon_rankingpoint.png", "battle.change"},
     .absent = {"icon_rb.png"},
     .language = "Russian"},
    {.name = "Qualifier",
     .flags = {&DvGM::setRankingBattle, &DvGM::setQualifying},
     .shown = {"#16"},
     .absent = {"robres", "battle.change"},
     .language = "Korean"},
    {.name = "Arena",
     .flags = {&DvGM::setIsArenaRanking},
     .shown = {"icon_rb.png", "#16"},
     .absent = {"robres", "battle.change"},
     .language = "Korean"},
    {.name = "Instance",
     .flags = {&DvGM::setIsAllianceFuBen},
     .shown = {"0.00%"},
     .absent = {"robres", "battle.change"},
     .language = "Korean",
     .checksOnline = true},
    {.name = "War",
     .flags = {&DvGM::setIsAllianceBattleField},
     .shown = {"robres"},
     .absent = {"icon_credit.png", "battle.change"},
     .language = "Arabic",
     .checksOnline = true},
    {.name = "Visit",
     .shown = {"gohome", "score"},
     .absent = {"battle.end", "c1_s.png"},
     .language = "Russian",
     .visit = true},
    {.name = "WarVisit",
     .flags = {&DvGM::setIsAllianceBattleFieldVisit},
     .shown = {"gohome"},
     .absent = {"score"},
     .language = "Chinese",
     .visit = true},
};

class CommandLooks : public Command, public testing::WithParamInterface<Mode> {};

// Logs in, enters the mode, compares the screen, then sees whether a tap starts the battle, and
// finally goes home. The last step must lead back to the player's own base whichever flags were
// set.
TEST_P(CommandLooks, ShowsWhatBelongsToIt) {
  const Mode& mode = GetParam();
  // Given before the login, so the game starts with this width.
  given.width = mode.width;
  const std::string name = std::string("Command/") + mode.name;
  const auto open = [&] {
    // Entering may be repeated for several languages. Without forgetting the earlier requests, the
    // online check below would count those of the rounds before.
    forgetSent();
    // Set anew on every entry and ahead of enter(), which has to find the mode already chosen.
    for (const auto flag : mode.flags) (game()->*flag)(true);
    // A design of 1024 by 768 has the proportions of 4 to 3, and ExactFit stretches it to the
    // window.
    if (mode.tablet) Director::shared().setDesign({1024, 768}, Director::Policy::ExactFit);
    enter(mode.stage ? mode.stage : enemyId(), mode.stage, mode.visit);
    for (const std::string& thing : mode.shown) expect(thing);
    for (const std::string& thing : mode.absent) expectNo(thing);
    EXPECT_TRUE(canPress("mainui_btn_setup.png"));
    EXPECT_EQ(sent("user.isOnline").size(), mode.checksOnline ? 1u : 0u);
  };
  // Modes with a language of their own are opened once. The rest go through checkScreen(), which
  // receives the opening as a function.
  if (mode.language) {
    given.language = mode.language;
    logIn(), open(), checkNow(name);
  } else {
    checkScreen(name, open);
  }
  // A tap on the ground starts a battle. A visitor makes none, so the battle must not have begun.
  if (!mode.visit) tap(ground(23, 23));
  EXPECT_EQ(Hud::getBattleStarted(), !mode.visit);
  if (mode.visit)
    press("gohome");
  else
    hud()->goHome();
  arrive();
  EXPECT_TRUE(game()->getCurIsPlayer());
}

INSTANTIATE_TEST_SUITE_P(Command, CommandLooks, testing::ValuesIn(kModes), testing::PrintToStringParamName());

TEST_F(Command, LooksOverABattleAndItsReplay) {
  enemy = "neighbour5";
  enterEnemy();
  // Read while the battle is running, because the replay is later asked for by this number.
  const int id = BattleLogic::running()->getbattleId();
  for (const char* kind : {"c1", "c2", "c3", "c4", "c5"}) {
    choose(kind);
    // The finger starts and ends on the same cell: this is a hold, not a movement.
    drag(ground(0, 18), ground(0, 18), 0.1, 0.8);
  }
  fight(14);
  // Called to bring the cell into view for the picture; the point it returns is not needed.
  ground(0, 8);
  checkNow("Command/Battle");
  // The battle is ended by its reward window, and the way home has to be complete before the
  // replay can be entered.
  hud()->toGetReward();
  press("battle.goHome");
  arrive();
  checkScreen("Command/Replay", [&] {
    enterReplay(id);
    // A replay is watched, not led, so there is no button to end the battle.
    expectNo("battle.end");
    EXPECT_TRUE(canPress("mainui_btn_setup.png"));
  });
}

}  // namespace
