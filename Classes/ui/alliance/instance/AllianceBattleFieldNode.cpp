/*
 * Shows the alliance's campaign as one page: a poster to sign up on, or a scrolling map of stages
 * with strips for scores, tickets and the rest between battles. reloadData throws everything away
 * and builds it again from the server's reply, kept in data_, which the ticks and buttons then
 * read and in places correct ahead of the next reply. Touching a stage selects it and shows its
 * info strip and the attack button; enterBattle checks that selection and either offers to buy off
 * the rest or goes to the battle.
 */
#include "Classes/ui/alliance/instance/AllianceBattleFieldNode.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/AllianceEvents.h"
#include "Classes/ui/alliance/instance/AllianceInsBuyTicketNode.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SimpleHelpUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/draw/PixelFormat.h"
#include "engine/scene/Action.h"

namespace {

using Page = AllianceBattleFieldNode;

constexpr int kAreas = 4, kStagesInArea = 3, kFinalStage = 13;
constexpr char kMapPicture[] = "UI/alliance/allianceMap.jpg";
constexpr int kHeadquartersOfArea[kAreas] = {7, 8, 9, 9};
constexpr Point kStagePlaces[kFinalStage] = {{150, 420},  {240, 280},  {350, 200},  {550, 310},  {680, 190},
                                             {810, 270},  {980, 380},  {1100, 180}, {1250, 320}, {1440, 300},
                                             {1620, 150}, {1720, 330}, {1570, 350}};
constexpr float kLowestPopup = 86;  // above the strips at the bottom
constexpr float kTick = 0.5f, kStripSeconds = 0.15f;
constexpr int kLockZ = 44, kPopupZ = 45;
constexpr Color kOff{104, 104, 104};

// Tags run from 1 to 13, three to an area. Tag 5 gives (5 - 1) / 3 + 1 = area 2 and stage 5 - 3 =
// 2. Tag 13 would give area 5; the limit makes it area 4, stage 13 - 9 = 4.
int areaNumber(int tag) { return std::min((tag - 1) / kStagesInArea + 1, kAreas); }
int stageNumber(int tag) { return tag - (areaNumber(tag) - 1) * kStagesInArea; }

void enable(Button* button, bool enabled) {
  button->setEnabled(enabled);
  for (Node* each : button->children())
    if (auto* title = dynamic_cast<Label*>(each)) title->setColor(enabled ? kWhite : kOff);
}

// The contents of the strip are placed from its middle.
Node* addUpperStrip(Node* page, int tag) {
  Node* strip = Node::create();
  strip->setPosition(480, 448.5f);
  page->add(strip, 3, tag);
  return strip;
}

// The strip is narrower than the picture of its ground: beside it stands the map's first stage.
void addStripGround(Node* strip) {
  addIcon(strip, "UI/mainui/resources_bg.png", {}, {.z = 0})->setScaleX(0.84f);
}

}  // namespace

// The large map picture would otherwise stay in the texture cache after the page is gone.
Page::~AllianceBattleFieldNode() { Pictures::shared().removeTexture(kMapPicture); }

const Json::Value& Page::areaOf(int tag) const {
  return json::at(data_, "c", std::to_string(areaNumber(tag)));
}
const Json::Value& Page::stageOf(int tag) const {
  return json::at(areaOf(tag), "i", std::to_string(stageNumber(tag)));
}
bool Page::onLastDay() const {
  // Holds from kLastDay seconds before "et", and also once "et" has passed.
  return secondsUntil(json::intAt(data_, "et")) < AllianceInstanceUICtrl::kLastDay;
}
int Page::coolDownLeft() const { return secondsUntil(json::intAt(data_, "m", "st")); }

void Page::reloadData(const Json::Value& reply) {
  data_ = json::get(reply, "d");
  // The ticks go first: they write to labels that removeAll takes away, and locks_ holds some of
  // those too.
  unscheduleAll();
  removeAll();
  locks_.clear();
  // Before the sign-up there is only the poster, so the map, the strips and the attack button do
  // not exist; hideMeun and scrolled test for what they need.
  if (json::intAt(data_, "bm") == 0) return addPoster();

  addMap();
  infoStrip_ = addUpperStrip(this, kInfoStrip);
  infoStrip_->setScale(0);
  addScoreStrip();
  // The printed end is the moment from which onLastDay holds, not "et" itself.
  const int lastDay = addClamped(json::intAt(data_, "et"), -AllianceInstanceUICtrl::kLastDay);
  addLabel(this, tr("RankingMiaoShu", monthDay(json::intAt(data_, "st")), monthDay(lastDay)), {480, 488.5f},
           {.fit = 500, .z = 3});
  addLabel(this, tr("AllianceIns_round", json::intAt(data_, "z")), {480, 50},
           {.color = kSoftRed, .anchor = {0.5f, 0.9f}, .fit = 300, .z = 3});
  addTicketsAndCoolDown();
  addButton(this, kInfoButton, "", {888, 470}, call(this, &Page::goHelpView),
            {.z = 3, .priority = priority::kPanelMenu});
}

