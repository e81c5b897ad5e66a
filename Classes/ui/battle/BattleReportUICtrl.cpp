/*
 * Builds the panel that lists the attacks on the player, and fills it from the log handed to
 * showthemessagewithdic. initUICtrl puts up the fixed pictures, captions and buttons first; the
 * log then adds the scrolling list and the change in points. The list asks fillRow for its rows by
 * index, and fillRow reads them from attacks_, the one piece of state the two share. Both buttons
 * end in closeMenu, which may go on to the message centre.
 */
#include "Classes/ui/battle/BattleReportUICtrl.h"

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/ui/battle/ReportParts.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr Rect kAttackers{340, 183, 460, 240};  // three rows; further ones are scrolled to
// Three rows fill the list exactly: 3 * 80 = 240, the height of kAttackers, so the two change
// together.
constexpr Size kRow{460, 80};
constexpr LabelRow kLabels[] = {
    {"battle.attacked", {480, 540}, {.size = 35, .color = kPaleBlue, .fit = 560, .z = 101}},
    {"battle.prompt", {570, 465}, {.size = 26, .color = kPaleBlue, .fit = 430, .z = 4}},
    {"battle.text", {570, 425}, {.size = 17, .color = kPaleYellow, .fit = 430, .z = 4}},
    {"score", {520, 174}, {.size = 22, .color = kPaleYellow, .fit = 130, .z = 4}}};
constexpr ButtonRow<BattleReportUICtrl> kButtons[] = {
    {kCloseButton, "", {810, 540}, &BattleReportUICtrl::closeMenu},
    {{"battlefieldbutton.png"}, "confirm", {570, 110}, &BattleReportUICtrl::closeMenu}};

}  // namespace

bool BattleReportUICtrl::initUICtrl() {
  initArea(priority::kPanel);
  addIcon(this, "UI/beattacked/beattackedbg.png", {480, 320}, {.z = 0})->setScale(1.1f, 1);
  addIcon(this, "UI/beattacked/woman.png", {240, 300}, {.z = 0});
  addFrame(this, Style::Field, {460, 341}, {570, 320});
  addLabels(this, kLabels);
  addButtons(this, kButtons);
  return true;
}

void BattleReportUICtrl::showthemessagewithdic(const Json::Value& log) {
  // An empty log leaves the panel without a list or points, and the new-report flag untouched.
  if (json::isEmpty(log)) return;
  DvGM::shared()->setHaveNewBattleReport(true);
  // Kept in a member because fillRow needs it whenever a row is made, which can be after `log` is
  // gone. It must be set before addList, which takes the row count from it.
  attacks_ = json::get(log, "d");
  addList(this, kAttackers, kRow, json::size(attacks_), call(this, &BattleReportUICtrl::fillRow), 4);
  const int points = json::intAt(log, "r");
  // A gain gets a plus sign, so 7 is shown as "+7"; zero and losses go through without one.
  addLabel(this, points > 0 ? amountText("+%d", points) : amountText(points), {620, 175},
           {.size = 28, .color = kPaleYellow, .fit = 66, .z = 2});
}

void BattleReportUICtrl::fillRow(TableCell* row, int index) {
  const Json::Value& attack = *json::numbered(attacks_).at(index).second;
  addPlayerLevel(row, json::textAt(attack, "lvSymbol"), json::intAt(attack, "lv"), {70, 43}, 26)
      ->setScale(0.8f);
  addText(row, json::textAt(attack, "m"), {120, 40},
          {.size = 22, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 144});
  addText(row, pastTimeText(json::intAt(attack, "t")), {360, 40},
          {.size = 22, .color = kPaleYellow, .fit = 170});
  addIcon(row, kReportLine, {200, 17});
}

void BattleReportUICtrl::closeMenu(Node* sender) {
  // After this line only the shared game and HUD objects are used, no member of the panel, since
  // removal may free it.
  removeFromParent();
  const DvGM* game = DvGM::shared();
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud && (game->getIsFirstLogin() || game->getMsgCount() != 0)) hud->msgCenterMenu();
}
