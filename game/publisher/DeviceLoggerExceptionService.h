#pragma once
#include <mutex>
#include <vector>

#include "game/publisher/ILoggerExceptionService.h"

namespace game {

// Tells the crash client and the log of every error. Until the client has started, or failed to, they wait.
class DeviceLoggerExceptionService : public Object, public ILoggerExceptionService {
public:
  DeviceLoggerExceptionService();
  void Dispose() override;
  void LogException(std::exception_ptr) override;  // any thread

private:
  enum State { Waiting, Initialised, Failed };
  void OnClientStarted(bool succeeded);
  std::mutex _lock;  // of what follows
  State m_state = Waiting;
  std::vector<std::exception_ptr> _pendingExceptions;
};

}  // namespace game
