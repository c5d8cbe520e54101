/*
 * Declares two popups that the back button can close: one for choosing the game's time and one for
 * reading the current level's data. Their references are filled through Describe, except for the
 * date picker, which is made from its prefab.
 */
#pragma once
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "game/system/ITimeService.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
}

namespace game {

// Declared only by name, which is enough for the references below.
class CalendarWidget;
class DatePickerUI;

// Moves the trusted clock to a chosen moment.
class TimersDebugScreen : public UIPopup {
public:
  // The type needs its namespace here, because the method of the same name hides it within the
  // class.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  void OnDateSaved(DateTime date);
  // The prefab is the original; m_datePickerUI is the copy made in OnInitialize and isn't
  // described.
  Ref<DatePickerUI> m_datePickerPrefab, m_datePickerUI;
  Ref<CalendarWidget> m_calendarWidget;
  Ref<Transform> m_datePickerContent;
  Ref<Button> m_closeButton;
  Ref<Toggle> m_closeOnSaveToggle;
};

// What the current level is made of, to read and to copy.
class LevelDataDebugPopup : public UIPopup {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::CloseScreen; }
  static std::string CurrentLevelText();
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnClosePostAnimation() override;
  Ref<Button> m_closeButton, m_copyButton;
  Ref<Text> m_text;
};

}  // namespace game
