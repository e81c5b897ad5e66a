#include "Classes/ui/tutorial/EquipmentGuideView.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/ui/army/smithy/StrengthenView.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/base/Log.h"
#include "engine/nodes/Menu.h"

namespace {

using enum GuideStep::Dialog;

const GuideStep kSteps[] = {
    {Bottom, hudButton(hud::kShopMenu, 120)},
    {Stays, fromMiddle(160, 40, 240, 200)},     // the shop's equipment
    {Stays, overEdge(-410, 220, 200, 250)},     // its first piece
    {Hidden, fromMiddle(-110, -184, 222, 68)},  // buy it
    {Stays, hudButton(hud::kSmithyMenu, 72)},
    {Stays, fromMiddle(10, 70, 100, 100)},   // the piece in the bag
    {Up, fromMiddle(-220, -170, 150, 30)},   // wear it; any lower, a finger would sell it
    {Bottom, fromMiddle(10, 180, 160, 50)},  // the tab for strengthening
    {Up, fromMiddle(110, -270, 220, 60)},    // strengthen it; below, the dialog would hide the price
    {.dialog = Bottom, .continues = true},
};
constexpr int kStrengthen = 9;

bool offersStrengthening(const Node* node) {
  if (!node || !node->visible()) return false;
  const auto* button = dynamic_cast<const Button*>(node);
  if (button && button->tag() == StrengthenView::kSmithButton) return button->enabled();
  return std::ranges::any_of(node->children(),
                             [](const auto& child) { return offersStrengthening(child.get()); });
}

}  // namespace

bool EquipmentGuideView::init() {
  DvGM::shared()->setInEquipTask(true);
  return GuideOverlay::init();
}

void EquipmentGuideView::onExit() {
  enablePanning(true);
  DvGM::shared()->setInEquipTask(false);
  dropTextures();
  GuideOverlay::onExit();
}

void EquipmentGuideView::taskPlanByIndex(int step) {
  log("EquipmentTaskIndex:%d", step);
  if (step < 1 || step > std::ssize(kSteps)) return removeFromParent();
  step_ = step;
  show(kSteps[step - 1], tr("equipGuide" + std::to_string(step)));
}

// The player may have chosen a piece that was in his bag before, and that cannot be strengthened: then there
// is no button to press, and the guide goes on.
void EquipmentGuideView::check() {
  GuideOverlay::check();
  if (!DvGM::shared()->getInEquipTask()) return removeFromParent();  // the shop has ended it
  if (parent() && step_ == kStrengthen && !offersStrengthening(onHud(hud::kSmithy)))
    taskPlanByIndex(step_ + 1);
}
