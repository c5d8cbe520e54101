#include <benchmark/benchmark.h>

#include "engine/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasDrawer.h"
#include "game/Game.h"

namespace samples {
using namespace engine;

static void DrawTheKit(benchmark::State& state) {
  Loop::Begin();
  game::RegisterGame();
  Scenes::Open("scenes/samples/Kit").Complete();
  Loop::Frame();
  for (auto _ : state) benchmark::DoNotOptimize(CanvasDrawer(CanvasWalk(), nullptr).CallCount());
  state.counters["calls"] = double(CanvasDrawer(CanvasWalk(), nullptr).CallCount());
  Loop::End();
}
BENCHMARK(DrawTheKit);

}  // namespace samples
