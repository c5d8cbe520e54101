/*
 * Plays animator states and polls once a frame for their end. Both play methods check and enable
 * the animator first, then leave the waiting to WaitForAnimation, which watches whatever state is
 * current when it begins.
 */
#include "game/core/AnimatorExtensions.h"

#include "engine/base/Wait.h"
#include "game/core/LogChannels.h"

namespace game {

void AnimatorWaitForAnimation::Describe(Fields& fields) { fields(NAMED(animator)); }

bool AnimatorWaitForAnimation::CheckAvailabilityAnimator() {
  if (!animator) {
    LogChannels::Debug.LogError("Animator is not assigned!");
    return false;
  }
  animator->SetEnabled(true);
  return true;
}

Task<> AnimatorWaitForAnimation::StartAndWaitForAnimation(Token token) {
  if (!CheckAvailabilityAnimator()) co_return;
  animator->Rebind();
  animator->Play(animator->Current().name);
  animator->Advance(0);
  co_await WaitForAnimation(std::move(token));
}

Task<> AnimatorWaitForAnimation::PlayAnimationAndWait(std::string stateName) {
  if (!CheckAvailabilityAnimator()) co_return;
  animator->Play(stateName);
  // Gives the animator a frame to enter the state; otherwise the wait could take the old state's
  // name and end as soon as the new one begins.
  co_await NextFrame();
  co_await WaitForAnimation();
}

Task<> AnimatorWaitForAnimation::WaitForAnimation(Token token) {
  if (!animator) co_return;
  // A copy of the name, to notice when the state is left.
  const std::string state = animator->Current().name;
  while (!token.IsCancelled() && animator && animator->Current().time < 1 && animator->Current().name == state) co_await NextFrame();
}

void AnimatorEventRelay::Describe(Fields& fields) { fields.Operation<&AnimatorEventRelay::TriggerEvent>("TriggerEvent"); }

}  // namespace game
