#include "game/app/ABTestLoader.h"

#include "engine/scene/TypeList.h"
#include "game/core/LogChannels.h"

namespace game {

void ABTestLoader::OnInitialize() { LogChannels::Debug.LogTimedDebug("ABTestLoader: Initialize"); }

static void Initialize(Ptr<RemoteConfig>& config, const Type& type) {
  try {
    config->Initialize();
  } catch (const std::exception& error) {
    LogChannels::RemoteConfig.LogError(type.name + " can't be used as it is configured: " + error.what());
    config = type.facts.make().As<RemoteConfig>();
    config->Initialize();
  }
}

const std::vector<Ptr<RemoteConfig>>& ABTestLoader::Configs(const Type& type) {
  static auto& s_configs = *new PerRun<std::map<const Type*, std::vector<Ptr<RemoteConfig>>>>;
  const auto [place, isNew] = s_configs->try_emplace(&type);
  if (isNew) {
    place->second = Brindle::GetItemsOrDefaults(type);
    for (Ptr<RemoteConfig>& config : place->second) Initialize(config, type);
  }
  return place->second;
}

void ABTestLoader::LoadAllConfigs() {
  for (const Type& type : AllTypes())
    if (type.Is<RemoteConfig>() && type.facts.make) Configs(type);
}

}  // namespace game
