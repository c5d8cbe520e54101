/*
 * Converts the saved attack times between Unix seconds and DateTime, and describes and compares
 * the revenge data. Callers work with DateTime through the getters and setters, while the stored
 * fields stay plain numbers.
 */
#include "game/meta/RevengeData.h"

#include <algorithm>

namespace game {

static const DateTime UnixStart(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc);
// Ticks in a second, each of 100 nanoseconds.
static constexpr int64_t ASecond = 10'000'000;

// Zero and the default DateTime stand for each other in both directions, so "no attack yet"
// survives the conversion.
static DateTime FromUnix(int64_t seconds) { return seconds == 0 ? DateTime() : UnixStart + Duration{seconds * ASecond}; }
// Local times are brought to UTC first, and fractions of a second are cut off.
static int64_t ToUnix(DateTime time) { return time == DateTime() ? 0 : (time.ToUtc() - UnixStart).ticks / ASecond; }

void RevengeConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(TriggerRevengePopupLobbyViews))(NAMED(TriggerRevengePopupSessions))(NAMED(MinHoursToBeAttacked));
  f(NAMED(MaxHoursToBeAttacked))(NAMED(MinRevengeSlots))(NAMED(MaxRevengeSlots))(NAMED(MaxNonRevengeAttacks));
  f(NAMED(DaysLocalNotifications))(NAMED(AutoOpenSwitchPopup));
}

using Stored = RevengeAttackPersistentData;

DateTime Stored::RevengeAttackData::LastAttackTime() const { return FromUnix(LastAttackTimeUnix); }
void Stored::RevengeAttackData::SetLastAttackTime(DateTime time) { LastAttackTimeUnix = ToUnix(time); }
DateTime Stored::LastAttackTime() const { return FromUnix(LastAttackTimeUnix); }
void Stored::SetLastAttackTime(DateTime time) { LastAttackTimeUnix = ToUnix(time); }

void Stored::RevengeAttackData::Describe(Fields& f) {
  f(NAMED(PlayerId))(NAMED(AttackCount))(NAMED(IsNew))(NAMED(SeenInPopupInfo))(NAMED(HasRevenged))(NAMED(LastAttackTimeUnix));
}
void Stored::Describe(Fields& f) {
  f(NAMED(AttackedPlayers))(NAMED(IsUnlocked))(NAMED(LastAttackTimeUnix))(NAMED(ForceScheduleAttackInfoPopup));
}

// Compares the entries behind the pointers, in order; two nulls are equal. Entries match by
// PlayerId alone, so a changed AttackCount doesn't make the data differ.
bool Stored::operator==(const Stored& other) const {
  return IsUnlocked == other.IsUnlocked && LastAttackTimeUnix == other.LastAttackTimeUnix &&
         ForceScheduleAttackInfoPopup == other.ForceScheduleAttackInfoPopup &&
         std::equal(AttackedPlayers.begin(), AttackedPlayers.end(), other.AttackedPlayers.begin(), other.AttackedPlayers.end(),
                    [](const auto& a, const auto& b) { return a && b ? *a == *b : a == b; });
}

}  // namespace game
