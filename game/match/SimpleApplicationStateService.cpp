/*
 * Takes a request for a match from the tap to the first frame of play, or back home with its price
 * returned. TryStartGame checks that no start is under way, that the connection allows it and that
 * there is energy; then it sets up mode and map, takes the energy and closes the clouds. Behind
 * them StartGameAfterTransition prepares the map and loads the scene. Until the match begins, its
 * price is noted both in members and in the preferences, so that GiveBack can return it after a
 * failed start and GiveBackAfterKill after the program has ended. It also keeps the application's
 * state in step with the screens.
 */
#include "game/match/SimpleApplicationStateService.h"

#include "engine/base/Enum.h"
#include "engine/base/Raised.h"
#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "engine/render/Curtain.h"
#include "game/core/Forced.h"
#include "game/core/GameModeParameters.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/InventoryTracking.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/levels/StageProgressionLevelRegistryConfig.h"
#include "game/match/BaseGameManager.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/StageProgressionController.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AppSession.h"
#include "game/system/ConnectivityService.h"
#include "game/system/GameStateController.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

static constexpr const char* UnstartedKey = "unstarted_match";  // what it has cost, until it begins
// Bits, as one match can cost both: energy and ticket together are stored as 3.
enum Price { Energy = 1, Ticket = 2 };

SimpleApplicationStateService::SimpleApplicationStateService(Ptr<SimpleGameStateService> gameState, Ptr<UIService> ui,
                                                             Ptr<IUITransitionService> transition, Ptr<InventoryHistoryService> history,
                                                             Ptr<SceneLoaderService> sceneLoader)
    : m_gameStateService(std::move(gameState)),
      m_uiService(std::move(ui)),
      m_uiTransitionService(std::move(transition)),
      m_inventoryHistoryService(std::move(history)),
      m_sceneLoaderService(std::move(sceneLoader)) {
  m_gameStateService->OnStateChanged.Add(this, &SimpleApplicationStateService::OnGameStateChanged);
  GameStateController::onGameStateChanged().Add(this, &SimpleApplicationStateService::OnLegacyStateChanged);
}

void SimpleApplicationStateService::Dispose() {
  // Both lists outlive this object or may do so; without this they would call into it after it has
  // gone.
  m_gameStateService->OnStateChanged.RemoveAll(this);
  GameStateController::onGameStateChanged().RemoveAll(this);
}

void SimpleApplicationStateService::OnGameStateChanged(GameState, GameState now) {
  // As long as a match is in any state but Exited, the application is in the game.
  if (now != GameState::Exited) SetState(ApplicationState::Game);
}

// What a match shows in front is also how it stands.
static GameState MatchStateFor(GameStateLegacy inFront, GameState otherwise) {
  switch (inFront) {
    case GameStateLegacy::Gameplay:
      return GameState::Play;
    case GameStateLegacy::BuyMoreBoosters:
      return GameState::BuyMoreBoosters;
    case GameStateLegacy::KeepGoing:
      return GameState::KeepGoing;
    case GameStateLegacy::ExtraTimeSelling:
    case GameStateLegacy::ContinueOffer:
      return GameState::ContinueOffer;
    case GameStateLegacy::EndGame:
      return GameState::GameEnd;
    default:
      // A screen without a counterpart leaves the match's state as it is.
      return otherwise;
  }
}

void SimpleApplicationStateService::OnLegacyStateChanged(Ref<GameStateController> controller, GameStateLegacy) {
  // Asks the controller for what is in front now instead of using the state that was passed.
  const GameStateLegacy inFront = controller->CurrentState();
  if (inFront == GameStateLegacy::Loading) SetState(ApplicationState::Loading);
  // Outside of a match the screens don't touch its state. When Loading has just been set above,
  // this is skipped too.
  if (CurrentState == ApplicationState::Game) m_gameStateService->SetState(MatchStateFor(inFront, m_gameStateService->CurrentState));
}

