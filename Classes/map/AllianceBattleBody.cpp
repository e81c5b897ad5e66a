/*
 * Builds and refreshes the map of an alliance war from the server's replies. The reply is stored
 * whole, and the teams, the map's size and each member's record are read from it again when
 * needed. Every member number has an item on each side, tied to its record by the item's tag, so a
 * refresh refills the items in place instead of laying them out again. The war's phase decides
 * where the view starts and whether the sign-up page opens. A reply without war data clears the
 * map and leads back to that page.
 */
#include "Classes/map/AllianceBattleBody.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/alliance/war/AllianceBattleApplyUICtrl.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/alliance/war/AllianceBattleInfoUICtrl.h"
#include "Classes/ui/alliance/war/AllianceBattleReportUICtrl.h"
#include "Classes/ui/alliance/war/AllianceBattleUpInfoUI.h"
#include "Classes/ui/alliance/war/WarPieces.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr int kWarHudTag = 101, kWarButtonsTag = 127;

// A row of ground holds two lines of five members; the first members stand at the top.
constexpr int kLine = 5, kSlots = 10;
// The vertical distance between two lines of five; a row of ground is therefore 1024 high.
constexpr float kLineHeight = 512, kMiddle = 480;

}  // namespace

// What differs between the two sides, so that the same code can lay out, fill and search either.
// Slots 0 to 4 serve the upper line of a row and 5 to 9 the lower one; addItems shifts the lower
// line down by kLineHeight, so those points are written 512 too high.
struct AllianceBattleBody::Team {
  bool own;
  const char* key;
  int tagBefore;  // an item's tag is this plus its member's number
  Point slots[kSlots];
};

const AllianceBattleBody::Team AllianceBattleBody::kOwn{true,
                                                        "myTeam",
                                                        AllianceBattleBuildItem::kOwnTags,
                                                        {{160, 920},
                                                         {320, 878},
                                                         {380, 736},
                                                         {100, 684},
                                                         {190, 552},
                                                         {380, 990},
                                                         {100, 918},
                                                         {240, 826},
                                                         {410, 784},
                                                         {150, 692}}};
const AllianceBattleBody::Team AllianceBattleBody::kEnemy{false,
                                                          "enTeam",
                                                          AllianceBattleBuildItem::kEnemyTags,
                                                          {{640, 850},
                                                           {880, 778},
                                                           {580, 646},
                                                           {780, 554},
                                                           {660, 502},
                                                           {570, 870},
                                                           {720, 838},
                                                           {860, 816},
                                                           {770, 664},
                                                           {640, 602}}};

// The phase and the attack count are not yet known while init runs; readState sets them in
// initwithGameID, which needs the map layer to exist because it adds the items there.
AllianceBattleBody* AllianceBattleBody::createWithGameIDAndAttackLevel(const Json::Value& reply) {
  AllianceBattleBody* body = ReleasePool::add(new AllianceBattleBody);
  body->setInfoJson(reply);  // the map takes its size from it
  DvGM::shared()->setCurPlace(kPlaceAllianceWar);
  DvGM::shared()->setAllianceBattle(body);
  if (!body->init()) return nullptr;
  body->initwithGameID(reply);
  body->mapLayer_->loadBg(1);
  return body;
}

// Empty when the reply has no war to show. Both the first build and the refresh decide by this
// whether there are teams.
const Json::Value& AllianceBattleBody::war() const { return json::at(InfoJson_, "d", "info", "buluoinfo"); }

const Json::Value& AllianceBattleBody::members(const Team& team) const {
  return json::at(war(), "teamInfo", team.key, "teaminfo");
}

// Rounds up and never goes below one row: 0 or 10 members give 1, 11 give 2. The own team's size
// sets the ground for both sides.
int AllianceBattleBody::mapRows() const {
  return std::max(1, (json::size(members(kOwn)) + kSlots - 1) / kSlots);
}

// Has to run before any item is filled or the HUD is built, as both use the phase stored here.
void AllianceBattleBody::readState(const Json::Value& reply) {
  setInfoJson(reply);
  setStepForBattle(json::intAt(reply, "d", "flag"));
  setAttackNum(json::intAt(reply, "d", "myfightNum"));
}

