/*
 * Static entry points to the play counters, most of which pass straight on to the analytics
 * storage helper. Raising or lowering the session count is different: it reads and writes a number
 * in Preferences under SessionCountKey.
 */
#include "game/system/ServiceLocatorLegacy.h"

#include "engine/device/Preferences.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

using Storage = sdk::AnalyticsStorageHelper;
constexpr const char* SessionCountKey = "QUENZO_ANALYTICS_SESSION_COUNT";

int ServiceLocatorLegacy::GetGameCount(bool includeUnsuccessful) {
  return includeUnsuccessful ? Storage::GetGameCount() : Storage::GetSuccessfulGameCount();
}
int ServiceLocatorLegacy::GetSuccessfulGameCount() { return Storage::GetSuccessfulGameCount(); }
int ServiceLocatorLegacy::GetAppLaunchCount() { return Storage::GetAppLaunchCount(); }
int ServiceLocatorLegacy::GetSessionCount() { return Storage::GetSession().count; }
void ServiceLocatorLegacy::IncreaseGameCount() { Storage::IncrementGameCount(); }
void ServiceLocatorLegacy::IncreaseSuccessfulGameCount() { Storage::IncrementSuccessfulGameCount(); }
void ServiceLocatorLegacy::DecreaseGameCount() { Storage::DecreaseGameCount(); }
std::optional<DateTime> ServiceLocatorLegacy::GetFirstAppLaunchDate() { return Storage::GetFirstAppLaunchDate(); }
// A missing entry counts as 1, the session now running, so the first increase stores 2.
void ServiceLocatorLegacy::IncreaseSessionCount() { Preferences::Set(SessionCountKey, Preferences::GetInt(SessionCountKey, 1) + 1); }
// The same default applies here: with nothing stored, a decrease writes 0.
void ServiceLocatorLegacy::DecreaseSessionCount() { Preferences::Set(SessionCountKey, Preferences::GetInt(SessionCountKey, 1) - 1); }

}  // namespace game
