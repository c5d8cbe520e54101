/*
 * Sets up a currency bar and daily rewards for its scene, opens a chest, and offers further reward
 * and shop screens as operations. The chest and the one by one popup go through Show, which turns
 * a text into a claim; the others open their screen directly by its type.
 */
#include "samples/RewardsSample.h"

#include "engine/base/Json.h"
#include "engine/scene/Scene.h"
#include "game/economy/DailyRewardsPopup.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopup.h"
#include "game/economy/SkinsScreen.h"
#include "game/economy/StoreScreen.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace samples {

void RewardsSample::Describe(Fields& fields) {
  fields.Operation<&RewardsSample::ShowChest>("ShowChest").Operation<&RewardsSample::ShowGift>("ShowGift");
  fields.Operation<&RewardsSample::ShowOneByOne>("ShowOneByOne");
  fields.Operation<&RewardsSample::ShowStore>("ShowStore").Operation<&RewardsSample::ShowSkins>("ShowSkins");
}

std::string RewardsSample::GetSceneName() const { return object->InScene()->name; }

void RewardsSample::OnStarted() {
  const auto ui = game::ServiceLocator::FindGlobal<game::UIService>();
  if (!ui) return;  // in a test
  const Ref<game::ServiceLocator> services = game::ServiceLocator::GenerateContainer(*this);
  const auto bar = services->Register(Make<game::CurrencyBarUIService>());
  // Config and clock come from outside, the clock from the global locator; the service made of
  // them is registered in this component's container.
  services->Register(Make<game::DailyRewardsService>(game::ABTestLoader::GetRemoteConfig<game::DailyRewardsConfig>(),
                                                     game::ServiceLocator::Global()->Get<game::ITimeService>()));
  // The bar goes on the HUD layer before the first popup opens.
  bar->InstantiateHUD(ui->UIRoot->GetLayerRoot(game::UILayer::HUD));
  ShowChest();
}

void RewardsSample::ShowChest() {
  Show(TypeOf<game::RewardsPopup_Chest>(), "{Coins,120},{Gems,5},{Bigger,1}", "TXT_LEVEL_CHEST_REWARD_TITLE");
}
void RewardsSample::ShowGift() {
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::DailyRewardsPopup>(game::UILayer::Popups);
}

void RewardsSample::ShowOneByOne() {
  // The skin's entry carries a name where the others carry an amount.
  Show(TypeOf<game::RewardsPopup_Sequential>(), "{Skin,rainbow},{Gems,20},{Coins,300}", "TXT_SKINS_UNLOCKED_TITLE");
}

void RewardsSample::ShowStore() {
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::StoreScreen>(game::UILayer::Default);
}

void RewardsSample::ShowSkins() {
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::SkinsScreen>(game::UILayer::Default);
}

// The popup's type is passed as a value, so one function serves both kinds. The title is set after
// parsing, as the text holds only rewards, and the popup then runs as a task of this component.
void RewardsSample::Show(const Type& popup, const char* rewards, const char* title) {
  game::RewardsClaim claim{game::RewardsListParser::RewardsFromJson(rewards, "sample")};
  claim.TitleKey = title;
  Start(game::RewardsPopups::Show(popup, claim));
}

}  // namespace samples