void AllianceBattleBody::initwithGameID(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  readState(reply);
  DvGM::shared()->setIsWatcher(json::boolAt(data, "watch"));
  // Drops a selection left from an earlier war map, whose item does not belong to this body.
  DvGM::shared()->setSelectAllianceItem(nullptr);
  addHud();
  if (!json::isEmpty(war())) {
    addItems(kOwn);
    addItems(kEnemy);
    // Comes after both teams are added, because it searches their items.
    lookAtFirst();
  }
  // In the other phases the page opens only for a player who does not fight, which is when "bm" is
  // 0 or "myFlag" is 1.
  const bool fights = json::intAt(data, "bm") != 0 && json::intAt(data, "myFlag") != 1;
  const int phase = json::intAt(data, "flag");  // not StepForBattle: the upper bar may have moved that on
  if (phase == kWarSignUp || phase == kWarOver || !fights) showApplyPage(reply);
}

void AllianceBattleBody::refreshwithJson(const Json::Value& reply) {
  readState(reply);
  if (json::isEmpty(war())) return awaitNextRound(reply);
  for (const Team* team : {&kOwn, &kEnemy})
    for (AllianceBattleBuildItem* item : itemsOf(*team)) {
      // The items themselves stay, with their tags and places; only their content is rebuilt from
      // the new reply.
      item->removeAll();
      fill(item, *team);
    }
  if (auto* bar = onHud<AllianceBattleUpInfoUI>(hud::kWarUpperBar)) {
    bar->removeAll();
    bar->initWithJson(json::get(reply, "d"));
  }
  AllianceBattleBuildItem* selected = DvGM::shared()->getSelectAllianceItem();
  // The details are drawn again from the refilled item, but only while the panel is visible, so
  // that a refresh does not reopen what the player has closed.
  if (selected && ask(onHud(hud::kWarLowerPanel), &Node::visible)) selected->showinfoUI();
}

// The next round has no teams yet.
void AllianceBattleBody::awaitNextRound(const Json::Value& reply) {
  // itemsOf returns a list of its own, so removing items does not disturb the loop. items_ holds
  // weak pointers, and those of destroyed items are skipped from then on.
  for (const Team* team : {&kOwn, &kEnemy})
    for (AllianceBattleBuildItem* item : itemsOf(*team)) item->removeFromParent();
  for (const int panel : {hud::kWarLowerPanel, hud::kWarUpperBar}) removeFromHud({0, panel});
  showApplyPage(reply);
}

// --- Members

void AllianceBattleBody::addItems(const Team& team) {
  // Fills whole rows and hides the surplus: 13 own members give 2 rows, 4 lines and 20 items a
  // side, of which 13 are visible. The own team's size is used for the enemy too.
  const int lines = 2 * mapRows(), size = json::size(members(kOwn));
  for (int i = 0; i < lines * kLine; ++i) {
    AllianceBattleBuildItem* item = AllianceBattleBuildItem::create();
    // The tag must be set before fill, which finds the member's record by it. Numbers start at 1.
    item->setTag(team.tagBefore + i + 1);
    item->setVisible(i < size);
    fill(item, team);
    // The top line gets the greatest offset. With 2 rows, item 0 is raised by 2 * 512 to y 1944,
    // item 5 by 512 to 1502, item 10 stays at 920 and item 15 is lowered by 512 to 478 (own team).
    item->setPosition(team.slots[i % kSlots] +
                      Point{0, static_cast<float>(lines - 2 - i / kLine) * kLineHeight});
    mapLayer_->add(item, -1);
    // The side's flag is the index: false, the enemy, is 0 and true is 1.
    items_[team.own].emplace_back(item);
  }
}

void AllianceBattleBody::fill(AllianceBattleBuildItem* item, const Team& team) {
  // A copy, because "myTeam" is added to it and the stored reply must stay as it came. An item
  // tagged kOwnTags + 3 gets the record "3".
  Json::Value member = json::get(members(team), std::to_string(item->tag() - team.tagBefore));
  json::into(member, "myTeam") = team.own ? 1 : 0;
  // The side and the phase are set first, so that they are in place when initWithJson builds the
  // item.
  item->setIsselfAliance(team.own);
  item->setstep(StepForBattle_);
  item->initWithJson(member);
}

