/*
 * Draws the bar over the war map from one reply and the map's current phase, and then keeps it
 * alive with two timers. The phase decides what is shown: scores from the fighting on, rewards and
 * the player's attacks during it, and a button to the report after it. The one-second timer
 * redraws the countdown and, when it runs out, moves the map's phase on by one; phaseIsOver_ keeps
 * that to a single time. The one-minute timer only sends a request.
 */
#include "Classes/ui/alliance/war/AllianceBattleUpInfoUI.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/war/WarPieces.h"
#include "Classes/ui/common/Badges.h"
#include "engine/nodes/ProgressBar.h"

namespace {

using Bar = AllianceBattleUpInfoUI;

constexpr float kOwnSide = -1, kEnemySide = 1, kNewsEvery = 60;
constexpr int kStarBarTag = 115, kFillTag = 20;

AllianceBattleBody* warMap() { return DvGM::shared()->getAllianceBattle(); }
// Can be negative once the end has passed, so callers clamp it before they show it.
int secondsLeft() {
  return secondsUntil(warMap() ? json::intAt(warMap()->getInfoJson(), "d", "endtime") : 0);
}

// The fill is stars out of three per member: 45 stars for 20 members are 45 of 60, three quarters.
// The 1.0 makes the product a double, so a large member count cannot overflow an int. With
// fromRight the fill grows from its right end, towards the middle of the screen.
void addStarBar(Node* parent, Point place, int stars, int members, bool fromRight) {
  Sprite* bar =
      addIcon(parent, "mainui_bar_xp_black.png", place, {.anchor = kLeftMiddle, .z = 2, .tag = kStarBarTag});
  const Point middle{bar->width() / 2, bar->height() / 2};
  if (Sprite* picture = makePicture("UI/progress_blue.png")) {
    auto* fill = ProgressBar::create(picture);
    fill->setAnchor(kLeftMiddle);
    fill->setPosition(26, middle.y + 5);
    fill->setScaleX(1.0625f);
    fill->setGrowth({fromRight ? 1.0f : 0.0f, 0}, {1, 0});
    fill->setPercentage(percent(stars, 1.0 * kStarsOfABase * members));
    bar->add(fill, 2, kFillTag);
  }
  addIcon(bar, "mainui_bar_xp_up.png", middle, {.z = 2});
  addLabel(bar, stars, middle + Point{0, 5}, {.size = 16, .z = 2});
}

}  // namespace

void Bar::initWithJson(const Json::Value& data) {
  const int phase = warPhase(), left = std::max(secondsLeft(), 0);
  // Set before the timer starts: if the time is already up, the map goes straight to kWarOver here
  // and refreshtime must not add another step. The rest of the bar is still drawn for the phase
  // read above.
  phaseIsOver_ = left == 0;
  if (phaseIsOver_ && warMap()) warMap()->setStepForBattle(kWarOver);

  // A phase of kWarFighting also proves that there is a map, since warPhase() is 0 without one;
  // getAttackNum() below relies on it.
  const bool countsAttacks = phase == kWarFighting && !DvGM::shared()->getIsWatcher();
  const float stretch = countsAttacks ? 2 : 1.5f;
  // Half the stretched height plus 2 puts the board's upper edge 2 below the top of the screen,
  // whatever the stretch.
  addWarBoard(this, fromTop(0, warBoardSize().height * stretch / 2 + 2), {3, stretch});
  const Json::Value& teams = json::at(data, "info", "buluoinfo", "teamInfo");
  addTeam(json::get(teams, "myTeam"), kOwnSide, phase > kWarPreparation);
  addTeam(json::get(teams, "enTeam"), kEnemySide, phase > kWarPreparation);
  addLabel(this, "VS", fromTop(0, 40), {.size = 22, .z = 2});
  countdown_ = addLabel(this, durationText(left), fromTop(0, 80), {.color = kSoftRed, .fit = 108});
  const char* day = phase == kWarPreparation ? "ABdayOne" : phase == kWarFighting ? "ABdayTwo" : "ABdayThree";
  addLabel(this, tr(day), fromTop(0, 110), {.color = kSoftRed, .fit = 260});

  // The button takes the countdown's place. The label is only hidden, so refreshtime can go on
  // writing to it.
  if (phase > kWarFighting && left > 0) {
    countdown_->setVisible(false);
    addButton(this, kBlueButton.withTextSize(28), tr("AllianceBattle_result"), fromTop(0, 150),
              call(this, &Bar::showReport), {.anchor = {0.5f, 0.65f}, .priority = priority::kPanel})
        ->setScale(0.8f);
  }
  if (phase == kWarFighting) addBattleReward(json::get(data, "eventResource"));
  if (countsAttacks) {
    addLabel(this, tr("ABattackNumStr"), fromTop(0, 170), {.color = kWarCaption, .fit = 260});
    addLabel(this, warMap()->getAttackNum(), fromTop(0, 200), {.color = kPaleYellow});
  }
  if (phase >= kWarPreparation && phase <= kWarOver) schedule(call(this, &Bar::updates), kNewsEvery);
  schedule(call(this, &Bar::refreshtime), 1);
}

