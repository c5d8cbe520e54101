/*
 * Counts down in OnFrame, one second a tick, and tells the end through Finish.
 */
#include "game/ui/SecondsTimerView.h"

#include "engine/base/Format.h"

namespace game::common {

void TimerView::Describe(Fields& f) { f(NAMED(text))(NAMED(scaleMultiplier))(NAMED(useDaysHoursNotation))(NAMED(animateTick)); }

void TimerView::StartTimer(int forSeconds) {
  seconds = forSeconds;
  isRunning = true;
  UpdateText();
}

void TimerView::UpdateText() {
  // With days, 90000 seconds read "1D 1H".
  text->text = useDaysHoursNotation ? Format("{0}D {1}H", seconds / 86400, seconds / 3600 % 24)
                                    : Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
}

void TimerView::OnFrame() {
  if (!isRunning || seconds <= 0 || (timeSinceLastUpdate += Time::delta) < 1) return;
  // The fraction counts towards the next tick: 1.02 leaves 0.02.
  timeSinceLastUpdate -= std::floor(timeSinceLastUpdate);
  --seconds;
  UpdateText();
  // An unfinished pulse must not drive the same scale as the new one.
  if (m_pulse) m_pulse->Kill(true);
  if (animateTick) {
    m_pulse = Sequence::Make({.owner = this});
    m_pulse->Append(Tween::To(ScaleOf(*text->transform), Vec3(scaleMultiplier), 0.25f, {.ease = Ease::Linear}));
    m_pulse->Append(Tween::To(ScaleOf(*text->transform), Vec3(1), 0.25f, {.ease = Ease::OutQuad}));
  }
  if (seconds > 0) return;
  // Cleared before Finish, so that a listener can call StartTimer and the new countdown runs on.
  isRunning = false;
  Finish.Raise();
}

}  // namespace game::common
