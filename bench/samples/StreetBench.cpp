#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/Loop.h"
#include "engine/device/Arguments.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "samples/Samples.h"

using namespace engine;

static void DrawStreet(benchmark::State& state) {  // whole frames, as fast as they come
  Loop::Begin();
  Window::Open({.size = ScreenSize{540, 960}, .isOffscreen = true});
  samples::RegisterSamples();
  Scenes::Open("scenes/samples/Street").Complete();
  for (auto _ : state) {
    Window::BeginFrame();
    Loop::Frame();
    glFinish();
  }
  Loop::End();
  Window::Close();
}
BENCHMARK(DrawStreet)->Unit(benchmark::kMillisecond)->UseRealTime();