// True means that the match is paid and on its way. False can also mean that it starts later, from
// one of the callbacks. The checks come before anything is changed or taken, so a refused request
// leaves mode, map and energy alone.
bool SimpleApplicationStateService::TryStartGame(MatchRequest next) {
  if (m_startingGame) {
    LogChannels::Debug.LogDebug("[SimpleApplicationStateService] TryStartGame: Already starting a game, ignoring duplicate call");
    // The ticket was paid before this call, so a second tap has to return it here.
    if (next.GiveBackPrice) next.GiveBackPrice();
    return false;
  }
  const auto connectivity = ServiceLocator::FindGlobal<ConnectivityService>();
  // The callback holds a copy of the whole request, with the way to return its ticket, and runs
  // all checks again. It does nothing if this service is gone by then.
  if (connectivity && !connectivity->TryStartGame([self = Ref<SimpleApplicationStateService>(this), next] {
        if (self) self->TryStartGame(next);
      }))
    return false;
  const bool isFree = IsFree(next);
  if (!isFree && !HasEnergyFor(next)) return false;
  MakeNext(next);
  // Read after MakeNext, but whether the match is free was decided before, while the request had
  // not yet changed the current mode.
  const auto energy = isFree ? nullptr : EnergySystemService::FindActive();
  // Remembered, so that GiveBack returns energy just when some was taken.
  m_isEnergyPaid = energy && energy->HasEnergy();
  if (m_isEnergyPaid)
    energy->RemoveEnergy(InventoryTransactionPlacement::game_start, InventoryTransactionSubPlacement::PROGRESSION_GAME,
                         sdk::AnalyticsStorageHelper::GetGameRoundId(), 1);
  // From here on the ticket belongs to this start, and GiveBack returns it if the start fails.
  m_giveBackPrice = std::move(next.GiveBackPrice);
  // Written before the transition begins, so that the price is known even if the program ends
  // while loading. A free match without a ticket stores 0.
  Preferences::Set(UnstartedKey, (m_isEnergyPaid ? Energy : 0) | (m_giveBackPrice ? Ticket : 0));
  ShowTransitionAndStartGame();
  return true;
}

bool SimpleApplicationStateService::IsFree(const MatchRequest& next) {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  // The request's own mode comes first, then the current one; without a manager it counts as
  // Timer.
  const GameMode mode = next.Mode ? next.Mode->Mode() : modes ? modes->CurrentGameMode() : GameMode::Timer;
  return next.SpecialMap || GameModeManager::IsSpecial(mode);
}

// False: there is nothing left to play with, and the player is asked. Once he has refilled, the match starts after all.
// What else he has paid for it goes back before: he may leave the question open, or answer it more than once.
bool SimpleApplicationStateService::HasEnergyFor(MatchRequest next) {
  // Works on its own copy of the request: when there is energy, the caller's still has its way to
  // return the ticket.
  const std::function<void()> giveBack = std::exchange(next.GiveBackPrice, {});
  // The bigger start goes back with the price, so the match that follows a refill starts without
  // it.
  next.StartsBigger = false;
  const bool hasEnergy =
      RefillableResourcePrecondition::CheckConditionsMet([self = Ref<SimpleApplicationStateService>(this), next](bool refilled) {
        if (refilled && self) self->TryStartGame(next);
      });
  if (!hasEnergy && giveBack) giveBack();
  return hasEnergy;
}

void SimpleApplicationStateService::MakeNext(const MatchRequest& next) {
  if (const Ref<GameModeManager> modes = GameModeManager::Instance(); modes && next.Mode) {
    if (next.Mode->Mode() == GameMode::Event) {
      // Has to be read before SetCurrentMode replaces it.
      modes->EventPreviousMode = modes->CurrentMode();
      MapManager::Instance()->PrepareNextMap(EnumName(MapType::City));  // where the chests lie
    }
    modes->SetCurrentMode(next.Mode);
    modes->WasTriggeredFromHub = next.WasTriggeredFromHub;
  }
  const Ref<MapManager> maps = MapManager::Instance();
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  // These are written for each request, also with false or null, so that nothing of an earlier
  // request carries over.
  if (const Ref<AppSession> app = AppSession::Instance()) app->BigStart.Enabled = next.StartsBigger;
  if (maps) maps->SpecialMap = next.SpecialMap;
  if (stages)
    stages->SpecialMapInfo = next.SpecialMap ? SpecialMapMetadata{"special_" + next.SpecialMap->MapId(), true} : SpecialMapMetadata();
}

// For a program that ended between paying and the match's beginning. It works from the stored bits
// alone, since the members and the callback didn't survive: 1 returns energy, 2 a ticket, 3 both.
void SimpleApplicationStateService::GiveBackAfterKill() {
  const int paid = Preferences::GetInt(UnstartedKey);
  // Deleted before the refund, so it can't be made again at another start.
  Preferences::Delete(UnstartedKey);
  if (!(paid & (Energy | Ticket))) return;
  const Ptr<InventoryTransaction> refund =
      ServiceLocator::Global()->Get<InventoryService>()->StartTransaction(InventoryTransactionPlacement::game_start);
  if (paid & Energy) refund->AddResource(ResourceType::EnergyGameplay, 1);
  if (paid & Ticket) refund->AddResource(ResourceType::SkipIts, 1);
  refund->FinishTransaction();
}

