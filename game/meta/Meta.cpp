#include "game/meta/Meta.h"

#include "engine/scene/TypeList.h"
#include "game/hole/PickablePowerup.h"
#include "game/meta/BiomesProgressBar.h"
#include "game/meta/BiomesService.h"
#include "game/meta/BoosterPopups.h"
#include "game/meta/BoostersIAPService.h"
#include "game/meta/BoostersMainMenuAnimation.h"
#include "game/meta/BoostersService.h"
#include "game/meta/ImprovedFakeMultiplayerController.h"
#include "game/meta/LivesAndEnergy.h"
#include "game/meta/MissingRefillableCurrencyPopup.h"
#include "game/meta/PerksService.h"
#include "game/meta/PowerupsService.h"
#include "game/meta/RvForSpecialMap.h"
#include "game/meta/WinStreakBonusScreens.h"

namespace game {

void RegisterMeta() {
  Register<PregameConfig>("PregameConfig");
  Register<LivesSystemConfig>("LivesSystemConfig");
  Register<EnergySystemConfig>("EnergySystemConfig");
  Register<WinStreakBonusConfig>("WinStreakBonusConfig");
  Register<WinStreakBonusStepConfig>("WinStreakBonusStepConfig");
  Register<PerksConfig>("PerksConfig");
  Register<TimedNoAdsPerkConfig>("TimedNoAdsPerkConfig");
  Register<BiomesProgressBarPolishConfig>("BiomesProgressBarPolishConfig");

  Register<BoostersIAPService>("BoostersIAPService");
  Register<BoostersServiceSettings>("BoostersServiceSettings");
  Register<BoostersService>("BoostersService");
  Register<RefillableResourceService>("RefillableResourceService");
  Register<LivesSystemService>("LivesSystemService");
  Register<EnergySystemService>("EnergySystemService");
  Register<WinStreakBonusVisualSettings>("WinStreakBonusVisualSettings");
  Register<WinStreakBonusService>("WinStreakBonusService");
  Register<PerksService>("PerksService");
  Register<PerksAnalyticsService>("PerksAnalyticsService");
  Register<BiomesVisualSettings>("BiomesVisualSettings");
  Register<BiomesService>("BiomesService");
  Register<PowerupsServiceSettings>("PowerupsServiceSettings");
  Register<PowerupsService>("PowerupsService");

  Register<RVForSpecialMapConfig>("RVForSpecialMapConfig");
  Register<RvForSpecialMapService>("RvForSpecialMapService");
  Register<RvForSpecialModeService>("RvForSpecialModeService");
  Register<RvForSpecialMapPopup>("RvForSpecialMapPopup");
  Register<RvForSpecialModePopup>("RvForSpecialModePopup");
  Register<ImprovedSenseOfMultiplayerConfig>("ImprovedSenseOfMultiplayerConfig");
  Register<TicketsConfig>("TicketsConfig");
  Register<ImprovedFakeMultiplayerController>("ImprovedFakeMultiplayerController");

  Register<PickablePowerup>("PickablePowerup");
  Register<BiomesProgressBar>("BiomesProgressBar");
  Register<BiomesProgressBarSlider>("BiomesProgressBarSlider");
  Register<BiomesProgressBarRadialDot>("BiomesProgressBarRadialDot");
  Register<RefillableCurrencyReward>("RefillableCurrencyReward");
  Register<MissingRefillableCurrencyPopup>("MissingRefillableCurrencyPopup");
  Register<MissingLivesPopup>("MissingLivesPopup");
  Register<MissingEnergyPopup>("MissingEnergyPopup");
  Register<WinStreakBonusBoosterRewardView>("WinStreakBonusBoosterRewardView");
  Register<WinStreakBonusStepView>("WinStreakBonusStepView");
  Register<WinStreakBonusWidget>("WinStreakBonusWidget");
  Register<WinStreakBonusWidgetWithDifficulty>("WinStreakBonusWidgetWithDifficulty");
  Register<WinStreakBonusInfoPopup>("WinStreakBonusInfoPopup");
  Register<WinStreakBonusBagUI>("WinStreakBonusBagUI");
  Register<WinStreakBonusBagScreen>("WinStreakBonusBagScreen");
  Register<BoosterBuyMorePopup>("BoosterBuyMorePopup");
  Register<BoosterUnlockedPopup>("BoosterUnlockedPopup");
  Register<BoosterTutorialTriggerStrategy>("BoosterTutorialTriggerStrategy");
  Register<BoostersMainMenuAnimation>("BoostersMainMenuAnimation");
}

}  // namespace game
