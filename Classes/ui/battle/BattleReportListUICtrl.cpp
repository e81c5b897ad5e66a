/*
 * Runs the panel of battle logs: it switches between the logs, opens a popup of actions at a
 * tapped card and leads on to a replay, a revenge or a visit. showLog reads a log into battles_,
 * and from then on the cards, the popup and their buttons find a battle by its index there.
 * Replay, revenge and visit go through leave, which closes the panel before the other base is
 * opened.
 */
#include "Classes/ui/battle/BattleReportListUICtrl.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/ViewAllianceInfo.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "engine/system/Settings.h"

namespace {

// Half an hour has to pass between two shares.
constexpr int kSecondsBetweenShares = 1800;
constexpr ButtonLook kDetailButton{"blue_button.png", "blue_button_selected.png", "", 20};

// Keeps touches from the cards that it covers.
class DetailPopup : public Layer {
 public:
  bool init() override {
    if (!Layer::init()) return false;
    setContentSize({299, 344});
    setTouchPriority(priority::kScrollView, true);
    setTouchEnabled(true);
    addFrame(this, Style::Field, {255, 344}, {32, 0}, {.anchor = {0, 0}, .z = 0});
    addIcon(this, "arow_left.png", {0, 250}, {.anchor = {0, 0.5f}});
    return true;
  }
  // A touch beside the popup is not claimed, so it can still reach what lies there.
  bool touchBegan(Touch* touch) override { return contains(touch->location); }
};

}  // namespace

bool BattleReportListUICtrl::init() {
  if (!initUICtrl()) return false;
  // Opening the panel counts as having seen the new reports, so the badge and the flag behind it
  // go together.
  showOnHud(hud::kNewLogBadge, false);
  DvGM::shared()->setHaveNewBattleReport(false);

  Menu* menu = addMenu(this, priority::kPanelMenu, 6);
  // Added in the order of LogKind, because showLog uses the kind as the index of the tab.
  tabs_.add(addButton(menu, kGreenButton, tr("defendLog"), {380, 608},
                      call(this, &BattleReportListUICtrl::calledDefendLogItem)));
  tabs_.add(addButton(menu, kGreenButton, tr("attackLog"), {580, 608},
                      call(this, &BattleReportListUICtrl::calledattackLogItem)));
  Node* note = addGroup(this);
  addBackdrop(note, {30, 35, 900, kCard.height});
  addLabel(note, tr("noBattleReport"), {480, 320}, {.size = 30, .color = kPaleBlue, .fit = 800});
  emptyNote_ = note;
  reportTable_ =
      addList(this, {30, 35, 900, kCard.height}, kCard, 0, call(this, &BattleReportListUICtrl::fillCard), 2);
  reportTable_->setDirection(ScrollView::Direction::Horizontal);
  reportTable_->setOnTouch(call(this, &BattleReportListUICtrl::showDetails));
  // Comes last, since it needs the tabs, the note and the table to exist.
  showLog(LogKind::Defences);
  return true;
}

void BattleReportListUICtrl::showLog(LogKind kind) {
  // The popup's buttons carry indexes into the old battles_ and would point to other battles once
  // it is replaced.
  hideDetails();
  kind_ = kind;
  battles_ = readBattleLog(kind);
  tabs_.select(static_cast<int>(kind));
  emptyNote_->setVisible(battles_.empty());
  // Set after battles_ is replaced, because fillCard looks up each card's battle there.
  reportTable_->setCount(std::ssize(battles_));
}

// --- The details of a card

void BattleReportListUICtrl::showDetails(TableCell* card, int index) {
  using Panel = BattleReportListUICtrl;
  hideDetails();
  const LoggedBattle& battle = battles_.at(index);
  Node* popup = make<DetailPopup>();
  // The card's place within the scrolled table, turned into one on the panel: with the table at
  // 30, an offset of -300 and a card at 600, x is 400. The clamp below keeps the whole popup
  // inside the design area at either end.
  const float x = reportTable_->position().x + reportTable_->offset().x + card->position().x + 70;
  popup->setPosition(std::clamp(x, 0.0f, kDesignArea.width - popup->width()), 285);
  add(popup, 200);
  detailPopup_ = popup;
  addVipBadge(addText(popup, battle.opponent.name, {145, 324}, {.size = 20, .fit = 170}),
              battle.opponent.vipLevel);

  const bool inAlliance = ownAllianceId() != 0;
  // Sharing takes both an alliance to share with and a battle that can be replayed; a visit to the
  // opponent's alliance needs him to have one.
  const struct {
    const char* key;
    void (Panel::*action)(Node*);
    bool offered;
  } buttons[] = {{"visitmember", &Panel::visitMenu, true},
                 {"vipPrivilege", &Panel::doCalledVipItem, true},
                 {"battle.visitalliance", &Panel::doVisitAlliance, battle.opponent.allianceId != 0},
                 {"battle.shareReport", &Panel::doshareReport, inAlliance && battle.offersReplay}};
  Menu* menu = addMenu(popup);
  float y = 269;
  // Each button moves the next one down by its own height less 10, so one 60 high gives a step of
  // 50. An action that is not offered leaves no gap.
  for (const auto& [key, action, offered] : buttons)
    if (offered)
      y -= addButton(menu, kDetailButton, tr(key), {160, y}, call(this, action), {.tag = index})->height() -
           10;
}

