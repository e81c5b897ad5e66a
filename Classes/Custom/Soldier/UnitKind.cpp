/*
 * Describes the kinds of units in one constant table and derives names and picture sheets from it.
 * `unitKind` finds a row by its plain or its golden name, and the rest of the code builds on that.
 * Two sets of names are in use: the art name picks pictures, the roster name is the one an army
 * list has, and they differ for some golden units. `rosterName` and `artName` translate between
 * them. `loadUnitSheets` has to run before pictures of a unit are asked for, and follows borrowed
 * shots and summoned units by itself.
 */
#include "Classes/Custom/Soldier/UnitKind.h"

#include "Classes/battle/BattleEffects.h"
#include "Classes/core/DvConfig.h"
#include "engine/draw/Pictures.h"

namespace {

using Role = UnitKind::Role;
using Flight = UnitKind::Flight;
using Blow = UnitKind::Blow;
using Summons = UnitKind::Summons;
using Death = UnitKind::Death;
using Fire = UnitKind::Fire;
using Bullet = UnitKind::Bullet;

constexpr UnitKind::Sound kRifle{"sound_c1.mp3", "sound_c1-1.mp3"},
    kRocket{"sound_c2.mp3", "sound_c2-1.mp3", 0.7f, 0.7f},
    kTorch{"sound_c3.mp3", "sound_c3-1.mp3", 0.7f, 0.7f}, kCannon{"sound_c4.mp3", "sound_c4-1.mp3"},
    kHum{"sound_c8.mp3", "sound_c8-1.mp3", 0.7f, 0.7f};

// clang-format off
constexpr UnitKind kKinds[] = {
    {.name = "c1", .commanderGroup = 1,
     .figure = {.hitHeight = 22, .headHeight = 40, .anchor = 0.1f, .walkFrames = 4, .turnsAtOnce = true},
     .fire = {Fire::Rotating, 5}, .muzzle = {60, {0, 28}}, .sound = kRifle, .death = Death::Soldier},
    {.name = "c2", .commanderGroup = 1,
     .figure = {.hitHeight = 22, .headHeight = 40, .anchor = 0.1f, .walkFrames = 4, .turnsAtOnce = true},
     .fight = {.firesFromAfar = true, .flightTime = 0.5f},
     .muzzle = {30, {0, 31}}, .bullet = {Bullet::ByDirection}, .impact = {7}, .sound = kRocket, .death = Death::Soldier},
    {.name = "c3", .commanderGroup = 1,
     .figure = {.hitHeight = 22, .headHeight = 40, .anchor = 0.1f, .walkFrames = 4, .turnsAtOnce = true},
     .fight = {.blow = Blow::Raid},
     .fire = {Fire::Stretched, 5, 1}, .muzzle = {50}, .impact = {5}, .sound = kTorch, .death = Death::Soldier},
    {.name = "c4", .commanderGroup = 2,
     .figure = {.hitHeight = 32, .headHeight = 70, .anchor = 0.1f, .walkFrames = 8},
     .fire = {Fire::ByDirection, 3}, .muzzle = {0, {0, 27.5f}}, .impact = {3}, .sound = kCannon, .death = Death::Tank},
    {.name = "c5", .commanderGroup = 1,
     .figure = {.hitHeight = 22, .headHeight = 40, .anchor = 0.1f, .walkFrames = 4, .turnsAtOnce = true},
     .fight = {.blow = Blow::Bomb},
     .muzzle = {0, {0, 25}}, .impact = {.frames = 16, .aboveUnit = 1},
     .sound = {"sound_c5.mp3", "sound_c5-1.mp3", 1.2f}, .death = Death::Soldier},
    {.name = "c6", .golden = "h6", .commanderGroup = 3,
     .figure = {.hitHeight = 116, .headHeight = 150, .anchor = 0.1f, .aloft = true},
     .fight = {.approachSlack = 10, .strikeSlack = 10, .blastsAtDeath = true, .flightTime = 0.5f, .fixedFlight = true},
     .muzzle = {0, {0, 101}}, .bullet = {.form = Bullet::ByDirection, .scale = 1.17f, .dropped = true},
     .impact = {.frames = 11, .aboveUnit = 121}, .sound = {"sound_c6.mp3", "sound_c6-1.mp3"}, .crashHeight = 110},
    {.name = "c7", .golden = "h7", .commanderGroup = 2,
     .figure = {.headHeight = 24, .leavesTracks = true},
     .fight = {.blow = Blow::Splash, .firesFromAfar = true, .flightTime = 0.4f},
     .muzzle = {100, {0, 11}}, .bullet = {Bullet::ByDirection, 0.6f}, .impact = {15},
     .sound = {"sound_c7.mp3", "sound_c7-1.mp3"}, .death = Death::Tank},
    {.name = "c8", .golden = "h8", .commanderGroup = 3,
     .figure = {.hitHeight = 65, .headHeight = 90, .anchor = 0.1f, .aloft = true, .turnsAtOnce = true},
     .fight = {.blow = Blow::Heal, .speedFactor = 1.5f, .flightTime = 0.44f},
     .muzzle = {20, {0, 46}}, .bullet = {Bullet::Still}, .impact = {9, 1}, .sound = kHum},
    {.name = "c9", .golden = "h9", .commanderGroup = 3,
     .figure = {.hitHeight = 80, .headHeight = 100, .anchor = 0.1f, .aloft = true},
     .fight = {.blow = Blow::Splash, .flightTime = 0.5f},
     .muzzle = {60, {0, 75}}, .bullet = {.form = Bullet::ByDirection, .rise = 60}, .impact = {15},
     .sound = {"sound_c9.mp3", "sound_c9-1.mp3", 1.2f}, .crashHeight = 70},
    {.name = "c10", .golden = "h10", .commanderGroup = 2,
     .figure = {.hitHeight = 10, .headHeight = 42, .leavesTracks = true, .tracksDrop = 10},
     .fight = {.firesFromAfar = true, .flightTime = 0.4f},
     .fire = {Fire::Plain, 8}, .muzzle = {100, {0, 11}}, .bullet = {Bullet::Still}, .impact = {11},
     .sound = {"sound_c10.mp3", "sound_c10-1.mp3", 1.2f}, .death = Death::Tank},

    {.name = "c101", .golden = "h11", .commanderGroup = 3,
     .figure = {.hitHeight = 60, .headHeight = 90, .anchor = 0.1f, .spins = true},
     .fight = {.flight = Flight::Always, .approachSlack = 0, .riseOverItsLike = 35},
     .fire = {.form = Fire::Stretched, .frames = 4, .series = 1, .downward = true}, .muzzle = {0, {0, 60}},
     .impact = {5, 1}, .sound = kHum},
    {.name = "c102", .golden = "h12", .commanderGroup = 2,
     .figure = {.hitHeight = 30, .headHeight = 42, .anchor = 0.1f},
     .fight = {.flight = Flight::Never, .crossesWalls = true, .flightTime = 0.7f, .fixedFlight = true},
     .muzzle = {30, {0, 44}}, .bullet = {.form = Bullet::Animated, .frames = 10}, .sound = kHum, .death = Death::Tank},
    {.name = "c103", .golden = "h13", .commanderGroup = 2,
     .figure = {.hitHeight = 30, .headHeight = 42, .anchor = 0.1f},
     .fight = {.blow = Blow::Sweep, .flight = Flight::Never, .hitDelay = 0.1f},
     .fire = {.form = Fire::Plain, .frames = 7, .scale = 0.5f}, .muzzle = {0, {4, 27}}, .sound = kTorch,
     .death = Death::Tank},
    {.name = "c104", .golden = "h14", .commanderGroup = 2,
     .figure = {.hitHeight = 22, .headHeight = 50, .walkFrames = 4},
     .fight = {.blastsAtDeath = true}, .summoner = {Summons::AtDeath, "d104", 3, 50},
     .fire = {.form = Fire::ByDirection, .frames = 2, .scale = 0.5f, .sixteenWays = true}, .muzzle = {0, {0, 2.5f}},
     .impact = {14, 0.4f}, .sound = kCannon, .death = Death::Tank},
    {.name = "c105", .golden = "h15", .commanderGroup = 2,
     .figure = {.hitHeight = 32, .headHeight = 40},
     .fight = {.speedFactor = 0.5f, .flightTime = 0.5f}, .summoner = {Summons::InWaves, "d105"},
     .fire = {Fire::Rotating, 11}, .muzzle = {68, {0, 19}}, .bullet = {.form = Bullet::ByDirection, .scale = 0.8f, .of = "c2"},
     .impact = {12}, .sound = kRocket, .death = Death::Tank},
    {.name = "c106", .golden = "h16", .commanderGroup = 3,
     .figure = {.headHeight = 50},
     .fight = {.huntsAirDefence = true, .flightTime = 0.05f}, .summoner = {Summons::AtDeath, "d106"},
     .bullet = {.form = Bullet::ByDirection, .of = "h2"}, .impact = {.frames = 10, .of = "h2"}},

    {.name = "d104", .golden = "h104", .role = Role::Summoned, .source = "c104", .replayModel = "c4",
     .figure = {.hitHeight = 25, .headHeight = 70, .walkFrames = 3},
     .fire = {.form = Fire::ByDirection, .frames = 2, .scale = 0.5f, .sixteenWays = true}, .muzzle = {0, {0, 0.5f}},
     .impact = {14, 0.4f}, .sound = kCannon, .death = Death::Tank},
    {.name = "d105", .golden = "h105", .role = Role::Summoned, .source = "c105", .replayModel = "c1",
     .figure = {.hitHeight = 32, .headHeight = 60, .anchor = 0.1f, .walkFrames = 4, .turnsAtOnce = true},
     .fight = {.fixedRange = 16},
     .fire = {Fire::Rotating, 17}, .muzzle = {45, {0, 44}}, .sound = kRocket, .death = Death::Soldier},
    {.name = "d106", .golden = "h106", .role = Role::Summoned, .source = "c106", .replayModel = "c106",
     .figure = {.headHeight = 50},
     .fight = {.huntsAirDefence = true, .flightTime = 0.03f},
     .bullet = {.form = Bullet::ByDirection, .of = "h2"}, .impact = {.frames = 10, .of = "h2"}},

    {.name = "h1", .role = Role::Hero, .commanderGroup = 2, .replayModel = "c3",
     .figure = {.hitHeight = 30, .headHeight = 70, .anchor = 0.1f, .scale = 0.4f, .aloft = true},
     .hero = {.range = 20, .speed = 37, .interval = 1.2f},
     .fire = {Fire::Stretched, 4}, .muzzle = {110, {0, 20}}, .impact = {13}, .sound = kTorch, .death = Death::Hero},
    {.name = "h2", .role = Role::Hero, .commanderGroup = 2, .replayModel = "c2",
     .figure = {.hitHeight = 35, .headHeight = 70, .anchor = 0.1f, .scale = 0.4f, .aloft = true},
     .fight = {.blow = Blow::Chain, .flightTime = 0.35f},
     .hero = {.range = 220, .speed = 56, .interval = 0.36f, .targetType = 2, .bombRange = 40},
     .muzzle = {132, {0, 41}}, .bullet = {.form = Bullet::ByDirection, .scale = 0.5f, .scatters = true}, .impact = {10},
     .sound = kRocket, .death = Death::Hero},

    {.name = kDropShip, .role = Role::DropShip},
    {.name = "m1", .role = Role::Strike}, {.name = "m2", .role = Role::Strike}, {.name = "m3", .role = Role::Strike},
    {.name = "m4", .role = Role::Strike}, {.name = "m5", .role = Role::Strike},
    {.name = "f2", .role = Role::Villager, .figure = {.aloft = true}},
};
// clang-format on
constexpr UnitKind kAnyOther{.role = Role::Villager};

// Summoned kinds have their shots on their summoner's sheet, heroes on their own.
void loadShots(const UnitKind& kind) {
  // A hero's shots lie on the sheet of its figure, so no separate effect sheet is loaded. This
  // branch also serves kinds that borrow from a hero, such as c106 from h2.
  if (kind.isHero())
    return Pictures::shared().loadAtlas(DvConfig::shared()->getSoldierPathByName(kind.name, "plist"));
  // A borrowed bullet brings in the sheets of its lender: c105 first loads those of c2. The
  // recursion ends there because the lenders in the table, c2 and h2, borrow nothing; a circle of
  // lenders would never end.
  if (kind.bullet.of) loadShots(unitKind(kind.bullet.of));
  // A borrowed impact needs no sheet of its own here. c106 and d106 take bullet and impact both
  // from h2, so the call above has loaded it. A new kind that borrows just its impact would have
  // to get that sheet in another way. A summoned kind uses its source: d104 loads
  // "c104_1_1.plist".
  if (!kind.impact.of)
    loadEffectSheet(std::string("UI/soldierEffect/") + (kind.source ? kind.source : kind.name) +
                    "_1_1.plist");
}

}  // namespace

