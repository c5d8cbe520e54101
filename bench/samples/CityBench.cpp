#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/Loop.h"
#include "engine/device/Arguments.h"
#include "engine/device/Window.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/feel/QualityProfile.h"

namespace samples {
using namespace engine;

static double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// A full city's frame with its drawing, from the least to the greatest quality. CPU is the time of all processors together,
// "main" that of the thread which nobody else can help.
static void OpenTheCity() {
  Loop::Begin();
  Window::Open({.size = ScreenSize{540, 960}, .isOffscreen = true});
  game::RegisterGame();
  Scenes::Open("scenes/samples/City").Complete();
}

static void DrawTheCity(benchmark::State& state) {
  [[maybe_unused]] static const bool s_isOpen = (OpenTheCity(), true);  // once: OpenGL's things belong to their window
  Quality::SetLevel(int(state.range(0)));
  game::ShaderSettingsUtils::UpdateShadersGlobalProperties(state.range(0) > 0, state.range(0) > 1);
  const auto frame = [] {
    Window::BeginFrame();
    Loop::Frame();
    Window::EndFrame();
  };
  for (int i = 0; i < 30; ++i) frame();
  const double start = ThreadSeconds();
  for (auto _ : state) frame();
  state.counters["main"] = benchmark::Counter((ThreadSeconds() - start) * 1000, benchmark::Counter::kAvgIterations);
  state.SetLabel(Quality::Names()[Quality::Level()]);
}
BENCHMARK(DrawTheCity)->DenseRange(0, 3)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond)->Iterations(120);

}  // namespace samples
