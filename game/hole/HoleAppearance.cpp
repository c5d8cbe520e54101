/*
 * Draws a hole from an opening, a tube, a bottom and a lip, or with a skin in place of the lip.
 * SetWidth is the centre: it works out every part's place and scale from one width, and changes of
 * skin, skin height or cap depth run it again with the stored width. Growing, opening and closing
 * are tweens that drive it step by step.
 */
#include "game/hole/HoleAppearance.h"

#include "engine/render/MeshRenderer.h"
#include "game/hole/Skin.h"

namespace game {

void HoleAppearance::OnCreated() { SetColor(color); }

void HoleAppearance::SetColor(Color c) {
  color = c;
  for (const Ref<Transform>& part : {m_tube, m_bottom}) part->Get<MeshRenderer>()->block.Set("_Tint", color);
  ShowRim(color);
}

// Changes only what the rim shows. The hole's own color stays untouched, so a flash can find its
// way back to it.
void HoleAppearance::ShowRim(Color rim) {
  m_rim = rim;
  m_lip->Get<MeshRenderer>()->block.Set("_Color", rim);
}

void HoleAppearance::Wear(Ref<SceneObject> skin, bool turns, Quat rotation) {
  if (m_skin) Destroy(m_skin->object);
  m_skin = skin ? Instantiate(skin, {.parent = transform})->transform : Ref<Transform>();
  m_skinTurns = turns;
  m_skinRotation = rotation;
  if (m_skin) m_skin->SetLocalRotation(rotation);
  // Scales the new skin and hides the lip, or brings the lip back when no skin is worn.
  SetWidth(m_width);
}

static Ref<Skin> SkinOf(const Ref<Transform>& worn) { return worn ? worn->Get<Skin>() : nullptr; }

void HoleAppearance::ResizeSkin(float ratio) {
  if (const Ref<Skin> skin = SkinOf(m_skin)) skin->SetSize(ratio);
}

void HoleAppearance::SetSkinHeight(float height) {
  m_skinHeight = height;
  SetWidth(m_width);
}

void HoleAppearance::Turn(Quat rotation) {
  if (m_skin && m_skinTurns) m_skin->SetRotation(rotation * m_skinRotation);
}

void HoleAppearance::SetWidth(float width) {
  m_width = width;
  for (const Ref<Transform>& part : {m_opening, m_tube, m_bottom, m_lip}) part->object->SetActive(width > 0.02f);
  if (m_skin) {
    // Has to follow the loop above, which has just switched the lip on.
    m_lip->object->SetActive(false);
    m_skin->object->SetActive(width > 0.02f);
    // A skin height of 0 or less means as high as the hole is wide.
    m_skin->SetLocalScale({width, m_skinHeight > 0 ? m_skinHeight : width, width});
  }
  // A width of 4 gives a radius of 2, a depth of 3.4 and a height of 0.21.
  const float radius = width / 2, deep = 1.7f * radius, high = 0.19f + 0.01f * radius;  // the tube's edge hides under the rim
  for (const Ref<Transform>& part : {m_tube, m_bottom}) {
    part->SetLocalPosition({0, high, 0});
    part->SetLocalScale({1.996f * radius, part == m_bottom ? deep * m_capDepth : deep, 1.996f * radius});
  }
  m_lip->SetLocalPosition({0, -0.02f * radius, 0});
  m_lip->SetLocalScale({2.003f * radius, 1 + 0.16f * radius, 2.003f * radius});
  // At small widths, the height exceeds the depth and the difference turns negative; the floor of
  // 0.01 keeps the scale above zero.
  m_opening->SetLocalScale({width, std::max(deep * m_capDepth - high, 0.01f), width});
}

void HoleAppearance::SetCapDepth(float share) {
  m_capDepth = share;
  SetWidth(m_width);
}

void HoleAppearance::MoveTo(float width, float seconds, Ease ease) {
  // Two tweens on the same width would pull it both ways, so a new move ends the last one and
  // starts from the width reached.
  if (m_growing) m_growing->Kill();
  m_growing = Tween::To(PropertyOf(*this, &HoleAppearance::Width, &HoleAppearance::SetWidth), width, seconds, {.ease = ease});
}

void HoleAppearance::GrowTo(float width) {
  MoveTo(width, 0.3f, Ease::OutBack);
  if (m_flashing) m_flashing->Kill();
  // Brighter than white at first, then back to the hole's color in 0.6 seconds.
  ShowRim({2, 2, 2});
  m_flashing = Tween::To(PropertyOf(*this, &HoleAppearance::Rim, &HoleAppearance::ShowRim), color, 0.6f);
  m_burst->transform->SetLocalScale(Vec3(width));
  m_burst->Play();
}

void HoleAppearance::Open(float width, float seconds) {
  // The tween starts from the current width, so this makes the hole open from nothing even if it
  // was still closing.
  SetWidth(0);
  if (const Ref<Skin> skin = SkinOf(m_skin)) skin->PlayFX();
  MoveTo(width, seconds, Ease::OutBack);
}

void HoleAppearance::Close(float seconds) {
  if (const Ref<Skin> skin = SkinOf(m_skin)) skin->StopFX();
  MoveTo(0, seconds, Ease::OutQuad);
}

void HoleAppearance::Describe(Fields& fields) {
  fields(NAMED(color))(NAMED(m_opening))(NAMED(m_tube))(NAMED(m_bottom))(NAMED(m_lip))(NAMED(m_burst));
}

}  // namespace game
