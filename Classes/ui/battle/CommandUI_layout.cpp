// What the HUD shows in each mode. Heights that count from the top of the window are called `down`.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattlePay.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/hero/DVCommandVSTip.h"

namespace {

// Builds the HUD once, when a visit or a battle opens. initByBeAttackVisit adds only the enemy,
// the way home and the war points, while initByBeAttack asks mode().hud and the kind of opponent
// which columns, buttons and hints belong on the screen. Many labels start empty or at zero and
// carry a tag, by which the clocks and the progress code find and fill them later. A tag must
// therefore stay on the node where that code looks for it, and the star panel and countdown must
// exist before the first scheduled call.
constexpr float kRightColumn = 95;  // from the right edge
constexpr int kActionButton = 101, kVisitHomeButton = 127, kWarPoints = 112, kWarPointBar = 120;

// `beforeMiddle` is both how far left of the window's middle the hint begins and half the width it
// may fill, so 260 gives a hint at most 520 wide, centred when full.
constexpr struct HintPlace {
  const char* language;
  float size, beforeMiddle;
} kHintPlaces[] = {{.language = "Korean", .size = 24, .beforeMiddle = 260},
                   {.language = "English", .size = 19, .beforeMiddle = 250}},
  kOtherHintPlace{.language = "", .size = 30, .beforeMiddle = 220};

// Darkens the map behind the column of values, as far down as that reaches.
void addShade(Node* hud, float down) {
  Sprite* shade = addIcon(hud, "UI/battlecommand/shade.png", {0, hud->height()}, {.anchor = {0, 1}, .z = -1});
  // The caller passes a depth a little below its last row: 385 for a row at 369, 215 for one at
  // 195.
  shade->setScale(2, down / 180);
}

void addCaption(Node* hud, const char* key, float down) {
  addLabel(hud, tr(key), {98, hud->height() - down}, {.size = 15, .fit = 180});
}

// Rows that keep the default tag share kStake and cannot be told apart by it. A row whose text
// changes during the battle needs a tag of its own.
struct ValueRow {
  const char* icon;
  float down;
  std::string text;
  int tag = CommandUI::kStake;
  Color color = kWhite;
  float x = 70;
};

void addValueRow(Node* hud, const ValueRow& row) {
  const float y = hud->height() - row.down;
  addIcon(hud, "icon_round.png", {50, y}, {.scale = 0.7f, .z = 3});
  addIcon(hud, row.icon, {50, y + 3}, {.scale = 0.7f, .z = 4});
  addLabel(hud, row.text, {row.x + 3, y},
           {.size = 21, .color = row.color, .anchor = kLeftMiddle, .fit = 140, .z = 4, .tag = row.tag});
}

// What a boost and an event add stands apart.
std::string gainText(int points, int paid) {
  // 20 points paid as 30 read "+20 + 10", and paid as 20 or less just "+20". Zero and negative
  // points go without a plus sign.
  if (points < 1) return amountText(points);
  return paid > points ? amountText("+%d + %d", points, paid - points) : amountText("+%d", points);
}

Sprite* addChest(Node* hud, Point place, float scale, int tag) {
  Sprite* disc = addIcon(hud, "activity/first/activeBtn.png", place, {.scale = scale, .z = 2, .tag = tag});
  // The box hangs on the disc, so it is scaled and removed together with it.
  addIcon(disc, "buildings/box/box_colect_icon.png", {disc->width() / 2, disc->height() / 2},
          {.scale = 1.3f, .z = 2});
  return disc;
}

bool hasCommander(bool own) { return ask(currentSoldierConfig(own), &SoldierConfig::isHasCommander); }

}  // namespace

