/*
 * Fills one calendar cell: a real date gets its day number and a click that raises OnDateSelected,
 * an empty one just becomes invisible.
 */
#include "game/ui/CalendarButtonUI.h"

namespace game {

void CalendarButtonUI::Initialize(DateTime date) {
  if (date == DateTime()) {
    m_canvasGroup->alpha = 0;
    return;
  }
  Select(false);
  m_dayText->text = std::to_string(date.Day());
  m_button->clicked.Add(this, [this, date] { OnDateSelected.Raise(date, this); });
}

void CalendarButtonUI::Describe(Fields& fields) {
  fields(NAMED(m_dayText))(NAMED(m_button))(NAMED(m_canvasGroup))(NAMED(m_image))(NAMED(m_selectedColor))(NAMED(m_normalColor));
}

}  // namespace game
