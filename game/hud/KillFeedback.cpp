/*
 * Tells the player of kills through a running counter, a points line with sounds and skulls, and a
 * streak banner, each fed by ShowKillSignal. Captions are looked up once at start and then picked
 * by kill number. KillingStreakConfig's Active flag turns the plain caption off in favour of the
 * banner. For points and banner, a new kill stops the sequences of the one before, so quick kills
 * add up their points and restart the show. The Referee's event for the player being eaten clears
 * both.
 */
#include "game/hud/KillFeedback.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Localization.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/feel/SoundManager.h"
#include "game/hole/LevelGoalService.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/Referee.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

static constexpr float KillSoundDelay = 0.3f, SwallowSoundDelay = 1.6f, PointResetDelay = 2;  // then they count
static constexpr float MinKillSoundPitch = 1, MaxKillSoundPitch = 1.5f, KillSoundPitchIncreasePerKill = 0.05f;

static const GameHudConfig& HudConfig() { return *ABTestLoader::GetRemoteConfig<GameHudConfig>(); }

void KillTextDisplayer::Describe(Fields& f) { f(NAMED(m_killsVisualsSettings)); }

std::vector<std::string> KillTextDisplayer::GetKillTexts() const {
  std::vector<std::string> texts;
  for (const std::string& key : m_killsVisualsSettings->KillsKeys) {
    const Phrase* phrase = Localization::Find(key);
    // A missing phrase still takes its place as an empty string, or later captions would slide to
    // the wrong kill number. ShowKill shows no banner for an empty one.
    texts.push_back(phrase ? phrase->text : "");
  }
  return texts;
}

// ---- The counter

void KillCounterHUD::Listen(bool on) {
  const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>();
  // The exchange stores the wanted state and compares it with the old one, so a repeated call
  // neither adds a second observer nor removes one twice. Without a signal service the flag stays
  // as it was, and a later call can still succeed.
  if (!signals || std::exchange(m_listenersAdded, on) == on) return;
  if (on)
    signals->ObserveSignal<ShowKillSignal>(this, &KillCounterHUD::OnShowKillSignal);
  else
    signals->RemoveSignalObserver<ShowKillSignal>(this, &KillCounterHUD::OnShowKillSignal);
}

void KillCounterHUD::OnCreated() {
  m_alwaysHidden = HudConfig().HideBotsKillsUI;
  m_startHidden = HudConfig().UseNewHud;
}

void KillCounterHUD::OnEnabled() {
  if (!m_alwaysHidden) Listen(true);
}

void KillCounterHUD::OnDisabled() { Listen(false); }

void KillCounterHUD::OnStarted() { Start(UpdateText(0, 0)); }

void KillCounterHUD::Show() {
  if (!m_alwaysHidden && !ShouldBeHiddenInitially()) m_content->SetActive(true);
}

// The count is handed over by value. Two kills within the delay run two updates, and each writes
// its own number in turn, say 3 and then 4.
void KillCounterHUD::OnShowKillSignal(const ShowKillSignal& signal) {
  m_killCount = signal.TotalKillCount;
  Start(UpdateText(m_killCount, m_killCountTextUpdateDelay));
}

Task<> KillCounterHUD::UpdateText(int count, float delay) {
  // A counter that starts hidden appears with the first kill, before the delay. The call with 0
  // from OnStarted leaves it hidden.
  if (m_startHidden && count > 0) {
    m_startHidden = false;
    Show();
  }
  if (delay > 0 && co_await Quietly(Delay(delay, Clock::Scaled, Lifetime()))) co_return;
  m_killCountText->text = NumberFormattingUtils::FormatNumber(count, 0, false);
  // The starting zero is written without a punch, as nothing has happened yet.
  if (count == 0) co_return;
  Tween::Punch(*m_killCountText->transform, 0.4f, 0.35f, 4, 0.5f);
}

void KillCounterHUD::Describe(Fields& f) { f(NAMED(m_content))(NAMED(m_killCountText))(NAMED(m_killCountTextUpdateDelay)); }

// ---- Points, caption and skulls

