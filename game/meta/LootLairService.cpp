/*
 * Keeps the saved count of won levels and the biomes met, turns them into the shape and fill of
 * the pile, and runs the drop that follows a won match. UpdateFeaturePersistedData feeds the data
 * that the pile getters read. InitLootLairSceneIfNeeded loads the scene,
 * RegisterLootLairPilePreviewer supplies the previewer, and ExecuteAndAwaitAsync waits for that
 * previewer or for m_isSceneMissing before it drops anything. CleanLootLair takes the previewer
 * away again, even in the middle of a drop, so code that resumes after a wait has to check it
 * anew.
 */
#include "game/meta/LootLairService.h"

#include <algorithm>

#include "engine/audio/AudioListener.h"
#include "engine/base/Json.h"
#include "engine/base/Raised.h"
#include "engine/base/Wait.h"
#include "engine/device/Input.h"
#include "engine/render/Camera.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/feel/SoundManager.h"
#include "game/home/HomeUIService.h"
#include "game/levels/StageProgression.h"
#include "game/meta/LootLairPilePreviewer.h"
#include "game/player/GameData.h"
#include "game/system/Brindle.h"
#include "game/ui/IUITransitionService.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

// Hands out an empty GameStats when there is no StageProgression, so callers need no check of
// their own. It is static because a reference to it is returned.
static const GameStats& LastMatch() {
  static const GameStats s_none;
  const Ref<StageProgression> stages = StageProgression::Instance();
  return stages ? *stages->LastGameStats : s_none;
}

LootLairService::LootLairService(Ptr<AddressablesService> addressables, Ptr<LootLairConfig> config, Ref<game::LootLairSettings> settings)
    : PersistedDataHandler("pv_loot_lair_data", std::make_shared<LootLairPersistedData>(), ConflictResolution::Latest),
      m_addressablesService(std::move(addressables)),
      m_lootLairConfig(std::move(config)),
      m_lootLairSettings(std::move(settings)) {
  // PersistedData() dereferences the value unchecked, so a null one is reset before anything can
  // ask for it.
  if (!PersistedDataHandler.Value()) ResetPersistedData();
  GameData::OnEraseAllData().Add(this, &LootLairService::ResetPersistedData);
  // The erase handler above is added even while the lair is off, so saved data is still reset with
  // everything else. Past this point the scene address is needed, and a missing one is only
  // logged.
  if (!IsActive()) return;
  if (m_lootLairSettings) m_lootLairSceneAddress = m_lootLairSettings->lootLairSceneAssetReference.SceneAddressableKey;
  if (m_lootLairSceneAddress.empty())
    LogChannels::LootLair.LogError("Loot Lair scene asset reference is not set or invalid.");
  else
    LogChannels::LootLair.LogDebug("Loot Lair scene address: " + m_lootLairSceneAddress);
}

// Undoes the Add in the constructor; the event isn't owned by this service and would otherwise
// keep calling it.
void LootLairService::Dispose() { GameData::OnEraseAllData().RemoveAll(this); }

void LootLairService::UpdateFeaturePersistedData(const GameStats& gameStats) {
  if (!IsActive()) return;
  LootLairPersistedData& data = *PersistedDataHandler.Value();
  if (gameStats.IsLevelCompleted()) ++data.LevelsCompleted;
  // The search keeps each biome in the list once. A lost match can add its biome too, though it
  // doesn't raise LevelsCompleted.
  const bool isKnown = std::find(data.BiomesUnlocked.begin(), data.BiomesUnlocked.end(), gameStats.MapBiome) != data.BiomesUnlocked.end();
  if (gameStats.MapBiome != MapParameters::Biome::None && !isKnown) data.BiomesUnlocked.push_back(gameStats.MapBiome);
  // The data was changed in place behind the same shared pointer, so comparing old and new
  // pointers would show no change; hence the forced set.
  PersistedDataHandler.SetValueForced(PersistedDataHandler.Value());
}

// ---- The pile

