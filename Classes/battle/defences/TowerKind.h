// The towers, a row each: how one aims, what it fires and how the shot hits. The numbers that grow with
// levels are in the level table.
#pragma once

#include <optional>
#include <string_view>

#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/core/Resource.h"

struct TowerKind {
  enum class Flight {
    Tracer,   // straight, most of the way to where the target is now
    Rocket,   // straight, all the way
    Shell,    // a high arc to where the target was
    Missile,  // an arc that follows the target
    Bolt,     // at once, from the top of the tower
    Beam,     // at once, from the weapon
    Burst,    // a short tracer; in the wide mode a flat arc
    Orb,      // a tracer that spins
  };
  enum class Hit {
    Single,
    Ground,  // all that walk around the point of impact
    All,     // and those that fly there
    Focus,   // harder and harder on one unit; in the wide mode on several
  };
  enum class Idle { LookAround, Pulse, Sparks };

  const char* name;
  int number;
  Flight flight;
  float shotHeight;  // where the shot starts
  const char* sound;
  float volume;
  const char* hitSound = nullptr;
  WeaponAnimation impact = WeaponAnimation::None;
  Hit hit = Hit::Single;
  float speed = 1000;
  float minDistance = 0;
  float muzzleFlashHeight = 0;  // 0: it has none
  bool dropsShellCases = false;
  bool turns = true;
  Idle idle = Idle::LookAround;
  std::optional<Resource> ammunition{};  // what it is paid with; these towers also have two modes
  bool modeChoosesTargets = false;       // narrow shoots further, but on the ground only
  bool isAirDefence = false;
};

const TowerKind* towerKind(std::string_view name);  // null for an unknown one
