/*
 * Runs the chat panel at the left edge: a handle slides it in and out, and three tabs share one
 * table and one heading. The selected tab decides which list the table reads, so showTab selects
 * first and then sets visibility, heading and rows. init builds the nodes, shows the world tab and
 * only then connects; a scheduled call fetches from the pool after that. A touched row leaves its
 * player id behind for the popup's actions. The destructor ends the connection unless a newer
 * panel has taken it over.
 */
#include "Classes/ui/social/ChatView.h"

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/chat/SocketHandler.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/HelpUIController.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/PlayerPopup.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/AllianceInfoMessageCell.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kPriority = -195;
constexpr float kSlideSeconds = 0.3f, kHandleY = -92;  // between the HUD's bars and its buttons
constexpr ButtonLook kTab{.normal = "UI/ChatViewRes/chatUnSelectedBtn.png",
                          .disabled = "UI/ChatViewRes/chatSelectedBtn.png",
                          .textSize = 20};
constexpr struct {
  const char* key;
  float x;
} kTabs[] = {{"worldChat", 75}, {"AllianceChat", 215}, {"AllianceInfo", 355}};
constexpr FieldLook kInput{.size = {338, 50},
                           .mostCharacters = 128,
                           .textSize = 18,
                           .picture = "UI/ChatViewRes/alliance_text_input.png",
                           .returnKey = EditBox::ReturnKey::Send,
                           .priority = kPriority - 1,
                           .z = 8};

// A panel may outlive its scene by a moment: only the latest panel ends the connection.
const ChatView* connected = nullptr;

}  // namespace

// --- Coming and going

ChatView::ChatView() = default;

ChatView* ChatView::creatChatView() {
  ChatView* chat = make<ChatView>();
  if (chat) OpenWindow<ChatView>::set(chat);
  return chat;
}

ChatView* ChatView::sharedChat() { return OpenWindow<ChatView>::shared(); }

void ChatView::cancelAllSelectors() {
  if (ChatView* chat = sharedChat()) chat->unscheduleAll();
}

bool ChatView::init() {
  if (!Layer::init() || !ownBaseIsShown() || !ownAccount()) return false;
  setTouchPriority(kPriority, true);
  setTouchEnabled(true);
  top_ = addIcon(this, "UI/ChatViewRes/chatPanel_top.png", {-kChatWidth, height()}, {.anchor = {0, 1}});
  popup_ = PlayerPopup::addTo(this);
  addHandle();
  addControls();
  // showTab touches the popup, the buttons, the field and the table, so all of them have to exist
  // by now.
  showTab(kWorld);

  account_ = ownAccount();
  // Set only once init can no longer refuse: a panel that was refused never equals connected, so
  // its destructor returns before it uses the account, which it never got.
  connected = this;
  SocketHandler::shared()->connectChatServer(ServerSettings::shared().chatHost,
                                             ServerSettings::shared().chatPort);
  SocketHandler::giveTheServerTime();
  schedule(call(this, &ChatView::loadDataFromChatPool), 1);
  return true;
}

ChatView::~ChatView() {
  if (connected != this) return;
  connected = nullptr;
  // The farewell goes out before the socket closes, in the name of the account noted by init,
  // which need not be the current one any more.
  NetAPI::shareInstance()->sendChatLogin(ChatOperations::kWorldChannel, "quit", account_->getGameId(),
                                         account_->getName());
  SocketHandler::shared()->disConnect();
  SocketHandler::shared()->cleanData();
}

// --- The layout

void ChatView::addHandle() {
  Menu* menu = addMenu(top_, 0, 6);
  // Both buttons lie on one spot, and slide shows one of them at a time. The prompt hangs on the
  // opening button and vanishes with it.
  const Point place{kChatWidth - 3, kHandleY};
  openButton_ = addButton(menu, {"UI/ChatViewRes/chatRightBtn.png"}, "", place,
                          call(this, &ChatView::pushView), {.anchor = {0, 0.5f}});
  closeButton_ = addButton(menu, {"UI/ChatViewRes/chatLeftBtn.png"}, "", place,
                           call(this, &ChatView::popView), {.anchor = {0, 0.5f}});
  closeButton_->setVisible(false);
  prompt_ = addIcon(openButton_, "attention_icon.png", {36, openButton_->height() - 12});
}

