/*
 * Keeps the mode of the match and answers what depends on it: duration, score format and whether
 * it is special. Without a current mode the default one counts. Lookups by GameMode go through the
 * enum's name as id, so a listed mode is found only if its id is that name.
 */
#include "game/levels/GameModeManager.h"

#include "engine/base/Format.h"
#include "game/core/GameModeParameters.h"
#include "game/core/LogChannels.h"
#include "game/levels/HalfBreakConfigs.h"
#include "game/levels/StageProgression.h"
#include "game/system/ABTestLoader.h"
#include "game/system/ShellConfigs.h"

namespace game {

void GameModeManager::SetCurrentMode(Ref<GameModeParameters> mode) {
  m_CurrentMode = std::move(mode);
  WasTriggeredFromHub = false;
  // Must come after m_CurrentMode is set, as IsTimerMode reads it.
  StageProgression::SkipNextStage() = !IsTimerMode();
}

GameMode GameModeManager::CurrentGameMode() const {
  const Ref<GameModeParameters> mode = m_CurrentMode ? m_CurrentMode : references.defaultMode;
  return mode ? mode->Mode() : GameMode::Unknown;
}

bool GameModeManager::IsSpecial(GameMode mode) {
  // Without a default branch, a compiler can warn about a mode that is added and not sorted in
  // here.
  switch (mode) {
    case GameMode::BattleRoyale:
    case GameMode::SpeedRun:
      return true;
    case GameMode::Timer:
    case GameMode::Event:
    case GameMode::Unknown:
      break;
  }
  return false;
}

Ref<GameModeParameters> GameModeManager::GetMode(const std::string& id) const {
  for (const Ref<GameModeParameters>& mode : references.gameModes)
    if (mode && mode->id == id) return mode;
  return references.defaultMode;
}

int GameModeManager::GetGameModeDuration(GameMode mode) const {
  if (mode == GameMode::BattleRoyale) return -1;
  // SpeedRun is special, so it passes over the stage's duration and takes one from the configs
  // below.
  if (!IsSpecial(mode) && StageProgression::Enabled() && StageProgression::Instance()) return StageProgression::Instance()->GameDuration();
  const Ptr<HalfBreakConfig> breaks = ABTestLoader::GetRemoteConfig<HalfBreakConfig>();
  return breaks->isEnabled ? breaks->gameDuration : ABTestLoader::GetRemoteConfig<KelmhouseConfig>()->GameDuration;
}

std::string GameModeManager::GetModeId(GameMode mode) { return EnumName(mode); }

GameMode GameModeManager::GetModeFromId(const std::string& id) {
  GameMode mode = GameMode::Unknown;
  if (TryParseEnum(id, mode)) return mode;
  LogChannels::Default.LogError("Couldn't find game mode with id \"" + id + "\". Returning Unknown");
  return GameMode::Unknown;
}

// The format belongs to the mode found by id, or to the default mode, and is not read from
// m_CurrentMode directly.
std::string GameModeManager::ScoreText(float score) const { return Format(GetMode(CurrentGameMode())->scoreFormat, score); }

void GameModeManager::References::Describe(Fields& fields) { fields(NAMED(defaultMode))(NAMED(gameModes)); }
void GameModeManager::Describe(Fields& fields) { fields(NAMED(references)); }

}  // namespace game
