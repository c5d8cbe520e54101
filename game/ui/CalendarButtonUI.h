#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// A day on a month's page.
class CalendarButtonUI : public UIComponent {
public:
  Event<DateTime, Ref<CalendarButtonUI>> OnDateSelected;
  void Initialize(DateTime date);  // an empty date: an empty place before the first day
  void Select(bool isSelected) { m_image->color = isSelected ? m_selectedColor : m_normalColor; }
  void Describe(Fields&) override;

private:
  Ref<Text> m_dayText;
  Ref<Button> m_button;
  Ref<CanvasGroup> m_canvasGroup;
  Ref<Image> m_image;
  Color m_selectedColor{0, 1, 1, 1}, m_normalColor{1, 1, 1, 0};
};

}  // namespace game
