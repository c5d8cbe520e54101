/*
 * Turns counters into goals that stay reached. A started goal registers with the manager under its
 * counter's key; each change of that counter leads to CheckValidation, which keeps the best value
 * and stores the date once the goal is met. Goals for holes build their id at start and compare
 * the match's count, while listed ones compare the total over all matches and are checked when the
 * panel asks. Id and key must be settled before anything is loaded or registered, because the
 * stored records are found by the id.
 */
#include "game/meta/Achievement.h"

#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/SkinParameters.h"
#include "game/meta/AchievementManager.h"
#include "game/meta/AchievementsPanel.h"
#include "game/meta/UISkinNotification.h"
#include "game/player/PlayerData.h"
#include "game/system/FeatureManager.h"
#include "game/system/ITimeService.h"
#include "game/system/LocalizationService.h"

namespace game {

// Fills in the first {X} only; a text without one comes back unchanged.
static std::string WithObjective(std::string text, const std::string& objective) {
  if (const size_t place = text.find("{X}"); place != std::string::npos) text.replace(place, 3, objective);
  return text;
}

static std::string Grouped(int number) {  // 12 000
  std::string text = Format(Culture::Invariant(), "{0:# ###}", std::array{Argument(number)});
  // Cuts the spaces the pattern leaves in front. If nothing but spaces came out, npos is capped to
  // the length, so substr gets a valid start and returns an empty text.
  return text.substr(std::min(text.find_first_not_of(' '), text.size()));
}

// ---- The goal

void Achievement::Describe(Fields& f) {
  f(NAMED(achievementId))(NAMED(unlockableSkinId))(NAMED(description))(NAMED(objective))(NAMED(hasProgression))(NAMED(hasBestScore));
  f(NAMED(CurrentStateKey));
}

std::string Achievement::GetDescription() const { return WithObjective(description, std::to_string(GetObjective())); }

void Achievement::OnStarted() {
  isStarted = true;
  // OnEnabled returns early until isStarted is set, so it is called again here to register and
  // load.
  OnEnabled();
}

void Achievement::OnEnabled() {
  if (!isStarted) return;  // it may not have its id yet
  if (const Ref<AchievementManager> manager = AchievementManager::Instance()) manager->StartListening(CurrentStateKey, this);
  Load();
}

void Achievement::OnDisabled() {
  // Only a started goal can have registered. The key has to be the one given to StartListening, or
  // the entry would stay in the manager's list.
  if (const Ref<AchievementManager> manager = FindFirst<AchievementManager>(); manager && isStarted)
    manager->StopListening(CurrentStateKey, this);
}

void Achievement::Load() {
  bestScore = Preferences::GetInt(Format(KEY_ACHIEVEMENT_BEST, achievementId));
  // The mere presence of the key counts; the date stored under it isn't read.
  isValidated = Preferences::Has(Format(KEY_ACHIEVEMENT_VALIDATED, achievementId));
}

bool Achievement::IsDone() const { return isValidated && PlayerData::Instance()->IsSkinUnlocked(unlockableSkinId); }

void Achievement::CheckValidation() {
  // Takes the real state, because GetCurrentState gives just the goal once validated and would
  // hide a later best. With a goal of 10, a best of 12 and a state of 14, 14 is stored.
  if (const int state = GetRealCurrentState(); hasBestScore && GetBest() < state) {
    bestScore = state;
    Preferences::Set(Format(KEY_ACHIEVEMENT_BEST, achievementId), state);
  }
  if (IsValid() && !IsDone()) Validate();
}

void Achievement::Validate() {
  const auto clock = ServiceLocator::FindGlobal<ITimeService>();
  const DateTime now = clock ? clock->CurrentDateTimeUtc() : DateTime::UtcNow();
  Preferences::Set(Format(KEY_ACHIEVEMENT_VALIDATED, achievementId), now.Text("d", Culture::Invariant()));
  // Stored and set before OnValidation, which may count further and bring other goals to be
  // checked: they must already find this one validated.
  isValidated = true;
  OnValidation();
}

// ---- Of a hole to wear

void GenericHoleAchievement::Describe(Fields& f) {
  f(NAMED(skinParameters))(NAMED(deactivateWhenNewAchievements));
  Achievement::Describe(f);
}

void GenericHoleAchievement::OnStarted() {
  // Steps aside for the listed achievements: it gets no id and doesn't register, and as its object
  // is off, GetAchievementForSkin passes it over.
  if (deactivateWhenNewAchievements && FeatureManager::Config.Achievements) {
    isStarted = true;
    return object->SetActive(false);
  }
  // Must run before the base's start, which loads by achievementId and registers under
  // CurrentStateKey; both may change here.
  Initialize();
  Achievement::OnStarted();
}

void GenericHoleAchievement::Initialize() {
  if (CurrentStateKey == AchievementKeys::Rank) {  // ranks are gone: so many games took about as long
    static const std::map<int, int> s_gamesForRank{{3, 10}, {6, 25}, {12, 100}, {15, 250}, {17, 500}};
    const auto games = s_gamesForRank.find(objective);
    // Rank 12 becomes 100 games; a rank that isn't in the table, such as 5, becomes 50.
    objective = games == s_gamesForRank.end() ? 50 : games->second;
    CurrentStateKey = AchievementKeys::Games;
  }
  // The converted objective is part of the id, so changing a number in the table above also
  // changes where the progress is stored.
  achievementId = Format("{0}{1}{2}", GetType().name, std::to_string(objective), std::to_string(unlockableSkinId));
}

int GenericHoleAchievement::GetRealCurrentState() const { return AchievementManager::Instance()->GetData(CurrentStateKey); }

std::string GenericHoleAchievement::GetDescription() const {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  const std::string games = texts && texts->CurrentLanguage() == "Japanese" ? "{X} 回ゲームをプレイする" : "Play {X} games";
  return WithObjective(CurrentStateKey == AchievementKeys::Games ? games : LocalizationService::Text(description), Grouped(GetObjective()));
}

// ---- In the panel

void ListedAchievement::Describe(Fields& f) {
  f(NAMED(objectiveRank))(NAMED(rewardedPoints))(NAMED(icon))(NAMED(skinParameters));
  Achievement::Describe(f);
}

// Leaves out the base's start, so nothing is registered or loaded here; Check does the loading.
void ListedAchievement::OnStarted() {
  isStarted = true;
  object->SetActive(false);
}

void ListedAchievement::Check() {
  // Loads once, and before the check: otherwise a goal reached in an earlier session would look
  // new and be validated again.
  if (!std::exchange(m_isLoaded, true)) Load();
  CheckValidation();
}

int ListedAchievement::GetRealCurrentState() const { return AchievementManager::Instance()->GetTotal(CurrentStateKey); }
std::string ListedAchievement::GetDescription() const {
  return WithObjective(LocalizationService::Text(description), Grouped(GetObjective()));
}

bool ListedAchievement::Claimed() const { return Preferences::GetInt("c*" + achievementId) == 1; }
// Pays nothing out itself: the panel adds up the points of all claimed achievements. The stored
// mark makes a second call return false.
bool ListedAchievement::TryClaim() {
  if (!isValidated || Claimed()) return false;
  Preferences::Set("c*" + achievementId, 1);
  return true;
}

void ListedAchievement::OnValidation() {
  AchievementManager& manager = *AchievementManager::Instance();
  manager.IncrementTemporaryData(AchievementKeys::GetXAchievement);
  manager.SaveTotals();                     // no match may follow
  if (AchievementsPanel::IsOpen()) return;  // its row comes right now
  if (const Ref<UISkinNotification> banner = FindFirst<UISkinNotification>(true))
    banner->ShowNotification(engine::Make<NotificationContent>(icon, GetDescription(), NotificationContent::NotificationType::ACHIEVEMENT));
}

}  // namespace game
