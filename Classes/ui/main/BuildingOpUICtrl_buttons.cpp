// The buttons of the action bar: their table, and what is written and drawn on them.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/main/BarOffers.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "engine/nodes/ProgressBar.h"

namespace {

using Bar = BuildingOpUICtrl;

// Bits that are combined with |: kPutsBack | kGold is 1 + 2 = 3. They change the look and what
// happens around the press; refusing a press is left to the action.
enum Flag : unsigned {
  kPutsBack = 1 << 0,  // a building that was left on another goes back to its place first
  kGold = 1 << 1,
  kDull = 1 << 2,  // it can be pressed all the same, and says why not
  kShowsRounds = 1 << 3,
  kPays = 1 << 4,  // at once, without a panel or a question
};

// The tags of the parts of a button.
enum PartTag {
  kCaption = 100,
  kIcon = 101,
  kPrice = 102,
  // A child of the plate's picture or of the icon, not of the button itself, so both can carry
  // one.
  kGrey = 99,
  kFullText = 66,
  kWaitText = 77,
  kWaitTime = 88
};

constexpr const char* kDullPlate = "mainui_btn_disable.png";
constexpr float kMiddle = 70;       // of the plate, both ways
constexpr float kTouchWidth = 128;  // without the right margin, which lies over the next button
constexpr float kTextWidth = 90;
constexpr LabelLook kNote{.size = 17, .fit = kTextWidth, .z = 4};

// How a price looks, in the order of BarPrice::Kind.
constexpr struct {
  const char* icon;
  float scale = 0.5f;
  // The text ends at its x and the icon begins at its x, because their anchors are 1 and 0. The
  // amount thus stands directly to the left of the icon.
  Point iconPlace{97, 113}, textPlace{96, 111};
  float size = 17;
} kPrices[] = {
    {"icon_ra.png"},
    {"icon_rb.png"},
    {"icon_rc.png"},
    {"UI/skill/csv.png", 0.3f},
    {.icon = "icon_gold.png", .scale = 0.6f, .iconPlace = {92, 111}, .textPlace = {94, 108}, .size = 22}};

// The buttons that turn grey when there is nothing to collect. They are found by tag, so a button
// without a tag in the table, such as CollectAll, cannot be listed here.
constexpr struct {
  Bar::Tag button;
  const char* greyIcon;
} kCollecting[] = {{Bar::kCollectRa, "mainui_opt_collectMetalGray.png"},
                   {Bar::kCollectRb, "mainui_opt_collectOilGray.png"},
                   {Bar::kCollectRc, "mainui_opt_collectUranium.png"},
                   {Bar::kCollectBox, "mainui_opt_collectBoxGray.png"}};

void showPrice(Node* button, const BarPrice& price) {
  const auto& look = kPrices[price.kind];
  // Only gold can be free; an amount of 0 in another resource is written as a number.
  const bool free = price.kind == BarPrice::Gold && price.amount == 0;
  const std::string text = free ? tr("free") : amountText(price.amount);
  const Color color = price.isTooDear() ? kSoftRed : kWhite;
  // Called again every second, so a label whose text still fits is only recoloured. A changed text
  // gets a new label, since "free" has another size than an amount.
  if (auto* shown = button->child<DVLabel>(kPrice); shown && shown->text() == text)
    return shown->setColor(color);
  button->remove(kPrice);
  addLabel(
      button, text, look.textPlace,
      {.size = free ? 18 : look.size, .color = color, .anchor = {1, 0.5f}, .fit = 74, .z = 4, .tag = kPrice});
}

void addRounds(Node* button, const DVTower* tower) {
  const auto put = [button](Node* piece) {
    piece->setAnchor(0, 0.5f);
    piece->setPosition(25, kMiddle - 7);
    // Stretches a picture of whatever size to 90 by 12: one of 180 by 24 gets 0.5 both ways. The
    // lower bound of 1 avoids dividing by zero for a picture without size.
    piece->setScale(90 / std::max(piece->width(), 1.0f), 12 / std::max(piece->height(), 1.0f));
    button->add(piece, 3);
  };
  // Background, filling and frame lie on the same spot, so they are put down in this order, from
  // the bottom up.
  put(addIcon(button, "progress_build_bottom.png", {}));
  if (ProgressBar* fill = ProgressBar::create(makePicture("UI/progress_green.png"))) {
    fill->setPercentage(percent(tower->getbulletRemainNum(), tower->getbulletMaxNum()));
    put(fill);
  }
  put(addIcon(button, "progress_build_up.png", {}));
}

// May be called again and again with the same state: the grey picture is added only if it is not
// there yet.
void cover(Node* picture, const char* grey, bool covered) {
  if (!covered) return picture->remove(kGrey);
  if (!picture->child(kGrey)) addIcon(picture, grey, {}, {.anchor = {0, 0}, .tag = kGrey});
}

// An empty text takes the note away, and an existing label only gets the new text, as the
// countdown does each second. The time stands on its lower edge at y = 30; the other notes hang
// from y = 120.
void showNote(Node* button, PartTag tag, const std::string& text) {
  if (text.empty()) return button->remove(tag);
  if (auto* label = button->child<DVLabel>(tag)) return label->setText(text);
  LabelLook look = kNote;
  look.tag = tag;
  look.anchor = {0.5f, tag == kWaitTime ? 0.0f : 1.0f};
  addLabel(button, text, {kMiddle, tag == kWaitTime ? 30.0f : 120.0f}, look);
}

}  // namespace

