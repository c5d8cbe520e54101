/*
 * Leads a match from the loaded scene to its result. OnCreated gathers the session and the
 * end-of-level handler; Run waits for the expected scene, and GameInit then resets the session and
 * loads the game. PregameRoutine waits for the first touch, where one is needed, and calls
 * GameStart. The session is the shared state: holes, falling objects, time and the started and
 * ended flags live there, and captures, kills and ranking work on it. GameEnd lets the end
 * sequence run only if HasGameEnded was still false.
 */
#include "game/match/BaseGameManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LatestTouch.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/EditorConstants.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/CameraManager.h"
#include "game/feel/SoundConfig.h"
#include "game/feel/SoundManager.h"
#include "game/hole/BotHoleController.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GamePhysicsConfig.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleController.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/HoleVFX.h"
#include "game/hole/PickablePowerup.h"
#include "game/hole/XPTableData.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameHudService.h"
#include "game/hud/GameUIService.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/hud/PlayerInfoHUD.h"
#include "game/hud/PlayerRankingHUD.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/liveops/LiveOpsEventOffer.h"
#include "game/map/LevelOneFunnelImprovementsSelector.h"
#include "game/map/Map.h"
#include "game/match/DeathUIService.h"
#include "game/match/GameplayBendyWorldService.h"
#include "game/match/SceneLoaderService.h"
#include "game/match/SimpleApplicationStateService.h"
#include "game/match/StageProgressionController.h"
#include "game/match/TutorialService.h"
#include "game/meta/BoostersIAPService.h"
#include "game/meta/BoostersService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProfilesProviderService.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/AppSession.h"
#include "game/system/Brindle.h"
#include "game/system/ConnectivityService.h"
#include "game/system/FeatureManager.h"
#include "game/system/GameStateController.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

class BasicPregameScreen;
class StageProgressionPregameScreen;

// The tip keys end in 0 to 10, so each of these needs a text.
static constexpr int TipCount = 11;

void BaseGameManager::References::Describe(Fields& fields) { fields(NAMED(hole))(NAMED(defaultPhysicsMaterial)); }

Ref<BaseGameManager> BaseGameManager::Instance() { return Referee::Instance().As<BaseGameManager>(); }

// Tips come in order first and at random afterwards. A stored TIPS of 3 gives TXT_LOADING_TIPS_3
// and stores 4; once 11 is stored the range test fails, TIPS stays as it is and an index is drawn.
// A tip kept with cacheTip is returned by the next call and deleted there, so two screens in a row
// can show the same one.
std::string BaseGameManager::GetRandomTips(bool cacheTip) {
  if (const std::string cached = Preferences::GetText("CACHED_TIP"); !cached.empty()) {
    Preferences::Delete("CACHED_TIP");
    return cached;
  }
  int tip = Preferences::GetInt("TIPS");
  if (tip >= 0 && tip < TipCount)
    Preferences::Set("TIPS", tip + 1);
  else
    tip = Random::Range(0, TipCount);
  const std::string key = "TXT_LOADING_TIPS_" + std::to_string(tip);
  if (cacheTip) Preferences::Set("CACHED_TIP", key);
  return key;
}

Ref<BaseGameHud> BaseGameManager::Hud() const {
  Ptr<GameHudService> huds;
  return ServiceLocator::TryGetSceneService(huds) ? huds->Hud() : Ref<BaseGameHud>();
}

// Gives 0 before GameData is initialised and for a negative index, so the funnel step gets no
// negative number.
static int CompletedLevels() { return std::max(0, GameData::IsInitialized() ? GameData::CurrentLevelIndex() : 0); }

void BaseGameManager::TrackFunnel(const char* step) { Brindle::TrackFunnel("funnel_onboarding", Format(step, CompletedLevels())); }

// ---- From the scene to the first touch

void BaseGameManager::OnCreated() {
  Referee::OnCreated();
  m_gameSessionService = ServiceLocator::GetSceneService<GameSessionService>();
  m_gameSessionService->XpTableData = m_XPTableData;
  Ptr<EndOfLevelMechanicService> endOfLevel;
  if (ServiceLocator::TryGetSceneService(endOfLevel)) m_endOfLevel = endOfLevel->CurrentEndOfLevelMechanicHandler;
  // EndOfLevel() dereferences this pointer, so it must not stay empty when there is no service or
  // no current mechanic.
  if (!m_endOfLevel) m_endOfLevel = Make<NoEndOfLevelMechanicHandler>();
  const Ptr<GamePlayConfig> config = ABTestLoader::GetRemoteConfig<GamePlayConfig>();
  if (const Ref<PhysicsMaterial> material = references.defaultPhysicsMaterial) {
    material->dynamicFriction = config->defaultMaterialDynamicFriction;
    material->staticFriction = config->defaultMaterialStaticFriction;
  }
}

void BaseGameManager::OnStarted() { Start(Run()); }

