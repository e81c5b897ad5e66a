/*
 * Fills one row of the alliance's events and answers the taps on it. init takes the common head
 * and sentence from the entry, and the entry's type decides which block of controls follows, if
 * any. The blocks for applications and troop requests first make their nodes and then let
 * showDecision or showHousing set what they show, so a later change needs only that function
 * again. A decision is also written back into the reply kept by DvGM, at the row's index.
 */
#include "Classes/ui/social/AllianceInfoMessageCell.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/ChatMessage.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/scene/Director.h"

namespace {

enum Answer { kPending, kAccepted, kRefused, kFull };
constexpr ButtonLook kYes{.normal = "UI/alliance/alliance_ok.png", .textSize = 22};
constexpr ButtonLook kNo{
    .normal = "UI/alliance/alliance_cancle.png", .textSize = 22, .textColor = kPaleYellow};

// The events that say one sentence; where it has a placeholder, that is the other party's name.
constexpr struct Event {
  int type;
  const char* key;
  Color color = kPaleBlue;
} kEvents[] = {
    {1, "AllianceMessage_setUp", kSoftRed}, {2, "AllianceMessage_Join"},
    {4, "AllianceMessage_ChangeMes"},       {7, "AllianceMessage_shotUp", kSoftRed},
    {8, "AllianceMessage_promoteCDR"},      {9, "AllianceMessage_promoteClass"},
    {10, "AllianceMessage_quit"},
};

// Null for types outside the table: the three that have controls of their own, for which text
// picks the sentence, and unknown ones, whose text stays empty.
const Event* eventOf(int type) {
  const Event* found = std::ranges::find(kEvents, type, &Event::type);
  return found == std::end(kEvents) ? nullptr : found;
}

int answerIn(const Json::Value& entry) {
  const Json::Value& answer = json::get(entry, "accept");
  // The field may be a bool or a number: true counts as 1, kAccepted, and false as 0, kPending.
  // decide relies on both forms, storing true for yes and 2 for no.
  return answer.isBool() ? answer.asBool() : json::toInt(answer);
}

// Whether the server listens to the player's answer to an application.
bool mayLetIn() { return json::intAt(ask(ownAccount(), &NetAccount::getAllianceInfo), "po") >= kOfficer; }

}  // namespace

bool AllianceInfoMessageCell::init(const Json::Value& entry, int index) {
  entry_ = entry;
  index_ = index;
  type_ = json::intAt(entry, "c");
  Id_ = json::intAt(entry, "id");
  Name_ = json::textAt(entry, "name");
  VipLevel_ = json::intAt(entry, "viplv");

  setContentSize({kChatWidth, kHeight});
  addChatSender(this, 166, Id_, Name_, json::intAt(entry, "lv"), VipLevel_);
  addChatPost(this, 166, json::intAt(entry, "po"));
  addChatAge(this, 14, json::intAt(entry, "t"));
  const Event* event = eventOf(type_);
  // The text hangs from y 148. A shared battle gets 30 units, down to 118, because the other
  // party's name follows at 102; the others get 44, down to 104.
  addForeignText(this, text(), {60, 148},
                 {.size = 18,
                  .color = event ? event->color : kPaleBlue,
                  .anchor = {0, 1},
                  .box = {type_ == kSharedBattle ? 340.0f : 280.0f, type_ == kSharedBattle ? 30.0f : 44.0f},
                  .align = Align::Left});
  if (type_ == kApplication) addApplication();
  if (type_ == kSharedBattle) addSharedBattle();
  if (type_ == kTroopRequest) addTroopRequest();
  return true;
}

std::string AllianceInfoMessageCell::text() const {
  if (const Event* event = eventOf(type_)) return tr(event->key, json::textAt(entry_, "tname"));
  if (type_ == kSharedBattle) return tr(json::boolAt(entry_, "o") ? "shareDfReport" : "shareDmReport");
  const std::string words = json::textAt(entry_, "msg");
  // The applicant's own words show only while the question is open; afterwards, or if there were
  // none, the stock sentence stands in.
  if (type_ == kApplication)
    return words.empty() || answerIn(entry_) != kPending ? tr("AllianceMessage_applyForJoin") : words;
  return type_ == kTroopRequest ? words : "";
}

// --- An application

void AllianceInfoMessageCell::addApplication() {
  addButton(this, {"icon_list.png"}, "", {326, 166}, call(this, &AllianceInfoMessageCell::dovisit))
      ->setScale(0.65f);
  result_ = addForeignText(this, "", {225, 92}, {.size = 16, .fit = 340});
  buttons_ = addMenu(this);
  addButton(buttons_.get(), kNo, tr("AllianceMessage_refuse"), {160, 53},
            call(this, &AllianceInfoMessageCell::cancleBut));
  addButton(buttons_.get(), kYes, tr("AllianceMessage_agree"), {290, 53},
            call(this, &AllianceInfoMessageCell::contributeSoldier));
  // Comes last, as it sets both result_ and buttons_.
  showDecision();
}

void AllianceInfoMessageCell::showDecision() {
  const int answer = answerIn(entry_);
  const std::string by = json::textAt(entry_, "tname");
  // An open application has buttons only if it is someone else's and the player's post is kOfficer
  // or higher. Without them the result line stays empty too, since kPending matches none of the
  // cases below.
  buttons_->setVisible(answer == kPending && !isOwnId(Id_) && mayLetIn());
  result_->setText(buttons_->visible()   ? tr("AllianceMessage_accept")
                   : answer == kAccepted ? tr("AllianceMessage_acceptFor", by)
                   : answer == kRefused  ? tr("AllianceMessage_refuseFor", by)
                   : answer == kFull     ? tr("AllianceMessage_isFull")
                                         : "");
}

