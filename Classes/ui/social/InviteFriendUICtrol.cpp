/*
 * Lists friends who can be invited and takes one invitation from the question to the platform's
 * answer. A tap leads through doTarget to a question, its confirmation to doInvite, and from there
 * construct runs on the scheduler until the invite state in DvGM holds an answer. That state is
 * shared by all rows, so a second invitation can't start while one is under way. After a success
 * the server is told and the local list and count are brought up to date.
 */
#include "Classes/ui/social/InviteFriendUICtrol.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Platform.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/NetLink.h"
#include "Classes/ui/common/ActivityIndicatorView.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/HeadPicture.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

namespace {

enum InviteState { kSent = 0, kRefused = 1, kUnderWay = 3, kHandled = 4 };
constexpr int kMostInvitations = 30;
constexpr size_t kEndingLength = 4;  // ".png"
constexpr hud::Slot kQuestion = hud::kDialog.at(12);
constexpr ButtonLook kInviteButton = kLitButton.withTextSize(20);

// As a whole id: "12" is not in a list that holds "123".
bool isListed(const Json::Value& list, const std::string& id) {
  // Takes both shapes of list: an object with the id as a key, or a list with the id among its
  // values.
  return json::has(list, id) || std::any_of(list.begin(), list.end(), [&](const Json::Value& entry) {
           return json::toText(entry) == id;
         });
}

void openQuestion(const std::string& text, Callback<Node*> answer) {
  replaceOnHud(SmallDialog::creatConfirmCallBack(text, std::move(answer), 0), kQuestion);
}

}  // namespace

bool InviteFriendCell::init(int index) {
  // The index finds the id, and the id finds the record. rowCount counts the records, so the list
  // of ids needs an entry for each of them.
  MVName_ = json::textAt(DvGM::shared()->getNotInstalledFriendsId(), index);
  const Json::Value record = json::get(DvGM::shared()->getNotInstalledFriends(), MVName_);
  MevvoName_ = json::textAt(record, "name");
  MVOS_ = json::textAt(record, "os");
  MVBlock_ = json::textAt(record, "block");

  addFrame(this, Style::Field, {900, 130}, {0, 0}, {.anchor = {0, 0}, .z = 0});
  const std::string address = json::textAt(record, "pic");
  const std::string ending =
      address.size() < kEndingLength ? "" : address.substr(address.size() - kEndingLength);
  Node* photo = HeadPicture::create(MVName_, ending, address);
  photo->setPosition(75, 65);
  add(photo, 1);
  addForeignText(this, MevvoName_, {150, 65}, {.size = 26, .anchor = {0, 0.5f}, .fit = 480});
  button_ =
      addButton(this, kInviteButton, tr("inviteFriends"), {780, 65}, call(this, &InviteFriendCell::doTarget));
  button_->setEnabled(mayBeInvited());
  return true;
}

bool InviteFriendCell::mayBeInvited() const {
  return MVOS_ != "false" && !isListed(DvGM::shared()->getInvitedList(), MVName_);
}

void InviteFriendCell::doTarget() {
  const DvGM* game = DvGM::shared();
  // Checked here as well as on the button, because rowTouched comes here too and a touch on the
  // row passes the disabled button by.
  if (game->getMVInviteState() == kUnderWay || !mayBeInvited()) return;
  const Callback<Node*> close = call(this, &InviteFriendCell::doNothing);
  if (MVBlock_ == "true") return openQuestion(tr("ShieldMessage"), close);
  // With 29 invitations made the thirtieth is still offered; from 30 on the player is told of the
  // limit instead.
  if (game->getInvitedNum() >= kMostInvitations) return openQuestion(tr("mevvoInviteMax"), close);
  if (isListed(game->getExitdList(), MVName_)) return openQuestion(tr("mevvoDeleteAccount"), close);
  openQuestion(tr("inviteConfirm", MevvoName_), call(this, &InviteFriendCell::doInvite));
}

void InviteFriendCell::doNothing() { removeFromHud(kQuestion); }

void InviteFriendCell::doInvite() {
  // Set before the platform is asked, or it could overwrite an answer that comes at once. It also
  // keeps construct waiting, where an old kSent would pass for the new answer.
  DvGM::shared()->setMVInviteState(kUnderWay);
  replaceChild(Director::shared().running(), NetLink::kSpinnerTag, ActivityIndicatorView::create(), INT_MAX);
  Platform::sharePlantform()->inviteFriends(MVName_);
  removeFromHud(kQuestion);
  // Also while the row is scrolled out of view.
  Scheduler::shared().schedule(call(this, &InviteFriendCell::construct), 0);
}

void InviteFriendCell::construct() {
  DvGM* game = DvGM::shared();
  const int state = game->getMVInviteState();
  // Runs again and again until the answer is there; kUnderWay simply means another round.
  if (state != kSent && state != kRefused) return;
  Scheduler::shared().unschedule(call(this, &InviteFriendCell::construct));
  Director::shared().running()->remove(NetLink::kSpinnerTag);
  // Marks the answer as used, and lets doTarget accept the next invitation, since only kUnderWay
  // blocks it.
  game->setMVInviteState(kHandled);
  if (state == kRefused) return openQuestion(tr("ShieldMessage"), call(this, &InviteFriendCell::doNothing));

  NetAPI::shareInstance()->mevvoInviteFriend(MVName_);
  // This is a copy, so the longer list has to be handed back with setInvitedList. mayBeInvited
  // then finds the id and refuses a second invitation.
  Json::Value invited = game->getInvitedList();
  if (!invited.isArray()) invited = Json::arrayValue;
  invited.append(MVName_);
  game->setInvitedList(invited);
  game->setInvitedNum(game->getInvitedNum() + 1);
  button_->setEnabled(false);
}

bool InviteFriendUICtrol::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("inviteFriends"));
  TableView* list = TableView::create(Size{900, 520}, this, this, this);
  list->setPosition(30, 30);
  add(list, 1);
  return true;
}

int InviteFriendUICtrol::rowCount(TableView* table) {
  return json::size(DvGM::shared()->getNotInstalledFriends());
}

TableCell* InviteFriendUICtrol::row(TableView* table, int row) {
  // Each index gets one cell, which is kept and not refilled for another friend. That way the id
  // in a cell waiting in construct stays the one that was invited.
  if (!rows_.contains(row)) rows_[row] = InviteFriendCell::create(row);
  return rows_[row];
}

void InviteFriendUICtrol::rowTouched(TableView* table, TableCell* cell) {
  // The cast holds because row() hands out nothing but InviteFriendCell.
  static_cast<InviteFriendCell*>(cell)->doTarget();
}

void InviteFriendUICtrol::closeMenu(Node* sender) {
  DVUIController::closeMenu(sender);
  // The message centre is asked for first, since showFriendNode needs it on the HUD. If it isn't
  // found there, this step is left out.
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->msgCenterMenu();
  if (auto* centre = onHud<MessageUICtrol>(hud::kMessageCentre)) centre->showFriendNode();
}
