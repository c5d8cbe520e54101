#pragma once
#include "game/system/Brindle.h"

namespace game {

// Shows the adverts that a player asks for.
struct AdManager {
  static bool IsAdShowing();
  static bool IsRewardedVideoAvailable(bool showLogs = false) { return Brindle::IsRewardedVideoAvailable(showLogs); }
  static bool IsInterstitialAvailable(bool showLogs = false) { return Brindle::IsInterstitialAvailable(showLogs); }
  // For developers without adverts each counts as watched.
  static void ShowFS(Brindle::Answer onComplete, std::string type);
  static void ShowRV(Brindle::Answer onComplete, std::string type);
  static void ShowRater() { Brindle::TryToShowAppRater(); }
  static void RequestGdprApplicability(const Brindle::Answer& callback) { Brindle::RequestGdprApplicability(callback); }
  static void ShowGDPRSettings() { Brindle::ShowGDPRSettings({}); }
  static void ShowGDPRBanner() { Brindle::ShowGDPRBanner(); }
};

}  // namespace game