void CommandUI::initByBeAttackVisit() {
  addEnemy();
  addHomeButton({68, 63}, call(this, &CommandUI::backHome), 2, kVisitHomeMenu)->setTag(kVisitHomeButton);
  // A visit during an alliance war has no bar of war points.
  if (inAllianceWar_) return;
  Sprite* bar = addIcon(this, "mainui_bar_short.png", {0, height() - 110},
                        {.anchor = kLeftMiddle, .tag = kWarPointBar});
  const float middle = bar->height() / 2;
  addIcon(bar, "icon_round.png", {40, middle}, {.z = 2});
  addIcon(bar, "icon_score.png", {40, middle + 3}, {.z = 3});
  addLabel(bar, ask(currentAccount(false), &NetAccount::getWarpoint), {90, middle + 5},
           {.size = 17, .anchor = kLeftMiddle, .fit = 66, .tag = kWarPoints});
  addLabel(bar, tr("score"), {70, 48}, {.size = 15, .anchor = {0, 0}, .fit = 110, .z = 3});
}

// The order matters at two places: what the clocks look up by tag is added before startClocks, and
// each column is added only where the mode has a use for it. A replay gets its controls instead of
// the hints.
void CommandUI::initByBeAttack() {
  setTouchPriority(priority::kPanel, true);
  setTouchEnabled(true);
  DvGM::shared()->setisEndBattle(false);
  addBattleButtons();
  addUnitBar();
  addCountdown();
  addEnemy();
  if (mode().hud.plunders) addLootOnOffer();
  if (mode().hud.ownStock) addOwnStock();
  if (mode_ == BattleMode::Contest) addContestStakes();
  if (mode_ == BattleMode::Player) addChests();
  addStarPanel();
  startClocks();
  getIsReplay() ? addReplayControls() : addHints();
  // On a stage the walkers leave at once. Against a player they stay through the preparation,
  // until startBattle sends them home.
  if (attackLevel_ > 0) sendWalkersHome();
}

Node* CommandUI::addHomeButton(Point place, Callback<Node*> action, int z, int menuTag) {
  Node* home = addButton(addMenu(this, priority::kPanelMenu, z, menuTag), {"mainui_btn_back.png"}, "", place,
                         std::move(action));
  addLabel(home, tr("gohome"), {home->width() / 2, 32}, {.size = 20, .fit = 100});
  return home;
}

// In every mode this place is free, also below the chests and above the next target. A window would come
// between the tutorial's guide and the player.
void CommandUI::addSettingsButton() {
  if (DvGM::shared()->getCurNewTask()) return;
  addButton(addMenu(this, 0, 3, kSettingsMenu), {"mainui_btn_setup.png"}, "", {width() - 41, 315},
            call(this, &CommandUI::settingMenu));
}

Node* CommandUI::addWarning(const char* key, Point place, LabelLook look) {
  // Set on the function's own copy of the look, so these two win over whatever the caller chose.
  look.color = kSoftRed;
  look.strip = true;
  return addLabel(this, tr(key), place, look);
}

void CommandUI::addBattleButtons() {
  const DvGM* game = DvGM::shared();
  addButton(addMenu(this, 0, 3, kEndMenu), {.normal = "commadbutton.png", .textSize = 21}, tr("battle.end"),
            {width() - kRightColumn, height() - 60}, call(this, &CommandUI::ToShowBattleReport),
            {.tag = kActionButton});

  // In these battles the opponent was settled beforehand, so there is nobody to change to.
  const bool opponentIsSet = inAllianceWar_ || game->getIsRevenge() == 1 || game->getIsAllianceRevenge() ||
                             (mode_ == BattleMode::Contest && game->getQualifying());
  if (!mode().hud.nextTarget || opponentIsSet) return;
  // The menu has its own tag because startBattle removes it: once the battle runs, the target can
  // no longer be changed.
  Node* next =
      addButton(addMenu(this, 0, 3, kNextTargetMenu), {"refreshBtn.png"}, "", {width() - kRightColumn, 200},
                call(this, &CommandUI::change), {.tag = kActionButton});
  addLabel(next, tr("battle.change"), {110, 70}, {.size = 22, .fit = 110});
  addLabel(next, ask(ownAccount(), &NetAccount::getBattleCost), {95, 35}, {.size = 22, .fit = 58});
  addIcon(next, "icon_ra.png", {142, 37}, {.scale = 0.7f, .z = 3});
}

