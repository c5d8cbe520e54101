/*
 * Keeps one stored difficulty index and reads the rows of bots by it. OnMatchEnded moves the index
 * by the player's rank, and At turns it into a number from a row. The switches in
 * OptimizationHelper come from the same remote config, and the index moves as soon as one of them
 * is on.
 */
#include "game/levels/DifficultyConfigs.h"

#include <algorithm>

#include "engine/device/Preferences.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ServiceLocatorLegacy.h"

namespace game {

static constexpr const char* IndexKey = "adaptiveDifficultyIndex";

int AdaptiveDifficultyConfig::DifficultyIndex() const { return Preferences::GetInt(IndexKey); }

void AdaptiveDifficultyConfig::SetDifficultyIndex(int index) const {
  // The 13 default entries of BotsCount allow 0 to 12. The inner max keeps the upper bound from
  // falling below 0 when the row is empty, which std::clamp doesn't allow.
  Preferences::Set(IndexKey, std::clamp(index, 0, std::max(0, int(BotsCount.size()) - 1)));
}

int AdaptiveDifficultyConfig::At(const std::vector<int>& row) const {
  // Rows may differ in length: index 12 in a row of 5 reads its last entry.
  return row.empty() ? 0 : row[size_t(std::clamp(DifficultyIndex(), 0, int(row.size()) - 1))];
}

void AdaptiveDifficultyConfig::OnMatchEnded(int rank) const {
  using Helper = OptimizationHelper;
  if (!Helper::IsAdaptiveBotCountEnabled() && !Helper::IsAdaptiveBotSizeEnabled() && !Helper::IsAdaptiveAggressivityEnabled()) return;
  // With an increase threshold of 2 and a regression threshold of 4, rank 1 moves up, 2 to 4 stay,
  // and 5 moves down.
  SetDifficultyIndex(DifficultyIndex() + (rank < IncreaseTreshold ? 1 : rank > RegressionTreshold ? -1 : 0));
}

void AdaptiveDifficultyConfig::Describe(Fields& f) {
  f(NAMED(AdaptiveBotCount))(NAMED(AdaptiveBotSize))(NAMED(AdaptiveBotAggressivity))(NAMED(FirstTimeAppearance))(NAMED(BotsCount));
  f(NAMED(BiggerBots))(NAMED(EasyBots))(NAMED(MediumBots))(NAMED(HardBots))(NAMED(ExtremeBots))(NAMED(RegressionTreshold));
  f(NAMED(IncreaseTreshold));
}

static bool IsOn(bool AdaptiveDifficultyConfig::*feature) {
  const auto config = ABTestLoader::GetRemoteConfig<AdaptiveDifficultyConfig>();
  return config && *config.*feature && ServiceLocatorLegacy::GetSuccessfulGameCount() >= config->FirstTimeAppearance;
}

bool OptimizationHelper::IsAdaptiveBotCountEnabled() { return IsOn(&AdaptiveDifficultyConfig::AdaptiveBotCount); }
bool OptimizationHelper::IsAdaptiveBotSizeEnabled() { return IsOn(&AdaptiveDifficultyConfig::AdaptiveBotSize); }
bool OptimizationHelper::IsAdaptiveAggressivityEnabled() { return IsOn(&AdaptiveDifficultyConfig::AdaptiveBotAggressivity); }

void EarlyGameImprovementsConfig::Describe(Fields& f) {
  f(NAMED(FirstLevelShowFirstHalfTimeUI))(NAMED(FirstLevelAdditionalFallingObjects))(NAMED(FirstLevelAlternativeSpawnPoints));
}

void InGameHoleProgressionConfig::Describe(Fields& f) { f(NAMED(overrideHoleXPProgression))(NAMED(holeXPProgression)); }

}  // namespace game
