/*
 * Shows a building's information page and keeps it current. pushLayerWithBuilding creates the
 * panel, whose initUICtrl draws the parts that depend on the level; after it is on the HUD,
 * showMenuWithBuilding adds bars, combat facts, the strip of units and the hero. From then on
 * followBuilding runs every second: it refreshes the figures in place, or opens a new page when
 * the level has changed. The type serves as the page's kind and, at 0, as the sign that it is
 * closing.
 */
#include "Classes/ui/main/InfoUICnmeroller.h"

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/UnitKeys.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr Rect kStrip{40, 130, 880, 107};
constexpr Size kCell{97, 107};

// The field at the bottom, and where the description begins in it.
struct Field {
  float height, middle, textTop;
  // addPortrait starts the upper field from here: the strip's field ends at 160 + 129.5 = 289.5.
  float top() const { return middle + height / 2; }
};
constexpr Field kPlainField{.height = 170, .middle = 130, .textTop = 180};
constexpr Field kHeadquartersField{.height = 210, .middle = 128, .textTop = 200};
constexpr Field kStripField{.height = 259, .middle = 160, .textTop = 120};

// Returns one of the constants above by reference, as addDescription compares its address with
// that of kStripField.
const Field& fieldOf(const DVBuilding* building) {
  if (building->is(Category::Basement)) return kHeadquartersField;
  const bool hasStrip =
      building->is(Category::House) || building->is(Category::MissileBase) || building->is(Category::Bastion);
  return hasStrip ? kStripField : kPlainField;
}

// Who is in it, in a strip below the description.
constexpr struct Strip {
  // A kind may stand here only once, since the panel has a single strip_ and a single stacks_.
  PanelCode kind;
  std::vector<UnitStack> (*stacks)();
  const char* caption;
} kStrips[] = {{kPanelHouse, &housedTroops, "house.allSoldier"},
               {kPanelMissileBase, &stockedMissiles, "missilebase.allmissile"},
               {kPanelBastion, &donatedTroops, ""}};

}  // namespace

void InfoUICnmeroller::pushLayerWithBuilding(DVBuilding* building, int kind) {
  auto* panel = ReleasePool::add(new InfoUICnmeroller);
  if (!panel->initUICtrl(building)) return;
  // The kind is also the window's tag, by which the page can be found on the HUD.
  openOnHud(panel, {hud::kPanel.z, kind});
  panel->showMenuWithBuilding(building, kind);
}

bool InfoUICnmeroller::initUICtrl(DVBuilding* building) {
  if (!initFrame()) return false;
  // A hero hall has only a title here; showMenuWithBuilding adds its hero view.
  if (building->is(Category::HeroHall)) return addTitle(tr("hero_attr"));
  addTitle(tr("buildLevel", tr(building->kindKey()), building->getLevel()));
  addPortrait(building, building->getLevel(), 420, fieldOf(building).top());
  addDescription(building);
  return true;
}

void InfoUICnmeroller::addDescription(const DVBuilding* building) {
  const Field& field = fieldOf(building);
  if (&field == &kStripField)
    addFrame(this, Style::Field, {900, field.height}, {480, field.middle}, {.z = 2});
  else
    addBackdrop(this, {30, field.top() - field.height, 900, field.height}, 2);
  addText(this, tr(building->kindKey() + ".desc"), {50, field.textTop},
          {.size = 24, .color = kPaleBlue, .anchor = {0, 1}, .box = {860, 0}, .align = Align::Left, .z = 6});
}

void InfoUICnmeroller::showMenuWithBuilding(DVBuilding* building, int kind) {
  // Set before the rest, because fillCell reads the type to tell donated troops from the others.
  setType(kind);
  const AttributeRows rows = infoRows(building, kind);
  addRows(rows);
  building_ = building;
  level_ = building->getLevel();
  schedule(call(this, &InfoUICnmeroller::followBuilding), 1);
  // More than three rows of bars need room, so the facts then get a lower and flatter frame.
  addCombatFacts(combatFacts(building), rows.size() > 3);
  if (kind == kPanelHouse) addVipHousing(rows.front().text);
  for (const Strip& strip : kStrips)
    if (strip.kind == kind) addStrip(strip.stacks(), strip.caption);
  if (const auto* hall = dynamic_cast<DVHeroHall*>(building))
    addHero(isFinished(hall) ? hall->ownHero() : HeroModel::createNew(hall->getName()),
            HeroAttNode::kFromInfo);
}

