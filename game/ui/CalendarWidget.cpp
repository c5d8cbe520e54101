/*
 * Joins a date picker to two labels: Initialize hands it the saved date, and Save makes it store
 * its choice and prints that.
 */
#include "game/ui/CalendarWidget.h"

#include "engine/base/Culture.h"
#include "game/ui/DatePickerUI.h"

namespace game {

void CalendarWidget::Initialize(Ref<DatePickerUI> picker, DateTime savedDate) {
  m_datePicker = std::move(picker);
  m_datePicker->Initialize(savedDate);
  Show(savedDate);
}

void CalendarWidget::Save() {
  m_datePicker->SaveDate();
  Show(m_datePicker->SelectedDate);
}

void CalendarWidget::Show(DateTime date) {
  constexpr const char* Pattern = "dd/MM/yyyy HH:mm:ss";
  // Printed as it stands, so the date is expected in UTC; the local label converts it.
  m_selectedDateUTCText->text = date.Text(Pattern, Culture::Current());
  m_selectedDateLocalText->text = date.ToLocal().Text(Pattern, Culture::Current());
}

void CalendarWidget::Describe(Fields& fields) {
  fields(NAMED(m_saveDateButton))(NAMED(m_selectedDateUTCText))(NAMED(m_selectedDateLocalText))(NAMED(m_datePicker));
}

}  // namespace game
