/*
 * Shows and hides a hint balloon by fading its group and scaling its content. currentState guards
 * both ways: showing is ignored while it shows, and hiding unless it shows. ShowDuring adds a wait
 * that hides it again and that Hide cancels. The variant with rewards also fills a fixed set of
 * slots.
 */
#include "game/levels/HintBalloonView.h"

#include "engine/base/Wait.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/LogChannels.h"
#include "game/core/UIExtensions.h"
#include "game/economy/ResourceView.h"

namespace game {

void HintBalloonView::OnCreated() {  // it may be shown in the same frame
  _canvasGroup->alpha = 0;
  _content->SetLocalScale(Vec3(0));
}

void HintBalloonView::ShowAction(bool animate, std::function<void()> onChangeScaleComplete) {
  // The callback is dropped as well, so ShowDuring on a balloon that already shows does not
  // prolong it.
  if (currentState == State::Showing) return;
  currentState = State::Showing;
  CanvasGroupExtensions::Fade(*_canvasGroup, 1, {}, animate ? 0.175f : 0);
  // A shrinking left over from Hide would otherwise pull against the growing.
  Tween::KillAll(*_content);
  if (animate) {
    Tween::To(ScaleOf(*_content), _finalScale, 0.35f, {.ease = _showAnimCurve, .onComplete = std::move(onChangeScaleComplete)});
  } else {
    _content->SetLocalScale(_finalScale);
    if (onChangeScaleComplete) onChangeScaleComplete();
  }
}

void HintBalloonView::ShowDuring(float seconds, bool animate) {
  // The wait begins when the growing is done, so with animation 2 seconds mean 2.35 in all.
  ShowAction(animate, [self = Ref<HintBalloonView>(this), seconds] {
    if (self) Start(self->HideAfter(seconds));
  });
}

Task<> HintBalloonView::HideAfter(float seconds) {
  cancellationToken.Renew();
  // The balloon may be gone after the wait, hence the check before Hide.
  if (!co_await Quietly(Delay(seconds, Clock::Scaled, cancellationToken)) && IsAlive()) Hide(true);
}

void HintBalloonView::Hide(bool animate) {
  if (currentState != State::Showing) return;
  currentState = State::Hiding;
  // Ends a wait that is still running, which could otherwise hide a later showing too early.
  cancellationToken.Cancel();
  const auto finish = [self = Ref<HintBalloonView>(this)] {
    // If the balloon was shown again during the fade, the state is Showing and must stay so.
    if (self && self->currentState == State::Hiding) self->currentState = State::Hidden;
  };
  CanvasGroupExtensions::Fade(*_canvasGroup, 0, finish, animate ? 0.175f : 0);
  Tween::KillAll(*_content);
  if (animate)
    Tween::To(ScaleOf(*_content), Vec3(0), 0.175f, {.ease = Ease::OutQuad});
  else
    _content->SetLocalScale(Vec3(0));
  if (!animate) currentState = State::Hidden;
}

void HintBalloonView::Describe(Fields& fields) {
  fields(NAMED(_canvasGroup))(NAMED(_content))(NAMED(_text))(NAMED(_showAnimCurve))(NAMED(_finalScale));
}

void HintBalloonViewWithRewards::Setup(const std::vector<ResourceData>& rewards) {
  LogChannels::UI.Assert(rewards.size() <= _rewardSlots.size(), "Attempting to display more rewards than slots defined in the UI.");
  // Runs over the slots, not the rewards: with 3 slots and 2 rewards the third goes off, and
  // rewards beyond the slots are left out.
  for (size_t i = 0; i < _rewardSlots.size(); ++i) {
    _rewardSlots[i]->object->SetActive(i < rewards.size());
    if (i < rewards.size()) _rewardSlots[i]->Setup(rewards[i].resourceType, rewards[i].amount);
  }
}

void HintBalloonViewWithRewards::Describe(Fields& fields) {
  HintBalloonView::Describe(fields);
  fields(NAMED(_rewardSlots));
}

}  // namespace game
