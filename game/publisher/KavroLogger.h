#pragma once
#include <functional>
#include <string>

#include "engine/base/Log.h"

namespace game {
using namespace engine;

// What the advert network's bridge has to say. Any thread may call it.
struct KavroLogger {
  enum class LogLevel { None, Error, Warning, Debug };
  static inline LogLevel CurrentLogLevel = LogLevel::Debug;  // whatever is above it is dropped
  static inline std::function<void(const std::string& tag, const std::string& message, LogLevel)> CustomLogger;  // takes the log's place
  static void LogError(const std::string& message) { Log(message, LogLevel::Error); }
  static void LogWarning(const std::string& message) { Log(message, LogLevel::Warning); }
  static void LogDebug(const std::string& message) { Log(message, LogLevel::Debug); }
  static void Log(const std::string& message, LogLevel level) {
    if (CurrentLogLevel < level) return;
    if (CustomLogger) return CustomLogger("[KavroSdk]", message, level);
    engine::Log::Write(level == LogLevel::Error     ? LogType::Error
                       : level == LogLevel::Warning ? LogType::Warning
                                                    : LogType::Log,
                       "[KavroSdk] " + message);
  }
};

}  // namespace game
