/*
 * Offers static log calls by severity that share one label, so that no object is needed to log.
 */
#pragma once
#include <exception>
#include <string_view>

namespace game {

struct UIAnimationLogger {
  static constexpr const char *Label = "UIAnimator", *ColorHtmlString = "#00FFFF";
  static void LogDebug(std::string_view message);
  static void LogWarning(std::string_view message);
  static void LogError(std::string_view message);
  static void LogException(std::exception_ptr);
};

}  // namespace game
