#include "game/publisher/BannerContentFitter.h"

#include "game/core/ServiceLocator.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/BannerController.h"

namespace game {

void BannerContentFitter::OnEnabled() {
  const Ref<BannerController> banner = BannerController::Instance();
  if (!banner) return;
  banner->OnBannerShown.Add(this, &BannerContentFitter::SetOffset);
  SetOffset(banner->IsBannerActive());
}

void BannerContentFitter::OnDisabled() {
  if (const Ref<BannerController> banner = BannerController::Instance()) banner->OnBannerShown.RemoveAll(this);
}

void BannerContentFitter::SetOffset(bool shown) {
  if (const auto ads = ServiceLocator::FindGlobal<AdsService>()) shown = shown && ads->IsShowingBanner();  // who is new sees none yet
  Rectangle().SetOffsetMin({0, !shown ? 0 : _smallResFix ? 53.125f : 170});
}

}  // namespace game
