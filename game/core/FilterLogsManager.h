/*
 * A singleton that holds the log filter and a switch for garbage collector debugging, both backed
 * by preferences. The static methods only convert and hand on levels, and need no instance.
 */
#pragma once
#include "game/core/LogChannel.h"
#include "game/core/Singleton.h"

namespace game {

// Keeps what the log lets through, over restarts too.
class FilterLogsManager : public SingletonMBNotDestroyable<FilterLogsManager> {
public:
  // Choices are stored under these keys; with another key the earlier choice would no longer be
  // found.
  static constexpr const char* CurrentFilterLogTypePrefsKey = "App.CurrentFilterLogType";
  static constexpr const char* CmpDebugUtilGarbageCollectorDebuggingEnabledPrefsKey = "App.CmpDebugUtilGarbageCollectorDebuggingEnabled";

  void FilterLogs();  // first of all at the start
  void SetFilterLogType(LogType);
  static LogChannel::LogLevel ConvertLogTypeToMinLogLevel(LogType);
  static void UpdateLogChannels(LogChannel::LogLevel);
  static const std::vector<LogChannel*>& AllChannels();
  bool CmpDebugUtilGarbageCollectorDebuggingEnabled() const { return m_cmpDebugUtilGarbageCollectorDebuggingEnabled; }
  void SetCmpDebugUtilGarbageCollectorDebuggingEnabled(bool);

private:
  // Copy of the stored switch, false until FilterLogs or the setter has run.
  bool m_cmpDebugUtilGarbageCollectorDebuggingEnabled = false;
};

}  // namespace game
