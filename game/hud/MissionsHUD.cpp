#include "game/hud/MissionsHUD.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/ui/Localization.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/GoalHandlers.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/StarResultsService.h"
#include "game/system/ABTestLoader.h"

namespace game {

std::vector<Ref<ILevelGoalData>> MissionsHUD::SelectGoalsToDisplay(const std::vector<Ref<ILevelGoalData>>& goals) {
  for (const Ref<ILevelGoalData>& goal : goals)
    if (goal->GoalType() == LevelGoalType::Percent) return {goal};
  return goals;
}

const MissionsHUD::MissionViewPrefabByGoalTypeDictionary& MissionsHUD::Prefabs() const {
  const Ptr<StarResultsService> stars = ServiceLocator::FindGlobal<StarResultsService>();
  if (stars && stars->IsActive()) return m_missionViewPrefabsByGoalType_StarResults;
  return ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud ? m_missionViewPrefabsByGoalType_Reviewed
                                                                   : m_missionViewPrefabsByGoalType;
}

void MissionsHUD::Initialize(Ref<StageData> stageData, const std::vector<Ref<ILevelGoalData>>& levelGoals) {
  Dispose();
  for (const auto& [type, view] : m_missionViewInstancesByGoalType) view->object->SetActive(false);
  const MissionViewPrefabByGoalTypeDictionary& prefabs = Prefabs();
  for (const Ref<ILevelGoalData>& goal : SelectGoalsToDisplay(levelGoals)) AddView(goal, prefabs);
  if (const Ref<HintBalloonData> hint = stageData ? stageData->_hintBalloonData : Ref<HintBalloonData>(); hint && m_hintBalloonView) {
    const Phrase* phrase = Localization::Find(hint->_text);
    m_hintBalloonView->SetText(phrase ? phrase->text : hint->_text);
    if (const Ref<Transform>* anchor = m_hintBalloonAnchorsByType.Find(hint->_type))
      m_hintBalloonView->transform->SetPosition((*anchor)->Position());
  }
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<GoalUpdatedSignal>(this, &MissionsHUD::OnGoalUpdated);
  if (ServiceLocator::TryGetSceneService(m_gameSessionService)) m_gameSessionService->OnGamePaused.Add(this, &MissionsHUD::OnGamePaused);
  m_isInitialized = true;
}

// A kind without a card of its own takes that of things or that of points.
static const Ref<BaseMissionView>* CardFor(LevelGoalType type, const MissionsHUD::MissionViewPrefabByGoalTypeDictionary& cards) {
  if (const Ref<BaseMissionView>* own = cards.Find(type)) return own;
  return cards.Find(GoalKind::Of(type).asksForThings ? LevelGoalType::Eat : LevelGoalType::Score);
}

void MissionsHUD::AddView(Ref<ILevelGoalData> goal, const MissionViewPrefabByGoalTypeDictionary& prefabs) {
  const std::string type = EnumName(goal->GoalType());
  if (m_currentViewsByMission.Contains(goal)) {
    const std::string item = goal->UniqueObjectItem() ? goal->UniqueObjectItem()->ToString() : "";
    return LogChannels::UI.LogError(
        Format("[{0}] Duplicate mission detected: {1} - {2} - {3}. Skipping.", "MissionsHUD", type, goal->GoalTarget(), item));
  }
  Ref<BaseMissionView> view;
  if (const Ref<BaseMissionView>* placed = m_missionViewInstancesByGoalType.Find(goal->GoalType())) {
    view = *placed;
    view->object->SetActive(true);
  } else if (const Ref<BaseMissionView>* original = CardFor(goal->GoalType(), prefabs)) {
    view = Instantiate(*original, {.parent = m_missionViewsContainer});
  } else {
    return LogChannels::UI.LogError(Format("[{0}] No prefab found for goal type: {1}. Skipping.", "MissionsHUD", type));
  }
  view->Init(goal, transform);
  view->UpdateProgress(0, 0);
  m_currentViewsByMission[goal] = view;
}

void MissionsHUD::OnGoalUpdated(const GoalUpdatedSignal& signal) {
  const LevelGoalType type = signal.GoalHandler->GoalType();
  const Ref<CountingGoalHandler> counting = signal.GoalHandler.As<CountingGoalHandler>();
  const Ref<UniqueObjectItem> item = counting ? counting->UniqueObjectItem() : Ref<UniqueObjectItem>();
  for (const auto& [goal, view] : m_currentViewsByMission)
    if (view && goal->GoalType() == type && (!item || goal->UniqueObjectItem() == item))
      view->UpdateProgress(signal.GoalHandler->CurrentValue(), signal.FlyingParticlesAmount);
}

void MissionsHUD::OnGamePaused(bool paused) {
  if (paused && m_gameSessionService->GameTimeLeft < 1) return;  // how far one has come is seen until the next screen
  if (paused) return Hide();
  Ptr<EndOfLevelMechanicService> mechanics;
  const bool areGoalsOver = ServiceLocator::TryGetSceneService(mechanics) && !mechanics->HasBonusEndOfLevelMechanic() &&
                            mechanics->CurrentEndOfLevelMechanicHandler->HasStarted();
  if (!m_gameSessionService->HasGameEnded && !areGoalsOver) Show();
}

Task<> MissionsHUD::HideAsync(Token token) { co_await Quietly(Attach(m_animator->HideAsync(), std::move(token))); }

bool MissionsHUD::AreAllTicked() const {
  for (const auto& [goal, view] : m_currentViewsByMission)
    if (view && !view->IsComplete()) return false;
  return true;
}

Task<> MissionsHUD::WaitForTicks(Token token) {
  constexpr float Patience = 1;  // nothing flies for longer
  for (float waited = 0; waited < Patience && !AreAllTicked(); waited += Time::delta) co_await NextFrame(token);
}

Task<> MissionsHUD::ShowHintBalloon(Token token) {
  co_await Quietly(Delay(0.5, Clock::Scaled, std::move(token)));  // a cancelled wait is only shorter
  if (m_hintBalloonView) m_hintBalloonView->ShowDuring(5, true);
}

Task<> MissionsHUD::HideAndDestroyMissionViews() {
  if (!m_currentViewsByMission.Count()) co_return;
  co_await HideAsync(Lifetime());
  for (const auto& [goal, view] : m_currentViewsByMission)
    if (view) Destroy(view);
  m_currentViewsByMission.Clear();
}

void MissionsHUD::Dispose() {
  if (!std::exchange(m_isInitialized, false)) return;
  if (m_gameSessionService) m_gameSessionService->OnGamePaused.RemoveAll(this);
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<GoalUpdatedSignal>(this, &MissionsHUD::OnGoalUpdated);
}

void MissionsHUD::Describe(Fields& f) {
  f(NAMED(m_missionViewsContainer))(NAMED(m_animator))(NAMED(m_hintBalloonView))(NAMED(m_hintBalloonAnchorsByType));
  f(NAMED(m_missionViewPrefabsByGoalType))(NAMED(m_missionViewPrefabsByGoalType_StarResults));
  f(NAMED(m_missionViewPrefabsByGoalType_Reviewed))(NAMED(m_missionViewInstancesByGoalType));
}

}  // namespace game
