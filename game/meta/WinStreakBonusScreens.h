/*
 * Shows the steps of a win streak in a widget, an info popup and a gift screen. The widget and the
 * popup both draw a step through WinStreakBonusStepView, which splits it into an icon and two
 * booster views. The widget hands its play action on to the popup through
 * WinStreakBonusInfoPopupParams. The gift screen gets a step index, plays the bag prefab of that
 * step and closes itself.
 */
#pragma once
#include <functional>

#include "game/meta/WinStreakBonusBagScreenParams.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Image;
class LocalizedText;
class Slider;
class Text;
}  // namespace engine

namespace game {

class AnimatorWaitForAnimation;
class UIStateToggle;

class WinStreakBonusBoosterRewardView : public UIComponent {
public:
  void InitWithReward(const BoosterReward*);  // nullptr: it is not among them
  void Describe(Fields&) override;

private:
  Ref<Text> m_amountText;
};

// What one step brings.
class WinStreakBonusStepView : public UIComponent {
public:
  void SetupForStep(const Ptr<WinStreakBonusStepConfig>&, const WinStreakBonusVisualSettings::StepSettings*);
  void Describe(Fields&) override;

private:
  Ref<Image> m_icon;
  Ref<WinStreakBonusBoosterRewardView> m_biggerBoosterUI, m_sandglassBoosterUI;
};

// Before a match: how far the streak has come.
class WinStreakBonusWidget : public UIComponent {
public:
  enum class WidgetState { Unlocked, Locked };
  void SetupWidgetForCurrentStepAndLevel(bool isHardLevel, std::function<void()> infoPopupPlayButtonAction);
  // Can draw a step other than the current one; the index and the config have to belong together,
  // as they are not compared.
  void SetupWidgetForStepAndLevel(int stepIndex, const Ptr<WinStreakBonusStepConfig>&, bool isFeatureLocked, bool isHardLevel);
  void SetupWidgetForStep(int stepIndex, const Ptr<WinStreakBonusStepConfig>&);
  const WinStreakBonusVisualSettings::StepSettings* GetVisualSettingsForStep(int stepIndex) const;
  int GetMaxStep() const;
  virtual std::string GetTargetState(bool isFeatureLocked, bool isHardLevel) const;
  void OnInfoButtonClicked();
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  Ref<UIStateToggle> m_variantStateToggle;
  Ref<WinStreakBonusStepView> m_currentStepView;
  Ref<Slider> m_stepProgressBar;
  Ref<LocalizedText> m_stepProgressText, m_unlockInfoText;
  Ref<Button> m_infoButton;
  Ptr<WinStreakBonusService> m_winStreakBonusService;
  // Kept from the setup until the info button is clicked; empty is allowed.
  std::function<void()> m_infoPopupPlayButtonAction;
};

class WinStreakBonusWidgetWithDifficulty : public WinStreakBonusWidget {
public:
  // Keep this order: GetTargetState computes the value from the two flags.
  enum class WidgetState { Regular, RegularLocked, Hard, HardLocked };
  std::string GetTargetState(bool isFeatureLocked, bool isHardLevel) const override;
};

struct WinStreakBonusInfoPopupParams : IUIScreenParams {
  std::function<void()> OnPlayAction;  // none: the button leads back
};

class WinStreakBonusInfoPopup : public UIPopupOf<WinStreakBonusInfoPopupParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnPlay();
  std::vector<Ref<WinStreakBonusStepView>> m_stepViews;  // of the steps from 1 on: the first one brings nothing
  Ref<Button> m_playButton, m_closeButton;
  Ref<LocalizedText> m_playText;
};

// Sits on the root of a bag prefab, where the screen looks for it after Instantiate.
class WinStreakBonusBagUI : public Component {
public:
  Ref<AnimatorWaitForAnimation> AnimatorWait;
  void Describe(Fields&) override;
};

// The gift of a streak opens, while the match waits.
class WinStreakBonusBagScreen : public UIPopupOf<WinStreakBonusBagScreenParams> {
public:
  // Back does nothing, as PlayAndClose closes the screen itself.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::None; }
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  // Ends the waits of PlayAndClose and keeps it from closing a finalized screen.
  void OnFinalize() override { m_cancellationTokenSource.Cancel(); }
  Task<> PlayAndClose();
  Ref<Transform> m_content;
  // Null when the step has no bag prefab; the screen then closes once it has opened.
  Ref<WinStreakBonusBagUI> m_bagUI;
  CancelSource m_cancellationTokenSource;
};

}  // namespace game
