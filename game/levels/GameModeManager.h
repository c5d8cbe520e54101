#pragma once
#include "game/core/GameMode.h"
#include "game/core/Singleton.h"

namespace game {

class GameModeParameters;

// Knows all game modes, and which one the next or running match is played in.
class GameModeManager : public SingletonMBNotDestroyable<GameModeManager> {
public:
  struct References {
    Ref<GameModeParameters> defaultMode;
    std::vector<Ref<GameModeParameters>> gameModes;
    void Describe(Fields&);
  } references;
  Ref<GameModeParameters> EventPreviousMode;  // comes back after an event match
  bool WasTriggeredFromHub = false;           // the current mode was chosen in the hub of modes

  Ref<GameModeParameters> CurrentMode() const { return m_CurrentMode; }  // none until the first one is set
  void SetCurrentMode(Ref<GameModeParameters>);
  void SetLastMode(const std::string& id) { SetCurrentMode(GetMode(id)); }
  GameMode CurrentGameMode() const;  // the default one's until then
  bool IsTimerMode() const { return CurrentGameMode() == GameMode::Timer; }
  bool IsBattleRoyaleMode() const { return CurrentGameMode() == GameMode::BattleRoyale; }
  bool IsSpeedRunMode() const { return CurrentGameMode() == GameMode::SpeedRun; }
  bool IsEventMode() const { return CurrentGameMode() == GameMode::Event; }
  bool IsSpecialMode() const { return IsSpecial(CurrentGameMode()); }
  static bool IsSpecial(GameMode);  // it has levels of its own, and costs no energy

  Ref<GameModeParameters> GetMode(const std::string& id) const;  // an unknown id gives the default mode
  Ref<GameModeParameters> GetMode(GameMode mode) const { return GetMode(GetModeId(mode)); }
  int GetGameModeDuration() const { return GetGameModeDuration(CurrentGameMode()); }
  int GetGameModeDuration(GameMode) const;   // in seconds; -1: it has no clock
  std::string ScoreText(float score) const;  // as the current mode writes it
  static std::string GetModeId(GameMode);
  static GameMode GetModeFromId(const std::string& id);  // Unknown with an error line
  void Describe(Fields&) override;

private:
  Ref<GameModeParameters> m_CurrentMode;
};

}  // namespace game
