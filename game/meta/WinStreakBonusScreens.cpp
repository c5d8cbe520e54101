/*
 * Draws the win streak in the widget, the info popup and the gift screen. WinStreakBonusService
 * supplies the current step, the step configs and the visuals; the widget reads them at setup and
 * passes them down to a step view, which gives each of its two booster views the matching reward
 * or null. The popup uses the same step views for the steps from 1 on. The gift screen creates the
 * bag of its step, waits for the animation and closes itself.
 */
#include "game/meta/WinStreakBonusScreens.h"

#include "engine/base/Wait.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/core/AnimatorExtensions.h"
#include "game/core/ServiceLocator.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

static std::string Number(int number) { return NumberFormattingUtils::FormatNumber(number); }

void WinStreakBonusBoosterRewardView::Describe(Fields& f) {
  f(NAMED(m_amountText));
  UIComponent::Describe(f);
}

// A null reward dims the view to 0.3 and hides the amount, so the place of the booster stays
// visible.
void WinStreakBonusBoosterRewardView::InitWithReward(const BoosterReward* reward) {
  if (const Ref<CanvasGroup> all = Get<CanvasGroup>()) all->alpha = reward ? 1 : 0.3f;
  if (!m_amountText) return;
  m_amountText->object->SetActive(reward);
  if (reward) m_amountText->text = "+" + Number(reward->Amount);
}

// ---- A step

void WinStreakBonusStepView::Describe(Fields& f) {
  f(NAMED(m_icon))(NAMED(m_biggerBoosterUI))(NAMED(m_sandglassBoosterUI));
  UIComponent::Describe(f);
}

// Either argument may be null: no config dims both boosters, no visuals hides the icon.
void WinStreakBonusStepView::SetupForStep(const Ptr<WinStreakBonusStepConfig>& stepConfig,
                                          const WinStreakBonusVisualSettings::StepSettings* stepVisuals) {
  if (m_icon) {
    m_icon->object->SetActive(stepVisuals && stepVisuals->Icon);
    if (stepVisuals && stepVisuals->Icon) m_icon->sprite = stepVisuals->Icon;
  }
  const auto show = [&](const Ref<WinStreakBonusBoosterRewardView>& view, BoosterType type) {
    if (!view) return;
    // The first reward of a type wins; a second one of the same type is not shown.
    const BoosterReward* found = nullptr;
    if (stepConfig)
      for (const BoosterReward& reward : stepConfig->BoosterRewards)
        if (!found && reward.BoosterType == type) found = &reward;
    view->InitWithReward(found);
  };
  show(m_biggerBoosterUI, BoosterType::Bigger);
  show(m_sandglassBoosterUI, BoosterType::Sandglass);
}

// ---- The widget

void WinStreakBonusWidget::Describe(Fields& f) {
  f(NAMED(m_variantStateToggle))(NAMED(m_currentStepView))(NAMED(m_stepProgressBar))(NAMED(m_stepProgressText))(NAMED(m_unlockInfoText));
  f(NAMED(m_infoButton));
  UIComponent::Describe(f);
}

void WinStreakBonusWidget::OnCreated() { m_winStreakBonusService = ServiceLocator::FindGlobal<WinStreakBonusService>(); }
// Paired with OnDisabled, so enabling the widget again does not add a second handler.
void WinStreakBonusWidget::OnEnabled() {
  if (m_infoButton) m_infoButton->clicked.Add(this, &WinStreakBonusWidget::OnInfoButtonClicked);
}
void WinStreakBonusWidget::OnDisabled() {
  if (m_infoButton) m_infoButton->clicked.RemoveAll(this);
}

void WinStreakBonusWidget::SetupWidgetForCurrentStepAndLevel(bool isHardLevel, std::function<void()> infoPopupPlayButtonAction) {
  m_infoPopupPlayButtonAction = std::move(infoPopupPlayButtonAction);
  // Asked again, since OnCreated may not have run or may have found no service.
  if (!m_winStreakBonusService) m_winStreakBonusService = ServiceLocator::FindGlobal<WinStreakBonusService>();
  if (!m_winStreakBonusService) return object->SetActive(false);
  WinStreakBonusService& streak = *m_winStreakBonusService;
  SetupWidgetForStepAndLevel(streak.CurrentStep(), streak.CurrentStepConfig(), streak.IsLocked(), isHardLevel);
  if (m_unlockInfoText) m_unlockInfoText->Show("TXT_WIN_STREAK_UNLOCK", {Number(streak.Config->UnlockAtLevel)});
}

void WinStreakBonusWidget::SetupWidgetForStepAndLevel(int stepIndex, const Ptr<WinStreakBonusStepConfig>& stepConfig, bool isFeatureLocked,
                                                      bool isHardLevel) {
  SetupWidgetForStep(stepIndex, stepConfig);
  // GetTargetState is virtual, so the subclass can bring in the difficulty without a setup of its
  // own.
  if (m_variantStateToggle) m_variantStateToggle->SetState(GetTargetState(isFeatureLocked, isHardLevel));
}

void WinStreakBonusWidget::SetupWidgetForStep(int stepIndex, const Ptr<WinStreakBonusStepConfig>& stepConfig) {
  if (m_currentStepView) m_currentStepView->SetupForStep(stepConfig, GetVisualSettingsForStep(stepIndex));
  if (m_stepProgressBar) {
    m_stepProgressBar->min = 0;
    m_stepProgressBar->max = float(GetMaxStep());
    m_stepProgressBar->SetValue(float(stepIndex));
  }
  // The text shows its own phrase again, only with new numbers.
  if (m_stepProgressText) m_stepProgressText->Show(m_stepProgressText->phrase, {Number(stepIndex), Number(GetMaxStep())});
}

