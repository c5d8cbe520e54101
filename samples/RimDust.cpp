/*
 * Answers each catch of the hole on the same object with a puff at the rim, on the side of the
 * caught thing, unless that thing is small for the hole's level.
 */
#include "samples/RimDust.h"

#include "engine/render/MeshRenderer.h"

namespace samples {

void RimDust::OnStarted() { Get<Hole>()->caught.Add(this, &RimDust::OnCaught); }

void RimDust::OnCaught(Edible& edible) {
  const Hole& hole = *Get<Hole>();
  // At level 5 a size of 2 gives 4 and makes no dust, while 3 gives 6 and does.
  if (2 * edible.size < hole.Level()) return;
  const Vec3 center = transform->Position(), way = edible.transform->Position() - center, flat(way.x, 0, way.z);
  // Straight above or below the center there is no direction to normalize.
  if (flat == Vec3(0)) return;
  const Vec3 extents = edible.Get<MeshRenderer>()->WorldBounds().extents;
  ParticleSystem& puff = *m_puffs[m_next++ % m_puffs.size()];
  puff.transform->SetPosition(center + glm::normalize(flat) * (hole.Width() / 2) + Vec3(0, 0.2f, 0));
  puff.transform->SetLocalScale(Vec3(std::min(std::max(extents.x, extents.z) * 2, hole.Width() / 5)));  // the hole stays in sight
  puff.Play();
}

void RimDust::Describe(Fields& fields) { fields(NAMED(m_puffs)); }

}  // namespace samples
