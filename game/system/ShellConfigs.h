/*
 * Plain data structs for features that can be tuned remotely, each with defaults that apply until
 * something else is read. They share the base RemoteConfig, and their Describe methods expose the
 * members to Fields. None of them overrides SyncWithOrvane or Initialize, so all accept configured
 * values and derive nothing from them afterwards.
 */
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "game/system/BackgroundLoadingProfile.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct FTUEConfig : RemoteConfig {  // the first-time experience
  // The configured list names these systems as text, so renaming an enumerator changes which
  // entries match it.
  enum class DisablableSystems { IAP_CrazyPack, IAP_NoAds, RV_TrySkin_Offer, RV_SpecialMap_Offer, PowerUp, LiveEvents };
  bool AutoStartInFirstGame = true;
  std::vector<std::string> FirstStages;
  int StartBigGamesCount = 0;
  std::vector<std::string> DisableSystemsDuringFTUE;
  int ShowFSOnLoseFromLevel = 0;
  // Looks for the system's name as an exact, case-sensitive entry: a list with "LiveEvents"
  // disables LiveEvents, while "liveevents" has no effect. An empty list, the default, disables
  // nothing.
  bool IsSystemDisabledDuringFTUE(DisablableSystems system) const {
    return std::find(DisableSystemsDuringFTUE.begin(), DisableSystemsDuringFTUE.end(), EnumName(system)) != DisableSystemsDuringFTUE.end();
  }
  void Describe(Fields&) override;
};

struct LocalizationRemoteConfig : RemoteConfig {
  // Configured languages are kept as text; without any configuration English is the one enabled.
  std::vector<std::string> EnabledLanguages{"English"};
  void Describe(Fields&) override;
};

// Switches and prices are independent members: a price of 10 is there even while its switch is
// off, so callers must test the switch first.
struct GemsOverRVConfig : RemoteConfig {
  bool onStartPowerUpsSellForGems = false;
  int onStartPowerUpsGemsPrice = 10;
  bool inGamePowerUpsSellForGems = false;
  int inGamePowerUpsGemsPrice = 10;
  bool extraTimeSellForGems = false;
  int extraTimeGemsPrice = 10;
  bool halfTimeGetBiggerSellForGems = false;
  int halfTimeGetBiggerGemsPrice = 10;
  bool mainMenuStartWithPowerUpSellForGems = false;
  int mainMenuStartWithPowerUpGemsPrice = 10;
  void Describe(Fields&) override;
};

struct FlightModeConfig : RemoteConfig {
  bool InGamePopupEnabled = false;
  void Describe(Fields&) override;
};

struct BackgroundLoadingConfig : RemoteConfig {  // a list: one for each profile
  // The values are written out because they aren't consecutive: High is 4, so a value can't be
  // used as a position in this list.
  enum class ThreadPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 };
  BackgroundLoadingProfile Profile = BackgroundLoadingProfile::Default;
  ThreadPriority BackgroundLoadingThreadPriority = ThreadPriority::BelowNormal;
  int QualitySettingsAsyncUploadTimeSlice = 2;    // milliseconds per frame
  int QualitySettingsAsyncUploadBufferSize = 16;  // megabytes
  void Describe(Fields&) override;
};

struct NewSplashScreensConfig : RemoteConfig {
  enum class SplashScreenId { Control, CuteMonster, PurpleHole, Animated };
  SplashScreenId ActiveSplashScreenId = SplashScreenId::Control;
  void Describe(Fields&) override;
};

struct QualitySettingsServiceABTestConfig : RemoteConfig {
  bool SplitTargetFrameRateActive = false;
  void Describe(Fields&) override;
};

// A change to any other member has to be made here in the code, because Describe doesn't list it.
struct GeneralConfig : RemoteConfig {  // only whether there are achievements is read from remote
  static constexpr const char* ObsoleteMessage = "Depreciated feature, no longer used";
  bool ReviveWithRV = true, ModifySpeed = false;
  float StartSpeedModifier = 1, EndSpeedModifier = 1;  // of the rivals
  bool IsEndOfLevelStatsEnabled = false;
  int BellyFirstTimeAppearance = 0, GlobalLeaderboardFirstTimeAppearance = 0;
  bool IsAchievementsEnabled = false, IsNotificationsEnabled = false;
  int EndOfLevelStatsFirstTimeAppearance = 8;
  bool IsBellyEnabled = true, IsOfflineEarningsEnabled = false, IsFarmToOfficeEnabled = false;
  void Describe(Fields&) override;
};

struct KelmhouseConfig : RemoteConfig {
  bool OnboardingLevel = false, ShowVideoTutorial = false;
  int GameDuration = 120;  // seconds
  // Both are names held as text, and the struct doesn't check that they exist.
  std::string XPConfig = "Default", HoleConfig = "Default";
  bool ShowNewIAPs = false, CurrencyBar = false, GameplayHalfTime = false;
  void Describe(Fields&) override;
};

struct EmphasizeKillsConfig : RemoteConfig {  // a rival's end is celebrated
  bool IsEnabled = false;
  int FirstTimeAppearance = 0;  // matches won before
  void Describe(Fields&) override;
};

}  // namespace game
