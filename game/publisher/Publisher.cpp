#include "game/publisher/Publisher.h"

#include "game/publisher/AdManager.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/BannerController.h"

namespace game {

void RegisterPublisher() {
  Register<RemoteConfig>("RemoteConfig");
  Register<AnalyticsController>("AnalyticsController");
  Register<AdsService>("AdsService");
  Register<AdManager>("AdManager");
  Register<BannerController>("BannerController");
}

}  // namespace game