// It produces, is repaired or rises under the page.
void InfoUICnmeroller::followBuilding() {
  // The RefPtr holds the building for the whole tick, even when this page goes away below.
  const RefPtr<DVBuilding> building = building_.get();
  if (!building || getType() == 0) return;  // a page that closes has no type
  const int kind = getType();
  if (building->getLevel() != level_) {
    // Title and picture are drawn once for a level, so a new level needs a new page. `kind` and
    // `building` are locals and outlast the removal of this panel.
    removeFromParent();
    return pushLayerWithBuilding(building, kind);
  }
  const AttributeRows rows = infoRows(building, kind);
  refreshRows(rows);
  if (kind == kPanelHouse) addVipHousing(rows.front().text);
  for (const Strip& strip : kStrips) {
    if (strip.kind != kind || strip.stacks() == stacks_) continue;
    // stacks_ must change before setCount, as fillCell reads it by index. Equal stacks are skipped
    // above, which leaves the list untouched.
    stacks_ = strip.stacks();
    strip_->setCount(std::ssize(stacks_));
  }
}

void InfoUICnmeroller::addCombatFacts(const std::vector<std::string>& facts, bool lower) {
  if (facts.empty()) return;
  addFrame(this, Style::Field, {440, lower ? 132.0f : 155.0f}, {700, lower ? 294.0f : 310.0f}, {.z = 6});
  PXTextInfoNode* block = PXTextInfoNode::textInfo2ColWithArray(facts);
  block->setPosition(490, lower ? 235 : 255);
  add(block, 7);
}

void InfoUICnmeroller::addVipHousing(const std::string& besideText) {
  if (vipHousing() <= 0) return;
  // The label begins after the bar's text, reckoned at 11 points for each byte: "120/200" gives
  // 726 + 77 = 803 and leaves 115 points up to 918.
  const float x = 726 + 11.0f * besideText.size();
  // followBuilding comes here every second, so the old label makes way for the new one.
  if (vipHousing_) vipHousing_->removeFromParent();
  vipHousing_ = addLabel(this, amountText("+%d(VIP%d)", vipHousing(), ownVipLevel()), {x, 517},
                         {.color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 918 - x, .z = 6});
}

void InfoUICnmeroller::addStrip(std::vector<UnitStack> stacks, const char* caption) {
  if (*caption)
    addLabel(this, tr(caption), {50, 264}, {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .z = 3});
  // Filled before the list exists, since the list takes both its count and its cells from stacks_.
  stacks_ = std::move(stacks);
  strip_ = addList(this, kStrip, kCell, std::ssize(stacks_), call(this, &InfoUICnmeroller::fillCell), 3);
  strip_->setDirection(ListView::Direction::Horizontal);
  // Scrolls only if the cells overflow the strip: nine of 97 points take 873 of the 880, ten do
  // not fit.
  strip_->setScrollEnabled(strip_->contentExtent().width > kStrip.width);
}

void InfoUICnmeroller::fillCell(TableCell* cell, int index) {
  const UnitStack& stack = stacks_[index];
  Sprite* card = addUnitCard(cell, stack.key, {kCell.width / 2, kCell.height / 2});
  addLabel(card, "x" + amountText(stack.count), {card->width() / 2, card->height() - 15},
           {.size = 19, .fit = 76});
  DVSoldierLevelStar* star = addLevelStar(card, stack.level, {card->width() + 5, 0});
  star->setAnchor(1, 0);
  const bool donated = getType() == kPanelBastion;  // these keep the level that they came with
  // The lambda keeps its own ArmyKind and not `stack`, a reference into stacks_ that
  // followBuilding may replace.
  if (!donated) star->follow([kind = ArmyKind::named(stack.key)] { return kind.level(); });
}

void InfoUICnmeroller::closeMenu(Node* sender) {
  // Cleared before the panel closes, so that a tick in between neither refreshes the page nor
  // opens a new one.
  setType(0);
  BuildingPanel::closeMenu(sender);
}
