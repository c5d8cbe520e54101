#pragma once
#include <functional>
#include <optional>

#include "engine/base/Task.h"
#include "game/core/IService.h"

namespace game {
enum class EndGameResult;

// Decides when the game may interrupt the player with an advert: never, as yet. Whoever asks goes on in the callback, whatever it is told.
class AdsService : public Object, public virtual IService {
public:
  enum class InterstitialType { Halftime, GameOver_Victory, GameOver_Defeat };
  void Dispose() override {}
  std::optional<InterstitialType> ResolveInterstitialTypeOnGameEnd(EndGameResult) const { return {}; }
  bool CanShowInterstitial(InterstitialType) const { return false; }
  Task<> ShowInterstitialAsync(std::function<void(bool shown)> onComplete, InterstitialType) {
    if (onComplete) onComplete(false);
    co_return;
  }
  void ShowInterstitial(std::function<void(bool shown)> onComplete, InterstitialType type) {
    Start(ShowInterstitialAsync(std::move(onComplete), type));
  }
  void ShowBanner() {}
  void HideBanner() {}
  bool IsShowingBanner() const { return false; }
};

}  // namespace game
