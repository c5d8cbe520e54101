#pragma once
#include "engine/ui/Button.h"
#include "game/ui/UIStateToggle.h"

namespace samples {
using namespace engine;

// Shows one of several toggles, chosen by a button each, and a button for each of its states.
class UIStateToggleSample : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnStarted() override;
  void ShowToggle(int index);  // remembered for the next start
  void ShowState(int index);
  std::vector<Ref<game::UIStateToggle>> m_toggles;
  Ref<Button> m_toggleButton, m_stateButton;
  Ref<Transform> m_toggleButtonContainer, m_stateButtonContainer;
  std::vector<Ref<Button>> m_toggleButtons, m_stateButtons;
  int m_activeToggle = 0;
};

}  // namespace samples
