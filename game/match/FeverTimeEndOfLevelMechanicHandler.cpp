/*
 * Ends a level with a rain of coins and gems. Once the goals are reached,
 * ShowKeepGoingScreenWhenPossible prepares the match and starts the announcement, while a second
 * task already spawns objects. OnEndOfLevelMechanicAnimationFinished then begins the rain proper
 * by setting m_isRaining, which hurries the spawner and lets the tick, the ending and the scores
 * do their part. Each FeverRainingObject acts on its own: it waits hidden, falls, lands, and may
 * be lifted to fall again.
 */
#include "game/match/FeverTimeEndOfLevelMechanicHandler.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Light.h"
#include "engine/render/TrailRenderer.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/BackgroundMusicService.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/MainDirectionalLightService.h"
#include "game/feel/SoundManager.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/Hole.h"
#include "game/hud/GameHudService.h"
#include "game/hud/KillFeedback.h"
#include "game/hud/MissionsHUD.h"
#include "game/hud/PlayerInfoView.h"
#include "game/hud/RemainingTimeAlertHUD.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/map/Map.h"
#include "game/match/BaseGameManager.h"
#include "game/system/AddressablesService.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"

namespace game {

class FeverTimeOverlay;
struct FeverTimeScreen;

static void Tell(const std::string& line) { LogChannels::Debug.LogDebug("FeverTimeEndOfLevelMechanicHandler." + line); }

float FeverTimeEOLMConfig::GetRandomDropHeight() const { return Random::Range(m_minDropHeight, m_maxDropHeight); }
float FeverTimeEOLMConfig::GetRandomDelayToDrop() const { return Random::Range(m_minDelayToDrop, m_maxDelayToDrop); }

void FeverTimeEOLMConfig::Describe(Fields& f) {
  f(NAMED(m_feverTimeCloudAssetRef))(NAMED(m_feverTimeCoinAssetRef))(NAMED(m_feverTimeGemAssetRef))(NAMED(m_feverTimeHoleVFXAssetRef));
  f(NAMED(m_feverTimeHoleLevel))(NAMED(m_feverTimeHoleSpeedMultiplier))(NAMED(m_totalCoins))(NAMED(m_totalGems));
  f(NAMED(m_minDelayToDrop))(NAMED(m_maxDelayToDrop))(NAMED(m_timerToDropAgain))(NAMED(m_minDropHeight))(NAMED(m_maxDropHeight));
  f(NAMED(m_directionalLightIntensity))(NAMED(m_instantiatedCoinsEachFrameDuringTransition));
  f(NAMED(m_instantiatedGemsEachFrameDuringTransition))(NAMED(m_feverTimeStartSound));
}

void FeverTimeCloud::Describe(Fields& fields) { fields(NAMED(m_spawnPoints))(NAMED(m_coinsParent)); }

void FeverTimeCloud::ShuffleSpawnPoints() { FisherYatesRandom::Shuffle_Fisher_Yates(m_spawnPoints); }

// ---- The announcement, during which the match goes on

bool FeverTimeEndOfLevelMechanicHandler::CanStart() const {
  // The limit itself is enough: where 10 seconds are required, exactly 10 left will do.
  return m_gameSessionService->GameTimeLeft >= m_config->FeverTimeRequiredRemainingTimeToStart;
}

Task<> FeverTimeEndOfLevelMechanicHandler::ShowKeepGoingScreenWhenPossible(Token token) {
  // The order matters. The clock and the spawning are dealt with before the wait for the death
  // offer, so they don't depend on how long the player takes to answer; the bots and the HUD go
  // only after it.
  co_await SeeGoalsReached(token);
  FeverTimeInit();
  co_await WaitForDeathOffer(token);
  BaseGameManager::Instance()->DisableAllBots();
  ShowHud(false);
  HideHalfTimeScreen();
  // Started and not awaited, so this task ends while the announcement still plays.
  Start(Announce<FeverTimeScreen>(token));
}

void FeverTimeEndOfLevelMechanicHandler::FeverTimeInit() {
  Tell("StartFeverTime: Starting Fever Time...");
  // The clock may not cut off what the goals have earned.
  UpdateGameTimeLeft(m_config->FeverTimeDuration, -1);
  m_gameSessionService->CurrentHole->SetSpeedMultiplier(m_feverTimeEOLMConfig->m_feverTimeHoleSpeedMultiplier);
  for (const Ref<PlayerInfoView>& label : FindAll<PlayerInfoView>())
    if (label->IsLocalPlayer) label->Hide();
  Ptr<MainDirectionalLightService> sun;
  if (ServiceLocator::TryGetSceneService(sun))
    sun->ChangeMainDirectionalLightIntensity(m_feverTimeEOLMConfig->m_directionalLightIntensity, 0.4f);
  // Runs beside the announcement under a cancel source of its own, which Dispose cancels.
  Start(SpawnFeverTimeCloudAndRainingObjects(m_spawnCloudAndCoinsCTS));
}

// A few in each frame while the announcement plays, the rest at once when it has gone.
Task<> FeverTimeEndOfLevelMechanicHandler::SpawnFeverTimeCloudAndRainingObjects(Token token) {
  const FeverTimeEOLMConfig& config = *m_feverTimeEOLMConfig;
  const Ptr<AddressablesService> assets = ServiceLocator::Global()->Get<AddressablesService>();
  const Ref<SceneObject> cloud = co_await assets->LoadAssetAsync<SceneObject>(config.m_feverTimeCloudAssetRef, token);
  const Ref<SceneObject> coin = co_await assets->LoadAssetAsync<SceneObject>(config.m_feverTimeCoinAssetRef, token);
  const Ref<SceneObject> gem = co_await assets->LoadAssetAsync<SceneObject>(config.m_feverTimeGemAssetRef, token);
  const Ref<SceneObject> glow = co_await assets->LoadAssetAsync<SceneObject>(config.m_feverTimeHoleVFXAssetRef, token);
  const Ref<Map> map = BaseGameManager::Instance()->CurrentMap();
  // Checked after the last load, since a cancel or a failed load can come at each of the waits.
  // The glow isn't tested here: the rain goes on without it.
  if (token.IsCancelled() || !cloud || !coin || !gem || !map) co_return;
  // Multiplying by (1, 0, 1) drops the height, so the cloud is put at height 0 in the middle of
  // the map.
  const Ref<FeverTimeCloud> sky =
      Instantiate(cloud, {.parent = map->transform, .position = map->GetLocalBounds().center * Vec3(1, 0, 1)})->Get<FeverTimeCloud>();
  if (glow) Instantiate(glow, {.parent = m_gameSessionService->CurrentHole->HoleMovementTransform()});
  // Without points there is nowhere to spawn, and the modulo in spawn would divide by zero.
  if (sky->m_spawnPoints.empty()) co_return;
  constexpr size_t enough = 100;  // a map is large: it rains where the player is
  const Vec3 player = m_gameSessionService->CurrentHole->CurrentPosition();
  // Nearest first, so that the cut below drops the farthest: of 250 points the 100 closest to the
  // player stay.
  std::ranges::sort(sky->m_spawnPoints, {},
                    [&](const Ref<Transform>& point) { return glm::distance(point->Position() * Vec3(1, 0, 1), player); });
  if (sky->m_spawnPoints.size() > enough) sky->m_spawnPoints.resize(enough);
  // Has to follow the cut. Unshuffled, the first objects would all crowd round the player.
  sky->ShuffleSpawnPoints();
  // Coins and gems share this counter, so their numbers run on: 3 coins and then a gem are
  // FeverCoin_0 to FeverCoin_2 and FeverGem_3. With 100 points, object 100 is back at the first
  // point.
  int index = 0;
  const auto spawn = [&index, &sky](const Ref<SceneObject>& original, const char* name) {
    const Vec3 place = sky->m_spawnPoints[size_t(index) % sky->m_spawnPoints.size()]->Position();
    Instantiate(original, {.parent = sky->m_coinsParent, .position = place})->name = Format(name, index);
    ++index;
  };
  // Ends when both counts are used up. Where both amounts per frame are 0, nothing is spawned
  // until m_isRaining is set.
  for (int coins = config.m_totalCoins, gems = config.m_totalGems; coins > 0 || gems > 0;) {
    // The flag is read anew in each frame. With 50 coins left and 4 per frame, 4 are made now; if
    // the rain has begun, all 50 are.
    const int coinsNow = m_isRaining ? coins : std::min(coins, config.m_instantiatedCoinsEachFrameDuringTransition);
    const int gemsNow = m_isRaining ? gems : std::min(gems, config.m_instantiatedGemsEachFrameDuringTransition);
    for (int i = 0; i < coinsNow; ++i) spawn(coin, "FeverCoin_{0}");
    for (int i = 0; i < gemsNow; ++i) spawn(gem, "FeverGem_{0}");
    coins -= coinsNow;
    gems -= gemsNow;
    co_await NextFrame(token);
  }
}

// ---- The rain

void FeverTimeEndOfLevelMechanicHandler::OnEndOfLevelMechanicAnimationFinished() {
  // The match can end during the announcement. m_isRaining then stays false, and the later steps
  // that test it do nothing.
  if (IsMatchOver()) return;
  // Sets the full duration, whatever the announcement has used up of the clock.
  m_gameSessionService->SetGameTimeLeft(m_config->FeverTimeDuration);
  // Has to be set before the call of OnGameTick below, which returns at once without it. It also
  // makes the spawner release all that is left in its next frame.
  m_isRaining = true;
  if (const Ref<RemainingTimeAlertHUD> clock = HudElement<RemainingTimeAlertHUD>()) {
    clock->ShowFeverTimeUI();
    clock->Show();
  }
  // Shows the first number at once, without waiting for the next tick.
  OnGameTick();
  ShowHud(true);
  // These two are hidden after ShowHud has brought the HUD back, as the goals are already reached.
  if (const Ref<KillCounterHUD> kills = HudElement<KillCounterHUD>()) kills->Hide();
  if (const Ref<MissionsHUD> missions = HudElement<MissionsHUD>()) missions->Hide();
  UnpauseTheGame();
  Hole& player = *m_gameSessionService->CurrentHole;
  // Whoever has grown further already stays so.
  if (player.Level < m_feverTimeEOLMConfig->m_feverTimeHoleLevel) player.SetLevel(m_feverTimeEOLMConfig->m_feverTimeHoleLevel, true);
  if (const Ptr<UIService> ui = ServiceLocator::FindGlobal<UIService>()) ui->OpenScreen(TypeOf<FeverTimeOverlay>(), UILayer::Default);
  SoundManager::PlaySound(m_feverTimeEOLMConfig->m_feverTimeStartSound);
  SoundManager::PlayFeverTimeLoop();  // a song of its own: the world's is over, as the match is after it
  const auto music = ServiceLocator::FindGlobal<BackgroundMusicService>();
  // With sound effects switched off the world's music isn't stopped.
  if (music && SoundManager::IsSfxEnabled()) music->ForceStopMusic(0.5f);
  // The starting point for AddAdditionalScores: 30 coins now and 45 at the end count as 15 from
  // the rain.
  m_coinsCollectedWhenFeverTimeStarted = m_gameSessionService->CoinsCollected;
  m_gemsCollectedWhenFeverTimeStarted = m_gameSessionService->GemsCollected;
}

void FeverTimeEndOfLevelMechanicHandler::OnGameTick() {
  if (!m_isRaining) return;
  const int seconds = m_gameSessionService->GameTimeLeft;
  const Ref<RemainingTimeAlertHUD> clock = HudElement<RemainingTimeAlertHUD>();
  if (clock) clock->UpdateFeverText(Format("{0}<size=64>{1}</size>", seconds, LocalizationService::Text("TXT_GAME_SECOND")));
  // At 6 seconds only the text changes; from 5 on each tick also colours it red and gives a haptic
  // pulse. This part runs even when the clock's HUD isn't found.
  if (seconds > 5) return;
  if (clock) clock->UpdateFeverTextColor({1, 0, 0, 1});
  HapticFeedback::OnEndGameCountdownTick();
}

void FeverTimeEndOfLevelMechanicHandler::OnEndOfLevelMechanicEnded() {
  BaseEndOfLevelMechanicHandler::OnEndOfLevelMechanicEnded();
  // The base class ends its part in either case. The loop and the overlay are started only with
  // the rain, so without it there is nothing to take down.
  if (!m_isRaining) return;
  SoundManager::StopFeverTimeLoop();
  if (const Ptr<UIService> ui = ServiceLocator::FindGlobal<UIService>()) ui->CloseScreen<FeverTimeOverlay>();
}

void FeverTimeEndOfLevelMechanicHandler::AddAdditionalScores(Json& scores) {
  // Both keys are written even if it never rained. They are then 0, as no starting counts were
  // taken.
  scores["fever_time_coins"] = m_isRaining ? m_gameSessionService->CoinsCollected - m_coinsCollectedWhenFeverTimeStarted : 0;
  scores["fever_time_gems"] = m_isRaining ? m_gameSessionService->GemsCollected - m_gemsCollectedWhenFeverTimeStarted : 0;
}

void FeverTimeEndOfLevelMechanicHandler::Dispose() {
  BaseEndOfLevelMechanicHandler::Dispose();
  // Comes before the unloading, since the spawner instantiates from these same assets.
  m_spawnCloudAndCoinsCTS.Cancel();
  // The list matches the four assets that the spawner loads; one added there has to be added here
  // too.
  if (const Ptr<AddressablesService> assets = ServiceLocator::FindGlobal<AddressablesService>(); assets && m_feverTimeEOLMConfig)
    for (const AssetReference* asset : {&m_feverTimeEOLMConfig->m_feverTimeCloudAssetRef, &m_feverTimeEOLMConfig->m_feverTimeCoinAssetRef,
                                        &m_feverTimeEOLMConfig->m_feverTimeGemAssetRef, &m_feverTimeEOLMConfig->m_feverTimeHoleVFXAssetRef})
      assets->UnloadAsset(*asset);
}

// ---- What rains

void FeverRainingObject::OnStarted() {
  Ptr<EndOfLevelMechanicService> mechanics;
  // The config comes from the running handler, so the objects follow the same tuning as the match.
  if (ServiceLocator::TryGetSceneService(mechanics))
    if (const auto fever = mechanics->CurrentEndOfLevelMechanicHandler.As<FeverTimeEndOfLevelMechanicHandler>())
      m_feverTimeConfig = fever->Config();
  // Returns before the body is touched. OnPhysicsStep and OnContact test for the same null, so
  // without a config the object takes no part in the rain.
  if (!m_feverTimeConfig)
    return LogChannels::Default.LogError("FeverRainingObject: No Fever Time End of Level Mechanic Handler found in the service.");
  // Holds the object still until Drop releases it; OnPhysicsStep also reads this as a sign that it
  // is waiting.
  m_rigidbody->kinematic = true;
  m_look->SetLocalScale(Vec3(0));  // until it falls: it would hang in the air
  ShowFalling(false);
  LiftToDropHeight();
  Start(Drop());
}

void FeverRainingObject::LiftToDropHeight() {
  const Vec3 place = transform->Position();
  // The height is replaced, not added to: from (3, 7, 2) with 12 drawn it goes to (3, 12, 2). The
  // identity rotation sets it upright again.
  transform->SetPose({place.x, m_feverTimeConfig->GetRandomDropHeight(), place.z}, Quat(1, 0, 0, 0));
}

void FeverRainingObject::Appear() {
  ShowFalling(true);
  // Needed for a second fall, when the object is still at full size from the first.
  m_look->SetLocalScale(Vec3(0));
  Tween::To(ScaleOf(*m_look), Vec3(1), 0.3f, {.ease = Ease::OutBack});
}

void FeverRainingObject::ShowFalling(bool falling) {
  m_trailRenderer->emitting = falling;
  m_trailParticles->SetActive(falling);
}

Task<> FeverRainingObject::Drop() {
  // Each object draws its own delay, which spreads the rain over time although many are spawned in
  // the same frame.
  co_await Delay(m_feverTimeConfig->GetRandomDelayToDrop(), Clock::Scaled, Lifetime());
  Appear();
  // Released only now, so that it doesn't fall before it can be seen.
  m_rigidbody->kinematic = false;
}

void FeverRainingObject::OnPhysicsStep() {  // it spins upright until a hole takes it
  // Set anew in each step, which overrides the tumbling that collisions cause. The value is about
  // minus two pi: one turn a second in radians.
  if (m_feverTimeConfig && !m_rigidbody->kinematic && !m_fallingObject->IsFalling()) m_rigidbody->SetAngularVelocity({0, -6.283f, 0});
}

void FeverRainingObject::OnContact(const Contact&) {
  // The exchange sets the flag and returns its old value, so only the first contact of a fall gets
  // past here, until DropAgain clears it.
  if (!m_feverTimeConfig || std::exchange(m_hasCollided, true)) return;
  // Undone by ResetColliderMaterials before the next fall.
  m_fallingObject->SetColliderMaterials(nullptr);
  ShowFalling(false);
  m_hitParticles->SetActive(true);
  // With 0 or less the object falls once and stays where it lands.
  if (m_feverTimeConfig->m_timerToDropAgain > 0) Start(DropAgain());
}

Task<> FeverRainingObject::DropAgain() {
  co_await Delay(m_feverTimeConfig->m_timerToDropAgain, Clock::Scaled, Lifetime());
  const Ref<FallingObjectBehaviour> capture = m_fallingObject ? m_fallingObject->Behaviour : nullptr;
  // Tested after the wait, since a hole may have taken the object meanwhile; lifting it then would
  // pull it back out.
  if (!capture || capture->IsDestroyed() || m_fallingObject->IsFalling()) co_return;
  // The body isn't made kinematic again, so it falls at once from the new height, without another
  // random delay.
  LiftToDropHeight();
  m_fallingObject->ResetColliderMaterials();
  m_hitParticles->SetActive(false);
  Appear();
  // Lets the next landing count as a first contact again, which shows the hit and starts the next
  // round.
  m_hasCollided = false;
}

void FeverRainingObject::Describe(Fields& fields) {
  fields(NAMED(m_fallingObject))(NAMED(m_rigidbody))(NAMED(m_look))(NAMED(m_trailRenderer))(NAMED(m_hitParticles))(NAMED(m_trailParticles));
}

}  // namespace game
