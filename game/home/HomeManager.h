#pragma once
#include "engine/base/Task.h"
#include "game/core/Singleton.h"
#include "game/home/HomeServicesInstaller.h"
#include "game/liveops/LiveOpsConfigs.h"

namespace game {

struct IUIScreen;
struct MatchRequest;
struct RewardedVideoBasedPopupCallbackInfo;

// Brings the home up behind the clouds, and starts the match from there.
class HomeManager : public SingletonMBDestroyable<HomeManager> {
public:
  bool IsInitialized = false;
  Event<> OnInitialized;
  Task<> ShowPregamePopupsAndPlayAsync(bool checkForSpecialModesAndMaps);  // dropped while something else is open
  void Play();                                                             // the next level
  void PlayOther(MatchRequest);
  void BonusPlayButtonClick(), OnChangeGameMode(), OnChangeSkin();
  void Describe(Fields&) override;

private:
  void OnSetupInstance() override {}
  void OnStarted() override { Start(StartUp()); }
  void OnDestroyNotQuitting() override;
  Task<> StartUp();
  void OnOfferAnswered(const RewardedVideoBasedPopupCallbackInfo&);
  Task<Ref<IUIScreen>> TryOpenLevelRewardsScreenAsync();
  Ref<HomeServicesInstaller> m_servicesInstaller;
  bool m_isShowingPregamePopups = false;
};

// Things at home that don't go with the season.
class HideForSeasonalThemes : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  std::vector<SeasonalThemeConfig::SeasonalThemeEnum> m_seasonalThemesToHideFor;
};

}  // namespace game
