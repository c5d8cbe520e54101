#pragma once

namespace sdk {

struct Counters {  // in the preferences
  static constexpr const char *Games = "QUENZO_ANALYTICS_GAME_COUNT", *SuccessfulGames = "QUENZO_ANALYTICS_SUCCESSFUL_GAME_COUNT",
                              *Launches = "QUENZO_ANALYTICS_APP_LAUNCH_COUNT", *Sessions = "QUENZO_ANALYTICS_SESSION_COUNT",
                              *Interstitials = "QUENZO_ANALYTICS_INTERSTITIAL_COUNT",
                              *RewardedVideos = "QUENZO_ANALYTICS_REWARDED_VIDEO_COUNT", *FirstLaunch = "QUENZO_ANALYTICS_FIRST_LAUNCH",
                              *UserId = "QUENZO_ANALYTICS_USER_ID";
};
void Count(const char* key, int change = 1);
void BeginRound();   // a game starts: it counts, and has an id until the next one
void CountLaunch();  // of the program

}  // namespace sdk
