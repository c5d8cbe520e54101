#include "game/liveops/LevelRaceWidget.h"

#include "engine/base/Format.h"
#include "engine/ui/LocalizedText.h"
#include "game/core/ServiceLocator.h"
#include "game/core/TweenAnimationCollection.h"
#include "game/liveops/LevelRaceScreens.h"
#include "game/liveops/LevelRaceService.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIService.h"

namespace game {

void LevelRaceWidget::Describe(Fields& f) {
  f(NAMED(m_unlockText))(NAMED(m_rankText))(NAMED(m_animations));
  HomeScreenWidget::Describe(f);
}

void LevelRaceWidget::RefreshState() {
  if (const auto race = LevelRaceService::AtHome()) race->ReadState();  // the time may have run out
  HomeScreenWidget::RefreshState();
}

std::string LevelRaceWidget::ResolveWidgetState() const {
  const auto race = LevelRaceService::AtHome();
  if (!race) return BaseStates::Hidden;
  switch (race->CurrentState()) {
    case LevelRaceState::Locked:
      return BaseStates::Locked;
    case LevelRaceState::Start:
      return BaseStates::Start;
    case LevelRaceState::Running:
      return BaseStates::Active;
    case LevelRaceState::Claim:
      return BaseStates::Claim;
    case LevelRaceState::Ended:
      return BaseStates::Ended;
    default:
      return BaseStates::Hidden;
  }
}

void LevelRaceWidget::SetState(const std::string& state) {
  HomeScreenWidget::SetState(state);
  const auto race = LevelRaceService::AtHome();
  if (state == BaseStates::Locked && m_unlockText)
    m_unlockText->Show("TXT_WIDGET_UNLOCK_AT_LEVEL",
                       {NumberFormattingUtils::FormatNumber(ABTestLoader::GetRemoteConfig<LevelRaceConfig>()->UnlockAtLevel)});
  if (race && m_rankText && (state == BaseStates::Active || state == BaseStates::Claim || state == BaseStates::Ended))
    m_rankText->text = race->CurrentProgress() > 0 ? LocalizationService::Place(race->PlayerOnGoingRank())
                                                   : Format("0/{0}", race->GetCurrentStageTarget());  // nobody leads from the start
}

std::optional<Duration> LevelRaceWidget::GetRemainingTimeForState(const std::string& state) {
  const auto race = LevelRaceService::AtHome();
  if (!race || (state != BaseStates::Start && state != BaseStates::Active)) return {};
  const std::optional<Duration> left = race->GetTimeDifference();
  if (!left) return {};
  return std::max(*left, Duration::FromSeconds(1));  // then it asks again
}

void LevelRaceWidget::Play(std::function<void()> onFinished) {
  m_animations->AddOnAnimationFinished(std::move(onFinished));
  m_animations->Play();
}

Task<> LevelRaceWidget::PlayAsync() { return m_animations->PlayAsync(); }

void LevelRaceWidget::OnWidgetClick() {
  const auto race = LevelRaceService::AtHome();
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!race || !ui || race->CurrentState() == LevelRaceState::Locked) return;
  if (race->HasStarted()) return ui->OpenScreen<LevelRaceProgressScreen>(UILayer::Popups);
  ui->OpenScreen<LevelRaceInfoPopup>({{}, race->GetCurrentStageTarget(), {}}, UILayer::Popups);
}

}  // namespace game
