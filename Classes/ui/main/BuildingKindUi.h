// What the panels of a building go by: one row a kind in BuildingKindUi.cpp.
#pragma once

#include <string>

#include "Classes/buildings/BuildingCategory.h"

// Chooses a panel's content; also the information panel's tag on the HUD.
enum PanelCode {
  kPanelNone = 0,  // information: only the common part; upgrade: nothing opens
  kPanelProducerRa = 97,
  kPanelProducerRb = 98,
  kPanelBasement = 99,
  kPanelTower = 100,
  kPanelBarracks = 101,
  kPanelTechCenter = 102,
  kPanelStorage = 103,
  kPanelWall = 104,
  kPanelHeroHall = 151,
  kPanelCommandCenter = 158,
  kPanelLandMine = 160,
  kPanelBox = 167,
  kPanelAllianceBasement = 1006,
  kPanelAllianceProducer = 1007,
  kPanelAllianceMissileBase = 1008,
  kPanelAllianceCreditBase = 1009,
  kPanelAllianceHeroBase = 1010,
  kPanelAllianceHouse = 1011,
  kPanelAllianceBattleBase = 1012,
  kPanelHouse = 1100,
  kPanelBastion = 1101,
  kPanelMissileBase = 1103,
  kPanelProducerRc = 1104,
  kPanelRcStorage = 1105,
};

struct BuildingKindUi {
  Category category;
  const char* name = "";  // "" for every building of the category
  PanelCode info = kPanelNone, upgrade = kPanelNone;
  int lastPicture = 1;            // the highest level that has a picture of its own
  bool pictureEachLevel = false;  // otherwise only the odd levels have one
};

const BuildingKindUi& kindUi(const DVBuilding* building);
std::string buildingPicture(const DVBuilding* building, int level);
