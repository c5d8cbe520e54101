#pragma once
#include <memory>
#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

struct PlacerElement {
  Ref<SceneObject> Prefab;
  bool ExcludeFromRandom = false;
  float ProbabilityRatio = 0;  // 0: only when no other element has more
  void Describe(Fields& f) { f(NAMED(Prefab))(NAMED(ExcludeFromRandom))(NAMED(ProbabilityRatio)); }
};

struct PlacerElementsGroup {
  std::string Id;  // goes to the area that allows it
  std::vector<PlacerElement> Elements;
  int TotalAmountOfElements = 0;
  float TotalAreasMultiplier = 2;                      // pieces of ground for each element, at least 2
  const PlacerElement* GetNextElement(Random&) const;  // nullptr: there is none to choose
  void Describe(Fields& f) { f(NAMED(Id))(NAMED(Elements))(NAMED(TotalAmountOfElements))(NAMED(TotalAreasMultiplier)); }
};

class FallingObjectsPlacerParams : public Asset {
public:
  std::vector<PlacerElementsGroup> Groups;
  void Describe(Fields& f) override { f(NAMED(Groups)); }
};

class PlacerAreaId : public Component {  // a rectangle of ground, as wide and deep as its object's scale
public:
  std::string AllowedGroup;
  void Describe(Fields& f) override { f(NAMED(AllowedGroup)); }
};

class PlacerRedZoneId : public Component {};  // nothing may stand in its collider

// A piece of ground that is cut in two, again and again.
class PlacerArea {
public:
  static constexpr float MaxSplitDelta = 0.2f;
  Rect m_area;  // y is the world's z
  float m_minSize = 0;
  std::unique_ptr<PlacerArea> m_leftChild, m_rightChild;
  bool IsLeaf() const { return !m_leftChild; }
  bool Split(Random&);  // false: it is cut already, or too small
  Bounds GetBounds() const;
  static std::vector<PlacerArea*> SplitInto(PlacerArea& root, int nodes, Random&);  // with the cut ones; fewer: it is too small
};

// Scatters things over a map's marked grounds, for whoever builds one. The game itself never does.
class FallingObjectsPlacer : public Component {
public:
  static constexpr const char* DefaultOutputParentName = "PlacedObjects";
  Ref<FallingObjectsPlacerParams> m_placerParams;
  Ref<SceneObject> m_inputAreas, m_outputAreas;  // none: all scenes; "PlacedObjects"
  void Place(), ClearPlaced();
  static float GetMaxElementSize(const PlacerElementsGroup&);
  void Describe(Fields&) override;

private:
  template <class T> std::vector<Ref<T>> FindMarks() const { return m_inputAreas ? m_inputAreas->GetAllBelow<T>() : FindAll<T>(); }
  bool PlaceGroup(const PlacerElementsGroup&, const PlacerAreaId& ground, Ref<Transform> output);
  bool IsFree(const PlacerArea&, int index) const;
  Random m_random{1};
};

Bounds GetCombinedBoundingBoxOfChildren(const Ref<SceneObject>& root);  // of all colliders; empty, with a warning: there are none

}  // namespace game
