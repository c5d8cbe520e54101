/*
 * Fades things that stand between the camera and the hole, and brings them back once they no
 * longer do. A search marks the hiding ones and adds a pane for each new one; the late frame then
 * moves every pane's opacity down or up and drops those that are opaque again. The component sits
 * on the camera's object, whose position is where the sight lines start.
 */
#include "samples/SeeThrough.h"

#include <algorithm>

namespace samples {

void SeeThrough::OnLateFrame() {
  // The marks hold between searches, so the fading goes on smoothly in the two frames without one.
  if (Time::frame % 3 == 0) FindHiding();
  std::erase_if(m_panes, [&](Pane& pane) {
    if (!pane.renderer) return true;
    // At 2.5 per second the whole way from 0.5 to 0 takes 0.2 seconds. A new pane starts at 0.5
    // but is lowered before the test below, so it isn't dropped at once.
    pane.opacity = glm::clamp(pane.opacity + (pane.hides ? -2.5f : 2.5f) * Time::delta, 0.f, 0.5f);
    pane.renderer->block.Set("_OverrideTransparency", pane.opacity);
    if (pane.opacity < 0.5f) return false;
    pane.renderer->materials.clear();
    return true;
  });
}

// Narrows the part of the segment that lies within the box, axis by axis. From 0 to 10 against
// faces at 2 and 4 leaves 0.2 to 0.4; if the parts of two axes don't overlap, begin passes end.
static bool Crosses(const Bounds& box, Vec3 from, Vec3 to) {
  float begin = 0, end = 1;
  for (int axis = 0; axis < 3; ++axis) {
    const float way = to[axis] - from[axis];
    const float enter = (box.Min()[axis] - from[axis]) / way, leave = (box.Max()[axis] - from[axis]) / way;
    begin = std::max(begin, std::min(enter, leave));
    end = std::min(end, std::max(enter, leave));
  }
  return begin <= end;
}

bool SeeThrough::Hides(const Edible& edible) const {
  const float radius = hole->Width() / 2;
  const Vec3 center = hole->transform->Position(), between = edible.transform->Position() - center;
  // A cheap test before the box is asked for: with a radius of 5, z must lie between -60 and 5 and
  // x within 35.
  if (between.z > radius || between.z < -6 * radius - 30 || std::abs(between.x) > radius + 30) return false;
  const Bounds box = edible.Get<MeshRenderer>()->WorldBounds();
  // The center and four points at 0.6 of the radius, so covering just a part of the hole counts
  // too.
  for (const Vec3& spot : {Vec3(0), Vec3(0.6f, 0, 0), Vec3(-0.6f, 0, 0), Vec3(0, 0, 0.6f), Vec3(0, 0, -0.6f)})
    if (Crosses(box, transform->Position(), center + spot * radius)) return true;
  return false;
}

void SeeThrough::FindHiding() {
  for (Pane& pane : m_panes) pane.hides = false;
  for (const Edible* edible : Edible::All()) {
    if (edible->size <= hole->Level() || edible->IsEaten() || !Hides(*edible)) continue;
    const Ref<MeshRenderer> renderer = edible->Get<MeshRenderer>();
    const auto known = std::find_if(m_panes.begin(), m_panes.end(), [&](const Pane& pane) { return pane.renderer == renderer; });
    if (known != m_panes.end()) {
      known->hides = true;
      continue;
    }
    renderer->materials = {glass};
    m_panes.push_back({renderer});
  }
}

void SeeThrough::Describe(Fields& fields) { fields(NAMED(hole))(NAMED(glass)); }

}  // namespace samples
