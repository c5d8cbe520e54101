#pragma once
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "game/economy/CurrencyType.h"
#include "game/economy/StoreRewardGrade.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct InventoryInitialResourcesConfig : RemoteConfig {  // what a new player holds
  std::string Rewards = R"([{"Coins":50,"Gems":50,"Battery4XMap":30}])";
  const OrderedMap<ResourceType, int>* ResourcesDictionary();  // nullptr: the text can't be read, which is told
  void Describe(Fields&) override;

private:
  std::optional<OrderedMap<ResourceType, int>> m_resources;
};

struct LevelCoinsConfig : RemoteConfig {
  bool Active = false;
  void Describe(Fields&) override;
};

struct InitialHoleSkinConfig : RemoteConfig {
  int InitialSkin = 0;
  void Describe(Fields&) override;
};

struct RewardedVideoSkinConfig : RemoteConfig {  // a hole for a video
  bool Active = false, RVOnlySkin = false;
  void Describe(Fields&) override;
};

struct SkinUnlockConfig : RemoteConfig {  // one of several: a level that hands out a hole
  std::string SkinId;
  int UnlockLevel = -1;  // counted from 1
  std::string AlternativeRewardCurrency = "coins";
  int AlternativeRewardAmount = 100;
  CurrencyType AlternativeRewardCurrencyType() const {
    CurrencyType type = CurrencyType::None;
    constexpr bool IgnoreCase = true;
    TryParseEnum(AlternativeRewardCurrency, type, IgnoreCase);
    return type;
  }
  void Describe(Fields&) override;
};

struct SkipItShopPackConfig : RemoteConfig {  // one of several
  bool Active = false;
  int TicketsAmount = 10;
  std::string GradeId = "None", TagKey;
  StoreRewardGrade Grade() const {
    StoreRewardGrade grade = StoreRewardGrade::None;
    constexpr bool IgnoreCase = true;
    TryParseEnum(GradeId, grade, IgnoreCase);
    return grade;
  }
  void Describe(Fields&) override;
};

struct StoreConfig : RemoteConfig {
  bool IsEnabled = true;
  int FirstTimeAppearance = 0, FreeGems = 5, FreeGemsCooldownInMinutes = 180, FreeCoinsCooldownInMinutes = 190;
  int GemsSmallValue = 320, GemsMediumValue = 2000, GemsBigValue = 9600;
  int CoinsSmallValue = 480, CoinsMediumValue = 3000, CoinsBigValue = 9000;
  int CoinsSmallPriceInGems = 40, CoinsMediumPriceInGems = 200, CoinsBigPriceInGems = 500;
  bool SyncWithOrvane() const override { return false; }
};

struct ContinueOfferConfig : RemoteConfig {  // n: paid continues of this match so far
  bool Active = false;
  bool FreeFirstUse = false;  // of each kind
  int ContinueWithRV = 1;
  std::vector<int> ContinuePrices{100, 200, 300};  // in gems
  int ExtraTimeValue = 30;
  bool PauseOnDeath = true;
  static int SecondsAfterDeath(int secondsLeft) { return std::max(secondsLeft, 10); }  // or time would be up as soon as one goes on
  bool CanContinueWithRV(int n) const { return n < ContinueWithRV; }
  int GetContinueHCCost(int n) const { return n >= 0 && n < int(ContinuePrices.size()) ? ContinuePrices[n] : -1; }
  bool CanContinueWithHC(int n) const { return GetContinueHCCost(n) >= 0; }
  void Describe(Fields&) override;
};

struct ChestRewardConfig : RemoteConfig {
  bool IsActive = false, EnableLevelChest = true;
  std::string LevelChestConfig, LevelChestEndConfig;  // lists as JSON; none: those of the settings
  bool LevelChestRandomizeEndConfig = false;
  bool IsLevelChestEnabled() const { return IsActive && EnableLevelChest; }
  void Describe(Fields&) override;
};

struct DailyRewardsConfig : RemoteConfig {
  bool IsActive = false, EnableRV = true;
  std::vector<std::string> Rewards{
      "{Coins: 50}",
      "{Coins: 75}",
      "{Coins: 100} {Gems: 5} {Sandglass: 1}",
      "{Coins: 150} {Gems: 5}",
      "{Coins: 200} {Gems: 5}",
      "{Coins: 250} {Gems: 5} {Sandglass: 1}",
      "{Coins: 500} {Gems: 30} {Bigger: 1}",
  };
  void Describe(Fields&) override;
};

}  // namespace game
