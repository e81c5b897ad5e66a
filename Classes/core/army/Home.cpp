/*
 * Answers a model's questions about its base, and gives neutral answers, no gift and a factor of
 * 1, where army or buffs are absent.
 */
#include "Classes/core/army/Home.h"

#include "Classes/core/Ask.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"

// Null is resolved once, here, so the model keeps this base afterwards.
Home::Home(BaseBody* base) : base_(base ? base : currentBody(true)) {}

bool Home::isOwn() const { return base() == currentBody(true); }

SoldierConfig* Home::army() const { return ask(base(), &BaseBody::getSoldierConfig); }
ItemConfig* Home::items() const { return ask(base(), &BaseBody::getItemConfig); }

CommanderEffect Home::commanders(int soldierClass) const {
  return army() ? army()->getCommanderAddEffect(soldierClass) : CommanderEffect();
}

float Home::buff(float (DVBuffInfo::*factor)() const) const {
  const DVBuffInfo* buffs = ask(base(), &BaseBody::getBuffInfo);
  return buffs ? (buffs->*factor)() : 1;
}
