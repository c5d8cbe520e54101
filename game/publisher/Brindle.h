#pragma once
#include <exception>
#include <string>

#include "engine/base/Json.h"

namespace game {
using namespace engine;

// The game's way to the publisher's services.
struct Brindle {
  static void LogCrashReportingMessage(std::string message);
  static void LogException(std::exception_ptr);
  static void TrackCustomEvent(std::string eventName, Json eventProperties = {});
};

}  // namespace game
