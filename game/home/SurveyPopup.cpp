#include "game/home/SurveyPopup.h"

#include <openssl/evp.h>

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/base/Number.h"
#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyType.h"
#include "game/economy/InventoryService.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/Links.h"
#include "game/ui/UIService.h"
#include "sdk/OrvaneManager.h"

namespace game {

static constexpr const char *ShownKey = "SurveyPopup.SurveyShown.", *GameKey = "SurveyPopup.SurveyLastGameShown.",
                            *DateKey = "SurveyPopup.SurveyLastShownDate", *LastIdKey = "SurveyPopup.SurveyLastShownUniqueId",
                            *IdsKey = "SurveyPopup.SurveyIds";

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

// ---- What is kept

using Prefs = SurveyPopup::Prefs;

// A list of texts is the Base64 form of its kind and of each text's length, then "|" and all texts in one.
static constexpr char TextArray = 3;
static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
static const unsigned char* Bytes(const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::vector<std::string> Prefs::GetSurveyIds() {
  const std::string stored = Preferences::GetText(IdsKey);
  const size_t head = stored.find('|');
  if (head == stored.npos || head % 4 || head > INT_MAX) return {};
  std::string lengths(head / 4 * 3, '\0');
  const int size = EVP_DecodeBlock(Bytes(lengths), Bytes(stored), int(head));
  if (size < 1 || lengths[0] != TextArray) return {};
  std::vector<std::string> ids;
  size_t at = head + 1;
  for (size_t i = 1; i < lengths.size() && at < stored.size(); ++i) {  // zeros fill it up
    const size_t length = uint8_t(lengths[i]);
    if (length) ids.push_back(stored.substr(at, length));
    at += length;
  }
  return ids;
}

void Prefs::AddSurveyId(const std::string& id) {
  std::vector<std::string> ids = GetSurveyIds();
  if (std::find(ids.begin(), ids.end(), id) != ids.end()) return;
  ids.push_back(id);
  std::string lengths(1, TextArray), all;
  for (const std::string& one : ids) {
    lengths += char(one.size());
    all += one;
  }
  std::string head(lengths.size() / 3 * 4 + 5, '\0');
  head.resize(size_t(EVP_EncodeBlock(Bytes(head), Bytes(lengths), int(lengths.size()))));
  Preferences::Set(IdsKey, head + '|' + all);
}

int Prefs::GetSurveyShownCount(const std::string& id) { return Preferences::GetInt(ShownKey + id); }
int Prefs::GetSurveyLastGameShown(const std::string& id) { return Preferences::GetInt(GameKey + id); }

void Prefs::SetSurveyShownCount(const std::string& id, int value) {
  AddSurveyId(id);
  Preferences::Set(ShownKey + id, int32_t(value));
}

void Prefs::SetSurveyLastGameShown(const std::string& id, int games) {
  AddSurveyId(id);
  Preferences::Set(GameKey + id, int32_t(games));
}

DateTime Prefs::SurveyLastGameShownDate() {
  int64_t ticks = 0;
  TryReadNumber(Preferences::GetText(DateKey), ticks);
  return DateTime() + Duration{std::clamp<int64_t>(ticks, 0, DateTime::Now().Ticks())};
}

void Prefs::SetSurveyLastGameShownDate(DateTime date) { Preferences::Set(DateKey, std::to_string(date.Ticks())); }
std::string Prefs::SurveyLastShownUniqueId() { return Preferences::GetText(LastIdKey); }
void Prefs::SetSurveyLastShownUniqueId(const std::string& id) { Preferences::Set(LastIdKey, id); }

void Prefs::ResetSurveyIds() { Preferences::Delete(IdsKey); }
void Prefs::ResetSurveyShownCount(const std::string& id) { Preferences::Delete(ShownKey + id); }
void Prefs::ResetSurveyLastGameShown(const std::string& id) { Preferences::Delete(GameKey + id); }
void Prefs::ResetSurveyLastGameShownDate() { Preferences::Delete(DateKey); }
void Prefs::ResetSurveyLastShownUniqueId() { Preferences::Delete(LastIdKey); }

void Prefs::DEBUG_Reset() {
  ResetSurveyLastGameShownDate();
  ResetSurveyLastShownUniqueId();
  for (const std::string& id : GetSurveyIds()) {
    ResetSurveyShownCount(id);
    ResetSurveyLastGameShown(id);
  }
  ResetSurveyIds();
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

bool SurveyPopup::TriggerStrategy::ShouldTrigger() const {
  const Ptr<CohortedSurveyConfig> survey = FindEligibleSurveyConfig();
  if (!survey) return false;
  const int cooldown = ABTestLoader::GetRemoteConfig<CohortedSurveysGeneralConfig>()->SurveyCooldownInDays;
  if (survey->UniqueId() != Prefs::SurveyLastShownUniqueId() && (DateTime::Now() - Prefs::SurveyLastGameShownDate()).Days() < cooldown)
    return false;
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
  Prefs::IncrementSurveyShownCount(id);
  Prefs::SetSurveyLastGameShown(id, GameData::GameCount());
  Prefs::SetSurveyLastGameShownDate(DateTime::Now());
  Prefs::SetSurveyLastShownUniqueId(id);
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
  Links::Open(survey.surveyUrl);
  Prefs::SetSurveyShownCount(survey.UniqueId(), INT_MAX);  // never again
  if (const ResourceData reward = RewardOf(survey).ToResourceData(); reward.amount > 0)
    ServiceLocator::Global()
        ->Get<InventoryService>()
        ->StartTransaction(InventoryTransactionPlacement::survey, "survey", survey.UniqueId())
        ->AddResource(reward)
        .FinishTransaction();
  Close();
}

void CohortedSurveysGeneralConfig::Describe(Fields& f) { f(NAMED(SurveyCooldownInDays)); }

}  // namespace game