void BattleReportListUICtrl::hideDetails() {
  // Called for every move of a touch and each change of log, so it has to do nothing when no popup
  // is open.
  if (detailPopup_) detailPopup_->removeFromParent();
  detailPopup_ = nullptr;
}

void BattleReportListUICtrl::doCalledVipItem(Node* sender) {
  closeMenu(sender);
  openOnHud(VipUICtrl::create(), hud::kOverPanel);
}

void BattleReportListUICtrl::doVisitAlliance(Node* sender) {
  openOnHud(ViewAllianceInfo::create(battleOf(sender).opponent.allianceId), hud::kPanel.at(20));
  closeMenu(sender);
}

void BattleReportListUICtrl::doshareReport(Node* sender) {
  DvGM* game = DvGM::shared();
  // Summed in 64 bits so that the addition cannot overflow. After a share 600 seconds ago, 1200
  // are left.
  const int64_t left = int64_t{game->getlastShareTime()} + kSecondsBetweenShares - serverTime();
  if (left > 0) {
    // Whole minutes, but at least 1: 1200 seconds give 20, and 45 would otherwise read 0.
    toast("trylater", std::max(1, static_cast<int>(left / 60)));
    return hideDetails();
  }
  const LoggedBattle& battle = battleOf(sender);
  NetAPI::shareInstance()->shareVio(battle.id, battle.opponent.id, kind_ == LogKind::Defences);
  // A time of 0 lies so far back that sharing is open again at once. The callback captures nothing
  // of the panel, so it may run after the panel has closed.
  NetAPI::shareInstance()->noteUndo([] { DvGM::shared()->setlastShareTime(0); });
  game->setlastShareTime(serverTime());
  closeMenu(sender);
  cheer("shareReportFinish");
}

// --- To other bases

void BattleReportListUICtrl::leave() {
  // From here on, further taps on replay, revenge or visit are turned away by their check of this
  // flag.
  setIsTouchMenu(true);
  setVisible(false);
  closeMenu(nullptr);
}

void BattleReportListUICtrl::doReplay(Node* sender) {
  const LoggedBattle& battle = battleOf(sender);
  if (getIsTouchMenu() || battle.id == 0) return;
  leave();
  // The first replay ends the hint on the newest card. It is flushed right away, so it stays off
  // even if the game stops during the replay.
  Settings::shared().setBool(setting::kReplayHint, false);
  Settings::shared().flush();
  DvGM* game = DvGM::shared();
  CommandUI::setIsReplay(true);
  game->setIsReplay(true);
  // The base that was attacked: the opponent's in the log of attacks, the player's own in that of
  // defences.
  const int base = kind_ == LogKind::Attacks ? battle.opponent.id : ask(ownAccount(), &NetAccount::getGameId);
  game->getReplayDataWithFidAndBattleId(base, battle.id);
  game->setCurPlace(kPlaceOtherBase);
}

void BattleReportListUICtrl::Revenge(Node* sender) {
  const LoggedBattle& battle = battleOf(sender);
  if (getIsTouchMenu() || !mayAttack({Need::Troops, Need::Order})) return;
  // Under a shield the warning opens with the same opponent and battle, and this panel is not
  // left.
  if (isShielded())
    return openOnHud(SmallDialog::createUICtrlRevengeWarning(battle.opponent.id, false, battle.id),
                     hud::kWarning);
  // Checked before leave, so that a refusal keeps the panel open.
  if (!prepareRevenge(battle.opponent.id, battle.id)) return;
  leave();
  DvGM::shared()->gotoGhostHouseByFid(battle.opponent.id, false, 0, 0, 0);
}

void BattleReportListUICtrl::visitMenu(Node* sender) {
  if (getIsTouchMenu()) return;
  leave();
  visitBase(battleOf(sender).opponent.id);
}
