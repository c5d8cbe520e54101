/*
 * Runs a countdown whose time comes from a strategy and shows it in a text with optional beats,
 * haptics and sounds. StartTimer makes the strategy and shows the first value. From then on
 * OnFrame watches the strategy's whole seconds, hands it each change, and goes to Tick or, when
 * nothing remains, to EndTimer. AddTime raises the strategy's time at once and lets a sequence
 * count the text up to it, during which Tick leaves the text alone.
 */
#include "game/ui/TimerView.h"

#include "engine/ui/Localization.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/SoundManager.h"
#include "game/system/LocalizationService.h"

namespace game {

static std::string Localize(const std::string& key, const std::string& time = {}) {
  if (const auto texts = ServiceLocator::FindGlobal<LocalizationService>()) return texts->GetTranslation(key, time);
  // Without the service the phrase is looked up directly, and a key that has no phrase is shown
  // itself.
  const Phrase* phrase = Localization::Find(key);
  return LocalizationService::ApplyReplacements(phrase ? phrase->text : key, Culture::Current(), {time});
}

void TimerView::OnCreated() {
  if (!m_timeText) return;
  // Beat and AddTime return the text to this scale and colour, so they are taken before either has
  // changed them.
  m_initialTextScale = m_timeText->transform->LocalScale();
  m_textColor = m_timeText->color;
  if (!m_strategy) m_timeText->text.clear();  // else it was started before its object woke
}

std::unique_ptr<TimerViewStrategy> TimerView::MakeStrategy() const {
  if (m_timerStrategy == TimerStrategy::EngineTime) return std::make_unique<TimerViewStrategy_EngineTime>();
  if (m_timerStrategy == TimerStrategy::GameTimeLeft) return std::make_unique<TimerViewStrategy_GameTimeLeft>();
  return std::make_unique<TimerViewStrategy_RealTime>(TimeServiceStaticProvider::TimeService());
}

// ---- Control

void TimerView::StartTimer(DateTime targetTimestamp) {
  const Ptr<ITimeService> time = TimeServiceStaticProvider::TimeService();
  // The fraction is dropped, so 90.7 seconds start as 90.
  StartTimer(std::trunc((targetTimestamp - (time ? time->CurrentDateTimeUtc() : DateTime::UtcNow())).Seconds()));
}

void TimerView::StartTimer(double seconds) {
  m_strategy = MakeStrategy();
  m_strategy->Start(seconds);
  m_isRunning = true;
  // Taking the clock's present second as the mark keeps time before the start from being counted.
  // A start with zero or less doesn't finish here: Tick shows it, and EndTimer follows when the
  // clock's second next changes.
  m_lastUpdateSecond = m_strategy->GetCurrentWholeSeconds();
  Tick();
}

void TimerView::PauseTimer() {
  if (!m_strategy) return;
  // This stops OnFrame for every strategy. With RealTime the target moment stays where it is, so
  // the pause is missing from the remaining time after a resume.
  m_isRunning = false;
  if (m_timerStrategy == TimerStrategy::GameTimeLeft)  // the last second ends in the frame that pauses
    UpdateText(double(m_strategy->GetCurrentWholeSeconds()), false);
  m_strategy->Pause();
}

void TimerView::ResumeTimer() {
  if (!m_strategy) return;
  m_isRunning = true;
  m_strategy->Resume();
  // Paused at second 10 and resumed at 25, the next frame would otherwise take off 15 seconds. The
  // match's count keeps its old mark, so a change made during the pause is still handed over.
  if (m_timerStrategy == TimerStrategy::EngineTime) m_lastUpdateSecond = m_strategy->GetCurrentWholeSeconds();  // what went by didn't count
}

void TimerView::OnFrame() {
  if (!m_isRunning || !m_strategy) return;
  const int64_t now = m_strategy->GetCurrentWholeSeconds();
  if (now == m_lastUpdateSecond) return;
  // The difference is signed: an engine clock going from 11 to 12 gives 1, a match count going
  // from 40 to 39 gives -1, which its strategy turns round. A frame that spans three seconds takes
  // off three but ticks once.
  m_strategy->Update(now - std::exchange(m_lastUpdateSecond, now));
  if (Remaining() <= 0)
    EndTimer(true);
  else
    Tick();
}

void TimerView::Tick() {
  const double remaining = Remaining();
  // While time is being added the sequence writes the text, so only the event goes out.
  if (!IsAddTimeAnimationPlaying()) {
    UpdateText(remaining, true);
    if (remaining <= m_hapticsSecondsThreshold) HapticFeedback::TriggerHaptic(m_hapticsOnTick);
    if (remaining <= m_sfxSecondsThreshold && !m_sfxOnTick.empty()) SoundManager::PlaySound(m_sfxOnTick);
  }
  OnTimerTick.Raise(Duration::FromSeconds(remaining));
}

void TimerView::EndTimer(bool notify) {
  // Cleared before the events, so a listener that calls StartTimer leaves the timer running.
  m_isRunning = false;
  UpdateText(0, false);
  if (!notify) return;
  HapticFeedback::TriggerHaptic(m_hapticsOnFinish);
  if (!m_sfxOnFinish.empty()) SoundManager::PlaySound(m_sfxOnFinish);
  OnTimerTick.Raise({});
  OnTimerFinished.Raise();
}

// ---- Its text

void TimerView::UpdateText(double seconds, bool mayBeat) {
  if (!m_timeText) return;
  // The expired text replaces the time entirely and never beats; without its key, zero is
  // formatted like other values.
  if (seconds <= 0 && !m_timeExpiredTextKey.empty()) {
    m_timeText->text = Localize(m_timeExpiredTextKey);
    return;
  }
  const std::string time =
      TimeFormattingUtils::FormatTime(std::max(seconds, 0.0), m_format, m_numFields, m_precision, m_forcePrecision, m_decimalDigits);
  m_timeText->text = m_timeTextKey.empty() ? time : Localize(m_timeTextKey, time);
  const int threshold = TimerTickAnimationSettings.SecondsThreshold;
  if (mayBeat && AnimateTick && (threshold <= 0 || seconds <= threshold)) Beat();
}

void TimerView::Beat() {
  if (m_beat) m_beat->Kill();
  const TickAnimationSettings& settings = TimerTickAnimationSettings;
  Transform& place = *m_timeText->transform;
  // A beat cut short leaves the text enlarged, so each one begins again from the initial scale.
  place.SetLocalScale(m_initialTextScale);
  m_beat = Sequence::Make({.owner = this});
  m_beat->Append(Tween::To(ScaleOf(place), Vec3(settings.TargetScale), settings.InDuration, {.ease = settings.InEase}));
  m_beat->Append(Tween::To(ScaleOf(place), m_initialTextScale, settings.OutDuration, {.ease = settings.OutEase}));
}

void TimerView::AddTime(double secondsToAdd) {
  if (!m_strategy) return;
  if (m_addTimeAnimationSequence) m_addTimeAnimationSequence->Kill(true);
  // Read before the strategy is raised, because the count has to start from the old value.
  const float displayed = float(Remaining());
  m_strategy->AddTime(secondsToAdd);
  if (!m_timeText) return;
  // A beat would write the same scale as the sequence below.
  if (m_beat) m_beat->Kill();
  const AddTimeAnimationSettings& settings = TimerAddTimeAnimationSettings;
  // The way back ends together with the longer of the other two: with the defaults, max(0.1, 1.25)
  // - 0.25 starts it at 1.0 and ends it at 1.25.
  const float back = std::max(settings.InDuration, settings.TextDuration) - settings.OutDuration;
  Transform& place = *m_timeText->transform;
  const auto color = PropertyOf(*m_timeText, &Text::color);
  // The getter gives the fixed starting value, and the setter writes the text without beating.
  // Adding 10 at 20 counts from 20 to 30, and the next Tick after it shows the true time.
  const Property<float> count{this, [displayed] { return displayed; }, [this](float seconds) { UpdateText(seconds, false); }};
  const Ptr<Sequence> sequence = m_addTimeAnimationSequence = Sequence::Make({.owner = this});
  sequence->Insert(0, Tween::To(ScaleOf(place), Vec3(settings.TargetScale), settings.InDuration));
  sequence->Insert(0, Tween::To(color, settings.TextColor, settings.InDuration));
  sequence->Insert(0, Tween::To(count, displayed + float(secondsToAdd), settings.TextDuration, {.ease = settings.TextEase}));
  sequence->Insert(back, Tween::To(ScaleOf(place), m_initialTextScale, settings.OutDuration));
  sequence->Insert(back, Tween::To(color, m_textColor, settings.OutDuration));
}

// ---- Content

void TimerView::AnimationSettings::Describe(Fields& fields) {
  fields(NAMED(TargetScale))(NAMED(InDuration))(NAMED(InEase))(NAMED(OutDuration))(NAMED(OutEase));
}
void TimerView::TickAnimationSettings::Describe(Fields& fields) {
  AnimationSettings::Describe(fields);
  fields(NAMED(SecondsThreshold));
}
void TimerView::AddTimeAnimationSettings::Describe(Fields& fields) {
  AnimationSettings::Describe(fields);
  fields(NAMED(TextDuration))(NAMED(TextColor))(NAMED(TextEase));
}
void TimerView::Describe(Fields& fields) {
  fields(NAMED(m_timeText))(NAMED(m_timerStrategy))(NAMED(m_format))(NAMED(m_numFields))(NAMED(m_precision))(NAMED(m_forcePrecision));
  fields(NAMED(m_decimalDigits))(NAMED(m_timeTextKey))(NAMED(m_timeExpiredTextKey))(NAMED(AnimateTick));
  // These two names are written out because they differ from the members' own.
  fields("m_tickAnimationSettings", TimerTickAnimationSettings)("m_addTimeAnimationSettings", TimerAddTimeAnimationSettings);
  fields(NAMED(m_hapticsSecondsThreshold))(NAMED(m_hapticsOnTick))(NAMED(m_hapticsOnFinish));
  fields(NAMED(m_sfxSecondsThreshold))(NAMED(m_sfxOnTick))(NAMED(m_sfxOnFinish));
}

}  // namespace game
