#pragma once
#include <functional>

#include "engine/base/Task.h"
#include "game/core/GameMode.h"
#include "game/core/IService.h"

namespace game {

class ContinueOfferService;
class GameSessionService;
class Hole;
class UIService;

// Opens the offer to go on, and waits for the answer.
class ContinueOffer : public Object {
public:
  static constexpr float SecondsUntilOffer = 0.8f;  // what has happened is seen first
  ContinueOffer(Ptr<GameSessionService>, Ptr<ContinueOfferService>, Ptr<UIService>);
  void Ask(EndGameResult, Ref<Hole> killer, std::function<void(bool goesOn)> answer);
  void Cancel() { m_opening.Cancel(); }
  bool CanAsk() const { return bool(m_uiService); }
  const Ptr<GameSessionService> Session;
  const Ptr<ContinueOfferService> Offers;
  bool IsAsked = false;  // the offer is open, or was

private:
  Task<> Open(EndGameResult, Ref<Hole> killer, std::function<void(bool)> answer);
  Ptr<UIService> m_uiService;
  CancelSource m_opening;
};

// Asks an eaten player whether he goes on. After a moment he does where nothing can be asked, and is out where offers are switched off.
class DeathUIService : public Object, public virtual IService {
public:
  static constexpr float SecondsAway = 2;
  explicit DeathUIService(Ptr<GameSessionService> = {}, Ptr<ContinueOfferService> = {}, Ptr<UIService> = {});
  bool IsShowingDeath = false;  // from ShowDeath until the answer
  static bool IsAsking();       // in the running match
  void ShowDeath(Ref<Hole> killer, std::function<void(bool revive)> processResultAction);
  void Cancel();  // the match is over: an offer that isn't open yet stays away
  void Dispose() override { Cancel(); }

private:
  Task<> AnswerAfter(float seconds, bool revive);
  void Answer(bool revive);
  std::function<void(bool)> m_processResultAction;
  Ptr<ContinueOffer> m_offer;
  bool m_hasPaused = false;
  CancelSource m_answering;
};

bool IsAskedWhetherHeLeaves();
bool IsPlayerAsked();  // that, or in the running match whether he goes on after a death

// Offers more seconds when the clock has run out.
class ExtraTimeUIService : public Object, public virtual IService {
public:
  ExtraTimeUIService(Ptr<GameSessionService>, Ptr<ContinueOfferService>, Ptr<UIService>);
  void ShowExtraTime(std::function<void(int secondsAdded)> processResultAction);  // 0: declined, or nothing is on offer
  void HideExtraTime();
  bool IsAnswered() const;  // the result comes when the offer has closed
  void Dispose() override { m_offer->Cancel(); }

private:
  Ptr<ContinueOffer> m_offer;
  Ptr<UIService> m_uiService;
};

}  // namespace game
