/*
 * Lists the player's friends in a grid, taken from the records that DvGM holds; if there are none,
 * the platform is asked for them. createFriendsIcon and setNoFriend each build on a fresh page
 * from startPage, which replaces the one before. A tap on a friend notes both of that friend's ids
 * and opens a popup, whose actions then work on the noted ids.
 */
#include "Classes/ui/social/DVFriendsNode.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/social/HeadPicture.h"

namespace {

constexpr int kPageTag = 1;
constexpr Rect kGrid{38, 108, 900, 362};

// Gives the last piece that is not empty: "a/b/c" and "a/b/c/" both give "c". An address without
// such a piece gives an empty text.
std::string lastPiece(const std::string& address) {
  std::vector<std::string> pieces = split(address, '/');
  std::erase(pieces, "");
  return pieces.empty() ? "" : pieces.back();
}

}  // namespace

// Joins two sources: the record at this index in the friends' info, and the picture's address,
// which is looked up in the platform's friends under the record's "fid".
bool DVFriendIcon::init(int index) {
  const Json::Value& record = json::get(DvGM::shared()->getFriendsInfo(), index);
  FriendId_ = json::intAt(record, "id");
  FacebookName_ = json::textAt(record, "name");
  FName_ = json::textAt(record, "fid");
  Shield_ = json::textAt(record, "shield");

  setContentSize({423, 140});
  addFrame(this, Style::Notice, contentSize(), {0, 0}, {.anchor = {0, 0}, .z = 0});
  const std::string address = json::textAt(DvGM::shared()->getFriends(), FName_, "pic");
  Node* photo = HeadPicture::create(FName_, lastPiece(address), address);
  photo->setPosition(75, 73);
  add(photo, 1);
  addPlayerLevel(this, "", json::intAt(record, "level"), {122, 108})->setScale(0.75f);
  addForeignText(this, FacebookName_, {156, 104}, {.size = 26, .anchor = {0, 0.5f}, .fit = 250});
  addIcon(this, "rankingFight.png", {390, 32}, {.scale = 0.8f});
  addLabel(this, json::intAt(record, "warpoint"), {368, 31}, {.size = 22, .anchor = {1, 0.5f}, .fit = 150});
  // An alliance id of 0 means the friend has none, and the emblem and name are left out.
  if (const Json::Value& alliance = json::get(record, "alliance"); json::intAt(alliance, "id") != 0) {
    addIcon(this, allianceIconFrame(json::intAt(alliance, "pic")), {156, 62}, {.scale = 0.45f});
    addForeignText(this, json::textAt(alliance, "name"), {182, 62},
                   {.size = 18, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 225});
  }
  return true;
}

DVFriendsNode* DVFriendsNode::shared() { return OpenWindow<DVFriendsNode>::shared(); }

bool DVFriendsNode::init() {
  if (!Layer::init()) return false;
  OpenWindow<DVFriendsNode>::set(this);
  addLabel(this, tr("friends"), {480, 493}, {.size = 22, .color = kPaleBlue, .fit = 800});
  // The popup has to exist before initNode, because startPage hides it on the way to the grid.
  details_ = PlayerPopup::addTo(this);
  initNode();
  return true;
}

// With an empty list no page is made here; that waits for a call of createFriendsIcon or
// setNoFriend.
void DVFriendsNode::initNode() {
  if (json::size(DvGM::shared()->getFriendsInfo()) > 0)
    createFriendsIcon();
  else
    Platform::sharePlantform()->getFriendsInfo();
}

Node* DVFriendsNode::startPage() {
  // The popup was opened for a cell of the old page, so it is closed before that page goes.
  details_->hide();
  Node* page = Node::create();
  replaceChild(this, kPageTag, page, 1);
  addButton(page, kYellowButton, tr("inviteFriends"), {480, 66}, call(this, &DVFriendsNode::inviteFriends))
      ->setScale(0.9f);
  return page;
}

void DVFriendsNode::createFriendsIcon() {
  auto* grid = MultiColumnTableView::create(kGrid.size(), this, this, this);
  grid->setPosition(kGrid.origin());
  startPage()->add(grid, 1);
}

void DVFriendsNode::setNoFriend() {
  addLabel(startPage(), tr("noFriend"), {480, 320}, {.size = 26, .fit = 860});
}

int DVFriendsNode::rowCount(TableView* table) { return json::size(DvGM::shared()->getFriendsInfo()); }

void DVFriendsNode::rowTouched(TableView* table, TableCell* cell) {
  // The cast holds because row() creates nothing but DVFriendIcon cells.
  const auto* chosen = static_cast<DVFriendIcon*>(cell);
  // The popup's actions take no arguments and run later, so the ids are copied out of the cell.
  // visiteFriend needs the game's id, inviteAllianceFriend the platform's.
  selectedId_ = chosen->getFriendId();
  selectedPlatformId_ = chosen->getFName();
  std::vector<PlayerPopup::Offer> offers = {{"visitmember", call(this, &DVFriendsNode::visiteFriend)}};
  // The invitation is offered only to a player who is in an alliance.
  if (ownAllianceId() != 0)
    offers.push_back({"allianceInvite", call(this, &DVFriendsNode::inviteAllianceFriend)});
  details_->show(cell, 170, chosen->getFacebookName(), 0, offers);
}

void DVFriendsNode::inviteFriends() { Platform::sharePlantform()->inviteFriends(""); }
void DVFriendsNode::visiteFriend() { visitBase(selectedId_); }

void DVFriendsNode::inviteAllianceFriend() {
  Platform::sharePlantform()->inviteFriendToAlliance(
      selectedPlatformId_, json::textAt(ask(ownAccount(), &NetAccount::getAllianceInfo), "name"));
}
