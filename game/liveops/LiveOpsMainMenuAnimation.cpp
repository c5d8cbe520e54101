/*
 * Plays the flight of claimed amounts into the tournament buttons at home, then clears the
 * counters that called for it. The trigger asks ShouldShow, which needs a button whose event has
 * something claimed, and ShowAsync runs one sequence over those buttons and awaits it. The
 * sequence's last step resets the counters and switches the object off, while OnDisabled puts back
 * fade, buttons and time scale. A sequence killed earlier leaves the counters as they were, so the
 * animation can become due again.
 */
#include "game/liveops/LiveOpsMainMenuAnimation.h"

#include "engine/base/Wait.h"
#include "engine/device/Input.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/HomeConfigs.h"

namespace game {

void LiveOpsMainMenuAnimation::Describe(Fields& f) {
  f(NAMED(_bgFade))(NAMED(_startPosition))(NAMED(_eventButtons))(NAMED(m_animationSpeedMultiplierOnSkip));
}

void LiveOpsMainMenuAnimation::OnCreated() {
  m_areFrictionReductionFeaturesEnabled = ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures;
  object->SetActive(false);
}

bool LiveOpsMainMenuAnimation::ShouldShow() const {
  const Ref<LiveOpsEventScheduler> scheduler = LiveOpsEventScheduler::Instance();
  // A negative level count keeps the animation away even when amounts are waiting.
  return scheduler && scheduler->LiveOpsEventActive() &&
         GameData::FetchLevelCountForSystem(FTUEConfig::DisablableSystems::LiveEvents) >= 0 &&
         !ResolveButtons(scheduler->GetAllEventsData()).empty();
}

LiveOpsMainMenuAnimation::Buttons LiveOpsMainMenuAnimation::ResolveButtons(const std::vector<LiveOpsEventDataPtr>& events) const {
  Buttons buttons;
  // Flights start in the order of _eventButtons. An event without a local player, or with nothing
  // claimed, adds no button.
  for (const Ref<LiveOpsDailyEventButtonBase>& button : _eventButtons)
    for (const LiveOpsEventDataPtr& event : events)
      if (event->EventId == button->EventIdentifier().Text() && event->LocalPlayer && event->LocalPlayer->ClaimedAmount > 0)
        buttons.push_back(button);
  return buttons;
}

void LiveOpsMainMenuAnimation::ResetAllClaimedCounters(const std::vector<LiveOpsEventDataPtr>& events) {
  for (const LiveOpsEventDataPtr& event : events)
    if (event->LocalPlayer) event->LocalPlayer->ClaimedAmount = 0;
  GameData::ForceLiveOpsData(GameData::LiveOpsData());
}

Task<> LiveOpsMainMenuAnimation::ShowAsync() {
  const std::vector<LiveOpsEventDataPtr> events = LiveOpsEventScheduler::Instance()->GetAllEventsData();
  const Buttons buttons = ResolveButtons(events);
  object->SetActive(true);
  m_wasAnimationSkipped = false;
  const bool isDimmed = !m_areFrictionReductionFeaturesEnabled;
  animationSeq = Sequence::Make({.owner = this});
  animationSeq->Append([buttons] {
    for (const auto& button : buttons) button->SetupAnimation();
  });
  if (isDimmed) animationSeq->Append(Tween::To(PropertyOf(*_bgFade, &CanvasGroup::alpha), 1, 0.3f));
  for (const auto& button : buttons) {
    animationSeq->Append([this, button] { button->StartAnimation(_startPosition->Position()); });
    animationSeq->Append(Tween::Wait(INTERVAL_BETWEEN_BUTTONS));
  }
  // With two buttons the dimmed run lasts 0.3 + 2 * 0.35 + 1.5 + 0.3 = 2.8 seconds, the undimmed
  // one 2.2.
  animationSeq->Append(Tween::Wait(1.5f));
  if (isDimmed) animationSeq->Append(Tween::To(PropertyOf(*_bgFade, &CanvasGroup::alpha), 0, 0.3f));
  animationSeq->Append([this, buttons, events] {
    for (const auto& button : buttons) button->StopAnimation();
    ResetAllClaimedCounters(events);
    object->SetActive(false);
  });
  co_await Quietly(Ptr<Sequence>(animationSeq)->Finished(Lifetime()));
}

void LiveOpsMainMenuAnimation::OnFrame() {
  if (!m_areFrictionReductionFeaturesEnabled || m_wasAnimationSkipped || !animationSeq || !animationSeq->IsPlaying()) return;
  if (Input::Touches().empty() && !Input::AnyWentDown()) return;
  // Stored on the first touch only: the flag set below keeps a second touch from saving the raised
  // scale as the original.
  m_originalTimeScale = Time::scale;
  Time::scale = m_animationSpeedMultiplierOnSkip;
  m_wasAnimationSkipped = true;
}

void LiveOpsMainMenuAnimation::OnDisabled() {
  if (animationSeq) animationSeq->Kill();
  _bgFade->alpha = 0;
  for (const auto& button : _eventButtons)
    if (button) button->KillAnimation();
  // The time scale outlives this object, so it has to be restored here; exchange also clears the
  // flag, so that happens once, and only after a touch changed it.
  if (std::exchange(m_wasAnimationSkipped, false)) Time::scale = m_originalTimeScale;
}

// ---- At home

static Ref<LiveOpsMainMenuAnimation> AtHome() { return FindFirst<LiveOpsMainMenuAnimation>(true); }
bool LiveOpsMainMenuAnimation::TriggerStrategy::ShouldTrigger() const {
  const Ref<LiveOpsMainMenuAnimation> animation = AtHome();
  return animation && animation->ShouldShow();
}
Task<> LiveOpsMainMenuAnimation::TriggerStrategy::ExecuteAndAwaitAsync(Token) {
  if (const Ref<LiveOpsMainMenuAnimation> animation = AtHome()) co_await animation->ShowAsync();
}

}  // namespace game
