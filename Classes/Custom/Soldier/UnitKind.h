// The kinds of figures, a row each: how one is drawn, how it fights, and what its attack shows. The numbers
// that grow with levels are the models'. `unitKind("h14")` is the row of "c104": golden troops differ only in
// their art.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

struct UnitKind {
  enum class Role { Troop, Summoned, Hero, DropShip, Strike, Villager };
  enum class Flight { AsModel, Always, Never };
  // Whom one attack hits.
  enum class Blow {
    Single,
    Raid,    // twice as hard on what holds resources
    Heal,    // its own ground troops around the target
    Bomb,    // the ground around the unit, walls above all; the unit dies of it
    Sweep,   // the ground close around the target
    Splash,  // all around the target, in the air too
    Chain,   // the target and two beside it
  };
  enum class Summons { None, AtDeath, InWaves };
  // AsFlyer is a crash when the unit flies, and a plain vanishing when not.
  enum class Death { AsFlyer, Soldier, Tank, Hero };

  struct Figure {
    float hitHeight = 0, headHeight = 0;
    float anchor = 0.5f, scale = 0.5f;
    int walkFrames = 0;        // 0: it glides in its stand frame
    bool aloft = false;        // drawn above all that stands, whether it flies or not
    bool turnsAtOnce = false;  // else sector by sector
    bool spins = false;        // looks the same from all sides: two frames in turn
    bool leavesTracks = false;
    float tracksDrop = 0;
  };
  struct Fight {
    Blow blow = Blow::Single;
    Flight flight = Flight::AsModel;
    float speedFactor = 1;
    int fixedRange = 0;            // 0: the model's
    int approachSlack = 50;        // beyond its range: where it stops for a moving target,
    int strikeSlack = 50;          // and where it gives up one that has moved away
    bool crossesWalls = false;     // goes straight, as flyers do
    bool firesFromAfar = false;    // at a unit in reach, from where it stands
    bool huntsAirDefence = false;  // whatever its model prefers
    bool blastsAtDeath = false;
    float riseOverItsLike = 0;
    float flightTime = 0;      // seconds that a shot takes over the whole range,
    bool fixedFlight = false;  // or over any distance
    float hitDelay = -1;       // in place of the time of fire and flight
  };
  struct Summoner {
    Summons when = Summons::None;
    const char* kind = "";
    int inLand = 0, most = 0;  // 0: the model's
  };
  // What a hero has in a replay, which does not know its model; in a battle only the last two count.
  struct Hero {
    int range = 0, speed = 0;
    float interval = 0;
    int targetType = 0;
    float bombRange = 0;
  };
  struct Fire {
    enum Form { None, Plain, ByDirection, Rotating, Stretched } form = None;
    int frames = 0;
    int series = 0;  // the second number in the frames' names
    float scale = 0.8f;
    bool sixteenWays = false;
    bool downward = false;  // stretched to the ground below it
  };
  struct Muzzle {
    float reach = 0;  // the size of the ellipse on which it swings
    Point place{};
  };
  struct Bullet {
    enum Form { None, Still, ByDirection, Animated } form = None;
    float scale = 0.9f;
    int frames = 0;
    const char* of = nullptr;  // the kind whose frames it borrows
    bool dropped = false;      // falls below the unit
    bool scatters = false;
    float rise = 0;  // of the point from which a building is aimed at
  };
  struct Impact {
    int frames = 0;
    float scale = 0;  // 0: by what is hit
    const char* of = nullptr;
    int aboveUnit = 0;  // not 0: shown at the unit itself, so much in front of it
  };
  struct Sound {
    const char *attack = nullptr, *hit = nullptr;
    float volume = 0.7f, coolDown = 0.4f;
  };

  const char* name = "";
  const char* golden = "";  // the art name of its golden form
  Role role = Role::Troop;
  int commanderGroup = 0;             // whose commanders help it: 1 infantry, 2 tanks, 3 aircraft
  const char* source = nullptr;       // of a summoned kind: its summoner
  const char* replayModel = nullptr;  // the troop whose values it has in a replay
  Figure figure{};
  Fight fight{};
  Summoner summoner{};
  Hero hero{};
  Fire fire{};
  Muzzle muzzle{};
  Bullet bullet{};
  Impact impact{};
  Sound sound{};
  Death death = Death::AsFlyer;
  float crashHeight = 50;

  bool isHero() const { return role == Role::Hero; }
  bool isSummoned() const { return role == Role::Summoned; }
  bool isInfantry() const { return commanderGroup == 1; }
  bool isDark() const {
    return std::string_view(name).size() > 3 && std::string_view(name).starts_with("c10");
  }
  bool fights() const { return role == Role::Troop || isSummoned() || isHero(); }
  bool heals() const { return fight.blow == Blow::Heal; }
  bool blowsUp() const { return fight.blow == Blow::Bomb; }
  bool hitsSeveral() const { return fight.blow != Blow::Single && fight.blow != Blow::Raid; }
};

inline constexpr int kTroopKinds = 10, kMissileKinds = 5;        // "c1" to "c10", "m1" to "m5"
inline constexpr const char* kDropShip = "allenceSoldierbuild";  // brings the allies

// The row of a kind's name or art name. Any other name gets a nameless row, which does not fight.
const UnitKind& unitKind(std::string_view name);

// The golden forms of the special troops have two names: "h101" in rosters and uploads, "h11" on the field.
// Any other name stays as it is.
std::string rosterName(const std::string& art);
std::string artName(const std::string& rosterName);
std::string summonedArt(std::string_view summonerArt);  // golden troops summon golden ones
// The roster names of all troops, as they move into the houses: "c1", "c2", … and then the golden "h6", …
const std::vector<std::string>& troopKinds();

// All sheets that a unit of that art needs: its figure, its shots, its tracks, its end, and those of its
// summons. Soldier::creatWithName does this itself.
void loadUnitSheets(const std::string& art);
