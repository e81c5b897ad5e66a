/*
 * Shows the points race as a page inside IndividualUIController, which it expects as its parent.
 * init only sends the request; reloadTabelView keeps the reply and builds the whole page from it,
 * so there are no buttons or rows before that. The rows and the buttons go on reading the kept
 * reply, while the attack button judges the phase by the clock at the moment of the tap.
 */
#include "Classes/ui/events/contest/IndividualNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/events/contest/IndividualReportUIController.h"
#include "Classes/ui/events/contest/IndividualUIController.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/RankingCell.h"

namespace {

constexpr Rect kStanding{30, 100, 900, 330};

}  // namespace

bool IndividualNode::init() {
  NetAPI::shareInstance()->getIndividualInfo();
  return Node::init();
}

// Can run again with a newer reply: the page is emptied and rebuilt. race_ must be set before the
// parts are added, since they and the list's rows read from it.
void IndividualNode::reloadTabelView(const Json::Value& reply) {
  reply_ = reply;
  race_ = json::get(reply, "d");
  // Settled once for each reply and not at the tap; doSchedule goes by it.
  hasBracket_ = json::intAt(race_, "vsst") < serverTime();
  removeAll();
  addFrame(this, Style::Field, {910, 406}, {480, 92}, {.anchor = {0.5f, 0}});
  addLabel(this, divisionText(json::get(race_, "area")), {480, 552},
           {.size = 30, .color = kPaleBlue, .fit = 860});
  addOwnResults();
  addPhase();
  addActions();
  // Held weakly, as the page's tree owns it; each rebuild puts in a new one for rowTouched.
  popup_ = PlayerPopup::addTo(this);
  addList(this, kStanding, {kStanding.width, 59}, json::size(json::get(race_, "o")),
          call(this, &IndividualNode::fillRow))
      ->setOnTouch(call(this, &IndividualNode::rowTouched));
}

void IndividualNode::addOwnResults() {
  const Json::Value& own = json::get(race_, "m");
  const int score = json::intAt(own, "score");
  Node* strip = addFrame(this, Style::Field, {900, 57}, {30, 435}, {.anchor = {0, 0}});
  // The rank is shown only with a score above 0; otherwise the text for no rank takes its place.
  addText(strip, score > 0 ? tr("individual_myrank", json::intAt(own, "rank")) : tr("individual_noRank"),
          {30, 29}, {.size = 22, .anchor = {0, 0.5f}, .fit = 240});
  addText(strip, tr("individual_myscore", score), {380, 29}, {.size = 22, .fit = 200});
  addText(strip, tr("individual_mywin", json::intAt(own, "success")), {580, 29},
          {.size = 22, .color = kSoftGreen, .fit = 170});
  addText(strip, tr("individual_mylost", json::intAt(own, "fail")), {760, 29},
          {.size = 22, .color = kSoftRed, .fit = 170});
}

void IndividualNode::addPhase() {
  // During the race the line gives its first and last day; afterwards it takes the text that
  // whyRaceIsOver names.
  const ContestStanding standing = contestStanding(race_, serverTime());
  const bool racing = standing == ContestStanding::Racing;
  const std::string dates = tr("pointsRace_SETime", monthDay(json::intAt(race_, "st"), '/'),
                               monthDay(json::intAt(race_, "et"), '/'));
  addText(this, racing ? dates : tr(whyRaceIsOver(standing)), {480, 517},
          {.size = 21, .color = racing ? kPaleBlue : kSoftRed, .fit = 880});
}

void IndividualNode::addActions() {
  // The three buttons share size and height and differ in look, text, place and action; only the
  // attack is marked as one that costs.
  const auto add = [&](const ButtonLook& look, const char* key, float x, void (IndividualNode::*action)(),
                       bool costs = false) {
    addButton(this, look, tr(key), {x, 52}, call(this, action), {.costs = costs})->setScale(0.85f);
  };
  add(kBlueButton, "qualifyingFight", 200, &IndividualNode::doSchedule);
  add(kBlueButton, "individualReport", 430, &IndividualNode::individualReportMenu);
  add(kYellowButton, "replay.attack", 660, &IndividualNode::atkbut, true);
  addLabel(this, tr("battle.cost"), {835, 68}, {.size = 18, .color = kPaleBlue, .fit = 140});
  addLabel(this, ask(ownAccount(), &NetAccount::getBattleCost), {850, 40},
           {.size = 18, .anchor = {1, 0.5f}, .fit = 90});
  addIcon(this, "icon_ra.png", {872, 40}, {.scale = 0.7f});
}

// --- The standing

const Json::Value& IndividualNode::entry(int row) const {
  // The standing is keyed by rank as text, starting at "1", so row 0 reads "1" and row 9 reads
  // "10". The reference points into race_ and holds only until the next reply replaces it.
  return json::at(race_, "o", std::to_string(row + 1));
}

void IndividualNode::fillRow(TableCell* cell, int row) {
  constexpr int kContestPoints = 4;
  cell->add(RankingCell::createFor(std::to_string(row + 1), kContestPoints, entry(row)));
}

void IndividualNode::rowTouched(TableCell* cell, int row) {
  const Json::Value& player = entry(row);
  const std::string name = json::textAt(player, "n");
  // The player's own row and a row without a name open no popup.
  if (isOwnId(json::intAt(player, "id")) || name.empty()) return;
  popup_->show(cell, 450, name, json::intAt(player, "viplv"),
               {{"visitmember", [id = json::intAt(player, "id")](Node*) { visitBase(id); }},
                {"vipPrivilege", call(this, &IndividualNode::doVipPrivilege)}});
}

// --- Buttons

void IndividualNode::individualReportMenu() {
  // The whole reply is passed and not race_, since the report looks up "d" itself.
  parent()->add(IndividualReportUIController::createWithJson(reply_), 200);
}

void IndividualNode::doSchedule() {
  if (!hasBracket_) return toast("qualifyingNotStarted");
  static_cast<IndividualUIController*>(parent())->doScheduleItem();
}

void IndividualNode::atkbut() {
  // The standing is worked out anew, because the race may have ended since the page was drawn. An
  // empty key means that attacks still count and lets the tap through; any other is shown as the
  // reason.
  if (const char* why = whyRaceIsOver(contestStanding(race_, serverTime())); *why) return toast(why);
  if (!mayAttack({Need::NoAttackPending, Need::Troops, Need::Order, Need::BattleCost})) return;
  NetAPI::shareInstance()->refreshRankingBattle(parent());
}

void IndividualNode::doVipPrivilege() {
  // The jump comes before doGoBack, which leaves the window this page belongs to; going back
  // happens even without a main window.
  if (MainUICtrl* shown = MainUICtrl::shareMainUICtrl()) shown->jumpVipPrivilege();
  static_cast<IndividualUIController*>(parent())->doGoBack();
}
