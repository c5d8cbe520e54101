#include "game/app/ABTestUIScreenAssetSelector.h"
#include "game/app/App.h"
#include "game/app/CloudBank.h"
#include "game/app/CloudTransitionParticle.h"
#include "game/app/CloudTransitionService.h"
#include "game/app/LoadingCanvas.h"
#include "game/app/PreloadManager.h"

namespace game {

void RegisterApp() {
  Register<ABTestUIScreenAssetSelector>("ABTestUIScreenAssetSelector");
  Register<App>("App");
  Register<CloudBank>("CloudBank");
  Register<GlobalServicesInstaller>("GlobalServicesInstaller");
  Register<LoadingCanvas>("LoadingCanvas");
  Register<NewSplashScreensABTestController>("NewSplashScreensABTestController");
  Register<PreloadManager>("PreloadManager");
  Register<VersionSetter>("VersionSetter");
  Register<CloudTransitionService>("Transitions.CloudTransitionService");
  Register<CloudTransitionParticle>("Transitions.CloudTransitionParticle");
}

}  // namespace game