LootLairProgression::LootLairChunkParameters LootLairService::GetCurrentChunkParameters() const {
  const auto& chunks = m_lootLairSettings->lootLairProgression->ChunkParamsByCompletedLevels();
  // Past the last entry, that entry stays in force: with 10 chunks, 4 won levels give key 4 and 25
  // give key 9. With no chunks the key becomes -1, which isn't found, so the error is logged and
  // default parameters are returned.
  const int key = std::max(std::min(PersistedData().LevelsCompleted, int(chunks.Count()) - 1), chunks.Count() ? 0 : -1);
  if (const auto* found = chunks.Find(key)) return *found;
  LogChannels::LootLair.LogError(Format("No chunk parameters found for completed levels: {0}", key));
  return {};
}

int LootLairService::CurrentMeshIndex() const {
  const int forced = m_lootLairDebugModule->OverrideCurrentPileType;
  if (forced == LootLairDebugModule::Undefined) return GetCurrentChunkParameters().MeshIndex;
  // With 5 piles a forced 9 becomes 4. Taking the minimum first and the maximum last also gives 0
  // for an empty list, where std::clamp would get an upper bound below its lower one.
  return std::max(std::min(forced, int(m_lootLairSettings->premadePiles.size()) - 1), 0);
}

float LootLairService::CurrentSlotsFillProgress() const {
  const int forced = m_lootLairDebugModule->OverrideCurrentPileSlotsProgress;
  if (forced == LootLairDebugModule::Undefined) return GetCurrentChunkParameters().SlotsFillProgress;
  // A forced 35 gives 0.35 and 150 gives 1. The value -1 never gets here, as it stands for no
  // override.
  return std::clamp(forced, 0, 100) * PercentageToFraction;
}

std::vector<LootLairPremadePileFallingObjectsInfo> LootLairService::GetCurrentPremadePileSlotsFallingObjectsInfos() const {
  std::vector<LootLairPremadePileFallingObjectsInfo> infos;
  // Equal weights make each biome as likely as the next, so with three of them each gets a third
  // of the draws. With none yet, FillSlots gets an empty list and places nothing.
  for (const MapParameters::Biome biome : PersistedData().BiomesUnlocked) infos.push_back({biome, 1});
  return infos;
}

void LootLairService::DEBUG_ForcePileTypeChangeIfNeeded() {
  if (m_lootLairPilePreviewer) m_lootLairPilePreviewer->DEBUG_ChangePileMeshIndex();
}
void LootLairService::DEBUG_ForcePileSlotsProgressChangeIfNeeded() {
  if (m_lootLairPilePreviewer) m_lootLairPilePreviewer->DEBUG_ChangeCurrentPileSlotsFillProgress();
}

// ---- The scene

LootLairCameraType LootLairService::GetLootLairInitialCameraType() const {
  // After a won match the view starts at the hole, and ExecuteAndAwaitAsync moves it to the pile
  // during the drop. Otherwise ShouldTrigger is false and nothing would move it, so it starts at
  // the pile.
  return LastMatch().IsLevelCompleted() ? LootLairCameraType::Hole : LootLairCameraType::Pile;
}

void LootLairService::RegisterLootLairPilePreviewer(Ref<LootLairPilePreviewer> previewer) {
  m_lootLairPilePreviewer = previewer;
  // This scene is opened on top of what is already loaded, so its camera gives up its listener and
  // doesn't add a second pair of ears.
  if (const Ref<Camera> camera = previewer->MainCamera())
    if (const Ref<AudioListener> ears = camera->Get<AudioListener>()) Destroy(ears);
}

// Looks the services up on each call and skips whatever is absent, because the call that brings
// the home back comes after long waits, when the home may be gone.
void LootLairService::ShowHome(bool show) {
  Ptr<HomeUIService> home;
  Ptr<CurrencyBarUIService> counters;
  const auto set = [show](const Ref<SceneObject>& object) {
    if (object) object->SetActive(show);
  };
  if (ServiceLocator::TryGetSceneService(home)) {
    set(home->ScreenContent);
    set(home->ScreenDebugContent);
    if (home->FooterController()) set(home->FooterController()->object);
  }
  if (ServiceLocator::TryGetSceneService(counters) && counters->CurrencyBar()) set(counters->CurrencyBar()->object);
}

