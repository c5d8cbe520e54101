// How long a player waits: for the first picture, for the street, and for home with years of progress.
#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Loop.h"
#include "engine/device/Arguments.h"
#include "engine/device/Preferences.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/core/ServiceLocator.h"
#include "game/ui/IUITransitionService.h"

namespace game {
using namespace engine;

static bool HasOpened(const std::string& scene) {
  const Ptr<IUITransitionService> clouds = ServiceLocator::FindGlobal<IUITransitionService>();
  return Scenes::Active()->name == scene && clouds && !clouds->IsShown() && !clouds->IsTransitioning();
}

static void FillPreferences(int levels) {
  std::string numbers, results;
  for (int level = 0; level < levels; ++level) {
    numbers += (level ? "," : "") + std::to_string(level);
    results += std::string(level ? "," : "") + R"({"StarsEarned":3,"BestTimeInSeconds":60})";
  }
  Preferences::Set("current_stage_index", levels);
  Preferences::Set("pv_levels_data", R"({"m_levels":{"m_keys":[)" + numbers + R"(],"m_values":[)" + results + "]}}");
}

// False: its first scene doesn't come.
static bool StartAndReach(int level, bool whole) {
  Loop::Begin();
  Window::Open({.size = ScreenSize{540, 960}, .isOffscreen = true});
  if (level) FillPreferences(level);
  if (!StartGame("", {})) return false;
  for (int frames = 0; frames < 1000; ++frames) {
    if (whole ? HasOpened(level ? "Home" : "City") : frames == 1) return true;
    Window::BeginFrame();
    Loop::Frame();
    Window::EndFrame();
  }
  return false;
}

// The level that the player has reached; whether to wait for the scene or the first picture only.
static void StartTheGame(benchmark::State& state) {
  for (auto _ : state) {  // each in a process of its own, as players do
    const pid_t child = fork();
    if (child == 0) _exit(StartAndReach(int(state.range(0)), state.range(1)) ? 0 : 1);
    int result = 0;
    rusage used{};
    wait4(child, &result, 0, &used);
    if (result) state.SkipWithError("its first scene doesn't come");
    state.counters["processor ms"] = double(used.ru_utime.tv_sec) * 1e3 + double(used.ru_utime.tv_usec) / 1e3;
  }
}
BENCHMARK(StartTheGame)->ArgNames({"level", "whole"})->Args({0, 0})->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(StartTheGame)->ArgNames({"level", "whole"})->Args({0, 1})->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(StartTheGame)->ArgNames({"level", "whole"})->Args({5000, 1})->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace game
