/*
 * Fills the container that lives for the whole run, in three waves that have to follow Init and
 * each other. Services receive their dependencies as constructor arguments through Get, so the
 * order of the Add lines is the order of dependency: a service has to be added above the first
 * line that asks for it. The first wave needs no remote configuration, the second reads it through
 * Config and Configs, and the third comes after GameData is initialized. Some services are
 * registered under an interface, so their users don't depend on which implementation was chosen.
 */
#include "game/app/GlobalServicesInstaller.h"

#include "engine/device/Application.h"
#include "game/app/CloudTransitionService.h"
#include "game/core/SignalService.h"
#include "game/devtools/DebugCanvasProviderService.h"
#include "game/devtools/DeviceConsoleService.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/Offers.h"
#include "game/economy/PremiumOfferService.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/StoreNavigationService.h"
#include "game/feel/BackgroundMusicService.h"
#include "game/feel/EmbeddedQualityProfileSettingsService.h"
#include "game/feel/OrvaneQualityProfileSettingsService.h"
#include "game/feel/SoundConfig.h"
#include "game/home/Diorama.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelTagsService.h"
#include "game/levels/LevelsAnalyticsConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/levels/StarResultsService.h"
#include "game/liveops/HoleEscapeEventInstance.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/TutorialService.h"
#include "game/meta/BiomesService.h"
#include "game/meta/BoostersIAPService.h"
#include "game/meta/BoostersService.h"
#include "game/meta/LootLairService.h"
#include "game/meta/PerksService.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/RevengeService.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerProfileService.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/publisher/AdsService.h"
#include "game/publisher/DeviceLoggerExceptionService.h"
#include "game/publisher/NativeShareService.h"
#include "game/publisher/TakeABreakService.h"
#include "game/system/AddressablesService.h"
#include "game/system/AssetsLoaderService.h"
#include "game/system/BackgroundLoadingService.h"
#include "game/system/ConnectivityService.h"
#include "game/system/EngineEventsService.h"
#include "game/system/LocalizationService.h"
#include "game/system/SessionService.h"
#include "game/system/TimeProviders.h"
#include "game/system/TimeService.h"
#include "game/ui/BackButtonService.h"
#include "game/ui/UIScreenPreloaderService.h"
#include "game/ui/UIService.h"
#include "game/ui/UIServiceSettings.h"
#include "game/ui/UIToastService.h"

