/*
 * Prepares shattered pieces for the map's breakable things before they are needed. The constructor
 * subscribes; once the local player is set up, a pool parent is made under the map and
 * ScanAndTagBreakables picks a config, fills the replacement map and handles the map's entries one
 * after another. Each thing in the scene gets its own hidden stack of pieces. Dispose unsubscribes
 * and cancels what is still being made.
 */
#include "game/map/BreakableObjectsService.h"

#include "engine/physics/Collider.h"
#include "game/core/LogChannels.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/Referee.h"

namespace game {

constexpr Vec3 HiddenPosition(1000);  // where pieces wait

BreakableObjectsService::BreakableObjectsService(Ptr<GameSessionService> session, Ref<BreakableObjectsConfigList> configs,
                                                 Ptr<BreakableObjectsRemoteConfig> remote)
    : m_gameSessionService(session), m_configList(configs), m_configName(remote->ConfigName) {
  Referee::OnLocalPlayerSetup().Add(this, &BreakableObjectsService::OnLocalPlayerSetup);
}

void BreakableObjectsService::Dispose() {
  Referee::OnLocalPlayerSetup().Remove(this, &BreakableObjectsService::OnLocalPlayerSetup);
  m_cancellationTokenSource.Cancel();
}

bool BreakableObjectsService::TryGetBreakableReplacement(const std::string& templateName, Ref<SceneObject>& replacement) const {
  // The map is filled in ScanAndTagBreakables, so every name is unknown before that. On a miss,
  // replacement stays as it was.
  const Ref<SceneObject>* found = m_replacementMap.Find(templateName);
  if (found) replacement = *found;
  return found;
}

void BreakableObjectsService::OnLocalPlayerSetup(Hole&) {
  if (!m_gameSessionService->Map) return;
  m_breakablesParent = SceneObject::Make("Breakables_Pool", m_gameSessionService->Map->transform)->transform;
  Start(ScanAndTagBreakables(m_cancellationTokenSource));
}

Task<> BreakableObjectsService::ScanAndTagBreakables(Token token) {
  const std::vector<Map::BreakableMapEntry> things = m_gameSessionService->Map->BreakableMap();
  // Without a list, prefab entries or breakable things there is no work, so it ends before a
  // config is looked for or an error logged.
  if (!m_configList || m_configList->m_breakablePrefabEntries.empty() || things.empty()) co_return;
  const auto& configs = m_configList->m_configs;
  const BreakableObjectsConfig* config = configs.Find(m_configName);
  if (!config) {
    LogChannels::Default.LogError("[BreakableObjects] Could not find BreakableObjectsConfig with name '" + m_configName +
                                  "'. Falling back to first available.");
    if (configs.begin() == configs.end()) {
      LogChannels::Default.LogError("[BreakableObjects] No available BreakableObjectsConfigs.");
      co_return;
    }
    config = &(*configs.begin()).value;
  }
  // Keyed by the prefab's name, so two prefabs of the same name share one entry and the later
  // replacement wins. Pairs with either side empty are left out.
  for (const auto& entry : m_configList->m_breakablePrefabEntries)
    if (entry.OriginalPrefab && entry.ShatteredReplacement) m_replacementMap[entry.OriginalPrefab->name] = entry.ShatteredReplacement;
  const BreakableObjectsConfig chosen = *config;
  for (const Map::BreakableMapEntry& entry : things) co_await InitializeBreakables(chosen, entry, token);
}

Task<> BreakableObjectsService::InitializeBreakables(BreakableObjectsConfig config, Map::BreakableMapEntry entry, Token token) {
  Ref<SceneObject> replacement;
  const std::string name = entry.OriginalPrefab ? entry.OriginalPrefab->name : "";
  if (!TryGetBreakableReplacement(name, replacement)) {
    // Only this entry is given up; the caller goes on with the next.
    LogChannels::Default.LogError("[Breakables] Could not find replacement prefab for " + name);
    co_return;
  }
  int made = 0;
  for (const Ref<FallingObject>& thing : entry.SceneInstances) {
    // The work spreads over frames, so a thing may be gone when its turn comes.
    if (!thing) continue;
    const Ref<SceneObject> pieces = Instantiate(replacement, {.parent = m_breakablesParent, .position = HiddenPosition, .active = false});
    const Ref<FallingObjectsStack> stack = pieces->Get<FallingObjectsStack>();
    for (const Ref<FallingObject>& piece : stack->LinkedFallingObjects())
      for (const Ref<Collider>& collider : piece->object->GetAllBelow<Collider>(true)) collider->material = config.m_physicsMaterial;
    thing->MakeBreakable(thing->object->Add<Breakable>(), stack, config);
    // With m_instantiationsPerFrame at 5 and 12 things, it waits after the 5th and the 10th. The
    // count starts at 0 for each entry.
    if (++made < config.m_instantiationsPerFrame) continue;
    made = 0;
    co_await NextFrame(token);
  }
}

void BreakableObjectsRemoteConfig::Describe(Fields& f) { f(NAMED(Enabled))(NAMED(ConfigName)); }

void BreakableObjectsConfigList::Describe(Fields& f) { f(NAMED(m_breakablePrefabEntries))(NAMED(m_configs)); }

void BreakableObjectsConfigList::BreakablePrefabEntry::Describe(Fields& f) { f(NAMED(OriginalPrefab))(NAMED(ShatteredReplacement)); }

}  // namespace game