// The counterpart for a start that fails while the program runs. It undoes the special map and the
// last record as well as the price, and a second call finds nothing more to return.
void SimpleApplicationStateService::GiveBack() {
  Preferences::Delete(UnstartedKey);
  if (const Ref<MapManager> maps = MapManager::Instance()) maps->SpecialMap = nullptr;
  if (const Ref<StageProgressionController> stages = StageProgressionController::Instance()) {
    stages->SpecialMapInfo = {};
    *stages->LastGameStats = {};  // or home would count the match before once more
    stages->OnGameDestroy();
  }
  const auto energy = EnergySystemService::FindActive();
  // The flag is cleared first, even when no energy system is active.
  if (std::exchange(m_isEnergyPaid, false) && energy) {
    const Ptr<InventoryTransaction> refund = ServiceLocator::Global()->Get<InventoryService>()->StartTransaction(
        InventoryTransactionPlacement::game_start, InventoryTransactionSubPlacement::PROGRESSION_GAME,
        sdk::AnalyticsStorageHelper::GetGameRoundId());
    energy->AddEnergy(*refund, 1, true);
    refund->FinishTransaction();
  }
  // Emptied before it is called, so the ticket goes back once.
  if (const auto giveBack = std::exchange(m_giveBackPrice, {})) giveBack();
}

// Waits for the running movement to end before closing the clouds, as the start must happen behind
// closed ones.
static Task<> CloseAgain(Ptr<IUITransitionService> clouds, std::function<void()> onShown) {
  co_await Until([clouds] { return !clouds->IsTransitioning(); });
  clouds->Show(std::move(onShown), TransitionReason::GameStart);
}

void SimpleApplicationStateService::ShowTransitionAndStartGame() {
  // Raised here and not in the coroutine, because the clouds may take a while to close and a
  // second tap in that time has to be refused.
  m_startingGame = true;
  const auto start = [this] { Start(StartGameAfterTransition()); };
  // They are just opening on a scene that is ready: nobody shall see it being replaced.
  const bool areLeaving =
      m_uiTransitionService && m_uiTransitionService->IsShown() && !Curtain::closed && CurrentState != ApplicationState::Loading;
  if (areLeaving) return game::Start(CloseAgain(m_uiTransitionService, start));
  // With no clouds at all, or with clouds already in front or moving, the start doesn't wait for
  // them.
  if (!m_uiTransitionService || m_uiTransitionService->IsShown() || m_uiTransitionService->IsTransitioning()) return start();
  // The start is passed along and runs once the clouds are shown.
  m_uiTransitionService->Show(start, TransitionReason::GameStart);
}

// Later steps override earlier ones: first the map for the mode, then a special map, and at last a
// forced one. The stage is updated before them, as the map may depend on it.
SceneAssetReference SimpleApplicationStateService::PrepareMap() {
  if (ForcedMatch::FORCE_GAME_MODE != GameMode::Unknown) GameModeManager::Instance()->SetLastMode(EnumName(ForcedMatch::FORCE_GAME_MODE));
  if (const Ptr<LevelsService> levels = GameData::LevelsService()) levels->UpdateCurrentStage();
  MapManager& maps = *MapManager::Instance();
  maps.PrepareMapForCurrentGameMode();
  maps.PrepareSpecialMapIfNeeded();
  if (ForcedMatch::FORCE_MAP != MapType::None) maps.SetCurrentMap(EnumName(ForcedMatch::FORCE_MAP));
  maps.ToReset = false;
  // Should none of the steps have set a map, one is chosen here, because the code below needs it.
  if (!maps.CurrentMap) maps.PrepareNextMap();
  PlayerData& player = *PlayerData::Instance();
  player.LastMap = maps.CurrentMap->MapId();
  // A forced next map holds for one match; it is saved as used together with the last map.
  player.NextForcedMap.clear();
  player.SaveData();
  return maps.CurrentMap->m_sceneAssetReference;
}

