/*
 * Moves messages and exceptions on to the sdk's crash reporting and custom events on to its
 * analytics, keeps no state and gives nothing back to the caller.
 */
#include "game/publisher/Brindle.h"

#include "sdk/AnalyticsManager.h"
#include "sdk/CrashReportCore.h"

namespace game {

void Brindle::LogCrashReportingMessage(std::string message) { sdk::CrashReportCore::Log(std::move(message)); }

void Brindle::LogException(std::exception_ptr error) { sdk::CrashReportCore::LogException(std::move(error)); }

void Brindle::TrackCustomEvent(std::string eventName, Json eventProperties) {
  sdk::AnalyticsManager::TrackCustomEvent(std::move(eventName), std::move(eventProperties), "", {}, {});
}

}  // namespace game
