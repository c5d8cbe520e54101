#include "game/home/SurveyPopup.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "game/app/ABTestLoader.h"
#include "game/app/GameData.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyType.h"
#include "game/economy/InventoryService.h"
#include "game/ui/UIService.h"
#include "sdk/OrvaneManager.h"

namespace game {

static constexpr const char *ShownKey = "SurveyPopup.SurveyShown.", *GameKey = "SurveyPopup.SurveyLastGameShown.",
                            *DateKey = "SurveyPopup.SurveyLastShownDate", *LastIdKey = "SurveyPopup.SurveyLastShownUniqueId";

void CohortedSurveyConfig::Describe(Fields& f) {
  f(NAMED(isEnabled))(NAMED(minGameCount))(NAMED(minLevel))(NAMED(maxLevel))(NAMED(repeatGamesThreshold))(NAMED(maxTriggerNumber));
  f(NAMED(surveyUrl))(NAMED(reward))(NAMED(cohorts));
}

std::string CohortedSurveyConfig::UniqueId() const {  // FNV-1a: the same in every run, since counters are stored under it
  uint32_t hash = 2166136261u;
  for (const unsigned char c : surveyUrl) hash = (hash ^ c) * 16777619u;
  return std::to_string(int32_t(hash));
}

static CurrencyData RewardOf(const CohortedSurveyConfig& survey) {
  CurrencyData reward;
  Guard("a survey's reward", [&] { FromJson(ParseJson(survey.reward), reward); });
  return reward;
}

int SurveyPopup::Prefs::GetSurveyShownCount(const std::string& id) { return Preferences::GetInt(ShownKey + id); }
int SurveyPopup::Prefs::GetSurveyLastGameShown(const std::string& id) { return Preferences::GetInt(GameKey + id); }
void SurveyPopup::Prefs::SetSurveyShownCount(const std::string& id, int value) { Preferences::Set(ShownKey + id, int32_t(value)); }
void SurveyPopup::Prefs::SetSurveyLastGameShown(const std::string& id, int games) { Preferences::Set(GameKey + id, int32_t(games)); }

void SurveyPopup::Prefs::DEBUG_Reset() {
  for (const auto& [key, value] : Preferences::All())
    if (key.starts_with("SurveyPopup.")) Preferences::Delete(key);
  Preferences::Save();
}

// ---- Whether

Ptr<CohortedSurveyConfig> SurveyPopup::TriggerStrategy::FindEligibleSurveyConfig() {
  const int games = GameData::GameCount(), level = GameData::CurrentLevelIndex() + 1;
  const std::vector<std::string> own = sdk::OrvaneManager::GetAbTestCohortUuidsAsList();
  for (const auto& survey : ABTestLoader::GetRemoteMultiInstanceConfig<CohortedSurveyConfig>()) {
    const std::string id = survey->UniqueId();
    const bool isMeant = survey->cohorts.empty() || std::any_of(survey->cohorts.begin(), survey->cohorts.end(), [&](const auto& cohort) {
                           return std::find(own.begin(), own.end(), cohort) != own.end();
                         });
    if (survey->isEnabled && isMeant && games >= survey->minGameCount && level >= survey->minLevel &&
        (survey->maxLevel <= 0 || level <= survey->maxLevel) && Prefs::GetSurveyShownCount(id) < survey->maxTriggerNumber &&
        games - Prefs::GetSurveyLastGameShown(id) >= survey->repeatGamesThreshold)
      return survey;
  }
  return {};
}

static int64_t LastShownTicks() {
  const std::string text = Preferences::GetText(DateKey);
  int64_t ticks = 0;
  std::from_chars(text.data(), text.data() + text.size(), ticks);
  return ticks;
}

bool SurveyPopup::TriggerStrategy::ShouldTrigger() const {
  const Ptr<CohortedSurveyConfig> survey = FindEligibleSurveyConfig();
  if (!survey) return false;
  constexpr int64_t Day = 864000000000;  // in ticks
  const int cooldown = ABTestLoader::GetRemoteConfig<CohortedSurveysGeneralConfig>()->SurveyCooldownInDays;
  if (survey->UniqueId() != Preferences::GetText(LastIdKey) && (DateTime::Now().Ticks() - LastShownTicks()) / Day < cooldown) return false;
  m_survey = survey;
  return true;
}

Task<> SurveyPopup::TriggerStrategy::ExecuteAndAwaitAsync(Token token) {
  if (m_survey)
    co_await Quietly(ServiceLocator::Global()->Get<UIService>()->OpenScreenAndWaitForCloseAsync<SurveyPopup>(
        SurveyPopupScreenParams{{}, m_survey}, UILayer::Popups, std::move(token)));
}

// ---- The popup

void SurveyPopup::Describe(Fields& f) {
  f(NAMED(m_rewardText))(NAMED(m_goButton))(NAMED(m_noThanksButton));
  UIPopupOf::Describe(f);
}

void SurveyPopup::OnOpenPreAnimation() {
  const CohortedSurveyConfig& survey = *ScreenParams().SurveyConfig;
  const std::string id = survey.UniqueId();
  m_rewardText->text = RewardOf(survey).ToString();
  Prefs::SetSurveyShownCount(id, Prefs::GetSurveyShownCount(id) + 1);
  Prefs::SetSurveyLastGameShown(id, GameData::GameCount());
  Preferences::Set(DateKey, std::to_string(DateTime::Now().Ticks()));
  Preferences::Set(LastIdKey, id);
  Preferences::Save();
}

void SurveyPopup::OnGetFocus() {
  m_goButton->clicked.Add(this, &SurveyPopup::OnGoButtonClick);
  m_noThanksButton->clicked.Add(this, &SurveyPopup::OnNoThanksButtonClick);
}

void SurveyPopup::OnLoseFocus() {
  m_goButton->clicked.RemoveAll(this);
  m_noThanksButton->clicked.RemoveAll(this);
}

void SurveyPopup::OnGoButtonClick() {
  const CohortedSurveyConfig& survey = *ScreenParams().SurveyConfig;
  Device::OpenUrl(survey.surveyUrl);
  Prefs::SetSurveyShownCount(survey.UniqueId(), INT_MAX);  // never again
  if (const ResourceData reward = RewardOf(survey).ToResourceData(); reward.amount > 0)
    ServiceLocator::Global()
        ->Get<InventoryService>()
        ->StartTransaction(InventoryTransactionPlacement::survey, "survey", survey.UniqueId())
        ->AddResource(reward)
        .FinishTransaction();
  Close();
}

}  // namespace game