// Leaves out items that no longer exist, so callers may use the pointers without a test, but
// should not keep them.
std::vector<AllianceBattleBuildItem*> AllianceBattleBody::itemsOf(const Team& team) const {
  std::vector<AllianceBattleBuildItem*> items;
  for (AllianceBattleBuildItem* item : items_[team.own])
    if (item) items.push_back(item);
  return items;
}

std::vector<AllianceBattleBuildItem*> AllianceBattleBody::getItems() const { return itemsOf(kOwn); }

// Compares ids in the latest reply, not in the item. Hidden items are passed over, since they only
// fill up the last row.
AllianceBattleBuildItem* AllianceBattleBody::findMember(const Team& team, int id) const {
  for (AllianceBattleBuildItem* item : itemsOf(team))
    if (item->visible() &&
        json::intAt(members(team), std::to_string(item->tag() - team.tagBefore), "id") == id)
      return item;
  return nullptr;
}

// Shows the player's own base while the war is prepared, and the one that he is advised to attack while it is
// fought; a watcher starts at the bottom.
void AllianceBattleBody::lookAtFirst() {
  if (DvGM::shared()->getIsWatcher()) return mapLayer_->centerOnPoint({kMiddle, 0});
  AllianceBattleBuildItem* base = nullptr;
  if (StepForBattle_ == kWarPreparation) base = findMember(kOwn, ask(ownAccount(), &NetAccount::getGameId));
  if (StepForBattle_ == kWarFighting) base = findMember(kEnemy, json::intAt(InfoJson_, "d", "recommend"));
  // Without a match, or in any other phase, the view stays where it is.
  if (!base) return;
  if (StepForBattle_ == kWarFighting) base->bestattackaction();
  mapLayer_->centerOnPoint(base->position());
}

// --- The HUD

void AllianceBattleBody::addHud() {
  // Without a HUD the map still works; the buttons are simply not made.
  mainUI_ = MainUICtrl::create();
  if (!mainUI_) return;
  for (int badge : {hud::kLogBadge, hud::kNewLogBadge}) showOnHud(badge, false);
  Menu* menu = addMenu(mainUI_, 0, 2, kWarButtonsTag);
  addButton(menu, {"mainui_btn_active.png"}, "", {40, 163}, call(this, &AllianceBattleBody::doInfoMenu));
  addButton(menu, {"icon_log.png"}, "", {mainUI_->width() - 70, mainUI_->height() - 80},
            call(this, &AllianceBattleBody::doBattleReportMenu));
  // During sign-up the war buttons and the home menu are hidden, as the sign-up page opens over
  // the map.
  if (StepForBattle_ == kWarSignUp) {
    menu->setVisible(false);
    showOnHud(hud::kHomeMenu, false);
  }
  addToScene(mainUI_, kHudZ, kWarHudTag);
}

void AllianceBattleBody::doInfoMenu(Node* sender) {
  openOnHud(AllianceBattleInfoUICtrl::create(), hud::kWarHelp);
}
void AllianceBattleBody::doBattleReportMenu(Node* sender) {
  openOnHud(AllianceBattleReportUICtrl::create(), hud::kWarReport);
}
void AllianceBattleBody::showApplyPage(const Json::Value& reply) {
  openOnHud(AllianceBattleApplyUICtrl::create(reply), hud::kOverPanel);
}

// A finger on the map closes the details of the selected member.
bool AllianceBattleBody::touchBegan(Touch* touch) {
  noteScreenAction();
  // The panel is hidden, not removed, and the item stays selected in DvGM; only its mark goes.
  // That is why refreshwithJson asks whether the panel is visible. This happens even if the
  // tutorial then refuses the touch.
  if (Node* details = onHud(hud::kWarLowerPanel); details && details->visible()) {
    details->setVisible(false);
    if (AllianceBattleBuildItem* selected = DvGM::shared()->getSelectAllianceItem())
      selected->refreshIsSelect(false);
  }
  return tutorialAllowsTouch();
}
