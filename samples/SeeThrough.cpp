#include "samples/SeeThrough.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace samples {

void SeeThrough::OnLateFrame() {
  if (Time::frame % 3 == 0) FindHiding();
  std::erase_if(m_panes, [&](Pane& pane) {
    if (!pane.renderer) return true;
    pane.opacity = glm::clamp(pane.opacity + (pane.hides ? -2.5f : 2.5f) * Time::delta, 0.f, 0.5f);
    pane.renderer->block.Set("_OverrideTransparency", pane.opacity);
    if (pane.opacity < 0.5f) return false;
    pane.renderer->materials.clear();
    return true;
  });
}

void SeeThrough::FindHiding() {
  for (Pane& pane : m_panes) pane.hides = false;
  const Vec3 eye = transform->Position(), way = hole->transform->Position() - eye;
  const QueryFilter things{.layers = 1u << Edible::OnGround, .triggers = false};
  for (const Hit& hit : Physics::Cast({eye, glm::normalize(way)}, glm::length(way), hole->Width() / 2, things)) {
    const Ref<Edible> edible = hit.collider->Get<Edible>();
    if (!edible || edible->size < 5 || edible->size <= hole->Level()) continue;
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
