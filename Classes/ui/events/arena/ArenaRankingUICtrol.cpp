/*
 * Runs the arena's window: a first tab with standing, rest and opponents, and lists for chart, log
 * and rewards. askAnew empties the window and requests the details; reloadInitValue stores the
 * answer in details_, basic_ and state_ and draws everything from them. Replies to purchases,
 * sign-up and claims change just their part of these values and redraw what shows it. Rest and
 * refresh lock are kept as end times on the server's clock, so countdowns, prices and checks
 * agree. Challenges and purchases first pass the checks for troops and for a purchase still under
 * way.
 */
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"

#include "Classes/STL/Countdown.h"
#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/RewardText.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/events/arena/ArenaRankingCell.h"
#include "Classes/ui/events/arena/DetailsUIBoard.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

using Arena = ArenaRankingUICtrol;

constexpr int kHeadquartersNeeded = 4, kOpponents = 4, kRefreshSeconds = 5;
constexpr int kFirstBox = 110, kBuyRest = 201, kBuyFights = 203;  // tags
constexpr Color kFigures{255, 222, 0}, kUnranked{170, 170, 170};
constexpr LabelLook kHeading{.size = 22, .anchor = kLeftMiddle, .fit = 290};
constexpr LabelLook kFigure{.size = 30, .color = kFigures, .anchor = kLeftMiddle, .fit = 120};
constexpr ButtonLook kBuyButton{"ArenaRanking_Jump.png"};
constexpr ButtonLook kChallengeButton{.normal = "tab_button_highlight.png",
                                      .selected = "tab_button_normal.png",
                                      .disabled = "tab_button_disable.png",
                                      .textSize = 22};
constexpr Rect kListPlace{30, 28, 900, 490};

constexpr struct {
  // `member` is the key in basic_. "myLaseNum" counts the fights left: onItemListBack starts a
  // fight only while it is above zero.
  const char *title, *member;
  float y;
} kStanding[] = {{"RankingPaiMingTitle1", "myRank", 330},
                 {"RankingPaiMingTitle2", "myVictory", 250},
                 {"RankingPaiMingTitle3", "myLaseNum", 170}};

// Minutes are not carried into hours: 125 seconds give "02:05" and 3725 give "62:05".
std::string minutesText(int seconds) { return formatText("%02d:%02d", seconds / 60, seconds % 60); }

}  // namespace

void askArena(ArenaRequest request, int value) {
  NetAPI::shareInstance()->sendInitArenaRanking(value, request);
}

// Fights and rest share this check, so neither can be bought while a purchase of either kind is
// unanswered.
bool refusedWhileBuying() {
  const NetAPI* server = NetAPI::shareInstance();
  return refused({{server->isUnderWay("active.getSportsNum") || server->isUnderWay("active.getSpeed"),
                   "serverIsAsked"}});
}

Arena* Arena::shared() { return OpenWindow<Arena>::shared(); }

bool Arena::init() {
  if (!initUICtrl()) return false;
  OpenWindow<Arena>::set(this);
  addTitle(tr("RankingPlaza"));
  addFrame(this, Style::Field, {910, 502}, {480, 271});
  page_ = addGroup(this, 1);
  float x = 32;
  for (int tab = kFights; tab <= kRewards; ++tab) {
    auto* button = DVAttentionMenuItem::createWithTitle(tr("RankingTab" + std::to_string(tab + 1)),
                                                        call(this, &Arena::onTouchMenuTabBack));
    // Only the first tab has a page of its own here; showTab builds the lists of the others when
    // they are chosen.
    tabs_.add(addButton(this, button, {x + button->width() / 2, 545}),
              tab == kFights ? page_.get() : nullptr);
    // Buttons are as wide as their titles need, so each place follows from the widths before it.
    x += button->width() + 5;
    if (tab == kRewards)
      attention_ =
          addIcon(button, "attention_icon.png", {0.9f * button->width(), 0.75f * button->height()}, {.z = 3});
  }
  tabs_.select(kFights);
  // Set before the first tick, so that followDays does not take the start of the window for a
  // change of day. The tabs and attention_ must also exist by now, as askAnew uses them through
  // showTab.
  lookedAt_ = serverTime();
  schedule(call(this, &Arena::followDays), 1);
  askAnew();
  return true;
}

