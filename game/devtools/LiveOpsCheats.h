/*
 * Declares four foldouts of the cheat panel, which differ in the names they hand to their base
 * class and in the widgets their OnSetup adds. They hold no state of their own; whatever a
 * callback needs is captured when the page is built.
 */
#pragma once
#include "game/devtools/CheatDebugPanelFoldout.h"

namespace game {

class HoleEscapeEventInstance;

class CheatDebugPanelFoldout_HoleEscape : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_HoleEscape() : CheatDebugPanelFoldout("HoleEscape", "Hole Escape", "hole_escape") {}

private:
  void OnSetup(debugger::Screen&) override;
  // AddStatus serves inactive events as well, whereas AddButtons is meant for active ones.
  void AddStatus(debugger::Screen&, Ref<HoleEscapeEventInstance>), AddButtons(debugger::Screen&, Ref<HoleEscapeEventInstance>);
};

class CheatDebugPanelFoldout_LevelRace : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_LevelRace() : CheatDebugPanelFoldout("LevelRace", "Level Race", "live_ops") {}

private:
  void OnSetup(debugger::Screen&) override;
  // AddBots depends on the race's data, and with no bots it leaves just a message.
  void AddBots(debugger::Screen&), AddNotifications(debugger::Screen&);
};

class CheatDebugPanelFoldout_LiveOps : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_LiveOps() : CheatDebugPanelFoldout("LiveOps", "Live Ops", "live_ops") {}

private:
  void OnSetup(debugger::Screen&) override;
};

class CheatDebugPanelFoldout_LocalNotifications : public CheatDebugPanelFoldout {
public:
  CheatDebugPanelFoldout_LocalNotifications()
      : CheatDebugPanelFoldout("LocalNotifications", "Local Notifications", "local_notifications") {}

private:
  void OnSetup(debugger::Screen&) override;
};

}  // namespace game
