/*
 * Decides which parts of the game are on, from remote configs or fixed values. Each check runs
 * when it is asked, and on development builds a stored preference can override it.
 */
#include "game/system/FeatureManager.h"

#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "game/system/ABTestLoader.h"
#include "game/system/RvForSpecialModeConfig.h"
#include "game/system/ServiceLocatorLegacy.h"
#include "game/system/ShellConfigs.h"

namespace game {

Feature::operator bool() const {
  try {
    return IsEnabled();
  } catch (const std::exception&) {
    return false;
  }
}

// A developer can switch each of them by hand.
static bool Decide(const char* name, bool isEnabled) {
  if (!Application::info.developmentBuild) return isEnabled;
  // With "Store_Enabled" saved as 0 the store is off; with nothing saved the given value holds.
  return Preferences::GetInt(std::string(name) + "_Enabled", int(isEnabled)) == 1;
}

// Functions rather than values, so no config is loaded while statics are still being set up.
const FeatureConfiguration FeatureManager::Config{
    .Achievements = {[] { return Decide("Achievements", ABTestLoader::GetRemoteConfig<GeneralConfig>()->IsAchievementsEnabled); }},
    .RVForSpecialMode = {[] { return Decide("RVForSpecialMode", ABTestLoader::GetRemoteConfig<RvForSpecialModeConfig>()->IsEnabled); }},
    .Store = {[] { return Decide("Store", true); }},
    .ImprovedSenseOfMultiplayer = {[] { return Decide("ImprovedSenseOfMultiplayer", true); }},
    .EmphasizeKills = {[] { return Decide("EmphasizeKills", ABTestLoader::GetRemoteConfig<EmphasizeKillsConfig>()->IsEnabled); }},
    .UnlockAllSkins = {[] { return Decide("UnlockAllSkins", false); }},
};

bool FeatureManager::AreKillsEmphasized() {
  // A feature that is off, or whose check throws, ends this before the games are counted.
  return Config.EmphasizeKills &&
         ServiceLocatorLegacy::GetSuccessfulGameCount() >= ABTestLoader::GetRemoteConfig<EmphasizeKillsConfig>()->FirstTimeAppearance;
}

}  // namespace game
