/*
 * Fills marked grounds with randomly chosen prefabs so that no two share a piece of ground. Place
 * matches each group to its ground; PlaceGroup then measures the group's largest prefab, cuts the
 * ground without going below that size, drops the pieces that touch a red zone, and draws a piece
 * and an element for each object. One m_random feeds all these draws, so a change in one step
 * shifts the results of those after it. The output has one child per group, which is emptied
 * before it is filled again.
 */
#include "game/devtools/FallingObjectsPlacer.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "game/core/LogChannels.h"

namespace game {

static LogChannel& Channel() { return LogChannels::Tools; }
static float Between(Random& random, float min, float max) { return min + float(random.NextDouble()) * (max - min); }

// ---- What to place

const PlacerElement* PlacerElementsGroup::GetNextElement(Random& random) const {
  // Elements with a ratio above 0 compete by weight; those with exactly 0 are drawn, evenly, only
  // when there are no others. Excluded ones and negative ratios take no part.
  std::vector<const PlacerElement*> candidates, fallbacks;
  float sum = 0;
  for (const PlacerElement& element : Elements) {
    if (element.ExcludeFromRandom || element.ProbabilityRatio < 0) continue;
    (element.ProbabilityRatio > 0 ? candidates : fallbacks).push_back(&element);
    sum += element.ProbabilityRatio;
  }
  if (candidates.empty()) return fallbacks.empty() ? nullptr : fallbacks[random.Next(int(fallbacks.size()))];
  // With ratios 1 and 3 the draw lies between 0 and 4: 0.5 falls to the first, while 2.5 is still
  // 1.5 after the first and falls to the second.
  float drawn = Between(random, 0, sum);
  for (const PlacerElement* element : candidates)
    if ((drawn -= element->ProbabilityRatio) <= 0) return element;
  // Reached if rounding leaves a little of the draw after the last subtraction.
  return candidates.back();
}

Bounds GetCombinedBoundingBoxOfChildren(const Ref<SceneObject>& root) {
  const auto colliders = root ? root->GetAllBelow<Collider>() : std::vector<Ref<Collider>>();
  if (!root) Channel().LogWarning("The supplied transform is null");
  if (root && colliders.empty())
    Channel().LogWarning("The supplied transform " + root->name + " does not have any children with colliders");
  if (colliders.empty()) return {};
  Bounds all = colliders[0]->WorldBounds();
  for (const Ref<Collider>& collider : colliders) all.Add(collider->WorldBounds());
  return all;
}

float FallingObjectsPlacer::GetMaxElementSize(const PlacerElementsGroup& group) {
  float largest = 0;
  std::string name;
  for (const PlacerElement& element : group.Elements) {
    if (!element.Prefab) continue;
    // A prefab is measured on a short-lived copy, destroyed before the next one is made.
    const Ref<SceneObject> example = Instantiate(element.Prefab);
    const Vec3 half = GetCombinedBoundingBoxOfChildren(example).extents;
    DestroyNow(example);
    // Half sizes of 1 by 3 give 6: the longer side counts, since objects are later turned by
    // quarter circles.
    const float size = 2 * std::max(half.x, half.z);
    if (size <= largest) continue;
    largest = size;
    name = element.Prefab->name;
  }
  Channel().LogDebug("Bigger element: " + name);
  return largest;
}

// ---- Where

bool PlacerArea::Split(Random& random) {
  if (!IsLeaf()) return false;
  const bool cutsWidth = random.Next(2) == 1;
  // Each part keeps at least m_minSize along the cut. For a width of 10 and a minimum of 2, free
  // is 8 and the cut falls between 2.4 and 5.6; a width of 4 is refused, as 2 is not less than 2.
  const float free = (cutsWidth ? m_area.width : m_area.height) - m_minSize;
  if (m_minSize >= free) return false;
  const float cut = std::max(m_minSize, free / 2 + Between(random, -MaxSplitDelta, MaxSplitDelta) * free);
  m_leftChild = std::make_unique<PlacerArea>();
  m_rightChild = std::make_unique<PlacerArea>();
  Rect &left = m_leftChild->m_area, &right = m_rightChild->m_area;
  left = right = m_area;
  (cutsWidth ? left.width : left.height) = cut;
  (cutsWidth ? right.x : right.y) += cut;
  (cutsWidth ? right.width : right.height) -= cut;
  m_leftChild->m_minSize = m_rightChild->m_minSize = m_minSize;
  return true;
}

Bounds PlacerArea::GetBounds() const {
  return {{m_area.x + m_area.width / 2, 0, m_area.y + m_area.height / 2}, {m_area.width / 2, 0.5f, m_area.height / 2}};
}

// The list owns nothing: its pointers lead into the tree under root, which must outlive it. A cut
// area stays in the list beside its two parts, and drawing it again merely uses up an iteration.
std::vector<PlacerArea*> PlacerArea::SplitInto(PlacerArea& root, int nodes, Random& random) {
  constexpr int MaxSplitIterations = 1000000;
  std::vector<PlacerArea*> all{&root};
  for (int i = 0; i <= MaxSplitIterations && int(all.size()) < nodes; ++i) {
    PlacerArea& one = *all[random.Next(int(all.size()))];
    if (one.Split(random)) all.insert(all.end(), {one.m_leftChild.get(), one.m_rightChild.get()});
  }
  return all;
}

bool FallingObjectsPlacer::IsFree(const PlacerArea& area, int index) const {
  const Bounds own = area.GetBounds();
  for (const Ref<PlacerRedZoneId>& zone : FindMarks<PlacerRedZoneId>()) {
    const Ref<Collider> box = zone->Get<Collider>();
    if (!box || box->shape != Collider::Shape::Box) {
      Channel().LogError("The red zone " + zone->object->name + " has no box collider");
      continue;
    }
    const Bounds other = box->WorldBounds();
    // Boxes overlap if their centres are no further apart than the sum of their half sizes on all
    // three axes, so touching counts too.
    const Vec3 apart = glm::abs(own.center - other.center), reach = own.extents + other.extents;
    if (!glm::all(glm::lessThanEqual(apart, reach))) continue;
    Channel().LogDebug(Format("Area {0} intersects with red zone {1}", index, zone->object->name));
    return false;
  }
  return true;
}

// ---- Placing

static void Empty(const Ref<Transform>& parent) {
  const auto children = parent->Children();
  // Goes from the last to the first, so destroying one does not shift those still to come.
  for (size_t i = children.size(); i--;) DestroyNow(children[i]->object);
}

void FallingObjectsPlacer::Place() {
  const double begin = Time::Real();
  Ref<SceneObject> output = m_outputAreas ? m_outputAreas : FindNamed(DefaultOutputParentName);
  if (!output) output = SceneObject::Make(DefaultOutputParentName);
  const auto grounds = FindMarks<PlacerAreaId>();
  for (const PlacerElementsGroup& group : m_placerParams->Groups) {
    // The first ground that allows the group gets all of it; further grounds with the same id are
    // passed over.
    const auto ground = std::find_if(grounds.begin(), grounds.end(), [&](const auto& one) { return one->AllowedGroup == group.Id; });
    if (group.Id.empty())
      Channel().LogError("Group Id is empty in placer params");
    else if (ground == grounds.end())
      Channel().LogError("Could not find area for group " + group.Id);
    else if (!PlaceGroup(group, **ground, output->transform))
      Channel().LogError("Could not populate all areas for group " + group.Id);
  }
  Channel().LogDebug(Format("Place took {0} ms", int((Time::Real() - begin) * 1000)));
}

bool FallingObjectsPlacer::PlaceGroup(const PlacerElementsGroup& group, const PlacerAreaId& ground, Ref<Transform> output) {
  const Vec3 center = ground.transform->Position(), scale = ground.transform->LocalScale();
  const float size = GetMaxElementSize(group);
  PlacerArea root{{center.x - scale.x / 2, center.z - scale.z / 2, scale.x, scale.z}, size, {}, {}};
  Channel().LogDebug(Format("Max element size: {0} for area {1}", size, ground.object->name));
  // Cut and uncut areas both count, hence the factor of at least 2: 10 elements want 20 areas,
  // which after ten cuts are 21, of them 11 uncut.
  const int wanted = group.TotalAmountOfElements * std::max(2, int(group.TotalAreasMultiplier));
  Channel().LogDebug(Format("Total cells: {0}", wanted));
  std::vector<PlacerArea*> free = PlacerArea::SplitInto(root, wanted, m_random);
  if (int(free.size()) < wanted)
    Channel().LogError("Max iterations reached, could not split all areas for root area " + ground.object->name);
  int index = 0;
  // Only uncut pieces remain, and index numbers just these, for the log.
  std::erase_if(free, [&](const PlacerArea* area) { return !area->IsLeaf() || !IsFree(*area, index++); });

  Ref<Transform> parent = output->FindChild(group.Id);
  if (parent)
    Empty(parent);
  else
    parent = SceneObject::Make(group.Id, output)->transform;
  int placed = 0;
  for (; placed < group.TotalAmountOfElements && !free.empty(); ++placed) {
    const int index = m_random.Next(int(free.size()));
    const Bounds area = free[index]->GetBounds();
    free.erase(free.begin() + index);
    const PlacerElement* element = group.GetNextElement(m_random);
    if (!element || !element->Prefab) continue;
    // In a piece of 6 by 10 with a size of 4 the object may move 1 along x and 3 along z, either
    // way. The height, and a ground smaller than size, clamp to 0.
    const Vec3 room = glm::max(area.extents - size / 2, Vec3(0));
    const Vec3 offset{Between(m_random, -room.x, room.x), 0, Between(m_random, -room.z, room.z)};
    Instantiate(element->Prefab, {.parent = parent,
                                  .position = Vec3(area.center.x, center.y, area.center.z) + offset,
                                  .rotation = FromAngles({0, 90.f * float(m_random.Next(4)), 0})});
  }
  return placed >= group.TotalAmountOfElements;
}

void FallingObjectsPlacer::ClearPlaced() {
  const Ref<SceneObject> output = m_outputAreas ? m_outputAreas : FindNamed(DefaultOutputParentName);
  if (!output) return Channel().LogWarning("No placed objects to clear");
  // Takes everything below the output, including what was put there by hand.
  Empty(output->transform);
  Channel().LogDebug("Cleared all placed objects");
}

void FallingObjectsPlacer::Describe(Fields& f) {
  f(NAMED(m_placerParams))(NAMED(m_inputAreas))(NAMED(m_outputAreas));
  f.Operation<&FallingObjectsPlacer::Place>("Place").Operation<&FallingObjectsPlacer::ClearPlaced>("ClearPlaced");
}

}  // namespace game
