#include "samples/HoleTags.h"

#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "samples/HoleLook.h"

namespace samples {

void HoleTags::OnStarted() {
  m_holes = FindAll<Hole>();
  m_holes.resize(std::min(m_holes.size(), m_tags.size()));
  for (size_t i = 0; i < m_holes.size(); ++i) {
    m_names[i]->text = m_holes[i]->name;
    m_chips[i]->color = m_holes[i]->Look()->color;
    m_holes[i]->grew.Add(this, [this, i] { ShowLevel(i); });
    ShowLevel(i);
  }
}

void HoleTags::ShowLevel(size_t index) { m_levels[index]->Show("TXT_LEVEL_X", {Format("{0}", m_holes[index]->Level())}); }

// Puts a rectangle beside a hole: at its far edge (1) or its near one (-1), as far from it as the rectangle's pivot tells.
static void PlaceAt(RectTransform& rectangle, const Hole& hole, float side) {
  const Vec3 edge = hole.transform->Position() + Vec3(0, 0, side * hole.Width() / 2), screen = Camera::Main()->WorldToScreen(edge);
  rectangle.object->SetActive(!hole.IsDead() && screen.z > 0);
  rectangle.SetPosition({screen.x, screen.y, 0});
}

void HoleTags::OnLateFrame() {
  for (size_t i = 0; i < m_holes.size(); ++i) PlaceAt(*m_tags[i], *m_holes[i], 1);
  PlaceAt(*m_growth, *m_player, -1);
}

void HoleTags::Describe(Fields& fields) {
  fields(NAMED(m_player))(NAMED(m_growth))(NAMED(m_tags))(NAMED(m_names))(NAMED(m_levels))(NAMED(m_chips));
}

}  // namespace samples
