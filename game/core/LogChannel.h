#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/base/Vectors.h"

namespace game {
using namespace engine;

// A named, coloured stream of log lines that passes on what its level lets through.
class LogChannel {
public:
  enum class LogLevel { Debug, Warning, Error, Exception };
  std::string Label;
  engine::Color Color{0.9f, 0.9f, 0.9f, 1};
  LogLevel MinLogLevel = LogLevel::Debug;

  LogChannel(std::string label, std::string_view htmlColorString) : Label(std::move(label)), Color(ParseColor(htmlColorString)) {}
  LogChannel(std::string label, engine::Color color) : Label(std::move(label)), Color(color) {}

  void LogDebug(std::string_view msg) const;
  void LogWarning(std::string_view msg) const;
  void LogError(std::string_view msg) const;
  void LogException(std::exception_ptr) const;  // whatever the level
  void LogTimedDebug(std::string_view msg, std::string_view prefix = "[TIME] ") const;
  void Assert(bool /*condition*/, std::string_view /*msg*/) const {}

  std::string colorHtmlString() const;
  std::string FormatMessage(std::string_view msg) const;
  static engine::Color ParseColor(std::string_view html);  // white when it is none
};

}  // namespace game