// One row of the table. The name serves twice: "info" gives the picture mainui_opt_info.png and
// the text key action_info. A caption replaces that whole key, without the prefix. Most rows are
// filled by position, so the order of these members matters.
struct Bar::Look {
  BarButton button;
  std::string name;  // of its sign and its caption
  void (Bar::*action)(Node*);
  unsigned flags = 0;
  int tag = -1;
  const char* caption = nullptr;  // where it is not the name's
};

const Bar::Look& Bar::lookOf(const BarOffer& offer) {
  using enum BarButton;
  // Static, because the press handler in addOffer keeps a reference to its row for as long as the
  // button lives.
  static const Look kLooks[] = {
      {Info, "info", &Bar::info, kPutsBack},
      {Upgrade, "upgrade", &Bar::upgrade, kPutsBack, kUpgrade},
      {CollectRa, "collectMetal", &Bar::collect, kPutsBack, kCollectRa},
      {CollectRb, "collectOil", &Bar::collect, kPutsBack, kCollectRb},
      {CollectRc, "uranium", &Bar::collect, kPutsBack, kCollectRc},
      {CollectAll, "colletAll", &Bar::collectAll},
      {CollectAllLocked, "colletAllGray", &Bar::collectAll, kDull},
      {CollectStock, "colletAll", &Bar::collectABAll},
      {CollectBox, "box", &Bar::collectBox, kPutsBack, kCollectBox},
      {Cancel, "cancel", &Bar::stopBuild, kPutsBack},
      {Complete, "complete", &Bar::complete, kPutsBack | kGold, kComplete},
      {Train, "train", &Bar::openfeatures, kPutsBack, kTrain},
      {TrainMissiles, "train", &Bar::openfeatures, kPutsBack},
      {Research, "research", &Bar::openfeatures, kPutsBack},
      {Gems, "gem", &Bar::gem, kPutsBack},
      {GemsLocked, "gemGray", &Bar::gem, kPutsBack | kDull},
      {RemoveOrnament, "remove", &Bar::isRemoveBuilding, kPutsBack},
      {RemoveObstacle, "remove", &Bar::removeObstacle, kPays},
      {AllianceBase, "base", &Bar::enterAlliance, kPutsBack},
      {Alliance, "alliance", &Bar::alliance, kPutsBack},
      {.button = Reinforcements,
       .name = "reinforcements",
       .action = &Bar::reinforcements,
       .tag = kReinforcements},
      {Notice, "notice", &Bar::notice},
      {CommandCenter, "commandercenter", &Bar::commandeCenter, kPutsBack},
      {Heroes, "commander", &Bar::hero, kPutsBack},
      {HeroStandsBy, "standby", &Bar::attack},
      {HeroFights, "fighting", &Bar::truce},
      {RepairHero, "repair", &Bar::repair},
      {CancelHero, "cancel", &Bar::stopHeroUpgrade},
      {CompleteHeroUpgrade, "complete", &Bar::completeHero, kGold, kCompleteHeroUpgrade},
      {CompleteHeroRepair, "complete", &Bar::completeHero, kGold, kCompleteHeroRepair},
      {.button = Rearm,
       .name = "repair",
       .action = &Bar::reBuildLandmine,
       .flags = kPays,
       .caption = "rebuildLandmine"},
      {.button = RearmAll,
       .name = "repair",
       .action = &Bar::reBuildAllLandmine,
       .flags = kPays,
       .caption = "rebuildAllLandmine"},
      {AimsAtGround, "ground", &Bar::land},
      {AimsAtAll, "LaunchBase", &Bar::air},
      {HitsOne, "attack", &Bar::land},
      {HitsMany, "attackAll", &Bar::air},
      {Ammunition, "ammunition", &Bar::empty, kShowsRounds | kPays},
      {AmmunitionTooDear, "ammunition", &Bar::empty, kShowsRounds | kDull},
      {AmmunitionFull, "ammunitionNo", &Bar::empty, kShowsRounds | kDull},
      {UpgradeWalls, "wallUp", &Bar::upgradeAll},
      {UpgradeWallsLocked, "wallUpNo", &Bar::upgradeAll, kDull},
      {SelectRow, "selectAll", &Bar::selectAllWall},
      {TurnRow, "flip", &Bar::flip},
  };
  // Compares only the number of rows. Each BarButton needs exactly one: with one doubled and
  // another left out this would still pass, and the search below would find no row for the missing
  // one.
  static_assert(std::size(kLooks) == static_cast<size_t>(Count));
  return *std::ranges::find(kLooks, offer.button, &Look::button);
}

