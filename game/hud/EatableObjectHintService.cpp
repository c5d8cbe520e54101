#include "game/hud/EatableObjectHintService.h"

#include <algorithm>
#include <limits>

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"
#include "game/core/Signals.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/MatchMoment.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/map/HintLineFromAtoB.h"
#include "game/system/AddressablesService.h"
#include "game/system/EngineEventsService.h"

namespace game {

static constexpr const char* AnalyticsEventName = "hint_shown";

// ---- Settings

void EatableObjectHintServiceData::HintRequirements::Describe(Fields& f) {
  f(NAMED(m_minLevelProgress))(NAMED(m_maxLevelProgress))(NAMED(m_timeWindowSeconds))(NAMED(m_scoreThreshold))(NAMED(m_minObjectValue));
  f(NAMED(m_checkSystemCooldown))(NAMED(m_minObjectValueToClearHints));
}
void EatableObjectHintServiceData::VisualsConfig::Describe(Fields& f) {
  f(NAMED(m_hintLinePrefab))(NAMED(m_hintTargetPrefab))(NAMED(m_lineSizeByHoleLevel));
}
void EatableObjectHintServiceData::Describe(Fields& f) {
  f(NAMED(m_enabled))(NAMED(m_earlyPhase))(NAMED(m_latePhase))(NAMED(m_visualsConfig));
}

float EatableObjectHintServiceData::VisualsConfig::GetLineSizeForLevel(int level) const {
  const float* size = ValueUpTo(m_lineSizeByHoleLevel, level);
  return size ? *size : 1;
}

EatableObjectHintService::PhaseConfig EatableObjectHintService::ToPhaseConfig(const EatableObjectHintConfig& config) {
  return {config.MaxLevelProgress, config.TimeWindowSeconds,   config.ScoreThreshold,
          config.MinObjectValue,   config.CheckSystemCooldown, config.MinObjectValueToClearHints};
}
EatableObjectHintService::PhaseConfig EatableObjectHintService::ToPhaseConfig(const EatableObjectHintServiceData::HintRequirements& data) {
  return {data.m_maxLevelProgress, data.m_timeWindowSeconds,   data.m_scoreThreshold,
          data.m_minObjectValue,   data.m_checkSystemCooldown, data.m_minObjectValueToClearHints};
}

void EatableObjectHintService::ResolvePhaseConfigs(const std::vector<Ptr<EatableObjectHintConfig>>& configs,
                                                   const EatableObjectHintServiceData& data) {
  const auto first = [&](HintPhase phase) {
    const auto found = std::find_if(configs.begin(), configs.end(), [phase](const auto& config) { return config->Phase == phase; });
    return found == configs.end() ? Ptr<EatableObjectHintConfig>() : *found;
  };
  const Ptr<EatableObjectHintConfig> early = first(HintPhase::Early), late = first(HintPhase::Late);
  if (early && late) {
    m_earlyConfig = ToPhaseConfig(*early);
    m_lateConfig = ToPhaseConfig(*late);
    m_holeHintsEnabled = early->Enabled && late->Enabled;
    return;
  }
  LogChannels::Debug.LogError(
      Format("[EatableObjectHintService] Remote configs incomplete (Early: {0}, Late: {1}). Falling back to local config for all phases.",
             bool(early), bool(late)));
  m_earlyConfig = ToPhaseConfig(data.m_earlyPhase);
  m_lateConfig = ToPhaseConfig(data.m_latePhase);
  m_holeHintsEnabled = data.m_enabled;
}

// ---- The match

EatableObjectHintService::EatableObjectHintService(Ptr<GameSessionService> session, Ptr<LevelGoalService> goals, Ptr<SignalService> signals,
                                                   Ref<EatableObjectHintServiceData> data, Ptr<EndOfLevelMechanicService> mechanics,
                                                   Ptr<AddressablesService> assets, Ptr<EngineEventsService> engineEvents,
                                                   const std::vector<Ptr<EatableObjectHintConfig>>& configs)
    : m_gameSessionService(std::move(session)),
      m_levelGoalService(std::move(goals)),
      m_signalService(std::move(signals)),
      m_endOfLevelMechanicService(std::move(mechanics)),
      m_engineEventsService(std::move(engineEvents)) {
  ResolvePhaseConfigs(configs, *data);
  if (!m_holeHintsEnabled) return;
  m_gameSessionService->OnGameStarted.Add(this, &EatableObjectHintService::OnGameStarted);
  m_gameSessionService->OnGameEnded.Add(this, &EatableObjectHintService::OnGameEnded);
  m_engineEventsService->OnUpdate.Add(this, &EatableObjectHintService::EvaluateHint);
  m_signalService->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &EatableObjectHintService::OnObjectEaten);
  m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler->EndOfLevelMechanicStarted.Add(
      this, &EatableObjectHintService::OnEndOfLevelMechanicStarted);
  m_visuals = Make<EatableObjectHintVisuals>(this, m_gameSessionService, std::move(assets), m_engineEventsService, std::move(data));
}

