/*
 * Decides how much XP a hole needs at each level and how many points an eaten object gives. The XP
 * table comes from the first source that has one: stage data, the growth config, the progression
 * config, then the scene's own entry. The choice is cached, and GetXPRequired makes it on demand
 * when the cache is empty. Points are not cached: their table is picked anew on each call.
 */
#include "game/hole/XPTableData.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/HoleConfigs.h"
#include "game/levels/DifficultyConfigs.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageData.h"
#include "game/levels/StageProgression.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ShellConfigs.h"

namespace game {

// Indexed by the object's points, 0 to 21. Up to 14 the value equals the index; after that it
// climbs faster, so 15 gives 16, 20 gives 30 and 21 gives 100.
const std::vector<int> XPConfigEntry::s_PointsPerSizeTable = {
    0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16, 18, 20, 23, 28, 30, 100};  // the last one: chests that all race for

void XPConfigEntry::Describe(Fields& f) { f(NAMED(m_StartSize))(NAMED(m_XPTable)); }

void XPTableData::ResolveAndCacheXPTable() {
  m_resolvedXPTable.clear();
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  if (levels && levels->CurrentLevel()) {
    const Ref<StageProgression> stages = StageProgression::Instance();
    if (const Ref<StageData> stage = levels->CurrentLevel()->StageData();
        stages && stages->EnableXPTableOverride() && !stage->_xpTable.empty()) {
      m_resolvedXPTable = stage->_xpTable;
      return LogChannels::Hole.LogDebug("Using custom XP table defined in the stage data");
    }
    const Ptr<HoleGrowthConfig> growth = ABTestLoader::GetRemoteConfig<HoleGrowthConfig>();
    // This may yield an empty table, in which case the search goes on to the sources below.
    if (growth->Active) m_resolvedXPTable = growth->GetXPTableForLevel(int(levels->CurrentDifficulty()), levels->IsCurrentLevelFTUE());
    if (!m_resolvedXPTable.empty()) return LogChannels::Hole.LogDebug("Using XP table from HoleGrowthConfig");
  }
  const auto progression = ABTestLoader::GetRemoteConfig<InGameHoleProgressionConfig>();
  if (progression->overrideHoleXPProgression && !progression->holeXPProgression.empty()) {
    m_resolvedXPTable = progression->holeXPProgression;
    return LogChannels::Hole.LogDebug("Using XP table from InGameHoleProgressionConfig");
  }
  m_resolvedXPTable = Get().m_XPTable;
  LogChannels::Hole.LogDebug("Using default XP table defined in the scene");
}

int XPTableData::GetXPRequired(int level) {
  if (m_resolvedXPTable.empty()) ResolveAndCacheXPTable();
  // With the default table, level 1 needs 10 and level 19 needs 136. Level 20 reads a stored -1,
  // and level 22 lies past the end and gives -1 as well, so callers see one answer for both.
  return level >= 0 && level < int(m_resolvedXPTable.size()) ? m_resolvedXPTable[level] : -1;
}

int XPTableData::GetPointsForEatingObject(const FallingObject& eaten) {
  const Ptr<HoleGrowthConfig> growth = ABTestLoader::GetRemoteConfig<HoleGrowthConfig>();
  const std::vector<int>& table =
      growth->Active && !growth->ObjectSizeToPoints.empty() ? growth->ObjectSizeToPoints : XPConfigEntry::s_PointsPerSizeTable;
  // Points outside the table take its nearest end: with the built-in table 25 counts as 21 and
  // gives 100, and -3 gives 0. The clamp needs at least one entry, hence the check for an empty
  // config table above.
  return table[std::clamp(eaten.Points, 0, int(table.size()) - 1)];
}

std::string XPTableData::GetCurrentConfigID() const {
  const std::string& id = ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->XPConfig;
  return id.empty() ? c_DefaultConfig : id;
}

}  // namespace game
