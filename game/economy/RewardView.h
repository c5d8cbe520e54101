#pragma once
#include "engine/base/Task.h"
#include "engine/ui/UIComponent.h"
#include "game/economy/StoreRewardGrade.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {
using namespace engine;

struct DoubleRewardsVisualSignal;
struct IReward;
class RVButton;
struct ResourceViewData;
class ResourceViewFactory;
class UIAnimator;

// One reward: its picture, and how much or which it is.
class RewardView : public UIComponent {
public:
  void Initialize(const Ptr<IReward>&, const ResourceViewFactory&);
  Ptr<IReward> Reward() const { return m_reward; }
  Ref<UIAnimator> Animator() const { return m_animator; }
  void MultiplyAmount(int by, float seconds);  // counts up to it
  void Describe(Fields&) override;
  static void BurstGains(const SceneObject& above);  // right after them: they fly out of the views below it

private:
  void ShowAmount(int);
  Ptr<IReward> m_reward;
  const ResourceViewData* m_look = nullptr;  // in the factory's settings, which live as long as the run
  Ref<UIAnimator> m_animator;
  Ref<Image> m_icon;
  Ref<Text> m_text;
  StoreRewardGrade m_grade{};
};

// Beside a reward: doubles it before the player's eyes, once its video was seen.
class DoubleRewardView : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override { m_multiplierVisuals->SetActive(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDoubled(const DoubleRewardsVisualSignal&) { Start(AsyncShowMultiplierVisuals()); }
  Task<> AsyncShowMultiplierVisuals();
  Ref<RewardView> m_rewardView;
  Ref<SceneObject> m_multiplierVisuals;
  bool m_animateScaleOnDouble = true, m_animateTextOnDouble = true;
  float m_delayToMultiplyText = 0.2f, m_timeToAnimateText = 0.5f;
};

// Beside the button that doubles rewards: tells their views.
class RVDoubleRewardView : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRVCompleted(RVButton&, bool success);
  Ref<RVButton> m_doubleRewardRVButton;
};

}  // namespace game
