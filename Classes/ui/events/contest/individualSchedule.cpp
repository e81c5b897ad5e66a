/*
 * Shows the knock-out rounds in two windows. individualSchedule keeps the rounds of the last reply
 * behind one tab each and opens on the latest round that has entries. Its look button hands the
 * chosen round's entries to a scheduleNode, which sets the names on that round's bracket picture
 * and leads from a name to the player's base. One round number indexes the reply's list, the tabs
 * and kBrackets, so all three must keep the same order.
 */
#include "Classes/ui/events/contest/individualSchedule.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/events/contest/IndividualUIController.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/scene/Action.h"

namespace {

constexpr ButtonLook kRoundTab{.normal = "tabBtn_left.png",
                               .selected = "tabBtn_left_selected.png",
                               .disabled = "tabBtn_left_selected.png",
                               .textSize = 20};
constexpr ButtonLook kNameButton{.normal = "UI/individual/MatchVsNameBtn.png",
                                 .selected = "UI/individual/MatchVsNameBtn_Down.png",
                                 .textSize = 21};
constexpr Point kVersus{565, 285};

// The names fill one column after the other, from the top.
const struct {
  const char* picture;
  float pictureY;
  // Columns times rows is the number of names a round can show: 4 x 8 = 32 in the first, then 16,
  // 8, 4 and 2.
  std::vector<float> columns, rows;
} kBrackets[kContestRounds] = {
    {"UI/individual/MachSixteen.png", 290, {120, 370, 590, 840}, {530, 465, 400, 335, 240, 175, 110, 45}},
    {"UI/individual/machEight.png", 290, {214, 756}, {521, 456, 391, 326, 249, 184, 119, 54}},
    {"UI/individual/matchFour.png", 320, {220, 740}, {470, 370, 270, 170}},
    {"UI/individual/matchtwo.png", 320, {208, 736}, {450, 200}},
    {"UI/individual/matchone.png", 320, {214, 746}, {280}}};

}  // namespace

individualSchedule* individualSchedule::shared() { return OpenWindow<individualSchedule>::shared(); }

bool individualSchedule::init() {
  if (!initUICtrl()) return false;
  OpenWindow<individualSchedule>::set(this);
  setIsPlayAction(false);
  // This page is hidden rather than closed, so the usual close button gives way to a back button
  // that runs closeAction.
  closeButtonMenu()->setVisible(false);
  addBackButton(this, call(this, &individualSchedule::closeAction));
  addTitle(tr("qualifyingFight"));
  addFrame(this, Style::Field, {910, 555}, {480, 298});
  addDays();
  addIcon(this, "UI/individual/MatchVsNew.png", {575, 262});
  addIcon(this, "UI/individual/HeadBg.png", {565, 436}, {.z = 8});
  roundTitle_ = addLabel(this, "", {565, 436}, {.fit = 370, .z = 8});
  versus_ = addIcon(this, "UI/individual/VsShape.png", kVersus, {.z = 7});
  for (int round = 0; round < kContestRounds; ++round)
    tabs_.add(addButton(this, kRoundTab, tr(roundName(round)), {134, 80 + 90.0f * round},
                        call(this, &individualSchedule::itemAction)));
  addButton(this, kNameButton, tr("havealook"), {570, 100}, call(this, &individualSchedule::visitAction));
  // Gives the title, the tabs and the bar a valid state before any data is there. It has to come
  // last, as it uses the nodes made above.
  reloadTabelView({});
  return true;
}

void individualSchedule::addDays() {
  addIcon(this, "UI/individual/MatchDateBg.png", {480, 527}, {.z = 7});
  progress_ = addIcon(this, "UI/individual/MatchDateBar.png", {122, 527}, {.anchor = {0, 0.5f}, .z = 8});
  for (int day = 0; day < kContestRounds; ++day) {
    const float x = 132 + 174.0f * day;
    addIcon(this, "UI/individual/MatchArow.png", {x, 553}, {.scale = 0.7f, .z = 9});
    addLabel(this, tr("qualifyingDay", std::to_string(day + 1)), {x, 498}, {.size = 20, .fit = 150, .z = 9});
  }
}

