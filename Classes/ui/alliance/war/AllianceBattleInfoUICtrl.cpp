/*
 * Builds the help window with its numbered markers and keeps them in step with the pager. A page
 * change travels from the pager to its parent window, which gives the marker of that page its own
 * picture.
 */
#include "Classes/ui/alliance/war/AllianceBattleInfoUICtrl.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/alliance/war/WarPieces.h"

namespace {

constexpr int kPages = PhasePager::kPages;
constexpr float kMarkerStep = 150;

}  // namespace

bool AllianceBattleInfoUICtrl::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("AllianceBattle"));
  AllianceBattleInfo* pager = AllianceBattleInfo::create();
  add(pager, 1);
  for (int phase = 1; phase <= kPages; ++phase) {
    const float x = 270 + kMarkerStep * static_cast<float>(phase - 1);
    // The line leads to the next marker, so the last has none. Markers stand at 270, 420 and so
    // on.
    if (phase < kPages) addIcon(this, "UI/box/chest_line.png", {x + 70, 500}, {.anchor = {0.45f, 0.5f}});
    addIcon(this, "UI/box/light_01.png", {x, 500}, {.z = 2, .tag = phase});
    addLabel(this, phase, {x, 500}, {.size = 26, .z = 3});
  }
  // The war's phase may lie outside the pages, and setSelectPoint and the pager need a page that
  // exists.
  const int now = std::clamp(warPhase(), 1, kPages);
  setSelectPoint(now);
  pager->setContainAtId(now);
  return true;
}

void AllianceBattleInfoUICtrl::setSelectPoint(int phase) {
  for (int each = 1; each <= kPages; ++each)
    child<Sprite>(each)->setPicture(each == phase ? "UI/box/light_01.png" : "UI/box/light_02.png");
}

bool AllianceBattleInfo::init() {
  addFrame(this, Style::Field, {900, 370}, {480, 45}, {.anchor = kBottomMiddle, .z = 0});
  addIcon(this, "UI/skyline.png", {480, 49}, {.scale = 1.6f, .anchor = kBottomMiddle, .z = 0});
  initPager({.arrows = 330, .pages = 250, .view = 560},
            [](int page) { return AllianceBattleInfoNode::create(page); });
  return true;
}

void AllianceBattleInfo::pageChanged(Node* sender) {
  // The base class handles the change first; the current page is read afterwards.
  PhasePager::pageChanged(sender);
  // Works only while the pager is a direct child of the window; under another parent the markers
  // stay as they are.
  if (auto* window = dynamic_cast<AllianceBattleInfoUICtrl*>(parent()))
    window->setSelectPoint(getScrollLayer()->getCurrentPage());
}
