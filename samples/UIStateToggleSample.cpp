/*
 * Builds a row of buttons for a list of toggles and a second row for the states of the toggle on
 * show. Choosing a toggle stores its index in the preferences, rebuilds the second row and picks
 * the first state, so the next start returns to the same toggle. In both rows the chosen button is
 * locked.
 */
#include "samples/UIStateToggleSample.h"

#include "engine/device/Preferences.h"
#include "engine/ui/Text.h"

namespace samples {

static constexpr const char* ActiveToggleKey = "UIStateToggleSample.ActiveToggleIndex";

static Ref<Button> MakeButton(const Ref<Button>& original, const Ref<Transform>& container, const char* kind, const std::string& label) {
  const Ref<Button> button = Instantiate(original, {.parent = container});
  button->object->name = kind + label;
  button->object->GetBelow<Text>()->text = label;
  return button;
}

static void LeaveOut(const std::vector<Ref<Button>>& buttons, int chosen) {
  for (int i = 0; i < int(buttons.size()); ++i) buttons[i]->interactable = i != chosen;
}

void UIStateToggleSample::OnCreated() {
  for (int i = 0; i < int(m_toggles.size()); ++i) {
    SceneObject& shown = *m_toggles[i]->object;
    m_toggleButtons.push_back(MakeButton(m_toggleButton, m_toggleButtonContainer, "ToggleButton_", shown.name));
    // The index is captured by value and stays valid only while the list of toggles keeps its
    // order.
    m_toggleButtons.back()->clicked.Add(this, [this, i] { ShowToggle(i); });
    shown.SetActive(false);
  }
}

void UIStateToggleSample::OnStarted() { ShowToggle(Preferences::GetInt(ActiveToggleKey)); }

void UIStateToggleSample::ShowToggle(int index) {
  // A stored index may come from a longer list; it is then ignored and nothing is shown or saved.
  if (index < 0 || index >= int(m_toggles.size())) return;
  // Hiding comes before showing, so choosing the toggle already on show still leaves it active.
  m_toggles[m_activeToggle]->object->SetActive(false);
  // ShowState works on the active toggle, so this must be set before it is called below.
  m_activeToggle = index;
  Preferences::Set(ActiveToggleKey, index);
  m_toggles[index]->object->SetActive(true);
  LeaveOut(m_toggleButtons, index);

  // The exchange empties the member first, so the new buttons start at index 0 and line up with
  // the states.
  for (const Ref<Button>& button : std::exchange(m_stateButtons, {})) Destroy(button->object);
  const auto& states = m_toggles[index]->UIStates;
  for (int i = 0; i < int(states.size()); ++i) {
    m_stateButtons.push_back(MakeButton(m_stateButton, m_stateButtonContainer, "StateButton_", states[i].StateId));
    m_stateButtons.back()->clicked.Add(this, [this, i] { ShowState(i); });
  }
  ShowState(0);
}

void UIStateToggleSample::ShowState(int index) {
  m_toggles[m_activeToggle]->SetStateByIndex(index);
  LeaveOut(m_stateButtons, index);
}

void UIStateToggleSample::Describe(Fields& fields) {
  fields(NAMED(m_toggles))(NAMED(m_toggleButton))(NAMED(m_toggleButtonContainer))(NAMED(m_stateButton))(NAMED(m_stateButtonContainer));
}

}  // namespace samples
