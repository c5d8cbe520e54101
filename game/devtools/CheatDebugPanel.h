#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/render/Sprite.h"
#include "game/core/Forced.h"
#include "game/core/SerializableDictionary.h"
#include "game/publisher/Debugger.h"

namespace game {

// Icons of the groups of cheats.
class CheatDebugPanelSettings : public Asset {
public:
  using IconsDictionary = SerializableDictionary<std::string, Ref<Sprite>>;
  Ref<SceneObject> StarResultsDebugWidgetTemplate, WinStreakBonusDebugWidgetTemplate, LocalNotificationsDebugWidgetTemplate;
  Ref<Sprite> GetIcon(const std::string& key) const;  // none: it isn't there, which is told
  void Describe(Fields&) override;

private:
  IconsDictionary m_iconsDictionary;
};

// The developers' way into every feature: a page with a group of cheats for each.
class CheatDebugPanel : public CustomDebugger, public ForcedMatch {
public:
  static constexpr const char *SettingsResourcesPath = "devtools/CheatDebugPanelSettings",
                              *GamePlayDebugKey = "GamePlayDebugController_ENABLED";
  static Ref<CheatDebugPanelSettings> Settings() { return Assets::Load<CheatDebugPanelSettings>(SettingsResourcesPath); }
  static bool IsDebugPanelActive();  // a developer can open it
  static void TryOpen() { Debugger::TryOpen(); }
  static void TryClose() { Debugger::TryClose(); }
  static void TryRefreshHomeScreenUI();  // after progress was changed

  bool ReSetupScreenOnShown() const override { return true; }
  std::string GetTitle() const override { return "Cheat panel"; }
  int GetOrderIndex() const override { return -10; }
  void SetupScreen(debugger::Screen&) override;
};

}  // namespace game
