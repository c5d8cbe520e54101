/*
 * Declares a countdown that writes its remaining time into a text; stopping keeps the seconds
 * left, so that resuming goes on from there.
 */
#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/Text.h"

namespace game::common {
using namespace engine;

// The simplest countdown: whole seconds of game time.
class TimerView : public UIComponent {
public:
  Event<> Finish;
  void StartTimer(int forSeconds);
  void StopTimer() { isRunning = false; }
  // Has no effect at 0 seconds, because OnFrame counts only above that.
  void ResumeTimer() { isRunning = true; }
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  void UpdateText();
  Ref<Text> text;
  float scaleMultiplier = 1.3f, timeSinceLastUpdate = 0;
  bool useDaysHoursNotation = false, animateTick = true, isRunning = false;
  int seconds = 0;
  Ptr<Sequence> m_pulse;
};

}  // namespace game::common
