/*
 * Shows what the next level of a building costs and brings, and starts the upgrade.
 * pushLayerWithBuilding runs the steps in order: initUICtrl builds the part common to most
 * buildings, the panel goes onto the HUD, and showMenuWithBuilding adds what depends on the kind.
 * The amount on show is kept in shownPrice_; follow() checks it once a second and upLevel() checks
 * it again on a tap. If it no longer holds, a fresh panel takes this one's place instead of an
 * upgrade starting.
 */
#include "Classes/ui/main/UpgradeUIController.h"

#include "Classes/STL/DVScrollView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/ui/common/UnitKeys.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"

// Where time and price stand in the field at the bottom. During the upgrade event the usual ones are struck
// out, and the event's lower ones stand beside them.
struct UpgradeUIController::Layout {
  float fieldHeight, fieldMiddle;
  Point caption, time, eventTime;
  Point cost, usualCost, eventCost;
  float eventScale;  // of the two buttons
};

namespace {

using Layout = UpgradeUIController::Layout;
constexpr Layout kPlain{.fieldHeight = 170,
                        .fieldMiddle = 130,
                        .caption = {345, 190},
                        .time = {345, 150},
                        .eventTime = {345, 90},
                        .cost = {650, 150},
                        .usualCost = {650, 163},
                        .eventCost = {650, 93},
                        .eventScale = 0.8f};
// Here the strip of buildings that the new level unlocks takes the upper half.
constexpr Layout kHeadquarters{.fieldHeight = 269,
                               .fieldMiddle = 160,
                               .caption = {310, 112},
                               .time = {310, 82},
                               .eventTime = {310, 46},
                               .cost = {650, 72},
                               .usualCost = {560, 72},
                               .eventCost = {750, 72},
                               .eventScale = 0.9f};

void strikeOut(Node* parent, Point place) { addIcon(parent, "UI/saleIcon.png", place, {.z = 10}); }

// One number stands for the whole price, so that costsAsShown can compare by it. A positive csv
// takes precedence over the resources.
int amountOf(const BuildingPrice& price) { return price.csv > 0 ? price.csv : price.cost().amount; }

}  // namespace

UpgradeUIController::UpgradeUIController() = default;
UpgradeUIController::~UpgradeUIController() = default;
DVBuilding* UpgradeUIController::getM_building() const { return building_; }
void UpgradeUIController::setM_building(DVBuilding* building) { building_ = building; }

void UpgradeUIController::pushLayerWithBuilding(DVBuilding* building, int type) {
  // The pool holds the new panel until the HUD takes it over. The slot is the same for each of
  // them, which is how follow() can exchange an outdated panel for a new one.
  auto* panel = ReleasePool::add(new UpgradeUIController);
  panel->initUICtrl(building);
  replaceOnHud(panel, hud::kUpgradePanel);
  panel->showMenuWithBuilding(building, type);
}

bool UpgradeUIController::initUICtrl(DVBuilding* building) {
  if (!initFrame()) return false;
  building_ = building;
  // The hero hall gets neither price nor timer; showMenuWithBuilding fills its panel with the hero
  // instead.
  if (building->is(Category::HeroHall)) return true;
  const int level = building->getLevel() + 1;
  const BuildingPrice price = BuildingPrice::of(building->levelEntry(level));
  const bool headquarters = building->is(Category::Basement) || building->is(Category::AllianceBasement);
  const Layout& layout = headquarters ? kHeadquarters : kPlain;
  addTitle(tr("upgradeTitle", level));
  // The portrait's height is the upper edge of the field: 130 + 85 = 215 in the plain layout,
  // 294.5 for a headquarters.
  addPortrait(building, level, 400, layout.fieldMiddle + layout.fieldHeight / 2);
  addLabel(this, tr(building->kindKey()), {250, 540}, {.size = 28, .fit = 410, .z = 6});
  addFrame(this, Style::Field, {900, layout.fieldHeight}, {480, layout.fieldMiddle}, {.z = 2});
  // What may be required is a level of the headquarters, so a headquarters itself shows no such
  // notice.
  if (!headquarters) addRequirement(building->levelEntry(level));
  addTime(price.time, layout);
  addCost(price, layout);
  // Read through ofNextLevel, as in costsAsShown, and not from the price above, so that like is
  // compared with like.
  shownPrice_ = amountOf(BuildingPrice::ofNextLevel(building));
  schedule(call(this, &UpgradeUIController::follow), 1);
  return true;
}

