/*
 * Shows a month as a grid of day buttons, with lists for the hour and the minute. The month
 * buttons, the days and the lists all write to SelectedDate, while m_savedDate keeps the stored
 * date until SaveDate replaces it and raises DateSaved. RefreshCalendar builds the page anew from
 * SelectedDate, so Initialize sets the dates before calling it.
 */
#include "game/ui/DatePickerUI.h"

#include "engine/base/Format.h"
#include "game/ui/CalendarButtonUI.h"

namespace game {

void DatePickerUI::OnEnabled() {
  m_prevMonthButton->clicked.Add(this, [this] { ChangeMonth(-1); });
  m_nextMonthButton->clicked.Add(this, [this] { ChangeMonth(1); });
}

void DatePickerUI::OnDisabled() {
  // Drops all listeners of the button, not just the one added in OnEnabled.
  m_prevMonthButton->clicked.Clear();
  m_nextMonthButton->clicked.Clear();
}

void DatePickerUI::Initialize(DateTime initialDate) {
  SelectedDate = m_savedDate = initialDate;
  // Done once, as a second filling would double the options and the handlers.
  if (m_hourDropdown->options.empty()) FillLists();
  m_hourDropdown->SetValue(initialDate.Hour());
  m_minuteDropdown->SetValue(initialDate.Minute());
  RefreshCalendar();
}

void DatePickerUI::FillLists() {
  // Added in order from 0, so an option's index is the hour or minute itself, which the handlers
  // and HandleDateSelected rely on.
  for (int hour = 0; hour < 24; ++hour) m_hourDropdown->options.push_back(Format("{0:D2}", hour));
  for (int minute = 0; minute < 60; ++minute) m_minuteDropdown->options.push_back(Format("{0:D2}", minute));
  m_hourDropdown->changed.Add(this, [this](int hour) { UpdateSelectedTime(hour, SelectedDate.Minute()); });
  m_minuteDropdown->changed.Add(this, [this](int minute) { UpdateSelectedTime(SelectedDate.Hour(), minute); });
}

// Keeps the day and its kind but sets the seconds to 0: 14:35:20 with minute 40 becomes 14:40:00.
static DateTime At(DateTime day, int hour, int minute) {
  return DateTime(day.Year(), day.Month(), day.Day(), hour, minute, 0, day.GetKind());
}

void DatePickerUI::UpdateSelectedTime(int hour, int minute) { SelectedDate = At(SelectedDate, hour, minute); }

void DatePickerUI::SaveDate() {
  m_savedDate = SelectedDate;
  DateSaved.Raise(SelectedDate);
}

// ---- The month's page

void DatePickerUI::ChangeMonth(int months) {
  SelectedDate = SelectedDate.AddMonths(months);
  RefreshCalendar();
}

void DatePickerUI::RefreshCalendar() {
  for (const Ref<Transform>& cell : m_calendarGrid->Children()) Destroy(cell->object);
  // The old button goes away with its cell, so SelectCell must not try to deselect it.
  m_activeDayButton = nullptr;
  m_monthLabel->text = SelectedDate.Text("MMMM yyyy", Culture::Current());
  // At midnight, so that the days counted from it can equal m_savedDate.Date() below.
  const DateTime first(SelectedDate.Year(), SelectedDate.Month(), 1, 0, 0, 0, SelectedDate.GetKind());
  // Makes Monday the first column, with Sunday counted as 0: a month that begins on a Wednesday,
  // 3, gets (3 + 6) % 7 = 2 empty cells.
  const int emptyCells = (first.Weekday() + 6) % 7;
  for (int i = 0; i < emptyCells; ++i) AddCell({});
  // Stops when the month changes, so its length need not be known.
  for (DateTime day = first; day.Month() == first.Month(); day = day + Duration::FromDays(1)) {
    const Ref<CalendarButtonUI> cell = AddCell(day);
    cell->OnDateSelected.Add(this, &DatePickerUI::HandleDateSelected);
    // Marks the saved day, not the selected one; a month without it starts with no marked button.
    if (day == m_savedDate.Date()) SelectCell(cell);
  }
}

Ref<CalendarButtonUI> DatePickerUI::AddCell(DateTime date) {
  const Ref<CalendarButtonUI> cell = Instantiate(m_dayButtonPrefab, {.parent = m_calendarGrid});
  cell->Initialize(date);
  return cell;
}

void DatePickerUI::HandleDateSelected(DateTime date, Ref<CalendarButtonUI> dayButton) {
  // A cell's date has no time of day, so the time comes from the lists.
  SelectedDate = At(date, m_hourDropdown->Value(), m_minuteDropdown->Value());
  SelectCell(std::move(dayButton));
  // Raised last, so that listeners find SelectedDate and the marked button already updated.
  DateSelected.Raise(SelectedDate);
}

void DatePickerUI::SelectCell(Ref<CalendarButtonUI> dayButton) {
  // There is none yet on a page without the saved day.
  if (m_activeDayButton) m_activeDayButton->Select(false);
  m_activeDayButton = std::move(dayButton);
  m_activeDayButton->Select(true);
}

void DatePickerUI::Describe(Fields& fields) {
  fields(NAMED(m_monthLabel))(NAMED(m_calendarGrid))(NAMED(m_dayButtonPrefab))(NAMED(m_prevMonthButton))(NAMED(m_nextMonthButton));
  fields(NAMED(m_hourDropdown))(NAMED(m_minuteDropdown));
}

}  // namespace game
