#pragma once
#include "engine/base/Fields.h"
#include "engine/ui/RectTransform.h"

namespace game {
using namespace engine;

// Where an element of the UI was, to put it there again.
struct RectTransformData {
  Vec3 AnchoredPosition{0};
  Vec2 SizeDelta{0}, AnchorMin{0}, AnchorMax{0}, Pivot{0};
  Vec3 LocalScale{0};
  Quat LocalRotation{0, 0, 0, 0};
  void CopyFrom(Ref<RectTransform>);  // both leave all as it is without one
  void ApplyTo(Ref<RectTransform>) const;
  void Describe(Fields&);
};

}  // namespace game