// Until the answer comes, nothing of the old state can be pressed.
void Arena::askAnew() {
  page_->removeAll();
  // The layer went with the page. While it is null, updateArenaBaoMingUI does nothing, so a late
  // countdown or reply draws nothing old.
  stateLayer_ = nullptr;
  // Null details also tell onTouchMenuTabBack that the answer has not come.
  details_ = basic_ = Json::Value();
  showTab(tabs_.selected());
  askArena(kArenaDetails);
}

// The server's midnight brings free fights and takes the daily reward. The last day that players are told of
// ends a day before "et".
void Arena::followDays() {
  // Works on the span between two looks instead of a single moment, so a late tick cannot step
  // over midnight or the end of the round.
  const int before = std::exchange(lookedAt_, serverTime());
  const int end = addClamped(json::intAt(details_, "et"), -kDaySeconds);
  const bool roundEnds = before < end && end <= lookedAt_;
  // Whole days are compared by division: the seconds 86399 and 86400 fall into days 0 and 1.
  if (before / kDaySeconds == lookedAt_ / kDaySeconds && !roundEnds) return;
  // Boards opened from the old state are closed; a window of another kind in the same slot stays.
  for (const hud::Slot slot : {hud::kDialog, hud::kArenaRestBoard})
    if (onHud<DetailsUIBoard>(slot)) removeFromHud(slot);
  askAnew();
}

// --- Tabs

void Arena::onTouchMenuTabBack(Node* tab) {
  showTab(tabs_.indexOf(tab));
  // No details and no request on its way means that the answer was lost, so a tap on a tab asks
  // again.
  const bool lost = details_.isNull() && !NetAPI::shareInstance()->isUnderWay("active.getA229Details");
  if (lost) askArena(kArenaDetails);
}

void Arena::showTab(int tab) {
  tabs_.select(tab);
  updateRewardTipUI();
  if (list_) list_->removeFromParent();
  // The first tab has no list; list_ must not go on pointing at the one just removed.
  list_ = nullptr;
  if (tab == kFights) return;
  const Json::Value rows = json::get(details_, tab == kChart ? "charts" : tab == kLog ? "report" : "reward");
  // Captures the rows and the rank by value, because the list keeps this function and makes cells
  // long after showTab has returned.
  const auto make = [tab, rows, myRank = json::intAt(basic_, "myRank")](int index) {
    return tab == kRewards ? ArenaRankingCell::rewardsTabRow(index, rows)
           : tab == kChart ? ArenaRankingCell::chartRow(index, json::get(rows, index), myRank)
                           : ArenaRankingCell::logRow(json::get(rows, index));
  };
  const int count = tab == kRewards ? ArenaRankingCell::kRewardsTabRows : json::size(rows);
  ListView* list = addList(
      this, kListPlace, {kListPlace.width, 59}, count,
      [make](TableCell* cell, int index) { cell->add(make(index)); }, 5);
  list_ = list;
  if (tab != kRewards) return;
  // Only the rewards tab has rows of different heights. Each is made once just to be measured, and
  // the list makes it again when it shows it.
  std::vector<Size> sizes;
  for (int index = 0; index < count; ++index) sizes.push_back({kListPlace.width, make(index)->height() + 2});
  list->setSizes(sizes);
}

// The mark on the rewards tab shows while either reward can be claimed, which is flag 1.
void Arena::updateRewardTipUI() {
  attention_->setVisible(json::intAt(details_, "reward", "h1", "f") == 1 ||
                         json::intAt(details_, "reward", "h2", "f") == 1);
}

// --- The first tab

