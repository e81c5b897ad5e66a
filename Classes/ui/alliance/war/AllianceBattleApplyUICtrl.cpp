/*
 * Shows the alliance war outside the battle itself: the sign-up with its countdown, the prize for
 * a bye, the notice of a missed war, or the result. init picks the page from the reply, which
 * stays in data_. The sign-up page is built once with its default texts, and the show methods then
 * overwrite them. Signing up and taking the prize change the button at once and leave behind an
 * undo that opens it again.
 */
#include "Classes/ui/alliance/war/AllianceBattleApplyUICtrl.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/alliance/war/WarPieces.h"
#include "Classes/ui/common/Gates.h"

namespace {

using Window = AllianceBattleApplyUICtrl;

constexpr ButtonLook kWayOut = kBlueButton.withTextSize(28);
constexpr int kHomeButton = 10010;
constexpr struct {  // by "teamSucess", from 1
  const char* text;
  Color color;
} kResults[] = {{"win", kGolden}, {"AllianceBattle_tie", kGolden}, {"lose", kSoftRed}};

std::string wholeText(const Json::Value& number) { return amountText(json::toInt(number)); }

// Each row names a member of a team and the function that turns it into text, so that numbers and
// the destruction share one loop.
constexpr struct {
  const char *caption, *member;
  std::string (*text)(const Json::Value&);
  float y;
} kResultRows[] = {{"allianceBattleReportTitle1Content2", "jgsuc", wholeText, 418},
                   {"allianceBattleReportTitle1Content1", "jgtotal", wholeText, 363},
                   {"allianceBattleReportTitle3Content2", "pt", destructionText, 315}};

}  // namespace

bool Window::init(const Json::Value& reply) {
  if (!initUICtrl()) return false;
  closeButtonMenu()->setVisible(false);
  addTitle(tr("AllianceBattle"));
  data_ = json::get(reply, "d");
  const int phase = json::intAt(data_, "flag");
  // The order matters: an alliance with a bye or without a sign-up gets the first page even after
  // the war, and so no result. If it has signed up, has an opponent and the war is neither in
  // sign-up nor over, just the title and the way home are shown.
  if (phase == kWarSignUp || json::intAt(data_, "myFlag") == 1 || json::intAt(data_, "bm") == 0)
    addSignUpPage();
  else if (phase == kWarOver)
    addResultPage();
  addButton(this, kWayOut, tr("battle.goHome"), {150, 50}, call(this, &Window::goHome), {.tag = kHomeButton});
  return true;
}

void Window::goHome() { DvGM::shared()->backHome(); }

// --- Before the war, or without one

void Window::addSignUpPage() {
  addIcon(this, "UI/gameover/gameover_shadow.png", {500, 600}, {.anchor = {0.52f, 1}, .z = 0});
  addIcon(this, "icon_atk.png", {480, 500}, {.scale = 1.6f});
  addIcon(this, "ribbon.png", {480, 430});
  subtitle_ = addLabel(this, tr("AllianceBattleInfo_title_1"), {480, 425},
                       {.size = 38, .color = kGolden, .fit = 380, .z = 2});
  countdown_ = addLabel(this, "", {480, 350}, {.size = 28, .color = kSoftRed, .fit = 880});
  addFrame(this, Style::Field, {900, 100}, {480, 280});
  description_ = addText(this, tr("AllianceBattleApplyLabel"), {480, 280},
                         {.size = 28, .color = kPaleYellow, .box = {860, 0}});
  footnote_ = addLabel(this, tr("AllianceBattleApplyLabel2"), {480, 100},
                       {.color = kSoftRed, .anchor = {0.5f, 0.2f}, .fit = 880});
  // A bye is told by "myFlag" and the sign-up by "bm"; the first decides what the button does.
  const bool bye = json::intAt(data_, "myFlag") == 1, signedUp = json::intAt(data_, "bm") != 0;
  button_ = addButton(this, kYellowButton, "", {480, 170},
                      call(this, bye ? &Window::getAlianceBattleReward : &Window::applyAlianceBattle));
  buttonText_ = addButtonText(button_, tr("RankingBaoMing"));

  // Outside the sign-up phase init comes here only with a bye or without a sign-up, so whoever has
  // signed up has a bye.
  if (json::intAt(data_, "flag") != kWarSignUp) return signedUp ? showBye() : showMissed();
  if (signedUp) closeButton("AllianceBattleAlreadyApply");
  // Scheduled before the first call, because applyTick takes itself off when the time is up; the
  // other way round it would be scheduled again. The direct call fills the countdown without a
  // wait.
  schedule(call(this, &Window::applyTick), 0.1f);
  applyTick();
}

// The caption is a label of its own, so it is changed along with the button's state. Both exist
// only on the sign-up page.
void Window::closeButton(const char* key) {
  button_->setEnabled(false);
  buttonText_->setText(tr(key));
}

void Window::openButton(const char* key) {
  button_->setEnabled(true);
  buttonText_->setText(tr(key));
}

void Window::showBye() {
  const Resources reward = Resources::from(json::at(data_, "info", "rabc"));
  countdown_->setText(tr("AllianceBattleByeTitle"));
  subtitle_->setText(tr("AllianceBattleBye"));
  subtitle_->setColor(kSoftRed);
  description_->setText(tr("AllianceBattleByeLabel", reward.ra, reward.rb, reward.rc));
  footnote_->setText(tr("AllianceBattleByeLabel2"));
  buttonText_->setText(tr("award"));
  // "f" is 1 once the prize has been taken; the button then stays shut under another text.
  if (json::intAt(data_, "info", "f") == 1) closeButton("alreadyGetAward");
}