// The event goes by the level of the headquarters, which may rise under the panel.
bool UpgradeUIController::costsAsShown() const {
  // Type 0 marks a panel that is closing. Calling its price unchanged keeps follow() from opening
  // a new one.
  if (!building_ || getType() == 0) return true;
  const int now = amountOf(BuildingPrice::ofNextLevel(building_));
  return now == 0 || now == shownPrice_;  // 0: there is no further level
}

void UpgradeUIController::follow() {
  if (!costsAsShown()) pushLayerWithBuilding(building_, getType());
}

void UpgradeUIController::addRequirement(const Json::Value& next) {
  const bool alliance = DvGM::shared()->getIsAlliance();
  // Without an entry the need is 0, which a level of 0 or more meets, so no notice appears. A need
  // of 5 at level 4 shows it. The notice does not hold back the cost buttons, which are added
  // either way.
  const int needed = json::intAt(next, "_need", alliance ? "abasement.abasement" : "basement.basement", 0);
  if (ask(shownBuildingSystem(),
          alliance ? &DVBuildingSystem::getABasementLevel : &DVBuildingSystem::getBasementLevel) >= needed)
    return;
  addIcon(this, "UI/lvUpBG.png", {250, 262}, {.z = 5});
  addLabel(this, tr(alliance ? "AllianceSkillBuildingUnlockNeedBasement" : "upgradeBasementTo", needed),
           {250, 262}, {.size = 27, .color = kPaleBlue, .fit = 410, .z = 6});
}

void UpgradeUIController::addTime(int seconds, const Layout& layout) {
  const auto addBox = [&](int shown, Point place) {
    addIcon(this, borrowed("UI/TransparentBox.png"), place, {.z = 6});
    addLabel(this, jobTimeText(shown), place, {.size = 27, .fit = 194, .z = 6});
  };
  addLabel(this, tr("upgradeNeedTime"), layout.caption, {.size = 20, .fit = 260, .z = 6});
  addBox(seconds, layout.time);
  // An upgrade that takes no time has nothing to shorten, so its box is not struck out even during
  // the event.
  if (seconds == 0 || !getIsFullSpeedUpgradeOpen()) return;
  strikeOut(this, layout.time);
  // A share of 0.5 would turn 3600 seconds into 1800; fractions of a second are dropped.
  addBox(truncated(seconds * static_cast<float>(fullSpeedShare(UpgradeShare::Time))), layout.eventTime);
}

void UpgradeUIController::addCost(const BuildingPrice& price, const Layout& layout) {
  const auto offer = [&](const char* kind, int amount, int owned, Point place) {
    return addCostButton(this, kind, amount, place, call(this, &UpgradeUIController::upLevel), {.z = 6},
                         owned);
  };
  // A price is shown in a single resource: ra if it asks for some, else rb. If that amount is 0,
  // the alliance's csv is tried, and a price without csv gets no button.
  const Resource paid = price.resources.ra != 0 ? Resource::ra : Resource::rb;
  const int amount = price.resources[paid], owned = stockOf(ownAccount(), paid);
  if (amount == 0) {
    if (price.csv != 0)
      offer("csv", price.csv, ask(currentAccount(false), &NetAccount::getAllianceCsv), layout.cost);
    return;
  }
  if (!getIsFullSpeedUpgradeOpen()) return void(offer(keyOf(paid), amount, owned, layout.cost));
  // The usual price is there to be compared, not paid. INT_MAX as the stock means it cannot exceed
  // what is owned, and the button is disabled below.
  DVMenuItem* usual = offer(keyOf(paid), amount, INT_MAX, layout.usualCost);
  usual->setEnabled(false);
  usual->setScale(layout.eventScale);
  // Added to the button and not to the panel, so the stroke shrinks along with it.
  strikeOut(usual, {130, 40});
  const int less = price.withShare(fullSpeedShare(UpgradeShare::Resources)).resources[paid];
  offer(keyOf(paid), less, owned, layout.eventCost)->setScale(layout.eventScale);
}

