#pragma once
#include <set>

#include "game/hud/BaseGameHud.h"
#include "game/hud/FloatingTextFeedback.h"

namespace game {

class GameSessionService;
class LevelGoalService;
class SignalService;
struct AllGoalsFinishedSignal;
struct FallenObjectEatenByHoleSignal;
struct GoalUpdatedSignal;

// Cheers the player on when his hole first grows, and when the goals have come so far.
class ProgressFeedbacksHUD : public Component, public IHudElement {
public:
  struct ProgressFeedbackSet {
    std::string ProgressKey;  // of a text
    float Percent = 0;
    Ref<FloatingProgressFeedback> TextFeedback;
    void Describe(Fields& f) { f(NAMED(ProgressKey))(NAMED(Percent))(NAMED(TextFeedback)); }
  };
  void Show() override {}
  void Hide() override {}
  void ShowProgressText(float share);  // the last cheer that it has reached, once in a match
  void OnStarted() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override { f(NAMED(m_progressFeedbacksSet)); }

private:
  void OnObjectEaten(const FallenObjectEatenByHoleSignal&);
  void OnGoalUpdated(const GoalUpdatedSignal&);
  void OnAllGoalsFinished(const AllGoalsFinishedSignal&) { Start(CheerWithLastTick()); }
  void Cheer();
  Task<> CheerWhenCounted(float share);
  Task<> CheerWithLastTick();
  void HideAllProgressTexts();
  std::vector<ProgressFeedbackSet> m_progressFeedbacksSet;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<LevelGoalService> m_levelGoalService;
  Ptr<SignalService> m_signalService;
  std::set<std::string> m_progressKeysShown;
  bool m_areGoalsReached = false;
};

}  // namespace game
