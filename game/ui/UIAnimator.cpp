/*
 * Plays show and hide sequences on an interface object and passes each request on to the animators
 * linked to it. The public calls end in ShowWithTriggered or HideWithTriggered, which check the
 * state, pause the other sequences and hand over to Play. Shows and hides share one cancel source,
 * renewed by Play, so a newer request ends the older wait, and Play's result tells the caller
 * whether it may still settle the state. A set of animators already reached travels with the
 * request and stops loops between them.
 */
#include "game/ui/UIAnimator.h"

#include "engine/base/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "game/ui/UIAnimationLogger.h"

namespace game {

using enum UIAnimatorState;

CanvasGroup& UIAnimator::CanvasGroup() {
  if (const Ref<engine::CanvasGroup> group = Get<engine::CanvasGroup>()) return *group;
  return *object->Add<engine::CanvasGroup>();
}

Task<> UIAnimator::ShowAsync(bool skipAnimation) { return ShowWithTriggered(!skipAnimation, false, std::make_shared<Animators>()); }

Task<> UIAnimator::ForceShowAsync(bool skipAnimation) { return ShowWithTriggered(!skipAnimation, true, std::make_shared<Animators>()); }

Task<> UIAnimator::HideAsync(bool skipAnimation) { return HideWithTriggered(!skipAnimation, false, std::make_shared<Animators>()); }

Task<> UIAnimator::ForceHideAsync(bool skipAnimation) { return HideWithTriggered(!skipAnimation, true, std::make_shared<Animators>()); }

Task<> UIAnimator::ToggleAsync(bool skipAnimation) {
  // Undefined counts as not visible, so without this the first toggle of an active object would
  // show it instead of hiding it.
  FigureOutInitialStateIfNeeded();
  return IsVisible() ? HideAsync(skipAnimation) : ShowAsync(skipAnimation);
}

Task<> UIAnimator::ShowWithTriggered(bool animate, bool restart, std::shared_ptr<Animators> triggered) {
  if (IsTriggeredTwice(*triggered)) co_return;
  DebugLog("SHOW");
  FigureOutInitialStateIfNeeded();
  // A running show is left alone unless the request both restarts and animates; otherwise the
  // second caller returns at once, without events and without waiting for the end.
  if (m_state == Showing && !(restart && animate)) co_return;
  // Saving does nothing after the first time, so the restore brings back the resting values even
  // when a hide was stopped halfway.
  SaveOriginalValues();
  RestoreOriginalValues();
  if (m_state == Visible && !restart) {
    ShowSequence.OnPreAnimation.Raise(this);
    ShowSequence.OnPostAnimation.Raise(this);
    co_return;
  }

  // Set before the wait, so that a request coming during the animation finds Showing.
  m_state = Showing;
  HideSequence.Pause();
  LoopSequence.Pause();
  ShowSequence.RecreateIfNeeded(*this);
  object->SetActive(true);
  SetInteractive(true);
  if (co_await Play(ShowSequence, &UIAnimator::ShowWithTriggered, animate, triggered)) {
    m_state = Visible;
    LoopSequence.Launch(*this);
  }
  // Also raised when a newer request has cut this one short, so that listeners still hear of an
  // end.
  if (!IsGoing()) ShowSequence.OnPostAnimation.Raise(this);
}

Task<> UIAnimator::HideWithTriggered(bool animate, bool restart, std::shared_ptr<Animators> triggered) {
  if (IsTriggeredTwice(*triggered)) co_return;
  DebugLog("HIDE");
  FigureOutInitialStateIfNeeded();
  if (m_state == Hiding && !(restart && animate)) co_return;
  SaveOriginalValues();
  if (m_state == Hidden && !restart) {
    HideSequence.OnPreAnimation.Raise(this);
    HideSequence.OnPostAnimation.Raise(this);
    co_return;
  }

  // A forced hide of a hidden object switches it on and plays from its original look. From Visible
  // or Showing the current values stay, so the hide goes on from where a show had got to.
  if (!IsVisible()) {
    object->SetActive(true);
    RestoreOriginalValues();
  }
  m_state = Hiding;
  ShowSequence.Pause();
  LoopSequence.Pause();
  HideSequence.RecreateIfNeeded(*this);
  if (co_await Play(HideSequence, &UIAnimator::HideWithTriggered, animate, triggered)) {
    m_state = Hidden;
    if (RestoreOriginalValuesAfterHide) RestoreOriginalValues();
    if (!KeepInteractiveAfterHide) SetInteractive(false);
    if (DisableAfterHide) object->SetActive(false);
  }
  if (!IsGoing()) HideSequence.OnPostAnimation.Raise(this);
}

Task<bool> UIAnimator::Play(UIAnimationSequence& sequence, Call call, bool animate, std::shared_ptr<Animators> triggered) {
  sequence.OnPreAnimation.Raise(this);
  m_asyncCTS.Renew({Lifetime()});
  // Kept as a local token, because m_asyncCTS belongs to the next request as soon as that renews
  // it.
  const Token token = m_asyncCTS;
  std::vector<Task<>> tasks{sequence.LaunchAsync(*this, animate, token)};
  // Must come before the loop: if A lists B and B lists A, the set holds A and B when B calls A
  // again, and that call is refused.
  triggered->insert(this);
  // Runs over a copy, as event handlers of the triggered animators may change the list meanwhile.
  for (const Ref<UIAnimator>& other : std::vector(AnimatorsToTrigger)) {
    if (!other) {
      UIAnimationLogger::LogError("[" + object->name + "] Missing nested animator! Check for missing references in the inspector");
      continue;
    }
    // The true for restart makes a linked animator play even when it is already in the wanted
    // state.
    const Task<> task = ((*other).*call)(animate, true, triggered);
    if (other->IsAwaitedWhenTriggered) tasks.push_back(task);
  }
  // Quietly gives true when the wait was cancelled, hence the negation.
  co_return !co_await Quietly(Attach(All(std::move(tasks)), token));
}

bool UIAnimator::IsTriggeredTwice(const Animators& triggered) const {
  if (!triggered.contains(this)) return false;
  UIAnimationLogger::LogError("[" + object->name +
                              "] animator already triggered. Please check for misconfiguration in the inspector (triggered animator added "
                              "twice).");
  return true;
}

void UIAnimator::SetInteractive(bool interactive) {
  engine::CanvasGroup& group = CanvasGroup();
  group.interactable = group.catchesTouch = interactive;
}

void UIAnimator::FigureOutInitialStateIfNeeded() {
  // Reads the object's own switch, not its parents', and so has to run before a show or hide
  // changes it.
  if (m_state == Undefined) m_state = object->IsActiveSelf() ? Visible : Hidden;
}

void UIAnimator::SaveOriginalValues(bool force) {
  if (m_originalValuesSaved && !force) return;
  ShowSequence.SaveOriginalValues(*this);
  HideSequence.SaveOriginalValues(*this);
  LoopSequence.SaveOriginalValues(*this);
  m_originalValuesSaved = true;
}

void UIAnimator::RestoreOriginalValues() {
  if (!m_originalValuesSaved) return;
  ShowSequence.RestoreOriginalValues(*this);
  HideSequence.RestoreOriginalValues(*this);
  LoopSequence.RestoreOriginalValues(*this);
}

void UIAnimator::DebugLog(const std::string& text) const {
  if (m_debugLog) UIAnimationLogger::LogDebug(Format("[{0}][{1}] {2}", Time::frame, object->name, text));
}

void UIAnimator::Describe(Fields& fields) {
  ShowSequence.Describe(fields, "ShowSequence", "OnPreShow", "OnPostShow");
  HideSequence.Describe(fields, "HideSequence", "OnPreHide", "OnPostHide");
  LoopSequence.Describe(fields, "LoopSequence", "OnPreLoop", "OnPostLoop");
  fields(NAMED(AnimatorsToTrigger))(NAMED(IgnoreTimeScale))(NAMED(DisableAfterHide))(NAMED(RestoreOriginalValuesAfterHide));
  fields(NAMED(KeepInteractiveAfterHide))(NAMED(IsAwaitedWhenTriggered))(NAMED(m_debugLog));
  fields.Operation<&UIAnimator::Show>("Show").Operation<&UIAnimator::Hide>("Hide").Operation<&UIAnimator::Toggle>("Toggle");
  fields.Operation<&UIAnimator::ForceShow>("ForceShow").Operation<&UIAnimator::ForceHide>("ForceHide");
}

}  // namespace game
