/*
 * Gives the whole game one fixed set of log channels, reachable by name or, through All, as a
 * list.
 */
#pragma once
#include <vector>

#include "game/core/LogChannel.h"

namespace game {

// The game's own channels.
class LogChannels {
  // A type of its own so that only these channels enter the list; a plain LogChannel made
  // elsewhere stays out of it.
  struct Listed : LogChannel {
    Listed(const char* label, const char* color);
  };

public:
  static const std::vector<LogChannel*>& All();

  static Listed Default, Test, Debug, Tech, Tools, Editor, SimpleStates, Windows, Camera, Hole, Levels, LevelsRegistry, VFX, ContinueOffer,
      Diorama, ChestRewards, DailyRewards, LevelRace, PlayerProfile, StarResults, WinStreakBonus, LootLair, LivesSystem, EnergySystem,
      Analytics, Localization, UI, Persistence, Tutorial, Offers, LiveOps, Inventory, RemoteConfig, BackgroundMusic, Music_PlayList,
      Signals, LocalNotifications;
};

}  // namespace game
