#include <cstdio>

#include "engine/Loop.h"
#include "engine/audio/Audio.h"
#include "engine/base/Object.h"
#include "engine/device/Arguments.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/core/Core.h"
#include "sdk/BrindleBehaviour.h"

using namespace engine;

static bool Play(const Arguments& arguments) {  // false: its scene can't be opened, which is told
  Loop::Begin();
  Window::Open(arguments);
  if (Window::IsVisible()) OpenAudio();
  game::RegisterGame();
  game::StartCore();
  sdk::ReadSdkSettings(arguments.remote);
  const std::string scene = arguments.scene.empty() ? Scenes::AddressOf(0) : "scenes/" + arguments.scene;
  Loading opening = Scenes::Open(scene);
  opening.Complete();
  if (opening.Succeeded()) {
    sdk::StartSdk();
    while (Window::BeginFrame()) {
      Loop::Frame();
      Window::EndFrame();
    }
    if (!arguments.shot.empty()) Window::SavePicture(arguments.shot);
  }
  Loop::End();
  CloseAudio();
  Window::Close();
  return opening.Succeeded();
}

int main(int count, char** words) {
  try {
    if (const auto arguments = Arguments::Read(count, words)) return Play(*arguments) ? 0 : 1;
    std::fputs(Arguments::Help(), stdout);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
