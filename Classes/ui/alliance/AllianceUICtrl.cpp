/*
 * Runs the window as a set of pages drawn from stored server answers. The reload methods keep the
 * JSON and then call build() or show(); build() makes the tabs and the lasting parts, and show()
 * sets page_, turns parts on or off and makes the list anew. What a page looks like, and where its
 * rows lead, comes from the table in lookOf(). The list's callbacks get an index into rows_, so
 * rows_ and list_ have to change together. Until an answer has reached build(), show() has no
 * content to work on.
 */
#include "Classes/ui/alliance/AllianceUICtrl.h"

#include <algorithm>

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceForm.h"
#include "Classes/ui/alliance/AllianceRevengeCell.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/alliance/AllianceTechNode.h"
#include "Classes/ui/alliance/WordsDialog.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"

namespace {

constexpr int kLongestName = 16;
constexpr float kTabsY = 607, kTabStep = 184, kRevengeColumn = 740;

}  // namespace

// The title is the text key of the tab's button, so a page without one has no tab. A list height
// of 0 goes with the pages for which rowsOfPage() gives no rows.
struct AllianceUICtrl::PageLook {
  Page page, tab;  // a page under another's tab leads back to it
  const char* title = "";
  float listHeight = 0;
  bool summary = false;
  // Left at the page itself, it tells touchRow() that the rows are members, who get a popup
  // instead of a page.
  Page details = page;  // where a row of alliances leads
};

// Each Page must have an entry, since the result of the search is dereferenced at once; the order
// of the entries is free.
const AllianceUICtrl::PageLook& AllianceUICtrl::lookOf(Page page) {
  static constexpr PageLook kLooks[] = {
      {.page = kJoinList, .tab = kJoinList, .title = "joinAlliance", .listHeight = 530, .details = kListed},
      {.page = kListed, .tab = kJoinList, .listHeight = 375, .summary = true},
      {.page = kCreate, .tab = kCreate, .title = "createAlliance"},
      {.page = kSearch, .tab = kSearch, .title = "searchAlliance", .listHeight = 375, .details = kFound},
      {.page = kFound, .tab = kSearch, .listHeight = 375, .summary = true},
      {.page = kOwn, .tab = kOwn, .title = "myAlliance", .listHeight = 375, .summary = true},
      {.page = kEdit, .tab = kOwn},
      {.page = kTechnology, .tab = kTechnology, .title = "AllianceTech"},
      {.page = kRivals,
       .tab = kRivals,
       .title = "revengeList",
       .listHeight = 345,
       .summary = true,
       .details = kRival},
      {.page = kRival, .tab = kRivals, .listHeight = 375, .summary = true},
  };
  return *std::ranges::find(kLooks, page, &PageLook::page);
}

AllianceUICtrl* AllianceUICtrl::shared() { return OpenWindow<AllianceUICtrl>::shared(); }

bool AllianceUICtrl::init() {
  if (!initUICtrl()) return false;
  OpenWindow<AllianceUICtrl>::set(this);
  return true;
}

void AllianceUICtrl::onEnter() {
  DVUIController::onEnter();
  NetAPI::shareInstance()->getAllianceLogs();
}

// --- Replies

void AllianceUICtrl::reloadAllianceListView(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  const bool listed = json::size(json::get(data, "o")) > 0;
  // A filled "o" means alliances to join, and it wins over "m", the own alliance. With neither, a
  // window that is already built stays as it is, while an empty one is built from the fields as
  // they stand, at first as for a player without an alliance.
  if (listed || !json::members(json::get(data, "m")).empty()) {
    listed_ = json::get(data, "o");
    own_ = listed ? json::kNull : json::get(data, "m");
    // Raised to at least a plain member, since the rest of the class takes kNoPost as the sign
    // that there is no alliance.
    post_ = listed ? kNoPost : std::max<int>(json::intAt(own_, "po"), kPlainMember);
    readMembership(data);
    if (DVBuilding* chosen = DvGM::shared()->getLightBuilding())
      BuildingOpUICtrl::openBuildOperateMenuWithBuilding(chosen, 0);
  } else if (content_) {
    return;
  }
  build(data);
}

