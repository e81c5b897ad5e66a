/*
 * Holds the towers as rows fixed at compile time and finds a row by its name. Fields that a row
 * leaves out keep the defaults of TowerKind: t1 gets a speed of 1000, a single hit and no impact
 * animation. TowerBullet reads its row through tower->kind() to choose the flight, the picture,
 * the sound and the way it hits, so a tower's shot is changed here and not there.
 */
#include "Classes/battle/defences/TowerKind.h"

namespace {

using Flight = TowerKind::Flight;
using Hit = TowerKind::Hit;
using Idle = TowerKind::Idle;
using enum WeaponAnimation;

// clang-format off
constexpr TowerKind kTowers[] = {
    {.name = "t1", .number = 1, .flight = Flight::Tracer, .shotHeight = 23, .sound = "sound_t1.mp3", .volume = 0.3f,
     .hitSound = "sound_t1-1.mp3", .muzzleFlashHeight = 27, .dropsShellCases = true},
    {.name = "t2", .number = 2, .flight = Flight::Rocket, .shotHeight = 23, .sound = "sound_t2.mp3", .volume = 0.6f,
     .hitSound = "sound_t2-1.mp3", .impact = T2Animation, .speed = 200},
    {.name = "t3", .number = 3, .flight = Flight::Shell, .shotHeight = 55, .sound = "sound_t3.mp3", .volume = 1.5f,
     .hitSound = "sound_t3-1.mp3", .impact = T3Animation, .hit = Hit::Ground, .minDistance = 126, .muzzleFlashHeight = 80},
    {.name = "t4", .number = 4, .flight = Flight::Missile, .shotHeight = 55, .sound = "sound_t4.mp3", .volume = 0.7f,
     .hitSound = "sound_t4-1.mp3", .impact = T4Animation, .isAirDefence = true},
    {.name = "t5", .number = 5, .flight = Flight::Bolt, .shotHeight = 65, .sound = "sound_t5.mp3", .volume = 0.7f,
     .hitSound = "sound_t5-1.mp3", .impact = T5Animation_1, .hit = Hit::All, .turns = false, .idle = Idle::Sparks},
    {.name = "t6", .number = 6, .flight = Flight::Beam, .shotHeight = 80, .sound = "sound_t6.mp3", .volume = 0.7f,
     .hitSound = "sound_t6-1.mp3", .impact = T6Animation_2, .idle = Idle::Pulse},
    {.name = "t7", .number = 7, .flight = Flight::Burst, .shotHeight = 25, .sound = "sound_t7.mp3", .volume = 0.7f,
     .impact = T7Animation, .ammunition = Resource::rb, .modeChoosesTargets = true},
    {.name = "t8", .number = 8, .flight = Flight::Orb, .shotHeight = 23, .sound = "sound_t7.mp3", .volume = 1.7f,
     .hit = Hit::Focus, .ammunition = Resource::rc},
};
// clang-format on

}  // namespace

// Compares the text, not the pointers. The row lives as long as the program, so callers may keep
// its address, as TowerBullet does in kind_. "t3" gives the row numbered 3, "t9" null.
const TowerKind* towerKind(std::string_view name) {
  for (const TowerKind& kind : kTowers)
    if (name == kind.name) return &kind;
  return nullptr;
}
