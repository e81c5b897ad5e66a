// What the alliance window offers for an alliance, and for one of its members.
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/common/SureDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"

namespace {

constexpr int kExtrasTag = 117;  // what a page adds to the summary
constexpr ButtonLook kPlain{"blue_button.png", "blue_button_selected.png", "", 28};
constexpr ButtonLook kGrey{"button_disable.png", "", "", 28};
constexpr float kButtonScale = 0.75f;

// What one may do to a member below oneself.
constexpr struct {
  // The label and the question are text keys, and the question takes the member's name. needed is
  // the lowest post that may use the measure, notFor the member's post that rules it out. An
  // officer gets "toofficer" and "kickout" for a plain member; a chairman gets all but "toofficer"
  // for an officer.
  const char *label, *question;
  void (NetOperations::*send)(int member);
  AlliancePost needed, notFor;
} kMeasures[] = {
    {.label = "toleader",
     .question = "sureToLeader",
     .send = &NetOperations::appointmentAsPresident,
     .needed = kChairman,
     .notFor = kChairman},
    {.label = "toofficer",
     .question = "sureToOfficer",
     .send = &NetOperations::appointmentAsOfficial,
     .needed = kOfficer,
     .notFor = kOfficer},
    {.label = "appointToMember",
     .question = "appointToMembet",
     .send = &NetOperations::appointToMember,
     .needed = kChairman,
     .notFor = kPlainMember},
    {.label = "kickout",
     .question = "sureKickOut",
     .send = &NetOperations::kickAllianceMember,
     .needed = kOfficer,
     .notFor = kChairman},
};

// Below 0 when the player may join.
int secondsUntilJoining() {
  // A stored 0 means no wait. With 1000 stored, a configured time of 300 and a server time of
  // 1100, 200 seconds are left; at 1300 the result is 0, which join() still counts as waiting, and
  // at 1301 it is -1.
  const int left = DvGM::shared()->getEditAllianceTime();
  return left == 0 ? -1 : addClamped(left, int64_t{DvConfig::shared()->getEdaTime()} - serverTime());
}

}  // namespace

// --- The summary

void AllianceUICtrl::fillSummary() {
  // A copy, so that blanking the description leaves own_ and details_ as they came.
  Json::Value alliance = shownAlliance();
  if (page_ == kRivals || page_ == kRival) json::into(alliance, "desc") = "";
  summary_->show(alliance);
  Node* extras = Node::create();
  // The extras of all pages share one tag: the new node takes the place of the former one, and on
  // kRival it stays empty, which clears the buttons.
  replaceChild(summary_, kExtrasTag, extras, 2);
  if (page_ == kRivals)
    addRivalsHead(extras);
  else if (page_ != kRival)
    addSummaryButtons(extras);
}

void AllianceUICtrl::addSummaryButtons(Node* parent) {
  Menu* menu = addMenu(parent);
  const auto offer = [&](const ButtonLook& look, const char* key, float y,
                         void (AllianceUICtrl::*action)(Node*)) {
    addButton(menu, look, tr(key), {795, y}, call(this, action))->setScale(kButtonScale);
  };
  const AllianceInfoMode* alliance = AllianceInfoMode::create(shownAlliance());
  if (showsOwnAlliance()) {
    // A chairman has two buttons, so leaving moves up to 108 and editing takes 42.
    offer(kPlain, "leavealliance", post_ == kChairman ? 108 : 42, &AllianceUICtrl::leave);
    if (post_ == kChairman) offer(kPlain, "editalliance", 42, &AllianceUICtrl::edit);
  } else if (post_ == kNoPost ? alliance->takesMembers() : post_ != kChairman) {
    // The grey button still calls join(), whose checks then refuse the player with a reason.
    offer(post_ == kNoPost && alliance->acceptsOwnPoints() ? kPlain : kGrey, "join", 42,
          &AllianceUICtrl::join);
  }
}