float KillHUD::GetKillSoundPitchForTotalKillCount(int total) {
  return std::clamp(1 + float(total - 1) * KillSoundPitchIncreasePerKill, MinKillSoundPitch, MaxKillSoundPitch);
}

void KillHUD::OnStarted() {
  m_killTexts = m_killTextDisplayer->GetKillTexts();
  m_pointsText->text.clear();
  m_skullsCanvas->alpha = 0;
  m_killStreakText->object->SetActive(false);  // and the skulls below it
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<ShowKillSignal>(this, &KillHUD::OnShowKillSignal);
  if (const Ref<Referee> match = Referee::Instance()) match->OnHoleKilledPlayer.Add(this, &KillHUD::OnPlayerEaten);
}

void KillHUD::OnPlayerEaten() {  // his own triumph goes with him, and doesn't come back when he does
  m_sum = 0;
  m_pointsText->text.clear();
  m_killStreakText->object->SetActive(false);
}

void KillHUD::OnDestroyed() {
  // The sequence holds a callback that writes to this object, so it must not outlive it.
  if (m_killAnimationSequence) m_killAnimationSequence->Kill();
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<ShowKillSignal>(this, &KillHUD::OnShowKillSignal);
}

void KillHUD::OnShowKillSignal(const ShowKillSignal& signal) {
  m_sum += signal.Pts;
  m_killCount = signal.TotalKillCount;
  const bool showsStreak = signal.ShowKillStreakFeedback, hasBanner = ABTestLoader::GetRemoteConfig<KillingStreakConfig>()->Active;
  m_killStreakText->object->SetActive(showsStreak && !hasBanner);
  // Needs the new points already in the sum. PlaySounds comes after it and puts off the moment
  // when the sum returns to zero.
  ShowPoints();
  PlaySounds(GetKillSoundPitchForTotalKillCount(m_killCount));
  const std::string clip = m_killStreakTextAnimation->Current().name;
  // A streak plays the clip from its beginning. Otherwise it starts at the points' own frame,
  // turned into seconds at 60 frames each: frame 30 would be 0.5.
  m_killStreakTextAnimation->Play(clip, {.from = showsStreak ? 0 : float(m_pointsAnimationStartFrame) / 60});
  m_killStreakTextAnimation->Advance(0);
  const int last = int(m_killTexts.size()) - 1;
  // Kill 1 takes caption 0, and kills beyond the list keep the last: with five captions, kill 8
  // shows index 4. The check on last keeps clamp from getting an upper bound of -1.
  m_killStreakText->text = showsStreak && last >= 0 ? m_killTexts[size_t(std::clamp(m_killCount - 1, 0, last))] : "";
  // The skulls lie below the streak text, so they are inactive, and skipped, whenever the banner
  // replaces it.
  if (showsStreak && m_skullsCanvas->object->IsActive()) AnimateSkulls();
  // Must follow AnimateSkulls, which tells new skulls from old by the previous count.
  m_lastKillCount = m_killCount;
}

void KillHUD::ShowPoints() {
  Ptr<LevelGoalService> goals;
  const bool isPercent = ServiceLocator::TryGetSceneService(goals) && goals->IsPercentGoalActive();
  // For a percent goal the sum counts tenths of a percent: 25 reads "+2.5%".
  m_pointsText->text = isPercent ? Format("+{0:F1}%", float(m_sum) / 10) : Format("+{0:F0}", m_sum);
  if (m_sum == 0) m_pointsText->text = "";  // he had eaten nothing: the banner alone tells it
  m_pointsText->color = isPercent ? m_percentPointsColor : m_defaultPointsColor;
}

// Killing the old sequence drops its pending reset as well as its unplayed sounds. Kills less than
// two seconds apart therefore share one sum: 30 points and then 20 read "+50". The inserts are
// placed by time, so their order here doesn't matter. The reset clears only the sum, not the text
// on screen.
void KillHUD::PlaySounds(float pitch) {
  if (m_killAnimationSequence) m_killAnimationSequence->Kill();
  m_killAnimationSequence = Sequence::Make({.owner = this});
  m_killAnimationSequence->Insert(KillSoundDelay, [pitch] { SoundManager::PlayKillSound(pitch); });
  m_killAnimationSequence->Insert(PointResetDelay, [this] { m_sum = 0; });
  m_killAnimationSequence->Insert(SwallowSoundDelay, [] { SoundManager::PlaySound("KillSwallow"); });
}