void AllianceUICtrl::reloadInfoAllianceView(const Json::Value& reply) {
  const Json::Value& alliance = json::at(reply, "d", "info");
  // Drops an answer that comes too late: after a touch on alliance 7, a step back and a touch on
  // 9, the details of 7 no longer match askedId_.
  const bool awaited = page_ == kListed || page_ == kFound || page_ == kRival;
  if (!awaited || json::intAt(alliance, "id") != askedId_) return;
  details_ = alliance;
  show(page_);
}

void AllianceUICtrl::reloadRevengeListValue(const Json::Value& reply) {
  const Json::Value& rivals = json::get(reply, "d");
  // An answer without an object becomes an empty one, not null: addRivalsHead() tells by null that
  // the answer is still awaited.
  rivals_ = rivals.isObject() ? rivals : Json::Value(Json::objectValue);
  if (page_ == kRivals) show(page_);
}

// --- Building

void AllianceUICtrl::build(const Json::Value& data) {
  if (content_) content_->removeFromParent();
  content_ = addGroup(this, 3);
  addTabs();
  addSearch();
  back_ = addBackButton(content_, call(this, &AllianceUICtrl::back));
  summary_ = AllianceSummary::create();
  summary_->setPosition(30, 420);
  content_->add(summary_);
  popup_ = PlayerPopup::addTo(content_);
  if (post_ == kNoPost) {
    create_ = AllianceCreate::create(this);
  } else {
    edit_ = AllianceEdit::create(this, data);
    technology_ = AllianceTechNode::createWithData(own_);
  }
  for (Node* page : {create_.get(), edit_.get(), technology_.get()})
    if (page && !page->parent()) content_->add(page, 3);
  // Keeps the page across a rebuild if it is still a tab. A details page or the edit page falls
  // back to the first tab, as does kOwn once the alliance is gone.
  show(std::ranges::count(tabPages_, page_) > 0 ? page_ : tabPages_.front());
}

void AllianceUICtrl::addTabs() {
  tabPages_ =
      post_ == kNoPost ? std::vector{kJoinList, kCreate, kSearch} : std::vector{kOwn, kTechnology, kSearch};
  if (post_ != kNoPost && json::has(DvConfig::shared()->getActiveConfig(), "a3"))
    tabPages_.push_back(kRivals);
  // Emptied along with the old buttons, so that positions in tabs_ and tabPages_ agree; show()
  // selects by that position.
  tabs_ = {};
  Menu* menu = addMenu(content_);
  // Centres the row: three tabs start 184 left of the middle, four start 276 left of it.
  float x = (kDesignArea.width - kTabStep * static_cast<float>(tabPages_.size() - 1)) / 2;
  for (const Page page : tabPages_) {
    tabs_.add(addButton(menu, kGreenButton, tr(lookOf(page).title), {x, kTabsY},
                        [this, page](Node*) { openTab(page); }));
    x += kTabStep;
  }
}

void AllianceUICtrl::addSearch() {
  search_ = addGroup(content_);
  addLabel(search_, titleOnTheLeft(tr("searchAlliance")), {258, 530},
           {.size = 28, .color = kPaleBlue, .anchor = {1, 0.5f}, .fit = 225});
  searchField_ = addAllianceField(search_, {480, 530}, kLongestName, kNameField);
  addButton(search_, kBlueButton, tr("Alliance_search"), {812, 530}, call(this, &AllianceUICtrl::search))
      ->setScale(0.85f);
  prompt_ =
      addForeignText(search_, tr("Alliance_input"), {480, 460}, {.size = 24, .color = kPaleBlue, .fit = 860});
  noResult_ =
      addLabel(search_, tr("Alliance_noResult"), {480, 400}, {.size = 28, .color = kSoftRed, .fit = 860});
  noResult_->setVisible(false);
}

// --- Pages

void AllianceUICtrl::openTab(Page page) {
  if (page == kRivals && json::isEmpty(rivals_)) NetAPI::shareInstance()->getAllianceRevengeActivity();
  show(page);
}