// --- The sign-up

void Page::addPoster() {
  Sprite* poster = addIcon(this, "UI/alliance/allianceActive_bg.jpg", {480, 270}, {.tag = kPoster});
  addText(poster, tr("AllianceIns_msg1"), {450, 150}, {.size = 26, .color = kPaleYellow, .box = {880, 0}});
  enable(addButton(poster, kLitButton, tr("RankingBaoMing"), {450, 54}, call(this, &Page::openInstance)),
         maySignUp());
}

void Page::openInstance() {
  if (onLastDay()) return toast("AllianceIns_LastDay_sign");
  const int needed = json::intAt(data_, "ma", "mnlimit");
  if (json::intAt(data_, "ma", "mn") < needed) return toast("AllianceIns_lessPeople", needed);
  NetAPI::shareInstance()->signUpFuben();
}

// --- The map

void Page::addMap() {
  map_ = ScrollView::create(Size{900, 590});
  map_->setDirection(ScrollView::Direction::Horizontal);
  map_->setContentExtent({1810, 590});
  map_->setBounces(false);
  map_->setPosition(30, 0);
  add(map_, 1);
  {
    // Rgba4444 takes 16 bits a pixel, half of the usual 32; the braces end the scope before the
    // smaller pictures load.
    const PixelFormatScope small(PixelFormat::Rgba4444);
    addIcon(map_, kMapPicture, {0, 20}, {.anchor = kBottomLeft, .z = 0});
  }
  for (int tag = 1; tag < kFinalStage; ++tag) addStage(tag);
  for (int area = 1; area <= kAreas; ++area) addLock(area);
  const auto fallen = [this](int tag) { return json::intAt(stageOf(tag), "s") == kStageDestroyed; };
  // The last stage appears once 10, 11 and 12, the three others of area 4, are destroyed.
  if (fallen(kFinalStage - 3) && fallen(kFinalStage - 2) && fallen(kFinalStage - 1)) {
    addIcon(map_, "UI/alliance/allianceMapLine.png", {1630, 350});
    addStage(kFinalStage);
  }
  // One button serves all stages: it waits hidden until doButtonAction moves it below the touched
  // one, and it scrolls with the map.
  enterButton_ = addButton(addMenu(map_->container(), priority::kPanelMenu, kPopupZ, kStagePopup), kLitButton,
                           tr("replay.attack"), {}, call(this, &Page::enterBattle), {.costs = true});
  enterButton_->setVisible(false);
  map_->setDelegate(this, this);
}

void Page::addStage(int tag) {
  const std::string picture =
      formatText("UI/buildings/basement.basement_%d.png", kHeadquartersOfArea[areaNumber(tag) - 1]);
  DVMenuItem* stage =
      addButton(map_->container(), {shrinkable(picture).c_str()}, "", kStagePlaces[tag - 1],
                call(this, &Page::doButtonAction), {.tag = tag, .priority = priority::kPanel});
  // The icons below are children and shrink too: 2.5 * 0.35 leaves them at 0.875 of their size.
  stage->setScale(0.35f);
  // Only the last stage is disabled out of play; the others can still be touched, and
  // doButtonAction then just hides the popup.
  stage->setEnabled(tag != kFinalStage || json::intAt(areaOf(tag), "u") != kAreaOutOfPlay);
  const int state = json::intAt(stageOf(tag), "s");
  if (state == kStageInBattle) addIcon(stage, "icon_Checkpoint.png", {180, 150}, {.scale = 2.5f});
  if (state == kStageDestroyed)
    addIcon(stage, "UI/alliance/allianceBattleFlag.png", {180, 300}, {.scale = 2.5f});
}

void Page::addLock(int area) {
  const int time = json::intAt(data_, "c", std::to_string(area), "ulocktime");
  if (secondsUntil(time) <= 0) return;
  // The overlays stand 500 apart: they start at -150, 350, 850 and 1350.
  Sprite* overlay =
      addIcon(map_, "UI/alliance/allianceMapBlack.png", {-150 + 500.0f * static_cast<float>(area - 1), 20},
              {.anchor = kBottomLeft, .z = kLockZ});
  // With a day or more to go the area is only dark: it has no countdown and is not in locks_, so
  // nothing here lifts the overlay before the next reply.
  if (secondsUntil(time) >= kDaySeconds) return;
  locks_.push_back(
      {area, time, addLabel(overlay, "", {300, 300}, {.size = 26, .color = kSoftRed, .fit = 400}), overlay});
  schedule(call(this, &Page::openTick), kTick);
  openTick();
}

