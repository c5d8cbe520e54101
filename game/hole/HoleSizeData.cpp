/*
 * Turns a hole's level into its speed and size. GetLevelPercent maps the level to a share from 0
 * to 1, and GetSpeed and GetSize use it to blend linearly between two ends; remote ends win over
 * the asset's if they are switched on and usable.
 */
#include "game/hole/HoleSizeData.h"

#include "game/hole/HoleConfigs.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ShellConfigs.h"

namespace game {

// A remote size or speed that no body could have is passed over.
static bool AreUsable(float low, float high) { return std::isfinite(low) && std::isfinite(high) && low > 0 && high > 0; }

// The inner max keeps the bounds in order, since std::clamp is undefined when its upper bound lies
// below the lower.
int HoleSizeConfig::GetLevel(int level) const { return std::clamp(level, MinLevel, std::max(MinLevel, MaxLevel)); }

float HoleSizeConfig::GetLevelPercent(int level) const {
  return MaxLevel > MinLevel ? std::clamp(float(level - MinLevel) / float(MaxLevel - MinLevel), 0.f, 1.f) : 0;
}

float HoleSizeConfig::GetSpeed(int level) const {
  const Ptr<GamePlayConfig> remote = ABTestLoader::GetRemoteConfig<GamePlayConfig>();
  if (remote->HoleSpeedActive && AreUsable(remote->HoleSpeedMin, remote->HoleSpeedMax))
    return glm::mix(remote->HoleSpeedMin, remote->HoleSpeedMax, GetLevelPercent(level));
  return glm::mix(m_MinMaxSpeed.x, m_MinMaxSpeed.y, GetLevelPercent(level));
}

float HoleSizeConfig::GetSize(int level) const {
  const Ptr<GamePlayConfig> remote = ABTestLoader::GetRemoteConfig<GamePlayConfig>();
  if (remote->HoleSizeActive && AreUsable(remote->HoleSizeMin, remote->HoleSizeMax))
    return glm::mix(remote->HoleSizeMin, remote->HoleSizeMax, GetLevelPercent(level));
  // With the defaults, level 10 of 1 to 20 has the share 9 / 19, so 2 + 38 * 9 / 19 = 20.
  return glm::mix(m_MinMaxSize.x, m_MinMaxSize.y, GetLevelPercent(level));
}

void HoleSizeConfig::Describe(Fields& f) { f(NAMED(MinLevel))(NAMED(MaxLevel))(NAMED(m_MinMaxSpeed))(NAMED(m_MinMaxSize)); }

std::string HoleSizeData::GetCurrentConfigID() const {
  const std::string& id = ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->HoleConfig;
  return id.empty() ? c_DefaultConfig : id;
}

}  // namespace game
