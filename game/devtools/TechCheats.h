/*
 * Declares the technical, timers and music sections of the debug panel. Only the technical one
 * keeps state: references to widgets made in OnSetup, which its callbacks and OnFolded use later.
 */
#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class CheatDebugPanelFoldout_Tech : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Tech() : CheatDebugPanelFoldout("Tech", "Tech", "tech") {}

private:
  // Each rate gets one radio button, in this order, so a new rate needs only a new number here.
  static constexpr int TARGET_FRAME_RATES[] = {30, 60};
  void OnSetup(debugger::Screen&) override;
  void OnFolded(bool folded) override;
  void AddFrameRate(debugger::Screen&), AddLogs(debugger::Screen&), AddPhysics(debugger::Screen&);
  void ShowFrameRate();
  void UpdatePhysicsDefaultSolverIterations(int count);
  void ApplyToRigidBodies();  // if that is wanted
  // Empty until OnSetup has run, which OnFolded uses as its test.
  Ref<debugger::DebugTextPair> m_targetFrameRateLabel, m_defaultSolverIterationsLabel;
  // Entry i belongs to TARGET_FRAME_RATES[i].
  std::vector<Ref<debugger::DebugRadioButton>> m_targetFrameRateButtons;
  Ref<debugger::DebugCheckboxButton> m_checkboxRigidBodies;
};

class CheatDebugPanelFoldout_Timers : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Timers() : CheatDebugPanelFoldout("Timers", "Timers", "timers") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_Music : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_Music() : CheatDebugPanelFoldout("Music", "Music", "music_note") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game