void UpgradeUIController::showMenuWithBuilding(DVBuilding* building, int type) {
  // Comes first because costsAsShown takes type 0 for a closed panel; from here on the price is
  // really followed.
  setType(type);
  if (const auto* hall = dynamic_cast<DVHeroHall*>(building))
    return addHero(hall->ownHero(), HeroAttNode::kAtRest);
  addRows(upgradeRows(building, type));
  const int level = building->getLevel() + 1;
  const std::string number = std::to_string(level);
  const Json::Value& unlocked = json::get(building->levelEntry(level), "unlock");
  if (type == kPanelBasement || type == kPanelAllianceBasement) {
    // The strip compares the unlocks of the present level with those of the next, so it can tell
    // what is added.
    addUnlockStrip(unlocksBetween(json::get(building->levelEntry(level - 1), "unlock"), unlocked));
  } else if (type == kPanelBarracks) {
    const bool special = building->getName() == "b2";
    // The level is appended as text: level 3 gives "c3", or "c103" in the building named "b2".
    const std::string troop = (special ? "c10" : "c") + number;
    addUnitBox(tr(special ? "barrack2unlocksoldier" : "barrackunlocksoldier", level), troop,
               "soldiers.name." + troop, 430, 400);
  } else if (type == kPanelMissileBase) {
    addUnitBox(tr("missileunlock", level), "m" + number, "missile.name.m" + number, 400, 380);
  } else if (type >= kPanelAllianceProducer && type <= kPanelAllianceBattleBase) {
    // The condition is a range over the panel kinds, so a kind placed between its two ends would
    // get this box too.
    addSkillBox(unlocked, level);
  }
}

void UpgradeUIController::addUnlockStrip(const std::vector<Unlock>& unlocks) {
  constexpr Rect kStrip{38, 130, 884, 160};
  auto* strip = DVScrollView::create(kStrip.size());
  strip->setDirection(ScrollView::Direction::Horizontal);
  strip->setPosition(kStrip.origin());
  add(strip, 6);
  float x = 0;
  for (const Unlock& unlock : unlocks) {
    Sprite* tile = addIcon(strip, "head_bg.png", {x, 0}, {.anchor = {0, 0}});
    addIcon(tile, borrowed("UI/buildings/" + unlock.kind + "_1.png"), {tile->width() / 2, tile->height() / 2},
            {.scale = 0.55f});
    if (unlock.isNew) addLabel(tile, "NEW", {50, 130}, {.size = 30, .color = kPaleYellow, .z = 2});
    addLabel(tile, "x" + amountText(unlock.more), {140, 28}, {.size = 30, .anchor = {1, 0.5f}, .z = 2});
    // At the end x is the width of the whole content. Tiles 150 wide take 152 each: five make 760
    // and fit into 884, six make 912 and switch scrolling on.
    x += tile->width() + 2;
  }
  strip->setContentExtent({x, kStrip.height});
  strip->setScrollEnabled(x > kStrip.width);
}

void UpgradeUIController::addUnitBox(const std::string& caption, const std::string& unit,
                                     const std::string& name, float captionY, float top) {
  if (!I18N::getInstance()->has(name)) return;  // a level without a unit of its own
  addLabel(this, caption, {709, captionY}, {.fit = 430, .z = 6});
  // Card and name hang below the given top: for 400 the card is at 346 and the name starts at 290.
  addUnitCard(this, unit, {709, top - 54});
  addLabel(this, tr(name), {709, top - 110},
           {.size = 20, .color = kPaleBlue, .anchor = {0.5f, 1}, .fit = 430, .z = 6});
}

void UpgradeUIController::addSkillBox(const Json::Value& skills, int level) {
  addLabel(this, tr("AllianceSkillBuildingUnlock", level, level), {709, 450}, {.fit = 430, .z = 6});
  const std::vector<std::string> keys = json::members(skills);
  // The caption is already in place and stays even if the level unlocks no skill. A key shorter
  // than two characters has no number to read.
  if (keys.empty() || keys.back().size() < 2) return;
  addIcon(this, "UI/skill/skill_" + keys.back() + ".png", {709, 380});
  // Up to two characters after the first form the number, without leading zeros: a key such as
  // "a07" leads to "AllianceSkill_7". Of several skills, the last is shown.
  addLabel(this, tr("AllianceSkill_" + std::to_string(json::toInt(keys.back().substr(1, 2)))), {709, 320},
           {.size = 20, .color = kPaleBlue, .anchor = {0.5f, 1}, .fit = 430, .z = 6});
}

void UpgradeUIController::upLevel(Node* sender) {
  // If the price has changed since it was drawn, the tap renews the panel and buys nothing, so the
  // player sees the new amount before paying it.
  if (!costsAsShown()) return follow();
  if (DVWorkerSystem* builders = shownWorkers(); builders && building_) builders->upLevel(building_);
  closeMenu(sender);
}

void UpgradeUIController::doCallbackCloseMenu() {
  if (BuildingOpUICtrl* bar = BuildingOpUICtrl::shared()) bar->setIsTouchMenu(false);
  BuildingOpUICtrl::closeBuildOperateMenu();
  // Must be 0 before the panel goes, so that a later follow() does not bring it back.
  setType(0);
  removeFromParent();
  // The operating menu was closed above; it is opened afresh, provided the building still exists.
  if (building_) BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building_, 1);
}
