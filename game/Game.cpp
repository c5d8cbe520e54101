#include "game/Game.h"

#include "engine/scene/Scene.h"
#include "game/app/App.h"
#include "game/app/PreloadManager.h"
#include "game/core/Core.h"
#include "game/devtools/Devtools.h"
#include "game/economy/Economy.h"
#include "game/feel/Feel.h"
#include "game/hole/HoleClasses.h"
#include "game/home/Home.h"
#include "game/hud/Hud.h"
#include "game/levels/Levels.h"
#include "game/liveops/LiveOps.h"
#include "game/map/MapClasses.h"
#include "game/match/Match.h"
#include "game/meta/Meta.h"
#include "game/player/Player.h"
#include "game/publisher/Publisher.h"
#include "game/system/System.h"
#include "game/ui/Ui.h"
#include "samples/Samples.h"
#include "sdk/BrindleBehaviour.h"
#include "sdk/Sdk.h"

namespace game {

void RegisterGame() {
  sdk::RegisterSdk();
  RegisterCore();
  RegisterSystem();
  RegisterPlayer();
  RegisterFeel();
  RegisterUi();
  RegisterEconomy();
  RegisterLevels();
  RegisterMeta();
  RegisterHole();
  RegisterMap();
  RegisterPublisher();
  RegisterLiveOps();
  RegisterHud();
  RegisterMatch();
  RegisterHome();
  RegisterDevtools();
  RegisterApp();
  samples::RegisterSamples();
}

bool StartGame(const std::string& scene, const std::filesystem::path& remote) {
  RegisterGame();
  StartCore();
  sdk::ReadSdkSettings(remote);
  PreloadManager::sceneToOpen = scene.empty() ? "" : "scenes/" + scene;
  Loading opening = Scenes::Open(Scenes::AddressOf(0));
  opening.Complete();
  if (opening.Succeeded()) sdk::StartSdk();
  return opening.Succeeded();
}

}  // namespace game
