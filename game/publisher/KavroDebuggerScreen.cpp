/*
 * A debugger page with the advert network's state and two switches. Each switch is stored for
 * later starts and also handed to the plug-in at once, so both calls belong together.
 */
#include "game/publisher/KavroDebuggerScreen.h"

#include "engine/device/Device.h"
#include "game/publisher/KavroSdk.h"

namespace game {

void KavroDebuggerScreen::SetupScreen(debugger::Screen& screen) {
  screen.Label("Status");
  screen.Label("KAVRO Initialized", KavroSdk::IsSdkInitialized() ? "Yes" : "No");
  screen.Label("Debug Settings");
  screen.Toggle("Enable Test Ads", KavroPreferences::IsTestAdsEnabled(), [](bool enabled) {
    KavroPreferences::SetTestAdsEnabled(enabled);
    KavroSdk::SetTestAdsEnabled(enabled);
  });
  screen.Toggle("Enable Debug Mode", KavroPreferences::IsDebugModeEnabled(), [](bool enabled) {
    KavroPreferences::SetDebugModeEnabled(enabled);
    KavroSdk::SetDebugModeEnabled(enabled);
  });
  screen.Button("Copy SDK Info", [] {
    // Without a plug-in the text is empty, and copying it would wipe what the player has in the
    // clipboard.
    if (const std::string info = KavroSdk::LogSdkStateSnapshot(); !info.empty()) Device::SetClipboard(info);
  });
}

}  // namespace game
