/*
 * Shows a single reward and plays its multiplication. Initialize must come first: it stores the
 * reward and, for resources, the look that later formats the number. A completed video sends a
 * signal through SignalService, and the doubling views observe that signal while enabled, so the
 * button and the views need no reference to each other. The doubling itself waits, shows its
 * visuals and then has the reward view count up.
 */
#include "game/economy/RewardView.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/Reward.h"
#include "game/economy/SkinParameters.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIAnimator.h"

namespace game {

void RewardView::Describe(Fields& f) {
  f(NAMED(m_animator))(NAMED(m_icon))(NAMED(m_text))(NAMED(m_grade));
  UIComponent::Describe(f);
}

void RewardView::Initialize(const Ptr<IReward>& reward, const ResourceViewFactory& looks) {
  m_reward = reward;
  // A skin has no ResourceViewData, so this path leaves before m_look is assigned; MultiplyAmount
  // relies on an empty m_look to do nothing.
  if (const auto skin = reward.As<RewardSkin>(); skin && skin->Skin) {
    m_icon->sprite = skin->Skin->skinIcon;
    const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
    m_text->text = texts ? texts->GetTranslation(skin->Skin->holeName) : skin->Skin->id;
    return;
  }
  const auto currency = reward.As<RewardCurrency>();
  const auto score = reward.As<RewardLiveOpsTournamentsScore>();
  const ResourceViewData* look = currency ? looks.GetInventoryResource(currency->ResourceType())
                                 : score  ? looks.GetLiveOpsTournamentsResource(score->ResourceType())
                                          : nullptr;
  m_look = look;
  if (!look) return;
  // The big sprite serves ungraded views. With a grade set, Icon picks that grade's picture or
  // falls back to the small sprite.
  m_icon->sprite = look->spriteBig && m_grade == StoreRewardGrade::None ? look->spriteBig : look->Icon(m_grade);
  ShowAmount(reward->Amount());
}

// Needs m_look; both callers check it beforehand.
void RewardView::ShowAmount(int amount) { m_text->text = m_look->FormatAmount(amount); }

void RewardView::MultiplyAmount(int by, float seconds) {
  if (!m_look) return;  // a hole to wear
  const int from = m_reward->Amount();
  // The clone leaves the reward given to Initialize untouched. The product is formed in double
  // because int could overflow: 1,500,000,000 by 2 is 3,000,000,000, above the int limit of
  // 2,147,483,647.
  m_reward = m_reward->Clone(ToInt(double(from) * by));
  // m_reward already holds the new amount while the text is still counting towards it.
  Tween::To(Property<int>{this, [from] { return from; }, [this](int amount) { ShowAmount(amount); }}, m_reward->Amount(), seconds,
            {.clock = Clock::Unscaled});
}

void RewardView::BurstGains(const SceneObject& above) {
  // Views of skins and tournament scores are passed over.
  for (const Ref<RewardView>& view : above.GetAllBelow<RewardView>())
    if (const auto currency = view->m_reward.As<RewardCurrency>())
      CurrencyBarUIService::BurstFrom(currency->ResourceType(), view->Rectangle());
}

// ---- Twice as much

void DoubleRewardView::Describe(Fields& f) {
  f(NAMED(m_rewardView))(NAMED(m_multiplierVisuals))(NAMED(m_animateScaleOnDouble))(NAMED(m_animateTextOnDouble));
  f(NAMED(m_delayToMultiplyText))(NAMED(m_timeToAnimateText));
}

void DoubleRewardView::OnEnabled() {
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<DoubleRewardsVisualSignal>(this, &DoubleRewardView::OnDoubled);
}
void DoubleRewardView::OnDisabled() {
  // Removal names the same object and method as the registration in OnEnabled, and the two must
  // stay matched.
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<DoubleRewardsVisualSignal>(this, &DoubleRewardView::OnDoubled);
}

Task<> DoubleRewardView::AsyncShowMultiplierVisuals() {
  // The wait is bound to Lifetime(), and a true result leaves before any element is touched.
  if (co_await Quietly(Delay(m_delayToMultiplyText, Clock::Unscaled, Lifetime()))) co_return;
  m_multiplierVisuals->SetActive(true);
  if (m_animateScaleOnDouble) Tween::Punch(*m_rewardView->transform, 0.25f, 0.5f, 4, 0.6f, {.clock = Clock::Unscaled});
  // The delay, the punch and the count all use the unscaled clock, so they stay in step. A time of
  // 0 is passed when the text should not count.
  m_rewardView->MultiplyAmount(2, m_animateTextOnDouble ? m_timeToAnimateText : 0);
}

void RVDoubleRewardView::Describe(Fields& f) { f(NAMED(m_doubleRewardRVButton)); }
void RVDoubleRewardView::OnEnabled() { m_doubleRewardRVButton->OnRVCompleted.Add(this, &RVDoubleRewardView::OnRVCompleted); }
void RVDoubleRewardView::OnDisabled() { m_doubleRewardRVButton->OnRVCompleted.RemoveAll(this); }
void RVDoubleRewardView::OnRVCompleted(RVButton&, bool success) {
  const auto signals = ServiceLocator::FindGlobal<SignalService>();
  // An unsuccessful video sends nothing, so the amounts stay as they are.
  if (success && signals) signals->DispatchSignal<DoubleRewardsVisualSignal>();
}

}  // namespace game
