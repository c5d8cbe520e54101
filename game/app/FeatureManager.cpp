/*
 * Turns feature switches into plain conditions. Constant switches use On or Off, while the others
 * hold functions that read their remote configuration when they are asked, not when this table is
 * built.
 */
#include "game/app/FeatureManager.h"

#include "game/app/ABTestLoader.h"
#include "game/hole/HoleConfigs.h"
#include "game/hud/HudConfigs.h"
#include "game/meta/RvForSpecialModeConfig.h"

namespace game {

// A switch whose question throws a std::exception counts as off, so callers need no handler of
// their own.
Feature::operator bool() const {
  try {
    return IsEnabled();
  } catch (const std::exception&) {
    return false;
  }
}

static bool Off() { return false; }
static bool On() { return true; }

const FeatureConfiguration FeatureManager::Config{
    .Achievements = {[] { return ABTestLoader::GetRemoteConfig<GeneralConfig>()->IsAchievementsEnabled; }},
    .RVForSpecialMode = {[] { return ABTestLoader::GetRemoteConfig<RvForSpecialModeConfig>()->IsEnabled; }},
    .Store = {On},
    .ImprovedSenseOfMultiplayer = {On},
    .EmphasizeKills = {[] { return ABTestLoader::GetRemoteConfig<EmphasizeKillsConfig>()->IsEnabled; }},
    .UnlockAllSkins = {Off},
};

}  // namespace game