void individualSchedule::reloadTabelView(const Json::Value& reply) {
  rounds_ = json::at(reply, "d", "top");
  // Each day after the first adds a quarter of the bar, so day 3 gives 2 * 0.25 + 0.005 = 0.505.
  // The small extra keeps a sliver visible on day 1.
  progress_->setScaleX((std::clamp(json::intAt(reply, "d", "lun"), 1, kContestRounds) - 1) * 0.25f + 0.005f);
  showRound(latestRound());
}

// Searches backwards from the final: with rounds 0 to 2 filled it gives 2. With nothing filled it
// stops at 0, which is still a valid tab.
int individualSchedule::latestRound() const {
  int round = kContestRounds - 1;
  while (round > 0 && json::isEmpty(json::get(rounds_, round))) --round;
  return round;
}

void individualSchedule::showRound(int round) {
  tabs_.select(round);
  roundTitle_->setText(tr(roundName(round)));
  // A move still running from a quick change of tabs would fight with the new one, so it is
  // stopped first. The picture then starts small, 95 above its place, and drops into it.
  versus_->stopActions();
  versus_->setPosition(kVersus + Point{0, 95});
  versus_->setScale(0.4f);
  versus_->run(act::together(act::moveTo(0.18f, kVersus), act::scaleTo(0.15f, 1)));
}

void individualSchedule::itemAction(Node* tab) { showRound(tabs_.indexOf(tab)); }

void individualSchedule::visitAction() {
  const Json::Value& entries = json::get(rounds_, tabs_.selected());
  if (json::isEmpty(entries)) return toast("scheduletips");
  openOnHudOnce(scheduleNode::createwithjson(entries, tabs_.selected()), hud::kContestRound);
}

// The parent must be the contest window, whose doPointsRaceItem hides this page. Going back to the
// latest round readies the page for its next opening.
void individualSchedule::closeAction() {
  static_cast<IndividualUIController*>(parent())->doPointsRaceItem();
  showRound(latestRound());
}

// --- One round

scheduleNode* scheduleNode::createwithjson(const Json::Value& entries, int round) {
  auto* window = make<scheduleNode>();
  // The window keeps its own copy, as dovisit looks up the ids long after this call and a new
  // reply may have replaced the page's rounds by then.
  window->entries_ = entries;
  window->closeButtonMenu()->setVisible(false);
  addBackButton(window, call(window, &scheduleNode::closeMenu));
  window->addTitle(tr(roundName(round)));
  const auto& [picture, pictureY, columns, rows] = kBrackets[round];
  addIcon(window, "UI/individual/MatchBg.jpg", {480, 292}, {.z = 0});
  addIcon(window, picture, {480, pictureY});
  // Entries beyond the places on the picture are left out. Names run down a column first: in the
  // first round entry 10 goes to column 10 / 8 = 1 and row 10 % 8 = 2, at {370, 400}.
  for (int i = 0; i < std::min<int>(json::size(entries), columns.size() * rows.size()); ++i) {
    if (json::isEmpty(json::get(entries, i))) continue;  // the other of the pair has a bye
    const int win = json::intAt(entries, i, "win");
    // The tag is the index into entries_. Skipped byes keep their index, so dovisit finds the
    // right player.
    DVMenuItem* button = addButton(window, kNameButton, "", {columns[i / rows.size()], rows[i % rows.size()]},
                                   call(window, &scheduleNode::dovisit), {.tag = i});
    // Green for a win, red for a loss, white while undecided.
    const Color color = win == 1 ? kSoftGreen : win == 0 ? kSoftRed : kWhite;
    addForeignText(button, json::textAt(entries, i, "name"), {button->width() / 2, button->height() / 2},
                   {.size = 21, .color = color, .fit = button->width() - 24})
        ->setOutline(2.5f, kInk);
  }
  // The first entry speaks for the whole round: a win of -1 there means it is still running.
  addLabel(window, tr(json::intAt(entries, 0, "win") == -1 ? "individual_running" : "individual_finished"),
           {480, round == 0 ? 287.0f : 270.0f}, {.color = kPaleYellow, .fit = 300, .z = 3});
  return window;
}

void scheduleNode::dovisit(Node* button) { visitBase(json::intAt(entries_, button->tag(), "id")); }
