#pragma once
#include "game/economy/ResourceViewFactory.h"
#include "game/ui/UIAnimator.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// One reward: its picture, and how much or which it is.
class RewardView : public UIComponent {
public:
  void Initialize(const Ptr<IReward>&, const ResourceViewFactory&);
  Ptr<IReward> Reward() const { return m_reward; }
  Ref<UIAnimator> Animator() const { return m_animator; }
  void Describe(Fields&) override;

private:
  Ptr<IReward> m_reward;
  Ref<UIAnimator> m_animator;
  Ref<Image> m_icon;
  Ref<Text> m_text;
};

}  // namespace game
