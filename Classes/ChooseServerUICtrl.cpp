/*
 * Shows the list of game servers and hands the chosen one to DvGM. While the window is set up, the
 * reply goes into servers_ and a first choice into selected_, and the table builds its rows from
 * these two. A touch on a row changes selected_, and the confirm button passes on that server's id
 * and addresses.
 */
#include "Classes/ChooseServerUICtrl.h"

#include "Classes/MainLoadingLayer.h"
#include "Classes/STL/Priorities.h"
#include "Classes/STL/Widgets.h"
#include "Classes/ServerCell.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/SynHttpClient.h"
#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"
#include "engine/system/HttpTransfer.h"

namespace {
// The loading scene lets touches pass to this window while it is open.
constexpr int kConfirmPriority = priority::kLoading, kTablePriority = priority::kLoading - 1;
}  // namespace

ChooseServerUICtrl* ChooseServerUICtrl::createCS(const std::string& uid, MainLoadingLayer* loadingLayer) {
  return make<ChooseServerUICtrl>(uid, loadingLayer);
}

ChooseServerUICtrl* ChooseServerUICtrl::shared() { return OpenWindow<ChooseServerUICtrl>::shared(); }

bool ChooseServerUICtrl::init(const std::string& uid, MainLoadingLayer* loadingLayer) {
  if (!Layer::init()) return false;
  OpenWindow<ChooseServerUICtrl>::set(this);
  loading_ = loadingLayer;
  setPosition(designOrigin());
  setTouchPriority(priority::kPanel, true);
  setTouchEnabled(true);

  NineSlice* background = addFrame(this, Style::Window, {623, 631}, {480, 320});
  // The middle leaves an edge of 20 on each side, as 20 + 32 + 20 = 72 and 20 + 38 + 20 = 78, so
  // the corners keep their shape in the larger frame.
  const Rect whole{0, 0, 72, 78}, middle{20, 20, 32, 38};
  if (NineSlice* frame = NineSlice::create("UI/ChooseServer/serveBg.png", whole, middle)) {
    frame->setContentSize({542, 452});
    frame->setPosition(480, 331);
    add(frame, 2);
  }
  addButton(background,
            ButtonLook{.normal = "UI/blue_button.png", .selected = "UI/blue_button.png", .textSize = 28},
            tr("confirm"), {305, 57}, call(this, &ChooseServerUICtrl::doMakeSure),
            {.z = 3, .priority = kConfirmPriority});
  addLabel(this, tr("chooseServer"), {480, 606}, {.size = 36, .color = kPaleBlue, .fit = 420, .z = 101});
  closeButton_ = addMenu(this, kTablePriority, 101, 1047);
  addButton(closeButton_, kCloseButton, "", {744, 601}, call(this, &ChooseServerUICtrl::closeMenu),
            {.tag = 100});
  closeButton_->setVisible(false);

  // The list has to be there before the table loads, for rowCount and row read servers_.
  fetchServers(uid);
  table_ = TableView::create(Size{542, 452}, this, this, this);
  table_->setDirection(ScrollView::Direction::Vertical);
  table_->setPriority(kTablePriority);
  table_->setPosition(220, 100);
  add(table_, 4);
  table_->reload();
  return true;
}

void ChooseServerUICtrl::fetchServers(const std::string& uid) {
  std::string text;
  const std::string address = "http://" + ServerSettings::shared().serverListHost +
                              "/platlist_3.4.php?uid=" + HttpTransfer::encode(uid);
  if (const int result = SynHttpClient().Get(address, text)) warn("response error, error code: %d", result);
  servers_ = json::parse(text);
  // A failed request whose text is no object ends up here as an empty one: the table has no rows,
  // and selected_ stays "1".
  if (!servers_.isObject()) servers_ = Json::objectValue;
  log("%s", json::styled(servers_).c_str());
  DvGM::shared()->setServerInfo(servers_);
  // Chosen at first is the server on which the player has logged in on the most days.
  selected_ = "1";
  // A server needs more than 0 days to replace "1", and a tie keeps the one met first: of 3, 7 and
  // 7 days, the first 7 wins.
  int best = 0;
  for (const std::string& key : json::members(servers_))
    if (const int days = json::intAt(servers_[key], "user", "loginDay"); days > best) {
      best = days;
      selected_ = key;
    }
}

int ChooseServerUICtrl::rowCount(TableView*) { return json::size(servers_); }
Size ChooseServerUICtrl::rowSize(TableView*, int) { return {539, 75}; }

TableCell* ChooseServerUICtrl::row(TableView*, int row) {
  // Rows count from 0 but the keys from "1", without gaps: three servers need "1", "2" and "3".
  const std::string key = std::to_string(row + 1);
  ServerCell* cell = ServerCell::create(json::get(servers_, key), key);
  if (key == selected_) cell->setHighLight();
  return cell;
}

void ChooseServerUICtrl::rowTouched(TableView* table, TableCell* cell) {
  const auto* server = dynamic_cast<ServerCell*>(cell);
  if (!server || server->getServerKey() == selected_) return;
  selected_ = server->getServerKey();
  // The rows are built anew, so the highlight leaves the old choice.
  table->reload();
}

void ChooseServerUICtrl::setIsCanClose(bool canClose) {
  canClose_ = canClose;
  if (closeButton_ && canClose) closeButton_->setVisible(true);
}

void ChooseServerUICtrl::doMakeSure() {
  DvGM* game = DvGM::shared();
  game->setServerId(selected_);
  game->setServerUrl(json::textAt(servers_, selected_, "backurl"));
  game->setChatUrl(json::textAt(servers_, selected_, "imurl"));
  // DvGM must know the server before the loading starts.
  if (!canClose_ && loading_) loading_->startDowloadingNewContent();
  closeMenu();
}

void ChooseServerUICtrl::closeMenu() { removeFromParent(); }
