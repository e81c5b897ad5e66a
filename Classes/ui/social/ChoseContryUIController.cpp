/*
 * Shows two islands to choose from and a button to confirm. Tapping an island only notes the
 * country and swaps the pictures; nothing is sent until the confirm button calls chouse. From then
 * on the buttons are dead and restartWhenSent checks again and again until no request is open,
 * then closes the panel and restarts the game.
 */
#include "Classes/ui/social/ChoseContryUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Platform.h"
#include "Classes/net/NetAPI.h"
#include "engine/scene/Director.h"
#include "engine/system/HttpClient.h"

namespace {

// Each point serves both an island's button and the picture laid over it, so the two stay aligned.
constexpr Point kOne{300, 300}, kTwo{700, 345};
constexpr float kIslandScale = 0.9f;
constexpr LabelRow kLabels[] = {
    {"chosecontry_title", {480, 588}, kTitle},
    {"chosecontry_des", {75, 500}, {.size = 19, .anchor = {0, 0}, .fit = 810}},
    {"chousecontry_contrytwo", {190, 450}, {.color = kPaleYellow, .anchor = {0, 0}, .fit = 200, .z = 4}},
    {"chosecontry_contryone", {660, 160}, {.color = kPaleYellow, .anchor = {0, 0}, .fit = 178, .z = 4}},
};
constexpr IconRow kLines[] = {
    {"UI/chosecontry/chosecontry_line_left.png", {180, 200}, {.anchor = {0, 0}, .z = 1}},
    {"UI/chosecontry/chosecontry_line_right.png", {540, 125}, {.anchor = {0, 0}, .z = 1}},
};

}  // namespace

ChoseContryUIController* ChoseContryUIController::pushLayerToScene() {
  ChoseContryUIController* panel = create();
  pushOverPicture(panel);
  return panel;
}

bool ChoseContryUIController::init() {
  initArea(priority::kPanel);
  addFrame(this, Style::Window, {880, 603}, {480, 320});
  addLabels(this, kLabels);
  addIcons(this, kLines);
  Menu* menu = addMenu(this);
  buttons_ = menu;
  const ButtonLook island{"chosecontry_button_bg.png"};
  addButton(menu, island, "", kOne, call(this, &ChoseContryUIController::choseContryOne))
      ->setScale(kIslandScale);
  addButton(menu, island, "", kTwo, call(this, &ChoseContryUIController::choseContryTwo))
      ->setScale(kIslandScale);
  addButton(menu, kOrangeButton.withTextSize(20), tr("chousecontry_confire"), {500, 100},
            call(this, &ChoseContryUIController::chouse));
  // Both pictures start empty and get their image from choose, so they must exist before it is
  // called below. As country_ starts at 2, the first island appears selected.
  one_ = addIcon(this, "", kOne, {.scale = kIslandScale, .z = 4});
  two_ = addIcon(this, "", kTwo, {.scale = kIslandScale, .z = 4});
  choose(country_);
  return true;
}

void ChoseContryUIController::choose(int country) {
  country_ = country;
  one_->setPicture(country == 2 ? "UI/chosecontry/chosecontry_one_select.png"
                                : "UI/chosecontry/chosecontry_one.png");
  two_->setPicture(country == 1 ? "UI/chosecontry/chosecontry_two_select.png"
                                : "UI/chosecontry/chosecontry_two.png");
}

void ChoseContryUIController::chouse(Node* sender) {
  // Disabled before the request goes out, so that a second tap cannot send another choice while
  // the answer is awaited.
  buttons_->setEnabled(false);
  Director::shared().resume();  // answers come only while the game runs
  NetAPI::shareInstance()->setCountry(country_);
  schedule(call(this, &ChoseContryUIController::restartWhenSent));
}

// A new start drops every open request, so it waits for the answer.
void ChoseContryUIController::restartWhenSent() {
  if (HttpClient::shared().awaited()) return;
  // Ends the repeated check before the panel goes, so the restart is triggered once.
  unscheduleAll();
  freeCtrl();
  reloadGame();
}
