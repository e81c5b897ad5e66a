// Values that every part of the game shares.
#pragma once

#include "engine/base/Geometry.h"

// Products of the stores: the month card, then the gold packs.
inline constexpr const char* kProductKeys[] = {"f1", "g0", "g01", "g02", "g1", "g2", "g3", "g4", "g5"};

inline constexpr engine::Color kTextGreen{116, 220, 92}, kTextBlue{96, 190, 255}, kTextViolet{190, 146, 255},
    kTextOrange{255, 156, 50};

inline constexpr const char* kNeedCost = "needCost";

// The keys by which VipInfo tells the privileges of a level. Each is also its text's key; the first letter
// puts them in the order of the VIP window.
inline constexpr const char* kVipSpeedBuild = "kspeedbuild";
inline constexpr const char* kVipCheckBattleTime = "lcheckBattleTime";
inline constexpr const char* kVipTakeResource = "btakeResourceRare";
inline constexpr const char* kVipMaxOrderAdd = "dmaxOrderAdd";
inline constexpr const char* kVipExpireCredit = "cexpirecredit";
inline constexpr const char* kVipDefenseAdd = "mdefenseAdd";
inline constexpr const char* kVipLandmineAdd[] = {"nlandmineAddL1", "nlandmineAddL2", "nlandmineAddL3",
                                                  "nlandmineAddL4"};
inline constexpr const char* kVipEquipDiscount = "gequipDiscount";
inline constexpr const char* kVipSoldierDiscount = "hsoilderDiscount";
inline constexpr const char* kVipPopulationAdd = "epapulationAdd";
inline constexpr const char* kVipAr = "ar";
inline constexpr const char* kVipOrnament = "fvipornament";
inline constexpr const char* kVipTakeResourceRc = "btakeResourceRcRare";
inline constexpr const char* kVipHeroSoulDiscount = "iupHeroSoulDiscount";
inline constexpr const char* kVipHeroRepairDiscount = "jreHeroSpeedDiscount";
inline constexpr const char* kVipUpgradeAllWalls = "oupgradeAllWall";
inline constexpr const char* kVipCollectAll = "pcollectAllRes";
