#include "game/app/App.h"

#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/ui/Localization.h"
#include "game/app/ABTestLoader.h"
#include "game/app/AddressablesService.h"
#include "game/app/ConnectivityService.h"
#include "game/app/CountryCodeProvider.h"
#include "game/app/EngineEventsService.h"
#include "game/app/GameData.h"
#include "game/app/GameStateController.h"
#include "game/app/LocalizationService.h"
#include "game/app/PlayerData.h"
#include "game/app/PlayerProfileFactory.h"
#include "game/app/PlayerProfileService.h"
#include "game/app/PlayerProfileView.h"
#include "game/app/PlayerProfilesProviderService.h"
#include "game/app/SceneLoaderService.h"
#include "game/app/ServiceLocatorLegacy.h"
#include "game/app/SessionService.h"
#include "game/app/ShellConfigs.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/app/TimeService.h"
#include "game/core/Ledger.h"
#include "game/levels/LevelsService.h"
#include "game/match/GameModeManager.h"
#include "game/publisher/AnalyticsController.h"

namespace game {

void RegisterApp() {
  Register<ABTestLoader>("ABTestLoader");
  Register<FTUEConfig>("FTUEConfig");
  Register<LocalizationRemoteConfig>("LocalizationRemoteConfig");
  Register<AddressablesService>("AddressablesService");
  Register<ConnectivityService>("ConnectivityService");
  Register<EngineEventsService>("EngineEventsService");
  Register<EngineEventsService::Component>("EngineEventsService.Component");
  Register<ITimeService>("ITimeService");
  Register<ITimeServiceInitializer>("ITimeServiceInitializer");
  Register<ITimeOffsetProvider>("ITimeOffsetProvider");
  Register<LocalizationService>("LocalizationService");
  Register<SceneLoaderService>("SceneLoaderService");
  Register<SimpleApplicationStateService>("SimpleApplicationStateService");
  Register<SimpleGameStateService>("SimpleGameStateService");
  Register<TimeService>("TimeService");
  Register<App>("App");
  Register<GameStateController>("GameStateController");
  Register<PlayerData>("PlayerData");
  Register<CountryCodeProvider>("CountryCodeProvider");
  Register<MainPlayerProfileService>("MainPlayerProfileService");
  Register<PlayerProfilesProviderService>("PlayerProfilesProviderService");
  Register<PlayerProfileFactory>("PlayerProfileFactory");
  Register<ProfilePictureData>("ProfilePictureData");
  Register<PlayerProfileView>("PlayerProfileView");
  Register<ServiceLocatorLegacy>("ServiceLocatorLegacy");
  Register<SessionService>("SessionService");
}

// ---- The application object

void App::OnInitialize() {
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Init);
  GameData::IncrementSessionCount();
  Input::multiTouch = false;
  Application::focusChanged.Add(this, &App::OnApplicationFocus);
}

void App::OnApplicationFocus(bool hasFocus) {
  Brindle::TrackCustomEvent("has_focus_changed", {{"has_focus", hasFocus}});
  if (!hasFocus) Ledger::SaveChanges();
}

void App::OnApplicationQuitting() { Ledger::SaveChanges(); }

void App::InitializeConfigAndServiceDependencies() {
  const std::vector<std::string>& languages = ABTestLoader::GetRemoteConfig<LocalizationRemoteConfig>()->EnabledLanguages;
  if (std::find(languages.begin(), languages.end(), Localization::Language()) == languages.end())
    Localization::SetLanguage(Localization::defaultLanguage);
  if (const Ref<GameModeManager> modes = GameModeManager::Instance()) modes->SetLastMode(PlayerData::Instance()->LastMode);
  GameData::LevelsService()->UpdateCurrentStage();
  AnalyticsController::UpdateStageProgressionAnalyticsContext();
  GameData::IncrementSessionCountToday();
}

void App::ResolveFTUEStartBig() {
  BigStart.FTUEEnabled = ServiceLocatorLegacy::GetGameCount() < ABTestLoader::GetRemoteConfig<FTUEConfig>()->StartBigGamesCount;
}

}  // namespace game
