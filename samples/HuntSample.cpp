/*
 * Opens a live event's popup and fills the event with players so that it starts at once. Show
 * keeps the config; from then on OnFrame asks the scheduler for the event each frame until it is
 * ready to start. Starting it changes its state, so later frames leave it alone.
 */
#include "samples/HuntSample.h"

#include "game/core/ServiceLocator.h"
#include "game/liveops/LiveOpsConfig.h"
#include "game/liveops/LiveOpsEventPopup.h"
#include "game/ui/UIService.h"

namespace samples {

void HuntSample::Show(const std::string& eventId) {
  m_config = game::LiveOpsConfig::Instance().TryGetConfigFor(eventId);
  m_scheduler->object->SetActive(true);
  const game::LiveOpsEventPopupParams params{{}, m_config, m_scheduler.Get()};
  game::ServiceLocator::Global()->Get<game::UIService>()->OpenScreen<game::LiveOpsEventPopup>(params, game::UILayer::Popups);
}

// The scheduler only says when a hunt would begin: this one begins at once, and ends while one looks.
void HuntSample::OnFrame() {
  game::LiveOpsEventDataPtr event;
  if (!m_config || !m_scheduler->TryGetEventDataFor(*m_config, event) ||
      event->CurrentState() != game::LiveOpsEventData::State::ReadyToStart)
    return;
  int own = 0;
  const std::vector<game::LiveOpsPlayerData> players = m_scheduler->PlayersRank(*event, own);
  // The first player becomes the local one and the rest become bots, so the list must hold at
  // least one.
  event->LocalPlayer = std::make_shared<game::LiveOpsPlayerData>(players[0]);
  event->BotPlayers.assign(players.begin() + 1, players.end());
  event->LiveOpsTournamentsResourceType = game::CurrencyTypeExtensions::ToLiveOpsTournamentsCurrencyType(m_config->Setting.Currency);
  // One reading of the clock serves both dates, so they lie exactly 20 seconds apart.
  const DateTime now = m_scheduler->TimeService()->CurrentDateTimeUtc();
  event->StartDateSerializable = game::LiveOpsEventData::WriteDate(now);
  event->EndDateSerializable = game::LiveOpsEventData::WriteDate(now + Duration::FromSeconds(20));
  event->SetCurrentState(game::LiveOpsEventData::State::InProgress);
}

void HuntSample::Describe(Fields& f) { f(NAMED(m_scheduler)).Operation<&HuntSample::Show>("Show"); }

}  // namespace samples
