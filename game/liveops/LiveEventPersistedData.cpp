/*
 * Reads and writes one event's stored record through a single list of named fields. Dates travel
 * as tick counts and rewards as JSON text, each held in a local that is turned back into the
 * member only when reading.
 */
#include "game/liveops/LiveEventPersistedData.h"

namespace game {

static void DescribeTicks(Fields& f, const char* name, DateTime& date) {
  int64_t ticks = date.Ticks();
  f(name, ticks);
  // Ticks of zero or less, or past the latest date, give the default date, which means none.
  if (f.IsReading()) date = ticks <= 0 || ticks > DateTime::Max().Ticks() ? DateTime() : DateTime(ticks, DateTime::Kind::Utc);
}

void LiveEventPersistedData::Describe(Fields& f) {
  f(NAMED(Id))(NAMED(State));
  if (State < LiveEventState::Undefined || State > LiveEventState::Deactivated) State = LiveEventState::Undefined;
  f(NAMED(PendingAcknowledges))("m_uniqueId", UniqueId);
  DescribeTicks(f, "m_startTimeTicks", StartTime);
  DescribeTicks(f, "m_cooldownStartTimeTicks", CooldownStartTime);
  DescribeTicks(f, "m_collectRewardsLimitTimeTicks", CollectRewardsLimitTime);
  std::string rewards = RewardsListParser::RewardsToJson(PendingRewards);
  f("m_pendingRewardsString", rewards);
  if (f.IsReading()) PendingRewards = RewardsListParser::WonRewardsFromJson(rewards, "");
  f("m_rank", Rank)("m_timesJoined", TimesJoined)("m_currentMilestoneIndex", CurrentMilestoneIndex);
  f("m_eventIterationJoined", EventIterationJoined)(NAMED(ArePendingRewardsGiven));
}

}  // namespace game
