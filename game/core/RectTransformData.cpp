/*
 * Takes a snapshot of a UI element's layout and writes it back later. Fill the data through
 * CopyFrom or its described fields before ApplyTo, because a fresh one holds zero scale and an
 * all-zero rotation, and ApplyTo writes whatever is there.
 */
#include "game/core/RectTransformData.h"

namespace game {

void RectTransformData::CopyFrom(Ref<RectTransform> rectTransform) {
  if (!rectTransform) return;
  // Two sources in one vector: x and y are relative to the anchors, while z is the depth from the
  // local position.
  AnchoredPosition = Vec3(rectTransform->AnchoredPosition(), rectTransform->LocalPosition().z);
  SizeDelta = rectTransform->SizeDelta();
  AnchorMin = rectTransform->AnchorMin();
  AnchorMax = rectTransform->AnchorMax();
  Pivot = rectTransform->Pivot();
  LocalScale = rectTransform->LocalScale();
  LocalRotation = rectTransform->LocalRotation();
}

void RectTransformData::ApplyTo(Ref<RectTransform> rectTransform) const {
  if (!rectTransform) return;
  // Depth goes in first, with the present x and y, so that the anchored position written next has
  // the last word on those two.
  const Vec3 place = rectTransform->LocalPosition();
  rectTransform->SetLocalPosition({place.x, place.y, AnchoredPosition.z});
  rectTransform->SetAnchoredPosition(AnchoredPosition);
  rectTransform->SetSizeDelta(SizeDelta);
  rectTransform->SetAnchorMin(AnchorMin);
  rectTransform->SetAnchorMax(AnchorMax);
  rectTransform->SetPivot(Pivot);
  rectTransform->SetLocalScale(LocalScale);
  rectTransform->SetLocalRotation(LocalRotation);
}

void RectTransformData::Describe(Fields& fields) {
  fields(NAMED(AnchoredPosition))(NAMED(SizeDelta))(NAMED(AnchorMin))(NAMED(AnchorMax))(NAMED(Pivot))(NAMED(LocalScale))(
      NAMED(LocalRotation));
}

}  // namespace game
