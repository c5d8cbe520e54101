#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/render/Sprite.h"
#include "game/core/SerializableDictionary.h"
#include "game/publisher/Debugger.h"

namespace game {
enum class BotDifficulty;
enum class GameMode;
enum class MapType;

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
class CheatDebugPanel : public CustomDebugger {
public:
  // What a developer changes in the running game. It lasts until the program ends.
  // One request; the match takes it back when it has answered.
  static inline bool SHOULD_CHANGE_BOT_DIFFICULTY = false;
  static inline int CHANGE_DIFFICULTY_BOT_ID = 0;  // -1: all
  static inline bool CHANGE_ALL_BOTS_DIFFICULTY = false;
  static inline BotDifficulty CHANGE_BOT_DIFFICULTY_TO{};

  static inline bool SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY = false;  // beside the names
  static inline bool SHOULD_REFRESH_BOT_NICKNAMES = false;           // a request

  static inline bool BOTS_OVERWRITE_ENABLED = false;  // of those that behave like Improved
  static inline float BOTS_OVERWRITE_AGGRESSIVENESS_FACTOR = 0.1f, BOTS_OVERWRITE_SMARTNESS_FACTOR = 1, BOTS_OVERWRITE_PVP_FACTOR = 0.5f;

  static inline GameMode FORCE_GAME_MODE{4};   // Unknown: not forced
  static inline MapType FORCE_MAP{};           // None: not forced
  static inline bool FORCE_HALF_TIME = false;  // a request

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