// An area stays closed when its countdown ends: only the next reply tells whether it may be entered.
void Page::openTick() {
  for (const Lock& lock : locks_) {
    const int left = secondsUntil(lock.time);
    lock.label->setText(tr("AllianceIns_startTime", shortDurationText(left)));
    lock.overlay->setVisible(left > 0);
    if (left <= 0) json::into(data_, "c", std::to_string(lock.area), "u") = kAreaClosed;
  }
  // The hidden overlay marks the finished locks, so the loop above and this line go by the same
  // reading of the clock.
  std::erase_if(locks_, [](const Lock& lock) { return !lock.overlay->visible(); });
  if (locks_.empty()) unschedule(call(this, &Page::openTick));
}

void Page::addScoreStrip() {
  scoreStrip_ = addUpperStrip(this, kScoreStrip);
  addStripGround(scoreStrip_);
  const int gained = json::intAt(data_, "m", "tjf");
  const auto addScore = [this](const char* key, int points, float x) {
    addLabel(scoreStrip_, tr(key), {x - 18, 0},
             {.size = 20, .color = kPaleBlue, .anchor = kRightMiddle, .fit = 130});
    addIcon(scoreStrip_, AllianceInstanceUICtrl::kPointsIcon, {x, 0}, {.scale = 0.8f});
    addLabel(scoreStrip_, points, {x + 18, 0}, {.size = 20, .anchor = kLeftMiddle, .fit = 66});
  };
  addScore("allianceIns_getScore", gained, -90);
  // The difference of the two: 500 less 120 gives 380. Widening first lets the negation hold for
  // every int.
  addScore("allianceIns_lastScore", addClamped(json::intAt(data_, "m", "maxjf"), -int64_t{gained}), 150);
}

void Page::goHelpView() {
  openOnHud(SimpleHelpUIController::create("AllianceIns_help", "AllianceIns_helpContent_", 3),
            hud::kInstanceHelp);
}

// --- A stage

void Page::doButtonAction(Node* stage) {
  selected_ = stage->tag();
  const int areaState = json::intAt(areaOf(selected_), "u");
  if (areaState == kAreaOutOfPlay) return hideMeun();
  showStageInfo(areaState);
  enable(enterButton_, areaState == kAreaOpen);
  // 100 below the stage, but not under the strips: y 420 gives 320, while 150 would give 50 and is
  // raised to 86.
  enterButton_->setPosition(stage->position().x, std::max(stage->position().y - 100, kLowestPopup));
  enterButton_->setVisible(true);
  scoreStrip_->setVisible(false);
}

void Page::showStageInfo(int areaState) {
  const bool closed = areaState == kAreaClosed;
  // A share, shown as per cent: 0.25 becomes 25.
  const double destroyed = json::toDouble(json::get(stageOf(selected_), "dPert")) * 100;
  infoStrip_->removeAll();
  addStripGround(infoStrip_);
  addLabel(infoStrip_, tr("AllianceIns_" + std::to_string(selected_)), {-120, 0},
           {.color = kPaleYellow, .fit = 225});
  addLabel(infoStrip_, closed ? tr("AllianceIns_areaNotOpen") : tr("AllianceIns_curSchedule", destroyed),
           {120, 0}, {.size = 22, .color = closed ? kSoftRed : kWhite, .fit = 225});
  // A shrinking begun by scrolled ends in hideMeun; left running, it would hide the strip that has
  // just been filled for the new stage.
  infoStrip_->stopActions();
  infoStrip_->setVisible(true);
  infoStrip_->setScale(0);
  infoStrip_->run(act::scaleTo(kStripSeconds, 1));
}

void Page::hideMeun() {
  if (!enterButton_ || !infoStrip_ || !scoreStrip_) return;
  enterButton_->setVisible(false);
  infoStrip_->setVisible(false);
  scoreStrip_->setVisible(true);
}

void Page::scrolled(ScrollView* view) {
  // While an action runs, growing or shrinking, further scroll events start no second one; without
  // this test each event would add another shrinking.
  if (!infoStrip_ || !infoStrip_->visible() || infoStrip_->actionCount() > 0) return;
  infoStrip_->run(act::sequence(act::scaleTo(kStripSeconds, 0), act::call(call(this, &Page::hideMeun))));
}

bool Page::mayFight() const {
  // Asked again at each step that leads to a battle or costs gold, as the last day can begin while
  // the page is open.
  return !refused({{onLastDay(), "AllianceIns_LastDay"},
                   {ask(ownAccount(), &NetAccount::getPopulation) <= 0, "lacksoldiers"}});
}

