/*
 * Takes a screen through opening, focus, closing and disposal, and runs the subclass hooks on the
 * way so that their errors are logged rather than passed on. Changes of state are made before the
 * matching hook or animation, so that code running meanwhile sees the new state. PlayOpen and
 * PlayClose join the hooks to the animator, and their callers catch what these throw. Refreshing
 * and moving to the top are only noted at first and carried out in OnLateFrame.
 */
#include "game/ui/UIScreen.h"

#include "engine/base/Wait.h"
#include "engine/device/Input.h"
#include "engine/render/Curtain.h"
#include "engine/ui/LatestTouch.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/system/Brindle.h"
#include "game/ui/EmptyGraphic.h"
#include "game/ui/RestGuard.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"

namespace game {

static constexpr const char* OpenError = ".\nThis may cause the screen to not open properly, so please check the logs for more details.";
static constexpr const char* CloseError = ".\nThis may cause the screen to not close properly, so please check the logs for more details.";

void UIScreenBase::Describe(Fields& fields) { fields(NAMED(m_animator))(NAMED(m_closeOtherScreensOnOpen)); }

std::string UIScreenBase::ScreenId() const { return GetType().name; }

void UIScreenBase::ReportError(std::exception_ptr error, const char* what, const char* then) const {
  Brindle::LogException(error);
  LogChannels::UI.LogException(error);
  LogChannels::UI.LogError(std::string("Caught Exception while ") + what + ScreenId() + then);
}

// Catches what the hook throws before it returns; a failure in a task the hook has merely started
// does not arrive here.
void UIScreenBase::Guarded(const char* what, const char* then, const std::function<void()>& hook) {
  try {
    hook();
  } catch (...) {
    ReportError(std::current_exception(), what, then);
  }
}

// ---- Its life

void UIScreenBase::Initialize() {
  LogChannels::UI.Assert(!m_isInitialized, "Screen \"" + ScreenId() + "\" has already been initialized!");
  // Set before the hook, so a screen whose OnInitialize throws still counts as initialized.
  m_isInitialized = true;
  Guarded("initializing screen ", ".\nThis may cause the screen to not initialize properly, so please check the logs for more details.",
          [this] { OnInitialize(); });
}

Task<> UIScreenBase::PlayOpen() {
  OnOpenPreAnimation();
  // Behind a closed curtain the animation could not be seen, so it is skipped.
  const bool isHidden = bool(Curtain::closed);
  const Task<> show = m_animator ? m_animator->ForceShowAsync(isHidden) : Task<>();
  if (!isHidden && !HasLatestTouchClicked()) object->Add<RestGuard>();
  co_await show;
  // The screen may have been closed during the animation, and then this hook no longer applies.
  if (IsOpen()) OnOpenPostAnimation();
}

Task<> UIScreenBase::NotifyOpenAsync() {
  object->SetActive(true);
  m_state = UIScreenState::Background;
  std::exception_ptr error;
  try {
    co_await PlayOpen();
  } catch (...) {
    error = std::current_exception();
  }
  // The state is not rolled back: after a failed opening the screen is still active and counts as
  // open.
  if (error) ReportError(error, "opening screen ", OpenError);
}

void UIScreenBase::NotifyGetFocus() {
  m_state = UIScreenState::Foreground;
  Guarded("getting focus on screen ", ".\nThis may cause the screen to not get focus properly, so please check the logs for more details.",
          [this] {
            RemoveInputBlocker();
            OnGetFocus();
          });
  // Outside the guarded part, so both happen even when OnGetFocus throws.
  m_needsRefresh = m_needsToMoveToTop = true;
}

void UIScreenBase::NotifyReady() {
  m_isReady = true;
  Guarded("notifying screen ", " is ready.\nThis may cause the screen to not be ready properly, so please check the logs for more details.",
          [this] { OnReady(); });
}

void UIScreenBase::NotifyLoseFocus() {
  m_state = UIScreenState::Background;
  Guarded("losing focus on screen ", ".\nThis may cause the screen to not lose focus properly, so please check the logs for more details.",
          [this] {
            OnLoseFocus();
            RaiseInputBlocker();
          });
}

Task<> UIScreenBase::PlayClose() {
  OnClosePreAnimation();
  if (m_animator) co_await m_animator->ForceHideAsync(m_animator->State() == UIAnimatorState::Hidden);  // else it would show up once more
}

Task<> UIScreenBase::NotifyCloseAsync() {
  m_isReady = false;
  m_state = UIScreenState::Closing;
  std::exception_ptr error;
  try {
    co_await PlayClose();
  } catch (...) {
    error = std::current_exception();
  }
  // An error does not stop the closing: the steps below still bring the screen to Closed and
  // switch it off.
  if (error) ReportError(error, "closing screen ", CloseError);
  // A new opening forces a show on the same animator, which ends the wait above early. Going on
  // from here would mark the reopened screen as closed and switch it off.
  if (IsOpen()) co_return;  // opened again meanwhile
  m_state = UIScreenState::Closed;
  Guarded("closing screen ", CloseError, [this] { OnClosePostAnimation(); });
  // The object may have been destroyed during the animation or in the hook.
  if (object) object->SetActive(false);
}

void UIScreenBase::NotifyBackButtonPressed() {
  Guarded("handling back button on screen ",
          ".\nThis may cause the screen to not handle back button properly, so please check the logs for more details.",
          [this] { OnBackButton(); });
}

void UIScreenBase::Dispose() {
  LogChannels::UI.Assert(!m_isFinalized, "Screen \"" + ScreenId() + "\" has already been finalized!");
  m_isFinalized = true;
  Guarded("finalizing screen ", ".\nThis may cause the screen to not finalize properly, so please check the logs for more details.",
          [this] { OnFinalize(); });
}

void UIScreenBase::Close() { ServiceLocator::Global()->Get<UIService>()->CloseScreen(Ref<IUIScreen>(this)); }

// Calls leave once the time is up, unless the screen loses focus or any input is held before that;
// then the wait ends for good and leave is not called. With 2 seconds, a wait begun at 100 ends at
// 102, in unscaled time, so a slowed or paused game does not stretch it.
Task<> UIScreenBase::WhenLeftAlone(float seconds, std::function<void()> leave) {
  const double end = Time::unscaledNow + seconds;
  bool isTouched = false;
  // The touch is tested first, so it wins over a deadline reached in the same check.
  const auto isOver = [&] { return (isTouched = !IsFocused() || Input::AnyHeld()) || Time::unscaledNow >= end; };
  // Quietly gives true when the screen's lifetime ended the wait, and then leave must not run.
  if (!co_await Quietly(Until(isOver, Lifetime())) && !isTouched) leave();
}

void UIScreenBase::OnLateFrame() {
  // The flag is cleared before the hook runs, so a Refresh called inside OnRefresh is kept for the
  // next frame.
  if (std::exchange(m_needsRefresh, false))
    Guarded("refreshing screen ", ".\nThis may cause the screen to not refresh properly, so please check the logs for more details.",
            [this] { OnRefresh(); });
  if (std::exchange(m_needsToMoveToTop, false) && transform->Parent()) transform->SetSiblingIndex(transform->Parent()->ChildCount());
}

// ---- In the background its controls may be out of reach.

void UIScreenBase::RaiseInputBlocker() {
  if (!BlockInputOnLoseFocus()) return;
  // Made at the first loss of focus, afterwards only switched on and off.
  if (!m_inputBlockerGraphic) m_inputBlockerGraphic = object->Add<EmptyGraphic>();
  m_inputBlockerGraphic->catchesTouch = m_inputBlockerGraphic->coversChildren = true;
  m_inputBlockerGraphic->SetEnabled(true);
}

void UIScreenBase::RemoveInputBlocker() {
  if (BlockInputOnLoseFocus() && m_inputBlockerGraphic) m_inputBlockerGraphic->SetEnabled(false);
}

}  // namespace game
