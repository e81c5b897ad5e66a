/*
 * Explains the command centre in a list of four sections, each a heading over rows of icon, name
 * and text. The table kSections drives it: the icons of a section set its number of rows, its
 * height and the keys of its texts. The list's cell sizes and the content nodes both come from
 * sectionSize, so they agree. Closing the help opens a new command centre window.
 */
#include "Classes/ui/hero/DVCommandCenterHelp.h"

#include "Classes/STL/ListView.h"
#include "Classes/ui/hero/CommandCenterUICtrl.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr const char* kAttributeIcons[] = {"Icon_courage.png", "Icon_charm.png", "Icon_strategy.png",
                                           "Icon_whole.png"};
constexpr const char* kNoIcon[] = {""};
constexpr struct {
  std::span<const char* const> icons;  // a row for each
  float scale;
} kSections[] = {{kGroupIcons, 1}, {kBonusIcons, 1.3f}, {kAttributeIcons, 1.3f}, {kNoIcon, 1}};

constexpr int kSectionCount = std::size(kSections);
constexpr float kWidth = 860, kRow = 70, kHeading = 40, kTextX = 230;

// Sections count from 1. The third has four icons and is 70 * 4 + 40 = 320 high; the fourth has
// one entry and is 110.
Size sectionSize(int section) {
  return {kWidth, kRow * static_cast<float>(kSections[section - 1].icons.size()) + kHeading};
}

}  // namespace

bool DVCommandCenterHelp::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("commanderinfotitle"));
  addLabel(this, tr("commanderinfodes"), {480, 532}, {.anchor = kBottomMiddle, .fit = 880});
  addFrame(this, Style::Field, {910, 500}, {480, 20}, {.anchor = kBottomMiddle, .z = 0});
  std::vector<Size> sizes;
  for (int section = 1; section <= kSectionCount; ++section) sizes.push_back(sectionSize(section));
  // The sections differ in height, so the size given at creation is just that of the first, and
  // setSizes supplies the rest.
  addList(this, {50, 26, kWidth, 488}, sizes.front(), kSectionCount,
          call(this, &DVCommandCenterHelp::fillSection))
      ->setSizes(sizes);
  return true;
}

void DVCommandCenterHelp::fillSection(TableCell* cell, int index) {
  cell->add(getContentNodeById(index + 1));
}

Node* DVCommandCenterHelp::getContentNodeById(int section) {
  if (section < 1 || section > kSectionCount) return nullptr;
  Node* node = Node::create();
  node->setContentSize(sectionSize(section));
  addLabel(node, tr("commandertitle_" + std::to_string(section)), {0, node->height() - 8},
           {.size = 22, .color = kPaleYellow, .anchor = kTopLeft, .fit = kWidth});
  int row = 0;
  for (const char* icon : kSections[section - 1].icons) {
    // The row number rises after it has been used for y, so the keys below count from 1. The first
    // row of section 2 lies 40 + 35 = 75 below the top and reads the texts ending in 2_1.
    const float y = node->height() - kHeading - kRow * (static_cast<float>(row++) + 0.5f);
    const std::string number = formatText("%d_%d", section, row);
    addIcon(node, icon, {30, y}, {.scale = kSections[section - 1].scale});
    addLabel(node, tr("commandertitle" + number), {70, y},
             {.size = 20, .color = kPaleBlue, .anchor = kLeftMiddle, .fit = kTextX - 80});
    addText(node, tr("commandercontent" + number), {kTextX, y},
            {.size = 20, .anchor = kLeftMiddle, .box = {kWidth - kTextX, 0}, .align = Align::Left});
  }
  return node;
}

void DVCommandCenterHelp::closeMenu(Node* sender) {
  DVUIController::closeMenu(sender);
  openOnHud(CommandCenterUICtrl::create(), hud::kPanel);
}
