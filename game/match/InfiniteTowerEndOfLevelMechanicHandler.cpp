/*
 * Ends a level with a tower that the hole swallows floor by floor. When the stage is completed the
 * tower is loaded, placed away from the player and announced with a line and, if the hole is too
 * small, a balloon. From then on the tower's events drive the flow: OnTowerStartsFalling pauses
 * the match and sets the scene, OnFloorEaten grows the hole, and OnTopEaten or OnForceFinish ends
 * the level. m_infiniteTowerEaten records that the fall has begun, and the clean-up and analytics
 * depend on it. Two cancel sources stop the spawning and the sound loop.
 */
#include "game/match/InfiniteTowerEndOfLevelMechanicHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/render/Camera.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/feel/CameraManager.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/SoundManager.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleAppearance.h"
#include "game/hole/HoleController.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/HoleVisuals.h"
#include "game/hole/InfiniteTower.h"
#include "game/hud/BaseGameHud.h"
#include "game/levels/HintBalloonView.h"
#include "game/levels/LevelConfig.h"
#include "game/map/HintLineFromAtoB.h"
#include "game/map/Map.h"
#include "game/map/MapParts.h"
#include "game/match/BaseGameManager.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/AddressablesService.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"

namespace game {

static void Tell(const std::string& line) { LogChannels::Default.LogDebug("[!] " + line); }

void InfiniteTowerEOLMConfig::Describe(Fields& f) {
  f(NAMED(m_infiniteTowerCityAssetRef))(NAMED(m_infiniteTowerSciFiAssetRef))(NAMED(m_cameraShake))(NAMED(m_cameraShakeStrength));
  f(NAMED(m_cameraShakeVibrato))(NAMED(m_cameraDistance))(NAMED(m_intendedSpawnDistanceFromPlayer))(NAMED(m_hintLineAssetRef));
  f(NAMED(m_eatTicksNeededToLevelUp))(NAMED(m_minTicksToFinishLevel))(NAMED(m_playerLevelRequiredToEatTower))(NAMED(m_eatSoundDelay));
  f(NAMED(m_levelsPerTick))(NAMED(m_hintBalloonView))(NAMED(m_minHoleLevel))(NAMED(m_maxHoleLevel))(NAMED(m_minHoleSize));
  f(NAMED(m_maxHoleSize))(NAMED(m_maxHoleLevelSkinScaleY));
}

InfiniteTowerEndOfLevelMechanicHandler::InfiniteTowerEndOfLevelMechanicHandler(Ref<InfiniteTowerEOLMConfig> config, std::string mapId)
    : m_localConfig(std::move(config)), m_mapId(std::move(mapId)) {}

void InfiniteTowerEndOfLevelMechanicHandler::OnGameStarted() {
  m_gameSessionService->OnGameEnded.Add(this, &InfiniteTowerEndOfLevelMechanicHandler::OnGameEnded);
}

// ---- The tower comes

void InfiniteTowerEndOfLevelMechanicHandler::OnStageCompleted() {
  BaseEndOfLevelMechanicHandler::OnStageCompleted();
  // Runs on by itself while the ending is presented; GuideToTheTower later waits for
  // m_endOfLevelAnimationFinished before it shows the balloon.
  Start(SpawnInfiniteTower(m_spawnInfiniteTowerCTS));
}

void InfiniteTowerEndOfLevelMechanicHandler::OnEndOfLevelMechanicAnimationFinished() {
  if (IsMatchOver()) return;
  UpdateGameTimeLeft(m_config->InfiniteTowerMinTime, m_config->InfiniteTowerMaxTime);
  ShowHud(true);
  UnpauseTheGame();
  // Set last, so the balloon waits until the HUD is back and the game runs. If the match is
  // already over it stays false.
  m_endOfLevelAnimationFinished = true;
}

static Ref<LevelConfig> Level() {
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  return levels ? levels->CurrentLevel() : Ref<LevelConfig>();
}

// Only "Scifi" has a tower of its own. Any other atmosphere, or no map at all, gets the city's,
// with an error logged unless it is "City".
AssetReference& InfiniteTowerEndOfLevelMechanicHandler::DetermineInfiniteTowerAssetRef() {
  const Ref<MapParameters> map = Level() ? Level()->MapParameters() : Ref<MapParameters>();
  const std::string atmosphere = map ? map->_atmosphereId : "";
  if (atmosphere == "Scifi") return m_localConfig->m_infiniteTowerSciFiAssetRef;
  if (atmosphere != "City") LogChannels::Default.LogError("[!] Unknown atmosphere id, falling back to city infinite tower prefab.");
  return m_localConfig->m_infiniteTowerCityAssetRef;
}

// True on level index 0 while the overrides are enabled. It then decides the level needed to eat
// the tower, its scale and how fast the hole grows.
bool InfiniteTowerEndOfLevelMechanicHandler::RequiresLevel10InfiniteTower() const {
  const Ptr<LevelsService> levels = ServiceLocator::FindGlobal<LevelsService>();
  return m_config->InfiniteTowerConfigOverridesEnabled && levels && levels->CurrentLevelIndex() == 0;
}

int InfiniteTowerEndOfLevelMechanicHandler::RequiredLevel() const {
  return RequiresLevel10InfiniteTower() ? m_config->InfiniteTowerOverrideRequiredLevel : m_localConfig->m_playerLevelRequiredToEatTower;
}

Task<> InfiniteTowerEndOfLevelMechanicHandler::SpawnInfiniteTower(Token token) {
  const Ref<SceneObject> original =
      co_await ServiceLocator::Global()->Get<AddressablesService>()->LoadAssetAsync<SceneObject>(DetermineInfiniteTowerAssetRef(), token);
  // Checked before the missing asset, so that a cancelled load does not finish a level that is
  // being torn down.
  if (token.IsCancelled()) co_return;
  if (!original) {
    LogChannels::Default.LogError("[!] Infinite tower and/or hint line prefab failed to load.");
    // Without a tower nothing could raise the events that end the level, so it ends here.
    co_return FinishTheLevel();
  }
  const Vec3 place = FindInfiniteTowerSpawnPosition();
  // Cleared before the tower exists, so the search cannot hit the tower's own parts.
  ClearArea(place);
  InfiniteTower& tower = *Instantiate(original, {.position = place})->Get<InfiniteTower>();
  m_spawnedInfiniteTower = &tower;
  tower.Hole = m_gameSessionService->CurrentHole;
  tower.SetPlayerLevelRequiredToEatTower(RequiredLevel());
  // These have to be connected before the player can reach the tower, since growth and the end of
  // the level hang on them.
  tower.OnFakeEat.Add(this, &InfiniteTowerEndOfLevelMechanicHandler::OnFloorEaten);
  tower.OnFakeTowerStartsFalling.Add(this, &InfiniteTowerEndOfLevelMechanicHandler::OnTowerStartsFalling);
  tower.OnTopEaten.Add(this, &InfiniteTowerEndOfLevelMechanicHandler::OnTopEaten);
  tower.OnForceFinishInfiniteTower.Add(this, &InfiniteTowerEndOfLevelMechanicHandler::OnForceFinish);
  // Changes the footprint only: the value named Y goes into the depth, and the height stays at 1.
  if (RequiresLevel10InfiniteTower())
    tower.transform->SetLocalScale({m_config->InfiniteTowerOverridePlayerLevelScaleX, 1, m_config->InfiniteTowerOverridePlayerLevelScaleY});
  Brindle::TrackCustomEventWithContext("infinite_tower_announced", {});
  co_await GuideToTheTower(token);
}

Task<> InfiniteTowerEndOfLevelMechanicHandler::GuideToTheTower(Token token) {
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  const Ref<SceneObject> line =
      co_await ServiceLocator::Global()->Get<AddressablesService>()->LoadAssetAsync<SceneObject>(m_localConfig->m_hintLineAssetRef, token);
  // The line is optional: if it fails to load, the balloon can still be shown.
  if (line && !token.IsCancelled()) {
    m_hintLine = Instantiate(line);
    HintLineFromAtoB& way = *m_hintLine->Get<HintLineFromAtoB>();
    way.SetPointA(player->HoleMovementTransform());
    way.SetPointB(m_spawnedInfiniteTower->transform);
  }
  // Asked anew in each frame, so the balloon goes as soon as the hole reaches the required level,
  // the game ends or hints are no longer allowed.
  const auto isTooSmall = [this, player] {
    return CanShowHintBalloon && player->Level < RequiredLevel() && !m_gameSessionService->HasGameEnded;
  };
  if (!m_endOfLevelAnimationFinished) co_await Until([this] { return m_endOfLevelAnimationFinished; }, token);
  const Ref<BaseGameHud> hud = FindFirst<BaseGameHud>();
  const Ptr<LocalizationService> texts = ServiceLocator::FindGlobal<LocalizationService>();
  if (!isTooSmall() || !hud || !texts || !m_localConfig->m_hintBalloonView) co_return;
  const Ref<HintBalloonView> balloon =
      Instantiate(m_localConfig->m_hintBalloonView, {.parent = hud->TutorialParent})->Get<HintBalloonView>();
  balloon->SetText(texts->GetTranslation("TXT_INFINITE_TOWER_HINT", RequiredLevel()));
  balloon->Show(true);
  // The balloon hangs under the HUD and may be destroyed with it, hence the test here and after
  // the loop.
  while (isTooSmall() && balloon) {
    // Half the size from the centre is the hole's rim: for a size of 8 the point lies 4 units
    // further along z.
    const Vec3 edge = player->HoleMovementTransform()->Position() + Vec3(0, 0, player->Size / 2);
    UIUtils::FollowWorldPosition(edge, {}, *balloon->transform.As<RectTransform>(), {0, 150});
    // Waits for the late part of the next frame, so the balloon follows where the hole and the
    // camera have got to, not where they were.
    co_await NextFrame(token);
    co_await Reach(Moment::Late, token);
  }
  if (balloon) balloon->Hide(true);
}

// As far away as wanted, in a random direction, where it stands behind the player if there is room. Nearer where the map ends.
Vec3 InfiniteTowerEndOfLevelMechanicHandler::FindInfiniteTowerSpawnPosition() const {
  constexpr float DistanceStep = 10, Margin = 15;
  const Vec3 player = m_gameSessionService->CurrentHole->HoleMovementTransform()->Position();
  const Ref<Map> map = BaseGameManager::Instance()->CurrentMap();
  // Without a map there are no bounds to search, so the tower comes where the player stands.
  if (!map) return player;
  const Bounds bounds = map->GetLocalBounds();
  // The margin keeps the tower's centre away from the edge: with an extent of 100 it may lie at
  // most 85 from the middle of the map on that axis.
  const Vec3 room = glm::abs(bounds.extents) - Vec3(Margin);
  const auto isBehindWall = [player](Vec3 way) {
    // Starts one unit above the player's position and reaches a margin beyond the spot, so a wall
    // just behind the tower rules it out too.
    const Ray ray{player + Vec3(0, 1, 0), glm::normalize(way)};
    constexpr uint32_t Walls = 1u << EditorConstants::Layers::INVISIBLE_WALL;
    return !Physics::Cast(ray, glm::length(way) + Margin, 0, {.layers = Walls, .triggers = false}).empty();
  };
  const Ref<Camera> camera = Camera::Main();
  const Vec3 view = camera ? camera->transform->Rotation() * Vec3(0, 0, 1) : Vec3(0, 0, 1);
  std::vector<Vec3> ways;
  for (int first = Random::Range(0, 18), i = 0; i < 18; ++i) {
    // 7 and 18 share no factor, so the steps visit all 18 directions once. Starting from 0 the
    // angles are 0, 140, 280, 60 and so on.
    const float angle = glm::radians(20.f * float((first + i * 7) % 18));  // each once, neighbours far apart
    ways.emplace_back(std::cos(angle), 0, std::sin(angle));
  }
  // Directions that lead away from the camera are tried first. The partition is stable, so the
  // mixed order survives within both groups.
  std::ranges::stable_partition(ways, [view](Vec3 way) { return glm::dot(way, view) > 0.1f; });
  // Distance counts for more than direction: if 50 is wanted, all 18 ways are tried at 50, then at
  // 40, and so on down to 10. A spot out of view at 50 therefore wins over one in view at 40.
  for (float distance = m_localConfig->m_intendedSpawnDistanceFromPlayer; distance > 0; distance -= DistanceStep)
    for (const Vec3& way : ways) {
      const Vec3 place = player + way * distance, off = glm::abs(place - bounds.center);
      if (off.x <= room.x && off.z <= room.z && !isBehindWall(place - player)) return place;
    }
  // Nothing fitted at any distance, so the tower comes down on the player's own position.
  return player;
}

void InfiniteTowerEndOfLevelMechanicHandler::ClearArea(Vec3 place) {
  constexpr float Radius = 20;
  for (const Ref<Collider>& collider : Physics::Overlap(place, Radius, {.triggers = false})) {
    const Ref<FallingObject> thing = collider ? collider->object->GetAbove<FallingObject>() : Ref<FallingObject>();
    // A thing with several colliders turns up several times; after the first it is inactive and is
    // skipped.
    if (!thing || !thing->object->IsActiveSelf()) continue;
    Tell(Format("Disabling {0} to let the infinite tower spawn", thing->object->name));
    thing->object->SetActive(false);
  }
}

// ---- It sinks into the hole, and the hole grows

void InfiniteTowerEndOfLevelMechanicHandler::OnTowerStartsFalling() {
  AnalyticsController::StartTrackCustomPerformance(CustomPerformanceTrackingType::InfiniteTower, m_mapId, "infinitetower");
  // Stays in force while the tower sinks; OnTopEaten or OnForceFinish lifts it.
  PauseTheGame();
  Start(PlaySwallowSounds(m_swallowSoundCTS));
  // From here on the end of the game counts as the tower's: OnGameEnded cleans up and
  // TrackAnalytics reports it as the reason.
  m_infiniteTowerEaten = true;
  m_spawnedInfiniteTower->object->layer = EditorConstants::Layers::WATER;  // it falls through everything
  if (m_hintLine) m_hintLine->SetActive(false);
  Hole& player = *m_gameSessionService->CurrentHole;
  if (const Ref<HoleController> controller = player.Get<HoleController>()) controller->StopMoving();
  if (const Ref<HoleXrayManager> outline = player.object->GetBelow<HoleXrayManager>())
    outline->object->SetActive(false);                                        // it would cross the tower
  if (player.references.crownObject) Destroy(player.references.crownObject);  // it would hang over half the town
  ShowHud(false);
  if (const Ref<SceneObject> overlay = m_gameSessionService->OutOfBoundsDarkOverlay) overlay->SetActive(false);
  if (const Ref<CityWater> water = m_gameSessionService->CityWater) water->WaterRenderer()->block.Set("_BoundsOverlayEnabled", 0.f);
  // Multiplying the height deepens it only below zero: a bottom at -10 goes to -40, while one at 0
  // would stay.
  if (const Ref<SceneObject> bottom = m_gameSessionService->BottomCollider)  // the tower sinks deeper than all else
    bottom->transform->SetPosition(bottom->transform->Position() * Vec3(1, 4, 1));
  const Ref<Map> map = BaseGameManager::Instance()->CurrentMap();
  if (m_localConfig->m_cameraShake && !map) LogChannels::Default.LogError("[!] Map not found in the scene.");
  // Without a map the shake is left out and the camera keeps its target; the fall goes on all the
  // same.
  if (m_localConfig->m_cameraShake && map) {
    const Ref<SceneObject> place = SceneObject::Make("FakeHole");  // the camera stays where the hole was
    place->transform->SetPosition(player.CurrentPosition());
    if (const Ref<CameraManager> camera = CameraManager::Instance()) camera->SetTarget(place->transform);
    // The map is what shakes, not the camera, and only sideways, as the strength has no height.
    // OnGameEnded or Dispose stops it.
    const Vec3 strength = Vec3(1, 0, 1) * m_localConfig->m_cameraShakeStrength;
    m_cameraShakeTween = Tween::Shake(PositionOf(*map->transform), strength, 60, m_localConfig->m_cameraShakeVibrato);
  }
}

// Has no end of its own: it runs until m_swallowSoundCTS is cancelled, by the last bite, the end
// of the game or Dispose.
Task<> InfiniteTowerEndOfLevelMechanicHandler::PlaySwallowSounds(Token token) {
  while (true) {
    // The setting is in milliseconds and Delay takes seconds, so 250 becomes 0.25.
    co_await Delay(m_localConfig->m_eatSoundDelay / 1000.0, Clock::Scaled, token);
    SoundManager::PlaySound("Swallow_Small_" + std::to_string(Random::Range(1, 5)));
  }
}

// Normally the configured number. Under the overrides it climbs from 2 at the required level
// towards that number over five levels. With 6 configured and level 10 required, level 10 gives 2,
// level 12 gives 3.6, rounded to 4, and level 14 gives 5; from 15 on it is 6.
int InfiniteTowerEndOfLevelMechanicHandler::GetLevelsPerTick() const {
  const int all = m_localConfig->m_levelsPerTick, level = m_gameSessionService->CurrentHole->Level;
  const int required = m_config->InfiniteTowerOverrideRequiredLevel;
  if (!RequiresLevel10InfiniteTower() || level < required || level > 14) return all;
  return int(std::nearbyint(2 + float(all - 2) * std::clamp(float(level - required) / 5, 0.f, 1.f)));
}

void InfiniteTowerEndOfLevelMechanicHandler::OnFloorEaten() {
  HapticFeedback::OnSwallow();
  // Two counts run side by side: m_eatTicks starts again at each growth, while m_totalEatTicks
  // covers the whole tower and is held against the minimum below.
  ++m_totalEatTicks;
  if (++m_eatTicks < m_localConfig->m_eatTicksNeededToLevelUp) return;
  m_eatTicks = 0;
  // The step is taken from the level before the growth and cut off at the maximum, which the hole
  // does not pass here.
  const int top = m_localConfig->m_maxHoleLevel, level = std::min(m_gameSessionService->CurrentHole->Level + GetLevelsPerTick(), top);
  SetLevelLite(level);
  // The second argument falls by 0.015 a level, to 0.7 at level 20, and stays at 0.1 from level 60
  // on.
  SoundManager::PlaySound("Size_Up", std::max(0.1f, 1 - 0.015f * float(level)));
  HapticFeedback::OnGrow();
  // SetLevelLite has already raised the level, so the step asked for here is that of the next
  // growth. It has to be at least 1, as the next line divides by it.
  const int floors = m_spawnedInfiniteTower->FloorCount() - 1, perTick = GetLevelsPerTick();  // above the one that has just gone
  // Rounded up to whole growths: from level 43 to 50 with 3 levels each takes 3 growths, and at 2
  // floors for each growth that is 6 floors.
  const int floorsToTop = (top - level + perTick - 1) / perTick * m_localConfig->m_eatTicksNeededToLevelUp;
  // The tower is told to end once the floors left suffice for the top level and for the minimum
  // number of ticks. If 6 are needed, 8 are left, 20 are eaten and 25 is the minimum, then 8
  // covers 6 and 28 covers 25. This is looked at only when the hole grows.
  if (floorsToTop <= floors && m_totalEatTicks + floors >= m_localConfig->m_minTicksToFinishLevel) m_spawnedInfiniteTower->End();
}

void InfiniteTowerEndOfLevelMechanicHandler::OnTopEaten() {
  // The loop would otherwise go on sounding after the last floor is gone.
  m_swallowSoundCTS.Cancel();
  UnpauseTheGame();
  FinishTheLevel();
}

// Sets level, size and look directly, for the quick growth at the tower, and tells the listeners
// afterwards.
void InfiniteTowerEndOfLevelMechanicHandler::SetLevelLite(int level) {
  Hole& player = *m_gameSessionService->CurrentHole;
  player.ForceLevel(level);
  // Grows evenly with the level: between sizes 10 and 110 with a top level of 50, level 25 gives
  // 60.
  const float size = glm::mix(m_localConfig->m_minHoleSize, m_localConfig->m_maxHoleSize,
                              std::clamp(float(level) / float(m_localConfig->m_maxHoleLevel), 0.f, 1.f));
  // A hole that is already bigger than the computed size keeps its own, so eating a floor does not
  // shrink it.
  player.SetSize(std::max(size, player.Size), false, 0);
  if (const Ref<HoleAppearance> look = player.Look()) {
    // The share of the way from a given level to the top: from 20 to 50, level 35 gives 0.5. If
    // the top is not above the start it gives 0 and avoids a division by zero.
    const auto ramp = [level, top = m_localConfig->m_maxHoleLevel](int from) {
      return top > from ? std::clamp(float(level - from) / float(top - from), 0.f, 1.f) : 0.f;
    };
    // The skin is stretched only past the hole's ordinary maximum, beginning at a height of 30 and
    // reaching the configured one at the top level.
    if (level > player.MaxLevel())
      look->SetSkinHeight(glm::mix(30.f, float(m_localConfig->m_maxHoleLevelSkinScaleY), ramp(player.MaxLevel())));
    look->ResizeSkin(ramp(m_localConfig->m_minHoleLevel));
  }
  // Raised after level, size and skin are set, so listeners read the finished state.
  player.OnLevelChanged.Raise(level);
  player.references.fallingObjectTrigger->SetMinimumSize(level);
  player.FireInfiniteTowerEatLevelUpEvent();
}

void InfiniteTowerEndOfLevelMechanicHandler::ConfigureCameraForLevel(int holeLevel, bool) {
  const Ref<CameraManager> camera = CameraManager::Instance();
  // Below level 21 the camera is left as it is.
  if (holeLevel < 21 || !camera) return;
  const Vec3 view = m_localConfig->m_cameraDistance;
  // Sizes up to 50 keep a zoom of 1; beyond that it grows in step, so 120 gives 2.4.
  camera->SetZoom(std::max(1.f, m_gameSessionService->CurrentHole->Size * 0.02f));
  camera->SetDistance(view.x, view.y, view.z, false);
  // Moves the far clipping plane out, so that the distant view is not cut off.
  if (camera->MainCamera()) camera->MainCamera()->far = 2000;
}

// ---- The end

void InfiniteTowerEndOfLevelMechanicHandler::OnForceFinish() {
  // Open screens are cleared before the game runs again, so none is left lying over the end of the
  // level.
  if (const Ptr<UIService> ui = ServiceLocator::FindGlobal<UIService>()) ui->ClearAllScreens();
  UnpauseTheGame();
  FinishTheLevel();
}

void InfiniteTowerEndOfLevelMechanicHandler::OnGameEnded() {
  if (!m_infiniteTowerEaten) return;  // it also comes when the player is eaten, and he may come back
  if (m_cameraShakeTween) m_cameraShakeTween->Kill();
  m_swallowSoundCTS.Cancel();
  // Closes the measurement opened when the tower began to fall; the test above keeps the two
  // paired.
  AnalyticsController::StopTrackCustomPerformance(CustomPerformanceTrackingType::InfiniteTower);
  Start(SoundManager::PlaySoundWithDelayAsync("KillSwallow", 0.4f));
}

void InfiniteTowerEndOfLevelMechanicHandler::TrackAnalytics(Json& properties, EndGameResult result) {
  BaseEndOfLevelMechanicHandler::TrackAnalytics(properties, result);
  // Written after the base class has added its properties, so this reason stands even if one was
  // already there.
  if (m_infiniteTowerEaten) properties["game_end_reason"] = "infinite_tower_ending";
}

void InfiniteTowerEndOfLevelMechanicHandler::Dispose() {
  BaseEndOfLevelMechanicHandler::Dispose();
  // The session service is shared by the whole match and must not call a handler that has been
  // disposed of.
  m_gameSessionService->OnGameEnded.RemoveAll(this);
  m_swallowSoundCTS.Cancel();
  m_spawnInfiniteTowerCTS.Cancel();
  // The tween moves the map and is held here, so it is stopped even if the end of the game never
  // came.
  if (m_cameraShakeTween) m_cameraShakeTween->Kill();
  // Which tower was loaded is not remembered, so both variants are given back along with the line.
  // This is skipped if the asset service has already gone.
  if (const Ptr<AddressablesService> assets = ServiceLocator::FindGlobal<AddressablesService>(); assets && m_localConfig)
    for (const AssetReference* asset :
         {&m_localConfig->m_infiniteTowerCityAssetRef, &m_localConfig->m_infiniteTowerSciFiAssetRef, &m_localConfig->m_hintLineAssetRef})
      assets->UnloadAsset(*asset);
}

}  // namespace game
