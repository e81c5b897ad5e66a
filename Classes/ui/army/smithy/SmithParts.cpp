/*
 * Supplies the buttons, grid pieces and comparison view from which the smithy's pages are put
 * together, along with two rules about strengthening. The functions keep no state: they add nodes
 * to the parent they are given, and the caller decides when to remove them. addStep is the
 * largest, drawing a piece with titled values and, beside it, the piece's next form with bare
 * values in the same row order. successRate and mayRiseInQuality only read the piece and, for the
 * latter, the headquarters.
 */
#include "Classes/ui/army/smithy/SmithParts.h"

#include <algorithm>

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/DVPinJieStar.h"
#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kTopLevel = 10;
// Entry 0 belongs to quality 1: leaving quality 1 takes headquarters level 3, and leaving quality
// 3 takes level 6.
constexpr int kHeadquartersToLeave[] = {3, 4, 6};  // by quality

// Index of the row left blank for the stars in both value lists below; moving that row means
// changing this too.
constexpr size_t kQualityRow = 2;
constexpr float kStarsWidth = 120, kValuesWidth = 205;

std::string bonusText(const EquipmentModel& piece) { return formatText("+%.1f%%", piece.getAddValue()); }

void addStars(Node* block, int quality, Point place) {
  DVPinJieStar* stars = DVPinJieStar::create();
  stars->setPinjieNum(quality);
  stars->setPosition(place);
  block->add(stars);
}

// Titles with their values, from the side on which the language begins to read.
void addTitledValues(Node* parent, const EquipmentModel& piece, Point place) {
  // "+++" parts a title from its value. The class row has a blank value, which only holds the
  // place where the stars go.
  const std::vector<std::string> rows = {
      tr("equipment.target." + piece.getTarget()) + "+++" + bonusText(piece),
      tr("level") + "+++" + std::to_string(piece.getLevel()), tr("class") + "+++ ",
      tr("equipmentNeedLevel") + "+++" + std::to_string(piece.getSLevel())};
  const bool fromRight = readsFromRight();
  Node* block = fromRight ? PXTextInfoNode::textInfo2ColWithArrayRight(rows)
                          : PXTextInfoNode::textInfo2ColWithArray(rows);
  // Two texts a row, title then value, so the value of row 2 is child 5.
  const Point gap = block->children()[2 * kQualityRow + 1]->position();
  // Measured before the stars are added, so their width is allowed for by kStarsWidth. Starting
  // from kValuesWidth means the block is never stretched.
  float widest = std::max(kValuesWidth, std::abs(gap.x) + kStarsWidth);
  for (const Node* text : block->children())
    widest = std::max(widest, std::abs(text->position().x) + text->width());
  // Read from the right, the stars must end at the gap and not begin there, so they move left by
  // their full width.
  addStars(block, piece.getP(), gap - Point{fromRight ? kStarsWidth : 0, 3});
  // Squeezes only the width: a block 410 wide gets 205 / 410 = 0.5, while one that fits keeps 1.
  block->setScale(kValuesWidth / widest, 1);
  // A block read from the right extends to the left of its origin, which therefore goes to the
  // right edge.
  block->setPosition(place + Point{fromRight ? kValuesWidth : 0, 0});
  parent->add(block, 2);
}

// One text a row here, so the row number is also the child's index. The rows must keep the order
// of addTitledValues to line up with its titles.
void addValues(Node* parent, const EquipmentModel& piece, Point place) {
  Node* block = PXTextInfoNode::textInfoWithArray(
      {bonusText(piece), std::to_string(piece.getLevel()), " ", std::to_string(piece.getSLevel())});
  addStars(block, piece.getP(), block->children()[kQualityRow]->position() - Point{4, 3});
  block->setPosition(place);
  parent->add(block, 2);
}

void addPiece(Node* parent, const EquipmentModel& piece, const StepLayout::Side& side, float nameSize) {
  Sprite* icon = makePieceIcon(piece);
  icon->setPosition(side.icon);
  parent->add(icon, 2);
  addLabel(parent, tr("equipment." + piece.getName()), side.name,
           {.size = nameSize, .color = kPaleBlue, .z = 2})
      ->fitInto({190, 45});
}

}  // namespace

DVMenuItem* addWorkButton(Node* parent, const ButtonLook& look, const std::string& title, Point place,
                          Callback<Node*> action, int tag) {
  DVMenuItem* button =
      addButton(parent, look.withTextSize(30), title, place, std::move(action), {.tag = tag, .costs = true});
  button->setScale(0.8f);
  return button;
}

void showTick(Node* box, bool ticked) {
  constexpr int kTick = 1;
  // Removing first lets this be called repeatedly without piling up ticks. The tag must not be
  // used by another child of the box.
  box->remove(kTick);
  if (ticked) addIcon(box, "UI/gou.png", {box->width() / 2, box->height() / 2}, {.tag = kTick});
}