Task<> SimpleApplicationStateService::StartGameAfterTransition() {
  const Raised raised(m_startingGame);  // however it ends: the player can try again
  auto tell = [](const std::string& line) {
    LogChannels::Debug.LogTimedDebug("[SimpleApplicationStateService] StartGameAfterTransition" + line);
  };
  tell("");
  // OnLegacyStateChanged hears of this and sets the application to Loading.
  GameStateController::SetState(GameStateLegacy::Loading);
  m_uiService->ClearAllScreens();
  // Before the loading, so that what the new match registers isn't wiped out.
  ForgetLastMatch();
  ++PlayerData::Instance()->CurrentSessionPlayedGamesCount;
  // After a failed start home is already loaded, and there is no match to open the clouds on.
  if (!co_await LoadOrGoHome()) co_return;
  tell(": After loading scene=" + m_sceneLoaderService->LastLoadedGameScene.SceneName());
  for (int i = 0; i < 3; ++i) co_await NextFrame();  // the first pictures take longest: the clouds would open with a jerk
  if (m_uiTransitionService && m_uiTransitionService->IsShown()) m_uiTransitionService->Hide({}, TransitionReason::GameStart);
}

static void AllowInstantPlay() {  // what held it back did so until a match began
  ABTestLoader::GetRemoteConfig<StageProgressionLevelRegistryConfig>()->DisableInstantPlayOnStart = false;
  if (const auto levels = ServiceLocator::FindGlobal<LevelsService>()) levels->DEBUG_ForceDisableInstantPlay(false);
}

// True once the match has begun. Any failure before that, thrown by the loading or by a match that
// can't begin, leads to the same way home.
Task<bool> SimpleApplicationStateService::LoadOrGoHome() {
  try {
    const SceneAssetReference scene = PrepareMap();
    LogChannels::Debug.LogTimedDebug("[SimpleApplicationStateService] StartGameAfterTransition: Before loading scene=" + scene.SceneName());
    if (const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>())
      quality->ChangeFrameRateMode(FrameRateMode::AppInCoreGameplay);
    co_await m_sceneLoaderService->LoadGameScene(scene);
    using Views = OptimizationCustomEventTrackerWrapper;
    if (Views::IsInView(Views::MAIN_MENU_VIEW)) Views::TrackViewExit(Views::MAIN_MENU_VIEW);
    // CanBegin is empty until the match has decided; false means that it can't be played. Without
    // a manager in the scene there is nothing to wait for, and the start counts as done.
    const Ref<BaseGameManager> match = BaseGameManager::Instance();
    while (match && !match->CanBegin) co_await Reach(Moment::FrameEnd);  // of the frame in which it begins: its price is stored with that
    if (match && !*match->CanBegin) throw Error("There is no match on " + scene.SceneName());
    AllowInstantPlay();
    // Kept until the match has really begun: a program that ends earlier still finds its price
    // here.
    Preferences::Delete(UnstartedKey);
    co_return true;
  } catch (...) {
    Report(std::current_exception(), "the start of a match");
  }
  // The way back stands after the catch block because C++ allows no co_await inside one. The
  // refund is guarded, so that an error in it doesn't keep the player from getting home.
  Guard("the price of a match", [this] { GiveBack(); });
  m_sceneLoaderService->UnloadHomeScene();                // started from there, it would stay as it is, behind the clouds
  co_await m_sceneLoaderService->UnloadGameSceneAsync();  // with the match's services, or home would take them for its own
  if (const auto levels = ServiceLocator::FindGlobal<LevelsService>())
    levels->DEBUG_ForceDisableInstantPlay(true);  // or home would try again at once, and for ever
  // Finds no match left to release, as that has just been done, and prepares a new loader for
  // another try.
  co_await m_sceneLoaderService->LoadHomeScene();
  co_return false;
}

void SimpleApplicationStateService::ForgetLastMatch() {
  if (!m_inventoryHistoryService) return;
  using enum InventoryTransactionPlacement;
  // The old ids and item transactions are dropped first, and the placements are registered again
  // afterwards, so that they start empty for the new match.
  for (const auto placement : {ingame_gathering, vip_status, game_finish})
    m_inventoryHistoryService->UnregisterTransactionIdPlacementType(placement);
  m_inventoryHistoryService->UnregisterAllItemTransactions(true, true, true);
  for (const auto placement : {ingame_gathering, vip_status, game_finish})
    m_inventoryHistoryService->RegisterItemTransactionPlacementType(placement);
}

}  // namespace game
