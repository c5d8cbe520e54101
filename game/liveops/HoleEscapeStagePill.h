#pragma once
#include "engine/motion/TweenAnimation.h"
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

class HoleEscapeEventInstance;
class PlayerProfileView;
class UIAnimator;
class UIStateToggle;

// One stage of the escape: players stand on it, and it sinks behind them.
class HoleEscapeStagePill : public UIComponent {
public:
  enum class PillState { Free, CurrentLevel, PreviousLevel, Sunken };
  struct WaterAnimationSettings {  // seconds by which each one differs from the others
    float DelayVariabilty = 0, DurationVariabilty = 0;
    void Describe(Fields&);
  };
  Ref<UIAnimator> EatStageAnimator() const { return m_eatStageAnimator; }  // hiding it, the stage is swallowed
  Ref<Transform> LocalPlayerAnchor() const { return m_localPlayerAnchor; }
  void SetupInstance(Ref<HoleEscapeEventInstance> instance) { m_holeEscapeEventInstance = std::move(instance); }
  void SetState(PillState);
  void CalculateAndSetState(int pillLevel, int currentLevel);
  void PlaceAvatar(const Ref<PlayerProfileView>& avatar, bool isLocalPlayer);
  void ResetAvailableAnchors();
  Ref<Transform> GetRandomPlayerAnchor();  // the same one whenever the same event has as many left
  void Describe(Fields&) override;

private:
  void OnCreated() override { ResetAvailableAnchors(); }
  void OnStarted() override;
  Ref<UIStateToggle> m_stateToggle;
  Ref<UIAnimator> m_eatStageAnimator;
  Ref<Transform> m_localPlayerAnchor;
  std::vector<Ref<Transform>> m_otherPlayersAnchors;
  std::vector<Ref<TweenAnimation>> m_waterAnimations;
  WaterAnimationSettings m_waterAnimationSettings;
  Ref<HoleEscapeEventInstance> m_holeEscapeEventInstance;
  std::vector<int> m_availableAnchors;
};

}  // namespace game