namespace game {

// Nothing here may ask for Config, because remote configuration is loaded only after this wave.
// What the second wave needs from the start, such as the signal, inventory, UI and scene loading
// services, has to be added here.
void GlobalServicesInstaller::InstallCoreServices() {
  Add<DeviceLoggerExceptionService, ILoggerExceptionService>();
  Add<AddressablesService>();
  Add<AssetsLoaderService>();
  Add<SignalService>();
  // Exists in development builds only, so code that runs in other builds can't count on finding
  // it.
  if (Application::info.developmentBuild) Add<DeviceConsoleService>(Get<AddressablesService>());
  Add<EngineEventsService>();
  Add<SessionService>();
  // One clock object is registered under its own type and three interfaces. Services of this wave
  // can therefore keep ITimeService already, although the source of the time is chosen only in
  // SetUpClock.
  const Ptr<TimeService> clock = Add<TimeService>();
  AddMade<ITimeService>(clock);
  AddMade<ITimeServiceInitializer>(clock);
  AddMade<ITimeOffsetProvider>(clock);
  Add<DebugCanvasProviderService>(Get<AddressablesService>());
  // Inventory comes before its history, and both before GameRewardsService, which takes the two of
  // them.
  Add<InventoryService>(Get<SignalService>());
  Add<InventoryHistoryService>(Get<InventoryService>());
  Add<IAPCurrencyConversionService>();
  // Has to stand above the toasts, store navigation and back button, which all take UIService.
  Add<UIService>(Load<UIServiceSettings>("settings/UIService"));
  Add<UIToastService>(Load<UIToastServiceSettings>("ui/Toasts"), Get<UIService>());
  Add<StoreNavigationService>(Get<UIService>());
  Add<LocalizationService>();
  Add<ResourceViewFactory>(Load<ResourceViewSettings>("settings/ResourceViews"));
  Add<MainPlayerProfileService>();
  Add<BackButtonService>(Get<UIService>(), Get<EngineEventsService>());
  // Gets the clock before SetUpClock has run; it is the same object that is set up later, so the
  // pointer stays right.
  Add<RefillableResourceService>(Get<EngineEventsService>(), Get<InventoryService>(), Get<ITimeService>());
  Add<NativeShareService>(Get<AddressablesService>());
  Add<GameRewardsService>(Get<InventoryService>(), Get<InventoryHistoryService>());
  Add<SceneLoaderService>(Get<AddressablesService>(), SceneAssetReference{"scenes/Empty"}, SceneAssetReference{"scenes/Home"},
                          AssetReference{"match/GameLoader", {}});
  // Added in this wave because the application state and the background music of the second one
  // take it.
  Add<SimpleGameStateService>();
  Add<ContinueOfferService>(Get<InventoryService>());
  Add<TutorialService>();
}

BiomesVisualsSettingsDictionary GlobalServicesInstaller::BiomesVisuals() const {
  BiomesVisualsSettingsDictionary looks;
  // A single load serves both contexts: the assignment runs from right to left, so the two entries
  // refer to the same settings. A context without an entry here has no look in this dictionary.
  looks[BiomesViewContext::Default] = looks[BiomesViewContext::NewUI_V241] = Load<BiomesVisualSettings>("meta/Biomes");
  return looks;
}

void GlobalServicesInstaller::InstallBrindleDependantServices() {
  // First in this wave, so that services below which take ITimeService, such as perks and revenge,
  // are built on a clock whose source is already chosen.
  SetUpClock();
  Add<ConnectivityService>();
  Add<PlayerProfilesProviderService>(Get<AddressablesService>(), AssetReference{"settings/PlayerProfiles", {}});
  // Adds the folder to the name of a list: "FTUE_Default" is loaded from "levels/FTUE_Default".
  const auto levels = [this](const char* list) { return Load<LevelsRegistry>(std::string("levels/") + list); };
  // LevelsService is needed by tags, ads, attacks, stars, win streak and biomes further down, so
  // both it and its fallback lists have to be ready before them.
  Add<LevelsService>(Get<SignalService>(), Config<StageProgressionLevelRegistryConfig>(), Config<LevelsAnalyticsConfig>())
      ->SetFallbacks(levels("FTUE_Default"), levels("MainList_Default"), levels("EndGame_Default"), levels("BattleRoyale_Default"),
                     levels("SpeedRun_Default"));  // before anybody counts levels
  Add<LevelTagsService>(Get<LevelsService>());
  const Ptr<LootLairConfig> lair = Config<LootLairConfig>();  // its settings hold things of all worlds: left unread while it is off
  // While the config isn't active the service gets an empty Ref, so its settings can be used only
  // where IsActive held at this point.
  Add<LootLairService>(Get<AddressablesService>(), lair,
                       lair->IsActive ? Load<LootLairSettings>("meta/LootLair") : Ref<LootLairSettings>());
  Add<BackgroundLoadingService>(Configs<BackgroundLoadingConfig>());
  // Has to be registered before the application state and revenge services, which take
  // IUITransitionService.
  AddMade<IUITransitionService>(
      CloudTransitionService::Instantiate(Load<SceneObject>("ui/Clouds")->Get<CloudTransitionService>(), Get<UIService>()).Get());
  Add<UIScreenPreloaderService>();
  // Uses the debug canvas and addressables from the first wave.
  AddQuality();
  // Joins services of both waves: game state, UI, inventory history and scene loader from the
  // first, clouds from this one. Music and chest rewards below take the result.
  Add<SimpleApplicationStateService>(Get<SimpleGameStateService>(), Get<UIService>(), Get<IUITransitionService>(),
                                     Get<InventoryHistoryService>(), Get<SceneLoaderService>());
  Add<BackgroundMusicService>(Config<BackgroundMusicConfig>(), Load<BackgroundMusicServiceSettings>("settings/BackgroundMusic"),
                              Get<SimpleApplicationStateService>(), Get<SimpleGameStateService>());
  // Ads and TakeABreak have to exist before AdsService a few lines down, and PerksService too,
  // since it is also one of its arguments.
  Add<AdOrPayService>();
  Add<TakeABreakService>(Config<TakeABreakConfig>(), Get<UIService>());
  Add<PerksService>(Config<PerksConfig>(), Get<InventoryService>(), Get<ITimeService>(), Get<EngineEventsService>(), Get<SignalService>());
  Add<PerksAnalyticsService>(Get<PerksService>(), Get<SignalService>(), Get<ITimeService>());
  Add<AdsService>(Config<EnhancedAdsGracePeriodConfig>(), Config<FTUEConfig>(), Get<AdOrPayService>(), Get<TakeABreakService>(),
                  Get<LevelsService>(), Get<PerksService>());
  Add<PremiumOfferService>(Get<SignalService>());
  Add<MissedRewards>(Get<InventoryService>());
  Add<ChestRewardsService>(Config<ChestRewardConfig>(), Ref<ChestRewardsServiceSettings>(), Get<SimpleApplicationStateService>());
  Add<DioramaService>(Load<DioramaVisualsSettings>("settings/Dioramas"));
  Add<PlayerAttackService>(Get<LevelsService>(), Get<PlayerProfilesProviderService>());
  // Takes the level tags as well as the levels, so it can't move above LevelTagsService.
  Add<StarResultsService>(Config<StarResultsGlobalConfig>(), Configs<StarResultsLevelConfig>(), Get<LevelsService>(),
                          Get<LevelTagsService>());
  Add<WinStreakBonusService>(Config<WinStreakBonusConfig>(), Configs<WinStreakBonusStepConfig>(), Get<SignalService>(),
                             Get<LevelsService>(), Load<WinStreakBonusVisualSettings>("meta/WinStreak"));
  // Lives and energy both build on RefillableResourceService from the first wave; each only brings
  // its own config.
  Add<LivesSystemService>(Get<InventoryService>(), Get<RefillableResourceService>(), Get<SignalService>(), Config<LivesSystemConfig>());
  Add<EnergySystemService>(Get<InventoryService>(), Get<RefillableResourceService>(), Config<EnergySystemConfig>());
  Add<RevengeService>(Config<RevengeConfig>(), Get<PlayerProfilesProviderService>(), Get<SignalService>(), Get<ITimeService>(),
                      Get<IUITransitionService>(), Load<RevengeVisualSettings>("meta/Revenge"));
  Add<BiomesService>(Get<LevelsService>(), Config<BiomesProgressBarPolishConfig>(), BiomesVisuals());
  // Stands before BoostersService because that takes it as an argument.
  Add<BoostersIAPService>(Get<InventoryService>());
  Add<BoostersService>(Get<InventoryService>(), Load<BoostersServiceSettings>("meta/Boosters"), Get<BoostersIAPService>(),
                       Get<SignalService>());
  // The table holds one entry, under the name "Control"; a further set of sounds would need its
  // own name and asset here.
  Add<SoundService>(SoundService::SoundConfigsByName{{"Control", Load<SoundConfig>("sounds/Control")}});
}

void GlobalServicesInstaller::InstallPersistenceDependantServices() {
  // Comes before the services of this wave, which may count on GameData being initialized.
  GameData::Initialize();
  Add<OffersService>();
  // After all records of the game itself: an event's id, which comes from outside, is the key of its own.
  Add<HoleEscapeService>(Load<HoleEscapeServiceSettings>("settings/HoleEscape"), Get<SignalService>(), Get<PlayerProfilesProviderService>(),
                         Configs<HoleEscapeLiveEventConfig>(), Get<ITimeService>(), Get<InventoryService>());
}

// Registers one of two implementations under the same interface, so the rest of the game asks for
// IQualityProfileSettingsService whichever it is. The choice is made once, when the wave runs: a
// later change of the config doesn't swap the service.
void GlobalServicesInstaller::AddQuality() {
  // Needed in both branches: ActiveFromOrvane picks the implementation, and NativeResolutionSource
  // is handed on to either.
  const Ptr<QualityProfileSourceConfig> source = Config<QualityProfileSourceConfig>();
  const Ptr<DebugCanvasProviderService> canvas = Get<DebugCanvasProviderService>();
  const Ptr<AddressablesService> addressables = Get<AddressablesService>();
  // In this branch the profiles and their selector come from remote configuration. In the other
  // they come from SettingsById and a loaded asset, with OptimizationConfig beside them.
  if (source->ActiveFromOrvane)
    Add<OrvaneQualityProfileSettingsService, IQualityProfileSettingsService>(
        Configs<QualityProfileConfig>(), Config<QualityProfileSelectorConfig>(), canvas, addressables, source->NativeResolutionSource);
  else
    Add<EmbeddedQualityProfileSettingsService, IQualityProfileSettingsService>(
        canvas, addressables, EmbeddedQualityProfileSettingsService::SettingsById(),
        Load<QualitySettingsServiceSettings>("settings/Quality"), Config<OptimizationConfig>(), source->NativeResolutionSource);
}

// Gives the clock from the first wave its source of time, then closes the way to do so again.
// Needs TimeProviderConfig, and therefore can't be part of the first wave.
void GlobalServicesInstaller::SetUpClock() {
  const Ptr<TimeProviderConfig> config = Config<TimeProviderConfig>();
  // The comparison yields false for the Device provider and true for any other. The two intervals
  // are in seconds: one for after a successful fetch of the server's time, one for after a failed
  // one.
  Get<ITimeServiceInitializer>()->Setup(CreateUTCTimeProviderService(config->ProviderType), Make<DeviceTimeZoneProviderService>(),
                                        Get<EngineEventsService>(), config->ProviderType != UTCProviderType::Device,
                                        config->IntervalSecondsFetchSuccessServerTime, config->IntervalSecondsFetchFailureServerTime,
                                        EnumName(config->ProviderType));
  // From here on the clock can't be found as ITimeServiceInitializer, so a second call of
  // SetUpClock would have nothing to set up. The registrations under the other types remain.
  m_services->Unregister<ITimeServiceInitializer>(false);
}

}  // namespace game
