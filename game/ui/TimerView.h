/*
 * Declares a countdown view together with the settings that shape its look and sound. The view
 * owns a strategy that knows the time, made anew by each StartTimer, and keeps only the running
 * flag and the last second seen. Before the first start there is no strategy, so pausing, resuming
 * and adding time do nothing and the remaining time is 0.
 */
#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/Text.h"
#include "game/feel/HapticFeedback.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/TimerViewStrategy.h"

namespace game {

// Counts down in a text, second by second.
class TimerView : public UIComponent {
public:
  // Selects the strategy in MakeStrategy, so a change takes effect fully only with the next
  // StartTimer.
  enum class TimerStrategy { RealTime, EngineTime, GameTimeLeft };
  struct AnimationSettings {
    // The scale is absolute and the same on all axes, not a factor on the text's own scale. The
    // durations are in seconds.
    float TargetScale = 1.3f, InDuration = 0.1f, OutDuration = 0.25f;
    Easing InEase = Ease::Linear, OutEase = Ease::OutQuad;
    void Describe(Fields&);
  };
  struct TickAnimationSettings : AnimationSettings {
    int SecondsThreshold = -1;  // beats only from here on; below 1: at every second
    void Describe(Fields&);
  };
  struct AddTimeAnimationSettings : AnimationSettings {
    // Counting up may outlast the growing, and the return to normal is timed to end with the
    // longer one.
    float TextDuration = 1.25f;
    Color TextColor{0, 1, 0, 1};
    Easing TextEase = Ease::OutQuad;
    void Describe(Fields&);
  };
  bool AnimateTick = false;
  TickAnimationSettings TimerTickAnimationSettings;
  AddTimeAnimationSettings TimerAddTimeAnimationSettings;
  Event<Duration> OnTimerTick;  // each second with what remains, and at the end
  Event<> OnTimerFinished;

  void StartTimer(DateTime targetTimestamp);
  void StartTimer(Duration remainingTime) { StartTimer(remainingTime.Seconds()); }
  void StartTimer(double seconds);
  void PauseTimer(), ResumeTimer();
  // Without notify it just stops and shows the end, with no sound, haptics or events.
  void EndTimer(bool notify);
  void OnFrame() override;            // shows a second that has just ended
  // Doesn't set an ended or paused timer running again.
  void AddTime(double secondsToAdd);  // counts up to it
  bool IsRunning() const { return m_isRunning; }
  bool IsAddTimeAnimationPlaying() const { return m_addTimeAnimationSequence && m_addTimeAnimationSequence->IsPlaying(); }
  Duration RemainingTime() const { return Duration::FromSeconds(Remaining()); }
  Ref<Text> TimeText() const { return m_timeText; }
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  std::unique_ptr<TimerViewStrategy> MakeStrategy() const;
  double Remaining() const { return m_strategy ? m_strategy->GetRemainingTime() : 0; }
  void Tick();
  void UpdateText(double seconds, bool mayBeat);
  void Beat();
  Ref<Text> m_timeText;
  TimerStrategy m_timerStrategy = TimerStrategy::RealTime;
  TimeFormattingUtils::Format m_format = TimeFormattingUtils::Format::DigitsPadWithZeros;
  TimeFormattingUtils::Precision m_precision = TimeFormattingUtils::Precision::Years;
  int m_numFields = 3, m_decimalDigits = 0;
  bool m_forcePrecision = false;
  std::string m_timeTextKey, m_timeExpiredTextKey;  // none: the time alone
  int m_hapticsSecondsThreshold = 5, m_sfxSecondsThreshold = 5;
  HapticForce m_hapticsOnTick = HapticForce::None, m_hapticsOnFinish = HapticForce::None;
  std::string m_sfxOnTick, m_sfxOnFinish;

  // Kept after the end, so RemainingTime still has an answer.
  std::unique_ptr<TimerViewStrategy> m_strategy;
  bool m_isRunning = false;
  // A reading of the strategy's clock, not the seconds that remain.
  int64_t m_lastUpdateSecond = -1;
  Vec3 m_initialTextScale{1};
  Color m_textColor;
  Ptr<Sequence> m_addTimeAnimationSequence, m_beat;
};

}  // namespace game
