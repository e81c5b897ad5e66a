// The notifications that one room posts and another listens to (engine/system/Notifications.h).
#pragma once

namespace notice {

inline constexpr const char* kStopHeroRepair = "stopHeroRepairTimer";  // the base that is shown is being left
// With the id of the hero who is repaired next, if any.
inline constexpr const char* kHeroRepaired = "HeroRepairComplete";
inline constexpr const char* kStockChanged = "RefreshStorageAnim";  // a resource or its cap
inline constexpr const char* kHousingChanged = "LsPop";             // the troops, or the room for them
inline constexpr const char* kMissileRoomChanged = "LsPopMissileBase";
// Levels and locks of troops and missiles, and the job of the training centre.
inline constexpr const char* kTeachingChanged = "ArmyTeaching";
// A mail's gift or that of the VIP level has been claimed, or waits again.
inline constexpr const char* kGiftsChanged = "GiftClaimed";
inline constexpr const char* kEquipmentForged = "SmithEquip";  // with the server's status
inline constexpr const char* kGemsForged = "SmithDiamond";     // with the name of the new gem, or "0"
inline constexpr const char* kEndEditing = "BlankEditBox";     // the game halts: no keyboard stays open

}  // namespace notice
