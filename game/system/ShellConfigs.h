#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "game/system/BackgroundLoadingProfile.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct FTUEConfig : RemoteConfig {  // the first-time experience
  enum class DisablableSystems { IAP_CrazyPack, IAP_NoAds, RV_TrySkin_Offer, RV_SpecialMap_Offer, PowerUp, LiveEvents };
  bool AutoStartInFirstGame = true;
  std::vector<std::string> FirstStages;
  int StartBigGamesCount = 0;
  std::vector<std::string> DisableSystemsDuringFTUE;
  int ShowFSOnLoseFromLevel = 0;
  bool IsSystemDisabledDuringFTUE(DisablableSystems system) const {
    return std::find(DisableSystemsDuringFTUE.begin(), DisableSystemsDuringFTUE.end(), EnumName(system)) != DisableSystemsDuringFTUE.end();
  }
  void Describe(Fields&) override;
};

struct LocalizationRemoteConfig : RemoteConfig {
  std::vector<std::string> EnabledLanguages{"English"};
  void Describe(Fields&) override;
};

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

}  // namespace game
