/*
 * Turns a message into a coloured, labelled log line and hands it to the engine's log if the
 * channel's level allows. The level is tested before formatting, so suppressed messages cost
 * little.
 */
#include "game/core/LogChannel.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"

namespace game {

void LogChannel::LogDebug(std::string_view msg) const {
  if (MinLogLevel <= LogLevel::Debug) Log::Write(LogType::Log, FormatMessage(msg));
}

void LogChannel::LogWarning(std::string_view msg) const {
  if (MinLogLevel <= LogLevel::Warning) Log::Write(LogType::Warning, FormatMessage(msg));
}

void LogChannel::LogError(std::string_view msg) const {
  if (MinLogLevel <= LogLevel::Error) Log::Write(LogType::Error, FormatMessage(msg));
}

void LogChannel::LogException(std::exception_ptr error) const { Report(error, Label); }

void LogChannel::LogTimedDebug(std::string_view msg, std::string_view prefix) const {
  if (MinLogLevel > LogLevel::Debug) return;
  LogDebug(Format("{0}{1} [t={2}, f={3}]", std::string(prefix), std::string(msg), float(Time::Real()), Time::frame));
}

// The member Color hides the type of that name, hence the engine prefix. Seven characters are the
// # and six digits, which leaves out alpha.
std::string LogChannel::colorHtmlString() const { return engine::Color{Color.r, Color.g, Color.b, 1}.Html().substr(0, 7); }

// Only the first two lines are coloured: the rest is mostly a stack trace.
std::string LogChannel::FormatMessage(std::string_view msg) const {
  std::string text(msg);
  const size_t first = text.find('\n');
  const size_t second = first == text.npos ? first : text.find('\n', first + 1);
  const std::string color = colorHtmlString();
  // With label L, "a\nb\nc" becomes "[L] a\nb" in colour and then a plain "\nc". The colour opened
  // again at the end encloses nothing; it only pairs with the closing tag added below.
  if (second != text.npos) text = text.substr(0, second) + "</color>" + text.substr(second) + "<color=" + color + ">";
  return "<color=" + color + ">[" + Label + "] " + text + "</color>";
}

engine::Color LogChannel::ParseColor(std::string_view html) {
  engine::Color color;
  return engine::Color::TryParse(html, color) ? color : engine::Color{};
}

}  // namespace game
