/*
 * Initialize starts a countdown to a moment in time, and OnFrame rewrites the text whenever the
 * whole seconds left have changed, until expiry stops it and runs the callback.
 */
#include "game/ui/SpecialOfferTimer.h"

#include "engine/base/Format.h"
#include "engine/motion/Sequence.h"

namespace game {

void SpecialOfferTimer::Describe(Fields& fields) { fields(NAMED(timerText)); }

void SpecialOfferTimer::Initialize(DateTime expirationDate, std::function<void()> onTimeExpiration, bool pulse) {
  expiration = expirationDate;
  onTimerExpiration = std::move(onTimeExpiration);
  punchScale = pulse;
  playing = true;
  // The sign keeps a mirrored axis mirrored but drops the size, so an Initialize in the middle of
  // a punch doesn't take the enlarged scale for the normal one: 1.2 gives 1.
  initialTimerScale = glm::sign(timerText->transform->LocalScale());
}

void SpecialOfferTimer::OnFrame() {
  if (!playing) return;
  const Ptr<ITimeService> time = TimeServiceStaticProvider::TimeService();
  const double remaining = (expiration - (time ? time->CurrentDateTimeUtc() : DateTime::UtcNow())).Seconds();
  const auto left = int64_t(remaining);
  if (left == std::exchange(m_missingSeconds, left)) return;
  if (remaining <= 0) {
    playing = false;
    timerText->text = "EXPIRED";
    if (onTimerExpiration) onTimerExpiration();
    return;
  }
  if (punchScale) {
    // Out and back take 0.25 s each, so a punch fits into the second it marks.
    const Ptr<Sequence> punch = Sequence::Make({.owner = this});
    punch->Append(Tween::To(ScaleOf(*timerText->transform), initialTimerScale * 1.3f, 0.25f));
    punch->Append(Tween::To(ScaleOf(*timerText->transform), initialTimerScale, 0.25f));
  }
  const int64_t minutes = left / 60 % 60, seconds = left % 60;
  // 3725 seconds show as 01:02:05, and 125 as 02:05.
  timerText->text =
      left >= 3600 ? Format("{0:00}:{1:00}:{2:00}", left / 3600 % 24, minutes, seconds) : Format("{0:00}:{1:00}", minutes, seconds);
}

}  // namespace game
