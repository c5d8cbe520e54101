#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Dropdown.h"

namespace game {
using namespace engine;

class CalendarButtonUI;

// A month's page to pick a day from, an hour and a minute.
class DatePickerUI : public UIComponent {
public:
  Event<DateTime> DateSelected, DateSaved;
  DateTime SelectedDate;
  void Initialize(DateTime initialDate);
  void SaveDate();
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void FillLists();
  void UpdateSelectedTime(int hour, int minute);
  void ChangeMonth(int months);
  void RefreshCalendar();
  Ref<CalendarButtonUI> AddCell(DateTime);
  void HandleDateSelected(DateTime date, Ref<CalendarButtonUI> dayButton);
  void SelectCell(Ref<CalendarButtonUI> dayButton);

  Ref<Text> m_monthLabel;
  Ref<Transform> m_calendarGrid;  // seven cells to a row, Monday first
  Ref<CalendarButtonUI> m_dayButtonPrefab, m_activeDayButton;
  Ref<Button> m_prevMonthButton, m_nextMonthButton;
  Ref<Dropdown> m_hourDropdown, m_minuteDropdown;
  DateTime m_savedDate;
};

}  // namespace game
