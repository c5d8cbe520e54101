#include "game/Game.h"

#include "game/app/App.h"
#include "game/core/Core.h"
#include "game/ui/Ui.h"
#include "samples/Samples.h"
#include "sdk/Sdk.h"

namespace game {

void RegisterGame() {
  sdk::RegisterSdk();
  RegisterCore();
  RegisterApp();
  RegisterUi();
  samples::RegisterSamples();
}

}  // namespace game
