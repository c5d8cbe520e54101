/*
 * Binds a collectible to the current hole: once that hole exists, it listens for being eaten and,
 * if asked to, for the hole's changes of size. Each change becomes a tween to a new scale, and
 * being eaten is reported a single time.
 */
#include "game/hole/CollectibleView.h"

#include <algorithm>

#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"

namespace game {

void CollectibleView::OnCreated() {
  initialScale = transform->LocalScale();
  ServiceLocator::TryGetSceneService(m_gameSessionService);
}

void CollectibleView::OnStarted() { Start(Initialize()); }

Task<> CollectibleView::Initialize() {
  if (!m_gameSessionService) co_return;
  // The wait also ends when this component dies, hence the second check of IsAlive below.
  if (!m_gameSessionService->CurrentHole) co_await Until([this] { return !IsAlive() || m_gameSessionService->CurrentHole; });
  if (!IsAlive()) co_return;
  if ((fallingObject = Get<FallingObjectBehaviour>())) fallingObject->Eaten.Add(this, &CollectibleView::OnEaten);
  if (!scaleWithPlayer) co_return;
  m_followed = m_gameSessionService->CurrentHole;
  m_followed->SizeChanged.Add(this, &CollectibleView::OnSizeChanged);
}

void CollectibleView::OnDestroyed() {
  if (fallingObject) fallingObject->Eaten.RemoveAll(this);
  if (m_followed) m_followed->SizeChanged.RemoveAll(this);
}

// Half the hole's size, held between 1 and maxSize, multiplies the initial width: size 6 gives 3
// times, size 1 gives 1.
float CollectibleView::GetScaleForHoleSize(float size) const { return initialScale.x * std::max(1.f, std::min(size * 0.5f, maxSize)); }

void CollectibleView::SetScaleTo(float scale, bool convertToScaleForHoleSize) {
  currentSize = scale;
  transform->SetLocalScale(Vec3(convertToScaleForHoleSize ? GetScaleForHoleSize(scale) : scale));
}

void CollectibleView::OnSizeChanged(float size) {
  // Limits a jump in size: from 4 to 10 with a maxSizeDelta of 0.5, the factor is max(0.4, 0.5),
  // so it grows to 5. Shrinking is not limited.
  if (scaleRelativeWithMaxDelta && size > 0) size *= std::max(std::clamp(currentSize / size, 0.f, 1.f), maxSizeDelta);
  currentSize = size;
  if (m_growth) m_growth->Kill();
  m_growth = Tween::To(ScaleOf(*transform), Vec3(GetScaleForHoleSize(size)), 1, {.ease = Ease::OutBack, .owner = this});
}

void CollectibleView::OnEaten(Hole& hole) {
  if (std::exchange(m_eatenFlag, true)) return;
  OnEatenInternal();
  Collect.Raise(*this, hole);
  if (const Ref<Collider> collider = object->GetBelow<Collider>()) collider->SetEnabled(false);
}

void CollectibleView::Describe(Fields& fields) {
  fields(NAMED(scaleWithPlayer))(NAMED(maxSize))(NAMED(scaleRelativeWithMaxDelta))(NAMED(maxSizeDelta));
}

}  // namespace game
