/*
 * Declares the controller that holds the player's flag and the sources of made-up opponents, with
 * the remote settings that decide when it appears. Flag changes go through SetPlayerCountryByCode,
 * which stores the flag and then raises ShowPlayerFlag.
 */
#pragma once
#include "game/core/CountryFlagsModel.h"
#include "game/core/PseudoPool.h"
#include "game/core/Singleton.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct ImprovedSenseOfMultiplayerConfig : RemoteConfig {
  bool isEnabled = true;
  int firstTimeAppearance = 0;  // games played before
  void Describe(Fields&) override;
};

// The player's flag, and names and flags for opponents who aren't there.
class ImprovedFakeMultiplayerController : public SingletonMBDestroyable<ImprovedFakeMultiplayerController> {
public:
  static constexpr const char* PlayerCountryCodeKey = "PlayerCountryCode";
  // Whoever subscribes after a flag was set has missed it and should read PlayerFlag() first.
  Event<Ref<Sprite>> ShowPlayerFlag;
  static bool IsEnabled();
  Ref<Sprite> PlayerFlag() const { return playerCountryFlag; }
  Ref<PseudoPool> Nicknames() const { return nicknames; }
  void SetPlayerCountryByCode(const std::string& code);
  Ref<Sprite> GetRandomFlag() const { return countryFlags->GetRandomCountryFlag(); }
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  Ref<CountryFlagsModel> countryFlags;
  Ref<PseudoPool> nicknames;
  // Empty until OnStarted sets the default.
  Ref<Sprite> playerCountryFlag;
};

}  // namespace game
