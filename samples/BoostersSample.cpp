/*
 * Opens booster, energy, lives and streak popups with made-up values, so that they can be seen
 * without playing up to them. Describe registers the Show methods as named operations, and each
 * fetches its service or the UIService from the global ServiceLocator when it is called. OnStarted
 * fills the streak widgets that already stand below this object.
 */
#include "samples/BoostersSample.h"

#include "game/core/ServiceLocator.h"
#include "game/economy/MissingRefillableCurrencyPopup.h"
#include "game/meta/BoosterPopups.h"
#include "game/meta/BoostersService.h"
#include "game/meta/WinStreakBonusScreens.h"
#include "game/ui/UIService.h"

namespace samples {
using namespace game;

// Dereferences the locator unchecked, so it may be called only where services exist; OnStarted
// alone allows for their absence.
static UIService& Ui() { return *ServiceLocator::Global()->Get<UIService>(); }

void BoostersSample::Describe(Fields& fields) {
  fields.Operation<&BoostersSample::ShowMore>("ShowMore").Operation<&BoostersSample::ShowNew>("ShowNew");
  fields.Operation<&BoostersSample::ShowEnergy>("ShowEnergy").Operation<&BoostersSample::ShowLives>("ShowLives");
  fields.Operation<&BoostersSample::ShowStreak>("ShowStreak").Operation<&BoostersSample::ShowGift>("ShowGift");
}

void BoostersSample::OnStarted() {
  if (!ServiceLocator::Global()) return;  // in a test
  // Each widget gets step 3 together with the config of that same step; the two numbers must be
  // changed together.
  for (const Ref<WinStreakBonusWidget>& plate : object->GetAllBelow<WinStreakBonusWidget>())
    plate->SetupWidgetForStepAndLevel(3, ServiceLocator::Global()->Get<WinStreakBonusService>()->GetConfigForStep(3), false, false);
}

void BoostersSample::ShowMore() {
  ServiceLocator::Global()->Get<BoostersService>()->ShowBuyMorePreGameBoosterPopup(BoosterType::Sandglass, {});
}

void BoostersSample::ShowNew() {
  const BoostersData::BoosterInfo* coffee =
      ServiceLocator::Global()->Get<BoostersService>()->BoostersData().GetBoosterInfo(BoosterType::Coffee);
  Ui().OpenScreen<BoosterUnlockedPopup>({{}, *coffee, 15, {}, 3}, UILayer::Popups);
}

// Both popups take parameters of the same shape, so only the class and the resource vary.
// ShowLives, for example, passes 40 gems and 20 lives.
template <class Popup> static void Missing(ResourceType type) {
  Ui().OpenScreen<Popup>({{}, Make<RewardCurrency>(ResourceType::Gems, 40, ""), true, Make<RewardCurrency>(type, 20, ""), {}},
                         UILayer::Popups);
}
void BoostersSample::ShowEnergy() { Missing<MissingEnergyPopup>(ResourceType::EnergyGameplay); }
void BoostersSample::ShowLives() { Missing<MissingLivesPopup>(ResourceType::Lives); }
void BoostersSample::ShowStreak() { Ui().OpenScreen<WinStreakBonusInfoPopup>({}, UILayer::Popups); }
void BoostersSample::ShowGift() { Ui().OpenScreen<WinStreakBonusBagScreen>({{}, 3}, UILayer::Overlay); }

}  // namespace samples
