/*
 * Declares the popup shown when a refillable currency has run out, and the reward item it spawns.
 * The screen's params bring the price, the reward and a callback, and Tell passes the outcome to
 * that callback. A click on the currency button starts Buy as a task, while the video button and
 * the timer report through handlers of their own. Subclasses vary it through the protected virtual
 * methods.
 */
#pragma once
#include <functional>

#include "engine/base/DateTime.h"
#include "game/economy/MissingRefillableCurrencyPopupParams.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class AnimatorWaitForAnimation;
class CurrencyView;
class InventoryService;
class RVButton;
class RefillableResourceService;
class TimerView;
class UIService;
class UIStateToggle;

// What a refill gives, as it comes in.
class RefillableCurrencyReward : public Component {
public:
  Ref<AnimatorWaitForAnimation> Animation;
  void Initialize(int amount);
  void Describe(Fields&) override;

private:
  Ref<Text> m_amountText;
};

// There is none left to play with: the player waits, pays for all, or watches a video for one.
class MissingRefillableCurrencyPopup : public UIPopupOf<MissingRefillableCurrencyPopupParams> {
public:
  static constexpr const char *UI_STATE_ADS = "Ads", *UI_STATE_CURRENCY = "Currency", *UI_STATE_CURRENCYANDADS = "CurrencyAndAds";
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

protected:
  // Does nothing here, so the base popup sets no tracking id of its own; a subclass passes its id
  // to TrackRV.
  virtual void SetRVTracking() {}
  virtual void OnCurrencyButtonClicked() { Start(Buy()); }
  virtual Ref<RefillableCurrencyReward> SpawnReward();
  void TrackRV(const char* id);
  Ref<RVButton> m_rvButton;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnClosePostAnimation() override;
  // Buy and PurchaseRefill are tasks that can outlast a click, so the cancel source is triggered
  // when the screen is finalized.
  void OnFinalize() override { m_cancellationTokenSource.Cancel(); }
  bool SetRefillCost(const Ptr<IReward>&);
  void LiftCounters();  // of all that matters here
  void EnableButtons(bool enable);
  void StartTimer();
  Task<> Buy();
  Task<> PurchaseRefill(Ptr<RewardCurrency> price);
  void OnRVButtonClicked(RVButton&);
  void OnRVCompleted(RVButton&, bool success);
  void OnTimerUpdated(ResourceType, std::optional<Duration>);
  void OnTimeOut(ResourceType);
  void Tell(bool success) const {
    // The callback is optional, and calling an empty std::function throws, hence the test.
    if (ScreenParams().PurchaseResult) ScreenParams().PurchaseResult(success);
  }

  Ref<Button> m_closeButton, m_currencyButton;
  Ref<CurrencyView> m_currencyView;
  Ref<TimerView> m_timerView;
  Ref<UIStateToggle> m_stateToggle;
  Ref<Text> m_refillAmountText;  // beside the price
  Ref<SceneObject> m_rewardPrefab;
  Ref<Transform> m_rewardsParent;
  Ptr<UIService> m_uiService;
  Ptr<RefillableResourceService> m_refillableResourceService;
  Ptr<InventoryService> m_inventoryService;
  Ptr<RewardCurrency> RefillCost, m_refillReward;
  bool m_hasRefillCost = false;
  CancelSource m_cancellationTokenSource;
};

// Differs from the base only in the id under which its videos are tracked.
class MissingLivesPopup : public MissingRefillableCurrencyPopup {
  void SetRVTracking() override { TrackRV("lives_for_rv_level_start"); }
};

class MissingEnergyPopup : public MissingRefillableCurrencyPopup {
  void SetRVTracking() override { TrackRV("energy_for_rv_level_start"); }
};

}  // namespace game