// Also changes the stored reply, so that the list shows the decision when it is made anew.
void AllianceInfoMessageCell::decide(const Json::Value& answer) {
  entry_["accept"] = answer;
  // The deciding player's name takes the place of tname, because the sentences for accepted and
  // refused name whoever decided.
  entry_["tname"] = ask(ownAccount(), &NetAccount::getName);
  showDecision();
  Json::Value stored = DvGM::shared()->getallianceInfoMessage();
  const Json::Value& there = json::at(stored, "d", "info", index_);
  // The reply may have been replaced since this row was made, so index_ alone proves nothing: type
  // and id must match before the entry is overwritten. On a mismatch nothing is stored or asked
  // for.
  if (json::intAt(there, "c") != type_ || json::intAt(there, "id") != Id_) return;  // a later, empty reply
  stored["d"]["info"][index_] = entry_;
  DvGM::shared()->setallianceInfoMessage(stored);
  // The alliance may be full by now, or the player be in another one.
  NetAPI::shareInstance()->getAllianceInfoMessage();
}

void AllianceInfoMessageCell::cancleBut() {
  NetAPI::shareInstance()->refuseJoinAlliance(Id_);
  decide(kRefused);
}

void AllianceInfoMessageCell::dovisit() { visitBase(Id_); }

// --- A shared battle

void AllianceInfoMessageCell::addSharedBattle() {
  addForeignText(this, json::textAt(entry_, "tname"), {60, 102},
                 {.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 340});
  addButton(this, kYes, tr("lookVedio"), {220, 53}, call(this, &AllianceInfoMessageCell::doReplay));
}

void AllianceInfoMessageCell::doReplay() {
  // The flag that picks the sentence in text also picks the base: with id 7 and tid 9, a true "o"
  // loads from 7, otherwise from 9.
  const int base = json::boolAt(entry_, "o") ? Id_ : json::intAt(entry_, "tid");
  DvGM* game = DvGM::shared();
  CommandUI::setIsReplay(true);
  game->getReplayDataWithFidAndBattleId(base, json::intAt(entry_, "battleId"));
  game->setCurPlace(kPlaceOtherBase);
}

// --- A call for troops

void AllianceInfoMessageCell::addTroopRequest() {
  housing_ = addLabel(this, "", {156, 96}, {.size = 15, .anchor = {1, 0.5f}, .fit = 96});
  addIcon(this, "UI/alliance/alliance_bar.png", {162, 96}, {.anchor = {0, 0.5f}, .z = 4});
  ProgressBar* bar = ProgressBar::create(makePicture("UI/progress_blue.png"));
  bar->setAnchor(0, 0.5f);
  bar->setScale(0.84375f, 0.7059f);
  bar->setPosition(164, 96);
  add(bar, 5);
  bar_ = bar;
  experience_ = addLabel(this, "", {218, 79}, {.size = 15, .color = kPaleBlue, .fit = 300});
  buttons_ = addMenu(this);
  addButton(buttons_.get(), kYes, tr("AllianceMessage_contribute"), {218, 46},
            call(this, &AllianceInfoMessageCell::contributeSoldier));
  showHousing(entry_);
}

void AllianceInfoMessageCell::showHousing(const Json::Value& request) {
  const int used = json::intAt(request, "used"), most = json::intAt(request, "max");
  // With 15 of 20 used, 5 are free. The negation is done in 64 bits, where even the lowest int has
  // a positive counterpart.
  freeHousing_ = addClamped(most, -int64_t{used});
  contributeNum_ = json::intAt(request, "hd");
  housing_->setText(amountText("%d/%d", used, most));
  bar_->setPercentage(percent(used, most, 100));
  experience_->setText(tr("AllianceMessage_getXp", json::intAt(request, "tXp")));
  experience_->setVisible(contributeNum_ >= 1);
  buttons_->setVisible(contributeNum_ < AllianceDonateSoldierNode::kMostDonations && freeHousing_ > 0 &&
                       !isOwnId(Id_));
}

void AllianceInfoMessageCell::refreshCellWithJson(const Json::Value& reply) {
  // A donation's reply nests the new numbers under "d". Other types have no bar or housing label
  // to fill, hence the test.
  if (type_ == kTroopRequest) showHousing(json::get(reply, "d"));
}

void AllianceInfoMessageCell::contributeSoldier() {
  // The yes buttons of two blocks end here, and the type tells which question was answered. The
  // donation panel gets the numbers that showHousing noted last.
  if (type_ == kApplication) {
    NetAPI::shareInstance()->acceptJoinAlliance(Id_);
    return decide(true);
  }
  AllianceDonateSoldierNode* panel = AllianceDonateSoldierNode::create(freeHousing_, contributeNum_);
  if (!panel) return;
  panel->setMId(Id_);
  panel->setAnchor(0, 0.5f);
  // The panel follows the row's height within limits: in a window 640 high, y is held between 145
  // and 521. The window must be at least 264 high, since clamp needs its lower limit not to exceed
  // the upper.
  panel->setPosition(280,
                     std::clamp(toWorld({0, 10}).y, 145.0f, Director::shared().windowSize().height - 119));
  replaceOnHud(panel, hud::kDonation);
}