// `side` is -1 or 1 and mirrors the offsets about the middle: the name stands at -130 or 130. The
// star bar is placed by its left edge, so it needs an offset of its own for each side.
void Bar::addTeam(const Json::Value& team, float side, bool withScore) {
  addForeignText(this, json::textAt(team, "name"), fromTop(130 * side, 30),
                 {.size = 22, .color = kPaleYellow, .anchor = {0.5f, 0.65f}, .fit = 170});
  addIcon(this, allianceIconFrame(json::intAt(team, "pic")), fromTop(20 * side, 30), {.scale = 0.5f});
  if (!withScore) return;
  const int members = json::intAt(team, "member");
  addStarBar(this, fromTop(side == kOwnSide ? -245 : 55, 83), json::intAt(team, "areadyStart"), members,
             side == kEnemySide);
  addIcon(this, "achieveStar.png", fromTop(225 * side, 75), {.scale = 0.75f, .z = 4});
  addIcon(this, "icon_atk.png", fromTop(250 * side, 130), {.scale = 0.7f});
  // Attacks made out of two per member, so 20 members give "/40". The product is taken in 64 bits,
  // where it cannot overflow.
  addLabel(this,
           formatText("%d/%d", json::intAt(team, "jgtotal"), addClamped(0, int64_t{kAttacksEach} * members)),
           fromTop(190 * side, 136), {.size = 20, .fit = 72});
}

void Bar::addBattleReward(const Json::Value& reward) {
  LabelLook look{.size = 23, .anchor = kLeftMiddle, .fit = 140};
  float y = height() - 30;
  addWarBoard(this, {106, y - 46}, {1, 1.25f});
  addLabel(this, tr("ABbattleRewardstr"), {55, y}, look);
  look.size = 20;
  for (const Resource resource : kResources) {
    y -= 30;
    addIcon(this, iconOf(resource), {40, y}, {.scale = 0.6f});
    addLabel(this, json::intAt(reward, keyOf(resource)), {55, y}, look);
  }
}

void Bar::refreshtime() {
  const int left = secondsLeft();
  if (countdown_) countdown_->setText(durationText(std::max(left, 0)));
  // While time is left, the first test ends the line and the flag stays as it is. The first tick
  // at zero finds it false and goes on; later ones find it true and return.
  if (left > 0 || std::exchange(phaseIsOver_, true)) return;  // the phone may have slept over its last second
  if (warMap()) warMap()->setStepForBattle(addClamped(warPhase(), 1));
}

void Bar::updates() { NetAPI::shareInstance()->refreshAllianceBattle(); }

void Bar::showReport() {
  if (warMap()) warMap()->showApplyPage(warMap()->getInfoJson());
}
