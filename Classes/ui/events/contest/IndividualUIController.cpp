/*
 * Builds the contest window with its four pages as tagged children, and makes the tab row anew
 * each time contest data arrives. reloadTabelView works out the player's standing from the reply,
 * and that standing decides which further requests go out, how the second tab looks and whether a
 * tap on it opens a page or only gives a toast. The tabs are tied to pages made in init, so init
 * has to come first.
 */
#include "Classes/ui/events/contest/IndividualUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/events/contest/HallOfFameUIController.h"
#include "Classes/ui/events/contest/IndividualNode.h"
#include "Classes/ui/events/contest/IndividualRewardNode.h"
#include "Classes/ui/events/contest/QualifyingNode.h"
#include "Classes/ui/events/contest/individualSchedule.h"

namespace {

using Window = IndividualUIController;

// Positions in tabs_, so they must follow the order in which reloadTabelView adds the buttons.
enum Tab { kRace, kQualifying, kReward };
constexpr int kTabMenu = 1;  // tag
constexpr ButtonLook kShutTab{.normal = "tab_button_disable.png", .textSize = 20};

}  // namespace

Window* Window::shared() { return OpenWindow<Window>::shared(); }
IndividualNode* Window::race() const { return child<IndividualNode>(kRacePage); }

bool Window::init() {
  if (!initUICtrl()) return false;
  OpenWindow<Window>::set(this);
  setTouchPriority(priority::kPanelMenu, true);
  addBackButton(this, call(this, &Window::doGoBack));
  add(IndividualNode::create(), 5, kRacePage);
  add(QualifyingNode::create(), 5, kQualifyingPage);
  add(individualSchedule::create(), 103, kBracketPage);
  add(IndividualRewardNode::create(), 5, kRewardPage);
  for (int page : {kQualifyingPage, kBracketPage, kRewardPage}) child(page)->setVisible(false);
  return true;
}

void Window::reloadTabelView(const Json::Value& reply) {
  standing_ = contestStanding(json::get(reply, "d"), serverTime());
  const bool qualified = standing_ == ContestStanding::Qualified;
  // A qualified player needs his duels and the bracket, one who did not qualify only the bracket;
  // in any other standing neither is requested.
  if (qualified) NetAPI::shareInstance()->getQualifyingInfo();
  if (qualified || standing_ == ContestStanding::NotQualified) NetAPI::shareInstance()->getSchedule();

  // The old menu goes before the new one takes its tag, and tabs_ is emptied with it so that no
  // removed button stays in the row.
  remove(kTabMenu);
  Menu* menu = addMenu(this, 0, 6, kTabMenu);
  tabs_ = {};
  tabs_.add(
      addButton(menu, kGreenButton, tr("pointsRace"), {280, 604}, call(this, &Window::doPointsRaceItem)),
      race());
  // The shut look changes only the picture: the button still takes taps, and doQualifyingItem
  // answers them with the reason.
  tabs_.add(addButton(menu, qualified ? kGreenButton : kShutTab, tr("qualifying"), {480, 604},
                      call(this, &Window::doQualifyingItem)),
            child(kQualifyingPage));
  tabs_.add(
      addButton(menu, kGreenButton, tr("individual_reward"), {680, 604}, call(this, &Window::doRewardItem)),
      child(kRewardPage));
  doPointsRaceItem();
  race()->reloadTabelView(reply);
}

// The bracket is not in tabs_, so select would leave it standing; it is hidden here by hand.
void Window::doPointsRaceItem() {
  child(kBracketPage)->setVisible(false);
  tabs_.select(kRace);
}

void Window::doQualifyingItem() {
  if (standing_ == ContestStanding::Qualified) return tabs_.select(kQualifying);
  toast(standing_ == ContestStanding::NotQualified ? "notQualify" : "qualifyingNotStarted");
}

void Window::doRewardItem() { tabs_.select(kReward); }
void Window::doScheduleItem() { child(kBracketPage)->setVisible(true); }

void Window::doGoBack() {
  if (HallOfFameUIController* hall = HallOfFameUIController::shared()) hall->closeMenu(nullptr);
}