void Page::enterBattle() {
  const int areaState = json::intAt(areaOf(selected_), "u"), state = json::intAt(stageOf(selected_), "s");
  if (!mayFight() || refused({{areaState == kAreaClosed, "AllianceIns_Imbisile"},
                              {areaState == kAreaOccupied, "AllianceIns_occupied"},
                              {areaState == kAreaOutOfPlay, ""},
                              {state == kStageInBattle, "AllianceIns_inBattle"},
                              {state == kStageDestroyed, "AllianceIns_destroyed"},
                              {tickets_ <= 0, "AllianceIns_noTicket"}}))
    return;
  // The rest is tested after the refusals above, so gold is not offered for a stage that they
  // would turn down anyway.
  if (coolDownLeft() > 0) return offerCoolDown(false);
  const int id = json::intAt(stageOf(selected_), "id");
  if (refusedAsUnderAttack(NetAPI::shareInstance()->getBattleIDByBuildingLife(id, 0, false, true))) return;
  setVisible(false);
  DvGM::shared()->setIsAllianceFuBen(true);
  DvGM::shared()->gotoGhostHouseByFid(id, false, 0, areaNumber(selected_), stageNumber(selected_));
}

// --- Tickets and the rest between battles

void Page::addTicketsAndCoolDown() {
  constexpr char kStrip[] = "UI/mainui/title_bg.png";
  constexpr LabelLook kText{.size = 20, .anchor = kLeftMiddle, .fit = 140, .z = 4};
  constexpr float kSmall = 0.75f;
  addIcon(this, kStrip, {28, 20}, {.anchor = kBottomLeft, .z = 3});
  ticketLabel_ = addLabel(this, "", {40, 36}, kText);
  // addTicket adds to the count, so it starts from 0: after a reload 3 held and 4 reported would
  // otherwise make 7.
  tickets_ = 0;
  addTicket(json::intAt(data_, "m", "mp"));
  addButton(this, kLitButton, tr("buy"), {236, 42}, call(this, &Page::buyTicket), {.z = 4})->setScale(kSmall);

  if (coolDownLeft() <= 0) return;
  coolDownStrip_ = addGroup(this, 3);
  addIcon(coolDownStrip_, kStrip, {690, 20}, {.anchor = {0.96f, 0}})->setScaleX(-1);
  coolDownLabel_ = addLabel(coolDownStrip_, "", {684, 36}, kText);
  addButton(coolDownStrip_, kLitButton, tr("speedUp"), {878, 42}, call(this, &Page::buyCD))->setScale(kSmall);
  schedule(call(this, &Page::cdTick), kTick);
  cdTick();
}

void Page::addTicket(int count) {
  tickets_ = addClamped(tickets_, count);
  if (ticketLabel_) ticketLabel_->setText(tr("AllianceIns_curTickets", tickets_));
}

void Page::buyTicket() {
  if (!mayFight()) return;
  AllianceInsBuyTicketNode* window = AllianceInsBuyTicketNode::createWithJson(json::get(data_, "m"));
  window->setPosition(window->position() + Point{10, 0});
  openOnHud(window, hud::kOverPanel);
}

void Page::cdTick() {
  // doBuyCD calls this too, and a reload may have left the page without the strip by then.
  if (!coolDownStrip_) return;
  const int left = coolDownLeft();
  if (left > 0) return coolDownLabel_->setText(tr("AllianceIns_battleCD", shortDurationText(left)));
  coolDownStrip_->setVisible(false);
  unschedule(call(this, &Page::cdTick));
}

void Page::buyCD() {
  if (coolDownLeft() > 0 && mayFight()) offerCoolDown(true);
}

void Page::offerCoolDown(bool priceOnButton) {
  // The offer hangs on the main screen and can outlive the page, hence the weak pointer. The price
  // is reckoned at each call, so it follows the time left; kOver stands for a rest that has ended
  // or a page that is gone.
  const auto price = [page = WeakPtr<Page>(this)] {
    return page && page->coolDownLeft() > 0 ? goldForTime(page->coolDownLeft()) : kOver;
  };
  const auto question = [priceOnButton](int gold, const Callback<Node*>& yes) {
    return SmallDialog::creatConfirmCallBack(tr("AllianceIns_buyCD", gold), yes, priceOnButton ? gold : 0);
  };
  offerForGold({price, question, call(this, &Page::doBuyCD)}, MainUICtrl::shareMainUICtrl(), {.z = 12});
}

void Page::doBuyCD() {
  // Reckoned anew at the moment of paying, since time has passed since the question was shown.
  const int gold = goldForTime(coolDownLeft());
  if (!mayFight() || !DvGM::shared()->checkGoldShowOnUICtrl(gold, nullptr)) return;
  DvGM::shared()->payGoldOnUICtrl(gold);
  // With "st" at 0 no rest is left, so the cdTick below takes the strip away and enterBattle no
  // longer stops at the offer, without waiting for a reply.
  json::into(data_, "m", "st") = 0;
  NetAPI::shareInstance()->sendspeedFubenSt();
  cdTick();
}
