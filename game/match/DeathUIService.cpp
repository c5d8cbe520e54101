/*
 * Asks the player whether he wants to go on, after he was eaten or when time ran out. Both
 * services share ContinueOffer, which waits, gathers what he would lose and opens the screen; his
 * choice comes back through a callback. After a death the answer goes through Answer, which undoes
 * the pause and passes it to the match; extra time is passed on as a number of seconds, 0 for
 * none.
 */
#include "game/match/DeathUIService.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/ContinueOfferService.h"
#include "game/economy/GameRewardsService.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/HoleVFXService.h"
#include "game/hud/ContinueOfferScreen.h"
#include "game/match/StageProgressionController.h"
#include "game/system/SimpleGameStateService.h"
#include "game/ui/ExitGameConfirmationPopup.h"
#include "game/ui/UIService.h"

namespace game {

ContinueOffer::ContinueOffer(Ptr<GameSessionService> session, Ptr<ContinueOfferService> offers, Ptr<UIService> ui)
    : Session(std::move(session)), Offers(std::move(offers)), m_uiService(std::move(ui)) {}

void ContinueOffer::Ask(EndGameResult result, Ref<Hole> killer, std::function<void(bool)> answer) {
  // An offer still waiting to open is dropped, so that two can't open one after the other. The new
  // source is needed because the old one stays cancelled.
  m_opening.Cancel();
  m_opening = CancelSource();
  IsAsked = false;
  Start(Open(result, std::move(killer), std::move(answer)));
}

Task<> ContinueOffer::Open(EndGameResult result, Ref<Hole> killer, std::function<void(bool)> answer) {
  SoundManager::PlaySound("Defeat");
  Ptr<HoleVFXService> effects;  // they are seen first
  const float delay = ServiceLocator::TryGetSceneService(effects) ? effects->GetShowDeathExtraTimeUIDelaySeconds() : SecondsUntilOffer;
  // Quietly gives true when the wait was cancelled; then no screen opens and no answer is given.
  if (co_await Quietly(Delay(delay, Clock::Scaled, m_opening))) co_return;
  ContinueOfferParams params;
  params.GameResult = result;
  params.Killer = killer;
  params.OnContinue = [answer] { answer(true); };
  params.OnDecline = [answer] { answer(false); };
  params.IsSpecialMap = !StageProgressionController::Enabled();
  if (!params.IsSpecialMap) {
    params.LostRewards = Session->GetPendingRewards();
    if (const auto rewards = ServiceLocator::FindGlobal<GameRewardsService>())
      params.LostItems = rewards->CalculatePendingLiveOpsTournamentResources();
  }
  // Becomes true only when the screen has opened without being cancelled.
  IsAsked = !co_await Quietly(
      m_uiService->OpenScreenAsync(TypeOf<ContinueOfferScreen>(), UIService::With(std::move(params)), UILayer::Popups, m_opening));
}

// ---- Eaten

DeathUIService::DeathUIService(Ptr<GameSessionService> session, Ptr<ContinueOfferService> offers, Ptr<UIService> ui)
    : m_offer(Make<ContinueOffer>(std::move(session), std::move(offers), std::move(ui))) {
  if (m_offer->Offers) m_offer->Offers->ResetContinuesUsed();  // a new match
}

static void TellMatch(GameState state) {
  if (const auto match = ServiceLocator::FindGlobal<SimpleGameStateService>()) match->SetState(state);
}

bool DeathUIService::IsAsking() {
  Ptr<DeathUIService> death;
  return ServiceLocator::TryGetSceneService(death) && death->IsShowingDeath;
}

// Drops the question without an answer: with IsShowingDeath cleared, a late Answer returns before
// it reaches the stored action.
void DeathUIService::Cancel() {
  m_offer->Cancel();
  m_answering.Cancel();
  IsShowingDeath = false;
  if (m_offer->Offers) m_offer->Offers->IsShowingContinueOfferInDeath = false;
}

// Takes one of three ways: if nothing can be asked, he is revived after SecondsAway; if the offer
// is switched off, the answer is no after the usual delay; otherwise the offer opens. A second
// call while a death is showing is ignored, along with its action.
void DeathUIService::ShowDeath(Ref<Hole> killer, std::function<void(bool)> processResultAction) {
  if (std::exchange(IsShowingDeath, true)) return;
  m_processResultAction = std::move(processResultAction);
  if (!m_offer->CanAsk() || !m_offer->Offers) return Start(AnswerAfter(SecondsAway, true));
  if (!m_offer->Offers->IsEnabledAndActive()) return Start(AnswerAfter(ContinueOffer::SecondsUntilOffer, false));
  m_offer->Offers->IsShowingContinueOfferInDeath = true;
  m_hasPaused = ContinueOfferService::RemoteConfig()->PauseOnDeath;
  if (m_hasPaused) m_offer->Session->PauseGame(true, *this);
  TellMatch(GameState::ContinueOffer);
  m_offer->Ask(EndGameResult::Eaten, std::move(killer), [self = Ptr<DeathUIService>(this)](bool revive) { self->Answer(revive); });
}

Task<> DeathUIService::AnswerAfter(float seconds, bool revive) {
  if (co_await Quietly(Delay(seconds, Clock::Scaled, m_answering))) co_return;
  const auto canAnswer = [] { return !IsAskedWhetherHeLeaves(); };  // or the result would take the question's place
  if (!canAnswer() && co_await Quietly(Until(canAnswer, m_answering))) co_return;
  Answer(revive);
}

// The first answer wins, since the flag is cleared on entry. The action comes last, so it finds
// the pause lifted and the flags reset.
void DeathUIService::Answer(bool revive) {
  if (!std::exchange(IsShowingDeath, false)) return;
  if (m_offer->Offers) m_offer->Offers->IsShowingContinueOfferInDeath = false;
  // Relies on what was done at the death, not on the config, so only a pause set here is lifted.
  if (std::exchange(m_hasPaused, false)) m_offer->Session->PauseGame(false, *this);
  if (revive) TellMatch(GameState::Play);
  m_processResultAction(revive);
}

bool IsAskedWhetherHeLeaves() {
  const auto screens = ServiceLocator::FindGlobal<UIService>();
  const auto question = screens ? screens->GetScreen<ExitGameConfirmationPopup>() : Ref<ExitGameConfirmationPopup>();
  // A popup that is still closing counts as open, so a result waits until it is gone.
  return question && (question->IsOpen() || question->State() == UIScreenState::Closing);
}

bool IsPlayerAsked() { return DeathUIService::IsAsking() || IsAskedWhetherHeLeaves(); }

// ---- Out of time

ExtraTimeUIService::ExtraTimeUIService(Ptr<GameSessionService> session, Ptr<ContinueOfferService> offers, Ptr<UIService> ui)
    : m_offer(Make<ContinueOffer>(std::move(session), std::move(offers), ui)), m_uiService(std::move(ui)) {}

// Calls back at once with 0 when no offer can be made, so the caller must be ready for an answer
// before this returns.
void ExtraTimeUIService::ShowExtraTime(std::function<void(int)> processResultAction) {
  if (!m_offer->CanAsk() || !m_offer->Offers || !m_offer->Offers->IsEnabledAndActive()) return processResultAction(0);
  m_offer->Ask(EndGameResult::Timeout, {}, [next = std::move(processResultAction)](bool goesOn) {
    next(goesOn ? ContinueOfferService::RemoteConfig()->ExtraTimeValue : 0);
  });
}

// Covers both stages: the cancel stops an offer that hasn't opened yet, the close removes one that
// has.
void ExtraTimeUIService::HideExtraTime() {
  m_offer->Cancel();
  if (m_uiService && m_uiService->IsScreenOpen<ContinueOfferScreen>()) m_uiService->CloseScreen<ContinueOfferScreen>();
}

bool ExtraTimeUIService::IsAnswered() const {
  const Ref<ContinueOfferScreen> screen = m_uiService ? m_uiService->GetScreen<ContinueOfferScreen>() : nullptr;
  // IsAsked is reset by each new offer, so an answer left on the screen from an earlier one
  // doesn't count.
  return m_offer->IsAsked && screen && screen->IsAnswered();
}

}  // namespace game
