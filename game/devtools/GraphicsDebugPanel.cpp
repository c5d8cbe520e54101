/*
 * Fills a debugger page with the quality level, the resolution and the timesteps, each read anew
 * through callbacks when widgets refresh. A choice of level goes to the quality service, whose
 * change event comes back to this panel and refreshes the toggles at once and the labels a frame
 * later. The flag m_isRefreshing is shared by both paths and keeps a refresh from being taken for
 * a choice. Timestep values are stored in Preferences and reach Loop from there or straight from
 * an input field.
 */
#include "game/devtools/GraphicsDebugPanel.h"

#include "engine/Loop.h"
#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/QualityProfile.h"
#include "game/feel/QualityProfileDebugWidget.h"

namespace game {

using Prefs = QualityProfileSettingsPrefs;

void GraphicsDebugPanel::SetupScreen(debugger::Screen& screen) {
  // A page can be set up more than once, so the old subscription goes first; otherwise the handler
  // would stay on a former service or be added twice.
  if (m_qualitySettingsService) m_qualitySettingsService->OnQualityLevelChanged().RemoveAll(this);
  m_qualitySettingsService = ServiceLocator::Global()->Get<IQualityProfileSettingsService>();
  m_qualitySettingsService->OnQualityLevelChanged().Add(this, &GraphicsDebugPanel::OnQualityLevelChanged);
  AddQuality(screen);
  AddResolution(screen);
  AddTimesteps(screen);
}

void GraphicsDebugPanel::AddQuality(debugger::Screen& screen) {
  const auto service = m_qualitySettingsService;
  m_qualityProfileLabel = screen.Label([service] { return CURRENT_PROFILE_NAME_PREFIX_TEXT + service->CurrentProfileName(); });
  screen.CheckboxButton("Toggle debug widget", [service](bool isOn) { service->DebugWidget().Toggle(isOn); })
      ->SetValue(service->DebugWidget().IsActive());
  screen.Button("Reset to default quality level", [service] { service->SetAutoQualityLevel(); });
  // Toggles of an earlier page must not be refreshed along with the new ones.
  m_qualityLevelToggles.clear();
  for (const QualityLevel level : {QualityLevel::VeryLow, QualityLevel::Low, QualityLevel::Medium, QualityLevel::High}) {
    const auto isCurrent = [service, level] { return service->GetQualityLevel() == level; };
    // Switching the current level off sets nothing, but the refresh reads isCurrent again and so
    // puts the toggle back on. Calls that arrive during that refresh return at the guard.
    const auto choose = [this, service, level, &screen](bool isOn) {
      if (m_isRefreshing) return;
      if (isOn) service->SetQualityLevel(level, true, true);
      m_isRefreshing = true;
      screen.RefreshWidgets();
      m_isRefreshing = false;
    };
    m_qualityLevelToggles.push_back(screen.Toggle(EnumName(level), isCurrent(), choose, isCurrent));
  }
}

void GraphicsDebugPanel::AddResolution(debugger::Screen& screen) {
  const auto original = [service = m_qualitySettingsService] { return glm::ivec2(service->OriginalScreenSize()); };
  m_resolutionLabels = {
      screen.Label("Current Resolution:", [] { return Format("{0} x {1}", Screen::Size().width, Screen::Size().height); }),
      screen.Label("Original Resolution:", [original] { return Format("{0} x {1}", original().x, original().y); }),
      screen.Label("Scale Factor:", [original] {
        const ScreenSize now = Screen::Size();
        const auto first = original();
        // Compares the longer original side: from 2000 x 1000 to 1000 x 500 it gives 1000 / 2000 =
        // 0.5. The cast to float avoids an integer division.
        return Format("{0}", first.x > first.y ? float(now.width) / first.x : float(now.height) / first.y);
      })};
}

void GraphicsDebugPanel::AddTimesteps(debugger::Screen& screen) {
  screen.Separator(10);
  screen.Label("Timestep Override (persisted)");
  screen.Label("Current Fixed Timestep:", [] { return Format("{0:F6}", Loop::StepLength()); });
  screen.Label("Current Max Allowed Timestep:", [] { return Format("{0:F6}", Loop::LongestFrame()); });
  const Ref<debugger::DebugCheckboxButton> isOn = screen.CheckboxButton("Enable Timestep Override", [&screen](bool on) {
    Preferences::Set(Prefs::OverrideTimestepEnabledKey, int(on));
    Prefs::ApplyTimestepOverrideIfEnabled();
    screen.RefreshWidgets();
  });
  isOn->SetValue(Prefs::IsOn(Prefs::OverrideTimestepEnabledKey));
  AddTimestep(screen, "Fixed Timestep", Prefs::OverrideFixedDeltaTimeKey, 0.02f, Loop::SetStep);
  AddTimestep(screen, "Max Allowed Timestep", Prefs::OverrideMaximumDeltaTimeKey, 1 / 3.f, Loop::SetLongestFrame);
  // Applies the stored values even if the override is switched off. The fallbacks must match the
  // standards given to the two fields above.
  screen.Button("Apply Override Now", [&screen] {
    Loop::SetStep(Preferences::GetFloat(Prefs::OverrideFixedDeltaTimeKey, 0.02f));
    Loop::SetLongestFrame(Preferences::GetFloat(Prefs::OverrideMaximumDeltaTimeKey, 1 / 3.f));
    screen.RefreshWidgets();
  });
}

void GraphicsDebugPanel::AddTimestep(debugger::Screen& screen, const char* title, const char* key, float standard, void (*apply)(float)) {
  // The callbacks copy the pointers title and key, not their text, so both must point to strings
  // that last, as literals do.
  const auto submit = [=](const std::string& text) {
    float seconds = 0;
    // Written as a negation so that NaN is refused too, like zero, negative numbers and text that
    // doesn't parse; the stored value then stays.
    if (!TryParse(text, seconds) || !(seconds > 0)) return;
    Preferences::Set(key, seconds);
    // The number is stored either way, but takes effect at once only while the override is on.
    if (Prefs::IsOn(Prefs::OverrideTimestepEnabledKey)) apply(seconds);
  };
  screen.InputField(title, "Seconds", submit, [=] { return Format("{0:F6}", Preferences::GetFloat(key, standard)); });
}

void GraphicsDebugPanel::OnQualityLevelChanged(QualityLevel) {
  if (m_qualityLevelToggles.empty() || !m_qualityLevelToggles[0]) return;
  // The former value is put back rather than false, as this can run inside a refresh that has
  // already set the flag.
  const bool wasRefreshing = std::exchange(m_isRefreshing, true);
  for (const auto& toggle : m_qualityLevelToggles) toggle->Refresh();
  m_isRefreshing = wasRefreshing;
  Start(RefreshLabels());
}

Task<> GraphicsDebugPanel::RefreshLabels() {  // the new resolution counts from the next frame on
  co_await NextFrame();
  // The page may have gone during the wait, so the label is checked only now.
  if (!m_qualityProfileLabel) co_return;
  m_qualityProfileLabel->Refresh();
  for (const auto& label : m_resolutionLabels) label->Refresh();
}

}  // namespace game