void Arena::drawTabDefaultUI() {
  page_->removeAll();
  addIcon(page_, "UI/ArenaRanking/ArenaRanking_bg.jpg", {480, 270}, {.z = 0});
  // The day shown is the one that followDays treats as the end, a day before "et"; the two must
  // stay in step.
  const int start = json::intAt(details_, "st"),
            lastDay = addClamped(json::intAt(details_, "et"), -kDaySeconds);
  addLabel(page_, tr("RankingMiaoShu", monthDay(start), monthDay(lastDay)), {480, 498},
           {.size = 22, .fit = 860});
  constexpr float kOffsets[] = {6, 6, -4, -4, -7};
  for (int box = 0; box < 5; ++box) {
    const Point place{120 + 176.0f * box + kOffsets[box], 412};
    // Pictures are numbered against the order of the boxes: box 0 uses "ArenaRanking_box51.png"
    // and box 4 "ArenaRanking_box11.png", while the titles count upwards from 1.
    const std::string normal = formatText("ArenaRanking_box%d1.png", 5 - box),
                      pressed = formatText("ArenaRanking_box%d2.png", 5 - box);
    addButton(page_, {normal.c_str(), pressed.c_str()}, "", place, call(this, &Arena::showBox),
              {.tag = kFirstBox + box});
    addLabel(page_, tr("RankingRewardBox" + std::to_string(box + 1)), place + Point{0, 54},
             {.size = 20, .fit = 160, .z = 3});
  }
  // A layer of its own, so that a change of state redraws it and leaves the background and the
  // boxes alone.
  stateLayer_ = addGroup(page_, 2);
  updateArenaBaoMingUI();
}

// Redraws the part that depends on state_: signed-up players get standing, rest and opponents, the
// others a notice with their rank and, while sign-up is open, the button for it. It also runs when
// a countdown ends.
void Arena::updateArenaBaoMingUI() {
  if (!stateLayer_) return;
  stateLayer_->removeAll();
  if (coolDownLeft() == 0) removeFromHud(hud::kArenaRestBoard);  // it would sell what is over
  if (state_ == kSignedUp) {
    addStanding();
    addCoolDowns();
    addOpponents();
    return;
  }
  const bool open = state_ == kSignUpOpen;
  // During sign-up any rank in basic_ is ignored and the player is shown as unranked.
  const int rank = open ? 0 : json::intAt(basic_, "myRank");
  addText(stateLayer_, tr(open ? "RankingBaoMingMiaoShu" : "RankingActivityEnd"),
          {642, open ? 260.0f : 210.0f}, {.size = 28, .box = {540, 0}});
  addLabel(stateLayer_, tr("RankingPaiMingTitle1"), {40, 300}, kHeading);
  addLabel(stateLayer_, rank >= 1 ? amountText(rank) : tr("RankingPaiMingNot"), {185, 180},
           {.size = open ? 26.0f : 30.0f, .color = open ? kUnranked : kFigures, .fit = 280});
  if (open) addButton(stateLayer_, kLitButton, tr("RankingBaoMing"), {642, 160}, call(this, &Arena::signUp));
}

void Arena::addStanding() {
  for (const auto& row : kStanding) {
    addLabel(stateLayer_, tr(row.title), {40, row.y}, kHeading);
    addLabel(stateLayer_, json::intAt(basic_, row.member), {120, row.y - 38}, kFigure);
  }
  addButton(stateLayer_, kBuyButton, "", {280, 128}, call(this, &Arena::buyFights), {.tag = kBuyFights});
}

void Arena::addCoolDowns() {
  if (coolDownLeft() > 0) {
    addLabel(stateLayer_, tr("RankingPaiMingTitle4"), {40, 90},
             {.size = 22, .anchor = kLeftMiddle, .fit = 205});
    // At the end the whole layer is redrawn; coolDownLeft is 0 by then, so the rest's row and its
    // buy button disappear.
    Countdown::start(addLabel(stateLayer_, "", {120, 50}, kFigure), coolDownEnd_, minutesText,
                     call(this, &Arena::updateArenaBaoMingUI));
    addButton(stateLayer_, kBuyButton, "", {280, 58}, call(this, &Arena::buyRest), {.tag = kBuyRest});
  }
  DVMenuItem* button =
      addButton(stateLayer_, kYellowButton, tr("RankingFreeRefresh"), {810, 64}, call(this, &Arena::refresh));
  button->setScale(0.8f);
  // Within the lock the button stays visible but disabled, and the redraw at the end of the
  // countdown brings it back enabled.
  if (refreshEnd_ <= serverTime()) return;
  button->setEnabled(false);
  Countdown::start(
      addLabel(stateLayer_, "", {400, 58}, {.size = 22, .anchor = kLeftMiddle, .fit = 310}), refreshEnd_,
      [](int left) { return tr("RankingFreeRefreshCD") + minutesText(left); },
      call(this, &Arena::updateArenaBaoMingUI));
}

