/*
 * Puts a row of commanders on either side of a background sprite, or a notice where a side has
 * none.
 */
#include "Classes/ui/hero/DVCommandVSTip.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/hero/DVCommandCenterTip.h"

DVCommandVSTip* DVCommandVSTip::create() {
  auto* tip = make<DVCommandVSTip>("UI/VsBg.png");
  if (!tip) return nullptr;
  tip->addSide(true);
  tip->addSide(false);
  return tip;
}

// The attacker's row ends left of the sign, the defender's begins right of it.
void DVCommandVSTip::addSide(bool own) {
  constexpr float kPortrait = 49, kMiddle = 37;
  DVCommandCenterTip* row = DVCommandCenterTip::create(own);
  if (row->getCount() == 0) {
    addLabel(this, tr("noConfigCommander"), {own ? 204.0f : 276.0f, kMiddle},
             {.size = 20, .anchor = {own ? 1.0f : 0.0f, 0.5f}, .fit = 190});
    return;
  }
  row->setScale(0.3f);
  // A portrait takes 163 * 0.3, about 49, so two own commanders start at 230 - 98 = 132.
  row->setPosition(own ? 230 - kPortrait * static_cast<float>(row->getCount()) : 298, kMiddle);
  add(row);
}
