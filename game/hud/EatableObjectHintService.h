/*
 * Declares a hint that leads the player to something edible when recent gains are low.
 * EatableObjectHintService weighs points gained in a time window against the settings of the
 * current phase, searches for a target, and publishes it through HintTarget, IsHintActive and
 * OnHintChanged. It holds an EatableObjectHintVisuals, which refers back to it and draws the line
 * and the ring. Settings come from remote configuration or from the EatableObjectHintServiceData
 * asset, and both are turned into the same PhaseConfig.
 */
#pragma once
#include <deque>

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"
#include "game/hud/HudConfigs.h"

namespace game {

class AddressablesService;
class EatableObjectHintVisuals;
class EndOfLevelMechanicService;
class EngineEventsService;
class FallingObject;
class FallingObjectBehaviour;
class GameSessionService;
class HintLineFromAtoB;
class Hole;
class LevelGoalService;
class SignalService;
struct FallenObjectEatenByHoleSignal;
struct IEndofLevelMechanicHandler;

class EatableObjectHintServiceData : public Asset {  // holds where remote configuration is incomplete
public:
  struct HintRequirements {
    float m_minLevelProgress = 0, m_maxLevelProgress = 50;  // percent
    float m_timeWindowSeconds = 4;
    int m_scoreThreshold = 1, m_minObjectValue = 1;
    float m_checkSystemCooldown = 0;
    int m_minObjectValueToClearHints = 1;
    void Describe(Fields&);
  };
  struct VisualsConfig {
    AssetReference m_hintLinePrefab, m_hintTargetPrefab;
    SerializableDictionary<int, float> m_lineSizeByHoleLevel;
    float GetLineSizeForLevel(int level) const;
    void Describe(Fields&);
  };
  bool m_enabled = false;
  // Both phases start from the same defaults, so they differ only once the asset gives them
  // different values.
  HintRequirements m_earlyPhase, m_latePhase;
  VisualsConfig m_visualsConfig;
  void Describe(Fields&) override;
};

// Points at something to eat when the player has gained too little for some seconds.
class EatableObjectHintService : public Object, public virtual IService {
public:
  // At this rate 250 things take three frames: 100, 100 and 50.
  static constexpr int SearchBatchSize = 100;  // things looked at in one frame
  EatableObjectHintService(Ptr<GameSessionService>, Ptr<LevelGoalService>, Ptr<SignalService>, Ref<EatableObjectHintServiceData>,
                           Ptr<EndOfLevelMechanicService>, Ptr<AddressablesService>, Ptr<EngineEventsService>,
                           const std::vector<Ptr<EatableObjectHintConfig>>& configs);
  void Dispose() override;
  // As 0 means that the hint has gone, a hint that is shown must be announced with a size other
  // than 0.
  Event<int> OnHintChanged;  // its target's size; 0: it has gone
  // Falling objects and bots alike are reduced to a Transform here, so a listener can follow the
  // target without knowing its kind.
  Ref<Transform> HintTarget;
  bool IsHintActive = false;
  int HintsPresented = 0, HintsConsumed = 0;  // in this match
  bool IsHintTargetFalling() const;

private:
  // One shape for both sources of settings. It has no lower bound of progress: the early maximum
  // alone divides the two phases.
  struct PhaseConfig {
    float MaxLevelProgress, TimeWindowSeconds;
    int ScoreThreshold, MinObjectValue;
    float CheckSystemCooldown;
    int MinObjectValueToClearHints;
  };
  struct HintTargetMetadata {  // one of them
    // The game:: prefix is needed because the member has the same name as its type and would
    // otherwise hide it inside this struct.
    Ref<game::FallingObject> FallingObject;
    Ref<game::Hole> Hole;
  };
  static PhaseConfig ToPhaseConfig(const EatableObjectHintConfig&);
  static PhaseConfig ToPhaseConfig(const EatableObjectHintServiceData::HintRequirements&);
  void ResolvePhaseConfigs(const std::vector<Ptr<EatableObjectHintConfig>>&, const EatableObjectHintServiceData&);
  float GetLevelProgressPercent() const;
  // The bound belongs to the late phase: with a maximum of 50, progress of 49.9 gives the early
  // settings and 50 gives the late ones. The result refers to a member, so copy it if it must
  // outlive a change of the settings.
  const PhaseConfig& GetActivePhaseConfig() const {
    return GetLevelProgressPercent() < m_earlyConfig.MaxLevelProgress ? m_earlyConfig : m_lateConfig;
  }
  void OnGameStarted();
  void OnGameEnded();
  void OnEndOfLevelMechanicStarted(IEndofLevelMechanicHandler&);
  void OnObjectEaten(const FallenObjectEatenByHoleSignal&);
  void EvaluateHint();  // in each frame
  bool CanHint() const;
  bool TryKeepActiveHint();
  bool IsHintNeeded(const PhaseConfig&, float elapsedSeconds) const;
  // The settings are taken by value, so the task keeps its own copy while it is spread over
  // several frames.
  Task<> SearchForHintTargetAsync(PhaseConfig, Token);
  static bool IsValidFobHintTarget(const FallingObject&, int playerLevel);
  static bool IsValidBotHintTarget(const Hole&, int playerLevel);
  Ref<Hole> FindSmallerBot() const;
  void SetHint(Ref<FallingObject>);
  void SetHint(Ref<Hole>);
  void ShowHint(Ref<Transform> target, HintTargetMetadata, int size);
  void HideHint();
  void StartCooldown();
  Task<> WaitForCooldownAsync(Token);
  void FinishCooldown();
  void CancelOngoingSearch();
  void CancelCooldown();
  void ClearWindow();

