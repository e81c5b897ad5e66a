/*
 * Fills a two-line label with a title and a duration.
 */
#include "Classes/ui/shop/DVProtectLabel.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"

bool DVProtectLabel::init() {
  title_ = addLabel(this, "", {0, 40}, {.anchor = {0, 0}, .fit = 256});
  text_ = addLabel(this, "", {0, 0}, {.size = 28, .color = kPaleYellow, .anchor = {0, 0}, .fit = 256});
  return true;
}

// At zero or below, RTime becomes -1 and the full rest is shown: 1.5 Hours read as 5400 seconds.
void DVProtectLabel::showWait(int seconds) {
  setRTime(seconds > 0 ? seconds : -1);
  setTitleLabel(tr(seconds > 0 ? "nextBuyTime" : "cdTime"));
  setTextLabel(durationText(seconds > 0 ? seconds : truncated(getHours() * 3600)));
}
