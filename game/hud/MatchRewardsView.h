#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/UIComponent.h"
#include "game/economy/GameRewardsService.h"
#include "game/economy/InventoryService.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/RewardsTransactionInfo.h"

namespace game {
using namespace engine;

class CurrencySlot;
class RVButton;

// What a won match has brought: it appears piece by piece, and can be doubled for a video.
class MatchRewardsView : public UIComponent {
public:
  using TournamentItems = std::vector<LiveOpsTournamentsResourceData>;
  Event<> doubled;
  void Setup(GameRewardsService::Gains, TournamentItems, bool canDouble);  // hidden as yet
  void Reveal();                                                           // one after another
  void StopReveal() { m_spawnCts.Cancel(); }
  void ShowAll();                                             // now
  void Claim() { ClaimRewards({UserAction::Claim, 1, {}}); }  // closes the match's account, once
  static std::vector<Ptr<IReward>> CollectRewards(const GameRewardsService::Gains&, const TournamentItems&);  // a sum for each resource
  static void ShowDouble(RVButton&, bool);  // its room stays, or what lies below would rise under the finger

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void Spawn();
  void ShowGains();  // and the offer to double them
  void OnRVCompleted(RVButton&, bool success);
  bool ClaimRewards(const RewardsTransactionInfo&);  // false: they were claimed before
  Task<> ShowRewardsSequentiallyAsync(Token);

  Ref<Transform> m_rewardsContent;
  Ref<SceneObject> m_panel;  // only with rewards
  Ref<RVButton> m_doubleRewardRVButton;
  Ref<CurrencySlot> m_ticketCounter;  // for who holds some: one takes a video's place
  float m_rewardSpawnDelay = 0.2f, m_rewardSpawnScaleDuration = 0.2f;
  Easing m_rewardSpawnScaleCurve = Ease::OutBack;
  GameRewardsService::Gains m_gains;
  std::unique_ptr<UnseenGains> m_unseen;  // until they appear
  TournamentItems m_tournamentItems;
  bool m_isRewardClaimed = false;
  CancelSource m_spawnCts;  // of the running reveal
};

}  // namespace game
