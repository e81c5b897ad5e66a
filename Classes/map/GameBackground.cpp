/*
 * Registers itself with DvGM as the background and passes touch events to whichever body shownBody
 * gives at that moment, so a finger may come down on one base and be lifted on another.
 */
#include "Classes/map/GameBackground.h"

#include "Classes/core/DvGM.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"

bool GameBackground::init() {
  if (!Layer::init()) return false;
  DvGM::shared()->setGameBg(this);
  setTouchPriority(-1, false);
  setTouchEnabled(true);
  return true;
}

// Keeps every finger that reaches it, whatever the body makes of it.
bool GameBackground::touchBegan(Touch* touch) {
  if (BaseBody* body = shownBody()) body->touchBegan(touch);
  return true;
}

void GameBackground::touchMoved(Touch* touch) {
  if (BaseBody* body = shownBody()) body->touchMoved(touch);
}

void GameBackground::touchEnded(Touch* touch) {
  if (BaseBody* body = shownBody()) body->touchEnded(touch);
}

void GameBackground::touchCancelled(Touch* touch) {
  if (BaseBody* body = shownBody()) body->touchCancelled(touch);
}