Task<> BaseGameManager::Run() {
  co_await NextFrame(Lifetime());
  const Ptr<SceneLoaderService> loader = ServiceLocator::FindGlobal<SceneLoaderService>();
  // Without a loader or a recorded game scene there is nothing to wait for. Otherwise the active
  // scene must bear the recorded name, because the search for the Map below would come too early
  // before that.
  const auto isThere = [&] {
    return !loader || !loader->LastLoadedGameScene ||
           (Scenes::Active() && Scenes::Active()->name == loader->LastLoadedGameScene.SceneName());
  };
  if (!isThere()) co_await Until(isThere, Lifetime());
  m_CurrentMap = FindFirst<Map>();
  bool canBegin = false;
  try {
    canBegin = co_await GamePreInit();
  } catch (...) {
    // A failure is reported and leaves canBegin false, so the match is not initialised, just as
    // when GamePreInit answers false.
    Report(std::current_exception(), "the map's places");
  }
  CanBegin = canBegin;
  if (canBegin) GameInit();
}

Task<bool> BaseGameManager::GamePreInit() {
  const auto sound = ServiceLocator::FindGlobal<SoundService>();
  const bool hasMapSounds = sound && sound->SoundConfig && sound->SoundConfig->EnableMapSounds && PlayerData::Instance()->IsSfxEnabled();
  if (const Ref<SceneObject> sounds = FindNamed("SFX")) sounds->SetActive(hasMapSounds);
  const Ref<LevelOneFunnelImprovementsSelector> selector =
      m_CurrentMap ? m_CurrentMap->Get<LevelOneFunnelImprovementsSelector>() : Ref<LevelOneFunnelImprovementsSelector>();
  // Without a map, or without a selector on it, the match may begin. Otherwise the selector's own
  // answer decides, and Run holds GameInit back until it has come.
  co_return !selector || co_await selector->Initialize();
}

void BaseGameManager::GameInit() {
  GameSessionService& session = Session();
  session.SetGameTimeLeft(session.GameDurationInSeconds());
  // This pause lasts through the whole pregame; GameStart lifts it.
  session.PauseGame(true);
  if (Ptr<GameHudService> huds; ServiceLocator::TryGetSceneService(huds)) {
    huds->InstantiateHUD();
    if (huds->Hud()) huds->Hud()->OnGameInit();
  }
  session.HasGameStarted = session.HasGameEnded = false;
  CurrentMapParameters = MapManager::Instance() ? MapManager::Instance()->CurrentMap : Ref<MapParameters>();
  if (const Ref<StageProgressionController> stages = StageProgressionController::Instance()) stages->OnGameInit();
  Input::multiTouch = true;
  constexpr const char* Round = "game_round_id";
  Brindle::AddPEXASessionContextParameter(Round, {});  // it begins with the report
  AnalyticsController::GameStart();
  Brindle::AddPEXASessionContextParameter(Round, sdk::AnalyticsStorageHelper::GetGameRoundId());
  TrackFunnel("game_start_{0:00}");
  m_XPTableData->ResolveAndCacheXPTable();
  if (const Ptr<SimpleApplicationStateService> state = ServiceLocator::FindGlobal<SimpleApplicationStateService>())
    state->SetState(ApplicationState::Game);
  LoadGame();
}

void BaseGameManager::TrackSpecialMode(PerformanceLocation location) {
  const Ref<MapParameters> map = CurrentMapParameters;
  OptimizationCustomEventTrackerWrapper::StartView(OptimizationCustomEventTrackerWrapper::SPECIFIC_GAME_MODE_VIEW, map ? map->MapId() : "");
  AnalyticsController::TrackPerformanceLocation(location, map ? map->PerformanceLocationSuffix() : "");
}

void BaseGameManager::LoadGame() {
  OnMapSceneLoaded();
  Start(*this, PregameRoutine());
  OnLoadingComplete();
  const Ptr<IUITransitionService> curtain = ServiceLocator::FindGlobal<IUITransitionService>();
  // Being playable is reported on both paths: through the callback handed to Hide while the
  // curtain is up, and directly when there is no curtain to take away.
  if (curtain && curtain->IsShown())
    curtain->Hide([] { Brindle::OnGameInteractable(); }, TransitionReason::GameStart);
  else
    Brindle::OnGameInteractable();
}

void BaseGameManager::OnMapSceneLoaded() {
  Physics::gravity.y = ABTestLoader::GetRemoteConfig<GamePhysicsConfig>()->Gravity;
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  // A negative value means that no angle is fixed, and RotateMap then turns the map only if the
  // stages ask for it. Zero is a fixed angle like any other, so it keeps the map unturned.
  const float rotation = stages ? stages->MapRotation() : -1;
  RotateMap(rotation, rotation >= 0);
  Ptr<GameplayBendyWorldService> bend;
  if (ServiceLocator::TryGetSceneService(bend)) bend->Initialize();
  IsMapSceneLoaded = true;
}