void AllianceUICtrl::show(Page page) {
  // Set first, because shownAlliance(), rowsOfPage() and fillSummary() go by it.
  page_ = page;
  const PageLook& look = lookOf(page);
  // The edit page lights the tab it was opened from: a chairman who found the own alliance by
  // search and edits it stays under kSearch.
  const Page tab = page == kEdit ? lookOf(beforeEdit_).tab : look.tab;
  tabs_.select(static_cast<int>(std::ranges::find(tabPages_, tab) - tabPages_.begin()));
  back_->setVisible(page != tab);
  popup_->hide();
  for (const auto& [node, of] : {std::pair{search_.get(), kSearch},
                                 {create_.get(), kCreate},
                                 {edit_.get(), kEdit},
                                 {technology_.get(), kTechnology}})
    if (node) node->setVisible(page == of);

  summary_->setVisible(look.summary && !shownAlliance().isNull());
  if (summary_->visible()) fillSummary();

  // The old list goes even if the new page has no rows, for its callbacks would index the new
  // rows_.
  if (list_) list_->removeFromParent();
  rows_ = rowsOfPage();
  if (rows_.empty()) return;
  list_ = addList(content_, {30, 30, kRankRow.width, look.listHeight}, kAllianceRow,
                  static_cast<int>(rows_.size()), call(this, &AllianceUICtrl::fillRow));
  list_->setOnTouch(call(this, &AllianceUICtrl::touchRow));
}

void AllianceUICtrl::back(Node* sender) { show(page_ == kEdit ? beforeEdit_ : lookOf(page_).tab); }

void AllianceUICtrl::search(Node* sender) {
  const std::string name = searchField_->text();
  if (name.empty()) return;
  const Json::Value reply = NetAPI::shareInstance()->searchAllianceWithInfo(name);
  if (!replyOk(reply) || !json::has(reply, "d")) return;
  found_ = json::get(reply, "d");
  prompt_->setText(tr("Alliance_result", name));
  noResult_->setVisible(json::members(found_).empty());
  show(kSearch);
}

const Json::Value& AllianceUICtrl::shownAlliance() const {
  return page_ == kOwn || page_ == kRivals ? own_ : details_;
}

// Compared by id, so that the own alliance also counts when it was opened from the search.
bool AllianceUICtrl::showsOwnAlliance() const {
  return post_ != kNoPost && json::intAt(shownAlliance(), "id") == json::intAt(own_, "id");
}

// --- Rows

std::vector<AllianceUICtrl::Row> AllianceUICtrl::rowsOfPage() const {
  std::vector<Row> rows;
  if (page_ == kJoinList) {
    for (const Json::Value& alliance : listed_) rows.push_back({"", alliance});
  } else if (page_ == kSearch) {
    for (const auto& [number, alliance] : json::numbered(found_)) rows.push_back({"", *alliance});
  } else if (lookOf(page_).summary) {
    for (const auto& [number, entry] :
         json::numbered(page_ == kRivals ? rivals_ : json::get(shownAlliance(), "mds")))
      rows.push_back({std::to_string(number), *entry});
  }
  return rows;
}

void AllianceUICtrl::fillRow(TableCell* row, int index) {
  const auto& [key, entry] = rows_[static_cast<size_t>(index)];
  if (page_ == kRivals) {
    row->add(AllianceRevengeCell::createFor(entry));
  } else if (page_ == kJoinList || page_ == kSearch) {
    const bool own = post_ != kNoPost && json::intAt(entry, "id") == ownAllianceId();
    row->add(AllianceListCell::createFor(entry, "anp", own));
  } else {
    auto* member = AllianceRankCell::createFor(key, entry, isOwnId(json::intAt(entry, "id")));
    if (!showsOwnAlliance()) member->hideContribution();
    row->add(member);
  }
}

void AllianceUICtrl::touchRow(TableCell* row, int index) {
  const Json::Value entry = rows_[static_cast<size_t>(index)].entry;
  if (page_ == kRivals && list_->lastTouch().x > kRevengeColumn) return;  // the tap is the button's
  const Page details = lookOf(page_).details;
  if (details == page_) return offerActions(row, entry);
  askedId_ = json::intAt(entry, "id");
  // Emptied before show(), which then hides the summary instead of presenting the former alliance.
  // The request goes out last, since reloadInfoAllianceView() takes an answer only when page_ and
  // askedId_ are set for it.
  details_ = json::kNull;
  show(details);
  NetAPI::shareInstance()->getAllianceInfo(askedId_);
}
