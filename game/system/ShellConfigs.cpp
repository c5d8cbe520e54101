/*
 * Lists, for each configuration struct, the members that Fields gets to see. The structs hold the
 * values and their defaults, while these methods only name them one after another. A new member
 * has to be added to its struct's Describe as well, or it can't be filled from outside.
 */
#include "game/system/ShellConfigs.h"

namespace game {

void FTUEConfig::Describe(Fields& f) {
  f(NAMED(AutoStartInFirstGame))(NAMED(FirstStages))(NAMED(StartBigGamesCount))(NAMED(DisableSystemsDuringFTUE));
  f(NAMED(ShowFSOnLoseFromLevel));
}

void LocalizationRemoteConfig::Describe(Fields& f) { f(NAMED(EnabledLanguages)); }

// Each place of sale has a pair, a switch and a price, and both halves must be listed.
void GemsOverRVConfig::Describe(Fields& f) {
  f(NAMED(onStartPowerUpsSellForGems))(NAMED(onStartPowerUpsGemsPrice))(NAMED(inGamePowerUpsSellForGems))(NAMED(inGamePowerUpsGemsPrice));
  f(NAMED(extraTimeSellForGems))(NAMED(extraTimeGemsPrice))(NAMED(halfTimeGetBiggerSellForGems))(NAMED(halfTimeGetBiggerGemsPrice));
  f(NAMED(mainMenuStartWithPowerUpSellForGems))(NAMED(mainMenuStartWithPowerUpGemsPrice));
}

void FlightModeConfig::Describe(Fields& f) { f(NAMED(InGamePopupEnabled)); }

void BackgroundLoadingConfig::Describe(Fields& f) {
  f(NAMED(Profile))(NAMED(BackgroundLoadingThreadPriority))(NAMED(QualitySettingsAsyncUploadTimeSlice));
  f(NAMED(QualitySettingsAsyncUploadBufferSize));
}

void NewSplashScreensConfig::Describe(Fields& f) { f(NAMED(ActiveSplashScreenId)); }

void QualitySettingsServiceABTestConfig::Describe(Fields& f) { f(NAMED(SplitTargetFrameRateActive)); }

// The other members of GeneralConfig are left out on purpose, so they keep the values set in the
// struct.
void GeneralConfig::Describe(Fields& f) { f(NAMED(IsAchievementsEnabled)); }

void KelmhouseConfig::Describe(Fields& f) {
  f(NAMED(OnboardingLevel))(NAMED(ShowVideoTutorial))(NAMED(GameDuration))(NAMED(XPConfig))(NAMED(HoleConfig));
  f(NAMED(ShowNewIAPs))(NAMED(CurrencyBar))(NAMED(GameplayHalfTime));
}

void EmphasizeKillsConfig::Describe(Fields& f) { f(NAMED(IsEnabled))(NAMED(FirstTimeAppearance)); }

}  // namespace game
