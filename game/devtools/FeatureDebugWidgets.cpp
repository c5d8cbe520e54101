/*
 * Drives two debug widgets: one tries out a finish time on a level and shows the stars it would
 * earn, the other changes the win streak and shows the resulting step and rewards. The first keeps
 * level and finish time in Preferences, where its refresh steps read them, so a change must be
 * stored before they run. Durations are recalculated before texts and stars, which depend on them.
 * The second keeps no copy of the streak: each action goes to the service, and Refresh then
 * redraws from the service's data.
 */
#include "game/devtools/FeatureDebugWidgets.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/BoostersConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StarResultsService.h"
#include "game/meta/WinStreakBonusService.h"
#include "game/system/ABTestLoader.h"

namespace game {

// Drops fractions and does not carry over into hours: 125 seconds give 02:05, 3725 give 62:05.
static std::string Clock(Duration time) {
  const int seconds = int(time.Seconds());
  return Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

static void MoveTo(RectTransform& mark, float left, float right) {  // shares of the width
  // Only the horizontal values change; the zero x removes any offset, so the anchors alone set the
  // place.
  mark.SetAnchorMin({left, mark.AnchorMin().y});
  mark.SetAnchorMax({right, mark.AnchorMax().y});
  mark.SetAnchoredPosition({0, mark.AnchoredPosition().y});
}

// ---- StarResultsDebugWidget

static constexpr std::pair<LevelTags, const char*> TagNames[] = {{LevelTags::Normal, "Normal"},
                                                                 {LevelTags::Hard, "Hard"},
                                                                 {LevelTags::SuperHard, "SuperHard"},
                                                                 {LevelTags::Score, "Score"},
                                                                 {LevelTags::Eat, "Eat"},
                                                                 {LevelTags::Percent, "Percent"},
                                                                 {LevelTags::Loot, "Loot"},
                                                                 {LevelTags::PlayerAttack, "PlayerAttack"},
                                                                 {LevelTags::Bonus, "Bonus"}};

static int StoredLevel() { return Preferences::GetInt(StarResultsDebugWidget::Prefs::LevelIndex); }
static Duration StoredFinish() { return Duration::FromSeconds(Preferences::GetInt(StarResultsDebugWidget::Prefs::FinishTime)); }

void StarResultsDebugWidget::StarUIElements::Describe(Fields& f) { f(NAMED(ThresholdMarker))(NAMED(FillIcon)); }

void StarResultsDebugWidget::OnStarted() {
  // Set silently, as InitWithLevel below does the first refresh, once the toggle it reads is
  // restored too.
  m_levelSlider->SetValueSilently(float(StoredLevel()));
  m_levelSlider->changed.Add(this, [this](float level) { InitWithLevel(int(level)); });
  // Level and booster are unchanged here, so the durations still hold.
  m_finishTimeSlider->changed.Add(this, [this](float seconds) {
    Preferences::Set(Prefs::FinishTime, int(seconds));
    RefreshTimes();
    RefreshStars();
  });
  m_extraTimeBoosterToggle->SetValueSilently(Preferences::GetInt(Prefs::ExtraTimeBooster) == 1);
  m_extraTimeBoosterToggle->changed.Add(this, &StarResultsDebugWidget::OnExtraTimeBoosterChanged);
  InitWithLevel(StoredLevel());
}

void StarResultsDebugWidget::InitWithLevel(int levelIndex) {
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  // Stored first, because RecalculateDurations and RefreshStars read the level back through
  // StoredLevel.
  Preferences::Set(Prefs::LevelIndex, levelIndex);
  m_levelText->text = Format("Level {0}", levelIndex + 1);
  const LevelTags tags = services->Get<LevelTagsService>()->GetLevelTags(levelIndex);
  std::string names;
  for (const auto& [tag, tagName] : TagNames)
    if ((tags & tag) != LevelTags::None) names += (names.empty() ? "" : ", ") + std::string(tagName);
  m_tagsText->text = names.empty() ? "No Tags" : names;
  const auto config = services->Get<StarResultsService>()->GetConfigForLevel(levelIndex);
  m_configUsedText->text = config ? config->Id : "";
  OnExtraTimeBoosterChanged(m_extraTimeBoosterToggle->Value());
}

void StarResultsDebugWidget::OnExtraTimeBoosterChanged(bool isOn) {
  Preferences::Set(Prefs::ExtraTimeBooster, int(isOn));
  // Comes first: it sets m_maxLevelDuration for RefreshTimes and the slider's max for
  // RefreshStars.
  RecalculateDurations();
  RefreshTimes();
  RefreshStars();
}

Duration StarResultsDebugWidget::Bonus() const {
  if (!m_extraTimeBoosterToggle->Value()) return {};
  const int seconds = ABTestLoader::GetRemoteConfig<BoostersConfig>()->PreGameBoosterDuration(BoosterType::Sandglass);
  // A negative number of seconds in the config counts as no bonus.
  return Duration::FromSeconds(std::max(0, seconds));
}

void StarResultsDebugWidget::RecalculateDurations() {
  m_levelDuration = ServiceLocator::Global()->Get<LevelsService>()->GetLevelDuration(StoredLevel());
  m_maxLevelDuration = m_levelDuration + Bonus();
  // A finish that no longer fits falls back to the plain duration: with 120 seconds and a bonus of
  // 30, a stored 140 becomes 120 when the booster is switched off.
  if (StoredFinish() > m_maxLevelDuration) Preferences::Set(Prefs::FinishTime, int(m_levelDuration.Seconds()));
  m_durationText->text = Clock(m_levelDuration);
  // At least 1, since the overlay and the star marks divide by it.
  m_finishTimeSlider->max = std::max(1.f, float(m_maxLevelDuration.Seconds()));
  m_finishTimeSlider->SetValueSilently(float(StoredFinish().Seconds()));
  // The bonus covers the right end: 30 of 150 seconds span from 0.8 to 1.
  MoveTo(*m_extraTimeBoosterOverlay, 1 - float(Bonus().Seconds()) / m_finishTimeSlider->max, 1);
  m_extraTimeBoosterOverlay->object->SetActive(m_extraTimeBoosterToggle->Value());
}

void StarResultsDebugWidget::RefreshTimes() {
  m_finishTimeText->text = "Elapsed Time: " + Clock(StoredFinish());
  // Counted from the duration with the bonus, while m_durationText shows it without.
  m_remainingTimeText->text = Clock(m_maxLevelDuration - StoredFinish());
  m_extraTimeBoosterText->text = m_extraTimeBoosterToggle->Value() ? Format("+{0}s", int(Bonus().Seconds())) : "";
}

void StarResultsDebugWidget::RefreshStars() {
  const auto service = ServiceLocator::Global()->Get<StarResultsService>();
  const int earned = service->CalculateStarsForLevel(StoredLevel(), StoredFinish(), Bonus());
  // Keeps the loop within both the stars there can be and the marks at hand; a short list leads to
  // the warning below.
  const int count = std::min(int(m_stars.size()), StarResultsService::MaxStars);
  for (int i = 0; i < count; ++i) {
    m_stars[i].FillIcon->SetActive(i < earned);
    const Duration target = service->CalculateTargetTimeForLevelAndStar(StoredLevel(), i, Bonus());
    // A target of 60 with a max of 150 stands at 0.6. Both anchors get the same share, so the mark
    // has a place but no stretch.
    const float place = 1 - float(target.Seconds()) / m_finishTimeSlider->max;
    MoveTo(*m_stars[i].ThresholdMarker, place, place);
  }
  if (count < StarResultsService::MaxStars)
    LogChannels::StarResults.LogWarning(Format("StarResultsDebugWidget: Not enough star UI elements defined. Expected {0}, found {1}.",
                                               StarResultsService::MaxStars, count));
}

void StarResultsDebugWidget::Describe(Fields& f) {
  f(NAMED(m_levelSlider))(NAMED(m_levelText))(NAMED(m_tagsText))(NAMED(m_durationText))(NAMED(m_configUsedText));
  f(NAMED(m_extraTimeBoosterToggle))(NAMED(m_extraTimeBoosterText))(NAMED(m_extraTimeBoosterOverlay));
  f(NAMED(m_finishTimeSlider))(NAMED(m_finishTimeText))(NAMED(m_remainingTimeText))(NAMED(m_stars));
}

// ---- WinStreakBonusDebugWidget

void WinStreakBonusDebugWidget::OnEnabled() {
  // May be null; the handlers and Refresh check for that on each use.
  m_service = ServiceLocator::FindGlobal<WinStreakBonusService>();
  m_winStreakSlider->changed.Add(this, [this](float streak) {
    if (m_service) m_service->SetWinStreak(int(std::lrint(streak)));
    Refresh();
  });
  m_resetMaxWinStreakButton->clicked.Add(this, [this] { Do([](WinStreakBonusService& bonus) { bonus.DEBUG_ResetMaxWinStreak(); }); });
  m_winButton->clicked.Add(this, [this] { Do([](WinStreakBonusService& bonus) { bonus.DEBUG_SimulateGameFinished(true); }); });
  m_loseButton->clicked.Add(this, [this] { Do([](WinStreakBonusService& bonus) { bonus.DEBUG_SimulateGameFinished(false); }); });
  Refresh();
}

void WinStreakBonusDebugWidget::OnDisabled() {
  // Undoes the subscriptions of OnEnabled, which would otherwise pile up with each switching on.
  m_winStreakSlider->changed.RemoveAll(this);
  for (const Ref<Button>& button : {m_resetMaxWinStreakButton, m_winButton, m_loseButton}) button->clicked.RemoveAll(this);
  m_service = nullptr;
}

// Takes a plain function pointer, so the lambdas passed to it must not capture anything. Refresh
// follows to show what the service made of the change.
void WinStreakBonusDebugWidget::Do(void (*change)(WinStreakBonusService&)) {
  if (m_service) change(*m_service);
  Refresh();
}

void WinStreakBonusDebugWidget::Refresh() {
  if (!m_service) return;
  const WinStreakBonusPersistedData& data = m_service->PersistedData();
  m_winStreakSlider->max = float(std::max(10, data.MaxWinStreak));
  // Silently, or the changed handler would write the streak back and call Refresh again.
  m_winStreakSlider->SetValueSilently(float(data.CurrentWinStreak));
  m_winStreakText->text = Format("Streak: {0}", data.CurrentWinStreak);
  // Steps count from 0, so five of them end at 4; the 1 keeps a range when there is one step or
  // none.
  m_stepsSlider->max = float(std::max(1, m_service->StepsCount() - 1));
  m_stepsSlider->SetValueSilently(float(m_service->CurrentStep()));
  m_stepsText->text = Format("Step: {0}/{1}", m_service->CurrentStep(), m_service->StepsCount() - 1);
  const int steps = m_service->StepsCount();
  // The last mark is the template for new ones, so an empty list stays empty.
  while (!m_stepMarkers.empty() && int(m_stepMarkers.size()) < steps)
    m_stepMarkers.push_back(
        Instantiate(m_stepMarkers.back()->object, {.parent = m_stepMarkers.back()->Parent()})->transform.As<RectTransform>());
  for (int i = 0; i < int(m_stepMarkers.size()); ++i) {
    m_stepMarkers[i]->object->SetActive(i < steps);
    // Five steps stand at 0, 0.25, 0.5, 0.75 and 1; a lone step stands at 0 without a division by
    // zero.
    if (i < steps) MoveTo(*m_stepMarkers[i], float(i) / float(std::max(1, steps - 1)), float(i) / float(std::max(1, steps - 1)));
  }
  m_maxWinStreakText->text = Format("Best: {0}", data.MaxWinStreak);
  m_rewardsText->text.clear();
  // The text was cleared before this, so without steps no old rewards stay.
  if (!m_service->StepsCount()) return;
  for (const BoosterReward& reward : m_service->GetBoosterRewardsForCurrentStep()) {
    const bool isBigger = reward.BoosterType == BoosterType::Bigger;
    if (!isBigger && reward.BoosterType != BoosterType::Sandglass) {
      LogChannels::WinStreakBonus.LogError(Format("Unsupported booster type: {0}", reward.BoosterType));
      continue;
    }
    const char* unit = isBigger ? "xp" : "s";
    // An amount of 2 with an override of 15 seconds reads x2: 15s, +30s.
    m_rewardsText->text += Format("{0} x{1}: {2}{4}, +{3}{4}\n", reward.BoosterType, reward.Amount, reward.ValueOverride,
                                  reward.ValueOverride * reward.Amount, unit);
  }
}

void WinStreakBonusDebugWidget::Describe(Fields& f) {
  f(NAMED(m_winStreakSlider))(NAMED(m_stepsSlider))(NAMED(m_winStreakText))(NAMED(m_stepsText))(NAMED(m_rewardsText));
  f(NAMED(m_maxWinStreakText))(NAMED(m_resetMaxWinStreakButton))(NAMED(m_winButton))(NAMED(m_loseButton));
  f(NAMED(m_stepMarkers));
}

}  // namespace game
