/*
 * Starts the program, runs the frame loop and turns the outcome into an exit code: 0 after a game
 * or the help text, 1 if the game couldn't begin or an exception got out.
 */
#include <cstdio>

#include "engine/Loop.h"
#include "engine/audio/Audio.h"
#include "engine/device/Arguments.h"
#include "engine/device/Window.h"
#include "game/Game.h"
#include "game/devtools/PersistencySnapshot.h"

using namespace engine;

static bool Play(const Arguments& arguments) {  // false: the game can't even begin, which is told
  Loop::Begin();
  Window::Open(arguments);
  // Restored before the game starts, so that the game begins with the saved state.
  if (!arguments.snapshot.empty()) game::PersistencySnapshotUtil::Restore(arguments.snapshot);
  if (Window::IsVisible()) OpenAudio();
  const bool hasStarted = game::StartGame(arguments.scene, arguments.remote);
  while (hasStarted && Window::BeginFrame()) {
    Loop::Frame();
    Window::EndFrame();
  }
  // The picture is taken while the window is still open, after the last frame.
  if (hasStarted && !arguments.shot.empty()) Window::SavePicture(arguments.shot);
  Loop::End();
  CloseAudio();
  Window::Close();
  return hasStarted;
}

int main(int count, char** words) {
  try {
    // Without arguments to play with, the help is printed instead.
    if (const auto arguments = Arguments::Read(count, words)) return Play(*arguments) ? 0 : 1;
    std::fputs(Arguments::Help().c_str(), stdout);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
