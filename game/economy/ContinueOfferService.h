#pragma once
#include <vector>

#include "game/core/GameMode.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/InventoryService.h"

namespace game {

enum class ContinueOfferType { Free, RV, HC };  // HC: gems

// How often a player went on in this match after he was eaten or the time was up, and what the next time costs.
class ContinueOfferService : public Object, public virtual IService {
public:
  enum class TutorialId { TimeUp, Eaten };
  enum class PurchaseResult { Success, NotOffered, NotEnoughGems };
  struct Analytics {
    enum class Placement { InGame, InGame_After_Refusal, InGame_After_Second_Refusal };
  };
  struct ContinueData {
    ContinueOfferType Type;
    EndGameResult GameResult;
    Analytics::Placement Placement;
  };
  explicit ContinueOfferService(Ptr<InventoryService>);
  void Dispose() override {}

  static Ptr<ContinueOfferConfig> RemoteConfig();
  bool IsEnabledAndActive() const { return m_enableContinueOffer && RemoteConfig()->Active; }
  void EnableContinueOffer(bool enable) { m_enableContinueOffer = enable; }

  const std::vector<ContinueData>& ContinuesUsed() const { return m_continuesUsed; }
  int TotalContinuesUsedCount() const { return int(m_continuesUsed.size()); }
  int PaidContinuesUsedCount() const;
  void ResetContinuesUsed() { m_continuesUsed.clear(); }
  bool IsTutorialCompleted(TutorialId) const;  // the free one was taken
  void SetTutorialCompleted(TutorialId, bool completed);

  void PurchaseFree(EndGameResult, Analytics::Placement);
  bool PurchaseWithRV(EndGameResult, Analytics::Placement);  // the video was watched. False: none was on offer
  PurchaseResult PurchaseWithHC(EndGameResult, Analytics::Placement);
  bool IsShowingContinueOfferInDeath = false;

private:
  Ptr<InventoryService> m_inventoryService;
  std::vector<ContinueData> m_continuesUsed;
  bool m_enableContinueOffer = true;
};

}  // namespace game
