#pragma once
#include "engine/base/Log.h"
#include "game/system/AddressablesService.h"

namespace game {

struct ILogConsole {  // on the console's template
  virtual ~ILogConsole() = default;
  virtual void Receive(const LogLine&) = 0;
};

// A console that can be switched on. One that was on is there again at the next start, with all that was told meanwhile.
class LoggerConsoleManager : public Object {
public:
  LoggerConsoleManager(Ptr<AddressablesService>, AssetReference console, const char* playerPrefsKeyShowConsole);
  bool Enabled() const { return m_enabled; }
  Task<> Enable(bool show, Token cancellation = {});
  void DestroyConsole();

private:
  Task<> InstantiateConsole(Token cancellation);
  void OnLogMessageReceived(const LogLine& line) { m_pendingConsoleLogs.push_back(line); }
  void ClearPendingConsoleLogs();
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_consoleAssetReference;
  const char* m_key;
  CancelSource m_cancellationTokenSource;
  Ref<SceneObject> m_console;
  std::vector<LogLine> m_pendingConsoleLogs;
  bool m_enabled = false, m_instantiatingConsole = false;
};

// Shows the log on the screen, or writes it to a file that somebody elsewhere follows. Only a development build has it.
class DeviceConsoleService : public Object, public virtual IService {
public:
  static constexpr const char *OnDeviceConsoleKey = "EnableOnDeviceConsole", *RemoteLogViewerKey = "EnableRemoteLogViewer";
  explicit DeviceConsoleService(Ptr<AddressablesService>);
  bool OnDeviceConsoleEnabled() const { return m_onDeviceConsoleManager->Enabled(); }
  bool RemoteLogViewerEnabled() const { return m_remoteLogViewerManager->Enabled(); }
  Task<> EnableOnDeviceConsole(bool show, Token cancellation = {}) { return m_onDeviceConsoleManager->Enable(show, cancellation); }
  Task<> EnableRemoteLogViewer(bool show, Token cancellation = {}) { return m_remoteLogViewerManager->Enable(show, cancellation); }
  void Dispose() override;

private:
  Ptr<LoggerConsoleManager> m_onDeviceConsoleManager, m_remoteLogViewerManager;
};

}  // namespace game
