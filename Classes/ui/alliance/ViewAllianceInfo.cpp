/*
 * Shows one alliance and its members. Entering the screen asks the server for the alliance;
 * reloadAllianceMember takes the reply, fills the rows and builds the summary with its join button
 * anew. The rows, the popup and join all read the alliance kept from the last reply.
 */
#include "Classes/ui/alliance/ViewAllianceInfo.h"

#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"

namespace {

constexpr int kSummaryTag = 30;
constexpr ButtonLook kGreyButton{"tab_button_disable.png", "", "", 20, kPaleBlue};

}  // namespace

ViewAllianceInfo* ViewAllianceInfo::shared() { return OpenWindow<ViewAllianceInfo>::shared(); }

bool ViewAllianceInfo::init(int allianceId) {
  if (!initUICtrl()) return false;
  OpenWindow<ViewAllianceInfo>::set(this);
  allianceId_ = allianceId;
  addTitle(tr("action_alliance"));
  list_ = addList(this, {30, 30, kRankRow.width, 375}, kAllianceRow, 0,
                  call(this, &ViewAllianceInfo::fillRow), 4);
  list_->setOnTouch(call(this, &ViewAllianceInfo::touchRow));
  list_->setScrollEnabled(!DvGM::shared()->getCurNewTask());
  popup_ = PlayerPopup::addTo(this);
  return true;
}

void ViewAllianceInfo::onEnter() {
  DVUIController::onEnter();
  NetAPI::shareInstance()->getAllianceInfo(allianceId_);
}

void ViewAllianceInfo::reloadAllianceMember(const Json::Value& reply) {
  // A reply about another alliance, such as one asked for by an earlier window, is dropped.
  if (json::intAt(reply, "d", "info", "id") != allianceId_) return;
  alliance_ = json::at(reply, "d", "info");
  // members_ points into alliance_, so it has to be rebuilt right after each new alliance_ and
  // before the list asks for rows.
  members_ = json::numbered(json::get(alliance_, "mds"));
  list_->setCount(static_cast<int>(members_.size()));
  auto* summary = AllianceSummary::create();
  summary->setPosition(30, 420);
  summary->show(alliance_);
  addJoinButton(summary);
  replaceChild(this, kSummaryTag, summary, 4);
}

void ViewAllianceInfo::addJoinButton(Node* summary) {
  const AllianceInfoMode* alliance = AllianceInfoMode::create(alliance_);
  const bool isMember = ownAllianceId() != 0;
  const bool holdsPost =
      isMember && json::intAt(ask(ownAccount(), &NetAccount::getAllianceInfo), "po") != kPlainMember;
  // A full or closed alliance has no button, nor does an officer or chairman with a bastion see
  // one. A plain member still gets a grey one, and pressing it brings the toast with the reason.
  if (!alliance->takesMembers() || (hasBastion() && holdsPost)) return;
  addButton(summary, mayJoin(alliance_) ? kGreenButton : kGreyButton, tr("join"), {795, 42},
            call(this, &ViewAllianceInfo::join));
}

void ViewAllianceInfo::fillRow(TableCell* row, int index) {
  const auto& [place, member] = members_[static_cast<size_t>(index)];
  auto* cell = AllianceRankCell::createFor(std::to_string(place), *member, false);
  cell->setLevelIconSprite("");
  cell->hideContribution();
  row->add(cell);
}

void ViewAllianceInfo::touchRow(TableCell* row, int index) {
  const Json::Value& member = *members_[static_cast<size_t>(index)].second;
  const int id = json::intAt(member, "id");
  if (isOwnId(id)) return popup_->hide();
  const auto showVip = [this](Node* sender) {
    closeMenu(sender);
    openOnHud(VipUICtrl::create(), hud::kOverPanel);
  };
  // The id is captured by value, since a later reply can replace the members while the popup is
  // open.
  popup_->show(row, kMemberPopupX, json::textAt(member, "name"), json::intAt(member, "viplv"),
               {{"visitmember", [id](Node*) { visitBase(id); }}, {"vipPrivilege", showVip}});
}

void ViewAllianceInfo::join(Node* sender) {
  // refusedToJoin shows its toast first; the window closes only after a request was sent or the
  // application opened.
  if (!refusedToJoin(alliance_) && askToJoin(alliance_, this)) closeMenu(sender);
}
