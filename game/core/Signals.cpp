#include "game/core/Signals.h"

namespace game {

template <class... T> static void RegisterAll(const char* first) {  // their names, separated by commas, as #__VA_ARGS__ gives them
  std::string_view names = first;
  auto next = [&] {
    const size_t end = std::min(names.find(','), names.size());
    const std::string name(names.substr(0, end));
    names.remove_prefix(std::min(end + 2, names.size()));
    return name;
  };
  (Register<T>(next()), ...);
}
#define REGISTER(...) RegisterAll<__VA_ARGS__>(#__VA_ARGS__)

void RegisterSignals() {
  REGISTER(AppExitWhilePlayingSagaMapSignal, ClearAllPersistentDataSignal, RequestInstantPlaySignal, RequestActivateGamePlayDebugSignal,
           RequestPreloadUIScreenSignal);
  REGISTER(AllBotsDisabledSignal, HoleRespawnSignal, InsideBoundsSignal, OutOfBoundsSignal, LiveOpsGameplayJoinEventSignal,
           FallenObjectEatenByHoleSignal, FallingObjectRegisterSignal, FallingObjectUnregisterSignal, HoleKilledSignal, ShowKillSignal);
  REGISTER(AllGoalsFinishedSignal, NextLevelButtonPressed, NextLevelButtonShow, GameStartedSignal, GameFinishedSignal, GoalCompletedSignal,
           GoalUpdatedSignal);
  REGISTER(DoubleRewardsVisualSignal, ShowGoogleChromePromotionSignal, GoogleChromePromotionClosedSignal, UnsuccessfulStoreCurrencyPayment,
           RequestUnlockableSkinsSignal);
}

}  // namespace game
