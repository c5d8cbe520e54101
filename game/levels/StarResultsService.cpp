#include "game/levels/StarResultsService.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/core/LogChannels.h"
#include "game/levels/LevelsService.h"

namespace game {

void StarResultsLevelConfig::Initialize() {
  for (const std::string& tag : TargetLevelTags) CombinedTargetLevelTags = CombinedTargetLevelTags | ParseLevelTag(tag);
}

void StarResultsLevelConfig::Describe(Fields& f) {
  f(NAMED(Enabled))(NAMED(Id))(NAMED(Star1TimePercent))(NAMED(Star2TimePercent))(NAMED(Star3TimePercent))(NAMED(TargetLevels));
  f(NAMED(TargetLevelTags));
}

StarResultsService::StarResultsService(Ptr<StarResultsGlobalConfig> config, std::vector<Ptr<StarResultsLevelConfig>> levelConfigs,
                                       Ptr<LevelsService> levelsService, Ptr<LevelTagsService> levelTagsService)
    : m_config(std::move(config)),
      m_levelConfigs(std::move(levelConfigs)),
      m_levelsService(std::move(levelsService)),
      m_levelTagsService(std::move(levelTagsService)) {
  for (const Ptr<StarResultsLevelConfig>& levelConfig : m_levelConfigs) {
    if (!levelConfig->Enabled) continue;
    if (!m_defaultLevelConfig && levelConfig->Id == StarResultsLevelConfig::DefaultConfigId) m_defaultLevelConfig = levelConfig;
    for (const int number : levelConfig->TargetLevels) m_levelConfigsByLevelIndex.try_emplace(number - 1, levelConfig);
  }
  if (!m_defaultLevelConfig) m_defaultLevelConfig = Make<StarResultsLevelConfig>();
}

void StarResultsService::Dispose() {
  m_levelConfigsByLevelIndex.clear();
  m_debugForcedStarsByLevel.clear();
}

Ptr<StarResultsLevelConfig> StarResultsService::GetConfigForLevel(int levelIndex) const {
  const auto byNumber = m_levelConfigsByLevelIndex.find(levelIndex);
  if (byNumber != m_levelConfigsByLevelIndex.end()) return byNumber->second;
  for (const Ptr<StarResultsLevelConfig>& levelConfig : m_levelConfigs)
    if (m_levelTagsService->HasAnyTag(levelIndex, levelConfig->CombinedTargetLevelTags)) return levelConfig;
  return m_defaultLevelConfig;
}

Duration StarResultsService::CalculateTargetTimeForLevelAndStar(int levelIndex, int starIndex, Duration bonusInitialTime) const {
  const float share = GetConfigForLevel(levelIndex)->StarTimePercentages().at(starIndex);
  return Duration::FromSeconds(m_levelsService->GetLevelDuration(levelIndex).Seconds() * share) + bonusInitialTime;
}

int StarResultsService::CalculateStarsForLevel(int levelIndex, Duration elapsedTime, Duration bonusInitialTime) const {
  if (!IsActive()) return 0;
  const auto forced = m_debugForcedStarsByLevel.find(levelIndex);
  if (forced != m_debugForcedStarsByLevel.end()) return forced->second;
  for (int stars = MaxStars; stars > 0; --stars)
    if (elapsedTime <= CalculateTargetTimeForLevelAndStar(levelIndex, stars - 1, bonusInitialTime)) return stars;
  return 0;
}

bool StarResultsService::IsTutorialCompleted() const { return Preferences::GetInt(TutorialPrefsKey) > 0; }
void StarResultsService::SetTutorialCompleted(bool completed) { Preferences::Set(TutorialPrefsKey, int32_t(completed)); }

void StarResultsService::DEBUG_ForceStarsForLevel(int levelIndex, int stars) {
  if (stars < 0 || stars > MaxStars) {
    LogChannels::StarResults.LogError(
        Format("[Service] Invalid number of stars {0} for level {1}. Must be between 0 and {2}.", stars, levelIndex, MaxStars));
    return;
  }
  m_debugForcedStarsByLevel[levelIndex] = stars;
  const std::shared_ptr<LevelPersistentData> result = m_levelsService->GetLevelPersistentData(levelIndex);
  result->StarsEarned = stars;
  m_levelsService->SetLevelPersistentData(levelIndex, result);
}

void StarResultsGlobalConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(ShowStarsInSagaMap)); }

}  // namespace game