// The countdown and its caption stay hidden until there is something to count.
void CommandUI::addCountdown() {
  const float x = width() - kRightColumn;
  // showTime replaces both texts, and atkLogic makes the two labels visible when it first has a
  // time to show.
  addLabel(this, "", {x, height() - 160}, {.size = 30, .z = 3, .tag = kCountdown, .strip = true})
      ->setVisible(false);
  addWarning("battle.fromEnd", {x, height() - 120},
             {.size = 21, .fit = 180, .z = 3, .tag = kCountdownCaption})
      ->setVisible(false);
}

std::string CommandUI::enemyName() const {
  const std::string name = ask(currentAccount(false), &NetAccount::getName);
  // Tested first, so a visit shows the account's name whatever the mode or level. The elite
  // enemy's name is a key to translate, and a stage is called by its number.
  if (isVisit_) return name;
  if (mode_ == BattleMode::Advanced) return tr(name);
  return attackLevel_ > 0 ? tr("checketpoint.level") + std::to_string(attackLevel_) : name;
}

void CommandUI::addEnemy() {
  const NetAccount* enemy = currentAccount(false);
  // Without an account the corner stays empty.
  if (!enemy) return;
  const Point sign{50, height() - 40};
  // The attacker's bars begin where the name must have ended.
  const float room = !isVisit_ && mode().hud.ownStock ? 190 : 400;
  const bool showsVip = isVisit_ || (attackLevel_ <= 0 && !inAllianceWar_);
  LabelLook look{.anchor = kLeftMiddle, .fit = room, .z = 3, .outlined = true};
  // On a visit during an alliance war the alliance's emblem takes this place alone.
  if (!inAllianceWar_ || !isVisit_) {
    addIcon(this, levelIconFrame(enemy->getLevelIconType()), sign);
    addLabel(this, enemy->getLevel(), sign, {.size = isVisit_ ? 30.0f : 24, .fit = 38, .z = 3});
  }
  if (inAllianceWar_) {
    const Json::Value alliance = enemy->getAllianceInfo();
    addText(this, json::textAt(alliance, "name"), {90, height() - 25}, look);
    addIcon(this, allianceIconFrame(json::intAt(alliance, "pic")), sign, {.scale = 0.5f});
  }
  // Makes room for the badge: 190 becomes 140. The alliance's name above has already been added at
  // the full width.
  if (showsVip && enemy->getVipLevel() > 0) look.fit -= 50;
  Node* name = addText(this, enemyName(), {90, height() - (inAllianceWar_ ? 55 : 40)}, look);
  if (showsVip) addVipBadge(name, enemy->getVipLevel());
}

void CommandUI::addLootOnOffer() {
  const bool stage = attackLevel_ > 0;
  // Uranium is offered only by players, and only to an attacker whose own store can hold it.
  const bool offersUranium = !stage && capacityOf(ownAccount(), Resource::rc) > 0;
  addShade(this, stage || inAllianceWar_ ? 215 : 385);
  addCaption(this, "robres", 86);
  // The zeros are placeholders; showLoot finds these rows by tag and writes what is left to take.
  addValueRow(this, {"icon_ra.png", 115, "0", kLootRa});
  addValueRow(this, {"icon_rb.png", 155, "0", kLootRb});
  if (offersUranium) addValueRow(this, {"icon_rc.png", 195, "0", kLootRc});
  if (inAllianceWar_) return;
  // The uranium row pushes credit from 195 to 235 and the points from 235 to 275, still clear of
  // the caption at 340.
  const float down = offersUranium ? 235 : 195;
  addValueRow(this, {"icon_credit.png", down, amountText(getCreditMax())});
  if (stage) return;
  const int points = warpointBeattackLost();
  addValueRow(this, {"icon_score.png", down + 40, gainText(points, BattlePay(mode_).paid(points))});
  addCaption(this, "robresLose", 340);
  addValueRow(
      this,
      {.icon = "icon_score.png", .down = 369, .text = amountText(warpointlostTrue()), .color = kSoftRed});
}

