/*
 * Splits counts of seconds into units and joins them with the words of the current language, or
 * breaks a time stamp into a date in the phone's zone. The duration functions share partsText and
 * differ in how many parts they let through.
 */
#include "Classes/core/TimeText.h"

#include <ctime>

#include "Classes/core/I18N.h"

namespace {

// Parts that are 0 do not use up mostParts: 97205 seconds are 1 day, 3 hours and 5 seconds, cut to
// the day and the hours when 2 are allowed. Negative seconds give "0".
std::string partsText(int seconds, int mostParts) {
  constexpr struct {
    int length, most;
    const char* word;
  } kUnits[] = {
      {kDaySeconds, 1 << 30, "day"}, {kHourSeconds, 24, "hour"}, {60, 60, "minute"}, {1, 60, "second"}};
  std::string text;
  for (const auto& unit : kUnits)
    if (const int count = seconds / unit.length % unit.most; count > 0 && mostParts-- > 0)
      text += std::to_string(count) + tr(unit.word);
  return text.empty() ? "0" : text;
}

std::tm localTime(std::time_t time) {
  std::tm parts{};
  localtime_r(&time, &parts);
  return parts;
}

}  // namespace

std::string durationText(int seconds) { return partsText(seconds, 4); }
std::string shortDurationText(int seconds) { return partsText(seconds, 2); }
std::string jobTimeText(int seconds) { return seconds == 0 ? tr("None") : durationText(seconds); }

// Minutes are not carried into hours, so 4500 gives "75:00".
std::string formatClock(int seconds) { return formatText("%d:%02d", seconds / 60, seconds % 60); }

std::string agoText(int seconds) {
  if (seconds == 0) return "0";
  if (seconds < 60) return "1" + tr("minute");
  const int days = seconds / kDaySeconds, hours = seconds / kHourSeconds % 24, minutes = seconds / 60 % 60;
  const auto part = [](int count, const char* word) { return count ? std::to_string(count) + tr(word) : ""; };
  // Hours get a leading 0 only behind days: 97500 gives 1 day, "03" hours and 5 minutes, but 11100
  // gives plain 3 hours and 5 minutes.
  return part(days, "day") + (days && hours && hours < 10 ? "0" : "") + part(hours, "hour") +
         part(minutes, "minute");
}

std::string monthDay(int time, char joint) {
  // tm_mon counts from 0, hence the 1 added.
  const std::tm at = localTime(time);
  return formatText("%d%c%d", at.tm_mon + 1, joint, at.tm_mday);
}

std::string dateAndTime(int time) {
  const std::tm at = localTime(time);
  return formatText("%02d/%02d %02d:%02d", at.tm_mon + 1, at.tm_mday, at.tm_hour, at.tm_min);
}
