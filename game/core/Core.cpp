#include "game/core/Core.h"

#include "game/core/AnimationSignal.h"
#include "game/core/FilterLogsManager.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"

namespace game {

void RegisterCore() {
  Register<IService>("IService");
  Register<SignalService>("SignalService");
  RegisterSignals();
  Register<FilterLogsManager>("FilterLogsManager");
  Register<AnimationSignal>("AnimationSignal");
  Register<AnimationSignalContainer>("AnimationSignalContainer");
  Register<AnimationSignalReceiver>("AnimationSignalReceiver");
}

}  // namespace game