void BaseGameManager::RotateMap(float degree, bool fixedRotation) {
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  if (!m_CurrentMap || !(fixedRotation || (stages && stages->RotateMap()))) return;
  // A negative degree is replaced by a random number of quarter turns: a drawn 2 gives 180. The
  // angle is stored before MapRotated is raised, so listeners can already read it, and
  // OnPlayerSpawned reports it later.
  MapRotationDegree = degree < 0 ? 90.f * Random::Range(0, 4) : degree;
  m_CurrentMap->Rotate(MapRotationDegree);
  MapRotated.Raise();
}

void BaseGameManager::OnLoadingComplete() {
  IsLoadingComplete = true;
  for (const Ref<Hole>& hole : Session().CurrentHoles)
    if (const Ref<HoleVFX> effects = hole->Get<HoleVFX>()) effects->Init();
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  // In event mode the event places and items stay as the scene has them. Otherwise the children of
  // the tagged objects are switched off, while the tagged objects themselves stay active.
  if (modes && modes->IsEventMode()) return;
  for (const char* tag : {EditorConstants::Tags::EVENT_POSITIONS, EditorConstants::Tags::EVENT_ITEMS})
    if (const Ref<SceneObject> items = FindTagged(tag))
      for (const Ref<Transform>& item : items->transform->Children()) item->object->SetActive(false);
}

// With a new touch, or by who steers since before the clouds had gone; not by the key that asks whether to leave.
bool BaseGameManager::IsCalled() {
  const Ptr<IUITransitionService> curtain = ServiceLocator::FindGlobal<IUITransitionService>();
  return (AnyWentDownAnew() || Steering() != Vec3(0)) && !Input::IsHeld(Key::Escape) && !(curtain && curtain->IsShown());
}

// The match begins with the first touch, or at once where a tutorial leads.
Routine BaseGameManager::PregameRoutine() {
  IsInPregame = true;
  const Ref<StageProgressionController> stages = StageProgressionController::Instance();
  const bool isLevel = StageProgressionController::Enabled();
  // True in level mode when the stages do not show the joystick tutorial. It leaves screens null
  // and skips the live-ops offer, the invitation and the wait for a touch, so the routine goes on
  // to GameStart by itself.
  const bool hasTutorial = isLevel && stages && !stages->ShowJoystickTutorial();
  const Ptr<UIService> screens = hasTutorial ? nullptr : ServiceLocator::FindGlobal<UIService>();
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  Ptr<GameplayBendyWorldService> bend;
  if (ServiceLocator::TryGetSceneService(bend)) bend->SetupHolesHUD(Session().CurrentHoles);
  co_await NextFrame();  // the HUD's elements have begun
  const Ref<LevelConfig> level = stages ? stages->CurrentLevel() : Ref<LevelConfig>();
  const auto network = ServiceLocator::FindGlobal<ConnectivityService>();
  // Only an instant-play level waits for the network, and only once a level has been completed;
  // with 0 completed levels the match goes on offline too.
  if (network && level && level->InstantPlay() && CompletedLevels() > 0) co_await network->WaitUntilOnlineAsync(Lifetime());
  if (!hasTutorial && LiveOpsEventOffer::ShouldShow(LiveOpsEventFlowType::OfferOnOpenGame))
    co_await LiveOpsEventOffer::ShowAndWaitForCloseAsync(Lifetime());
  const Type& invitation = isLevel ? TypeOf<StageProgressionPregameScreen>() : TypeOf<BasicPregameScreen>();
  if (screens) screens->OpenScreen(invitation, UILayer::Popups);
  if (Hud()) Hud()->OnPregame();
  co_await Reach(Moment::Late);
  // An open invitation must itself be the current screen. If it is not open, there must be no
  // current screen at all. Either way a touch meant for some other screen does not begin the
  // match.
  const auto isInFront = [&] {  // while a question closes, nothing is
    return !screens || screens->CurrentScreen == (screens->IsScreenOpen(invitation) ? screens->GetScreen(invitation) : nullptr);
  };
  // The test runs at the late moment of a frame on each pass, the first included, because of the
  // Reach before the loop.
  while (!hasTutorial && !(IsCalled() && isInFront())) {
    co_await NextFrame();
    co_await Reach(Moment::Late);
  }
  if (screens) Start(screens->CloseScreenAsync(invitation));
  // OnFrame exempts the pregame from the standstill, so from here on a pause also stops the world.
  IsInPregame = false;
  GameStart();
  Brindle::TrackCustomEventWithContext("game_fact_start", {{"game_mode", modes ? EnumName(modes->CurrentGameMode()) : ""}});
}

void BaseGameManager::GameStart() {
  Session().PauseGame(false);
  if (Hud()) Hud()->OnGameStart();
  TrackPerformance(CustomPerformanceTrackingType::InGameInterval, "quarter_");
}

void BaseGameManager::TrackPerformance(CustomPerformanceTrackingType type, const char* scenario) const {
  AnalyticsController::StartTrackCustomPerformance(type, CurrentMapParameters ? CurrentMapParameters->MapId() : "",
                                                   scenario + std::to_string(Session().HalfTimeNumber));
}

