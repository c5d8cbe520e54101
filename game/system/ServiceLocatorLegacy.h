/*
 * Declares counters that are called without an instance, although the class is a singleton too.
 */
#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "game/core/Singleton.h"

namespace game {

// The publisher's own play counters.
class ServiceLocatorLegacy : public SingletonMBNotDestroyable<ServiceLocatorLegacy> {
public:
  // Without an argument this gives the same number as GetSuccessfulGameCount; pass true to include
  // the other games.
  static int GetGameCount(bool includeUnsuccessful = false);
  static int GetSuccessfulGameCount(), GetAppLaunchCount(), GetSessionCount();
  static void IncreaseGameCount(), IncreaseSuccessfulGameCount(), DecreaseGameCount();
  static void IncreaseSessionCount(), DecreaseSessionCount();
  static std::optional<DateTime> GetFirstAppLaunchDate();
};

}  // namespace game
