/*
 * Runs two log consoles, each with its own manager, asset and preference. A manager whose console
 * was left on loads it again at construction and collects log lines until it is there. Enable
 * turns a console on or off and remembers the choice; DestroyConsole takes it down without
 * touching the preference.
 */
#include "game/devtools/DeviceConsoleService.h"

#include "engine/base/Raised.h"
#include "engine/device/Preferences.h"

namespace game {

LoggerConsoleManager::LoggerConsoleManager(Ptr<AddressablesService> addressables, AssetReference console, const char* key)
    : m_addressablesService(std::move(addressables)), m_consoleAssetReference(std::move(console)), m_key(key) {
  if (Preferences::GetInt(m_key) != 1) return;
  // Listening begins before the load, so that lines written in the meantime can be handed to the
  // console.
  Log::written.Add(this, &LoggerConsoleManager::OnLogMessageReceived);
  Start(Enable(true));
}

Task<> LoggerConsoleManager::Enable(bool show, Token cancellation) {
  if (show) {
    // A source cancelled by an earlier DestroyConsole would stop the new load too.
    if (Token(m_cancellationTokenSource).IsCancelled()) m_cancellationTokenSource.Renew();
    if (m_console) co_return;
    co_await InstantiateConsole(cancellation);
    // A load that gave nothing, or one already under way, ends here, so the preference isn't set
    // to 1 without a console.
    if (!m_console) co_return;
    m_enabled = true;
  } else {
    DestroyConsole();
  }
  Preferences::Set(m_key, int(show));
}

Task<> LoggerConsoleManager::InstantiateConsole(Token cancellation) {
  // A second call during the load returns at once; otherwise two consoles could be made.
  if (m_instantiatingConsole) co_return;
  const Raised raised(m_instantiatingConsole);
  // The load can be stopped by the caller or by DestroyConsole.
  const CancelSource either{m_cancellationTokenSource, cancellation};
  const Ref<SceneObject> original = co_await m_addressablesService->LoadAssetAsync<SceneObject>(m_consoleAssetReference, either);
  if (!original) co_return;
  m_console = Instantiate(original);
  m_console->KeepAcrossLoads();
  const Ref<ILogConsole> console = m_console->Get<ILogConsole>();
  for (const LogLine& line : m_pendingConsoleLogs) console->Receive(line);
  // Also stops listening, so the list doesn't go on growing while the console is up.
  ClearPendingConsoleLogs();
}

void LoggerConsoleManager::ClearPendingConsoleLogs() {
  Log::written.RemoveAll(this);
  m_pendingConsoleLogs.clear();
}

void LoggerConsoleManager::DestroyConsole() {
  // Cancelled first, so that a load under way doesn't bring up a console after this.
  m_cancellationTokenSource.Cancel();
  if (m_console) Destroy(m_console);
  m_console = nullptr;
  m_addressablesService->UnloadAsset(m_consoleAssetReference);
  ClearPendingConsoleLogs();
  m_enabled = false;
}

DeviceConsoleService::DeviceConsoleService(Ptr<AddressablesService> addressables)
    : m_onDeviceConsoleManager(Make<LoggerConsoleManager>(addressables, AssetReference{"devtools/Console", {}}, OnDeviceConsoleKey)),
      m_remoteLogViewerManager(Make<LoggerConsoleManager>(addressables, AssetReference{"devtools/LogFile", {}}, RemoteLogViewerKey)) {}

void DeviceConsoleService::Dispose() {
  // Not Enable(false), which would store 0: a console left on comes back in the next run.
  m_onDeviceConsoleManager->DestroyConsole();
  m_remoteLogViewerManager->DestroyConsole();
}

}  // namespace game
