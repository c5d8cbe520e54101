#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

void Slider::Describe(Fields& fields) {
  fields(NAMED(min))(NAMED(max))(NAMED(fill))(NAMED(handle));
  ValueControl::Describe(fields);
}

float Slider::NormalizedValue() const { return max > min ? (Value() - min) / (max - min) : 0; }

float Slider::Fit(float value) const { return std::isnan(value) ? min : std::clamp(value, min, std::max(min, max)); }

void Slider::OnLateFrame() {
  ValueControl::OnLateFrame();
  const Vec2 range(min, max);
  if (std::exchange(m_shownRange, range) == range) return;
  SetValue(Value());  // it may lie outside now
  ShowValue();
}

void Slider::ShowValue() {
  const float share = NormalizedValue();
  if (fill) fill->SetAnchorMax({share, fill->AnchorMax().y});
  if (!handle) return;
  handle->SetAnchorMin({share, handle->AnchorMin().y});
  handle->SetAnchorMax({share, handle->AnchorMax().y});
}

void Slider::FollowFinger(Vec2 screenPoint) {
  if (!IsInteractable()) return;
  const Ref<Transform> track = handle ? handle->Parent() : fill ? fill->Parent() : transform;
  const Ref<RectTransform> rectangle = track.As<RectTransform>();
  const Rect rect = rectangle->LocalRect();
  if (rect.width > 0) SetValue(min + (max - min) * std::clamp((rectangle->FromScreen(screenPoint).x - rect.x) / rect.width, 0.f, 1.f));
}

void Slider::OnPointerDown(PointerEvent& event) {
  ValueControl::OnPointerDown(event);
  FollowFinger(event.position);
}
void Slider::OnDrag(PointerEvent& event) { FollowFinger(event.position); }

}  // namespace engine
