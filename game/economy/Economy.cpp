/*
 * Registers the economy's classes under text names, so that content can refer to them by name. It
 * is one flat run of calls, each tying one class to one string, and no call uses the result of
 * another. The strings are a contract with the content: a class may be renamed in the code, but
 * its string has to stay as long as content uses it.
 */
#include "game/economy/Economy.h"

#include "game/economy/BoostersConfig.h"
#include "game/economy/ChestRewardsService.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/CurrencyPin.h"
#include "game/economy/DailyRewardsPopup.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/GoogleChromePromotionBridge.h"
#include "game/economy/InventoryHistoryService.h"
#include "game/economy/LevelPickups.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/Map4XCompensation.h"
#include "game/economy/MissedRewards.h"
#include "game/economy/MissingRefillableCurrencyPopup.h"
#include "game/economy/Offers.h"
#include "game/economy/PremiumOfferService.h"
#include "game/economy/RVButton.h"
#include "game/economy/ResourceView.h"
#include "game/economy/RewardView.h"
#include "game/economy/RewardsPopup.h"
#include "game/economy/RvButtonBase.h"
#include "game/economy/SkinsManager.h"
#include "game/economy/SkinsScreen.h"
#include "game/economy/StarRoadConfig.h"
#include "game/economy/StoreNavigationService.h"
#include "game/economy/StoreProductSlot.h"
#include "game/economy/StoreScreen.h"

