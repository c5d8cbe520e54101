#include "game/economy/Economy.h"

#include "game/economy/ContinueOfferService.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/SkinsManager.h"
#include "game/economy/StarRoadConfig.h"
#include "game/home/HomeConfigs.h"

namespace game {

void RegisterEconomy() {
  Register<InventoryService>("InventoryService");
  Register<InventoryHistoryService>("InventoryHistoryService");
  Register<GameRewardsService>("GameRewardsService");
  Register<ContinueOfferService>("ContinueOfferService");
  Register<IReward>("IReward");
  Register<RewardCurrency>("RewardCurrency");
  Register<RewardLiveOpsTournamentsScore>("RewardLiveOpsTournamentsScore");
  Register<RewardSkin>("RewardSkin");
  Register<SkinParameters>("SkinParameters");
  Register<SkinsManager>("SkinsManager");
  Register<SkinManager>("SkinManager");

  Register<InventoryInitialResourcesConfig>("InventoryInitialResourcesConfig");
  Register<LevelCoinsConfig>("LevelCoinsConfig");
  Register<InitialHoleSkinConfig>("InitialHoleSkinConfig");
  Register<RewardedVideoSkinConfig>("RewardedVideoSkinConfig");
  Register<SkinUnlockConfig>("SkinUnlockConfig");
  Register<SkipItShopPackConfig>("SkipItShopPackConfig");
  Register<StoreConfig>("StoreConfig");
  Register<ContinueOfferConfig>("ContinueOfferConfig");
  Register<ChestRewardConfig>("ChestRewardConfig");
  Register<DailyRewardsConfig>("DailyRewardsConfig");
  Register<StarRoadConfig>("StarRoadConfig");
  Register<SagaMapConfig>("SagaMapConfig");
  Register<SkipItConfig>("SkipItConfig");
}

}  // namespace game