void ChatView::addControls() {
  // The height left under the top picture. The bottom picture is stretched to it and the table
  // fills it; the 1.0f below guards the division if the picture has no height.
  const float below = height() - top_->height();
  Sprite* bottom = addIcon(top_, "UI/ChatViewRes/chatPanel_bottom.png", {0, 0}, {.anchor = {0, 1}, .z = 2});
  bottom->setScaleY(below / std::max(bottom->height(), 1.0f));

  Menu* menu = addMenu(top_, 0, 8);
  // A tab's place in kTabs is the number that showTab gets, so the order there has to match
  // kWorld, kAlliance and kEvents.
  for (const auto& tab : kTabs)
    tabs_.add(addButton(menu, kTab, tr(tab.key), {tab.x, 154},
                        [this](Node* sender) { showTab(tabs_.indexOf(sender)); }));
  sendButton_ =
      addButton(menu, {"UI/ChatViewRes/inputBtn.png"}, "", {392, 33}, call(this, &ChatView::sendMsg));
  refreshButton_ = addButton(menu, {"UI/alliance/alliance_refreshBtn.png"}, "", {392, 35},
                             call(this, &ChatView::refreshBut));
  // Lies on the same spot as the alliance button, just as refresh lies over send; showTab never
  // shows both of a pair.
  helpButton_ = addButton(menu, kInfoButton, "", {392, 96}, call(this, &ChatView::showHelpInfo));
  allianceButton_ = addButton(menu, kInfoButton, "", {392, 96}, call(this, &ChatView::enterAlliance));
  input_ = addTextField(top_, {20 + kInput.size.width / 2, 33}, kInput);
  input_->setDelegate(this, this);

  heading_ = addGroup(top_, 8);
  noAlliance_ = addGroup(top_, 8);
  addIcon(noAlliance_, "UI/ChatViewRes/bastion_chat.png", {200, -300});
  addText(noAlliance_, tr("AllianceNullNotice"), {215, -90}, {.size = 20, .box = {370, 0}});

  table_ = TableView::create(Size{kChatWidth, below}, this, this, this);
  table_->setPosition(0, -below);
  top_->add(table_, 10);
}

void ChatView::showHeading() {
  heading_->removeAll();
  const NetAccount* account = ownAccount();
  if (!account) return;
  std::string name;
  if (tabs_.selected() == kWorld) {
    addPlayerLevel(heading_, account->getLevelIconType(), account->getLevel(), {50, 93})->setScale(0.8f);
    name = account->getName();
  } else if (ownAllianceId() != 0) {
    addIcon(heading_, allianceIconFrame(json::intAt(account->getAllianceInfo(), "pic")), {50, 93},
            {.scale = 0.5f});
    name = json::textAt(account->getAllianceInfo(), "name");
  }
  addForeignText(heading_, name, {86, 93},
                 {.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 265});
}

void ChatView::refreshLevel() { showHeading(); }

void ChatView::showTab(int tab) {
  // Comes first: showHeading and the table's callbacks ask tabs_ which tab is selected.
  tabs_.select(tab);
  popup_->hide();
  const bool allied = ownAllianceId() != 0;
  input_->setVisible(tab != kEvents);
  sendButton_->setVisible(tab != kEvents);
  refreshButton_->setVisible(tab == kEvents);
  helpButton_->setVisible(tab == kWorld);
  allianceButton_->setVisible(tab != kWorld && allied);
  // In the alliance tab the notice stands in for the table. In the events tab it shows only with
  // neither a bastion nor an event, and the table stays visible there; in the world tab it never
  // shows.
  noAlliance_->setVisible(tab == kAlliance ? !allied : tab == kEvents && !hasBastion() && events_.empty());
  table_->setVisible(tab != kAlliance || allied);
  showHeading();
  table_->reload();
}

// --- Opening and closing

void ChatView::pushView() {
  showTab(tabs_.selected());  // name, level and alliance may have changed
  slide(true);
  setPromptVisible(false);
}

void ChatView::popView() {
  input_->end();
  popup_->hide();
  slide(false);
}

