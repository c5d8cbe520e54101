#pragma once
#include "game/publisher/AdsService.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/IUIScreen.h"

namespace game {

class UIService;

struct TakeABreakConfig : RemoteConfig {
  enum class AdLocations : int64_t { None = 0, HalfTime = 1, Win = 2, Lose = 4 };
  static constexpr float ScreenCloseDelay = 2;  // seconds that the screen stays behind an advert, at most
  bool IsActive = false;
  std::vector<AdLocations> TargetAdLocations;
  float ScreenDuration = 1.5f;  // seconds before the advert
  int64_t TargetAdLocationsCombined() const;
  bool CheckLocations(AdLocations locations) const { return TargetAdLocationsCombined() & int64_t(locations); }
  void Describe(Fields&) override;
};

// Says what comes, a moment before an advert does.
class TakeABreakService : public Object, public virtual IService {
public:
  TakeABreakService(Ptr<TakeABreakConfig> config, Ptr<UIService> ui) : m_config(std::move(config)), m_uiService(std::move(ui)) {}
  void Dispose() override { m_lifetime.Cancel(); }
  bool ShouldShowScreen(AdsService::InterstitialType) const;
  Task<> ShowScreenBeforeAdAsync(Token adCompleted);  // until the advert may start; the screen closes behind it

private:
  Task<> CloseScreenAfterDelayAsync(Ref<IUIScreen>, float delay, Token adCompleted);
  Ptr<TakeABreakConfig> m_config;
  Ptr<UIService> m_uiService;
  CancelSource m_lifetime;
};

}  // namespace game
