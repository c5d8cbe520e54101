/*
 * Applies one filter to the general log and to the log channels alike, and remembers it in the
 * preferences. FilterLogs brings back the stored choice and SetFilterLogType makes a new one; both
 * go through Apply, which keeps the two kinds of log in step.
 */
#include "game/core/FilterLogsManager.h"

#include "engine/base/Enum.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"

namespace game {

static void Apply(LogType type) {
  Log::filter = type;
  FilterLogsManager::UpdateLogChannels(FilterLogsManager::ConvertLogTypeToMinLogLevel(type));
}

void FilterLogsManager::FilterLogs() {
  Log::enabled = true;
  // What holds when the stored text names no LogType, as before the first choice.
  LogType type = LogType::Warning;
  TryParseEnum(Preferences::GetText(CurrentFilterLogTypePrefsKey), type);
  Apply(type);
  // Anything but a stored 1 means off. The setter writes the value back, so afterwards there is an
  // entry.
  SetCmpDebugUtilGarbageCollectorDebuggingEnabled(Preferences::GetInt(CmpDebugUtilGarbageCollectorDebuggingEnabledPrefsKey) == 1);
}

void FilterLogsManager::SetFilterLogType(LogType type) {
  // Stored by name, so a new order of the enum's values doesn't change what an old entry means.
  Preferences::Set(CurrentFilterLogTypePrefsKey, EnumName(type));
  Apply(type);
}

LogChannel::LogLevel FilterLogsManager::ConvertLogTypeToMinLogLevel(LogType type) {
  switch (type) {
    case LogType::Error:
    // Shares its level with Error, so the type can't be told back from the level.
    case LogType::Assert:
      return LogChannel::LogLevel::Error;
    case LogType::Warning:
      return LogChannel::LogLevel::Warning;
    case LogType::Log:
      return LogChannel::LogLevel::Debug;
    default:
      return LogChannel::LogLevel::Exception;
  }
}

void FilterLogsManager::UpdateLogChannels(LogChannel::LogLevel level) {
  for (LogChannel* channel : AllChannels()) channel->MinLogLevel = level;
}

const std::vector<LogChannel*>& FilterLogsManager::AllChannels() { return LogChannels::All(); }

void FilterLogsManager::SetCmpDebugUtilGarbageCollectorDebuggingEnabled(bool enabled) {
  m_cmpDebugUtilGarbageCollectorDebuggingEnabled = enabled;
  Preferences::Set(CmpDebugUtilGarbageCollectorDebuggingEnabledPrefsKey, int32_t(enabled));
}

}  // namespace game
