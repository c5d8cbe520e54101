/*
 * Declares the debugger page for graphics, which keeps references to the widgets it has made so
 * that a change of quality level from elsewhere can refresh them. SetupScreen has to run first,
 * since it fetches the service and fills these references.
 */
#pragma once
#include "game/publisher/Debugger.h"

namespace game {

struct IQualityProfileSettingsService;
enum class QualityLevel;

// How finely the game is drawn, and the steps of its physics.
class GraphicsDebugPanel : public CustomDebugger {
public:
  std::string GetTitle() const override { return "Graphics"; }
  int GetOrderIndex() const override { return 1; }
  void SetupScreen(debugger::Screen&) override;

private:
  static constexpr const char* CURRENT_PROFILE_NAME_PREFIX_TEXT = "Current quality profile name: ";
  void AddQuality(debugger::Screen&), AddResolution(debugger::Screen&), AddTimesteps(debugger::Screen&);
  void AddTimestep(debugger::Screen&, const char* title, const char* key, float standard, void (*apply)(float));
  void OnQualityLevelChanged(QualityLevel);
  Task<> RefreshLabels();
  // Kept from one setup to the next, which unsubscribes from it.
  Ptr<IQualityProfileSettingsService> m_qualitySettingsService;
  std::vector<Ref<debugger::DebugToggleButton>> m_qualityLevelToggles;
  std::vector<Ref<debugger::DebugTextPair>> m_resolutionLabels;
  Ref<debugger::DebugTextPair> m_qualityProfileLabel;
  // While true, callbacks of the level toggles return without setting a level.
  bool m_isRefreshing = false;
};

}  // namespace game
