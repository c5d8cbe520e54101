#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/RewardsTransactionInfo.h"
#include "game/system/RemoteConfig.h"
#include "game/ui/UIScreen.h"

namespace game {
using namespace engine;

class RVButton;
class StarResultsView;

struct LevelRewardsScreenConfig : RemoteConfig {
  bool DoubleRewardsButtonEnabled = true;
  static constexpr bool DoubleRewardsUseCurrencyInsteadOfRV = false;
  static constexpr ResourceData DoubleRewardsCurrencyPrice{ResourceType::Gems, 20};
  void Describe(Fields&) override;
};

struct LevelRewardScreenParams : IUIScreenParams {
  GameRewardsService::Gains Rewards;
  std::vector<LiveOpsTournamentsResourceData> LiveOpsTournamentRewards;
  bool DoubleRewardsButtonEnabled = true, DoubleRewardsUseCurrencyInsteadOfRV = false;
  ResourceData DoubleRewardsCurrencyPrice{ResourceType::Gems, 1};
  bool DebugMode = false;  // grants nothing
  int StarsObtained = 0;   // with the time, for the kinds that show them
  Duration ElapsedTime;
  void InitFromManagers();
};

// What the last match brought, if its own screens didn't hand it out: claimed once, twice as much for a video.
class LevelRewardScreen : public UIPopupOf<LevelRewardScreenParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  bool BlockInputOnLoseFocus() const override { return true; }
  static bool ShouldShow();
  void Describe(Fields&) override;

protected:
  void OnInitialize() override;
  void OnOpenPreAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnBackButton() override;
  virtual void InitVisuals(), InitLevelRewardSlots();

private:
  void ClaimRewards(const RewardsTransactionInfo&);
  void Continue();
  void OnClickClaim() { ClaimRewards({UserAction::Claim}); }
  void OnClickClaimDouble();
  void OnRVCompleted(RVButton&, bool success);
  Ref<Transform> m_rewardSlotsParent;
  Ref<Button> m_claimButton, m_doubleRewardCurrencyButton;
  Ref<Image> m_doublePriceIcon;  // with its text, and like that button: may be none
  Ref<Text> m_doublePriceText;
  Ref<StarResultsView> m_starResultsView;  // may be none
  Ref<RVButton> m_doubleRewardRVButton;
  std::vector<Ref<SceneObject>> m_rewardViews;
  std::unique_ptr<UnseenGains> m_unseen;  // until they are claimed
  bool m_isRewardClaimed = false, m_canContinue = false;
};

class LevelRewardScreen_Stars : public LevelRewardScreen {  // and how fast the level was done
public:
  static bool ShouldShow();
};

class GoogleSignedInPopup : public UIScreen {
public:
  void QuitApp();
  void Describe(Fields&) override;
};

}  // namespace game
