/*
 * Passes messages to the engine log with a coloured label in front, while exceptions go through
 * Report with the plain label.
 */
#include "game/ui/UIAnimationLogger.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace game {
using namespace engine;

static void Write(LogType type, std::string_view message) {
  // The colour encloses just the bracketed label, so the message Done reads as [UIAnimator] Done.
  Log::Write(type, Format("<color={0}>[{1}]</color> {2}", UIAnimationLogger::ColorHtmlString, UIAnimationLogger::Label, message));
}

void UIAnimationLogger::LogDebug(std::string_view message) { Write(LogType::Log, message); }
void UIAnimationLogger::LogWarning(std::string_view message) { Write(LogType::Warning, message); }
void UIAnimationLogger::LogError(std::string_view message) { Write(LogType::Error, message); }
void UIAnimationLogger::LogException(std::exception_ptr exception) { Report(std::move(exception), Label); }

}  // namespace game
