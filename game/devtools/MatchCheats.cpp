/*
 * Fills the cheat panel's foldouts for forced conditions, gameplay, power-ups and bots. Some
 * controls only write shared values, such as the flags in CheatDebugPanel; others act at once on
 * the home screen, the running match or the player's hole. What is offered depends on what exists
 * when OnSetup runs, while the handlers that end a match or spawn power-ups look for their targets
 * again at each press.
 */
#include "game/devtools/MatchCheats.h"

#include <cmath>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/device/Preferences.h"
#include "game/core/ServiceLocator.h"
#include "game/core/VectorExtensions.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/CheatDebugPanelFoldout_ForcedConditions.h"
#include "game/devtools/CheatDebugPanelFoldout_Gameplay.h"
#include "game/hole/Hole.h"
#include "game/hole/PowerupsService.h"
#include "game/home/HomeNavigationManager.h"
#include "game/hud/PlayerInfoView.h"
#include "game/levels/MapManager.h"
#include "game/match/GameManager.h"

namespace game {

// ---- Forced conditions

// One of a group: it sets the value, and takes it back if nobody else has changed it meanwhile.
template <class T> static void AddChoice(debugger::Screen& screen, const std::string& label, T& bound, T value, T none) {
  // The value is captured by reference and must outlive the button. Going from Hard to Normal
  // works in either order of the callbacks: if Normal is set first, the value no longer equals
  // Hard, and Hard's switch-off leaves it alone.
  screen.RadioButton(label, [&bound, value, none](bool isOn) {
    if (isOn)
      bound = value;
    else if (bound == value)
      bound = none;
  });
}

// Each title gets its own radio group, so a choice of map does not clear the choice of game mode.
// The first call closes a group before this code has opened one.
static void NextChoice(debugger::Screen& screen, const char* title) {
  screen.CloseRadioGroup();
  screen.Space(10);
  screen.Label(title);
  screen.CreateRadioGroup();
}

void CheatDebugPanelFoldout_ForcedConditions::OnSetup(debugger::Screen& screen) {
  // The popup buttons are added only if a home manager exists at setup. Their handlers keep that
  // reference instead of searching again.
  if (const Ref<HomeNavigationManager> home = FindFirst<HomeNavigationManager>()) {
    const auto schedule = [home](int timesToTrigger) {
      // The number is kept in the list as well as handed to the home manager. The preset button
      // therefore appends four entries, 3, 1, 2 and 1, to those already there.
      ForcedTriggeredPopups.push_back(timesToTrigger);
      home->DEBUG_ScheduleTriggeredPopup(timesToTrigger);
    };
    screen.Button("Add preset triggered popups sequence (3, 1, 2, 1)", [schedule] {
      for (const int times : {3, 1, 2, 1}) schedule(times);
    });
    screen.ButtonWithIntegerInput("Add Triggered Popup (timesToTrigger)", 1, schedule);
    screen.Button("Launch Home Triggers Sequence", [home] {
      CheatDebugPanel::TryClose();
      home->DEBUG_LaunchTriggersSequence();
    });
  }
  using Popup = HomeForcedPopupType;
  NextChoice(screen, "Special Mode/Maps");
  AddChoice(screen, "Force Special Map Popup", ForceHomePlayPopup, Popup::SpecialMap, Popup::None);
  AddChoice(screen, "Force Special Mode Popup", ForceHomePlayPopup, Popup::SpecialMode, Popup::None);

  NextChoice(screen, "Level Difficulty");
  using Difficulty = ForcedLevelDifficulty;
  AddChoice(screen, "Force Normal Difficulty", ForceLevelDifficulty, Difficulty::Normal, Difficulty::None);
  AddChoice(screen, "Force Hard Difficulty", ForceLevelDifficulty, Difficulty::Hard, Difficulty::None);
  AddChoice(screen, "Force Super Hard Difficulty", ForceLevelDifficulty, Difficulty::SuperHard, Difficulty::None);

  NextChoice(screen, "Game Mode");
  AddChoice(screen, "Normal Mode", CheatDebugPanel::FORCE_GAME_MODE, GameMode::Timer, GameMode::Unknown);
  AddChoice(screen, "Battle Royale Mode", CheatDebugPanel::FORCE_GAME_MODE, GameMode::BattleRoyale, GameMode::Unknown);
  AddChoice(screen, "Speed Run Mode", CheatDebugPanel::FORCE_GAME_MODE, GameMode::SpeedRun, GameMode::Unknown);

  NextChoice(screen, "Map");
  using enum MapType;
  for (const MapType map : {City, Jurassic, Pirates, Scifi, Winter, Mars})  // those that have a world
    AddChoice(screen, Format("{0} Map", EnumName(map)), CheatDebugPanel::FORCE_MAP, map, MapType::None);
  // No further NextChoice follows to close the map group, so it is closed here.
  screen.CloseRadioGroup();
}

// ---- Gameplay

static void EndMatch(const std::function<void(BaseGameManager&)>& end) {
  // Without a match the action is skipped, but the debugger closes in either case.
  if (const Ref<BaseGameManager> match = BaseGameManager::Instance()) end(*match);
  Debugger::TryClose();
}

void CheatDebugPanelFoldout_Gameplay::OnSetup(debugger::Screen& screen) {
  // The choice goes to the preferences and to the flag in memory. The checkbox starts from the
  // stored number, and only 1 counts as on.
  screen
      .CheckboxButton("Eat 100% Goal Debug Enabled",
                      [](bool isOn) {
                        Preferences::Set(EAT_100_GOAL_DEBUG_ENABLED_FLAG, int(isOn));
                        Eat100GoalDebugEnabled = isOn;
                      })
      ->SetValue(Preferences::GetInt(EAT_100_GOAL_DEBUG_ENABLED_FLAG) == 1);
  screen.Button("Force halftime", [] {
    CheatDebugPanel::FORCE_HALF_TIME = true;
    Debugger::TryClose();
  });
  // Only a hint: the buttons below are added anyway and look for the match when pressed.
  if (!BaseGameManager::Instance()) screen.Label("To end a match, be in one");
  screen.Button("Win game with 10k pts", [] { EndMatch([](BaseGameManager& match) { match.DEBUG_Win(); }); });
  screen.Button("Lose game: Timeout", [] { EndMatch([](BaseGameManager& match) { match.DEBUG_SetTimeLeft(0); }); });
  screen.Button("Lose game: Eaten", [] { EndMatch([](BaseGameManager& match) { match.GameEnd(EndGameResult::Eaten); }); });

  Ptr<GameSessionService> session;
  // The controls from here on need a hole, so outside a match the foldout ends with the buttons
  // above.
  if (!ServiceLocator::TryGetSceneService(session) || !session->CurrentHole) return;
  const Ref<Hole> hole = session->CurrentHole;
  screen.Label("Hole size");
  // The sum of both limits is divided, not the span between them: limits of 4 and 20 give 6 for a
  // quarter and 12 for a half.
  AddButtonsRow(screen, {{"Quarter size", [hole] { hole->SetLevel((hole->MinLevel() + hole->MaxLevel()) / 4); }},
                         {"Half size", [hole] { hole->SetLevel((hole->MinLevel() + hole->MaxLevel()) / 2); }},
                         {"Max Size", [hole] { hole->SetLevel(hole->MaxLevel()); }}});
  // The session keeps the choice, and the loop applies it to the player tags that exist already.
  screen.Toggle("Show Bots progress bar", session->BotsProgressBarShown, [session](bool show) {
    session->BotsProgressBarShown = show;
    for (const Ref<PlayerInfoView>& tag : FindAll<PlayerInfoView>()) tag->DEBUG_ShowProgressBar(show);
  });
}

// ---- Power-ups

static void Spawn(PowerUpType type) {
  Ptr<PowerupsService> powerUps;
  Ptr<GameSessionService> session;
  // Both services belong to the scene. If either is missing, the press does nothing.
  if (!ServiceLocator::TryGetSceneService(powerUps) || !ServiceLocator::TryGetSceneService(session)) return;
  const Ref<Hole> hole = session->CurrentHole;
  powerUps->SpawnPowerUp(VectorUtils::GetPointsInCircle(hole->CurrentPosition(), 3, 3, 1).at(0), hole->transform, type);
}

void CheatDebugPanelFoldout_BoostersAndPowerups::OnSetup(debugger::Screen& screen) {
  if (!BaseGameManager::Instance()) screen.Label("To spawn power-ups, be in a match");
  screen.Button("Spawn Get Bigger PowerUp", [] { Spawn(PowerUpType::Bigger); });
  screen.Button("Spawn More Time PowerUp", [] { Spawn(PowerUpType::MoreTime); });
  screen.Button("Spawn WinStreak PowerUps", [] {
    Ptr<PowerupsService> powerUps;
    // Both types go to the service in one list. Unlike in Spawn, no position is chosen here and
    // the session is not needed.
    if (ServiceLocator::TryGetSceneService(powerUps)) powerUps->SpawnWinStreakBonuses({{PowerUpType::Bigger}, {PowerUpType::MoreTime}});
  });
}

// ---- Bots

static void ChangeBotDifficulty(BotDifficulty difficulty, int botId) {  // -1: all
  // The three values are written before the flag that announces them. An id of 4 names that bot
  // and leaves the flag for all bots false; -1 sets it. A second request overwrites the values of
  // the first.
  CheatDebugPanel::CHANGE_BOT_DIFFICULTY_TO = difficulty;
  CheatDebugPanel::CHANGE_ALL_BOTS_DIFFICULTY = botId == -1;
  CheatDebugPanel::CHANGE_DIFFICULTY_BOT_ID = botId;
  CheatDebugPanel::SHOULD_CHANGE_BOT_DIFFICULTY = true;
}

static void AddFactor(debugger::Screen& screen, const std::string& name, float& factor, float lowest) {
  screen.Button(Format("{0} [{1:0.0}, 1.0]", name, lowest), [&screen, &factor, lowest] {
    // Rounding to tenths stops float errors from adding up, so 1.0 is reached before the wrap: 0.9
    // goes to 1.0, then 1.1 is above 1 and becomes the lowest value, 0.1 or, for PVP, 0.
    factor = std::nearbyint((factor + 0.1f) * 10) / 10;
    if (factor > 1) factor = lowest;
    screen.RefreshWidgets();
  });
  // The text comes from a function, so RefreshWidgets can show the new factor. The factor is a
  // static member and outlives the screen.
  screen.Label([name, &factor] { return Format("{0}: {1}", name, factor); });
}

void CheatDebugPanelFoldout_Bots::OnSetup(debugger::Screen& screen) {
  using enum BotDifficulty;
  using Cheats = CheatDebugPanel;
  // Both loops below read this table, so a difficulty added here gets a button for all bots and a
  // field for a single one.
  constexpr std::pair<const char*, BotDifficulty> Difficulties[] = {{"EXTREME", Extreme}, {"HARD", Hard},         {"MEDIUM", Medium},
                                                                    {"EASY", Easy},       {"IMPROVED", Improved}, {"EVENT", Event}};
  screen.Button("TOGGLE BOT NUMBER & DIFFICULTY", [] {
    Cheats::SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY = !Cheats::SHOULD_SHOW_BOT_NUMBER_AND_DIFFICULTY;
    Cheats::SHOULD_REFRESH_BOT_NICKNAMES = true;
  });
  for (const auto& [name, difficulty] : Difficulties)
    screen.Button(Format("SET ALL BOTS TO {0} DIFF", name), [difficulty = difficulty] {
      ChangeBotDifficulty(difficulty, -1);
      Debugger::TryClose();
    });
  for (const auto& [name, difficulty] : Difficulties)
    screen.InputField(Format("SET DIFFICULTY TO {0}", name), "BOT NUMBER", [difficulty = difficulty](const std::string& text) {
      // Text that is no number is ignored. Negative ids are refused too, or a typed -1 would
      // change all bots.
      if (int id; TryReadNumber(text, id) && id >= 0) ChangeBotDifficulty(difficulty, id);
    });
  screen.Button("BOTS OVERWRITE", [&screen] {
    // Turning the overwrite off leaves the three factors as they were, so they are still there
    // when it is turned on again.
    Cheats::BOTS_OVERWRITE_ENABLED = !Cheats::BOTS_OVERWRITE_ENABLED;
    screen.RefreshWidgets();
  });
  screen.Label([] { return std::string("BOTS OVERWRITE: ") + (Cheats::BOTS_OVERWRITE_ENABLED ? "True" : "False"); });
  AddFactor(screen, "AGGRESSIVENESS FACTOR", Cheats::BOTS_OVERWRITE_AGGRESSIVENESS_FACTOR, 0.1f);
  AddFactor(screen, "SMARTNESS FACTOR", Cheats::BOTS_OVERWRITE_SMARTNESS_FACTOR, 0.1f);
  AddFactor(screen, "PVP FACTOR", Cheats::BOTS_OVERWRITE_PVP_FACTOR, 0);
}

}  // namespace game
