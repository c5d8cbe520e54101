#pragma once
#include "engine/motion/Sequence.h"
#include "game/liveops/LiveOpsDailyEventButton.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

// What was eaten for the tournaments in a match flies into their buttons at home. Its object is active only meanwhile.
class LiveOpsMainMenuAnimation : public UIComponent {
public:
  static constexpr float INTERVAL_BETWEEN_BUTTONS = 0.35f;
  using Buttons = std::vector<Ref<LiveOpsDailyEventButtonBase>>;
  bool ShouldShow() const;
  Buttons ResolveButtons(const std::vector<LiveOpsEventDataPtr>&) const;  // whose tournament has got something
  Task<> ShowAsync();
  static void ResetAllClaimedCounters(const std::vector<LiveOpsEventDataPtr>&);
  void Describe(Fields&) override;

  struct TriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "LiveOpsMainMenuAnimation.TriggerStrategy"; }
    bool CanBePostponed() const override { return false; }
    bool ShouldTrigger() const override;
    Task<> ExecuteAndAwaitAsync(Token) override;
  };

private:
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override;
  Ref<CanvasGroup> _bgFade;
  Ref<Transform> _startPosition;
  Buttons _eventButtons;
  float m_animationSpeedMultiplierOnSkip = 5, m_originalTimeScale = 1;
  Ptr<Sequence> animationSeq;
  bool m_areFrictionReductionFeaturesEnabled = false, m_wasAnimationSkipped = false;
};

}  // namespace game
