#pragma once
#include "game/levels/StageProgression.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class TutorialSequence;
struct AllGoalsFinishedSignal;

// Leads from level to level: what follows when the goals of the current one are done.
class StageProgressionController : public StageProgression {
public:
  static Ref<StageProgressionController> Instance() { return StageProgression::Instance().As<StageProgressionController>(); }

  void OnGameInit();
  void OnGameStart();
  void OnGameEnd();
  void OnGameDestroy();
  void CompleteStage();  // all goals are done
  void FinishStage();    // ends the match as won, after a moment

  void OnStarted() override;

  // At home, rewards that aren't money are shown and given.
  struct PendingRewardsPopupTriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "PendingRewardsPopupTriggerStrategy"; }
    bool CanBePostponed() const override { return false; }
    bool ShouldTrigger() const override;
    bool IsPrize() const override { return true; }
    Task<> ExecuteAndAwaitAsync(Token) override;
  };

private:
  Task<> Finish();
  Task<> KeepWin(Token);
  void OnAllGoalsFinished(const AllGoalsFinishedSignal&) { CompleteStage(); }
  Ref<TutorialSequence> m_tutorialSequenceInstance;  // of this match
};

}  // namespace game
