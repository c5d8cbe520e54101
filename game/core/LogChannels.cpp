/*
 * Defines the game's log channels and the list that holds them. Each channel adds itself to the
 * list while it is constructed, before main in the usual case, so no separate registration call is
 * needed. Code that runs during the static initialization of another source file can't rely on the
 * channels or the list being complete.
 */
#include "game/core/LogChannels.h"

namespace game {

// Must stay above the channels: objects in one source file are initialized in the order of their
// definitions, and each channel's constructor appends here.
static std::vector<LogChannel*> s_all;

// The list keeps the address, which stays valid because the channels are static members. A copy of
// a channel would not pass through here and so would not be listed.
LogChannels::Listed::Listed(const char* label, const char* color) : LogChannel(label, color) { s_all.push_back(this); }

// The live list in order of definition, not a copy.
const std::vector<LogChannel*>& LogChannels::All() { return s_all; }

LogChannels::Listed LogChannels::Default{"Default", "#D3D3D3"};
LogChannels::Listed LogChannels::Test{"Test", "#FFBB00"};
LogChannels::Listed LogChannels::Debug{"Debug", "#FFBB00"};
LogChannels::Listed LogChannels::Tech{"Tech", "#D2B48C"};
LogChannels::Listed LogChannels::Tools{"Tools", "#9ACD32"};
LogChannels::Listed LogChannels::Editor{"Editor", "#1E90FF"};
LogChannels::Listed LogChannels::SimpleStates{"SimpleStates", "#a3f906"};
LogChannels::Listed LogChannels::Windows{"Windows", "#f3c80c"};
LogChannels::Listed LogChannels::Camera{"Camera", "#B0C4DE"};
LogChannels::Listed LogChannels::Hole{"Hole", "#FFDAB9"};
LogChannels::Listed LogChannels::Levels{"Levels", "#498a3b"};
LogChannels::Listed LogChannels::LevelsRegistry{"LevelsRegistry", "#47d728"};
LogChannels::Listed LogChannels::VFX{"VFX", "#ADD8E6"};
// From here to EnergySystem the channels share one colour, so only the label tells them apart in
// the log. Some labels have spaces that the member names lack, such as "Continue Offer", and a
// search by Label must use that text.
LogChannels::Listed LogChannels::ContinueOffer{"Continue Offer", "#EE82EE"};
LogChannels::Listed LogChannels::Diorama{"Diorama", "#EE82EE"};
LogChannels::Listed LogChannels::ChestRewards{"ChestRewards", "#EE82EE"};
LogChannels::Listed LogChannels::DailyRewards{"DailyRewards", "#EE82EE"};
LogChannels::Listed LogChannels::LevelRace{"LevelRace", "#EE82EE"};
LogChannels::Listed LogChannels::PlayerProfile{"PlayerProfile", "#EE82EE"};
LogChannels::Listed LogChannels::StarResults{"Star Results", "#EE82EE"};
LogChannels::Listed LogChannels::WinStreakBonus{"Win Streak Bonus", "#EE82EE"};
LogChannels::Listed LogChannels::LootLair{"LootLair", "#EE82EE"};
LogChannels::Listed LogChannels::LivesSystem{"Lives System", "#EE82EE"};
LogChannels::Listed LogChannels::EnergySystem{"Energy System", "#EE82EE"};
LogChannels::Listed LogChannels::Analytics{"Analytics", "#34ebab"};
LogChannels::Listed LogChannels::Localization{"Localization", "#20B2AA"};
LogChannels::Listed LogChannels::UI{"UI", "#FFDEAD"};
LogChannels::Listed LogChannels::Persistence{"Persistence", "#4169E1"};
LogChannels::Listed LogChannels::Tutorial{"Tutorial", "#9370DB"};
LogChannels::Listed LogChannels::Offers{"Offers", "#FF69B4"};
LogChannels::Listed LogChannels::LiveOps{"Live Ops", "#C71585"};
LogChannels::Listed LogChannels::Inventory{"Inventory", "#6BD6FF"};
LogChannels::Listed LogChannels::RemoteConfig{"RemoteConfig", "#ff80f1"};
LogChannels::Listed LogChannels::BackgroundMusic{"BackgroundMusic", "#3ec167"};
LogChannels::Listed LogChannels::Music_PlayList{"Music PlayList", "#3ec167"};
LogChannels::Listed LogChannels::Signals{"Signals", "#bbbbba"};
LogChannels::Listed LogChannels::LocalNotifications{"LocalNotifications", "#3edf20"};

}  // namespace game