void CommandUI::addContestStakes() {
  // A qualifying match puts no ranking points at stake.
  if (DvGM::shared()->getQualifying()) return;
  addShade(this, 370);
  addCaption(this, "robres", 116);
  // The 0 for what is paid keeps gainText from adding a second part.
  addValueRow(
      this,
      {.icon = "icon_rankingpoint.png", .down = 150, .text = gainText(rankingPointGetMax(), 0), .x = 88});
  addCaption(this, "robresLose", 319);
  addValueRow(this, {.icon = "icon_rankingpoint.png",
                     .down = 349,
                     .text = amountText(rankingPointLostMax()),
                     .color = kSoftRed});
}

void CommandUI::addChests() {
  const DvGM* game = DvGM::shared();
  // The report tests the revenge and the event again before it shows its chest, so a change here
  // has to be made there too.
  if (game->getIsRevenge() != 0 || !game->getIsboxActivities() || inAllianceWar_) return;
  const float left = height() - 312;  // below all else that can be won
  addChest(this, {50, left}, 0.36f, kChestsLeftIcon);
  addLabel(this, "", {73, left}, {.size = 21, .anchor = kLeftMiddle, .z = 3, .tag = kChestsLeft});

  Sprite* taken = addChest(this, {width() - 55, height() - 220}, 0.6f, kChestsTakenIcon);
  // The two bars hang on the disc but lie behind it, stretching to its left under the number.
  for (const char* part : {"mainui_bar_res_black.png", "mainui_bar_res_up.png"})
    addIcon(taken, part, {taken->width() / 2, taken->height() / 2 - 14}, {.anchor = {1, 0.5f}, .z = -1})
        ->setScale(1.15f, 1.7f);
  addLabel(this, "", {width() - 135, height() - 222},
           {.anchor = kLeftMiddle, .fit = 48, .z = 3, .tag = kChestsTaken});
  // Comes last, because showChests skips labels that do not exist yet.
  showChests(game->getBoxNum(), game->getBoxNumGhost());
}

void CommandUI::addStarPanel() {
  Sprite* panel = addIcon(this, "commadkuang.png", {115, 197}, {.tag = kStarPanel});
  addLabel(panel, tr("battle.damage"), {92, 86}, {.size = 21, .fit = 160, .z = 3});
  for (int i = 0; i < 3; ++i) {
    const Point place{50 + 40.0f * i, 55};
    addIcon(panel, "commadstar_light.png", place);
    // Lies over the other picture at scale 0, so it is unseen until showStars lets it grow. The
    // tags run on from kFirstStar, and showStars counts on that.
    addIcon(panel, "commadstar_gray.png", place, {.scale = 0, .z = 4, .tag = kFirstStar + i});
  }
  // Hangs on the HUD, not on the panel, since showDestruction looks for it among the HUD's own
  // children.
  addLabel(this, "", {112, 164}, {.size = 30, .z = 3, .tag = kDestruction});
  showDestruction(0);
}

void CommandUI::addHints() {
  if (attackLevel_ == 0 && (hasCommander(true) || hasCommander(false)))
    if (Node* comparison = DVCommandVSTip::create()) {
      comparison->setPosition(width() / 2, height() - 120);
      add(comparison, 3);
    }
  if (mode_ == BattleMode::Advanced)
    addWarning("elitnotice", {18, height() - 116}, {.size = 18, .anchor = kLeftMiddle, .fit = 600});
  if (!mode().hud.plunders || DvGM::shared()->getCurNewTask()) return;
  // Stays in force when the language has no row of its own.
  HintPlace place = kOtherHintPlace;
  for (const HintPlace& row : kHintPlaces)
    if (DvGM::shared()->getUsingLanguange() == row.language) place = row;
  addLabel(this, tr("airborneTip"), {width() / 2 - place.beforeMiddle, 200},
           {.size = place.size,
            .anchor = kLeftMiddle,
            .fit = 2 * place.beforeMiddle,
            .z = 10,
            .tag = kDropHint,
            .strip = true});
}