void Arena::addOpponents() {
  const Json::Value& team = json::get(basic_, "team");
  // At most four opponents fit, at the heights 288, 227, 166 and 105.
  for (int i = 0; i < std::min(json::size(team), kOpponents); ++i) {
    Node* row = ArenaRankingCell::opponentRow(json::get(team, i));
    row->setPosition(350, 288 - 61.0f * i);
    stateLayer_->add(row, 5);
    // The tag is the index in "team", by which onItemListBack finds the opponent again.
    addButton(row, kChallengeButton, tr("RankingTiaoZhanName"), {480, 29}, call(this, &Arena::onItemListBack),
              {.tag = i, .costs = true})
        ->setScale(0.85f);
  }
}

// Never negative; 0 means that the player may fight.
int Arena::coolDownLeft() const { return std::max(coolDownEnd_ - serverTime(), 0); }

int Arena::restPrice() const { return DetailsUIBoard::restPrice(basicNow()); }
// Called when fights and rest are bought together. It only leaves a mark, and reloadNumValue buys
// the rest once the fights are granted.
void Arena::endRestWithTheFights() { restFollows_ = true; }

// "cooltime" is a number of seconds from now, so it has to be turned into an end time as soon as
// it arrives: 90 seconds taken at server time 1000 end at 1090.
void Arena::takeBasic(const Json::Value& basic) {
  basic_ = basic;
  coolDownEnd_ = addClamped(serverTime(), std::max(json::intAt(basic, "cooltime"), 0));
}

// A copy whose "cooltime" is what is left now. In the case of 90 seconds taken at 1000 it says 30
// at time 1060, and the price is worked out from that.
Json::Value Arena::basicNow() const {
  Json::Value basic = basic_;
  json::into(basic, "cooltime") = coolDownLeft();
  return basic;
}

// --- Buttons

void Arena::signUp() {
  if (shownHeadquartersLevel() < kHeadquartersNeeded)
    return toast("RankingBaoMingLimit", kHeadquartersNeeded);
  askArena(kArenaSignUp);
}

void Arena::refresh() {
  // Set before the redraw, which reads it to lock the button.
  refreshEnd_ = serverTime() + kRefreshSeconds;
  updateArenaBaoMingUI();
  askArena(kArenaDetails);
}

void Arena::showBox(Node* box) {
  const int index = box->tag() - kFirstBox;
  // The board counts boxes from 1, the list in "encourage" from 0.
  replaceOnHud(
      DetailsUIBoard::createUIArenaRankingBox(index + 1, json::at(details_, "encourage", "r", index)),
      hud::kDialog);
}

// Opens with the price of this moment and gives followPrice the means to keep up: a function for
// the current price and one that builds the same kind of question again. Once the rest is over or
// the window is gone, the price is kOver. Both hold the window weakly, since the question may
// outlast it.
DetailsUIBoard* Arena::restQuestion(DetailsUIBoard* (*make)(const Json::Value& basic)) {
  DetailsUIBoard* question = make(basicNow());
  const auto price = [arena = WeakPtr(this)] {
    return arena && arena->coolDownLeft() > 0 ? arena->restPrice() : kOver;
  };
  followPrice(question, restPrice(), price, [make, arena = WeakPtr(this)]() -> ModalWindow* {
    return arena ? arena->restQuestion(make) : nullptr;
  });
  return question;
}

// Without troops neither a fight nor the end of the rest is of any use.
void Arena::buyRest() {
  if (mayAttack({Need::Troops}) && !refusedWhileBuying())
    openOnHud(restQuestion(&DetailsUIBoard::createUIArenaBuyCD), hud::kArenaRestBoard);
}
void Arena::buyFights() {
  if (!mayAttack({Need::Troops}) || refusedWhileBuying()) return;
  openOnHud(DetailsUIBoard::createUIArenaBuyNum(json::get(basic_, "vipinfo")), hud::kDialog);
}

