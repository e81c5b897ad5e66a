#include "Classes/map/TombstoneSprite.h"

#include <algorithm>

#include "Classes/STL/Priorities.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/scene/Action.h"
#include "engine/scene/Touches.h"

namespace {

constexpr float kFadeSeconds = 1;

}  // namespace

void TombstoneSprite::onEnter() {
  Sprite::onEnter();
  Touches::shared().add(this, priority::kOnMap, true);
}

void TombstoneSprite::onExit() {
  Touches::shared().remove(this);
  Sprite::onExit();
}

bool TombstoneSprite::touchBegan(Touch* touch) {
  if (!contains(touch->location)) return false;
  const auto& stones = DvGM::shared()->getArrayTomSprite();
  if (stones.empty()) return true;  // they are fading
  // Of several under the finger one answers, so that the player hears of full storages once.
  const auto touched = [touch](const auto& stone) { return stone->contains(touch->location); };
  const auto first = std::ranges::find_if(stones, touched);
  return first != stones.end() && first->get() == this && collectAll();
}

// The fallen who found no place for a stone are paid for too.
bool TombstoneSprite::collectAll() {
  DvGM* game = DvGM::shared();
  const int oil = truncated(double{kOil} * game->getNumSoilder());
  if (refusedAsTooMuch({.rb = oil})) return false;
  for (Node* stone : std::exchange(game->getArrayTomSprite(), {})) {
    stone->run(act::sequence(act::fadeOut(kFadeSeconds), act::callWithNode(&TombstoneSprite::removeTom)));
    if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->showCollectTipsByTom(kOil, stone);
  }
  addStock(ownAccount(), Resource::rb, oil);
  game->setNumSoilder(0);
  NetAPI::shareInstance()->touchTombstone();
  return true;
}
