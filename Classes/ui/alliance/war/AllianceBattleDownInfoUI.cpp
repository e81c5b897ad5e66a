/*
 * Shows the selected base in one of two forms and starts what the player can do with it. Before
 * the fighting, an own base lists its contributed troops and can be given more; from then on the
 * panel shows the owner's attacks, the best attack and, for an enemy base, the reward and the
 * attack button. Both forms begin with addBoard, which stores the record that the later steps
 * read. Attack and visit set their flags in DvGM and then leave through leaveFor.
 */
#include "Classes/ui/alliance/war/AllianceBattleDownInfoUI.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/alliance/war/WarPieces.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/UnitKeys.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

using Panel = AllianceBattleDownInfoUI;

constexpr Size kCard{87, 107};
constexpr char kPlainButton[] = "vip_button.png";
constexpr float kButtonWidth = 134;

// Where the owner's first and second attack are written, from the middle of the window.
constexpr struct {
  float caption, name, stars, share;
} kColumns[] = {{.caption = -190, .name = -240, .stars = -100, .share = -60},
                {.caption = 20, .name = -20, .stars = 120, .share = 130}};

void addStars(Node* parent, Point first, int lit) {
  // Stars stand 28 apart and are lit from the left: with lit at 2, those at 0 and 28 are lit and
  // the one at 56 is black.
  for (int i = 0; i < kStarsOfABase; ++i)
    addIcon(parent, i < lit ? "icon_star_light.png" : "icon_star_black.png",
            first + Point{28.0f * static_cast<float>(i), 0}, {.scale = 0.75f, .z = 2});
}

void addAttacker(Node* parent, const Json::Value& attack, Point place) {
  addForeignText(parent, json::textAt(attack, "name"), place,
                 {.size = 18, .anchor = kLeftMiddle, .fit = 120});
}

void addShare(Node* parent, const Json::Value& share, Point place) {
  // The share arrives as a fraction, so 0.5 is written as 50%.
  addLabel(parent, formatText("%d%%", truncated(json::toDouble(share) * 100)), place,
           {.size = 18, .fit = 54});
}

}  // namespace

// "used" and "max" are totals and overwrite the old values, while the counts in "bds" are
// additions. With 10 troops of a kind and level on record, a count of 5 makes 15 there and also
// raises bArm by 5. The same reply must therefore be applied just once to a record; the tile and
// the panel each hold a copy and each apply it to their own.
void noteContribution(Json::Value& record, const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  json::into(record, "areArm") = json::intAt(data, "used");
  json::into(record, "maxArm") = json::intAt(data, "max");
  for (const std::string& kind : json::members(json::get(data, "bds")))
    for (const std::string& level : json::members(json::at(data, "bds", kind))) {
      const int count = json::intAt(data, "bds", kind, level);
      for (Json::Value* sum : {&json::into(record, "addArm", kind, level), &json::into(record, "bArm")})
        *sum = addClamped(json::toInt(*sum), count);
    }
}

Point Panel::at(float x, float y) const { return {width() / 2 + x, warBoardSize().height + y}; }

void Panel::addBoard(const Json::Value& record) {
  record_ = record;
  setTouchPriority(priority::kOnMap - 1, true);
  setTouchEnabled(true);
  board_ = addWarBoard(this, at(0, 30), {2.8f, 2.4f});
  // The heading comes from the selected tile and not from the record, because the base's number is
  // found in the tile's tag.
  addForeignText(this, ask(DvGM::shared()->getSelectAllianceItem(), &AllianceBattleBuildItem::title),
                 at(0, 125),
                 {.size = 20,
                  .color = json::boolAt(record, "myTeam") ? kPaleYellow : kSoftRed,
                  .fit = 460,
                  .outlined = true});
}

// A tap that misses a button is not meant for the base behind it.
bool Panel::touchBegan(Touch* touch) { return visible() && board_ && board_->contains(touch->location); }

void Panel::addAction(const char* picture, const char* key, Point place, void (Panel::*action)()) {
  DVMenuItem* button = addButton(this, {picture}, "", place, call(this, action));
  // Wider pictures shrink to 134 and narrower ones keep their size. The text is enlarged by the
  // inverse, since it shrinks with the button: a width of 268 gives scale 0.5 and text size 44,
  // which appears as 22.
  const float scale = kButtonWidth / std::max(button->width(), kButtonWidth);
  addButtonText(button, tr(key), 22 / scale);
  button->setScale(scale);
}

