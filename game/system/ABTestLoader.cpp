/*
 * Makes the configurations of a type when it is first asked for and hands out the same objects for
 * the rest of the run. LoadAllConfigs only does this early, for configured names that match a type
 * that can be made.
 */
#include "game/system/ABTestLoader.h"

#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/system/Brindle.h"
#include "game/system/RemoteConfig.h"
#include "sdk/OrvaneManager.h"

namespace game {

void ABTestLoader::OnInitialize() { LogChannels::Debug.LogTimedDebug("ABTestLoader: Initialize"); }

// Takes the pointer by reference so that a faulty configuration can be swapped for a new one with
// its built-in values. That one is initialised outside the try, so an exception from it reaches
// the caller.
static void Initialize(Ptr<Object>& item, const Type& type) {
  const Ptr<RemoteConfig> config = item.As<RemoteConfig>();
  if (!config) return;
  try {
    config->Initialize();
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(type.name + " can't be used as it is configured: " + error.what());
    item = type.facts.make();
    item.As<RemoteConfig>()->Initialize();
  }
}

const std::vector<Ptr<Object>>& ABTestLoader::Configs(const Type& type) {
  static auto& s_configs = *new PerRun<std::map<const Type*, std::vector<Ptr<Object>>>>;
  const auto [place, isNew] = s_configs->try_emplace(&type);
  if (isNew) {
    place->second = Brindle::GetItemsOrDefaults(type);
    for (Ptr<Object>& config : place->second) Initialize(config, type);
  }
  // The reference stays good when other types are added, since std::map doesn't move its values.
  return place->second;
}

void ABTestLoader::LoadAllConfigs() {
  for (const auto& [name, json] : *sdk::OrvaneManager::items)
    if (const Type* type = FindType(name); type && type->facts.make) Configs(*type);
}

}  // namespace game