void Window::showMissed() {
  countdown_->setText(tr("AllianceBattleNotApply"));
  subtitle_->setText(tr("AllianceBattleRegret"));
  subtitle_->setColor(kSoftRed);
  description_->setText(tr("AllianceBattleNotApplyLabel"));
  footnote_->setText(tr("AllianceBattleNotApplyLabel2"));
  closeButton("AllianceBattleNotApplyButtonLabel");
}

// Counts down to "endtime" and then stops itself. What it shows at the end depends on "bm", which
// applyAlianceBattle may have changed in the meantime.
void Window::applyTick() {
  const int left = secondsUntil(json::intAt(data_, "endtime"));
  if (left > 0) return countdown_->setText(tr("AllianceBattleCountdown", shortDurationText(left)));
  unschedule(call(this, &Window::applyTick));
  if (json::intAt(data_, "bm") == 0) return showMissed();
  countdown_->setText(tr("AllianceBattleAlreadyApply"));
}

void Window::applyAlianceBattle(Node* sender) {
  // The membership is asked for again only when the stored one forbids the sign-up. The reply is
  // read in before the second test, which then decides.
  if (!maySignUp())  // unless he has been made an officer since his log-in
    if (const Json::Value reply = NetAPI::shareInstance()->askForOwnAlliance(); replyOk(reply))
      readMembership(json::get(reply, "d"));
  if (!maySignUp()) return toast("AllianceBattle_applyLimit");
  // With a limit of 10, 9 members are refused and 10 may sign up.
  const int needed = json::intAt(data_, "mnlimit");
  if (json::intAt(data_, "mn") < needed) return toast("AllianceBattle_lessPeople", needed);
  cheer("RankingBaoMingSuccessful");
  // Noted before the order goes out, so that applyTick does not report a missed war if the time
  // runs out now.
  json::into(data_, "bm") = 1;
  closeButton("AllianceBattleAlreadyApply");
  NetAPI::shareInstance()->allianceBattleSignUp();
  // The window may be closed before this runs, so it is held weakly. It takes back both the mark
  // in the data and the button.
  NetAPI::shareInstance()->noteUndo([window = WeakPtr(this)] {
    if (window) json::into(window->data_, "bm") = 0, window->openButton("RankingBaoMing");
  });
}

void Window::getAlianceBattleReward(Node* sender) {
  // It lapses with the war, and so waits only while there is no room for any of it.
  const Resources prize = Resources::from(json::at(data_, "info", "rabc"));
  // One resource with a prize and some room is enough. With a prize of 500 and 300, no room for
  // the first and room for 50 of the second, the claim goes through without the question of
  // refusal.
  const auto fits = [&](Resource which) { return prize[which] > 0 && roomAtHome(which) > 0; };
  if (std::ranges::none_of(kResources, fits) && refusedAsTooMuch(prize)) return;
  NetAPI::shareInstance()->getAllianceBattleByeReward();
  NetAPI::shareInstance()->noteUndo([window = WeakPtr(this)] {
    if (window) window->openButton("award");
  });
  // Shut as soon as the claim is sent, so that a second touch does not send another; the undo
  // opens it again.
  closeButton("alreadyGetAward");
}

// --- After the war

void Window::addResultPage() {
  const Json::Value& teams = json::at(data_, "info", "buluoinfo", "teamInfo");
  const Json::Value &own = json::get(teams, "myTeam"), &enemy = json::get(teams, "enTeam");
  addVersusHeader(this, own, enemy, 520)->setContentSize({900, 140});  // also around the result
  // Any result outside 1 to 3 shows no text, which also keeps the index within the table: 2 reads
  // entry 1, the tie.
  if (const int result = json::intAt(data_, "teamSucess"); result >= 1 && result <= std::ssize(kResults)) {
    const auto& [text, color] = kResults[result - 1];
    addLabel(this, tr(text), {480, 465}, {.size = 38, .color = color, .fit = 400, .z = 2});
  }
  for (const float y : {435.0f, 385.0f, 335.0f, 285.0f})
    addIcon(this, "tip_line.png", {480, y})->setScaleX(2.5f);
  // The own team's value stands on the left, the enemy's on the right and the caption between
  // them, all at the height of the row.
  for (const auto& row : kResultRows) {
    constexpr Point kAnchor{0.5f, 0.7f};
    addLabel(this, tr(row.caption), {480, row.y}, {.color = kPaleBlue, .anchor = kAnchor, .fit = 380});
    addLabel(this, row.text(json::get(own, row.member)), {200, row.y}, {.anchor = kAnchor, .fit = 120});
    addLabel(this, row.text(json::get(enemy, row.member)), {740, row.y}, {.anchor = kAnchor, .fit = 120});
  }
  // The resources go downwards in steps of 50, at 260, 210 and so on, in the order of kResources.
  float y = 260;
  for (const Resource resource : kResources) {
    addLabel(this, wholeText(json::at(data_, "info", "rabc", keyOf(resource))), {400, y},
             {.size = 30, .anchor = kLeftMiddle, .fit = 165});
    addIcon(this, iconOf(resource), {600, y});
    y -= 50;
  }
  addLabel(this, tr("AllianceBattleGetRewardReminder"), {480, 110},
           {.size = 28, .color = kSoftRed, .anchor = {0.5f, 0.4f}, .fit = 880});
  addButton(this, kWayOut, tr("AllianceBattleSeeMap"), {490, 50}, call(this, &Window::seeMap));
}
