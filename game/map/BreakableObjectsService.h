/*
 * Describes which things can shatter, into what and by which settings, and the service that
 * prepares this on a map. The remote config supplies the name of one of the settings in the
 * asset's m_configs; the asset's prefab pairs become the service's lookup by name.
 */
#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/base/Wait.h"
#include "game/core/IService.h"
#include "game/hole/Breakable.h"
#include "game/map/Map.h"
#include "game/system/RemoteConfig.h"

namespace game {

class GameSessionService;
class Hole;

struct BreakableObjectsRemoteConfig : RemoteConfig {
  bool Enabled = false;
  std::string ConfigName = "Default";
  void Describe(Fields&) override;
};

class BreakableObjectsConfigList : public Asset {
public:
  struct BreakablePrefabEntry {
    Ref<SceneObject> OriginalPrefab, ShatteredReplacement;  // the whole thing, and a stack of its pieces
    void Describe(Fields&);
  };
  std::vector<BreakablePrefabEntry> m_breakablePrefabEntries;
  OrderedMap<std::string, BreakableObjectsConfig> m_configs;
  void Describe(Fields&) override;
};

// Makes the map's fragile things breakable. Their pieces are made beforehand, a few in each frame.
class BreakableObjectsService : public Object, public virtual IService {
public:
  BreakableObjectsService(Ptr<GameSessionService>, Ref<BreakableObjectsConfigList>, Ptr<BreakableObjectsRemoteConfig>);
  void Dispose() override;
  bool TryGetBreakableReplacement(const std::string& templateName, Ref<SceneObject>& replacement) const;

private:
  void OnLocalPlayerSetup(Hole&);
  Task<> ScanAndTagBreakables(Token);
  // Config and entry are taken by value, since the task goes on over many frames and must not lean
  // on the caller's variables.
  Task<> InitializeBreakables(BreakableObjectsConfig, Map::BreakableMapEntry, Token);
  Ptr<GameSessionService> m_gameSessionService;
  Ref<BreakableObjectsConfigList> m_configList;
  // Copied at construction; later changes to the remote config don't reach it.
  std::string m_configName;
  Ref<Transform> m_breakablesParent;
  OrderedMap<std::string, Ref<SceneObject>> m_replacementMap;
  CancelSource m_cancellationTokenSource;
};

}  // namespace game
