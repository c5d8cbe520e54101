#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"

namespace game {
using namespace engine;

class DatePickerUI;

// A frame around a date picker: saves its date and shows it as UTC and as local time.
class CalendarWidget : public UIComponent {
public:
  void Initialize(Ref<DatePickerUI> picker, DateTime savedDate);
  void Describe(Fields&) override;

private:
  void OnEnabled() override { m_saveDateButton->clicked.Add(this, &CalendarWidget::Save); }
  void OnDisabled() override { m_saveDateButton->clicked.Clear(); }
  void Save();
  void Show(DateTime);
  Ref<Button> m_saveDateButton;
  Ref<Text> m_selectedDateUTCText, m_selectedDateLocalText;
  Ref<DatePickerUI> m_datePicker;
};

}  // namespace game
