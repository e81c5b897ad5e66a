/*
 * Runs the rankings window: players, alliances and a search for alliances, and the members of an
 * alliance that was tapped. Replies and taps change the stored data, the chosen tab or lookedAt_,
 * the id of the alliance looked at, with 0 for none. refresh then derives everything visible from
 * these and rebuilds rows_, from which the table takes its cells. Whoever changes that state must
 * therefore call refresh afterwards, or the window keeps showing the old one.
 */
#include "Classes/ui/social/RankingUIController.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"

namespace {

// Tabs are selected by their index, so this order has to agree with the constants given to
// shows().
constexpr struct {
  const char* key;
  float x;
} kTabs[] = {{"personRank", 292}, {"alliancerank", 480}, {"searchAlliance", 668}};
// The position counts: plus one, it is the key of the list in the server's reply and the kind of
// sign beside the score.
constexpr const char* kLists[] = {"anprank", "attackRank", "defenceRank"};
constexpr float kTableHigh = 480, kUnderDetails = 390, kUnderBanner = 330;
constexpr int kHelpLines = 6;

const Json::Value& chosenList(const Json::Value& rankings, const TabRow& lists) {
  // The first list has index 0 and is found under "1".
  return json::get(rankings, std::to_string(lists.selected() + 1));
}

}  // namespace

RankingUIController* RankingUIController::shared() { return OpenWindow<RankingUIController>::shared(); }

bool RankingUIController::init() {
  if (!initUICtrl()) return false;
  OpenWindow<RankingUIController>::set(this);
  Menu* menu = addMenu(this, 0, 5);
  for (const auto& tab : kTabs)
    tabs_.add(addButton(menu, kGreenButton, tr(tab.key), {tab.x, 606},
                        call(this, &RankingUIController::chooseTab)));
  backButton_ = addBackButton(menu, call(this, &RankingUIController::doGoBack));
  helpButton_ = addButton(menu, kInfoButton, "", {850, 548}, call(this, &RankingUIController::showHelpInfo));
  playerPage_ = addLists(playerLists_);
  alliancePage_ = addLists(allianceLists_);
  addSearch();
  addDetails();
  banner_ = addGroup(this, 5);
  table_ = TableView::create(Size{900, kTableHigh}, this, this, this);
  table_->setPosition(30, 30);
  table_->setScrollEnabled(!DvGM::shared()->getCurNewTask());
  add(table_, 4);
  popup_ = PlayerPopup::addTo(this, 102);
  tabs_.select(kPlayers);
  // Has to wait until here, since it uses the pages, the banner, the table and the popup made
  // above.
  refresh();
  return true;
}

Node* RankingUIController::addLists(TabRow& lists) {
  constexpr float kGap = 20;
  Node* page = addGroup(this, 3);
  addFrame(page, Style::Field, {910, 500}, {480, 270});
  Menu* menu = addMenu(page);
  float x = 40;
  for (const char* key : kLists) {
    // The handler keeps a reference to `lists`, so this must be given a member of the window and
    // not a local variable.
    auto* tab = DVAttentionMenuItem::createWithTitle(tr(key), [this, &lists](Node* sender) {
      lists.select(lists.indexOf(sender));
      refresh();
    });
    // A button is placed by its centre, while x is its left edge: 160 wide at x = 40, it sits at
    // 120, and the next one starts at 220.
    lists.add(addButton(menu, tab, {x + tab->width() / 2, 546}));
    x += tab->width() + kGap;
  }
  lists.select(0);
  return page;
}

