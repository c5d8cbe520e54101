/*
 * Spreads dots evenly round the middle of an arc, shows the first m_maxDots and fills the first
 * m_dots of them. The dots must be in m_targets before Initialize, or ApplyLayout returns at once.
 */
#include "game/ui/RadialDotWidget.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

void RadialDotWidget::Initialize(int currentDots, int maxDots) {
  m_dots = currentDots;
  m_maxDots = maxDots;
  ApplyLayout();
}

void RadialDotWidget::FillChildren() { m_targets = m_fromTarget->Children(); }

// Works by scale, apart from the active state that ApplyLayout sets, so a fill is seen only if
// both allow it.
void RadialDotWidget::EnableInnerDots(bool enable, int fromDotIndex) {
  for (int i = std::max(fromDotIndex, 0); i < int(m_targets.size()); ++i)
    if (m_targets[i]->ChildCount() > 0) m_targets[i]->Child(0)->SetLocalScale(Vec3(enable ? 1 : 0));
}

void RadialDotWidget::ApplyLayout() {
  const int count = int(m_targets.size());
  if (count == 0) return;
  // The limits are stored: asking for 12 of 10 dots leaves 10.
  m_maxDots = std::min(m_maxDots, count);
  m_dots = std::min(m_dots, count);
  const int slots = std::max(m_autoExpand ? m_maxDots : count, 1);
  const float share = std::clamp(m_radialAmount, 0.f, 1.f);
  const bool isCircle = share > 1 - 1e-6f;  // its two ends are one place
  const float arc = share * 2 * std::numbers::pi_v<float>;
  // An open arc has one gap less than slots, a circle as many: 4 slots on a circle stand 90
  // degrees apart, not 120.
  const float step = slots == 1 ? 0 : arc / float(isCircle ? slots : slots - 1);
  // Goes back half the span of the shown dots: 3 dots, 10 degrees apart round -90, begin at -100.
  const float first = glm::radians(m_startAngleDegrees) - step * float(m_maxDots - 1) / 2;
  for (int i = 0; i < count; ++i) {
    const Ref<RectTransform> dot = m_targets[i].As<RectTransform>();
    if (!dot) continue;
    dot->SetAnchorMin(Vec2(0.5f));
    dot->SetAnchorMax(Vec2(0.5f));
    dot->SetPivot(Vec2(0.5f));
    dot->object->SetActive(i < m_maxDots);
    if (i >= m_maxDots) continue;
    const float angle = first + step * float(i);
    dot->SetAnchoredPosition(m_circleRadius * Vec2(std::cos(angle), std::sin(angle)) + Vec2(m_positionOffset));
    if (dot->ChildCount() > 0) dot->Child(0)->object->SetActive(i < m_dots);
  }
}

void RadialDotWidget::Describe(Fields& fields) {
  fields(NAMED(m_fromTarget))(NAMED(m_targets))(NAMED(m_dots))(NAMED(m_maxDots))(NAMED(m_autoExpand))(NAMED(m_circleRadius));
  fields(NAMED(m_radialAmount))(NAMED(m_startAngleDegrees))(NAMED(m_positionOffset));
}

}  // namespace game
