// The categories of buildings and what sets them apart: one row each in BuildingCategory.cpp. Ask the row in
// place of comparing names: building->category().isReal(), categoryNamed("defense").isWall().
#pragma once

#include <string_view>

class DVBuilding;

enum class Category {
  None,  // a name that the game does not know
  Basement,
  Tower,
  Barracks,
  House,
  Producer,
  Obstacle,
  Storage,
  TechCenter,
  Wall,  // "defense"
  LandMine,
  Ornament,
  Bastion,
  MissileBase,
  HeroHall,
  CommandCenter,
  Box,
  AllianceBasement,
  AllianceBattleBase,
  AllianceCreditBase,
  AllianceHeroBase,
  AllianceHouse,
  AllianceMissileBase,
  AllianceProducer,
};

struct BuildingCategory {
  enum Flag : unsigned {
    kPassable = 1 << 0,    // units walk over it, and may land beside it
    kLoot = 1 << 1,        // hits take resources from it
    kOwnStats = 1 << 2,    // its class makes the battle statistics itself
    kNameless = 1 << 3,    // no name over it while the map is dragged
    kNoSheet = 1 << 4,     // its description names no sprite sheet
    kFrames = 1 << 5,      // its still pictures are frames of the sheet, not files
    kStageLook = 1 << 6,   // looks different in a computer-run stage
    kInRows = 1 << 7,      // placed one after the other, and ready at once
    kNewsOnBuild = 1 << 8  // the message centre has something to say once it is built
  };

  Category id;
  const char* name;       // as the server and the tables write it
  DVBuilding* (*make)();  // an empty object of its class
  unsigned flags = 0;

  bool has(Flag flag) const { return flags & flag; }
  bool isWall() const { return id == Category::Wall; }
  bool isPassable() const { return has(kPassable); }  // ornaments, obstacles, mines
  // All but walls and the passable ones: a target of fliers, and part of the base's total life.
  bool isReal() const { return id != Category::None && !isWall() && !isPassable(); }
  bool holdsLoot() const { return has(kLoot); }
};

const BuildingCategory& categoryNamed(std::string_view name);  // the row of Category::None for an unknown one
const BuildingCategory& categoryOf(Category id);
