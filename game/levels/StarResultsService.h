#pragma once
#include <array>

#include "engine/base/DateTime.h"
#include "game/levels/LevelTagsService.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct StarResultsGlobalConfig : RemoteConfig {
  bool IsActive = false, ShowStarsInSagaMap = false;
  void Describe(Fields&) override;
};

// How fast levels of one kind have to be done for each star.
struct StarResultsLevelConfig : RemoteConfig {
  static constexpr const char* DefaultConfigId = "default";
  static constexpr int MaxStars = 3;
  bool Enabled = false;
  std::string Id;
  float Star1TimePercent = 1, Star2TimePercent = 0.75f, Star3TimePercent = 0.25f;  // shares of the level's duration
  std::vector<int> TargetLevels;                                                   // level numbers, from 1
  std::vector<std::string> TargetLevelTags;
  std::array<float, MaxStars> StarTimePercentages() const { return {Star1TimePercent, Star2TimePercent, Star3TimePercent}; }
  LevelTags CombinedTargetLevelTags = LevelTags::None;
  void Initialize() override;
  void Describe(Fields&) override;
};

// Gives a level up to three stars for its time.
class StarResultsService : public Object, public virtual IService {
public:
  static constexpr int MaxStars = StarResultsLevelConfig::MaxStars;
  static constexpr const char* TutorialPrefsKey = "StarResultsService.TutorialCompleted";
  StarResultsService(Ptr<StarResultsGlobalConfig>, std::vector<Ptr<StarResultsLevelConfig>>, Ptr<LevelsService>, Ptr<LevelTagsService>);
  void Dispose() override;
  const StarResultsGlobalConfig& Config() const { return *m_config; }
  bool IsActive() const { return m_config->IsActive; }
  Ptr<StarResultsLevelConfig> GetConfigForLevel(int levelIndex) const;
  int CalculateStarsForLevel(int levelIndex, Duration elapsedTime, Duration bonusInitialTime) const;
  Duration CalculateTargetTimeForLevelAndStar(int levelIndex, int starIndex, Duration bonusInitialTime) const;  // starIndex from 0
  bool IsTutorialCompleted() const;
  void SetTutorialCompleted(bool completed);
  void DEBUG_ForceStarsForLevel(int levelIndex, int stars);

private:
  Ptr<StarResultsGlobalConfig> m_config;
  std::vector<Ptr<StarResultsLevelConfig>> m_levelConfigs;
  Ptr<LevelsService> m_levelsService;
  Ptr<LevelTagsService> m_levelTagsService;
  Ptr<StarResultsLevelConfig> m_defaultLevelConfig;
  std::map<int, Ptr<StarResultsLevelConfig>> m_levelConfigsByLevelIndex;
  std::map<int, int> m_debugForcedStarsByLevel;
};

}  // namespace game
