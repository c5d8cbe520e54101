/*
 * Works out when a recurring event's current or next iteration starts. CalculateEventStartTime
 * first validates the configuration, then steps candidates from the calendar's start, or from now,
 * by duration plus cooldown until one falls on a listed weekday with enough time left. The other
 * functions are its tests and can be asked alone; none keeps state, since the current time is
 * passed in.
 */
#include "game/liveops/LiveEventUtils.h"

#include <algorithm>

namespace game {

using Utils = LiveEventUtils;
static const Duration Day = Duration::FromDays(1);

DateTime::Kind Utils::GetFromTimeReference(TimeReference reference) {
  return reference == TimeReference::UTC ? DateTime::Kind::Utc : DateTime::Kind::Local;
}

DateTime Utils::GetDateTimeForHour(DateTime date, int hour, DateTime::Kind kind) {
  // Hours outside the day are pulled in, so 30 gives 23:00 and -1 gives 0:00.
  return DateTime(date.Year(), date.Month(), date.Day(), std::clamp(hour, 0, 23), 0, 0, kind);
}

bool Utils::IsAvailableOnDayOfTheWeek(const std::vector<std::string>& availableOnDays, DateTime date) {
  static const char* names[] = {"sunday", "monday", "tuesday", "wednesday", "thursday", "friday", "saturday"};
  const std::string_view name = names[date.Weekday()];
  return std::any_of(availableOnDays.begin(), availableOnDays.end(), [&](const std::string& day) {
    // Setting bit 32 lowers an ASCII letter, so "Monday" matches; the lengths must agree too, so
    // "Mon" doesn't. The names above start at Sunday because Weekday indexes them.
    return std::equal(day.begin(), day.end(), name.begin(), name.end(), [](char a, char b) { return (a | 32) == b; });
  });
}

bool Utils::StartTimeWithEnoughTimeToPlay(DateTime now, DateTime candidate, Duration duration, Duration minDuration) {
  const DateTime end = candidate + duration;
  // Starting at 10:00 for 2 hours with a minimum of 30 minutes, the candidate is good up to and
  // including 11:30.
  return now <= end - minDuration && now < end;  // one that ends at this moment would only end again and again
}

DateTime Utils::GetNextDateEventNotAvailableOnDayOfWeek(const LiveEventConfig& config, DateTime now) {
  if (config.AvailableOnDays.size() >= DAYS_IN_WEEK) return DateTime::Max();
  const DateTime today = GetDateTimeForHour(now, 0, GetFromTimeReference(config.TimeReference));
  // When today itself isn't listed this gives today's midnight, which no later end can precede, so
  // IsEndDateFarEnoughToPlay then fails.
  for (int day = 0; day < DAYS_IN_WEEK; ++day)
    if (const DateTime date = today + Duration::FromDays(day); !IsAvailableOnDayOfTheWeek(config.AvailableOnDays, date)) return date;
  return DateTime::Max();
}

bool Utils::IsEndDateFarEnoughToPlay(const LiveEventConfig& config, DateTime now, bool considerCooldown) {
  const DateTime end = now + (considerCooldown ? config.Cooldown : Duration()) + config.MinDuration;
  return end < config.CalendarEndDate && end < GetNextDateEventNotAvailableOnDayOfWeek(config, now);
}

bool Utils::ValidDatesSetup(const LiveEventConfig& config, DateTime now, std::string& errorMessage) {
  errorMessage.clear();
  // Failures are gathered, so one message can name several.
  const auto require = [&](bool condition, const char* message) {
    if (!condition) errorMessage += (errorMessage.empty() ? "" : ", ") + std::string(message);
  };
  require(config.CalendarStartDate <= config.CalendarEndDate, "Start date is after end date");
  require(!config.AvailableOnDays.empty(), "No available on days defined");
  require(now <= config.CalendarEndDate, "End calendar date already expired");
  require(config.MinDuration <= config.Duration, "Minimum duration is greater than event duration.");
  return errorMessage.empty();
}

DateTime Utils::CalculateEventStartTime(const LiveEventConfig& config, DateTime now, std::string& errorMessage) {
  if (!ValidDatesSetup(config, now, errorMessage)) return DateTime::Max();
  // A sum of zero or less would never move the search forward, so a whole day is used instead.
  const Duration sum = config.Duration + config.Cooldown, period = sum > Duration() ? sum : Day;
  const DateTime::Kind kind = GetFromTimeReference(config.TimeReference);
  DateTime initial = config.CalendarStartDate > DateTime() ? config.CalendarStartDate : now;
  const DateTime last = initial + Duration::FromDays(MaxDaysToCheck);

  // A weekend that lasts for days began on its first, whenever the player comes.
  if (config.Duration > Day && config.AvailableOnDays.size() < DAYS_IN_WEEK && config.CalendarStartDate == DateTime()) {
    const auto began = [&](DateTime day) { return GetDateTimeForHour(day, config.EventStartHour, kind); };
    // With Saturday and Sunday listed and 2 days from 0:00, a player who comes at noon on Sunday
    // is taken back to Saturday if the minimum is 12 hours or less.
    const auto isHeld = [&](DateTime day) {
      return IsAvailableOnDayOfTheWeek(config.AvailableOnDays, day) &&
             StartTimeWithEnoughTimeToPlay(now, began(day), config.Duration, config.MinDuration);
    };
    while (isHeld(initial) && isHeld(initial - Day)) initial = initial - Day;
  }

  // Whatever holds for every candidate alike is asked before the search, which may have millions of them.
  bool possible = config.Duration <= Duration() || IsEndDateFarEnoughToPlay(config, now, false);
  // If no weekday within seven days is listed, none ever will be, so the search is skipped.
  DateTime someDay = now;
  int days = 0;
  while (days < DAYS_IN_WEEK && !IsAvailableOnDayOfTheWeek(config.AvailableOnDays, someDay)) someDay = someDay + Day, ++days;
  possible = possible && days < DAYS_IN_WEEK;
  // Each day then has a candidate at the start hour, so those that are over needn't be tried.
  if (config.Duration > Duration() && period <= Day) initial = std::max(initial, now - config.Duration - Day);

  DateTime candidate = GetDateTimeForHour(initial, config.EventStartHour, kind);
  while (possible && candidate < config.CalendarEndDate && candidate <= last) {
    if (candidate >= config.CalendarStartDate && IsAvailableOnDayOfTheWeek(config.AvailableOnDays, candidate) &&
        (config.Duration <= Duration() || StartTimeWithEnoughTimeToPlay(now, candidate, config.Duration, config.MinDuration)))
      return candidate;
    const DateTime next = candidate + period;
    // With a 6-hour period from 8:00 the candidates are 8:00, 14:00 and 20:00; the next, 2:00, is
    // on a new date and so moves to 8:00.
    candidate = next.Date() > candidate.Date() ? GetDateTimeForHour(next, config.EventStartHour, kind) : next;
  }
  if (config.CalendarEndDate > last) errorMessage = "Reached maximum time span to check for next start time.";
  return DateTime::Max();
}

}  // namespace game
