// Who is asked for a touch first: the lowest number. A window is asked before all that it covers, whatever
// the numbers, and a menu of `addMenu` right before the window it stands in; so most screens need none of
// these.
#pragma once

namespace priority {

inline constexpr int kNoticeMenu = -415;  // of notices after which the game starts anew
inline constexpr int kDialogMenu = -315, kDialog = -310;
inline constexpr int kLoading = -300;  // the loading scene and the door: nothing under them is touched
inline constexpr int kTabMenu = -255;
inline constexpr int kScrollView = -202;
inline constexpr int kPanelMenu = -201, kPanel = -200;
inline constexpr int kOnMap = -127;  // bubbles and tombstones: after the buttons that lie over them

}  // namespace priority