void BaseGameManager::LetHolesMove() {
  GameStateController::SetState(GameStateLegacy::Gameplay);
  // GameStart lifts the pause but does not set this flag; it turns true here, together with the
  // order to the controllers to move. The boosters follow last, when the state is set and the
  // holes have been told.
  Session().HasGameStarted = true;
  for (const Ref<Hole>& hole : Session().CurrentHoles)
    if (const Ref<HoleController> controller = hole->Get<HoleController>()) controller->StartMoving();
  if (const auto boosters = ServiceLocator::FindGlobal<BoostersService>()) Guard("boosters", [&] { boosters->OnGameStart(); });
}

PlayerSpawnData BaseGameManager::SpawnPlayerAnywhere() {
  const PlayerSpawnData spawn = SpawnAnywhere(*this);
  // Without any spawn point the hole is put at the origin; with several, the first one is taken.
  LocalPlayerSetup(*Instantiate(references.hole)->Get<Hole>(), spawn.spawnPoints.empty() ? Vec3(0) : spawn.spawnPoints.front()->Position());
  OnPlayerSpawned(spawn.spawnGroup);
  return spawn;
}

void BaseGameManager::OnPlayerSpawned(int spawnGroupIndex) {
  SpawnGroupIndex = spawnGroupIndex;
  const Ref<game::CameraSettings> settings = CameraSettings();
  OptimizationCustomEventTrackerWrapper::TrackPlayerSpawn(settings ? settings->m_angle : 0, MapRotationDegree);
}

// The order matters. IsLocalPlayer must be set before Introduce, which picks the profile by it.
// The level and the session's CurrentHole must be set before InitializeCamera, which reads the
// level of the current hole. OnLocalPlayerSetup is raised last, so that its listeners receive a
// hole that is fully set up.
void BaseGameManager::LocalPlayerSetup(Hole& hole, Vec3 spawnPoint) {
  hole.object->name = "Player Local";
  hole.IsLocalPlayer = true;
  hole.PlayerId = 0;
  if (hole.ColliderMove()) hole.ColliderMove()->SetActive(true);
  hole.object->Add<TutorialUIElement>()->SetId("PlayerHole");
  hole.object->Add<HoleJoystickControllerPhysicsBased>();
  hole.HoleMovementTransform()->SetPosition(spawnPoint);
  if (const Ref<SkinsManager> skins = FindFirst<SkinsManager>())
    if (const Ref<SkinParameters> worn = skins->GetCurrentSelectedSkin()) hole.SetSkin(worn);
  SetPlayerLevel(hole);
  hole.SetupDefaultLayers();
  hole.ShowCrown(false);
  // SetPlayerLevel has already run by now, which is why it calls OnHoleLevelUp itself instead of
  // relying on this subscription.
  hole.OnLevelChanged.Add(this, &BaseGameManager::OnHoleLevelUp);
  if (ABTestLoader::GetRemoteConfig<UnblockerConfig>()->Enabled) hole.InitUnblocker();

  Session().CurrentHole = &hole;
  Session().CurrentHoles.push_back(&hole);
  const Ref<CameraManager> camera = CameraManager::Instance();
  if (camera) camera->SetTarget(hole.HoleMovementTransform());
  InitializeCamera();
  MakeRoomFor(hole, Session());
  Introduce(hole);
  OnLocalPlayerSetup().Raise(hole);
}

// Leaves out the skins that are not for bots and the one the player wears. The list may be empty,
// and AddBot then leaves the bot's skin alone. It is shuffled here because AddBot hands the skins
// out in list order.
std::vector<Ref<SkinParameters>> BaseGameManager::GetBotsSkins() {
  std::vector<Ref<SkinParameters>> looks;
  if (const Ref<SkinsManager> skins = FindFirst<SkinsManager>())
    std::copy_if(skins->Skins().begin(), skins->Skins().end(), std::back_inserter(looks), [&](const Ref<SkinParameters>& skin) {
      return skin && skin->isAvailableForBots && skin != skins->GetCurrentSelectedSkin();
    });
  return FisherYatesRandom::Shuffle_Fisher_Yates(looks);
}

void BaseGameManager::AddBot(Hole& bot, const std::vector<Ref<SkinParameters>>& looks, int level) {
  // PlayerId 0 belongs to the local player, so bots must count from 1. With 5 looks, PlayerId 7
  // gives index 6 and look 6 % 5 = 1: looks repeat only when there are more bots than looks.
  const int index = bot.PlayerId - 1;
  bot.object->name = "Bot " + std::to_string(index);
  if (!looks.empty()) bot.SetSkin(looks[size_t(index) % looks.size()]);
  bot.SetLevel(level);
  bot.SetupDefaultLayers();
  bot.ShowCrown(false);
  Session().CurrentHoles.push_back(&bot);
  Introduce(bot);
  if (Ref<IndicatorsHUD> arrows; Hud() && Hud()->TryGet(arrows)) arrows->AddIndicator(bot.transform, &bot, CurrentHole());
}

