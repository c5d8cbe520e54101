/*
 * Presents the fields of the remote configs, with their names, to a Fields visitor. A field left
 * out of its Describe is not seen by that visitor, so a new one must be added here as well as in
 * the header.
 */
#include "game/economy/EconomyConfigs.h"

namespace game {

// Only the text is listed; the parsed m_resources stays private to the config.
void InventoryInitialResourcesConfig::Describe(Fields& f) { f(NAMED(Rewards)); }

void LevelCoinsConfig::Describe(Fields& f) { f(NAMED(Active)); }

void InitialHoleSkinConfig::Describe(Fields& f) { f(NAMED(InitialSkin)); }

void RewardedVideoSkinConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(RVOnlySkin)); }

void SkinUnlockConfig::Describe(Fields& f) {
  // The currency goes through as text and becomes an enum value only when
  // AlternativeRewardCurrencyType is called.
  f(NAMED(SkinId))(NAMED(UnlockLevel))(NAMED(AlternativeRewardCurrency))(NAMED(AlternativeRewardAmount));
}

void SkipItShopPackConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(TicketsAmount))(NAMED(GradeId))(NAMED(TagKey)); }

void ContinueOfferConfig::Describe(Fields& f) {
  f(NAMED(Active))(NAMED(FreeFirstUse))(NAMED(ContinueWithRV))(NAMED(ContinuePrices))(NAMED(ExtraTimeValue))(NAMED(PauseOnDeath));
}

void ChestRewardConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(EnableLevelChest))(NAMED(LevelChestConfig))(NAMED(LevelChestEndConfig))(NAMED(LevelChestRandomizeEndConfig));
}

void DailyRewardsConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(EnableRV))(NAMED(Rewards)); }

}  // namespace game