void EatableObjectHintService::Dispose() {
  if (!m_holeHintsEnabled) return;
  m_gameSessionService->OnGameStarted.RemoveAll(this);
  m_gameSessionService->OnGameEnded.RemoveAll(this);
  m_engineEventsService->OnUpdate.RemoveAll(this);
  m_signalService->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &EatableObjectHintService::OnObjectEaten);
  if (const auto mechanic = m_endOfLevelMechanicService->CurrentEndOfLevelMechanicHandler)
    mechanic->EndOfLevelMechanicStarted.RemoveAll(this);
  CancelOngoingSearch();
  HideHint();
  CancelCooldown();
  m_visuals->Dispose();
}

void EatableObjectHintService::OnGameStarted() {
  m_isInEndOfLevelMechanic = false;
  CancelOngoingSearch();
  HideHint();
  CancelCooldown();
  HintsPresented = HintsConsumed = 0;
}

void EatableObjectHintService::OnGameEnded() {
  CancelOngoingSearch();
  HideHint();
}

void EatableObjectHintService::OnEndOfLevelMechanicStarted(IEndofLevelMechanicHandler&) {
  m_isInEndOfLevelMechanic = true;
  CancelOngoingSearch();
  HideHint();
}

float EatableObjectHintService::GetLevelProgressPercent() const {
  if (const auto percent = m_levelGoalService->PercentGoalHandler()) return percent->TotalProgressPercent();
  for (const Ptr<IGoalHandler>& goal : m_levelGoalService->GoalHandlers())
    if (goal->GoalType() == LevelGoalType::Score) return 100 * goal->NormalizedProgress();
  return 0;
}

void EatableObjectHintService::ClearWindow() {
  m_scoreWindow.clear();
  m_currentWindowScore = 0;
}

void EatableObjectHintService::OnObjectEaten(const FallenObjectEatenByHoleSignal& signal) {
  if (!signal.IsPlayer || !signal.FallingObject || signal.FallingObject->Points < 1) return;
  const int points = signal.FallingObject->Points;
  if (IsHintActive && points >= GetActivePhaseConfig().MinObjectValueToClearHints) HideHint();
  m_scoreWindow.emplace_back(Time::now, points);
  m_currentWindowScore += points;
}

bool EatableObjectHintService::CanHint() const {
  return m_gameSessionService->HasGameStarted && !m_gameSessionService->HasGameEnded && !m_isInEndOfLevelMechanic &&
         m_gameSessionService->GameMode == GameMode::Timer && !m_levelGoalService->HasGoalType(LevelGoalType::Eat);
}

