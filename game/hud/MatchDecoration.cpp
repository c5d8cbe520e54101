/*
 * Moves small decorations of the match, each by itself: some start endless tweens once, others
 * advance a little each frame by the clock. The text effect instead changes the corners of the
 * letters it is handed.
 */
#include "game/hud/MatchDecoration.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"

namespace game {

void QualityVFXAdapter::OnCreated() {
  const Ptr<IQualityProfileSettingsService> quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>();
  // Without a quality service the effect stays on; only a level known to be too low switches it
  // off, and then it is not attached either.
  if (quality && quality->GetQualityLevel() < m_minQualityLevel) return object->SetActive(false);
  if (m_attachedToPlayer) Start(AttachToPlayer());
}

Task<> QualityVFXAdapter::AttachToPlayer() {
  Ptr<GameSessionService> session;
  const auto hasPlayer = [&] { return ServiceLocator::TryGetSceneService(session) && session->CurrentHole; };
  // The player's hole may not exist yet, so this waits for it, but gives up when the effect's own
  // lifetime ends.
  if (!hasPlayer() && co_await Quietly(Until(hasPlayer, Lifetime()))) co_return;
  const Ref<Transform> hole = session->CurrentHole->HoleMovementTransform();
  // Takes the hole's place on the ground but keeps its own height.
  transform->SetPosition({hole->Position().x, transform->Position().y, hole->Position().z});
  transform->SetParent(hole);
}

void RotatingPowerupAnimation::Animate() {
  // Both tweens are relative and endless, so old ones left running would add their movement to the
  // new.
  if (m_turning) m_turning->Kill();
  if (m_bobbing) m_bobbing->Kill();
  // A full turn in 6 seconds is 60 degrees per second; Incremental goes on from the angle reached.
  m_turning = Tween::To(AnglesOf(*transform, RotateMode::FastBeyond360), {0, 360, 0}, 6,
                        {.ease = Ease::Linear, .loops = -1, .loopType = LoopType::Incremental, .relative = true});
  m_bobbing = Tween::To(AxisOf(LocalPositionOf(*transform), 1), -0.3f, 3,
                        {.ease = Ease::Linear, .loops = -1, .loopType = LoopType::Yoyo, .relative = true});
}

void SpriteColorCycler::OnFrame() {
  // The clamp keeps the divisor above zero. At 12 seconds with a cycle of 5 this is 2.4 turns, and
  // the gradient is read at 0.4.
  const double turns = Time::now / std::clamp(cycleTime, 0.1f, 20.f);
  _spriteRdr->color = colorsCycleGradient.Evaluate(float(turns - std::floor(turns)));
}

void UIRawImageTextureOffsetAnim::OnFrame() {
  const Vec3 scale = transform->LocalScale();
  const Vec2 moved = uvAnimationRate * Time::delta;
  // The visible part of the texture narrows along with the object's width, so the picture is cut
  // off and not squeezed: half the fill shows half as much texture.
  _image->uv = {_image->uv.x + moved.x, _image->uv.y + moved.y, std::clamp(fillAmount * whRatio.x, 1e-4f, 1.f),
                std::clamp(scale.y * whRatio.y, 1e-4f, 1.f)};
  transform->SetLocalScale({fillAmount, scale.y, scale.z});
}

void UIRotateImage::OnStarted() {
  // One degree every 0.01 seconds makes 100 degrees per second.
  Tween::To(AnglesOf(*transform, RotateMode::FastBeyond360), {0, 0, 1}, 0.01f,
            {.ease = Ease::Linear, .loops = -1, .loopType = LoopType::Incremental, .relative = true});
}

void LookingGlassView::OnFrame() {
  parent->SetLocalRotation(parent->LocalRotation() * FromAngles({0, 0, rotationSpeed * Time::delta}));
  // Undoes the parent's turn, so the graphic stays upright while it is carried round.
  graphic->SetLocalRotation(glm::inverse(parent->LocalRotation()));
}

void EffectRotateCurve::Apply(std::span<TextCharacter> characters, float) {
  const auto count = std::count_if(characters.begin(), characters.end(), [](const TextCharacter& one) { return one.visible; });
  // A single letter has no spread, and count - 1 would be a division by zero below.
  if (count < 2) return;
  int index = 0;
  for (TextCharacter& character : characters) {
    if (!character.visible) continue;
    const float t = float(index++) / float(count - 1);
    // With the defaults the first letter turns by 90 degrees, the middle one by 0 and the last by
    // -90.
    const float angle = glm::radians(angleAmplitude * (rotationCurve.Evaluate(t) - 0.5f) * -2);
    // A curve value of 0.5 means no shift, so the default flat curve leaves the letters at their
    // height.
    const Vec2 lift(0, verticalAmplitude * (positionCurve.Evaluate(t) - 0.5f) * 2);
    const Vec2 center = (character.corners[0] + character.corners[2]) / 2.f + centerOffset;
    const glm::mat2 turn(std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle));
    for (Vec2& corner : character.corners) corner = center + turn * (corner - center) + lift;
  }
}

void EffectRotateCurve::Describe(Fields& f) {
  TextEffect::Describe(f);
  f(NAMED(centerOffset))(NAMED(positionCurve))(NAMED(rotationCurve))(NAMED(angleAmplitude))(NAMED(verticalAmplitude));
}

}  // namespace game