  Ptr<GameSessionService> m_gameSessionService;
  Ptr<LevelGoalService> m_levelGoalService;
  Ptr<SignalService> m_signalService;
  Ptr<EndOfLevelMechanicService> m_endOfLevelMechanicService;
  Ptr<EngineEventsService> m_engineEventsService;
  Ptr<EatableObjectHintVisuals> m_visuals;
  PhaseConfig m_earlyConfig{}, m_lateConfig{};
  // Old entries can leave at the front while new ones join at the back. Keep m_currentWindowScore
  // in step with each change here.
  std::deque<std::pair<double, int>> m_scoreWindow;  // when, and how many points
  int m_currentWindowScore = 0;
  HintTargetMetadata m_hintTargetMetadata;
  bool m_holeHintsEnabled = false, m_isInEndOfLevelMechanic = false;
  // Two sources, so that a search can be cancelled without ending the cooldown, and the other way
  // round.
  CancelSource m_searchCts, m_cooldownCts;
  bool m_isSearching = false, m_isCooldownActive = false;
  // Since searches share this list, two of them must not run at once, or one would replace what
  // the other is still walking through.
  std::vector<Ref<FallingObjectBehaviour>> m_fallingObjectsSnapshot;  // used again by every search
  double m_lastCheckStartTime = 0;
};

// A line on the ground to the target, and a ring around it.
class EatableObjectHintVisuals : public Object {
public:
  EatableObjectHintVisuals(Ref<EatableObjectHintService>, Ptr<GameSessionService>, Ptr<AddressablesService>, Ptr<EngineEventsService>,
                           Ref<EatableObjectHintServiceData>);
  void Dispose();

private:
  static constexpr float GroundOffset = 0.1f;
  // For example, size 1 stays 1, while size 2 is treated as 4.
  static constexpr int ExtraSize = 2, AddExtraSizeThreshold = 1;  // things above this size get that much more
  void OnGameStarted();
  Task<> InitializeAsync(Token);
  void OnHintChanged(int size);
  void ShowVisuals(Ref<Transform> playerTransform, Ref<Transform> target, int size);
  void HideVisuals();
  void OnUpdate();
  void OnSizeChanged(float size);
  Ref<EatableObjectHintService> m_holeHintsService;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<AddressablesService> m_addressablesService;
  Ptr<EngineEventsService> m_engineEventsService;
  Ref<EatableObjectHintServiceData> m_data;
  Ref<HintLineFromAtoB> m_hintLine;
  Ref<SceneObject> m_hintTargetInstance;
  bool m_isVisualsActive = false, m_isInitialized = false;
  CancelSource m_cts;
};

}  // namespace game
