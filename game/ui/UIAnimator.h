#pragma once
#include <set>

#include "engine/ui/UIComponent.h"
#include "game/ui/UIAnimationSequence.h"

namespace engine {
class CanvasGroup;
}

namespace game {

enum class UIAnimatorState { Undefined = -1, Hidden, Showing, Visible, Hiding };

// Lets a piece of the interface appear and disappear, and moves it meanwhile. The newest request wins: an older one
// that still runs ends at once and leaves everything to it.
class UIAnimator : public UIComponent {
public:
  bool IgnoreTimeScale = true;                 // read when a sequence is built
  bool DisableAfterHide = true;                // off: it hides by moving between two visible places
  bool RestoreOriginalValuesAfterHide = true;  // so that code can work with the hidden object
  bool KeepInteractiveAfterHide = false;
  bool IsAwaitedWhenTriggered = true;               // by the animator that triggers this one
  std::vector<Ref<UIAnimator>> AnimatorsToTrigger;  // shown and hidden with this one
  UIShowAnimationSequence ShowSequence;
  UIHideAnimationSequence HideSequence;
  UILoopAnimationSequence LoopSequence;  // runs from the end of a show to the next hide

  UIAnimatorState State() const { return m_state; }
  bool IsPlaying() const { return m_state == UIAnimatorState::Showing || m_state == UIAnimatorState::Hiding; }
  bool IsVisible() const { return m_state == UIAnimatorState::Showing || m_state == UIAnimatorState::Visible; }
  engine::CanvasGroup& CanvasGroup();  // of its object, added when it has none

  Task<> ShowAsync(bool skipAnimation = false);  // when it is visible already, only the events come
  Task<> HideAsync(bool skipAnimation = false);
  Task<> ForceShowAsync(bool skipAnimation = false);  // from the beginning, even when it is visible
  Task<> ForceHideAsync(bool skipAnimation = false);
  Task<> ToggleAsync(bool skipAnimation = false);
  void Show(bool skipAnimation = false) { Start(ShowAsync(skipAnimation)); }
  void Hide(bool skipAnimation = false) { Start(HideAsync(skipAnimation)); }
  void ForceShow(bool skipAnimation = false) { Start(ForceShowAsync(skipAnimation)); }
  void ForceHide(bool skipAnimation = false) { Start(ForceHideAsync(skipAnimation)); }
  void Toggle(bool skipAnimation = false) { Start(ToggleAsync(skipAnimation)); }

  void FigureOutInitialStateIfNeeded();
  void SaveOriginalValues(bool force = false);  // once, unless forced
  void RestoreOriginalValues();
  void OnDestroyed() override { m_asyncCTS.Cancel(); }  // whoever waits goes on while its object is still whole
  void Describe(Fields&) override;

private:
  using Animators = std::set<const UIAnimator*>;
  using Call = Task<> (UIAnimator::*)(bool animate, bool restart, std::shared_ptr<Animators> triggered);
  Task<> ShowWithTriggered(bool animate, bool restart, std::shared_ptr<Animators> triggered);
  Task<> HideWithTriggered(bool animate, bool restart, std::shared_ptr<Animators> triggered);
  Task<bool> Play(UIAnimationSequence&, Call, bool animate, std::shared_ptr<Animators> triggered);  // false: a newer request has taken over
  bool IsGoing() const { return !IsAlive() || object->IsDoomed(); }                                 // destroyed: nobody is told any more
  bool IsTriggeredTwice(const Animators& triggered) const;
  void SetInteractive(bool interactive);
  void DebugLog(const std::string& text) const;

  UIAnimatorState m_state = UIAnimatorState::Undefined;
  bool m_originalValuesSaved = false;
  bool m_debugLog = false;
  CancelSource m_asyncCTS;  // of the show or hide that runs now
};

}  // namespace game
