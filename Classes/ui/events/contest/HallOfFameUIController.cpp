/*
 * Shows the last winners of both divisions and, above them, what the player can do about the
 * contest. init builds two empty groups and asks for the data; reloadHallOfFame fills one group
 * with the winners, notes when the contest starts and has showEntrance fill the other.
 * showEntrance can run again by itself, as it does when the countdown ends, without touching the
 * winners.
 */
#include "Classes/ui/events/contest/HallOfFameUIController.h"

#include "Classes/STL/Countdown.h"
#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SimpleHelpUIController.h"
#include "Classes/ui/events/contest/ContestRules.h"
#include "Classes/ui/events/contest/IndividualUIController.h"

namespace {

using Hall = HallOfFameUIController;

// place is the index in the division's list of winners, so 0 is its first; at is where the title
// stands, with the name 28 below it.
constexpr struct {
  const char *division, *title;
  int place;
  Point at;
} kWinners[] = {{.division = "1", .title = "hallOfFame_A1", .place = 0, .at = {360, 72}},
                {.division = "1", .title = "hallOfFame_A2", .place = 1, .at = {170, 178}},
                {.division = "2", .title = "hallOfFame_B1", .place = 0, .at = {600, 72}},
                {.division = "2", .title = "hallOfFame_B2", .place = 1, .at = {790, 178}}};

}  // namespace

Hall* Hall::shared() { return OpenWindow<Hall>::shared(); }

bool Hall::init() {
  if (!initUICtrl()) return false;
  OpenWindow<Hall>::set(this);
  addTitle(tr("hallOfFame"))->setZ(10);
  addIcon(this, "UI/individual/HonorBg.jpg", {30, 20}, {.anchor = {0, 0}, .z = 0});
  addButton(this, kInfoButton, "", {888, 530}, call(this, &Hall::showHelpInfo));
  // Both groups must exist before reloadHallOfFame runs, since it clears and refills them.
  winners_ = addGroup(this, 1);
  entrance_ = addGroup(this, 1);
  NetAPI::shareInstance()->getHallOfFameInfo();
  return true;
}

void Hall::reloadHallOfFame(const Json::Value& reply) {
  const Json::Value& hall = json::get(reply, "d");
  winners_->removeAll();
  for (const auto& [division, x] : {std::pair{"1", 260.0f}, {"2", 700.0f}})
    addLabel(winners_, divisionText(json::at(hall, "area", division)), {x, 410},
             {.size = 26, .color = kPaleBlue, .fit = 380});
  for (const auto& row : kWinners) {
    addLabel(winners_, tr(row.title), row.at, {.size = 25, .color = kPaleYellow, .fit = 200});
    const Json::Value& winner = json::at(hall, "winner", row.division, row.place);
    // A place without a winner keeps its title and gets no name.
    if (json::isEmpty(winner)) continue;
    addForeignText(winners_,
                   tr("hallOfFame_userName", json::intAt(winner, "level"), json::textAt(winner, "name")),
                   row.at - Point{0, 28}, {.size = 20, .color = kPaleBlue, .fit = 204});
  }
  // Must be set before showEntrance, which compares it with the server's clock.
  start_ = json::intAt(hall, "st");
  showEntrance();
}

// The level is tested first, so a player at level 3 or below reads what he lacks whether or not
// the contest has begun. From level 4 on he sees the countdown, and the button as soon as the
// clock reaches start_.
void Hall::showEntrance() {
  entrance_->removeAll();
  if (shownHeadquartersLevel() <= 3) {
    addLabel(entrance_, tr("individual_needLevel"), {480, 490}, {.size = 30, .color = kSoftRed, .fit = 740});
  } else if (serverTime() < start_) {
    addLabel(entrance_, tr("startCountdown"), {480, 518}, {.size = 30, .color = kPaleBlue, .fit = 700});
    // When the time is up showEntrance runs again, clears this label and puts the button in its
    // place.
    Countdown::start(addLabel(entrance_, "", {480, 474}), start_, durationText,
                     call(this, &Hall::showEntrance));
  } else {
    addButton(entrance_, kLitButton, tr("gotoHallOfFame"), {480, 500}, call(this, &Hall::individualMenu));
  }
}

void Hall::individualMenu() {
  // An open contest window is left as it is, so a second tap does not stack another on it.
  if (!IndividualUIController::shared()) add(IndividualUIController::create(), 103);
}

void Hall::showHelpInfo() {
  add(SimpleHelpUIController::create("individual_help", "individual_helpcontent_", 3), 103);
}