void KillHUD::AnimateSkulls() {
  if (m_skullsParentTransform->ChildCount() < m_killCount) Instantiate(m_skullPrefab, {.parent = m_skullsParentTransform});
  Tween::KillAll(*m_skullsCanvas);
  const auto alpha = PropertyOf(*m_skullsCanvas, &CanvasGroup::alpha);
  // Fades in, stays for a second and fades out. The second tween is made only when the first
  // completes, so a kill during the fade-in stops the whole chain.
  Tween::To(alpha, 1, 0.4f, {.onComplete = [alpha] { Tween::To(alpha, 0, 0.3f, {.delay = 1}); }});
  for (int i = 0; i < m_killCount; ++i) {
    const Ref<Transform> skull = m_skullsParentTransform->Child(std::min(i, m_skullsParentTransform->ChildCount() - 1));
    skull->object->SetActive(true);
    Tween::KillAll(*skull);
    // With 2 kills before and 4 now, skulls 0 and 1 stand at full size at once, while 2 and 3
    // start from nothing, turned by 100 degrees. Their growth begins after 0.2 and 0.25 seconds,
    // and each starts to turn 0.1 later.
    const bool isNew = i >= m_lastKillCount;
    skull->SetLocalScale(Vec3(isNew ? 0 : 1));
    skull->SetLocalRotation(FromAngles({0, 0, isNew ? 100 : 0}));
    if (!isNew) continue;
    const float wait = float(i - m_lastKillCount) * 0.05f;
    Tween::To(ScaleOf(*skull), Vec3(1), 0.3f, {.delay = wait + 0.2f, .ease = Ease::OutBack, .clock = Clock::Unscaled});
    Tween::To(AnglesOf(*skull), Vec3(0), 0.3f, {.delay = wait + 0.3f, .ease = Ease::OutBack, .clock = Clock::Unscaled});
  }
}

void KillHUD::Describe(Fields& f) {
  f(NAMED(m_killTextDisplayer))(NAMED(m_killStreakText))(NAMED(m_killStreakTextAnimation))(NAMED(m_pointsAnimationStartFrame));
  f(NAMED(m_skullsCanvas))(NAMED(m_skullsParentTransform))(NAMED(m_skullPrefab))(NAMED(m_pointsText))(NAMED(m_defaultPointsColor));
  f(NAMED(m_percentPointsColor));
}

// ---- The banner

void KillingStreakHUD::OnStarted() {
  const bool isActive = ABTestLoader::GetRemoteConfig<KillingStreakConfig>()->Active && !HudConfig().HideBotsKillsUI;
  // Comes before the early return, so the banner is hidden even where it is switched off.
  Reset();
  if (!isActive) return;
  m_killTexts = m_killTextDisplayer->GetKillTexts();
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<ShowKillSignal>(this, &KillingStreakHUD::OnShowKillSignal);
  if (const Ref<Referee> match = Referee::Instance()) match->OnHoleKilledPlayer.Add(this, &KillingStreakHUD::Reset);
}

void KillingStreakHUD::OnDestroyed() {
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<ShowKillSignal>(this, &KillingStreakHUD::OnShowKillSignal);
}

void KillingStreakHUD::OnShowKillSignal(const ShowKillSignal& signal) { ShowKill(signal.TotalKillCount); }

// The sequences go first, or they would write over the values set here. Killing the fade also
// drops its last step, which deactivates the banner, so that is done here directly.
void KillingStreakHUD::Reset() {
  if (tweenFadeSequence) tweenFadeSequence->Kill();
  if (tweenScaleSequence) tweenScaleSequence->Kill();
  _canvasGroup->alpha = 0;
  _canvasGroup->object->SetActive(false);
  _canvasGroup->transform->SetLocalScale(Vec3(0));
}