void AllianceUICtrl::addRivalsHead(Node* parent) {
  const Json::Value& event = json::get(DvConfig::shared()->getActiveConfig(), "a3");
  const std::string dates = tr("allianceRevengeActivetime") + monthDay(json::intAt(event, "st")) + " - " +
                            monthDay(json::intAt(event, "et"));
  Node* notice = addPlate(parent, "UI/alliance/bg_notice.png", {459, 11, 426, 128});
  addLabel(notice, tr("allianceRevengeActivename"), {213, 110},
           {.size = 20, .color = kPaleYellow, .fit = 400});
  addText(notice, tr("allianceRevengeActivedes"), {213, 66}, {.size = 18, .box = {400, 0}});
  addLabel(notice, dates, {213, 22}, {.size = 18, .color = kPaleBlue, .fit = 400});
  addColumnHeads(parent, {0, -5},
                 {{"fightNum", 42, 85},
                  {"Alliance_name", 280, 450},
                  {"myfight", 510, 570},
                  {"enemyfight", 630, 700},
                  {"battle.revenge", 810}});
  // The note about having no rivals waits for an answer that is empty; null means that none has
  // come yet. It fills the place of the list, which show() leaves out when there are no rows.
  if (rivals_.isNull() || !rivals_.empty()) return;
  addBackdrop(parent, {0, -376, 900, 330});
  addLabel(parent, tr("norenvegelistTips1"), {450, -140}, {.fit = 860});
  addLabel(parent, tr("norenvegelistTips2"), {450, -175}, {.size = 20, .color = kPaleBlue, .fit = 860});
}

// Reads details_ directly, as the button is offered on kListed and kFound, where shownAlliance()
// is details_. The window closes when the remaining wait is shown or askToJoin() gives true, and
// stays open otherwise.
void AllianceUICtrl::join(Node* sender) {
  if (refused({{ownAllianceId() != 0 && post_ != kNoPost, "havealliace"},
               {!AllianceInfoMode::create(details_)->acceptsOwnPoints(), "lackofwarpoint"}}))
    return;
  if (const int wait = secondsUntilJoining(); wait >= 0)
    openOnHud(SmallDialog::creatRevengeTips(tr("leaveAllianceTime", joinWaitText(wait)).c_str()), {INT_MAX});
  else if (!askToJoin(details_, this))
    return;
  closeMenu(sender);
}

void AllianceUICtrl::edit(Node* sender) {
  // Noted before show() overwrites page_: the lit tab and the way back both depend on it.
  beforeEdit_ = page_;
  show(kEdit);
}

void AllianceUICtrl::leave(Node* sender) {
  askAndClose(tr("leaveAllianceTip"), [](Node*) { NetAPI::shareInstance()->leaveAlliance(); });
}

// --- A member

void AllianceUICtrl::offerActions(const Node* row, const Json::Value& member) {
  const int id = json::intAt(member, "id"), post = json::intAt(member, "po");
  const std::string name = json::textAt(member, "name");
  if (isOwnId(id)) return popup_->hide();

  // The offers run after this method has returned, so they hold the id by value, not a reference
  // to the member's entry.
  const auto visit = [this, id](Node*) {
    setVisible(false);
    visitBase(id);
  };
  const auto showVip = [this](Node* sender) {
    closeMenu(sender);
    openOnHud(VipUICtrl::create(), hud::kOverPanel);
  };
  std::vector<PlayerPopup::Offer> offers{{"visitmember", visit}, {"vipPrivilege", showVip}};
  for (const auto& measure : kMeasures) {
    // Measures are for the own alliance, and for members of a lower post than the player's: two
    // officers cannot act on each other.
    if (!showsOwnAlliance() || post >= post_ || post_ < measure.needed || post == measure.notFor) continue;
    const auto send = [id, request = measure.send](Node*) { (NetAPI::shareInstance()->*request)(id); };
    offers.push_back({measure.label, [this, send, question = tr(measure.question, name)](Node*) {
                        askAndClose(question, send);
                      }});
  }
  popup_->show(row, kMemberPopupX, name, json::intAt(member, "viplv"), offers);
}

// The dialog sits on the HUD, not in this window, which is closed without waiting for the player's
// choice. So send must not depend on the window; the callbacks passed here hold a member's id and
// a request at most.
void AllianceUICtrl::askAndClose(const std::string& question, Callback<Node*> send) {
  SureDialog* dialog = SureDialog::create(question);
  dialog->setMenuSelector(std::move(send));
  openOnHud(dialog, hud::kOverPanel);
  closeMenu(this);
}
