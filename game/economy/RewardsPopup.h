#pragma once
#include <deque>

#include "engine/motion/Sequence.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopups.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {
using namespace engine;

class RewardView;
class UIAnimator;

struct RewardsPopupParams : IUIScreenParams {
  RewardsClaim Claim;
};

// Shows rewards that the player has already.
class RewardsPopup : public UIPopupOf<RewardsPopupParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;
  static RewardsListParser::List Merged(const RewardsListParser::List&);  // to be shown: skins first, then a sum for each resource

protected:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnClosePreAnimation() override;
  void OnClosePostAnimation() override;
  virtual RewardContext ResolveContextForReward(const Ptr<IReward>&) const;
  Ref<RewardView> InstantiateViewForReward(const Ptr<IReward>&, Ref<Transform> parent) const;
  RewardsListParser::List m_mergedRewards;

private:
  Ref<Text> m_titleText;
};

// All of them, which pop up one after another.
class RewardsPopup_Grid : public RewardsPopup {
public:
  void Describe(Fields&) override;

protected:
  void OnOpenPreAnimation() override;

private:
  void OnConfigureWithParams() override;
  void OnOpenPostAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  RewardContext ResolveContextForReward(const Ptr<IReward>&) const override;

  Ref<Transform> m_rewardsContainer;
  Ref<Button> m_claimButton;
  float m_rewardsInitialDelay = 0.25f, m_rewardsChainDelay = 0.1f;
  float m_timeToLook = 0;  // then it closes by itself; 0: it waits for the button
  std::vector<Ref<RewardView>> m_rewardViews;
};

class RewardsPopup_Chest : public RewardsPopup_Grid {  // which comes first, and then what it held
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  float m_delayShowUI = 0, m_uiShowAnimationDuration = 0.5f;
  Ref<CanvasGroup> m_uiCanvas;
};
struct RewardsPopup_Gift : RewardsPopup_Chest {};

// One at a time; a tap brings the next.
class RewardsPopup_Sequential : public RewardsPopup {
public:
  void OpenNextReward() { Start(OpenNextRewardAsync()); }
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

private:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnBackButton() override { OpenNextReward(); }
  Task<> OpenNextRewardAsync();

  Ref<Transform> m_rewardAnchor;
  Ref<UIAnimator> m_rewardAnimator;
  Ref<Button> m_continueButton;
  float m_timeToLook = 0;  // at each, then the next one comes by itself; 0: it waits for the button
  Ref<RewardView> m_currentRewardView;
  std::deque<Ptr<IReward>> m_pendingRewards;
};

}  // namespace game