namespace game {

// Has to run before content that uses these names is loaded. A new class needs its own line here
// and the include that declares it; a missing line shows up only when the name is looked up, not
// when the code is built.
void RegisterEconomy() {
  Register<InventoryService>("InventoryService");
  Register<InventoryHistoryService>("InventoryHistoryService");
  Register<GameRewardsService>("GameRewardsService");
  Register<ContinueOfferService>("ContinueOfferService");
  Register<ChestRewardsService>("ChestRewardsService");
  Register<ChestRewardsServiceSettings>("ChestRewardsServiceSettings");
  Register<MissedRewards>("MissedRewards");
  // Only a type and a name are passed. This service's constructor also takes a config and a time
  // service, so those have to be supplied where it is created.
  Register<DailyRewardsService>("DailyRewardsService");
  Register<DailyRewardsPopup>("DailyRewardsPopup");
  Register<DailyRewardsPopupElement>("DailyRewardsPopupElement");
  Register<CurrencyBar>("CurrencyBar");
  Register<CurrencyBarUIService>("CurrencyBarUIService");
  Register<CurrencySlot>("CurrencySlot");
  Register<CurrencyPin>("CurrencyPin");
  // The three r's belong to the registered name. Content has to spell it the same way, so changing
  // the string alone would break the match.
  Register<CurrrencySlotVisibility>("CurrrencySlotVisibility");
  Register<ResourceViewFactory>("ResourceViewFactory");
  Register<ResourceViewSettings>("ResourceViewSettings");
  Register<RewardView>("RewardView");
  Register<DoubleRewardView>("DoubleRewardView");
  Register<RVDoubleRewardView>("RVDoubleRewardView");
  Register<RewardsPopup>("RewardsPopup");
  // The underscore is part of the name. Each variant has its own entry beside RewardsPopup, so
  // content can ask for one in particular.
  Register<RewardsPopup_Grid>("RewardsPopup_Grid");
  Register<RewardsPopup_Chest>("RewardsPopup_Chest");
  Register<RewardsPopup_Gift>("RewardsPopup_Gift");
  Register<RewardsPopup_Sequential>("RewardsPopup_Sequential");
  Register<LevelCoinsController>("LevelCoinsController");
  Register<LevelGemsController>("LevelGemsController");
  Register<PickableCurrencyAnimation>("PickableCurrencyAnimation");
  Register<InGameGemAnimation>("InGameGemAnimation");
  Register<AdOrPayService>("AdOrPayService");
  Register<PremiumOfferService>("PremiumOfferService");
  Register<OffersService>("OffersService");
  Register<IAPCurrencyConversionService>("IAPCurrencyConversionService");
  Register<ShopData>("ShopData");
  Register<StoreProductSlot>("StoreProductSlot");
  Register<SkinsScreen>("SkinsScreen");
  Register<SkinsScreenCellView>("SkinsScreenCellView");
  Register<IReward>("IReward");
  Register<RewardCurrency>("RewardCurrency");
  Register<RewardLiveOpsTournamentsScore>("RewardLiveOpsTournamentsScore");
  Register<RewardSkin>("RewardSkin");
  Register<SkinParameters>("SkinParameters");
  // SkinsManager and SkinManager are two separate classes whose names differ by one letter;
  // swapping the strings would still build but hand out the wrong class.
  Register<SkinsManager>("SkinsManager");
  Register<SkinManager>("SkinManager");

  // From here on the entries are mostly configs, with some services, popups and views after them.
  // The string names the class, while the names of a config's values come from its Describe.
  Register<InventoryInitialResourcesConfig>("InventoryInitialResourcesConfig");
  // The x is small in the class and in the string, though the header's file name has a capital
  // one.
  Register<Map4xCompensationConfig>("Map4xCompensationConfig");
  Register<LevelCoinsConfig>("LevelCoinsConfig");
  Register<InitialHoleSkinConfig>("InitialHoleSkinConfig");
  Register<RewardedVideoSkinConfig>("RewardedVideoSkinConfig");
  Register<SkinUnlockConfig>("SkinUnlockConfig");
  Register<SkipItShopPackConfig>("SkipItShopPackConfig");
  // Unlike the other configs in EconomyConfigs.h, this one declares no Describe of its own.
  Register<StoreConfig>("StoreConfig");
  Register<ContinueOfferConfig>("ContinueOfferConfig");
  Register<ChestRewardConfig>("ChestRewardConfig");
  Register<DailyRewardsConfig>("DailyRewardsConfig");
  Register<StarRoadConfig>("StarRoadConfig");
  Register<LivesSystemConfig>("LivesSystemConfig");
  Register<EnergySystemConfig>("EnergySystemConfig");
  Register<BoostersConfig>("BoostersConfig");
  Register<PregameConfig>("PregameConfig");
  Register<RefillableResourceService>("RefillableResourceService");
  Register<LivesSystemService>("LivesSystemService");
  Register<EnergySystemService>("EnergySystemService");
  Register<EnergyCost>("EnergyCost");
  Register<RefillableCurrencyReward>("RefillableCurrencyReward");
  Register<MissingRefillableCurrencyPopup>("MissingRefillableCurrencyPopup");
  Register<MissingLivesPopup>("MissingLivesPopup");
  Register<MissingEnergyPopup>("MissingEnergyPopup");
  // This and the next line use dotted names that differ from the class names, while all the others
  // repeat the class name exactly. Shortening them to match would change what content has to ask
  // for.
  Register<StoreNavigationService>("Quenzo.UI.StoreNavigationService");
  Register<StoreScreen>("Quenzo.Gulpix.UI.StoreScreen");
  Register<RVButton>("RVButton");
  // Both RV and Rv occur among these names, so copy the case of the class exactly.
  Register<RvButtonDecorator>("RvButtonDecorator");
  Register<RvIndicationElement>("RvIndicationElement");
  Register<CurrencyView>("CurrencyView");
  Register<CurrencyViewAnimated>("CurrencyViewAnimated");
  Register<LiveOpsTournamentsScoreView>("LiveOpsTournamentsScoreView");
  Register<CurrencyButton>("CurrencyButton");
  Register<TessalyChromePromotionConfig>("TessalyChromePromotionConfig");
  Register<GoogleChromePromotionConfig>("GoogleChromePromotionConfig");
  Register<GoogleChromePromotionBridge>("GoogleChromePromotionBridge");
  Register<HoleCustomGoogleChromePromotionBanner>("HoleCustomGoogleChromePromotionBanner");
}

}  // namespace game
