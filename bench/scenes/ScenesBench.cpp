// From home to a match and back, a hundred times, without drawing: nothing may pile up.
#include <benchmark/benchmark.h>

#include "bench/Memory.h"
#include "engine/Loop.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/ui/IUITransitionService.h"
#include "sdk/SendReport.h"

namespace game {
using namespace engine;

static void GoHomeAndBack(benchmark::State& state) {
  double now = 0;
  int errors = 0;
  Object listener;
  Time::realClock = [&] { return now; };
  Log::written.Add(&listener, [&](const LogLine& line) { errors += line.type == LogType::Error || line.type == LogType::Exception; });
  Loop::Begin();
  Preferences::Set("current_stage_index", 5);
  const auto reach = [&](auto condition) {
    for (int frames = 0; frames < 1000 && !condition(); ++frames) {
      now += 1 / 60.;
      Loop::Frame();
    }
    if (!condition()) state.SkipWithError("a scene doesn't come");
  };
  const auto hasOpened = [](bool home) {
    const Ptr<IUITransitionService> clouds = ServiceLocator::FindGlobal<IUITransitionService>();
    return (Scenes::Active()->name == "Home") == home && clouds && !clouds->IsShown() && !clouds->IsTransitioning();
  };
  StartGame("", {});
  reach([&] { return hasOpened(true); });
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  double afterSome = 0, afterHalf = 0;
  int visits = 0;
  for (auto _ : state) {
    services->Get<EnergySystemService>()->DEBUG_REFILL();  // a match costs some
    services->Get<SimpleApplicationStateService>()->TryStartGame();
    reach([&] { return hasOpened(false); });
    services->Get<IUITransitionService>()->Show([&] { Start(services->Get<SceneLoaderService>()->LoadHomeScene()); },
                                                TransitionReason::Home);
    reach([&] { return hasOpened(true); });
    sdk::sentReports.clear();  // they would go to a file
    ++visits;
    if (visits == 10) afterSome = Megabytes();
    if (visits == 50) afterHalf = Megabytes();
  }
  state.counters["megabytes after 10"] = afterSome;  // later matches still meet cars and people that none before had
  state.counters["megabytes after 50"] = afterHalf;
  state.counters["megabytes at the end"] = Megabytes();
  state.counters["error lines"] = errors;
  Loop::End();
  Time::realClock = nullptr;
}
BENCHMARK(GoHomeAndBack)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace game