void RankingUIController::addSearch() {
  searchPage_ = addGroup(this, 5);
  addLabel(searchPage_, titleOnTheLeft(tr("searchAlliance")), {258, 530},
           {.size = 28, .color = kPaleBlue, .anchor = {1, 0.5f}, .fit = 225});
  name_ = addTextField(searchPage_, {480, 530}, {.size = {425, 53}, .mostCharacters = 16});
  searched_ = addLabel(searchPage_, tr("Alliance_input"), {272, 470},
                       {.color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 640});
  addButton(searchPage_, kBlueButton, tr("Alliance_search"), {800, 528},
            call(this, &RankingUIController::searchAllianceAction))
      ->setScale(0.85f);
  noResult_ =
      addLabel(searchPage_, tr("Alliance_noResult"), {480, 400}, {.size = 28, .color = kSoftRed, .fit = 860});
  noResult_->setVisible(false);
}

void RankingUIController::onEnter() {
  DVUIController::onEnter();
  // Asked for on each entry, whereas the alliances wait until chooseTab first needs them.
  NetAPI::shareInstance()->getPersonRankingInfo();
}

void RankingUIController::closeMenu(Node* sender) {
  constexpr int kTag = BattlefieldUICtrl::kRankingButton;
  // The menu and the button in it bear the same tag, hence two look-ups with one number. Without
  // an open battlefield window there is nothing to enable.
  const Node* menu = BattlefieldUICtrl::shared() ? BattlefieldUICtrl::shared()->child(kTag) : nullptr;
  if (Button* button = menu ? menu->child<Button>(kTag) : nullptr) button->setEnabled(true);
  DVUIController::closeMenu(sender);
}

// --- What is shown

void RankingUIController::refresh() {
  updateActiveNodeTime();
  popup_->hide();
  playerPage_->setVisible(shows(kPlayers));
  alliancePage_->setVisible(shows(kAlliances));
  searchPage_->setVisible(shows(kSearch));
  helpButton_->setVisible(shows(kPlayers) || shows(kAlliances));
  backButton_->setVisible(lookedAt_ != 0);
  // rowTouched empties details_, so the summary stays hidden until the details of the new alliance
  // are there.
  summary_->setVisible(lookedAt_ != 0 && !details_.isNull());
  banner_->setVisible(showsChampionship());
  // Must come before reload(), which leads the table to ask row() for cells out of rows_.
  rows_ = rowsToShow();
  // Reads the help button's visibility, which was set a few lines above; the order matters. The
  // banner leaves 330, a list with the help button has the full 480, and the search and an
  // alliance's members get 390.
  table_->setViewSize({900, showsChampionship()      ? kUnderBanner
                            : helpButton_->visible() ? kTableHigh
                                                     : kUnderDetails});
  table_->reload();
}

std::vector<RankRow> RankingUIController::rowsToShow() const {
  if (shows(kPlayers)) return playerRows(chosenList(players_, playerLists_));
  if (shows(kAlliances)) return allianceRows(chosenList(alliances_, allianceLists_));
  // What remains is either the search result or, for an alliance looked at, its members under
  // "mds".
  return rowsByRank(shows(kSearch) ? found_ : json::get(details_, "mds"));
}

TableCell* RankingUIController::row(TableView* table, int index) {
  const RankRow& row = rows_[static_cast<size_t>(index)];
  // An empty rank marks a gap between groups, which becomes a blank cell.
  if (row.rank.empty()) return TableCell::create();
  if (shows(kPlayers)) return RankingCell::createFor(row.rank, playerLists_.selected() + 1, row.entry);
  if (lookedAt_ != 0)
    return AllianceRankCell::createFor(row.rank, row.entry, isOwnId(json::intAt(row.entry, "id")));
  return allianceRow(row);
}