const WinStreakBonusVisualSettings::StepSettings* WinStreakBonusWidget::GetVisualSettingsForStep(int stepIndex) const {
  return m_winStreakBonusService && m_winStreakBonusService->VisualSettings
             ? m_winStreakBonusService->VisualSettings->GetSettingsForStep(stepIndex)
             : nullptr;
}

// Steps count from 0: with 4 of them the last is 3, so step 3 fills the bar. Without the service
// it is taken as 3.
int WinStreakBonusWidget::GetMaxStep() const { return m_winStreakBonusService ? m_winStreakBonusService->StepsCount() - 1 : 3; }

// The toggle gets its state by the enumerator's name, so renaming one changes what it is asked
// for.
std::string WinStreakBonusWidget::GetTargetState(bool isFeatureLocked, bool) const {
  return EnumName(isFeatureLocked ? WidgetState::Locked : WidgetState::Unlocked);
}

// The lock adds 1 and the difficulty 2, so a locked hard level gives 3, HardLocked, and an open
// hard one 2, Hard. WidgetState here is the enum of this class, not that of the base.
std::string WinStreakBonusWidgetWithDifficulty::GetTargetState(bool isFeatureLocked, bool isHardLevel) const {
  return EnumName(WidgetState(int(isFeatureLocked) + 2 * int(isHardLevel)));
}

void WinStreakBonusWidget::OnInfoButtonClicked() {
  if (const auto ui = ServiceLocator::FindGlobal<UIService>())
    ui->OpenScreen<WinStreakBonusInfoPopup>({{}, m_infoPopupPlayButtonAction}, UILayer::Popups);
}

// ---- What it is about

void WinStreakBonusInfoPopup::Describe(Fields& f) {
  f(NAMED(m_stepViews))(NAMED(m_playButton))(NAMED(m_playText))(NAMED(m_closeButton));
  UIPopupOf::Describe(f);
}

void WinStreakBonusInfoPopup::OnInitialize() {
  if (m_closeButton) m_closeButton->clicked.Add(this, &WinStreakBonusInfoPopup::Close);
}

void WinStreakBonusInfoPopup::OnOpenPreAnimation() {
  m_playText->Show(ScreenParams().OnPlayAction ? "TXT_BUTTON_PLAY" : "TXT_BUTTON_GOT_IT");
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  // View i shows step i + 1: with 4 steps, views 0 to 2 are used and the rest hidden.
  for (int i = 0; i < int(m_stepViews.size()); ++i) {
    const bool exists = streak && i + 1 < streak->StepsCount();
    m_stepViews[i]->object->SetActive(exists);
    if (exists) m_stepViews[i]->SetupForStep(streak->GetConfigForStep(i + 1), nullptr);
  }
}

// The play button answers only while the popup has focus; the close button is bound once in
// OnInitialize.
void WinStreakBonusInfoPopup::OnGetFocus() { m_playButton->clicked.Add(this, &WinStreakBonusInfoPopup::OnPlay); }
void WinStreakBonusInfoPopup::OnLoseFocus() { m_playButton->clicked.RemoveAll(this); }
// A given action runs alone; closing the popup is not done here.
void WinStreakBonusInfoPopup::OnPlay() { ScreenParams().OnPlayAction ? ScreenParams().OnPlayAction() : Close(); }

// ---- The gift opens

void WinStreakBonusBagUI::Describe(Fields& f) { f("animatorWait", AnimatorWait); }

void WinStreakBonusBagScreen::Describe(Fields& f) {
  f(NAMED(m_content));
  UIPopupOf::Describe(f);
}

void WinStreakBonusBagScreen::OnOpenPreAnimation() {
  const auto streak = ServiceLocator::FindGlobal<WinStreakBonusService>();
  const auto* look = streak && streak->VisualSettings ? streak->VisualSettings->GetSettingsForStep(ScreenParams().StepIndex) : nullptr;
  // The bag of an earlier opening goes first, else two would hang under m_content.
  if (m_bagUI) Destroy(m_bagUI->object);
  m_bagUI = look && look->BagAnimationPrefab ? Instantiate(look->BagAnimationPrefab, {.parent = m_content})->Get<WinStreakBonusBagUI>()
                                             : Ref<WinStreakBonusBagUI>();
  Start(PlayAndClose());
}

// The match goes on when it has closed, so it closes whatever happens.
Task<> WinStreakBonusBagScreen::PlayAndClose() {
  const Token token = m_cancellationTokenSource;
  // This was started before the opening animation, so it waits for the screen to be open. The
  // check of IsAlive ends the wait for a screen that goes away before that.
  if (co_await Quietly(Until([this] { return !IsAlive() || IsOpen(); }, token))) co_return;
  try {
    if (m_bagUI && m_bagUI->AnimatorWait) co_await Quietly(m_bagUI->AnimatorWait->StartAndWaitForAnimation(token));
  } catch (...) {
    Report(std::current_exception(), "the gift of a win streak");
  }
  // Looked at again, because the screen may have been finalized during the animation, and
  // OnFinalize cancels the token.
  if (IsAlive() && !token.IsCancelled()) Close();
}

}  // namespace game
