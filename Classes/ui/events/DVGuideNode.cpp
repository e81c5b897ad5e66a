/*
 * Shows a list with a card for each entry of a constant table that passes isOffered. The page's
 * init stores the features that pass in shown_, fillCard turns a row number back into a table
 * entry through it, and the button carries the feature as its tag so that doButtonAction can find
 * the entry again. From there the tap leads to the equipment guide, the transformation window or
 * the placing of a building. The guide flags in the message config decide whether the equipment
 * and transformation cards appear, and completeStep clears them.
 */
#include "Classes/ui/events/DVGuideNode.h"

#include <algorithm>

#include "Classes/STL/ListView.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/ScreenJumps.h"
#include "Classes/ui/tutorial/EquipmentGuideView.h"

namespace {

using Guide = DVGuideNode;

// Used for the "x1500" on the card and for the credit added in startEquipment. The label
// "1500credit" is a fixed text key and doesn't follow this number.
constexpr int kEquipmentCredit = 1500;

// The order of the entries is the order of the cards. Entries are looked up by feature, so a
// feature may stand here only once. The equipment entry has no building, so code that uses
// category and name must deal with it first.
constexpr struct Card {
  Guide::Feature feature;
  const char *category = "", *name = "";  // of the building that the card shows
  const char *title, *message, *boxText;
  const char* button = "build";
  float boxHeight = 80;
} kCards[] = {
    {.feature = Guide::kEquipment,
     .title = "equipSoldiers",
     .message = "alliance_eqguide_message",
     .boxText = "alliance_eqguide_message2",
     .button = "award"},
    {.feature = Guide::kBastion,
     .category = "bastion",
     .name = "b1",
     .title = "bastion.b1",
     .message = "alliance_guide_message",
     .boxText = "alliance_guide_message2"},
    {.feature = Guide::kTransformation,
     .category = "techcenter",
     .name = "tc1",
     .title = "trainsformSoldiers",
     .message = "soldier_guide_message",
     .boxText = "soldier_guide_message2",
     .button = "trainsformSoldiers"},
    {.feature = Guide::kCommanders,
     .category = "commandCenter",
     .name = "cc",
     .title = "commandCenter.cc",
     .message = "commandcenter_guide_message",
     .boxText = "commandCenter.cc.desc",
     .boxHeight = 100},
    {.feature = Guide::kMissiles,
     .category = "missilebase",
     .name = "m1",
     .title = "missilebase.m1",
     .message = "missilebase_guide_message",
     .boxText = "missilebase_guide_message2"},
    {.feature = Guide::kMeleeHero,
     .category = "herohall",
     .name = "h1",
     .title = "herohall.h1",
     .message = "hero_guide_message",
     .boxText = "herohall.h1.desc",
     .boxHeight = 100},
    {.feature = Guide::kRangedHero,
     .category = "herohall",
     .name = "h2",
     .title = "herohall.h2",
     .message = "remotehero_guide_message",
     .boxText = "herohall.h2.desc",
     .boxHeight = 100},
};

// True until completeStep writes false under the same key.
bool isPending(const char* step) {
  return json::boolAt(DvConfig::shared()->getMessageConfig(), "guide", step);
}

// Equipment is tested first because it has no building to ask about. Transformation needs both its
// pending flag and the headquarters level; the other cards depend on getIsCanBuild alone.
bool isOffered(const Card& card) {
  if (card.feature == Guide::kEquipment) return isPending("f1");
  if (card.feature != Guide::kTransformation) return getIsCanBuild(card.category, card.name);
  return isPending("f2") && shownHeadquartersLevel() >= kTransformationLevel;
}

void addEquipmentPrize(Node* card) {
  addIcon(card, "UI/items/shop_equip.png", {45, 195}, {.scale = 0.78f, .anchor = {0, 0}, .z = 2});
  Node* frame = addIcon(card, "item_bg_color.png", {130, 100}, {.anchor = {0, 0}});
  addIcon(frame, "icon_credit.png", {45, 52}, {.scale = 1.3f});
  addLabel(frame, amountText("x%d", kEquipmentCredit), {50, 5}, {.size = 20, .anchor = {0.5f, 0}, .z = 2});
  addLabel(card, tr("awardGet"), {295, 145}, {.color = kPaleBlue, .anchor = {0.5f, 0}, .fit = 145});
  addLabel(card, tr("1500credit"), {295, 112}, {.anchor = {0.5f, 0}, .fit = 145});
}

void place(const Card& card) {
  if (DVBuildingSystem* own = currentBuildingSystem(true)) own->createNewBuilding(card.category, card.name);
}

// Clears the flag locally before telling the server, so isOffered drops the card without waiting
// for a reply.
void completeStep(const char* step) {
  updateMessageConfig([step](Json::Value& config) { json::into(config, "guide", step) = false; });
  NetAPI::shareInstance()->completeFunStepGuide(step, 0);
}

// The credit is added to the local account at once, through addClamped rather than a plain sum.
void startEquipment() {
  completeStep("f1");
  if (NetAccount* own = ownAccount()) own->setCredit(addClamped(own->getCredit(), kEquipmentCredit));
  openOnHud(EquipmentGuideView::create(), hud::kPanel.at(INT_MAX));
}

// Without the building the tap places one, and while it is unfinished the tap only shows a toast.
// Step f2 is completed in neither case, so the card stays on offer until a finished building has
// been used.
void startTransformation(const Card& card) {
  const DVBuildingSystem* buildings = shownBuildingSystem();
  DVBuilding* centre = buildings ? buildings->getBuildingByInfo(card.category, card.name) : nullptr;
  if (!centre) return place(card);
  if (!isFinished(centre)) return toast("techcenterIsBuilding");
  completeStep("f2");
  TrainingUICtrl::pushLayerToSceneWithBuilding(centre);
  TrainingUICtrl* window = TrainingUICtrl::shared();
  openOnHud(window, hud::kPanel);
  if (window) window->doItemTransform();
}

}  // namespace

