// What the army panels say of a kind: its bars, and its facts as "title+++value".
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

class MissileModel;
class SoldierModel;

// The information popup tells what a kind is now, the training centre also what the next level adds.
enum class StatView { Info, Upgrade };

struct StatBar {
  int type;         // kPXProgressType
  float now, next;  // per cent
  std::string title;
  Color color = kWhite;
};

std::vector<StatBar> troopBars(const SoldierModel& troop, StatView view);
std::vector<StatBar> missileBars(int id, const MissileModel& missile, StatView view);

std::string targetText(const SoldierModel& troop);
std::vector<std::string> troopFacts(const SoldierModel& troop);  // the speed first
std::vector<std::string> missileFacts(int id, const MissileModel& missile, StatView view);

std::string damageWord(const SoldierModel& troop);  // the healer has another word for it