void addSmithHelp(Node* parent, Callback<Node*> action) {
  addButton(parent, kInfoButton, "", {438, 520}, std::move(action), {.z = 3});
}

void addShopButton(Node* parent, Point place, const char* captionKey, Callback<Node*> action) {
  Button* button = addButton(parent, {"UI/shopSmallBtn.png"}, "", place, std::move(action),
                             {.z = 4, .tag = kSmithShopTag, .priority = priority::kScrollView});
  // The word on the button belongs to the button, but the caption 50 above it belongs to the
  // parent and has to be removed separately.
  addLabel(button, tr("shop"), {button->width() / 2, 16}, {.size = 20, .fit = button->width() - 10});
  addLabel(parent, tr(captionKey), place + Point{0, 50}, {.size = 18, .fit = 104, .z = 4});
}

void openShopFromSmithy(SmithType from) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  // Leaves before the flags are set, so that a jump which never happened does not mark the shop as
  // entered from the smithy.
  if (!hud) return;
  DvGM::shared()->setIsSmithToShop(true);
  DvGM::shared()->setSmithType(from);
  from == kSmithGems ? hud->jumpShopWithInfo(kItemBlock, "diamond")
                     : hud->jumpShopWithInfo(kEquipmentBlock, "equip");
}

void playUpgradeAction(Node* parent, const std::string& name, Point place) {
  // The atlas must be loaded first, because the icon and the frames are looked up by names within
  // it.
  Pictures::shared().loadAtlas("UI/" + name + ".plist");
  playForever(addIcon(parent, name + "1.png", place, {.z = 100}), frames(name + "%d.png", 1, 24, 0.1f));
}

// --- The grid

int gridCellsFor(size_t things) { return 4 * (std::max(static_cast<int>(things), 20) / 4 + 1); }

void addGridFrame(Node* parent, const char* hintKey) {
  addFrame(parent, Style::Field, {454, 523}, {480, 40}, {.anchor = {0, 0}, .z = 0});
  addLabel(parent, tr("bag"), {500, 543}, {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 400});
  addIcon(parent, "UI/shadelayer.png", {710, 190}, {.z = 3})->setScaleX(kSmithGrid.width);
  addLabel(parent, tr(hintKey), {658, 100}, {.size = 20, .color = kPaleBlue, .box = {310, 0}});
}

void fillGridCell(Node* cell, Node* icon) {
  // The substitute picture may be missing too, hence the second test; the cell then stays bare.
  if (!icon) icon = makePicture("item_bg.png");
  if (!icon) return;
  icon->setPosition(cell->width() / 2, cell->height() / 2);
  cell->add(icon);
}

// --- A step

void addStepCaptions(Node* parent, const StepLayout& layout) {
  const LabelLook look{.size = layout.captionSize, .color = kPaleBlue, .fit = 180};
  addLabel(parent, tr("currentProp"), layout.now.caption, look);
  addLabel(parent, tr("nextProp"), layout.next.caption, look);
}

void addStep(Node* parent, const EquipmentModel& piece, const StepLayout& layout) {
  addPiece(parent, piece, layout.now, layout.nameSize);
  addTitledValues(parent, piece, layout.now.values);
  const EquipmentModel* next = piece.getNewEquip();
  // Without a next form, a note takes the place of its icon, and the arrow and values are left
  // out.
  if (!next) {
    addLabel(parent, tr("equipMaxLevelTip"), layout.next.icon, {.size = 18, .box = {140, 0}, .z = 2});
    return;
  }
  addIcon(parent, "upgrade_arrow.png", layout.arrow, {.scale = 0.6f})->setRotation(90);
  addPiece(parent, *next, layout.next, layout.nameSize);
  addValues(parent, *next, layout.next.values);
}

// At the top level the piece's own rate is ignored and 100 is shown.
int successRate(const EquipmentModel& piece) {
  return piece.getLevel() == kTopLevel ? 100 : piece.getSuccessRate();
}

bool mayRiseInQuality(const EquipmentModel& piece, int lastQuality) {
  const int quality = piece.getP();
  // Only a piece at its maximum level is held back. Quality below 1 passes as well, which keeps
  // the index below from going negative.
  if (piece.getLevel() != piece.getMaxLevel() || quality < 1) return true;
  if (quality >= lastQuality) {
    toast("equipMaxLevelTip");
    return false;
  }
  // The table covers qualities 1 to 3, so lastQuality must not exceed 4. A piece of quality 2
  // needs headquarters level 4.
  const int needed = kHeadquartersToLeave[quality - 1];
  const bool reached = ask(currentBuildingSystem(true), &DVBuildingSystem::getBasementLevel) >= needed;
  if (!reached) toast("smithNeedBasement", needed);
  return reached;
}
