#pragma once
#include "game/core/SerializableDictionary.h"
#include "game/hud/BaseGameHud.h"
#include "game/hud/BaseMissionView.h"
#include "game/levels/HintBalloonView.h"
#include "game/levels/StageData.h"
#include "game/ui/UIAnimator.h"

namespace game {

struct GoalUpdatedSignal;

// What the level asks for, and how far the player is with it.
class MissionsHUD : public Component, public IHudElement {
public:
  using MissionViewPrefabByGoalTypeDictionary = SerializableDictionary<LevelGoalType, Ref<BaseMissionView>>;
  using HintBalloonAnchorByTypeDictionary = SerializableDictionary<HintType, Ref<Transform>>;

  void Initialize(Ref<StageData>, const std::vector<Ref<ILevelGoalData>>& levelGoals);
  static std::vector<Ref<ILevelGoalData>> SelectGoalsToDisplay(
      const std::vector<Ref<ILevelGoalData>>& goals);  // a share of the map: it alone
  void Show() override { m_animator->Show(); }
  void Hide() override { m_animator->Hide(); }
  Task<> HideAsync(Token);
  Task<> ShowHintBalloon(Token);
  Task<> HideAndDestroyMissionViews();
  void Dispose();
  Task<> WaitForTicks(Token);  // of reached goals: they come when the last things have flown there
  Ref<Transform> Cards() const { return m_missionViewsContainer; }
  const OrderedMap<Ref<ILevelGoalData>, Ref<BaseMissionView>>& CurrentViewsByMission() const { return m_currentViewsByMission; }

  void OnCreated() override { m_animator->ForceHide(true); }  // until the level begins
  void OnDestroyed() override { Dispose(); }
  void Describe(Fields&) override;

private:
  bool AreAllTicked() const;
  const MissionViewPrefabByGoalTypeDictionary& Prefabs() const;
  void AddView(Ref<ILevelGoalData>, const MissionViewPrefabByGoalTypeDictionary&);
  void OnGoalUpdated(const GoalUpdatedSignal&);
  void OnGamePaused(bool paused);
  Ref<Transform> m_missionViewsContainer;
  Ref<UIAnimator> m_animator;
  Ref<HintBalloonView> m_hintBalloonView;
  HintBalloonAnchorByTypeDictionary m_hintBalloonAnchorsByType;
  MissionViewPrefabByGoalTypeDictionary m_missionViewPrefabsByGoalType, m_missionViewPrefabsByGoalType_StarResults,
      m_missionViewPrefabsByGoalType_Reviewed, m_missionViewInstancesByGoalType;
  OrderedMap<Ref<ILevelGoalData>, Ref<BaseMissionView>> m_currentViewsByMission;
  Ptr<GameSessionService> m_gameSessionService;
  bool m_isInitialized = false;
};

}  // namespace game
