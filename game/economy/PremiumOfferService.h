#pragma once
#include "game/core/IService.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class SignalService;

// The game sells nothing. What is left of its premium offer is the publisher's invitation to another browser: at home, once in a run,
// after a match.
class PremiumOfferService : public IConditionalTriggerStrategy, public virtual IService {
public:
  static inline bool DEBUG_ForceShowOffer = false;  // at every visit to home
  explicit PremiumOfferService(Ptr<SignalService>);
  void Dispose() override {}
  void OnGameEnd() { m_hasPlayed = true; }

  std::string TriggerId() const override { return "PremiumOfferService"; }
  bool CanBePostponed() const override { return true; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;

private:
  Ptr<SignalService> m_signalService;
  bool m_hasPlayed = false, m_wasShown = false, m_isOpen = false;
};

}  // namespace game