Task<> LootLairService::InitLootLairSceneIfNeeded(Token token) {
  if (!IsActive()) co_return;
  // The home service has to be there already: it is used below without a check, unlike in ShowHome
  // and CleanLootLair.
  const Ptr<HomeUIService> home = ServiceLocator::GetSceneService<HomeUIService>();
  if (home->ScreenBackground) home->ScreenBackground->SetActive(false);
  // Set before the load is awaited, so IsShowing() already answers true while the scene is still
  // loading. The home is hidden before the wait for the same reason.
  m_isShowing = ShouldTrigger();
  const bool isHomeHidden = m_isShowing && IsFullScreenFirst();
  if (isHomeHidden) ShowHome(false);
  m_isSceneMissing = false;
  Ref<Scene> scene;
  try {
    scene = co_await m_addressablesService->LoadSceneAsync(m_lootLairSceneAddress, OpenMode::Additive, token);
  } catch (const std::exception& error) {
    LogChannels::LootLair.LogError(std::string("Loading Loot Lair scene failed: ") + error.what());
    // Releases the wait in ExecuteAndAwaitAsync, which would otherwise go on until its token ends,
    // as a scene that failed to load brings no previewer.
    m_isSceneMissing = true;
  }
  if (scene)
    Scenes::SetActive(scene);
  else if (!m_isSceneMissing)
    LogChannels::LootLair.LogError("Loading Loot Lair scene was canceled.");
  if (!scene && isHomeHidden) ShowHome(true);  // nothing will drop, after which it would come back
  const Ref<FooterController> footer = home->FooterController();
  if (!footer) co_return;
  footer->FooterButtonSelectionStarted.Add(this, &LootLairService::OnFooterButtonSelectionStarted);
  footer->FooterButtonSelectionCompleted.Add(this, &LootLairService::OnFooterButtonSelectionCompleted);
}

void LootLairService::OnFooterButtonSelectionStarted(const FooterButtonSelectionEventArgs& args) {
  // Shown when a move to Home starts but hidden only when a move away has completed, so the pile
  // stays in view throughout both transitions.
  if (args.NewSelectedButton == FooterButtonType::Home && m_lootLairPilePreviewer) m_lootLairPilePreviewer->ShowHideRoot(true);
}
void LootLairService::OnFooterButtonSelectionCompleted(const FooterButtonSelectionEventArgs& args) {
  if (args.NewSelectedButton != FooterButtonType::Home && m_lootLairPilePreviewer) m_lootLairPilePreviewer->ShowHideRoot(false);
}

void LootLairService::CleanLootLair() {
  if (!IsActive()) return;
  m_isShowing = false;
  // The drop loop tests this reference on every turn and stops once it is cleared.
  m_lootLairPilePreviewer = nullptr;
  if (m_addressablesService->UnloadAsset(m_lootLairSceneAddress))
    LogChannels::LootLair.LogDebug("Unloaded Loot Lair scene assets: " + m_lootLairSceneAddress);
  else
    LogChannels::LootLair.LogError("Failed to unload Loot Lair scene assets: " + m_lootLairSceneAddress);
  Ptr<HomeUIService> home;
  if (!ServiceLocator::TryGetSceneService(home) || !home->FooterController()) return;
  home->FooterController()->FooterButtonSelectionStarted.RemoveAll(this);
  home->FooterController()->FooterButtonSelectionCompleted.RemoveAll(this);
}

// ---- What drops

bool LootLairService::ShouldTrigger() const { return IsActive() && LastMatch().IsLevelCompleted(); }

