#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/Loop.h"
#include "engine/device/Arguments.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/render/Quality.h"
#include "game/Game.h"
#include "game/feel/QualityProfile.h"
#include "game/match/GameManager.h"

namespace game {
using namespace engine;

static double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

static void Frame() {
  Window::BeginFrame();
  Loop::Frame();
  Window::EndFrame();
}

static void BeginAMatch() {
  Loop::Begin();
  Window::Open({.size = ScreenSize{540, 960}, .isOffscreen = true});
  StartGame("City", {});
  const auto match = [] { return GameManager::InstanceMode(); };
  for (int i = 0; i < 3000 && !(match() && match()->IsInPregame); ++i) Frame();
  for (int tap = 0; tap < 2; ++tap) {  // away with what explains the match, then it begins
    Input::Press(Vec2(270, 480));
    for (int i = 0; i < 3; ++i) Frame();
    Input::Release();
    for (int i = 0; i < 80; ++i) Frame();
  }
  Input::Press(Vec2(270, 480));
  Input::Move(Vec2(270, 560));
  if (!match()->Session().HasGameStarted) std::abort();
}

// A match's frame with its drawing, from the least to the greatest quality. CPU is the time of all processors together,
// "main" that of the thread which nobody else can help.
static void DrawTheCity(benchmark::State& state) {
  [[maybe_unused]] static const bool s_hasBegun = (BeginAMatch(), true);  // once: OpenGL's things belong to their window
  Quality::SetLevel(int(state.range(0)));
  ShaderSettingsUtils::UpdateShadersGlobalProperties(state.range(0) > 0, state.range(0) > 2);  // as each level has them in the game
  for (int i = 0; i < 30; ++i) Frame();
  const double start = ThreadSeconds();
  for (auto _ : state) Frame();
  state.counters["main"] = benchmark::Counter((ThreadSeconds() - start) * 1000, benchmark::Counter::kAvgIterations);
  state.SetLabel(Quality::Names()[Quality::Level()]);
}
BENCHMARK(DrawTheCity)->DenseRange(0, 3)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond)->Iterations(120);

}  // namespace game
