#pragma once
#include "game/liveops/LiveEventConfig.h"

namespace game {

// Turns an event's calendar into dates. Nothing here throws: what can't be is the latest date.
struct LiveEventUtils {
  static constexpr int DAYS_IN_WEEK = 7, MaxDaysToCheck = 36500;
  // The start of the next iteration, which may have begun already. The maximum, with a reason: there is none.
  static DateTime CalculateEventStartTime(const LiveEventConfig&, DateTime now, std::string& errorMessage);
  static bool ValidDatesSetup(const LiveEventConfig&, DateTime now, std::string& errorMessage);
  static DateTime GetDateTimeForHour(DateTime date, int hour, DateTime::Kind);
  static bool IsAvailableOnDayOfTheWeek(const std::vector<std::string>& availableOnDays, DateTime date);
  static bool StartTimeWithEnoughTimeToPlay(DateTime now, DateTime candidate, Duration duration, Duration minDuration);
  static DateTime GetNextDateEventNotAvailableOnDayOfWeek(const LiveEventConfig&, DateTime now);  // the maximum: always available
  static bool IsEndDateFarEnoughToPlay(const LiveEventConfig&, DateTime now, bool considerCooldown);
  static DateTime::Kind GetFromTimeReference(TimeReference);
};

}  // namespace game
