/*
 * Opens the screens around player attacks one by one, each through an operation that is called by
 * name. Starting unlocks the revenge system and adds attacks, so that the screens have something
 * to show. The operations need the global service locator, without which starting does nothing.
 */
#include "samples/AttacksSample.h"

#include "game/core/ServiceLocator.h"
#include "game/home/PlayerAttackScreens.h"
#include "game/meta/RevengePopups.h"
#include "game/meta/RevengeService.h"
#include "game/meta/UISkinNotification.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace samples {
using namespace game;

// Looked up anew for each call and used without a check, so the locator and its UI service must be
// there.
static UIService& Ui() { return *ServiceLocator::Global()->Get<UIService>(); }

void AttacksSample::Describe(Fields& fields) {
  fields.Operation<&AttacksSample::ShowWhatItIs>("ShowWhatItIs").Operation<&AttacksSample::ShowWhoWasHere>("ShowWhoWasHere");
  fields.Operation<&AttacksSample::ShowChoice>("ShowChoice").Operation<&AttacksSample::ShowWon>("ShowWon");
  fields.Operation<&AttacksSample::ShowLoading>("ShowLoading").Operation<&AttacksSample::ShowBanners>("ShowBanners");
}

void AttacksSample::OnStarted() {
  if (!ServiceLocator::Global()) return;  // in a test
  const auto revenge = ServiceLocator::Global()->Get<RevengeService>();
  revenge->TryUnlockRevengeSystem();
  revenge->DEBUG_AddPlayerAttackWithRevenge(6);
}

void AttacksSample::ShowWhatItIs() { Ui().OpenScreen<PlayerAttackTutorialPopup>(UILayer::Popups); }
void AttacksSample::ShowWhoWasHere() { Ui().OpenScreen<RevengeAttackedPopup>(UILayer::Popups); }
void AttacksSample::ShowChoice() {
  // Takes the first attack of the sorted list, which therefore mustn't be empty; the attacks added
  // at the start see to that. Only the middle one of the three values is filled in.
  const PlayerProfile now = ServiceLocator::Global()->Get<RevengeService>()->GetSortedAttacksForAttackInfoPopup()[0]->ProfileData;
  Ui().OpenScreen<RevengeSwitchOpponentPopup>({{}, now, {}}, UILayer::Popups);
}

void AttacksSample::ShowWon() {
  LevelRewardScreenParams params;
  // The rewards are made up here, 120 coins and 5 gems, so no level has to be won first.
  params.DebugMode = true;
  params.Rewards[InventoryTransactionPlacement::game_finish] = {{ResourceType::Coins, 120}, {ResourceType::Gems, 5}};
  Ui().OpenScreen<LevelRewardScreen_PlayerAttack>(params, UILayer::Popups);
}

void AttacksSample::ShowLoading() {
  // Put straight into the popup layer as an object and not opened as a screen through the service.
  Instantiate(Assets::Load<SceneObject>("meta/AttackLoading"), {.parent = Ui().UIRoot->GetLayerRoot(UILayer::Popups)});
}

void AttacksSample::ShowBanners() {
  // The banner isn't created here, so the scene has to contain one. It gets two notifications in a
  // row: one with an icon and two lines of text, the second in smaller type, then a skin with no
  // text and a pink colour.
  const Ref<UISkinNotification> banner = FindFirst<UISkinNotification>();
  banner->ShowNotification(Make<NotificationContent>(Assets::Load<Sprite>("icons/trophy"), "Open wide!\n<size=71%>Eat 20 things</size>",
                                                     NotificationContent::NotificationType::ACHIEVEMENT));
  banner->ShowNotification(Make<NotificationSkinContent>(Assets::Load<Sprite>("icons/skins/cat"), "", Color(1, 0.6f, 0.8f, 1)));
}

}  // namespace samples
