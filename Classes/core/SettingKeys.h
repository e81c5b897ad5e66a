// What the game keeps on the phone (engine/system/Settings.h). Installed games have stored these names.
#pragma once

namespace setting {

inline constexpr const char* kFirstRun = "firstrun";  // true once the first launch has written the others
inline constexpr const char* kLanguage = "language";
inline constexpr const char* kMusic = "isMusic";
inline constexpr const char* kEffects = "isEffect";
inline constexpr const char* kBuildingNames = "showBuildingName";  // while the map is dragged
inline constexpr const char* kReplayHint = "showbattlereportTip";  // still to be shown
inline constexpr const char* kRenameHintSeen = "showRenameTip";
inline constexpr const char* kRated = "gotoAppstore";
// The level of the headquarters at which a guest is next asked to bind his account.
inline constexpr const char* kBindPromptLevel = "BindAccountLevel";

}  // namespace setting