// Both names lead to the same row: "c6" and "h6" give the kind c6. Whoever needs to know which of
// the two was meant has to keep the name, for the kind no longer tells. The reference points into
// a constant table, so it may be kept.
const UnitKind& unitKind(std::string_view name) {
  // A kind without a golden form has an empty golden name. Without the first test an empty name
  // would match the first such row, c1, instead of reaching the fallback.
  for (const UnitKind& kind : kKinds)
    if (!name.empty() && (name == kind.name || name == kind.golden)) return kind;
  // An unknown name is no error: it gives a villager without a name or values, so callers check
  // the role or `fights()` before they rely on the rest.
  return kAnyOther;
}

// Takes the name of an art, not of a kind, because golden figures lie on sheets of their own.
void loadUnitSheets(const std::string& art) {
  const UnitKind& kind = unitKind(art);
  Pictures& pictures = Pictures::shared();
  const std::string folder = DvConfig::shared()->getSoldierPath();
  // The ship is dealt with before the test for fighters, so its sheet does not depend on that
  // test.
  if (kind.role == Role::DropShip) pictures.loadAtlas(folder + "/allenceSoldierbuild.plist");
  if (!kind.fights()) return;

  // The figure is loaded by art and the shots below by kind. For "h6" this gives the golden figure
  // with the shots of c6, the same split as in UnitFrames.
  pictures.loadAtlas(DvConfig::shared()->getSoldierPathByName(art, "plist"));
  pictures.loadAtlas(folder + "/soldier_die.plist");
  loadShots(kind);
  if (kind.isHero()) pictures.loadAtlas(folder + "/heroflyer.plist");
  // UnitFrames::tracks names its pictures after the kind too, so golden units leave the same
  // tracks.
  if (kind.figure.leavesTracks) pictures.loadAtlas(folder + "/shadow_" + kind.name + ".plist");
  // The summoned units need their sheets before they appear in the middle of a battle. The call
  // goes one level deep: c104 leads to d104, which summons nobody.
  if (kind.summoner.when != Summons::None) loadUnitSheets(summonedArt(art));
}