// Its name, and the label over it.
void BaseGameManager::Introduce(Hole& hole) const {
  if (const Ptr<PlayerProfilesProviderService> players = ServiceLocator::FindGlobal<PlayerProfilesProviderService>())
    Guard("a player's profile",
          [&] { hole.SetProfile(hole.IsLocalPlayer ? players->GetLocalPlayerProfile() : players->GetRandomProfile()); });
  if (Ref<PlayerInfoHUD> labels; Hud() && Hud()->TryGet(labels)) labels->CreatePlayerInfoView()->Follow(hole);
}

void BaseGameManager::SetPlayerLevel(Hole& hole) {
  const int startSize = m_XPTableData->StartSize();
  hole.SetLevel(startSize);
  // Starting at size 1 is no level-up and is not announced.
  if (startSize > 1) OnHoleLevelUp(startSize);
  const Ref<AppSession> app = AppSession::Instance();
  if (!app) return;
  // Must come before BigStart is read below. With a start size of 1 and an increment of 4 the hole
  // is set to level 5 at once, and OnHoleLevelUp(5) follows 1.5 s later.
  app->ResolveFTUEStartBig();
  if (!app->BigStart.ShouldStartBig()) return;
  const int level = startSize + app->BigStart.SizeIncrement();
  hole.SetLevel(level, true, 1.5f);
  // The manager and the level are passed as parameters, not captured: parameters live in the
  // coroutine's frame, while captures would go with the temporary lambda before the delay is over.
  // The manager may be gone by then, hence the test of self.
  Start([](Ref<BaseGameManager> self, int reached) -> Task<> {  // told once it is seen
    co_await Delay(1.5, Clock::Scaled);
    if (self) self->OnHoleLevelUp(reached);
  }(this, level));
}

// While the match waits, whoever walks, drives or flees stands, as do limbs, water and dishes; coins and crowns go on turning.
// Before the first touch and after the end the town lives.
void BaseGameManager::OnFrame() { Time::isWorldStill = Session().GameIsPaused() && !IsInPregame && !Session().HasGameEnded; }

void BaseGameManager::OnDestroyed() {
  // The flag belongs to Time and outlives this manager; a match left while paused would otherwise
  // keep whatever comes next standing still.
  Time::isWorldStill = false;
  Guard("the end of a match", [] {
    if (const Ref<StageProgressionController> stages = StageProgressionController::Instance()) stages->OnGameDestroy();
  });
}

// ---- Captures, kills and points

Ref<Hole> BaseGameManager::GetHole(int holeId) const {
  for (const Ref<Hole>& hole : Session().CurrentHoles)
    if (hole && hole->PlayerId == holeId) return hole;
  return {};
}

void BaseGameManager::RegisterFallingObject(FallingObject& thing) {
  // A thing that already has a behaviour keeps it, so registering it again adds no second one.
  // Among the kinds, coming from a breakable is asked first and wins over being pooled.
  if (!thing.Behaviour) {
    const Ref<FallingObjectBehaviour> behaviour =
        thing.IsSpawnedByBreakable ? Ref<FallingObjectBehaviour>(thing.AddFallingObjectBehaviour<BreakableFallingObjectBehaviour>())
        : thing.PooledObject       ? Ref<FallingObjectBehaviour>(thing.AddFallingObjectBehaviour<DeactivableFallingObject>())
                                   : Ref<FallingObjectBehaviour>(thing.AddFallingObjectBehaviour<DestroyableFallingObject>());
    behaviour->SetGameManager(this);
    behaviour->SetFallingObject(&thing);
  }
  GameSessionService& session = Session();
  // Live-ops items enter neither set. A static thing adds its points only when Add reports it as
  // new, so a 5-point thing registered twice adds 5 once. Things with overridden points do join
  // the set, since Add is evaluated first, but stay out of the total.
  if (thing.PooledObject && !thing.LiveOpsItem) {
    HasSpawnableObjects = true;
    session.SpawnableFallingObjects.Add(&thing);
  } else if (!thing.LiveOpsItem && session.StaticFallingObjects.Add(&thing) && !thing.HasOverriddenPoints()) {
    session.TotalStaticFallingObjectsPoints += thing.Points;
  }
  OnFallingObjectRegistered(*thing.Behaviour);
}

void BaseGameManager::UnregisterFallingObject(FallingObject& thing) {
  GameSessionService& session = Session();
  session.CurrentFallingObjects.Remove(thing.Behaviour);
  if (thing.LiveOpsItem) return;
  if (thing.PooledObject) {
    session.SpawnableFallingObjects.Remove(&thing);
    return;
  }
  // Once a started match has ended, the static set and the total are frozen, so things that go
  // afterwards do not change its figures.
  if (session.HasGameStarted && session.HasGameEnded) return;
  // What was eaten has left the list already, so it still counts in the total.
  if (session.StaticFallingObjects.Remove(&thing) && !thing.HasOverriddenPoints()) session.TotalStaticFallingObjectsPoints -= thing.Points;
}

