/*
 * Gives the player a flag by country code and tells listeners about it. At the start the default
 * flag is set at once, then replaced by that of the remembered code or of the one
 * CountryCodeProvider finds.
 */
#include "game/player/ImprovedFakeMultiplayerController.h"

#include "engine/device/Preferences.h"
#include "game/player/CountryCodeProvider.h"
#include "game/system/ABTestLoader.h"
#include "game/system/FeatureManager.h"
#include "sdk/AnalyticsStorageHelper.h"

namespace game {

void ImprovedFakeMultiplayerController::Describe(Fields& f) { f(NAMED(countryFlags))(NAMED(nicknames)); }

// With firstTimeAppearance at 3, two successful games are too few and the third is enough.
bool ImprovedFakeMultiplayerController::IsEnabled() {
  return FeatureManager::Config.ImprovedSenseOfMultiplayer &&
         sdk::AnalyticsStorageHelper::GetSuccessfulGameCount() >=
             ABTestLoader::GetRemoteConfig<ImprovedSenseOfMultiplayerConfig>()->firstTimeAppearance;
}

void ImprovedFakeMultiplayerController::SetPlayerCountryByCode(const std::string& code) {
  playerCountryFlag = countryFlags->GetCountryFlag(code);
  ShowPlayerFlag.Raise(playerCountryFlag);
}

void ImprovedFakeMultiplayerController::OnStarted() {
  SetPlayerCountryByCode(CountryCodeProvider::DEFAULT_CODE);
  const std::string known = Preferences::GetText(PlayerCountryCodeKey);
  if (!known.empty() && known != CountryCodeProvider::DEFAULT_CODE) return SetPlayerCountryByCode(known);  // that one may stand for any
  CountryCodeProvider::Get([self = Ref<ImprovedFakeMultiplayerController>(this)](const std::string& code) {
    if (code.empty()) return;
    // Stored before self is checked, so an answer that arrives after the controller is gone still
    // serves the next start.
    Preferences::Set(PlayerCountryCodeKey, code);
    if (self) self->SetPlayerCountryByCode(code);
  });
}

void ImprovedSenseOfMultiplayerConfig::Describe(Fields& f) { f(NAMED(isEnabled))(NAMED(firstTimeAppearance)); }

}  // namespace game