Button* Bar::addOffer(const BarOffer& offer) {
  const Look& look = lookOf(offer);
  const auto act = [this, &look](Node* sender) {
    // Held strongly during the action, so the building outlives an action that takes it off the
    // map. The test below is also why actions may use building_ without asking for null.
    const RefPtr<DVBuilding> building = building_.get();
    if (!building || building->discarded()) return;
    if (look.flags & kPutsBack && building->getIsCollision()) DvGM::shared()->setLightBuilding(nullptr);
    (this->*look.action)(sender);
  };
  // Gold goes before dull when a row has both flags.
  const char* plate = look.flags & kGold   ? "mainui_btn_gold.png"
                      : look.flags & kDull ? kDullPlate
                                           : "mainui_btn_opt.png";
  // The anchor is 70 / 128, about 0.547, so the place given to the button is the middle of the
  // plate and not the middle of the narrower touch area, which is at 64.
  Button* button = addButton(
      optMenu_, {plate}, "", {}, act,
      {.anchor = {kMiddle / kTouchWidth, 0.5f}, .tag = look.tag, .costs = (look.flags & kPays) != 0});
  button->setContentSize({kTouchWidth, button->height()});
  addLabel(button, tr(look.caption ? look.caption : "action_" + look.name), {kMiddle, 27},
           {.size = 20, .anchor = {0.5f, 0}, .fit = kTextWidth, .z = 4, .tag = kCaption});
  addIcon(button, "mainui_opt_" + look.name + ".png", {kMiddle, kMiddle}, {.z = 2, .tag = kIcon});
  if (offer.price) {
    const auto& price = kPrices[offer.price->kind];
    addIcon(button, price.icon, price.iconPlace, {.scale = price.scale, .anchor = {0, 0.5f}, .z = 3});
    showPrice(button, *offer.price);
  }
  if (offer.vipNeeded) addLabel(button, tr("notlevelVip", offer.vipNeeded), {kMiddle, 108}, kNote);
  // The rounds are read from the tower without a null test, so this flag belongs only on buttons
  // offered for towers.
  if (look.flags & kShowsRounds) addRounds(button, buildingAs<DVTower>());
  return button;
}

// --- What changes while it is shown

void Bar::showPrices() {
  if (!building_ || !optMenu_) return;
  const std::vector<BarOffer> offers = barOffersFor(building_);
  // What is offered may have changed since the row was built. Prices are written only where the
  // same button still stands at the same index: if the row has three buttons and two are offered
  // now, the third keeps its old price. The row itself is not rebuilt here.
  for (size_t i = 0; i < std::min(offers.size(), row_.size()); ++i) {
    const auto& [shown, button] = row_[i];
    if (button && offers[i].price && offers[i].button == shown) showPrice(button, *offers[i].price);
  }
}

void Bar::showWhatIsEmpty() {
  const auto* producer = buildingAs<DVProducer>();
  const auto* box = buildingAs<DVBox>();
  // A producer is empty at an amount of 0, a box when it cannot be collected; any other building
  // never counts as empty.
  const bool isEmpty = producer ? producer->producerResAmount() == 0 : box && !box->isCollectable();
  for (const auto& [tag, greyIcon] : kCollecting) {
    auto* button = optMenu_ ? optMenu_->child<Button>(tag) : nullptr;
    if (!button || !button->picture()) continue;
    cover(button->picture(), kDullPlate, isEmpty);
    cover(button->child(kIcon), greyIcon, isEmpty);
  }
}

void Bar::showReinforcementState() {
  auto* button = optMenu_ ? optMenu_->child<Button>(kReinforcements) : nullptr;
  if (!button || !button->picture()) return;
  // Full goes before waiting, so at most one of the two states is shown, and the caption returns
  // only when neither holds.
  const bool full = reinforcementsAreFull(), waits = !full && reinforceCooldown() > 0;
  button->child(kCaption)->setVisible(!full && !waits);
  cover(button->picture(), kDullPlate, full || waits);
  showNote(button, kFullText, full ? tr("allianceIsFull") : "");
  showNote(button, kWaitText, waits ? tr("nextallianceRein") : "");
  // Together with the two calls above, this clears the notes of a state that has ended, since an
  // empty text removes them.
  showNote(button, kWaitTime, waits ? getTimeText() : "");
}

// Under a minute only the seconds are written. 125 seconds give 2 minutes and "05" seconds, 45
// seconds just "45", each with its translated unit.
std::string Bar::getTimeText() const {
  const int left = reinforceCooldown(), minutes = left / 60 % 60;
  const std::string seconds = formatText("%02d", left % 60) + tr("second");
  return minutes > 0 ? std::to_string(minutes) + tr("minute") + seconds : seconds;
}
