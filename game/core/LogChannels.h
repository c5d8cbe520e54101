#pragma once
#include <vector>

#include "game/core/LogChannel.h"

namespace game {

// The game's own channels.
class LogChannels {
  struct Listed : LogChannel {
    Listed(const char* label, const char* color) : LogChannel(label, color) { s_all.push_back(this); }
  };
  static inline std::vector<LogChannel*> s_all;

public:
  static const std::vector<LogChannel*>& All() { return s_all; }

  static inline Listed Default{"Default", "#D3D3D3"};
  static inline Listed Test{"Test", "#FFBB00"};
  static inline Listed Debug{"Debug", "#FFBB00"};
  static inline Listed Tech{"Tech", "#D2B48C"};
  static inline Listed Tools{"Tools", "#9ACD32"};
  static inline Listed Editor{"Editor", "#1E90FF"};
  static inline Listed SimpleStates{"SimpleStates", "#a3f906"};
  static inline Listed Windows{"Windows", "#f3c80c"};
  static inline Listed Camera{"Camera", "#B0C4DE"};
  static inline Listed Hole{"Hole", "#FFDAB9"};
  static inline Listed Levels{"Levels", "#498a3b"};
  static inline Listed LevelsRegistry{"LevelsRegistry", "#47d728"};
  static inline Listed VFX{"VFX", "#ADD8E6"};
  static inline Listed ContinueOffer{"Continue Offer", "#EE82EE"};
  static inline Listed Diorama{"Diorama", "#EE82EE"};
  static inline Listed ChestRewards{"ChestRewards", "#EE82EE"};
  static inline Listed DailyRewards{"DailyRewards", "#EE82EE"};
  static inline Listed LevelRace{"LevelRace", "#EE82EE"};
  static inline Listed PlayerProfile{"PlayerProfile", "#EE82EE"};
  static inline Listed StarResults{"Star Results", "#EE82EE"};
  static inline Listed WinStreakBonus{"Win Streak Bonus", "#EE82EE"};
  static inline Listed LootLair{"LootLair", "#EE82EE"};
  static inline Listed LivesSystem{"Lives System", "#EE82EE"};
  static inline Listed EnergySystem{"Energy System", "#EE82EE"};
  static inline Listed Analytics{"Analytics", "#34ebab"};
  static inline Listed Localization{"Localization", "#20B2AA"};
  static inline Listed UI{"UI", "#FFDEAD"};
  static inline Listed Persistence{"Persistence", "#4169E1"};
  static inline Listed Tutorial{"Tutorial", "#9370DB"};
  static inline Listed Offers{"Offers", "#FF69B4"};
  static inline Listed LiveOps{"Live Ops", "#C71585"};
  static inline Listed Inventory{"Inventory", "#6BD6FF"};
  static inline Listed RemoteConfig{"RemoteConfig", "#ff80f1"};
  static inline Listed BackgroundMusic{"BackgroundMusic", "#3ec167"};
  static inline Listed Music_PlayList{"Music PlayList", "#3ec167"};
  static inline Listed Signals{"Signals", "#bbbbba"};
  static inline Listed LocalNotifications{"LocalNotifications", "#3edf20"};
};

}  // namespace game
