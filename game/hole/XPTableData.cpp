#include "game/hole/XPTableData.h"

#include "game/app/ABTestLoader.h"
#include "game/core/LogChannels.h"
#include "game/hole/FallingObject.h"
#include "game/hole/HoleConfigs.h"

namespace game {

const std::vector<int> XPConfigEntry::s_PointsPerSizeTable = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16, 18, 20, 23, 28, 30};

void XPConfigEntry::Describe(Fields& f) { f(NAMED(m_StartSize))(NAMED(m_XPTable)); }

void XPTableData::ResolveAndCacheXPTable() {
  const Ptr<HoleGrowthConfig> growth = ABTestLoader::GetRemoteConfig<HoleGrowthConfig>();
  m_resolvedXPTable = growth->Normal;
  if (growth->Active && !m_resolvedXPTable.empty()) return LogChannels::Hole.LogDebug("Using XP table from HoleGrowthConfig");
  LogChannels::Hole.LogDebug("Using default XP table defined in the scene");
  m_resolvedXPTable = Get().m_XPTable;
}

int XPTableData::GetXPRequired(int level) {
  if (m_resolvedXPTable.empty()) ResolveAndCacheXPTable();
  return level >= 0 && level < int(m_resolvedXPTable.size()) ? m_resolvedXPTable[level] : -1;
}

int XPTableData::GetPointsForEatingObject(const FallingObject& eaten) {
  const Ptr<HoleGrowthConfig> growth = ABTestLoader::GetRemoteConfig<HoleGrowthConfig>();
  const std::vector<int>& table =
      growth->Active && !growth->ObjectSizeToPoints.empty() ? growth->ObjectSizeToPoints : XPConfigEntry::s_PointsPerSizeTable;
  return table[std::clamp(eaten.Points, 0, int(table.size()) - 1)];
}

std::string XPTableData::GetCurrentConfigID() const {
  const std::string& id = ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->XPConfig;
  return id.empty() ? c_DefaultConfig : id;
}

}  // namespace game
