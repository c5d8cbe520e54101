#pragma once
#include "engine/ui/Text.h"
#include "game/system/ITimeService.h"

namespace game {

// What remains of an offer, in hours, minutes and seconds.
class SpecialOfferTimer : public UIComponent {
public:
  void Initialize(DateTime expiration, std::function<void()> onTimeExpiration, bool pulse);
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  Ref<Text> timerText;
  bool playing = false, punchScale = true;
  DateTime expiration;
  int64_t m_missingSeconds = 0;
  std::function<void()> onTimerExpiration;
  Vec3 initialTimerScale{1};
};

}  // namespace game