void BaseGameManager::ReturnFallingObject(FallingObject& thing) {
  Session().StaticFallingObjects.Add(&thing);  // its points are in the total already
}

// The sets are updated before OnCollect is raised, so listeners find the thing already gone from
// them; after the end of the match they are left alone. The points are worked out last, sent with
// the signal and returned to the caller.
int BaseGameManager::TellCapture(FallingObjectBehaviour& captured, int holeId) {
  FallingObject& thing = *captured.FallingObject();
  GameSessionService& session = Session();
  if (!session.HasGameEnded && !thing.LiveOpsItem)
    (thing.PooledObject ? session.SpawnableFallingObjects : session.StaticFallingObjects).Remove(&thing);
  OnCollect().Raise(holeId, thing);
  const Ref<Hole> player = CurrentHole();
  const bool isPlayer = player && player->PlayerId == holeId;
  if (isPlayer) player->ProcessCaptureForLocalPlayer(thing);
  const int points = CalculatePointsGivenOnCapture(thing);
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->DispatchSignal<FallenObjectEatenByHoleSignal>(&thing, session.TotalStaticFallingObjectsPoints, isPlayer, holeId, points);
  return points;
}

void BaseGameManager::CollectCurrencies(const FallingObject& thing) {
  // This block only shows texts. Without a HUD it is skipped, and the coins and gems are still
  // counted below.
  if (Ref<FloatingTextHUD> texts; (thing.CoinsValue > 0 || thing.GemsValue > 0) && Hud() && Hud()->TryGet(texts)) {
    if (thing.CoinsValue > 0) texts->ShowCurrency(thing.CoinsValue, ResourceType::Coins);
    if (thing.GemsValue > 0) texts->ShowCurrency(thing.GemsValue, ResourceType::Gems);
  }
  if (thing.CoinsValue > 0) {
    Session().CoinsCollected += thing.CoinsValue;
    SoundManager::PlayCoinSound();
  }
  if (thing.GemsValue > 0) {
    Session().GemsCollected += thing.GemsValue;
    SoundManager::PlayGemSound();
  }
}

void BaseGameManager::ProcessKill(int killerHoleId, int victimHoleId) {
  const Ref<Hole> player = CurrentHole();
  // Without a current hole not even the signal is sent. With one, a kill among bots sends the
  // signal and nothing more.
  if (!player) return;
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->DispatchSignal<HoleKilledSignal>(killerHoleId, victimHoleId);
  if (killerHoleId == player->PlayerId)
    player->ProcessKillForLocalPlayer(victimHoleId);
  else if (victimHoleId == player->PlayerId)
    player->ProcessDeathForLocalPlayer();
}

int BaseGameManager::CalculatePointsGivenOnCapture(const FallingObject& thing) const {
  return thing.Points < 1 ? 0 : m_XPTableData->GetPointsForEatingObject(thing);
}

int BaseGameManager::CalculatePointsGivenOnKill(const Hole& victim) const {
  const Ptr<HoleGrowthConfig> growth = ABTestLoader::GetRemoteConfig<HoleGrowthConfig>();
  const std::vector<int>& points = growth->BotSizeToPoints;
  // The level is clamped to the table: with 5 entries, a level 8 victim reads entry 4. Without an
  // active table a level 3 victim gives 3 * 5 = 15, or a flat 10 where kills are emphasized.
  if (growth->Active && !points.empty()) return points[size_t(std::clamp(victim.Level, 0, int(points.size()) - 1))];
  return FeatureManager::AreKillsEmphasized() ? 10 : victim.Level * 5;
}

void BaseGameManager::ApplyPointsAndXpToHole(Hole& hole, int pointsToGive, int xpToGive, bool capOneLevelUp) {
  hole.AddPoints(pointsToGive);
  hole.AddXp(xpToGive, capOneLevelUp);
}

// With size 2, things that require 0, 1 or 2 are switched off. Coins, gems, pieces of breakables
// and whatever sits under a PickablePowerup stay. Live-ops items are not touched, as registration
// puts them in neither set.
void BaseGameManager::HideAndCountObjectsOfSize(int size) {
  for (const OrderedSet<Ref<FallingObject>>* things : {&Session().StaticFallingObjects, &Session().SpawnableFallingObjects}) {
    int count = 0;
    for (const Ref<FallingObject>& thing : things->Copy()) {  // each leaves the set as it goes
      if (!thing || thing->SizeRequired > size || thing->IsCoin() || thing->IsGem() || thing->IsSpawnedByBreakable) continue;
      if (thing->object->GetAbove<PickablePowerup>()) continue;
      thing->object->SetActive(false);
      ++count;
    }
    LogChannels::Debug.LogDebug(Format("Removed {0} objects of size {1}", count, size));
  }
}