// Keeps the look across a summons: golden units call golden ones, plain units plain ones.
std::string summonedArt(std::string_view summonerArt) {
  const UnitKind& summoner = unitKind(summonerArt);
  // Call this for a kind that summons, as loadUnitSheets does after its check; otherwise there is
  // no summoned kind to look up.
  const UnitKind& summoned = unitKind(summoner.summoner.kind);
  // "h15" is the golden name of c105, so its d105 appears as "h105"; for "c105" the answer is
  // "d105".
  return summonerArt == summoner.golden ? summoned.golden : summoned.name;
}

// Turns the name of an art into the name in the roster, where a golden troop is "h" plus the
// number of its plain kind.
std::string rosterName(const std::string& art) {
  const UnitKind& kind = unitKind(art);
  // "h11" is the golden art of c101; skipping the "c" and putting "h" before the rest gives
  // "h101". For c6 both names are "h6". The role matters because the golden art of d104 is called
  // "h104", which must stay as it is. Heroes and plain names pass unchanged as well.
  return kind.role == Role::Troop && art == kind.golden ? std::string("h") + (kind.name + 1) : art;
}

// The way back from rosterName. Give it roster names alone: "h104" means the golden c104 here and
// becomes "h14", although as an art it belongs to d104.
std::string artName(const std::string& rosterName) {
  if (!rosterName.starts_with('h')) return rosterName;
  // The name is looked up by its plain kind, since the table has no roster names: "h101" becomes
  // "c101" and finds the art "h11".
  const UnitKind& kind = unitKind("c" + rosterName.substr(1));
  // Without a golden form the name is returned as it came. So the hero "h1" stays "h1", because c1
  // has none, and so does a name whose number is unknown.
  return *kind.golden ? kind.golden : rosterName;
}

// Gives roster names, not arts: the plain troops in the order of the table, then the golden ones
// in the same order.
const std::vector<std::string>& troopKinds() {
  // Built at the first call and kept, so the returned reference stays valid. The table is
  // constant, hence the list never needs to be renewed.
  static const std::vector<std::string> names = [] {
    std::vector<std::string> plain, golden;
    for (const UnitKind& kind : kKinds) {
      // Summoned units, heroes, the ship, strikes and villagers are no troops and stay out.
      if (kind.role != Role::Troop) continue;
      plain.push_back(kind.name);
      // The table holds the golden art, so it is translated: c101 adds "h101", not "h11". Kinds
      // without a golden form, c1 to c5, add nothing here.
      if (*kind.golden) golden.push_back(rosterName(kind.golden));
    }
    plain.insert(plain.end(), golden.begin(), golden.end());
    return plain;
  }();
  return names;
}
