#pragma once
#include <functional>
#include <utility>

#include "engine/base/Task.h"
#include "engine/device/Device.h"
#include "game/core/IService.h"

namespace game {

// A match may always be played, with a network or without.
class ConnectivityService : public Object, public virtual IService {
public:
  bool DEBUG_SimulateIsOffline = false;
  void Dispose() override {}
  bool IsOffline() const { return DEBUG_SimulateIsOffline || Device::connection == Device::Connection::None; }
  bool TryStartGame(const std::function<void()>& /*onReconnection*/ = {}) const { return true; }
  struct OnlineWait {
    bool cancelled = false, online = true;
  };
  Task<OnlineWait> WaitUntilOnlineAsync(Token = {}) const { co_return OnlineWait(); }
};

}  // namespace game
