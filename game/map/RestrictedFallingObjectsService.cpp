/*
 * Turns the growth of the local player's hole into limits on falling objects. The constructor
 * listens for the player's setup, which keeps the hole and subscribes to its size changes. Each
 * change walks the configured rules and either raises the spawn minimum or has the Referee hide
 * and count objects.
 */
#include "game/map/RestrictedFallingObjectsService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/levels/Referee.h"

namespace game {

RestrictedFallingObjectsService::RestrictedFallingObjectsService(Ref<RestrictedFallingObjectsConfig> config) : m_config(config) {
  Referee::OnLocalPlayerSetup().Add(this, &RestrictedFallingObjectsService::OnLocalPlayerSetup);
}

void RestrictedFallingObjectsService::Dispose() {
  LogChannels::Debug.LogDebug("[!] RestrictedFallingObjectsService.Dispose");
  Referee::OnLocalPlayerSetup().Remove(this, &RestrictedFallingObjectsService::OnLocalPlayerSetup);
  if (m_hole) m_hole->SizeChanged.Remove(this, &RestrictedFallingObjectsService::OnHoleSizeChanged);
}

int RestrictedFallingObjectsService::MinFallingObjectSizeThatCanBeSpawned() const {
  Ptr<LevelGoalService> goals;
  // The stored minimum counts only while the goals let spawnables be stopped; otherwise the answer
  // is 0.
  if (ServiceLocator::TryGetSceneService(goals)) return goals->SpawnablesCanBeStopped() ? m_minFallingObjectSizeThatCanBeSpawned : 0;
  LogChannels::Debug.LogError("[!] RestrictedFallingObjectsService.MinFallingObjectSizeThatCanBeSpawned: LevelGoalService is null");
  return 0;
}

void RestrictedFallingObjectsService::OnLocalPlayerSetup(Hole& hole) {
  m_hole = &hole;
  hole.SizeChanged.Add(this, &RestrictedFallingObjectsService::OnHoleSizeChanged);
}

void RestrictedFallingObjectsService::OnHoleSizeChanged(float size) {
  LogChannels::Debug.LogDebug(Format("Hole size changed to {0}", size));
  if (!m_config) return;
  // Each rule whose level has been reached is applied again on each change, not just a newly
  // reached one. With StopSpawn sizes 5 and 3 both reached, max(max(0, 5), 3) stays 5, so the
  // order of the rules does not matter for the minimum.
  for (const RestrictedFallingObjectsConfig::Rule& rule : m_config->m_rules) {
    if (m_hole->Level < rule.requiredHoleLevel) continue;
    if (rule.ruleType == RestrictedFallingObjectsConfig::RuleType::StopSpawn)
      m_minFallingObjectSizeThatCanBeSpawned = std::max(m_minFallingObjectSizeThatCanBeSpawned, rule.objectSize);
    else if (const Ref<Referee> match = Referee::Instance())
      match->HideAndCountObjectsOfSize(rule.objectSize);
  }
}

void RestrictedFallingObjectsConfig::Describe(Fields& f) { f(NAMED(m_rules)); }

void RestrictedFallingObjectsConfig::Rule::Describe(Fields& f) { f(NAMED(requiredHoleLevel))(NAMED(objectSize))(NAMED(ruleType)); }

}  // namespace game