Task<> LootLairService::ExecuteAndAwaitAsync(Token token) {
  const Raised showing(m_isShowing);
  // Must be cleared before the input watcher starts: a finished flag left from an earlier run
  // would end the watcher at once, and an old interrupt would cut this drop short.
  m_lootLairPreviewAnimationFinished = m_playerWantsToInterruptLootLairPreviewAnimation = false;
  const auto clouds = ServiceLocator::FindGlobal<IUITransitionService>();  // the first things would fall behind them
  const auto isReady = [&] { return (m_lootLairPilePreviewer || m_isSceneMissing) && !(clouds && clouds->IsTransitioning()); };
  co_await Quietly(Until(isReady, token));
  // Without a previewer the scene failed to load or the wait was cut short, so there is nothing to
  // drop into.
  if (!m_lootLairPilePreviewer) co_return;
  Start(CheckPlayerLootLairAnimationCancel(token));

  const int forced = m_lootLairDebugModule->OverrideNumberOfObjectsFallingToThePile;
  const int count = forced == LootLairDebugModule::Undefined ? m_lootLairSettings->totalFallingObjectsToSpawn : forced;
  const bool isFullScreen = IsFullScreenFirst();
  // With 20 objects the camera turns to the pile before the 11th in the full-screen flow and
  // before the 4th in the default one.
  const int switchIndex = isFullScreen ? count / 2 : std::min(count, BaseSwitchToPileCameraFallingObjectIndex);
  const int time =
      isFullScreen ? m_lootLairSettings->dropDelayFullScreenFirstFlowMilliseconds : m_lootLairSettings->dropDelayDefaultFlowMilliseconds;
  SoundManager::PlaySound("LootLairStart");
  for (int i = 0; i < count && m_lootLairPilePreviewer; ++i) {
    if (i == switchIndex) m_lootLairPilePreviewer->SetCameraType(LootLairCameraType::Pile);
    m_lootLairPilePreviewer->DropFallingObject(LastMatch().MapBiome);
    // The time covers the whole drop: 2000 ms for 20 objects is 100 ms, or 0.1 s, after each. A
    // count of 0 never enters the loop, so it is never divided by.
    if (co_await Quietly(Delay(time / count / 1000., Clock::Scaled, token))) break;
    if (!m_playerWantsToInterruptLootLairPreviewAnimation) continue;
    // An interrupt may come before switchIndex is reached, so the camera is sent to the pile here
    // before the remaining drops are skipped.
    if (m_lootLairPilePreviewer) m_lootLairPilePreviewer->SetCameraType(LootLairCameraType::Pile);
    break;
  }
  // Stands after the loop rather than in it, so the home comes back after a full drop, an
  // interrupt or a cancelled delay alike.
  if (isFullScreen) ShowHome(true);
  TrackEndGameScreen();
  const int rest = isFullScreen ? m_lootLairSettings->finalWaitTimeFullScreenFirstFlowMilliseconds
                                : m_lootLairSettings->finalWaitTimeDefaultFlowMilliseconds;
  co_await Delay(rest / 1000.);
  // Also ends CheckPlayerLootLairAnimationCancel if the player touched nothing. An interrupt
  // during the final wait no longer changes the drop or the event, since both are done by then.
  m_lootLairPreviewAnimationFinished = true;
}

Task<> LootLairService::CheckPlayerLootLairAnimationCancel(Token token) {
  const auto isOver = [this] { return Input::AnyWentDown() || !Input::Touches().empty() || m_lootLairPreviewAnimationFinished; };
  // The wait ends on input or on the finished flag, so the flag is tested again to keep a drop
  // that ran its course from counting as interrupted.
  if (!co_await Quietly(Until(isOver, token)) && !m_lootLairPreviewAnimationFinished)
    m_playerWantsToInterruptLootLairPreviewAnimation = true;
}

void LootLairService::TrackEndGameScreen() {
  const Ref<StageProgression> stages = StageProgression::Instance();
  // Sent after the loop, when it is settled whether the player skipped the drop. The level number
  // is the index plus one, so index 4 goes out as 5.
  Brindle::TrackCustomEvent("end_game_screen",
                            {{"type", "loot_lair"},
                             {"game_round_id", sdk::AnalyticsStorageHelper::GetGameRoundId()},
                             {"stage_progression_level_number", GameData::CurrentLevelIndex() + 1},
                             {"stage_progression_level_name", stages ? stages->CurrentStageName() : std::string()},
                             {"result", LastMatch().IsLevelCompleted()},
                             {"loot_lair_animation_skipped", m_playerWantsToInterruptLootLairPreviewAnimation},
                             {"loot_lair_stages_complete", PersistedData().LevelsCompleted}},
                            "custom");
}

void LootLairPersistedData::Describe(Fields& f) { f(NAMED(LevelsCompleted))(NAMED(BiomesUnlocked)); }

}  // namespace game
