/*
 * Declares the base that holds a screen's state and flags, and the templates that add typed
 * parameters and popup behaviour to it. The public Notify calls are final and drive the state,
 * while subclasses act through the protected hooks. Parameters arrive by ConfigureWithParams,
 * which stores them for ScreenParams before its own hook runs.
 */
#pragma once
#include <functional>

#include "engine/ui/UIComponent.h"
#include "game/ui/IUIScreen.h"

namespace game {

class EmptyGraphic;
class UIAnimator;

// A screen or popup on its template's root. Subclasses override the hooks; an error in one is reported and goes no further.
class UIScreenBase : public UIComponent, public virtual IUIScreen {
public:
  std::string ScreenId() const final;  // its class
  UIScreenState State() const final { return m_state; }
  UILayer Layer() const final { return m_layer; }
  void SetLayer(UILayer layer) final { m_layer = layer; }
  Ref<SceneObject> GetSceneObject() const final { return object; }
  bool CloseOtherScreensOnOpen() const final { return m_closeOtherScreensOnOpen; }
  bool IsInitialized() const final { return m_isInitialized; }
  bool IsConfigured() const final { return m_isConfigured; }
  // Closing does not count as open; PlayOpen and NotifyCloseAsync rely on this when they resume
  // after an animation.
  bool IsOpen() const final { return m_state == UIScreenState::Foreground || m_state == UIScreenState::Background; }
  bool IsFocused() const final { return m_state == UIScreenState::Foreground; }
  // True from NotifyReady until the next closing begins.
  bool IsReady() const final { return m_isReady; }
  bool IsFinalized() const final { return m_isFinalized; }
  void Initialize() override;
  Task<> NotifyOpenAsync() final;
  void NotifyGetFocus() final;
  void NotifyReady() final;
  // Ten calls before the next OnLateFrame still give one OnRefresh; getting focus sets the same
  // flag.
  void Refresh() final { m_needsRefresh = true; }
  void NotifyLoseFocus() final;
  Task<> NotifyCloseAsync() final;
  void NotifyBackButtonPressed() final;
  void Dispose() final;
  void Close();  // through the screen service, like everybody else
  void Describe(Fields&) override;

protected:
  virtual void OnInitialize() {}
  // An exception here skips the show animation and OnOpenPostAnimation.
  virtual void OnOpenPreAnimation() {}
  virtual void OnOpenPostAnimation() {}
  virtual void OnGetFocus() {}
  virtual void OnLoseFocus() {}
  virtual void OnReady() {}
  virtual void OnRefresh() {}
  // An exception here skips the hide animation.
  virtual void OnClosePreAnimation() {}
  // Runs when the state is already Closed but before the object is switched off, and not at all if
  // the screen was opened again meanwhile.
  virtual void OnClosePostAnimation() {}
  virtual void OnFinalize() {}
  virtual void OnBackButton() {}
  void OnLateFrame() override;
  static constexpr float TimeToLook = 2;                             // at what needs no answer, in seconds
  Task<> WhenLeftAlone(float seconds, std::function<void()> leave);  // whoever wants to look longer touches it

  // Runs a hook; what: "opening screen ", then: the rest of the error line.
  void Guarded(const char* what, const char* then, const std::function<void()>& hook);
  bool m_isConfigured = false;
  bool m_closeOtherScreensOnOpen = true;

private:
  void ReportError(std::exception_ptr, const char* what, const char* then) const;
  void RaiseInputBlocker();
  void RemoveInputBlocker();
  Task<> PlayOpen();
  Task<> PlayClose();
  Ref<UIAnimator> m_animator;
  UIScreenState m_state = UIScreenState::None;
  UILayer m_layer = UILayer::Default;
  bool m_isInitialized = false, m_isReady = false, m_isFinalized = false;
  bool m_needsRefresh = false, m_needsToMoveToTop = false;
  Ref<EmptyGraphic> m_inputBlockerGraphic;
};

// TParams needs a default constructor, as the parameters exist before anyone sets them.
template <class TParams> class UIScreenOf : public UIScreenBase, public IUIScreenWith<TParams> {
public:
  using Params = TParams;
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreenOrExitGame; }
  bool BlockInputOnLoseFocus() const override { return false; }
  const TParams& ScreenParams() const override { return m_params; }
  void ConfigureWithParams(TParams params) final {
    m_params = std::move(params);
    // Set before the hook, so the screen counts as configured even when OnConfigureWithParams
    // throws.
    m_isConfigured = true;
    Guarded("configuring screen ",
            " with parameters.\nThis may cause the screen to not be configured properly, so please check the logs for more details.",
            [this] { OnConfigureWithParams(); });
  }

protected:
  virtual void OnConfigureWithParams() {}

private:
  // ScreenParams returns a reference to this, so a later ConfigureWithParams changes what a kept
  // reference shows.
  TParams m_params{};
};
using UIScreen = UIScreenOf<UIScreenEmptyParameters>;

template <class TParams> class UIPopupOf : public UIScreenOf<TParams> {  // leaves the other screens open
public:
  // The base depends on TParams, so the member is found only through this->; being inherited, it
  // can be set in the body but not in an initializer list.
  UIPopupOf() { this->m_closeOtherScreensOnOpen = false; }
};
using UIPopup = UIPopupOf<UIScreenEmptyParameters>;

}  // namespace game