void BaseGameManager::DisableAllBots() {
  // The loop runs over a copy, so a hole that leaves the list as it dies cannot upset it. The
  // signal below goes out even if there was no bot.
  for (const Ref<Hole>& hole : std::vector(Session().CurrentHoles))
    if (hole && hole->IsBot) hole->Die(false, false);
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<AllBotsDisabledSignal>();
}

// Takes the first static thing that keeps its own points; found is left unchanged when there is
// none.
bool BaseGameManager::TryGetValidEat100FallingObject(Ref<FallingObject>& found) const {
  for (const Ref<FallingObject>& thing : Session().StaticFallingObjects)
    if (thing && !thing->HasOverriddenPoints()) {
      found = thing;
      return true;
    }
  return false;
}

// Has to stay false for equal points: std::stable_sort needs a strict order, and ties then keep
// their former places.
bool BaseGameManager::IsBetter(const Hole& a, const Hole& b) const { return a.Points > b.Points; }

// Drops empty entries, sorts the best first and numbers the positions from 1. If even the leader
// has less than 1 point, the local player is moved to the front and the others keep their order:
// with 0, 0, 0 and the player third, the player gets position 1. Returns true just in that case,
// and false for an empty list.
bool BaseGameManager::SortHoles(std::vector<Ref<Hole>>& holes) const {
  std::erase_if(holes, [](const Ref<Hole>& hole) { return !hole; });
  if (holes.empty()) return false;
  std::stable_sort(holes.begin(), holes.end(), [this](const Ref<Hole>& a, const Ref<Hole>& b) { return IsBetter(*a, *b); });
  const bool hasNobodyScored = holes.front()->Points < 1;
  if (hasNobodyScored) std::stable_partition(holes.begin(), holes.end(), [](const Ref<Hole>& hole) { return hole->IsLocalPlayer; });
  for (size_t i = 0; i < holes.size(); ++i) holes[i]->Position = int(i) + 1;
  return hasNobodyScored;
}

void BaseGameManager::UpdateRanking() {
  // A copy is sorted, so the session's list keeps its order, while the positions are written to
  // the holes themselves.
  std::vector<Ref<Hole>> holes = Session().CurrentHoles;
  const bool hasNobodyScored = SortHoles(holes);
  if (Ref<PlayerRankingHUD> ranking; Hud() && Hud()->TryGet(ranking) && !holes.empty()) ranking->UpdateRanking(holes);
  // A crown needs a scorer and at least one rival. The call goes to each hole in the list, so a
  // former leader loses it in the same pass.
  for (const Ref<Hole>& hole : holes) hole->ShowCrown(!hasNobodyScored && holes.size() > 1 && hole == holes.front());
}

void BaseGameManager::DEBUG_KillPlayer() {
  std::vector<Ref<Hole>> living = Session().CurrentHoles;
  std::erase_if(living, [](const Ref<Hole>& hole) { return !hole || hole->IsDead || hole->IsLocalPlayer; });
  // The killer is drawn from the living holes other than the player; 0 is the PlayerId that
  // LocalPlayerSetup gives the player.
  if (!living.empty()) ProcessKill(living[size_t(Random::Range(0, int(living.size())))]->PlayerId, 0);
}

void BaseGameManager::DEBUG_Win() {
  // The points are added before GameEnd, so the end sequence already finds them.
  CurrentHole()->AddPoints(10000);
  GameEnd(EndGameResult::Success);
}

// ---- The camera

void BaseGameManager::InitializeCamera() {
  const Ref<CameraManager> camera = CameraManager::Instance();
  const Ref<game::CameraSettings> settings = CameraSettings();
  if (!camera || !settings) return;
  camera->SetAngle(settings->m_angle);
  // The initial values are set with instant true and those of the hole's level right after with
  // instant false, so the camera starts from the first and goes over to the second.
  camera->SetDistance(settings->m_initialDistance, settings->m_initialHeight, settings->m_initialFOV, true);
  ConfigureCameraForLevel(CurrentHole()->Level, false);
}

void BaseGameManager::ConfigureCameraForLevel(int holeLevel, bool instant) {
  const Ref<CameraManager> camera = CameraManager::Instance();
  const Ref<game::CameraSettings> settings = CameraSettings();
  if (!camera || !settings) return;
  // Level 1 gives 0 and level 20 gives 1; level 10 gives 9 / 19, about 0.47. Above level 20, t
  // exceeds 1 and the curves decide what comes out.
  const float t = float(holeLevel - 1) / 19;
  camera->SetDistance(settings->m_distanceCurve.Evaluate(t), settings->m_heightCurve.Evaluate(t), settings->m_fovCurve.Evaluate(t),
                      instant);
}

IEndofLevelMechanicHandler& BaseGameManager::EndOfLevel() const { return *m_endOfLevel; }

// ---- Each second

void BaseGameManager::PauseAllBots() {
  for (const Ref<Hole>& hole : Session().CurrentHoles)
    if (hole && hole->BotHoleController) hole->BotHoleController->OnHalfBreak();
}

