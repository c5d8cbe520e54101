/*
 * Fills the scene's service container for one match and disposes of it if it is still there when
 * the installer is destroyed. InstallServices creates the container and then adds the services one
 * by one, handing each its assets, remote configuration and the services it works with. An Add
 * that fetches a service added here has to stay below the Add of that service; GameSessionService
 * comes early because many later ones take it. Some services depend on the level or on the map, so
 * a match does not necessarily have every one of them.
 */
#include "game/match/GameServicesInstaller.h"

#include "game/core/SignalService.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/CurrencyBar.h"
#include "game/feel/BackgroundMusicService.h"
#include "game/feel/MainDirectionalLightService.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/HoleVFXService.h"
#include "game/hole/KillOutOfBoundsBotsService.h"
#include "game/hole/LevelGoalService.h"
#include "game/hole/PowerupsService.h"
#include "game/hud/EatableObjectHintService.h"
#include "game/hud/EmojisService.h"
#include "game/hud/GameHudService.h"
#include "game/hud/GameUIService.h"
#include "game/hud/GoalReminderService.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/map/BreakableObjectsService.h"
#include "game/map/FixMissingFallingObjectsService.h"
#include "game/map/FleeingService.h"
#include "game/map/RestrictedFallingObjectsService.h"
#include "game/match/DeathUIService.h"
#include "game/match/EndOfLevelMechanicCreator.h"
#include "game/match/GameplayBendyWorldService.h"
#include "game/match/HalfTimeService.h"
#include "game/match/MatchAchievements.h"
#include "game/system/AddressablesService.h"
#include "game/system/EngineEventsService.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIScreenPreloaderService.h"
#include "game/ui/UIService.h"

namespace game {

// Looks the container up by the scene's name and not through m_services, so one that is no longer
// registered is left alone.
void GameServicesInstaller::OnDestroyed() {
  const Ref<ServiceLocator> left = ServiceLocator::GetSceneContainer(m_sceneName);
  if (left) left->DisposeContainer();  // its scene never came
}

void GameServicesInstaller::InstallServices(std::string sceneName) {
  // GenerateContainer is handed this installer, and GetSceneName answers from m_sceneName, so the
  // name has to be in place before the container is made.
  m_sceneName = std::move(sceneName);
  m_services = ServiceLocator::GenerateContainer(*this);
  // May be null, which is why the goals and the restrictions below test it before they use it.
  const Ptr<LevelsService> levels = Get<LevelsService>();
  Add<GameConfigsService>(Get<LevelsService>(), Load<HolePhysicsRevampConfig>("physics/Holes"), Load<MapBoundsConfig>("match/MapBounds"),
                          Load<HoleUnblockerConfigList>("match/Unblockers"), Load<MovablePhysicsSettings>("physics/Movables"),
                          Config<GamePhysicsConfig>(), Config<FallingObjectsKinematicConfig>(), MapManager::Instance());
  Add<GameSessionService>(Get<SignalService>());
  Add<MatchAchievements>(Get<SignalService>(), Get<GameSessionService>());
  Add<CurrencyBarUIService>();
  Add<GameHudService>(Load<GameHudServiceSettings>("hud/Templates"), Config<GameHudConfig>(), Get<GameSessionService>());
  Add<GameUIService>(Get<UIService>(), Get<UIScreenPreloaderService>(), Get<IUITransitionService>(), Get<SimpleGameStateService>(),
                     Get<AdsService>(), Get<SceneLoaderService>());
  Add<DeathUIService>(Get<GameSessionService>(), Get<ContinueOfferService>(), Get<UIService>());
  // Without a levels service the goal service starts with an empty list of percentages.
  Add<LevelGoalService>(levels ? levels->TrackGoalPercentageReached() : std::vector<float>());
  // Exactly one of the two is added, and both go under the same interface, so users of the
  // restrictions need not know which kind of level this is. No levels service or no current level
  // means no restrictions.
  if (levels && levels->CurrentLevel() && levels->CurrentLevel()->RestrictedFallingObjects())
    Add<RestrictedFallingObjectsService, IFallinbObjectsRestrictionsService>(Load<RestrictedFallingObjectsConfig>("match/Restrictions"));
  else
    Add<UnrestrictedFallingObjectsService, IFallinbObjectsRestrictionsService>();
  Add<FixMissingFallingObjectsService>(Get<SignalService>(), Get<GameSessionService>());
  Add<KillOutOfBoundsBotsService>(Get<SignalService>(), Get<GameSessionService>());
  Add<HoleVFXService>(Load<HoleVFXServiceData>("hole/Effects"));
  Add<MainDirectionalLightService>();
  Add<PowerupsService>(Load<PowerupsServiceSettings>("meta/PowerUps"));
  Add<HalfTimeService>(Config<HalfTimeConfig>(), Get<AdsService>(), Get<BackgroundMusicService>());
  Add<ExtraTimeUIService>(Get<GameSessionService>(), Get<ContinueOfferService>(), Get<UIService>());
  // Registered under the second type, EndOfLevelMechanicService. That is the name by which the
  // goal reminder and the object hints fetch it below, so it has to come before them.
  Add<EndOfLevelMechanicCreator, EndOfLevelMechanicService>(Load<EndOfLevelMechanicData>("match/EndOfLevelMechanics"));
  Add<GoalReminderService>(Config<GameHudConfig>(), Get<GameHudService>(), Get<GameSessionService>(), Get<EndOfLevelMechanicService>(),
                           Get<SignalService>());
  Add<EmojisService>(Load<EmojisServiceData>("hud/Emojis"), Get<GameHudService>(), Get<GameSessionService>());
  Add<EatableObjectHintService>(Get<GameSessionService>(), Get<LevelGoalService>(), Get<SignalService>(),
                                Load<EatableObjectHintServiceData>("hud/Hints"), Get<EndOfLevelMechanicService>(),
                                Get<AddressablesService>(), Get<EngineEventsService>(), Configs<EatableObjectHintConfig>());
  Add<GameplayBendyWorldService>(Get<LevelsService>(), Config<GameplayBendyWorldConfig>());
  // With no MapManager or no current map isCity is false, and neither of the two services below is
  // added.
  const Ref<MapParameters> map = MapManager::Instance() ? MapManager::Instance()->CurrentMap : nullptr;  // the level may have another
  const bool isCity = map && map->m_biome == MapParameters::Biome::City;
  // The configuration is fetched for every map, but its switch is read only in the city.
  // Elsewhere, or when switched off, the service is not registered at all.
  if (const Ptr<BreakableObjectsRemoteConfig> breakables = Config<BreakableObjectsRemoteConfig>(); isCity && breakables->Enabled)
    Add<BreakableObjectsService>(Get<GameSessionService>(), Load<BreakableObjectsConfigList>("match/Breakables"), breakables);
  if (isCity && Config<FleeingRemoteConfig>()->Enabled)
    Add<FleeingService>(Get<GameSessionService>(), Load<FleeingConfig>("match/Fleeing"));
}

}  // namespace game
