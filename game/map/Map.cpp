/*
 * Publishes the map and its turned bounds to the game session, and hands out groups of spawn
 * points.
 */
#include "game/map/Map.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"

namespace game {

void Map::OnStarted() {
  Ptr<GameSessionService> session;
  if (!ServiceLocator::TryGetSceneService(session)) return;
  session->Map = this;
  session->MapBounds = GetLocalBounds();
}

void Map::Rotate(float degrees) {
  // The angle is absolute, so calls don't add up; the session's copy of the bounds has to be
  // renewed after each turn.
  transform->SetRotation(FromAngles({0, degrees, 0}));
  Ptr<GameSessionService> session;
  if (ServiceLocator::TryGetSceneService(session)) session->MapBounds = GetLocalBounds();
}

Bounds Map::GetLocalBounds() const {
  const Quat turn = transform->Rotation();
  // A quarter turn makes extents (10, 1, 4) into (4, 1, 10); abs removes the minus signs that
  // turning leaves.
  return {turn * m_Bounds.center, glm::abs(turn * m_Bounds.extents)};
}

const std::vector<Ref<Transform>>& Map::GetSpawnPoints(int spawnIndex) const {
  static const std::vector<Ref<Transform>> s_none;
  if (spawnPoints.empty()) {
    LogChannels::Default.LogError("[Map] " + object->name + " has no spawn points");
    return s_none;
  }
  // With 3 groups, index 4 gives group 1, and a negative index gives group 0.
  return spawnPoints[size_t(std::max(spawnIndex, 0)) % spawnPoints.size()]->points;
}

void Map::RefreshSpawnPoints() { spawnPoints = object->GetAllBelow<MapSpawnPoint>(); }

void Map::BreakableMapEntry::Describe(Fields& fields) { fields(NAMED(OriginalPrefab))(NAMED(SceneInstances)); }

void Map::Describe(Fields& fields) { fields(NAMED(m_Bounds))(NAMED(spawnPoints))(NAMED(m_Walls))(NAMED(m_breakableMap)); }

void MapSpawnPoint::Describe(Fields& fields) { fields(NAMED(points)); }

}  // namespace game
