// Times as the player reads them, in the current language.
#pragma once

#include <string>

inline constexpr int kHourSeconds = 3600, kDaySeconds = 24 * kHourSeconds;

std::string durationText(int seconds);       // "1d3h20m5s" without the parts that are 0; "0" for nothing
std::string shortDurationText(int seconds);  // the first two of those parts
std::string jobTimeText(int seconds);        // as a duration; a word for what is done at once
std::string formatClock(int seconds);        // minutes and seconds: "3:04", "75:00"
std::string agoText(int seconds);  // "1d03h5m": never seconds, and at least a minute; "0" for nothing

// The date of a second on the server's clock, in the phone's time zone.
std::string monthDay(int time, char joint = '.');  // "3.14"
std::string dateAndTime(int time);                 // "03/14 08:09"
