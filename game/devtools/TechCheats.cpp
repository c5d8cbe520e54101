/*
 * Fills the technical, timers and music sections of the debug panel. The technical section is
 * built from smaller parts for frame rate, logs and physics, which keep some widgets in members so
 * that later callbacks can update them. Frame rate and solver iterations live in engine globals
 * that other code may change, so OnFolded shows them afresh when the section opens. Services
 * fetched with FindGlobal may be absent, and the code then leaves out or disables what depends on
 * them.
 */
#include "game/devtools/TechCheats.h"

#include <algorithm>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/device/Screen.h"
#include "engine/physics/RigidBody.h"
#include "engine/ui/Localization.h"
#include "game/core/EditorConstants.h"
#include "game/core/FilterLogsManager.h"
#include "game/core/ServiceLocator.h"
#include "game/devtools/DebugScreens.h"
#include "game/devtools/DeviceConsoleService.h"
#include "game/devtools/PhysicsSettingsPrefs.h"
#include "game/feel/BackgroundMusicService.h"
#include "game/feel/IQualityProfileSettingsService.h"
#include "game/home/SurveyPopup.h"
#include "game/system/ConnectivityService.h"
#include "game/system/ITimeService.h"
#include "game/ui/UIService.h"

namespace game {

void CheatDebugPanelFoldout_Tech::OnSetup(debugger::Screen& screen) {
  const ScreenSize size = engine::Screen::systemSize;
  screen.Label(Format("Screen: {0} x {1}", size.width, size.height));
  screen.Space(10);
  AddFrameRate(screen);
  screen.Space(10);
  const auto network = ServiceLocator::FindGlobal<ConnectivityService>();
  // Without the service the toggle is still shown, but starts off and does nothing.
  screen.Toggle("Simulate device offline", network && network->DEBUG_SimulateIsOffline, [network](bool isOn) {
    if (network) network->DEBUG_SimulateIsOffline = isOn;
  });
  screen.Space(10);
  AddLogs(screen);
  screen.Space(10);
  AddPhysics(screen);
  screen.Space(10);
  screen.Label("Languages");
  // Only the pointer is captured, so the names passed in must outlive the buttons, as string
  // literals do.
  const auto language = [](const char* name) { return [name] { Localization::SetLanguage(name); }; };
  AddButtonsRow(screen, {{"EN", language("English")},
                         {"CH", language("Chinese")},
                         {"JP", language("Japanese")},
                         {"FR", language("French")},
                         {"PT", language("Portuguese")}});
  screen.Space(10);
  const auto time = ServiceLocator::Global()->Get<ITimeService>();
  // The toggle is the reverse of the service's state: allowing the cheat disables the time
  // service, and forbidding it enables the service again.
  screen.Toggle("Allow cheating with device time", !time->Enabled(), [time](bool isOn) { time->EnableService(!isOn); });
  screen.Button("Reset survey data", &SurveyPopup::Prefs::DEBUG_Reset);
}

// ---- Frames a second

void CheatDebugPanelFoldout_Tech::AddFrameRate(debugger::Screen& screen) {
  m_targetFrameRateLabel = screen.Label("Target Frame Rate", [] { return std::to_string(engine::Screen::targetFrameRate); });
  screen.CreateRadioGroup();
  // Buttons from an earlier setup must go, because ShowFrameRate pairs button i with rate i. Left
  // in place, they would shift the new ones past the end of TARGET_FRAME_RATES.
  m_targetFrameRateButtons.clear();
  for (const int rate : TARGET_FRAME_RATES)
    m_targetFrameRateButtons.push_back(screen.RadioButton(std::to_string(rate) + " FPS", [this, rate](bool isOn) {
      // The callback also reports a button being switched off, and only the newly chosen one may
      // set the rate.
      if (!isOn) return;
      engine::Screen::targetFrameRate = rate;
      m_targetFrameRateLabel->Refresh();
    }));
  screen.CloseRadioGroup();
  ShowFrameRate();
  screen.Button("Restore Default Target Frame Rate", [this] {
    // The service may pick a different rate, so the label and buttons are brought up to date
    // afterwards.
    if (const auto quality = ServiceLocator::FindGlobal<IQualityProfileSettingsService>()) quality->RestoreFrameRateMode();
    ShowFrameRate();
  });
}

// Marks the button that matches the engine's rate, without the callback that would set the rate
// again. At a rate that isn't listed, such as 120, no button is marked.
void CheatDebugPanelFoldout_Tech::ShowFrameRate() {
  m_targetFrameRateLabel->Refresh();
  for (size_t i = 0; i < m_targetFrameRateButtons.size(); ++i)
    m_targetFrameRateButtons[i]->SetValueWithoutCallingCallback(TARGET_FRAME_RATES[i] == engine::Screen::targetFrameRate);
}

void CheatDebugPanelFoldout_Tech::OnFolded(bool folded) {
  // Before OnSetup has run there are no widgets to refresh. The solver label is created after the
  // frame rate widgets, so its presence means that those exist as well.
  if (folded || !m_defaultSolverIterationsLabel) return;
  ShowFrameRate();
  m_defaultSolverIterationsLabel->Refresh();
}

// ---- The log

static std::string LogFilterText() {
  std::string name = Log::filter == LogType::Log ? "ALL" : EnumName(Log::filter);
  // Characters pass as unsigned char because toupper is undefined for negative values.
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return "Current log level filter: " + name;
}

void CheatDebugPanelFoldout_Tech::AddLogs(debugger::Screen& screen) {
  const Ref<debugger::DebugTextPair> filter = screen.Label(LogFilterText());
  using enum LogType;
  for (const LogType type : {LogType::Log, Warning, Assert, Error, Exception}) {
    std::string name = EnumName(type);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    screen.Button(type == LogType::Log ? "Show ALL logs" : "Show " + name + " & above", [type, filter] {
      FilterLogsManager::Instance()->SetFilterLogType(type);
      // This label holds a fixed text, so it has to be rebuilt once the filter has been set.
      filter->SetLabel(LogFilterText());
    });
  }
  // The full name engine::Error is needed, because "using enum" above makes plain Error mean the
  // log type.
  screen.Button("Throw exception", [] { throw engine::Error("This is a test exception, thrown from the Debug Menu"); });
  if (const auto consoles = ServiceLocator::FindGlobal<DeviceConsoleService>()) {
    // Switching the console or the viewer is a task, so the callbacks start it and don't wait for
    // it to end.
    screen.Toggle("Enable console on the device", consoles->OnDeviceConsoleEnabled(),
                  [consoles](bool isOn) { Start(consoles->EnableOnDeviceConsole(isOn)); });
    screen.Toggle("Enable remote log viewer", consoles->RemoteLogViewerEnabled(),
                  [consoles](bool isOn) { Start(consoles->EnableRemoteLogViewer(isOn)); });
  }
  const Ref<FilterLogsManager> logs = FilterLogsManager::Instance();
  screen.Toggle("Enable consent debugging", logs->CmpDebugUtilGarbageCollectorDebuggingEnabled(),
                [logs](bool isOn) { logs->SetCmpDebugUtilGarbageCollectorDebuggingEnabled(isOn); });
}

// ---- Physics

void CheatDebugPanelFoldout_Tech::AddPhysics(debugger::Screen& screen) {
  using Prefs = PhysicsSettingsPrefs;
  screen.Label("Physics");
  m_defaultSolverIterationsLabel = screen.Label("Default Solver Iterations", [] { return std::to_string(Physics::solverIterations); });
  m_checkboxRigidBodies =
      screen.CheckboxButton("Apply to instantiated rigidbodies (possible performance hitch)", [this](bool) { ApplyToRigidBodies(); });
  const Ref<debugger::DebugCheckboxButton> isOverridden = screen.CheckboxButton("Enable override Physics Settings", [this](bool isOn) {
    // Stops here when nothing has changed, so setting the checkbox to the stored state below
    // doesn't store or apply anything again.
    if (isOn == Prefs::OverridePhysicsSettingsEnabled()) return;
    Prefs::SetOverridePhysicsSettingsEnabled(isOn);
    if (isOn) UpdatePhysicsDefaultSolverIterations(Prefs::OverrideDefaultSolverIterations());
  });
  isOverridden->SetValue(Prefs::OverridePhysicsSettingsEnabled());
  screen.InputField("Override Default Solver Iterations", std::to_string(Prefs::OverrideDefaultSolverIterations()),
                    [this](const std::string& text) {
                      int count;
                      // Text that isn't a number, or a number below 1, is ignored and the stored
                      // value stays. The order matters, since count has no value until the reading
                      // succeeds.
                      if (!TryReadNumber(text, count) || count < 1) return;
                      Prefs::SetOverrideDefaultSolverIterations(count);
                      // The number is stored in either case, but reaches the engine right away
                      // only while the override is on.
                      if (Prefs::OverridePhysicsSettingsEnabled()) UpdatePhysicsDefaultSolverIterations(count);
                    });
  // Applies the stored number even when the override is off.
  screen.Button("Apply Override Now", [this] { UpdatePhysicsDefaultSolverIterations(Prefs::OverrideDefaultSolverIterations()); });
}

void CheatDebugPanelFoldout_Tech::UpdatePhysicsDefaultSolverIterations(int count) {
  // The global value is set first, because ApplyToRigidBodies copies it from there. A count of 0
  // becomes 1.
  Physics::solverIterations = std::max(1, count);
  ApplyToRigidBodies();
  m_defaultSolverIterationsLabel->Refresh();
}

void CheatDebugPanelFoldout_Tech::ApplyToRigidBodies() {
  // The checkbox may not exist yet when a callback runs during setup. Unticking it also ends here,
  // so bodies that were already changed keep their number.
  if (!m_checkboxRigidBodies || !m_checkboxRigidBodies->Toggled()) return;
  for (const Ref<RigidBody>& body : FindAll<RigidBody>()) body->solverIterations = Physics::solverIterations;
}

// ---- Timers

void CheatDebugPanelFoldout_Timers::OnSetup(debugger::Screen& screen) {
  screen.Button("Open calendar popup", [] {
    ServiceLocator::Global()->Get<UIService>()->OpenScreen<TimersDebugScreen>(UILayer::Popups);
    Debugger::TryClose();
  });
  screen.Button("Reset to default time", [] { ServiceLocator::Global()->Get<ITimeOffsetProvider>()->ResetCheatTimeOffset(); });
}

// ---- Music

void CheatDebugPanelFoldout_Music::OnSetup(debugger::Screen& screen) {
  // Both early returns leave a single line of explanation in the section, and the buttons below
  // can then rely on an enabled service.
  const auto music = ServiceLocator::FindGlobal<BackgroundMusicService>();
  if (!music) {
    screen.Label("Opened config before services were registered.");
    return;
  }
  if (!music->IsEnabled()) {
    screen.Label("Music is disabled by config.");
    return;
  }
  screen.Label("Current active background music player: " + music->CurrentActiveMusicPlayer());
  screen.Button("Play next song", [music] { music->PlayNextSong(); });
  screen.Button("Replay current song", [music] { music->PlayCurrentSong(); });
  screen.Separator(10);
  screen.Label("Sets currently playing music player to music file below.");
  // Entries of the library may be empty, and those get no button.
  for (const Ref<SoundItem>& song : Assets::Load<SoundLibraryRegistry>(EditorConstants::Resources::LOOPABLE_MUSIC_LIBRARY)->items)
    if (song) screen.Button("Set sound to '" + song->name + "'", [music, song] { music->ForceMusic(song); });
}

}  // namespace game
