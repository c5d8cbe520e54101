/*
 * Registers the classes of the meta game under fixed names, so that content can refer to them by
 * text. RegisterMeta is one flat list without conditions, grouped roughly into configs, services
 * with their settings, and views. A feature can be spread over several groups, as the win streak
 * bonus is, so adding or removing one means going through the whole list.
 */
#include "game/meta/Meta.h"

#include "game/meta/Achievement.h"
#include "game/meta/AchievementManager.h"
#include "game/meta/AchievementsPanel.h"
#include "game/meta/BiomesProgressBar.h"
#include "game/meta/BiomesService.h"
#include "game/meta/BoosterPopups.h"
#include "game/meta/BoostersIAPService.h"
#include "game/meta/BoostersMainMenuAnimation.h"
#include "game/meta/BoostersService.h"
#include "game/meta/LootLairFallingObject.h"
#include "game/meta/LootLairPilePreviewer.h"
#include "game/meta/LootLairService.h"
#include "game/meta/PassiveDailyCheck.h"
#include "game/meta/PerksService.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/RankManager.h"
#include "game/meta/RevengeLoadingAttackOverlay.h"
#include "game/meta/RevengePopups.h"
#include "game/meta/RevengeService.h"
#include "game/meta/RvForSpecialMap.h"
#include "game/meta/UISkinNotification.h"
#include "game/meta/WinStreakBonusScreens.h"

namespace game {

// Each string repeats its class name, but the compiler doesn't compare the two. When a class is
// renamed, content that uses the old string has to change along with the string, or the string has
// to stay.
void RegisterMeta() {
  Register<WinStreakBonusConfig>("WinStreakBonusConfig");
  Register<WinStreakBonusStepConfig>("WinStreakBonusStepConfig");
  Register<PerksConfig>("PerksConfig");
  Register<TimedNoAdsPerkConfig>("TimedNoAdsPerkConfig");
  // This config belongs with the biome settings and service further down and with the progress bar
  // views near the end.
  Register<BiomesProgressBarPolishConfig>("BiomesProgressBarPolishConfig");

  Register<BoostersIAPService>("BoostersIAPService");
  Register<BoostersServiceSettings>("BoostersServiceSettings");
  Register<BoostersService>("BoostersService");
  // The win streak's visual settings and service stand among the boosters here; its configs are at
  // the top and its widgets and screens at the bottom.
  Register<WinStreakBonusVisualSettings>("WinStreakBonusVisualSettings");
  Register<WinStreakBonusService>("WinStreakBonusService");
  Register<PerksService>("PerksService");
  Register<PerksAnalyticsService>("PerksAnalyticsService");
  Register<BiomesVisualSettings>("BiomesVisualSettings");
  Register<BiomesService>("BiomesService");

  // The capitals differ between this config, with RV, and the two services below, with Rv. Each
  // string follows its own class, so copying one line to make another needs care.
  Register<RVForSpecialMapConfig>("RVForSpecialMapConfig");
  Register<RvForSpecialMapService>("RvForSpecialMapService");
  Register<RvForSpecialModeService>("RvForSpecialModeService");

  Register<PlayerAttackService>("PlayerAttackService");
  Register<LabelMapUserView>("LabelMapUserView");
  Register<SwitchOpponentButton>("SwitchOpponentButton");

  // The revenge feature is kept together here, from its config to its popups, unlike the win
  // streak bonus.
  Register<RevengeConfig>("RevengeConfig");
  Register<RevengeVisualSettings>("RevengeVisualSettings");
  Register<RevengeService>("RevengeService");
  Register<RevengeAttackedPopupStrategy>("RevengeAttackedPopupStrategy");
  Register<RevengeAttackedWidget>("RevengeAttackedWidget");
  Register<RevengeSwitchWidget>("RevengeSwitchWidget");
  Register<RevengeAttackedPopup>("RevengeAttackedPopup");
  Register<RevengeSwitchOpponentPopup>("RevengeSwitchOpponentPopup");
  Register<RevengeLoadingAttackOverlay>("RevengeLoadingAttackOverlay");

  Register<AchievementManager>("AchievementManager");
  Register<GenericHoleAchievement>("GenericHoleAchievement");
  Register<ListedAchievement>("ListedAchievement");
  // Needs no call from other classes to do its work: its OnStarted begins the daily check.
  Register<PassiveDailyCheck>("PassiveDailyCheck");
  Register<AchievementsPanel>("AchievementsPanel");
  Register<AchievementUI>("AchievementUI");
  Register<NotificationContentView>("NotificationContentView");
  Register<NotificationSkinContentView>("NotificationSkinContentView");
  Register<NotificationAnimalContentView>("NotificationAnimalContentView");
  Register<UISkinNotification>("UISkinNotification");

  Register<LootLairConfig>("LootLairConfig");
  // An asset of its own that LootLairSettings refers to, so both are registered. The weighted
  // entries and categories are held by value inside the settings and are described along with
  // them, so they have no line here.
  Register<LootLairProgression>("LootLairProgression");
  Register<LootLairSettings>("LootLairSettings");
  // The service makes its saved data and its debug module itself, which is why neither is listed.
  Register<LootLairService>("LootLairService");
  Register<LootLairFallingObjectSettings>("LootLairFallingObjectSettings");
  Register<LootLairFallingObject>("LootLairFallingObject");
  Register<LootLairPremadePile>("LootLairPremadePile");
  Register<LootLairCameras>("LootLairCameras");
  Register<LootLairPilePreviewer>("LootLairPilePreviewer");

  Register<BiomesProgressBar>("BiomesProgressBar");
  Register<BiomesProgressBarSlider>("BiomesProgressBarSlider");
  Register<BiomesProgressBarRadialDot>("BiomesProgressBarRadialDot");
  Register<WinStreakBonusBoosterRewardView>("WinStreakBonusBoosterRewardView");
  Register<WinStreakBonusStepView>("WinStreakBonusStepView");
  Register<WinStreakBonusWidget>("WinStreakBonusWidget");
  // Registered beside the plain widget under a name of its own, so content chooses between the two
  // by name.
  Register<WinStreakBonusWidgetWithDifficulty>("WinStreakBonusWidgetWithDifficulty");
  Register<WinStreakBonusInfoPopup>("WinStreakBonusInfoPopup");
  Register<WinStreakBonusBagUI>("WinStreakBonusBagUI");
  Register<WinStreakBonusBagScreen>("WinStreakBonusBagScreen");
  Register<BoosterBuyMorePopup>("BoosterBuyMorePopup");
  Register<BoosterUnlockedPopup>("BoosterUnlockedPopup");
  Register<BoosterTutorialTriggerStrategy>("BoosterTutorialTriggerStrategy");
  Register<BoostersMainMenuAnimation>("BoostersMainMenuAnimation");
  Register<RankManager>("RankManager");
}

}  // namespace game