void EatableObjectHintService::EvaluateHint() {
  if (!CanHint()) return HideHint();
  const PhaseConfig& phase = GetActivePhaseConfig();
  while (!m_scoreWindow.empty() && Time::now - m_scoreWindow.front().first > phase.TimeWindowSeconds) {
    m_currentWindowScore -= m_scoreWindow.front().second;
    m_scoreWindow.pop_front();
  }
  if (TryKeepActiveHint() || m_isCooldownActive) return;
  if (!IsHintNeeded(phase, float(Time::now - m_lastCheckStartTime))) {
    CancelOngoingSearch();
    HideHint();
  } else if (!m_isSearching) {
    m_searchCts.Renew();
    Start(SearchForHintTargetAsync(phase, m_searchCts));
  }
}

bool EatableObjectHintService::IsHintNeeded(const PhaseConfig& phase, float elapsedSeconds) const {
  return elapsedSeconds >= phase.TimeWindowSeconds && m_currentWindowScore < phase.ScoreThreshold;
}

bool EatableObjectHintService::IsHintTargetFalling() const {
  return IsHintActive && m_hintTargetMetadata.FallingObject && m_hintTargetMetadata.FallingObject->IsFalling();
}

bool EatableObjectHintService::TryKeepActiveHint() {
  if (!IsHintActive) return false;
  const Ref<FallingObject>& thing = m_hintTargetMetadata.FallingObject;
  const Ref<Hole>& bot = m_hintTargetMetadata.Hole;
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  if (thing && thing->IsActiveAndEnabled() && !thing->IsFalling()) return true;
  if (bot && player && IsValidBotHintTarget(*bot, player->Level)) return true;
  ++HintsConsumed;
  HideHint();
  return false;
}

// ---- The search

bool EatableObjectHintService::IsValidFobHintTarget(const FallingObject& thing, int playerLevel) {
  return thing.Points > 0 && !thing.IsCoin() && !thing.IsGem() && !thing.LiveOpsItem && thing.BotSizeRequired <= playerLevel &&
         thing.PointOverrideType != PointOverrideType::CityWalls && !thing.IsMovable;
}

bool EatableObjectHintService::IsValidBotHintTarget(const Hole& bot, int playerLevel) {
  return bot.IsBot && !bot.IsDead && bot.Level < playerLevel;
}

static float DistanceSquared(Vec3 a, Vec3 b) { return glm::dot(a - b, a - b); }

// The nearest one of those that are worth most; beyond a value all are alike. A big map takes several frames.
Task<> EatableObjectHintService::SearchForHintTargetAsync(PhaseConfig phase, Token token) {
  m_isSearching = true;
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  if (player) {
    const int level = player->Level;
    Vec3 place = player->HoleMovementTransform()->Position();
    m_fallingObjectsSnapshot.assign(m_gameSessionService->CurrentFallingObjects.begin(), m_gameSessionService->CurrentFallingObjects.end());
    Ref<FallingObject> best;
    int bestTier = 0;
    float bestDistance = std::numeric_limits<float>::max();
    for (size_t i = 0; i < m_fallingObjectsSnapshot.size(); ++i) {
      const Ref<FallingObjectBehaviour>& behaviour = m_fallingObjectsSnapshot[i];
      const Ref<FallingObject> thing = behaviour && !behaviour->IsDestroyed() ? behaviour->FallingObject() : Ref<FallingObject>();
      if (thing && IsValidFobHintTarget(*thing, level)) {
        const int tier = std::min(thing->Points, phase.MinObjectValue);
        const float distance = DistanceSquared(thing->transform->Position(), place);
        if (tier > bestTier || (tier == bestTier && distance < bestDistance)) {
          best = thing;
          bestTier = tier;
          bestDistance = distance;
        }
      }
      if (i % SearchBatchSize != SearchBatchSize - 1) continue;
      if (co_await Quietly(NextFrame(token))) co_return;  // whoever cancelled it has cleared the flag
      if (!player) break;
      place = player->HoleMovementTransform()->Position();
    }
    if (best && player) {
      best->OnlyForPlayer = true;
      SetHint(best);
    } else if (const Ref<Hole> bot = player ? FindSmallerBot() : Ref<Hole>()) {
      SetHint(bot);
    } else {
      HideHint();
    }
  } else {
    HideHint();
  }
  m_isSearching = false;
}