TableCell* RankingUIController::allianceRow(const RankRow& row) const {
  const int id = json::intAt(row.entry, "id");
  // An id of 0 is no alliance; without this test, an entry lacking an id could pass for the own
  // one of a player who has none.
  const bool own = id != 0 && id == ownAllianceId();
  if (shows(kSearch)) return AllianceListCell::createFor(row.entry, "anp", own);
  // The championship's own row serves only the first list; attack and defence keep the usual one.
  if (!championship_ || allianceLists_.selected() != 0)
    return AllianceListCell::createFor(row.entry, "v", own, row.rank, allianceLists_.selected() + 1);
  AllianceAnpRankCell* cell = AllianceAnpRankCell::create();
  cell->initWithIndex(row.rank, own);
  cell->setPid(id);
  cell->setAllianceIconSprite(json::intAt(row.entry, "pic"));
  cell->getNameLabel()->setText(json::textAt(row.entry, "name"));
  cell->getMemberLabel()->setText(memberCountText(row.entry));
  cell->getAnpLabel()->setText(amountText(json::intAt(row.entry, "v")));
  // Here "rank" is the number of places gained or lost, not the place, which is in row.rank.
  cell->setRankThreed(json::intAt(row.entry, "rank"));
  return cell;
}

void RankingUIController::reloadTabelView(const Json::Value& reply) {
  // A reply without data leaves the last ranking in place.
  if (json::isEmpty(json::get(reply, "d"))) return;
  players_ = reply["d"];
  // On another tab a refresh would only close the popup and reload a table that has not changed;
  // chooseTab refreshes when the players are wanted.
  if (shows(kPlayers)) refresh();
}

// --- Taps

void RankingUIController::rowTouched(TableView* table, TableCell* cell) {
  const Json::Value entry = rows_[static_cast<size_t>(cell->index())].entry;
  const int id = json::intAt(entry, "id");
  // Gaps have no id, so a touch on one ends here.
  if (id == 0) return;
  if (shows(kAlliances) || shows(kSearch)) {
    lookedAt_ = id;
    // Dropped at once, so that the members of the alliance seen before don't appear under the new
    // one.
    details_ = Json::Value();
    NetAPI::shareInstance()->getAllianceInfo(id);
    return refresh();
  }
  if (isOwnId(id)) return;
  // The popup's two actions get no id, so doVisitMember reads it from here.
  selectedPlayer_ = id;
  // The name is under "n" in the players' ranking, but under "name" among an alliance's members.
  popup_->show(cell, 450, json::textAt(entry, shows(kPlayers) ? "n" : "name"), json::intAt(entry, "viplv"),
               {{"visitmember", call(this, &RankingUIController::doVisitMember)},
                {"vipPrivilege", call(this, &RankingUIController::doVipPrivilege)}});
}

void RankingUIController::chooseTab(Node* sender) {
  tabs_.select(tabs_.indexOf(sender));
  lookedAt_ = 0;
  // Alliances are fetched only while none are stored; later visits to the tab use what is there.
  if (shows(kAlliances) && alliances_.isNull()) askForAlliances();
  refresh();
}

void RankingUIController::doGoBack() {
  // The chosen tab was never changed, so clearing the id is enough to return to the list the
  // player came from.
  lookedAt_ = 0;
  refresh();
}

void RankingUIController::showHelpInfo() {
  openOnHud(HelpInfoUIController::create("helpinfo_ranking", "ranking", kHelpLines), hud::kOverPanel.at(129));
}

void RankingUIController::searchAllianceAction() {
  const std::string name = name_->text();
  if (name.empty()) return;
  // The reply is the return value, so the code below can use it directly. If it failed, the
  // previous result and its heading stay as they were.
  const Json::Value reply = NetAPI::shareInstance()->searchAllianceWithInfo(name);
  if (!replyOk(reply)) return;
  searched_->setText(tr("Alliance_result", name));
  found_ = json::get(reply, "d");
  // An empty result still replaces the old one; the notice then explains the empty table.
  noResult_->setVisible(json::members(found_).empty());
  refresh();
}

void RankingUIController::doVisitMember() {
  // Hidden but kept open, unlike doVipPrivilege, which closes the window before opening the next.
  setVisible(false);
  visitBase(selectedPlayer_);
}

void RankingUIController::doVipPrivilege() {
  closeMenu(nullptr);
  openOnHud(VipUICtrl::create(), hud::kOverPanel);
}
