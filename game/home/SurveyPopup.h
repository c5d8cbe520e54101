#pragma once
#include <climits>

#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/ConditionalTrigger.h"
#include "game/ui/UIScreen.h"

namespace game {

struct CohortedSurveyConfig : RemoteConfig {  // a list: one for each survey
  bool isEnabled = false;
  int minGameCount = 5, minLevel = 0, maxLevel = INT_MAX;  // levels from 1; a highest one of 0 or less: no end
  int repeatGamesThreshold = 5, maxTriggerNumber = 3;
  std::string surveyUrl, reward = R"({"currencyType": 0, "quantity": 20})";
  std::vector<std::string> cohorts;  // none: everybody
  std::string UniqueId() const;      // of its address
  void Describe(Fields&) override;
};

struct CohortedSurveysGeneralConfig : RemoteConfig {
  int SurveyCooldownInDays = 7;  // between two different ones
  void Describe(Fields&) override;
};

struct SurveyPopupScreenParams : IUIScreenParams {
  Ptr<CohortedSurveyConfig> SurveyConfig;
};

// Invites the player to a survey on the web, and thanks him at once.
class SurveyPopup : public UIPopupOf<SurveyPopupScreenParams> {
public:
  struct Prefs {                                     // each write is saved at once
    static std::vector<std::string> GetSurveyIds();  // of all that anything was ever written about
    static void AddSurveyId(const std::string& id);
    static int GetSurveyShownCount(const std::string& id), GetSurveyLastGameShown(const std::string& id);
    static void SetSurveyShownCount(const std::string& id, int value), SetSurveyLastGameShown(const std::string& id, int gameCount);
    static void IncrementSurveyShownCount(const std::string& id) { SetSurveyShownCount(id, GetSurveyShownCount(id) + 1); }
    static DateTime SurveyLastGameShownDate();  // local
    static void SetSurveyLastGameShownDate(DateTime);
    static std::string SurveyLastShownUniqueId();
    static void SetSurveyLastShownUniqueId(const std::string& id);
    static void ResetSurveyIds(), ResetSurveyLastGameShownDate(), ResetSurveyLastShownUniqueId();
    static void ResetSurveyShownCount(const std::string& id), ResetSurveyLastGameShown(const std::string& id);
    static void DEBUG_Reset();  // all of it
  };
  struct TriggerStrategy : IConditionalTriggerStrategy {
    std::string TriggerId() const override { return "SurveyPopup.TriggerStrategy"; }
    bool CanBePostponed() const override { return true; }
    bool ShouldTrigger() const override;
    Task<> ExecuteAndAwaitAsync(Token) override;
    static Ptr<CohortedSurveyConfig> FindEligibleSurveyConfig();
    mutable Ptr<CohortedSurveyConfig> m_survey;
  };
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnGoButtonClick();
  void OnNoThanksButtonClick() { Close(); }
  Ref<Text> m_rewardText;
  Ref<Button> m_goButton, m_noThanksButton;
};

}  // namespace game