// Kills 1 to 4 share row 0, 5 to 8 row 1, 9 to 11 row 2, and 12 or more row 3.
int KillingStreakHUD::RowFor(int killCount) { return killCount <= 4 ? 0 : killCount <= 8 ? 1 : killCount <= 11 ? 2 : 3; }

void KillingStreakHUD::ShowKill(int count) {
  // A count below 1 would wrap round as an unsigned index. These checks stand before Reset, so a
  // kill with nothing to show leaves a running banner alone.
  if (m_killTexts.empty() || _data.empty() || count < 1) return;
  const std::string& caption = m_killTexts[std::min(size_t(count - 1), m_killTexts.size() - 1)];
  if (caption.empty()) return;
  Reset();
  // With fewer rows than RowFor knows, the last one serves: kill 9 asks for row 2 but gets row 1
  // if there are two.
  Apply(_data[std::min(size_t(RowFor(count)), _data.size() - 1)]);
  _streakText->text = caption;
  Animate();
}

void KillingStreakHUD::Apply(const KillingStreakData& look) {
  _bgTransform->SetSizeDelta(look._bgSize);
  _bg->color = look._bgColor;
  _streakText->outlineColor = look._outlineColor;
  _icon->sprite = look._icon;
  _iconTransform->SetSizeDelta(look._iconSize);
  _iconTransform->SetLocalPosition(look._iconPosition);
  _streakText->fontSize = look._fontSize;
  _streakText->transform->SetLocalPosition(look._textPosition);
}

// Fade and scale run side by side with the same pause between their halves. It relies on Reset
// having left alpha and scale at 0. The fade's last step switches the object off, so a fade-out
// shorter than the scale-down hides the rest of the shrinking.
void KillingStreakHUD::Animate() {
  _canvasGroup->object->SetActive(true);
  const auto alpha = PropertyOf(*_canvasGroup, &CanvasGroup::alpha);
  const auto scale = ScaleOf(*_canvasGroup->transform);
  tweenFadeSequence = Sequence::Make({.owner = this});
  tweenFadeSequence->Append(Tween::To(alpha, 1, _fadeInDuration));
  tweenFadeSequence->Append(Tween::Wait(_animationInterval));
  tweenFadeSequence->Append(Tween::To(alpha, 0, _fadeOutDuration));
  tweenFadeSequence->Append([banner = _canvasGroup->object] { banner->SetActive(false); });
  tweenScaleSequence = Sequence::Make({.owner = this});
  tweenScaleSequence->Append(Tween::To(scale, _scaleUpEndValue, _scaleUpDuration, {.ease = _scaleUpCurve}));
  tweenScaleSequence->Append(Tween::Wait(_animationInterval));
  tweenScaleSequence->Append(Tween::To(scale, _scaleDownEndValue, _scaleDownDuration, {.ease = _scaleDownCurve}));
}

void KillingStreakHUD::KillingStreakData::Describe(Fields& f) {
  f(NAMED(_fontSize))(NAMED(_textPosition))(NAMED(_bgSize))(NAMED(_bgColor))(NAMED(_outlineColor))(NAMED(_icon))(NAMED(_iconSize))(
      NAMED(_iconPosition));
}

void KillingStreakHUD::Describe(Fields& f) {
  f(NAMED(_canvasGroup))(NAMED(_bg))(NAMED(_bgTransform))(NAMED(_icon))(NAMED(_iconTransform))(NAMED(_streakText));
  f(NAMED(m_killTextDisplayer))(NAMED(_fadeInDuration))(NAMED(_fadeOutDuration))(NAMED(_scaleUpDuration))(NAMED(_scaleUpEndValue));
  f(NAMED(_scaleUpCurve))(NAMED(_scaleDownDuration))(NAMED(_scaleDownEndValue))(NAMED(_scaleDownCurve))(NAMED(_animationInterval));
  f(NAMED(_data));
}

void KillsVisualsSettings::Describe(Fields& f) { f(NAMED(KillsKeys)); }

}  // namespace game
