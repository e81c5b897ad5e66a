/*
 * Fills the page of the speed-up event once, in init, from the event data that DvGM holds. The
 * headquarters level picks the row of discounts, and each factor in it becomes a percentage in its
 * own text. Later changes to the event or the level don't reach a page already built.
 */
#include "Classes/ui/events/DVFullSpeedUpgradeNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/ui/common/Gates.h"
#include "engine/base/Log.h"

namespace {

// In the order of the event's factors.
constexpr LabelRow kDiscounts[] = {{"FullSpeedUpgrade_resource_discount", {420, 405}},
                                   {"FullSpeedUpgrade_time_discount", {420, 260}},
                                   {"FullSpeedUpgrade_gold_discount", {420, 120}}};

}  // namespace

bool DVFullSpeedUpgradeNode::init() {
  if (!Layer::init()) return false;
  const Json::Value event = DvGM::shared()->getNewSpeedUp();
  log("%s", json::styled(event).c_str());
  const int level = shownHeadquartersLevel();
  addIcon(this, "UI/fullSpeedUpgrade_bg.jpg", {30, 27}, {.anchor = {0, 0}, .z = 0});
  for (int i = 0; i < std::ssize(kDiscounts); ++i) {
    // Factors are found by level, as a text key, and then by position, so kDiscounts must keep
    // their order. A factor of 0.125 shows as 12, since the fraction is cut off, not rounded.
    const int share = truncated(json::toDouble(json::at(event, "discount", std::to_string(level), i)) * 100);
    addText(this, tr(kDiscounts[i].key, share), kDiscounts[i].place,
            {.anchor = {0, 1}, .box = {450, 60}, .align = Align::Left});
  }
  addText(this, tr("FullSpeedUpgrade_basement_level", level), {70, 420},
          {.size = 28, .color = kPaleYellow, .anchor = {0, 1}, .fit = 230, .outlined = true});
  addText(
      this,
      tr("FullSpeedUpgrade_notice", monthDay(json::intAt(event, "st")), monthDay(json::intAt(event, "et"))),
      {470, 500}, {.size = 20, .anchor = {0.5f, 1}, .box = {850, 0}, .z = 2});
  return true;
}