Ref<Hole> EatableObjectHintService::FindSmallerBot() const {
  const Hole& player = *m_gameSessionService->CurrentHole;
  Ref<Hole> nearest;
  float nearestDistance = std::numeric_limits<float>::max();
  for (const Ref<Hole>& hole : m_gameSessionService->CurrentHoles) {
    if (!hole || !IsValidBotHintTarget(*hole, player.Level)) continue;
    const float distance = DistanceSquared(hole->HoleMovementTransform()->Position(), player.HoleMovementTransform()->Position());
    if (distance >= nearestDistance) continue;
    nearest = hole;
    nearestDistance = distance;
  }
  return nearest;
}

void EatableObjectHintService::CancelOngoingSearch() {
  m_searchCts.Cancel();
  m_isSearching = false;
}

// ---- The hint

void EatableObjectHintService::SetHint(Ref<FallingObject> thing) { ShowHint(thing->transform, {thing, {}}, thing->SizeRequired); }
void EatableObjectHintService::SetHint(Ref<Hole> bot) { ShowHint(bot->HoleMovementTransform(), {{}, bot}, int(bot->Size)); }

void EatableObjectHintService::ShowHint(Ref<Transform> target, HintTargetMetadata metadata, int size) {
  const bool isShown = IsHintActive && HintTarget == target;
  HintTarget = std::move(target);
  m_hintTargetMetadata = std::move(metadata);
  IsHintActive = true;
  if (isShown) return;
  ++HintsPresented;
  OnHintChanged.Raise(size);
  TrackMatchMoment(AnalyticsEventName);
}

void EatableObjectHintService::HideHint() {
  if (!IsHintActive) return;
  if (m_hintTargetMetadata.FallingObject) m_hintTargetMetadata.FallingObject->OnlyForPlayer = false;
  HintTarget = {};
  m_hintTargetMetadata = {};
  IsHintActive = false;
  if (m_gameSessionService->HasGameStarted && !m_gameSessionService->HasGameEnded) StartCooldown();
  OnHintChanged.Raise(0);
}

void EatableObjectHintService::StartCooldown() {
  m_cooldownCts.Renew();
  m_isCooldownActive = true;
  Start(WaitForCooldownAsync(m_cooldownCts));
}

Task<> EatableObjectHintService::WaitForCooldownAsync(Token token) {
  if (!co_await Quietly(Delay(GetActivePhaseConfig().CheckSystemCooldown, Clock::Scaled, token))) FinishCooldown();
}

void EatableObjectHintService::FinishCooldown() {
  m_isCooldownActive = false;
  m_lastCheckStartTime = Time::now;
  ClearWindow();
}

void EatableObjectHintService::CancelCooldown() {
  m_cooldownCts.Cancel();
  FinishCooldown();
}

// ---- What one sees of it

EatableObjectHintVisuals::EatableObjectHintVisuals(Ref<EatableObjectHintService> hints, Ptr<GameSessionService> session,
                                                   Ptr<AddressablesService> assets, Ptr<EngineEventsService> engineEvents,
                                                   Ref<EatableObjectHintServiceData> data)
    : m_holeHintsService(std::move(hints)),
      m_gameSessionService(std::move(session)),
      m_addressablesService(std::move(assets)),
      m_engineEventsService(std::move(engineEvents)),
      m_data(std::move(data)) {
  m_gameSessionService->OnGameStarted.Add(this, &EatableObjectHintVisuals::OnGameStarted);
}

void EatableObjectHintVisuals::OnGameStarted() {
  if (!std::exchange(m_isInitialized, true)) Start(InitializeAsync(m_cts));
}