// Applies the same test as init, so it tells whether a page would have cards without creating one.
bool DVGuideNode::hasCards() { return std::ranges::any_of(kCards, isOffered); }

bool DVGuideNode::init() {
  if (!Layer::init()) return false;
  for (const Card& card : kCards)
    if (isOffered(card)) shown_.push_back(card.feature);
  // The row count is taken once from shown_, which nothing changes after init, so row numbers keep
  // their meaning while the page is open.
  addList(this, {20, 40, 920, 470}, {920, 410}, std::ssize(shown_), call(this, &DVGuideNode::fillCard));
  return true;
}

void DVGuideNode::fillCard(TableCell* cell, int index) {
  // The index counts offered cards, not table entries: with only equipment and missiles on offer,
  // index 1 is kMissiles, the fifth entry of kCards. The search can't miss, because shown_ was
  // filled from the same table.
  const Card& card = *std::ranges::find(kCards, shown_[index], &Card::feature);
  const bool equipment = card.feature == kEquipment;
  addFrame(cell, Style::Notice, {880, 400}, {20, 0}, {.anchor = {0, 0}, .z = 0});
  addFitted(cell, kPlatform, {25, 205}, 220, {.anchor = {0, 0}});
  if (equipment)
    addEquipmentPrize(cell);
  else
    addIcon(cell, formatText("UI/buildings/%s.%s_1.png", card.category, card.name), {37, 205},
            {0.75f, {0, 0}, 2});
  addText(cell, tr(card.title), {460, 350}, {.size = 30, .anchor = {0.5f, 0}, .fit = 440});
  addText(cell, tr(card.message), {260, 270},
          {.size = 20, .anchor = {0, 0}, .box = {620, 0}, .align = Align::Left, .z = 3});
  addSeparator(cell, {160, 202}, 680);
  // The box is anchored by its right edge at 860. At 480 wide it starts at 380, which leaves room
  // for the prize labels that end near 368; at 780 wide it starts at 80.
  const Size size{equipment ? 480.0f : 780.0f, card.boxHeight};
  Node* box = addFrame(cell, Style::Notice, size, {860, 100}, {.anchor = {1, 0}});
  addText(box, tr(card.boxText), {size.width / 2, size.height / 2},
          {.size = 20, .color = kPaleBlue, .box = {size.width - 30, 0}});
  addButton(cell, kYellowButton, tr(card.button), {460, 50}, call(this, &DVGuideNode::doButtonAction),
            {.tag = card.feature, .priority = priority::kTabMenu});
}

void DVGuideNode::doButtonAction(Node* sender) {
  const Card* card = std::ranges::find(kCards, sender->tag(), &Card::feature);
  // An unknown tag returns before started_ is touched. The exchange gives the old value, so the
  // first tap passes and later ones stop here.
  if (card == std::end(kCards) || std::exchange(started_, true)) return;
  // The card points into the constant table and no member is read after this call, so the rest
  // doesn't depend on the page still existing.
  closeMessageCentre();
  if (card->feature == kEquipment)
    startEquipment();
  else if (card->feature == kTransformation)
    startTransformation(*card);
  else
    place(*card);
  if (MainUICtrl* main = MainUICtrl::shareMainUICtrl()) main->setMessageCenter();
}
