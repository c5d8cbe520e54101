/*
 * Slides a button between a hidden and a shown place, and passes on its clicks and the end of its
 * countdown. isEnabled holds the wanted state, so a repeated Show() or Hide() does nothing; it
 * doesn't even restart the timer.
 */
#include "game/ui/AbstractStackableButtonView.h"

namespace game {

void AbstractStackableButtonView::Initialize() {
  // Show() or Hide() may come before OnStarted(); whichever is first takes the state from the
  // scene, once.
  if (!std::exchange(isInitialized, true)) isEnabled = object->IsActiveSelf();
}

void AbstractStackableButtonView::OnStarted() {
  button->clicked.Add(this, [this] { Click.Raise(); });
  Initialize();
}

void AbstractStackableButtonView::MoveTo(const Transform& place, float seconds, Ease ease, std::function<void()> then) {
  m_move = Tween::To(LocalPositionOf(*button->transform), place.LocalPosition(), seconds,
                     {.ease = ease, .owner = this, .onComplete = std::move(then)});
}

void AbstractStackableButtonView::Show(int remainingSeconds, bool instantly) {
  Initialize();
  if (!object || std::exchange(isEnabled, true)) return;
  // Otherwise the end of an earlier Hide() could deactivate the object just shown.
  if (m_move) m_move->Kill();
  object->SetActive(true);
  OnShow();
  timerView->Finish.Add(this, [this] { TimerFinish.Raise(); });
  timerView->StartTimer(remainingSeconds);
  button->transform->SetPosition((instantly ? outPosition : inPosition)->Position());
  if (!instantly) MoveTo(*outPosition, 0.3f, Ease::OutBack);
}

void AbstractStackableButtonView::Hide(bool instantly) {
  Initialize();
  if (!object || !std::exchange(isEnabled, false)) return;
  if (m_move) m_move->Kill();
  timerView->Finish.RemoveAll(this);
  // The object stays active until the slide ends, or it would vanish at once.
  if (!instantly) return MoveTo(*inPosition, 0.15f, Ease::Linear, [this] { object->SetActive(false); });
  button->transform->SetPosition(inPosition->Position());
  object->SetActive(false);
}

void AbstractStackableButtonView::Describe(Fields& fields) {
  fields(NAMED(container))(NAMED(button))(NAMED(timerView))(NAMED(outPosition))(NAMED(inPosition));
}

}  // namespace game