// --- Before the fighting

void Panel::initWithJson(const Json::Value& record) {
  addBoard(record);
  // An enemy base gets the visit button alone, centred. It has neither troop count nor list, which
  // callbacktorefresh relies on.
  if (!json::boolAt(record, "myTeam"))
    return addAction(kPlainButton, "ABvisit", at(0, 70 - warBoardSize().height / 2), &Panel::dovisit);
  addAction(kPlainButton, "ABvisit", at(160, 55), &Panel::dovisit);
  addAction(kPlainButton, "ABcontribute", at(-160, 55), &Panel::docontributeSoldier);
  addLabel(this, tr("ABcallHelp"), at(-220, 95), {.size = 20, .anchor = kLeftMiddle, .fit = 440});
  // Left empty here; showTroops finds it by its tag and fills it, so label and list must both
  // exist before that call.
  addLabel(this, "", at(-40, 55), {.size = 20, .fit = 90, .tag = kTroopCount});
  troopList_ =
      addList(this, {width() / 2 - 215, 16, 460, 108}, kCard, 0, call(this, &Panel::fillTroopCell), 3);
  troopList_->setDirection(ScrollView::Direction::Horizontal);
  showTroops();
}

void Panel::showTroops() {
  child<Label>(kTroopCount)
      ->setText(amountText("%d/%d", json::intAt(record_, "areArm"), json::intAt(record_, "maxArm")));
  const Json::Value& given = json::get(record_, "addArm");
  // Rebuilt from the whole record on each refresh, with one entry for each pair of kind and level:
  // a kind present at levels 1 and 3 takes two cards.
  troops_.clear();
  for (const std::string& kind : json::members(given))
    for (const auto& [level, count] : json::numbered(json::get(given, kind)))
      troops_.push_back({kind, level, json::toInt(*count)});
  // Sorted by the unit's number alone; a stable sort keeps the levels of one kind in the order
  // they were added.
  std::ranges::stable_sort(troops_, {}, [](const Troops& troops) { return unitNumber(troops.kind, 'c'); });
  // Comes last because fillTroopCell indexes troops_ without a check, so the count must match the
  // finished vector.
  troopList_->setCount(static_cast<int>(std::ssize(troops_)));
}

void Panel::fillTroopCell(TableCell* cell, int index) {
  const Troops& troops = troops_[static_cast<size_t>(index)];
  Sprite* card = addUnitCard(cell, troops.kind, {kCard.width / 2, kCard.height / 2});
  addLevelStar(card, troops.level, {kCard.width - 2, 0})->setAnchor(1, 0);
  addLabel(card, amountText("x%d", troops.count), {kCard.width / 2, kCard.height - 3},
           {.size = 19, .anchor = {0.5f, 1}, .fit = 76, .z = 3});
}

void Panel::docontributeSoldier() {
  const int owner = json::intAt(record_, "id"), given = json::intAt(record_, "bArm");
  // With 42 of 50 places taken, room is 8. The count is widened to 64 bits before the minus sign,
  // as negating the smallest int would overflow.
  const int room = addClamped(json::intAt(record_, "maxArm"), -int64_t{json::intAt(record_, "areArm")});
  // The list's conditions are all evaluated before refused is called, so a later one can't rely on
  // an earlier one having stopped the action.
  if (refused({{busy_, ""},
               {DvGM::shared()->getIsWatcher(), "ABwatcherdesc"},
               {isOwnId(owner), "ABcontributeerro"},
               {room <= 0, "ABcontributeMaxNumErro"},
               {given >= AllianceDonateSoldierNode::kMostDonations, "ABcontributeNumErro"}}))
    return;
  // Both limits go along: the places left in the base and what has already been given to it.
  AllianceDonateSoldierNode* donation = AllianceDonateSoldierNode::create(room, given);
  donation->setMId(owner);
  donation->setAnchor(0.5f, 0);
  donation->setPosition(width() / 2, 250);
  replaceOnHud(donation, hud::kDonation);
}

void Panel::callbacktorefresh(const Json::Value& reply) {
  // The count label exists only on an own base before the fighting. Other forms of the panel
  // ignore the reply, as showTroops uses label and list without checking them.
  if (!child(kTroopCount)) return;
  noteContribution(record_, reply);
  showTroops();
}

// --- From the fighting on

