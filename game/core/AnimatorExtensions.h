#pragma once
#include "engine/base/Event.h"
#include "engine/motion/Animator.h"

namespace game {
using namespace engine;

struct AnimatorExtensions {
  static bool IsPlayingAnimation(const Animator& a, std::string_view name) { return a.Next().name.empty() && a.Current().name == name; }
  static bool IsPlayingAnimationTag(const Animator& a, std::string_view tag) { return a.Next().name.empty() && a.Current().tag == tag; }
  static bool IsTransitioningToAnimation(const Animator& a, std::string_view name) {
    return !a.Next().name.empty() && a.Next().name == name;
  }
  static bool IsTransitioningToAnimationTag(const Animator& a, std::string_view tag) {
    return !a.Next().name.empty() && a.Next().tag == tag;
  }
};

class AnimatorEventRelay : public Component {  // clips call TriggerEvent, code listens
public:
  Event<> EventTriggered;
  void TriggerEvent() { EventTriggered.Raise(); }
  void Describe(Fields&) override;
};

// Plays a state and waits until it has played through once, was left, or nobody wants it any more: all of that ends the wait well.
class AnimatorWaitForAnimation : public Component {
public:
  void SetAnimator(Ref<Animator> value) { animator = std::move(value); }
  bool CheckAvailabilityAnimator();
  Task<> StartAndWaitForAnimation(Token token = {});  // from the default state
  Task<> PlayAnimationAndWait(std::string stateName);
  Task<> WaitForAnimation(Token token = {});
  void Describe(Fields&) override;

private:
  Ref<Animator> animator;
};

}  // namespace game