// Decides by what is missing. With fights left, the challenge starts, or the rest is offered for
// sale if one is running. With none left, the daily limit comes first: "aready" 5 of "num" 5 ends
// with a message, while 2 of 5 offers more fights, together with the rest if that is running too.
void Arena::onItemListBack(Node* challenge) {
  if (!mayAttack({Need::Troops})) return;
  const Json::Value& opponent = json::at(basic_, "team", challenge->tag());
  const bool rests = coolDownLeft() > 0;
  if (json::intAt(basic_, "myLaseNum") > 0)
    return rests ? buyRest() : sendPlayerChallenge(json::intAt(opponent, "id"), json::intAt(opponent, "no"));
  if (json::intAt(basic_, "vipinfo", "aready") >= json::intAt(basic_, "vipinfo", "num"))
    return toast("RankingTiaoZhanOver");
  if (!rests) return buyFights();
  // buyRest and buyFights check for a purchase under way themselves; this branch opens its board
  // directly and has to do it here.
  if (!mayAttack({Need::Troops}) || refusedWhileBuying()) return;
  openOnHud(restQuestion(&DetailsUIBoard::createUIArenaBuyNumAndCD), hud::kArenaRestBoard);
}

void Arena::sendPlayerChallenge(int playerId, int no) {
  DvGM* game = DvGM::shared();
  // The flag is set with the first challenge, so a second tap cannot start another visit.
  if (game->getIsArenaRanking() || !mayAttack({Need::Troops})) return;
  game->setIsArenaRanking(true);
  game->setArenaRankingstr(no);
  // The window may be gone after this, so what follows uses only the local pointer and the
  // arguments.
  closeMenu(nullptr);
  game->gotoGhostHouseByFid(playerId, false, 0, 0, 0);
}

// --- Replies

void Arena::reloadInitValue(const Json::Value& reply) {
  testLogSwitch(reply);
  restFollows_ = false;  // also asked for when the fights were refused
  // All three values are stored before anything is drawn, since page, lists and prices read them
  // together.
  details_ = json::get(reply, "d");
  state_ = json::intAt(details_, "f");
  takeBasic(json::get(details_, "basic"));
  drawTabDefaultUI();
  showTab(tabs_.selected());
}

void Arena::reloadInitBaoMingValue(const Json::Value& reply) {
  testLogSwitch(reply);
  const int answer = json::intAt(reply, "d", "flag");
  // Any answer but kSignedUp leaves the state as it was; those other than kEnded are reported as a
  // headquarters that is too low.
  if (answer != kSignedUp)
    return answer == kEnded ? toast("RankingBaoMingEnd") : toast("RankingBaoMingLimit", kHeadquartersNeeded);
  state_ = kSignedUp;
  takeBasic(json::at(reply, "d", "basic"));
  updateArenaBaoMingUI();
}

void Arena::reloadNumValue(const Json::Value& reply) {
  testLogSwitch(reply);
  if (!json::boolAt(reply, "d", "flag")) return;
  // Changed in place without takeBasic: "cooltime" in basic_ is as old as its reply, and counting
  // it from now would start the rest over.
  json::into(basic_, "myLaseNum") = json::intAt(reply, "d", "myLaseNum");
  json::into(basic_, "vipinfo", "aready") = json::intAt(reply, "d", "aready");
  // The exchange clears the mark as it is read, so the rest is bought once and only after the
  // fights were granted.
  if (std::exchange(restFollows_, false)) DetailsUIBoard::buyRest();
  updateArenaBaoMingUI();
}

void Arena::reloadCDValue(const Json::Value& reply) {
  testLogSwitch(reply);
  if (!json::boolAt(reply, "d", "flag")) return;
  // This "cooltime" is fresh, so it goes through takeBasic to set a new end.
  json::into(basic_, "cooltime") = json::intAt(reply, "d", "cooltime");
  takeBasic(basic_);
  updateArenaBaoMingUI();
}

void Arena::reloadRewardValue(const Json::Value& reply) {
  testLogSwitch(reply);
  if (!json::boolAt(reply, "d", "flag")) return;
  // The daily reward comes again; the final one stays claimed.
  const bool final = json::intAt(reply, "d", "tid") == 2;
  json::into(details_, "reward", final ? "h2" : "h1", "f") = final ? 2 : 0;
  // Updates the attention mark as well as the open list, both of which read the flag just changed.
  showTab(tabs_.selected());
  showCheer(tr("gain") + rewardLines(json::at(reply, "d", "r")));
}