void BaseGameManager::CountElapsedSecond() {
  GameSessionService& session = Session();
  // The second is counted before any of the tests below, so time goes on even when nothing is
  // tracked.
  const int elapsed = ++session.TimeSinceStartOfTheGameInSeconds;
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  const int interval = levels ? std::abs(levels->TrackGameSecondsData()) : 0;  // 0: never
  // The test for 0 must come first, or the remainder would divide by zero. With an interval of 30
  // a report goes out at 30, 60 and 90 s.
  if (interval == 0 || elapsed % interval || !CurrentHole()) return;
  AnalyticsController::TrackGameCountdownSeconds(KillCount, float(elapsed), ObjectsEaten, float(CurrentHole()->Level),
                                                 session.TotalBotsSpawned, GoalPercentage(), GetAdditionalScores());
}

// The match stands still while the player is offered more boosters.
Routine BaseGameManager::WaitForBoostersBuyMoreFinishes() {
  const auto offers = ServiceLocator::FindGlobal<BoostersIAPService>();
  // With no offer open, neither the pause nor the state is touched. The loop further down also
  // watches HasGameEnded, so an ended match does not wait for the offer to close.
  if (!offers || offers->CurrentBuyMoreType == BoosterType::None) co_return;
  Session().PauseGame(true);
  GameStateController::SetState(GameStateLegacy::BuyMoreBoosters);
  PauseAllBots();
  while (offers->CurrentBuyMoreType != BoosterType::None && !Session().HasGameEnded) co_await NextFrame();
  Session().PauseGame(false);
  GameStateController::SetState(GameStateLegacy::Gameplay);
}

// ---- The end

void BaseGameManager::GameEnd(EndGameResult result) {
  // The exchange sets the flag and yields its old value, so of two results, say a success and then
  // a timeout, only the first gets through.
  if (!std::exchange(Session().HasGameEnded, true)) End(result);
}

void BaseGameManager::End(EndGameResult result) {
  Guard("the end of a match", [&] { m_end.Run(result); });  // whatever fails, its result is shown
}

Task<> BaseGameManager::EndAfter(float seconds, EndGameResult result) {
  // Marks the match as decided at once, while HasGameEnded turns true only in GameEnd, after the
  // delay and after any question about leaving has closed.
  m_isDecided = true;
  const auto canEnd = [] { return !IsAskedWhetherHeLeaves(); };  // or the result would take the question's place
  // The wait is bound to this object's lifetime; if it is cancelled, no result is given.
  if (co_await Quietly(Delay(seconds, Clock::Scaled, Lifetime()))) co_return;
  if (!canEnd() && co_await Quietly(Until(canEnd, Lifetime()))) co_return;
  GameEnd(result);
}

const EndGameResourceRewardController& BaseGameManager::Rewards() const {
  // Made on the first call and kept from then on, so the reference returned for the usual case
  // stays valid.
  static const Ptr<EndGameResourceRewardController> s_usual = Make<EndGameResourceRewardController>();
  const Ref<EndGameResourceRewardController> rewards = endGameRewardController ? endGameRewardController->Get() : nullptr;
  return rewards ? *rewards : *s_usual;
}

int BaseGameManager::GetResourceRewardByRank(int rank) const {
  const std::vector<int>& table = EndGameResourceRewardTable();
  // The rank is used as an index from 0, and ranks past the end share the last entry: with 50, 30,
  // 10, rank 5 gets 10. An empty table or a negative rank gives 0.
  return table.empty() || rank < 0 ? 0 : table[std::min(size_t(rank), table.size() - 1)];
}

OrderedMap<std::string, int> BaseGameManager::GetAdditionalScores() const {
  // Coins and gems are listed even at 0. Tournament items are added up by type below, so amounts
  // of 3 and 4 of one type become a single entry of 7.
  OrderedMap<std::string, int> scores{{"coins", Session().CoinsCollected}, {"gems", Session().GemsCollected}};
  if (const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>())
    for (const LiveOpsTournamentsResourceData& item : rewards->CalculatePendingLiveOpsTournamentResources())
      scores[ToLower(EnumName(item.resourceType)) + "_collected"] += item.amount;
  return scores;
}

void BaseGameManager::ExitGameWithoutResult() {
  // This comes first because it sets HasGameEnded: a result still on its way from EndAfter is then
  // dropped by GameEnd.
  GameEnd(EndGameResult::Undefined);
  // Or home would begin it anew:
  if (const auto levels = ServiceLocator::FindGlobal<LevelsService>()) levels->DEBUG_ForceDisableInstantPlay(true);
  if (const Ptr<GameUIService> way = ServiceLocator::GetSceneService<GameUIService>()) way->ShowTransitionAndGoHome();
}

void BaseGameManager::Describe(Fields& fields) {
  fields(NAMED(references))(NAMED(m_defaultCameraSettings))(NAMED(m_XPTableData))(NAMED(endGameRewardController));
  fields(NAMED(_spawnInfiniteMovableElements));
}

}  // namespace game
