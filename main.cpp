#include <cstdio>

#include "engine/base/Object.h"
#include "engine/device/Arguments.h"
#include "engine/device/Window.h"

using namespace engine;

static void Play(const Arguments& arguments) {
  Window::Open(arguments);
  while (Window::BeginFrame()) Window::EndFrame();
  if (!arguments.shot.empty()) Window::SavePicture(arguments.shot);
  Window::Close();
}

int main(int count, char** words) {
  try {
    if (const auto arguments = Arguments::Read(count, words))
      Play(*arguments);
    else
      std::fputs(Arguments::Help(), stdout);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
