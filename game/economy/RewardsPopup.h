#pragma once
#include "engine/motion/Sequence.h"
#include "game/economy/RewardView.h"
#include "game/economy/RewardsClaim.h"
#include "game/ui/UIService.h"

namespace engine {
class Button;
}

namespace game {

struct RewardsPopupParams : IUIScreenParams {
  RewardsClaim Claim;
};

// Shows rewards, one after another, and grants them: by its button or however else it closes.
class RewardsPopup : public UIPopupOf<RewardsPopupParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;
  static RewardsListParser::List Merged(const RewardsListParser::List&);  // to be shown: skins first, then a sum for each resource

private:
  void OnConfigureWithParams() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnClosePostAnimation() override;
  void OnClaim();
  void ClaimRewards();
  void LiftCounters(bool lift);  // of what is given

  Ref<Transform> m_rewardsContainer;
  Ref<Text> m_titleText;
  Ref<Button> m_claimButton;
  float m_rewardsInitialDelay = 0.25f, m_rewardsChainDelay = 0.1f;
  std::vector<Ref<RewardView>> m_rewardViews;
  bool m_rewardsClaimed = true;
};

struct RewardsPopup_Chest : RewardsPopup {};
struct RewardsPopup_Gift : RewardsPopup {};

struct RewardsPopups {
  // Until it is closed. Where no popup can be shown, the rewards are granted at once.
  template <class TPopup> static Task<> Show(RewardsClaim claim) { return Show(TypeOf<TPopup>(), std::move(claim)); }
  static Task<> Show(const Type& popup, RewardsClaim);
};

}  // namespace game