Task<> EatableObjectHintVisuals::InitializeAsync(Token token) {
  const EatableObjectHintServiceData::VisualsConfig& visuals = m_data->m_visualsConfig;
  const Ref<SceneObject> line = co_await m_addressablesService->LoadAssetAsync<SceneObject>(visuals.m_hintLinePrefab, token);
  if (!line)
    co_return LogChannels::Debug.LogError("Failed to load hole hint line prefab from addressables at key " + visuals.m_hintLinePrefab.key);
  const Ref<SceneObject> marker = co_await m_addressablesService->LoadAssetAsync<SceneObject>(visuals.m_hintTargetPrefab, token);
  if (!marker)
    co_return LogChannels::Debug.LogError("Failed to load hole hint target prefab from addressables at key " +
                                          visuals.m_hintTargetPrefab.key);
  m_hintLine = Instantiate(line, {.active = false})->Get<HintLineFromAtoB>();
  m_hintTargetInstance = Instantiate(marker, {.active = false});
  m_holeHintsService->OnHintChanged.Add(this, &EatableObjectHintVisuals::OnHintChanged);
  m_engineEventsService->OnUpdate.Add(this, &EatableObjectHintVisuals::OnUpdate);
  if (m_gameSessionService->CurrentHole) m_gameSessionService->CurrentHole->SizeChanged.Add(this, &EatableObjectHintVisuals::OnSizeChanged);
  OnHintChanged(0);
}

void EatableObjectHintVisuals::Dispose() {
  m_gameSessionService->OnGameStarted.RemoveAll(this);
  m_engineEventsService->OnUpdate.RemoveAll(this);
  if (m_gameSessionService->CurrentHole) m_gameSessionService->CurrentHole->SizeChanged.RemoveAll(this);
  m_cts.Cancel();
  if (m_hintLine) Destroy(m_hintLine->object);
  if (m_hintTargetInstance) Destroy(m_hintTargetInstance);
  if (m_engineEventsService->IsQuitting || !m_isInitialized || !m_data) return;
  m_addressablesService->UnloadAsset(m_data->m_visualsConfig.m_hintLinePrefab);
  m_addressablesService->UnloadAsset(m_data->m_visualsConfig.m_hintTargetPrefab);
}

void EatableObjectHintVisuals::OnHintChanged(int size) {
  const Ref<Hole> player = m_gameSessionService->CurrentHole;
  if (m_holeHintsService->IsHintActive && m_holeHintsService->HintTarget && player)
    ShowVisuals(player->HoleMovementTransform(), m_holeHintsService->HintTarget, size > AddExtraSizeThreshold ? size + ExtraSize : size);
  else
    HideVisuals();
}

void EatableObjectHintVisuals::ShowVisuals(Ref<Transform> playerTransform, Ref<Transform> target, int size) {
  m_isVisualsActive = true;
  m_hintLine->SetPointA(std::move(playerTransform));
  m_hintLine->SetPointB(std::move(target));
  OnSizeChanged(0);
  m_hintLine->object->SetActive(true);
  m_hintTargetInstance->transform->SetLocalScale(Vec3(float(size)));
  OnUpdate();
}

void EatableObjectHintVisuals::HideVisuals() {
  m_isVisualsActive = false;
  if (m_hintLine) m_hintLine->object->SetActive(false);
  if (m_hintTargetInstance) m_hintTargetInstance->SetActive(false);
}

void EatableObjectHintVisuals::OnUpdate() {
  if (!m_isVisualsActive || !m_hintTargetInstance || !m_holeHintsService->HintTarget) return;
  m_hintTargetInstance->SetActive(!m_holeHintsService->IsHintTargetFalling());
  const Vec3 target = m_holeHintsService->HintTarget->Position();
  m_hintTargetInstance->transform->SetPosition({target.x, GroundOffset, target.z});
}

void EatableObjectHintVisuals::OnSizeChanged(float) {
  if (m_isVisualsActive && m_hintLine)
    m_hintLine->SetSize(m_data->m_visualsConfig.GetLineSizeForLevel(m_gameSessionService->CurrentHole->Level));
}

}  // namespace game
