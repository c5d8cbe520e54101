/*
 * Declares the popup that shows the reward cycle, and the element that shows one day of it. The
 * popup holds the service, prefabs and containers; an element is given its state, day and rewards
 * through setters and doesn't read the service itself. The plain button and the video button have
 * separate handlers, and claiming runs as a task.
 */
#pragma once
#include "game/economy/DailyRewardsService.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class RVButton;
class UIStateToggle;

// One day of the cycle.
class DailyRewardsPopupElement : public UIComponent {
public:
  void SetState(const std::string& name);  // "Default", "Active" or "Claimed"
  void SetDate(int day);
  void AddRewards(const RewardsListParser::List&);  // currencies only
  void Describe(Fields&) override;

private:
  Ref<UIStateToggle> m_uiStates;
  Ref<Text> m_dayText;
  Ref<Transform> m_rewardsContainer;
  RewardContext m_rewardContext = RewardContext::CurrencySlot;
};

// All days, with today's gift to claim, or to double for a video.
class DailyRewardsPopup : public UIPopup {
public:
  static constexpr const char *NextRewardLocalizationKey = "TXT_DAILY_NEXT", *AllRewardsClaimedLocalizationKey = "TXT_DAILY_ALL_CLAIMED";
  // Inside this class the bare name BackButtonAction means the method, so the type needs its
  // namespace in front.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnClosePreAnimation() override;
  void OnClosePostAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  // Start launches the task and the click handler returns at once, so the claim may still be
  // running while the popup receives other events.
  void OnClaim() { Start(Claim({UserAction::Claim, 1, {}})); }
  void OnRVClaim(RVButton&, bool success);
  Task<> Claim(RewardsTransactionInfo);
  void Setup();
  void SetNextTarget(bool pendingClaim, Duration timeTillNext);
  std::string GetElementState(int index) const;

  Ref<SceneObject> m_dailyRewardElementPrefab, m_dailyRewardLastDayElementPrefab;
  Ref<Transform> m_dailyRewardsContainer, m_dailyRewardsLastDayContainer;
  Ref<SceneObject> m_claimButtonsContainer;
  Ref<Text> m_timeTillNextRewardText, m_moreRewardsNext;
  Ref<Button> m_claimButton, m_closeButton;
  Ref<RVButton> m_rvClaimButton;
  Ptr<DailyRewardsService> m_service;
  bool m_isClaiming = false;
};

}  // namespace game
