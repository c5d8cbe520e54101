#pragma once
#include <set>

#include "game/hud/BaseGameHud.h"
#include "game/hud/FloatingTextFeedback.h"

namespace game {

class LevelGoalService;
class SignalService;
struct GoalUpdatedSignal;

// Cheers the player on when the goals have come so far.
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
  void OnGoalUpdated(const GoalUpdatedSignal&);
  void HideAllProgressTexts();
  std::vector<ProgressFeedbackSet> m_progressFeedbacksSet;
  Ptr<LevelGoalService> m_levelGoalService;
  Ptr<SignalService> m_signalService;
  std::set<std::string> m_progressKeysShown;
};

}  // namespace game