void ChatView::slide(bool open) {
  // A call for the state already reached does nothing. Otherwise a slide still under way is
  // stopped first, so that two moves do not pull at the panel.
  if (std::exchange(open_, open) == open) return;
  top_->stopActions();
  top_->run(act::moveTo(kSlideSeconds, {open ? 0 : -kChatWidth, height()}));
  openButton_->setVisible(!open);
  closeButton_->setVisible(open);
}

void ChatView::setPromptVisible(bool shown) { prompt_->setVisible(shown && !open_); }

bool ChatView::touchBegan(Touch* touch) {
  if (!open_ || toLocal(touch).x > kChatWidth) return false;
  noteScreenAction();
  return true;
}

void ChatView::showHelpInfo() { replaceOnHud(HelpUIController::create(), hud::kHelpCentre); }
void ChatView::enterAlliance() { openOnHud(AllianceUICtrl::create(), hud::kPanel); }

void ChatView::buildAlliance() {
  popView();
  if (DVBuildingSystem* buildings = currentBuildingSystem(true))
    buildings->createNewBuilding("bastion", "b1", -100, -100);
}

// --- The table: the newest at the top

ChatMessage* ChatView::lineAt(int row) const {
  const Lines& lines = tabs_.selected() == kWorld ? worldLines_ : allianceLines_;
  // Lines are stored oldest first: of 3 lines, row 0 reads index 2 and row 2 reads index 0. Past
  // the end it gives null, which rowSize does not test, so rows must stay below rowCount.
  return row < std::ssize(lines) ? lines[lines.size() - 1 - static_cast<size_t>(row)].get() : nullptr;
}

int ChatView::rowCount(TableView* table) {
  const int tab = tabs_.selected();
  return static_cast<int>(tab == kEvents ? events_.size()
                                         : (tab == kWorld ? worldLines_ : allianceLines_).size());
}

Size ChatView::rowSize(TableView* table, int row) {
  return {kChatWidth, tabs_.selected() == kEvents ? AllianceInfoMessageCell::kHeight
                                                  : static_cast<float>(lineAt(row)->getCellHeight())};
}

TableCell* ChatView::row(TableView* table, int row) {
  // Events are cells already made and kept in events_, so what they show survives a reload; a chat
  // line gets a new cell each time.
  if (tabs_.selected() == kEvents) return events_[static_cast<size_t>(row)];
  return ChatViewCell::create(lineAt(row));
}

// Whoever reads further down is not thrown back to the top.
void ChatView::reloadInPlace() {
  const Point before = table_->offset();
  const bool atTop = before.y <= table_->minOffset().y + 1;
  table_->reload();
  // Offsets count from the oldest line, so new lines on top leave -300 showing the same ones while
  // the minimum falls from -500 to -610. If the list shrank to a minimum of -200, the result is
  // -200.
  if (!atTop) table_->setOffset({0, std::max(std::min(before.y, 0.0f), table_->minOffset().y)});
}

void ChatView::rowTouched(TableView* table, TableCell* cell) {
  constexpr float kPopupX = 120;
  // A chat line touched in the alliance tab falls through both branches and does nothing.
  if (const auto* line = dynamic_cast<ChatViewCell*>(cell); line && tabs_.selected() == kWorld) {
    // Kept for the popup's actions, which run later than this touch.
    selectedLine_ = line->message();
    selectedId_ = selectedLine_->getUid();
    if (isOwnId(selectedId_)) return;
    popup_->show(cell, kPopupX, selectedLine_->getName(), selectedLine_->getVipLevel(),
                 {{"Shield", call(this, &ChatView::doShield)},
                  {"reportPeopleTip", call(this, &ChatView::reportPeopleWihtMessage)}});
  } else if (const auto* event = dynamic_cast<AllianceInfoMessageCell*>(cell)) {
    selectedId_ = event->getId();
    if (event->gettype() != AllianceInfoMessageCell::kApplication || isOwnId(selectedId_)) return;
    popup_->show(cell, kPopupX, event->getName(), event->getVipLevel(),
                 {{"visitmember", call(this, &ChatView::dovisit)}});
  }
}

// Visits whoever the last touched row named, so it depends on rowTouched having set the id.
void ChatView::dovisit() { visitBase(selectedId_); }
