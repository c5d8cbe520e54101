#include "game/Game.h"

#include "game/app/App.h"
#include "game/core/Core.h"
#include "game/economy/Economy.h"
#include "game/feel/Feel.h"
#include "game/hole/HoleClasses.h"
#include "game/match/Match.h"
#include "game/publisher/Publisher.h"
#include "game/ui/Ui.h"
#include "samples/Samples.h"
#include "sdk/Sdk.h"

namespace game {

void RegisterGame() {
  sdk::RegisterSdk();
  RegisterCore();
  RegisterApp();
  RegisterUi();
  RegisterHole();
  RegisterPublisher();
  RegisterFeel();
  RegisterMatch();
  RegisterEconomy();
  samples::RegisterSamples();
}

}  // namespace game
