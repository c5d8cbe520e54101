/*
 * Chooses a start for the player's hole and clears the rim there. SpawnAnywhere shuffles one
 * random group of the map's places and brings the first good one to the front. MakeRoomFor works
 * on the hole as it stands, so the hole needs its final place, size and level before that call. It
 * sorts the things nearby into those that hide the edge and those that stay, then shifts the
 * former outwards or destroys them.
 */
#include "game/match/StartingPlace.h"

#include <algorithm>
#include <optional>

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/core/CollectionExtensions.h"
#include "game/hole/FallingObject.h"
#include "game/hole/Hole.h"
#include "game/hole/XPTableData.h"
#include "game/map/Map.h"
#include "game/match/BaseGameManager.h"

namespace game {

constexpr float Near = 25;  // the largest houses reach so far

static Vec3 Flat(Vec3 way) { return way * Vec3(1, 0, 1); }

// What lies about is enough to grow once, and nothing that stays stands where the hole opens.
static bool IsGoodStart(const BaseGameManager& match, Vec3 place) {
  constexpr float Reach = 6;  // little more than a second's way at first
  constexpr float Room = 1.3f;
  XPTableData& levels = *match.Session().XpTableData;
  int experience = 0;
  // One pass does both checks: things the starting size can eat add points, while bigger ones can
  // rule the place out at once.
  for (const Ref<FallingObject>& thing : match.Session().StaticFallingObjects) {
    const float distance = glm::distance(thing->transform->Position(), place);
    if (thing->SizeRequired <= levels.StartSize()) {
      if (distance < Reach) experience += match.CalculatePointsGivenOnCapture(*thing);
    } else if (distance < Near) {
      const Bounds box = thing->DrawnBounds();
      // Clamping the place into the box gives the box's nearest point, which is the place itself
      // if that lies inside. A wall whose nearest side is 1 away fails, one that is 2 away passes.
      if (glm::length(Flat(glm::clamp(place, box.Min(), box.Max()) - place)) < Room) return false;
    }
  }
  return experience >= levels.GetXPRequired(levels.StartSize());
}

PlayerSpawnData SpawnAnywhere(const BaseGameManager& match) {
  PlayerSpawnData spawn;
  const Ref<Map> map = match.CurrentMap();
  if (!map || map->spawnPoints.empty()) return spawn;
  spawn.spawnGroup = Random::Range(0, int(map->spawnPoints.size()));
  std::vector<Ref<Transform>>& places = spawn.spawnPoints;
  places = map->GetSpawnPoints(spawn.spawnGroup);
  FisherYatesRandom::Shuffle_Fisher_Yates(places);
  const auto good = std::find_if(places.begin(), places.end(), [&](const auto& place) { return IsGoodStart(match, place->Position()); });
  // If no place is good, the shuffled order stands and the first one is used anyway.
  if (good != places.end()) std::iter_swap(places.begin(), good);  // rivals find their way out of the others
  return spawn;
}

static Bounds Moved(Bounds box, Vec3 by) {
  box.center += by;
  return box;
}

static bool HidesEdge(const Bounds& box, const Hole& hole) {
  constexpr float Rim = 0.25f;
  constexpr float Behind = 0.7f;  // of its height: there the camera doesn't see the ground
  // Extents are half sizes, so a box 10 high has extents.y 5 and is stretched by 7 towards +z.
  // Things that stand on the -z side of the hole can thus hide it without touching it.
  const Vec3 center = hole.CurrentPosition(), far = box.Max() + Vec3(0, 0, Behind * 2 * box.extents.y);
  return glm::length(Flat(glm::clamp(center, box.Min(), far) - center)) < hole.Size / 2 + Rim;
}

static bool IsFree(const Bounds& box, const std::vector<Bounds>& others) {
  const auto meets = [&](const Bounds& other) {
    // A gap below zero on both axes is an overlap; boxes that just touch are free. With centres 3
    // apart and half widths 1 and 1.5, the gap is 0.5.
    const Vec3 gap = glm::abs(other.center - box.center) - other.extents - box.extents;
    return gap.x < 0 && gap.z < 0;
  };
  if (std::any_of(others.begin(), others.end(), meets)) return false;
  constexpr float Lowest = 0.2f, Highest = 1.5f;  // what stands there reaches into this; many things stick in the ground a little
  const Vec3 center(box.center.x, (Lowest + Highest) / 2, box.center.z), extents(box.extents.x, (Highest - Lowest) / 2, box.extents.z);
  const std::vector<Ref<Collider>> near = Physics::Overlap(center, extents, {.triggers = false});
  // Colliders of falling objects don't count here, as those are judged by their boxes in others.
  // Whatever else is solid blocks the place.
  return std::all_of(near.begin(), near.end(), [](const auto& collider) { return collider->object->template GetAbove<FallingObject>(); });
}

// To the free place that is nearest to the hole, and there to where the thing lay.
static std::optional<Vec3> WayOut(const Bounds& box, const Hole& hole, const std::vector<Bounds>& others) {
  constexpr float Furthest = 12, Step = 0.2f;
  constexpr int Turn = 15;
  const Vec3 center = hole.CurrentPosition(), from = Flat(box.center - center);
  const float start = glm::length(from);
  // A thing right on the hole's centre has no direction of its own, and dividing by its tiny
  // distance would give nonsense, so it goes towards +z.
  const Vec3 out = start > 0.01f ? from / start : Vec3(0, 0, 1);
  for (float reach = start; reach < start + Furthest; reach += Step)
    for (int turn = 0; turn <= 180; turn += Turn)
      for (int side : {turn, -turn}) {
        // This is the shift, not the new position. A thing at (2, 0, 0), unturned and with reach
        // 3, gets (3, 0, 0) - (2, 0, 0) = (1, 0, 0).
        const Vec3 way = FromAngles({0, side, 0}) * out * reach - from;
        const Bounds there = Moved(box, way);
        if (!HidesEdge(there, hole) && IsFree(there, others)) return way;
      }
  return {};
}

void MakeRoomFor(const Hole& hole, const GameSessionService& session) {
  std::vector<Ref<FallingObject>> hiding;
  std::vector<Bounds> standing;
  // The sorting has to be finished before anything moves, or a thing could be put where another
  // one stands that wasn't yet listed. Things too big to eat stay even if they hide the edge.
  for (const Ref<FallingObject>& thing : session.StaticFallingObjects) {
    if (glm::distance(thing->transform->Position(), hole.CurrentPosition()) > Near) continue;
    const Bounds box = thing->DrawnBounds();
    if (thing->SizeRequired <= hole.Level && HidesEdge(box, hole))
      hiding.push_back(thing);
    else
      standing.push_back(box);
  }
  for (const Ref<FallingObject>& thing : hiding) {
    const Bounds box = thing->DrawnBounds();
    const std::optional<Vec3> way = WayOut(box, hole, standing);
    if (!way) {
      // No turn at any reach was free. The loop runs over its own list, so the session's list may
      // change meanwhile.
      Destroy(thing->object);
      continue;
    }
    thing->transform->SetPosition(thing->transform->Position() + *way);
    // The new box counts as taken for the things that are moved after this one.
    standing.push_back(Moved(box, *way));
  }
}

}  // namespace game
