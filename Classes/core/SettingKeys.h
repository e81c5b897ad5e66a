// What the game keeps on the phone (engine/system/Settings.h). Installed games have stored these names.
#pragma once

namespace setting {

inline constexpr const char* kFirstRun = "firstrun";  // true once the first launch has written the others
inline constexpr const char* kLanguage = "language";
inline constexpr const char* kMusic = "isMusic";
inline constexpr const char* kEffects = "isEffect";
inline constexpr const char* kBuildingNames = "showBuildingName";  // while the map is dragged
inline constexpr const char* kReplayHint = "showbattlereportTip";  // still to be shown
inline constexpr const char* kAccount = "account";  // game id of the last log-in, whose the next two are
inline constexpr const char* kRenameHintSeen = "showRenameTip";
// The level of the headquarters at which a guest is next asked to bind his account; 0 = the first such level.
inline constexpr const char* kBindPromptLevel = "BindAccountLevel";
inline constexpr const char* kRated = "gotoAppstore";
// "GAME USER": the guest's base that this user of a network shall have, until a log-in has been answered.
inline constexpr const char* kBinding = "BindAccountTo";

}  // namespace setting
