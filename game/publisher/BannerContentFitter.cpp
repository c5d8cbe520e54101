/*
 * Listens for the banner while enabled, and asks the ads service once at the start for a banner
 * that is already up. Either way the answer becomes the lift that Fit lays out.
 */
#include "game/publisher/BannerContentFitter.h"

#include "game/core/ServiceLocator.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/BannerController.h"

namespace game {

void BannerContentFitter::OnEnabled() {
  BannerController::OnBannerShown().Add(this, &BannerContentFitter::SetOffset);
  const auto ads = ServiceLocator::FindGlobal<AdsService>();
  SetOffset(ads && ads->IsShowingBanner());
}

void BannerContentFitter::OnDisabled() { BannerController::OnBannerShown().RemoveAll(this); }

void BannerContentFitter::SetOffset(bool shown) {
  m_lift = !shown ? 0 : _smallResFix ? 53.125f : 170;
  Fit();
}

// With a whole height of 1000, a lift of 170 and a least height of 1000, room is 830 high and
// scale 0.83; the size becomes 830 / 0.83 = 1000, drawn 830 high.
void BannerContentFitter::Fit() {
  RectTransform& rectangle = Rectangle();
  const Vec2 whole = rectangle.Size() - rectangle.SizeDelta(), room = whole - Vec2(0, m_lift);
  const float scale = m_leastHeight > room.y ? room.y / m_leastHeight : 1;
  rectangle.SetLocalScale(Vec3(scale));
  rectangle.SetSizeDelta(room / scale - whole);
  rectangle.SetAnchoredPosition({0, m_lift / 2});
}

}  // namespace game