void Panel::initWithBattleJson(const Json::Value& record) {
  addBoard(record);
  // "f" holds the owner's attacks under the keys "1" and "2"; either may be empty, and
  // addAttackOfOwner then writes a text in place of the result.
  addAttackOfOwner("ABFitstAttack", json::at(record, "f", "1"), 0);
  addAttackOfOwner("ABSecondAttack", json::at(record, "f", "2"), 1);
  addBestAttack(json::get(record, "bestReport"));
  if (json::boolAt(record, "myTeam"))
    return addAction(kPlainButton, "ABvisit", at(90, 30 - warBoardSize().height / 2), &Panel::dovisit);
  // Reached for an enemy base only, since the own side has returned with just a visit button.
  addReward();
  addAction("daily_button.png", "replay.attack", at(160, 15), &Panel::doAttack);
  addAction(kPlainButton, "ABvisit", at(160, -60), &Panel::dovisit);
}

void Panel::addAttackOfOwner(const char* caption, const Json::Value& attack, int column) {
  const auto& x = kColumns[column];
  addLabel(this, tr(caption), at(x.caption, 85), {.size = 20, .color = kWarCaption, .fit = 96});
  if (json::isEmpty(attack)) {
    addLabel(this, tr("ABDoNotUse"), at(x.caption, 65),
             {.size = 16, .color = kPaleYellow, .anchor = {0.5f, 0.7f}, .fit = 120});
    return;
  }
  addAttacker(this, attack, at(x.name, 60));
  addStars(this, at(x.stars, 85), json::intAt(attack, "s"));
  addShare(this, json::get(attack, "p"), at(x.share, 58));
}

void Panel::addBestAttack(const Json::Value& attack) {
  if (json::isEmpty(attack)) return;
  // Stands below the owner's first attack and borrows that column's places. Its share is under
  // "pt", whereas the owner's attacks use "p".
  const auto& x = kColumns[0];
  addLabel(this, tr("ABbestAttack"), at(x.caption, 30), {.size = 18, .color = kWarCaption, .fit = 116});
  addAttacker(this, attack, at(x.name, 7));
  addStars(this, at(x.stars, 30), json::intAt(attack, "s"));
  addShare(this, json::get(attack, "pt"), at(-80, 5));
}

void Panel::addReward() {
  addLabel(this, tr("ABbattlereward"), at(20, 30), {.size = 20, .color = kWarCaption, .fit = 96});
  // Rows go down by 30 from -5, so the second is at -35. Amounts are right-aligned at 60 to end
  // beside the icon at 75.
  float y = -5;
  for (const Resource resource : kResources) {
    addIcon(this, iconOf(resource), at(75, y), {.scale = 0.6f});
    addLabel(this, json::intAt(record_, "eventResource", keyOf(resource)), at(60, y),
             {.size = 20, .anchor = kRightMiddle, .fit = 90});
    y -= 30;
  }
}

// --- To the base

void Panel::doAttack() {
  DvGM* game = DvGM::shared();
  // The phase is asked again because the fighting may have ended while the panel was open.
  if (refused({{busy_, ""},
               {warPhase() > kWarFighting, "ABbattleend"},
               {game->getIsWatcher(), "ABwatcherdes"},
               {ask(ownAccount(), &NetAccount::getPopulation) <= 0, "lacksoldiers"},
               {ask(game->getAllianceBattle(), &AllianceBattleBody::getAttackNum) <= 0, "ABattackNumNull"}}))
    return;
  // The server is asked about this base only after the local conditions have passed.
  if (refusedAsUnderAttack(NetAPI::shareInstance()->armisbeingAttack(json::intAt(record_, "id")))) return;
  // Set before leaveFor, which starts the change to the base at once.
  game->setIsAllianceBattleField(true);
  leaveFor(false);
}

void Panel::dovisit() {
  if (busy_) return;
  DvGM::shared()->setIsAllianceBattleFieldVisit(true);
  DvGM::shared()->setVisit(true);
  leaveFor(true);
}

void Panel::leaveFor(bool visit) {
  // Nothing in this class sets it back: once the way to a base has begun, further taps on attack,
  // visit or contribute are refused by this panel.
  busy_ = true;
  DvGM* game = DvGM::shared();
  game->setIsAllianceBattle(false);
  // The selection is dropped before the map is left, so it doesn't carry over to the base.
  game->setSelectAllianceItem(nullptr);
  game->gotoGhostHouseByFid(json::intAt(record_, "id"), visit, 0, 0, 0);
}
