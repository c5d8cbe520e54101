#pragma once
#include <functional>
#include <optional>

#include "engine/base/Task.h"
#include "engine/base/Token.h"
#include "game/core/IService.h"
#include "game/system/RemoteConfig.h"

namespace game {

class LevelsService;
class PerksService;
class TakeABreakService;
enum class EndGameResult;
struct AdOrPayService;
struct FTUEConfig;

struct EnhancedAdsGracePeriodConfig : RemoteConfig {  // who is new sees no adverts for a while
  enum class AdsGracePeriodMode { Matches, TenureInSeconds, Level };
  bool Active = false;
  bool AreHalftimeInterstitialsEnabled = true;
  AdsGracePeriodMode HalftimeInterstitialGracePeriodMode = AdsGracePeriodMode::TenureInSeconds;
  int HalftimeInterstitialGracePeriodValue = 30;
  bool AreEndGameInterstitialsEnabled = true;
  AdsGracePeriodMode EndGameInterstitialGracePeriodMode = AdsGracePeriodMode::TenureInSeconds;
  int EndGameInterstitialGracePeriodValue = 30;
  bool AreBannersEnabled = true;
  AdsGracePeriodMode BannersGracePeriodMode = AdsGracePeriodMode::TenureInSeconds;
  int BannersGracePeriodValue = 30;
  void Describe(Fields&) override;
};

// Decides when the game may interrupt the player with an advert, and when a banner may stand below.
class AdsService : public Object, public virtual IService {
public:
  enum class InterstitialType { Halftime, GameOver_Victory, GameOver_Defeat };
  AdsService(Ptr<EnhancedAdsGracePeriodConfig>, Ptr<FTUEConfig>, Ptr<AdOrPayService>, Ptr<TakeABreakService>, Ptr<LevelsService>,
             Ptr<PerksService>);
  void Dispose() override { m_lifetime.Cancel(); }

  std::optional<InterstitialType> ResolveInterstitialTypeOnGameEnd(EndGameResult) const;  // after the current level
  std::optional<InterstitialType> ResolveInterstitialTypeOnGameEnd(int levelIndex, EndGameResult) const;
  bool CanShowInterstitial(InterstitialType) const;
  bool IsInterstitialTypeEnabled(InterstitialType) const, IsInterstitialInGracePeriod(InterstitialType) const;

  // onComplete may be none. It is told once, whatever happens, and whoever asks goes on there: true when an advert was shown.
  // The task ends as the advert starts. isWanted, if any, is asked right before that too: a screen may lead to the advert.
  Task<> ShowInterstitialAsync(std::function<void(bool shown)> onComplete, InterstitialType, std::function<bool()> isWanted = {});
  void ShowInterstitial(std::function<void(bool shown)> onComplete, InterstitialType type) {
    Start(ShowInterstitialAsync(std::move(onComplete), type));
  }

  void ShowBanner();  // if it may; one that is shown stays
  void ShowBanner(bool show);
  void HideBanner() { ShowBanner(false); }
  bool IsShowingBanner() const { return m_showingBanner; }
  bool AreBannersInGracePeriod() const;

private:
  using Answer = std::function<void(bool shown)>;
  Task<> LeadToAdvert(Answer, InterstitialType, std::function<bool()> isWanted);
  Ptr<EnhancedAdsGracePeriodConfig> m_gracePeriodsConfig;
  Ptr<FTUEConfig> m_ftueConfig;
  Ptr<AdOrPayService> m_adOrPayService;
  Ptr<TakeABreakService> m_takeABreakService;
  Ptr<LevelsService> m_levelsService;
  Ptr<PerksService> m_perksService;
  bool m_showingBanner = false;
  CancelSource m_lifetime;
};

}  // namespace game
