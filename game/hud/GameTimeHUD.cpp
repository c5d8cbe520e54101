#include "game/hud/GameTimeHUD.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/motion/Sequence.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/PowerupsService.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/system/ABTestLoader.h"
#include "game/system/LocalizationService.h"

namespace game {

void GameTimeHUD::Describe(Fields& fields) { fields(NAMED(m_container))(NAMED(m_timer)); }

void GameTimeHUD::OnStarted() {
  if (!ServiceLocator::TryGetSceneService(m_gameSessionService)) return;
  m_gameSessionService->OnGamePaused.Add(this, &GameTimeHUD::OnGamePaused);
  m_gameSessionService->OnTimeAdded.Add(this, &GameTimeHUD::AddTime);
  m_gameSessionService->OnTimeLeftChanged.Add(this, [this](int seconds) {  // it may have run out, and go on with who is asked
    if (seconds > 0 && !m_gameSessionService->GameIsPaused()) m_timer->ResumeTimer();
  });
  // A second ends late in its frame, and the last ones are told at once in the middle of the screen: both say the same.
  m_gameSessionService->OnGameTick.Add(this, [this](int, int) { m_timer->OnFrame(); });
}

void GameTimeHUD::OnDestroyed() {
  if (!m_gameSessionService) return;
  m_gameSessionService->OnGamePaused.RemoveAll(this);
  m_gameSessionService->OnTimeAdded.RemoveAll(this);
  m_gameSessionService->OnTimeLeftChanged.RemoveAll(this);
  m_gameSessionService->OnGameTick.RemoveAll(this);
}

void GameTimeHUD_Reviewed::TextAnimationSettings::Describe(Fields& fields) {
  fields(NAMED(SecondsThreshold))(NAMED(Color))(NAMED(Duration))(NAMED(Ease));
}

void GameTimeHUD_Reviewed::TintByTimeGroup::Describe(Fields& fields) { fields(NAMED(TintGradient))(NAMED(GraphicsToTint)); }

void GameTimeHUD_Reviewed::OnCreated() {
  m_gameHudConfig = ABTestLoader::GetRemoteConfig<GameHudConfig>();
  m_textOriginalColor = m_timer->TimeText()->color;
}

void GameTimeHUD_Reviewed::OnStarted() {
  GameTimeHUD::OnStarted();
  m_textWarningAnimationSettings.SecondsThreshold = m_gameHudConfig->CountdownTimerColorSecondsThreshold;
  m_textWarningAnimationSettings.Color = m_gameHudConfig->CountdownTimerColor();
  m_timer->AnimateTick = m_gameHudConfig->CountdownTimerBounceSecondsThreshold > 0;
  m_timer->TimerTickAnimationSettings.SecondsThreshold = m_gameHudConfig->CountdownTimerBounceSecondsThreshold;
  m_timeWarningOverlaySecondsThreshold = m_gameHudConfig->CountdownOverlaySecondsThreshold;
  m_timer->OnTimerTick.Add(this, &GameTimeHUD_Reviewed::OnTick);
  UpdateVisuals(1);
  if (m_timeWarningOverlay) m_timeWarningOverlay->looping = false;
}

void GameTimeHUD_Reviewed::OnDestroyed() {
  GameTimeHUD::OnDestroyed();
  if (m_timer) m_timer->OnTimerTick.RemoveAll(this);
}

void GameTimeHUD_Reviewed::OnTick(Duration remaining) {
  const double seconds = remaining.Seconds();
  const int whole = m_gameSessionService ? m_gameSessionService->GameDurationInSeconds() : 0;
  UpdateVisuals(whole > 0 ? std::clamp(float(seconds / whole), 0.f, 1.f) : 0);
  if (seconds <= m_textWarningAnimationSettings.SecondsThreshold && !m_timer->IsAddTimeAnimationPlaying()) FlashText();
  if (m_timeWarningOverlay) UpdateOverlay(seconds);
}

void GameTimeHUD_Reviewed::UpdateVisuals(float share) {
  if (m_fillImage) m_fillImage->fillAmount = share;
  for (const TintByTimeGroup& group : m_tintByTimeGroups)
    for (const Ref<Graphic>& graphic : group.GraphicsToTint) graphic->color = group.TintGradient.Evaluate(1 - share);
}

void GameTimeHUD_Reviewed::FlashText() {
  if (m_textWarningColorTween) m_textWarningColorTween->Kill(true);
  Text& text = *m_timer->TimeText();
  text.color = m_textOriginalColor;
  const TextAnimationSettings& settings = m_textWarningAnimationSettings;
  m_textWarningColorTween = Tween::From<Color>(PropertyOf(text, &Text::color), settings.Color, settings.Duration, {.ease = settings.Ease});
}

void GameTimeHUD_Reviewed::UpdateOverlay(double remaining) {
  const std::vector<Color>& colors = m_gameHudConfig->CountdownOverlayColorSequence();
  if (remaining > m_timeWarningOverlaySecondsThreshold || colors.empty()) {
    if (!m_timeWarningOverlay->IsPlaying()) return;
    m_timeWarningOverlay->Stop();
    m_timeWarningOverlay->Clear();
    return;
  }
  const Color& color = colors[size_t(m_timeWarningOverlaySecondsThreshold - int(remaining)) % colors.size()];
  for (const Ref<UIParticles>& part : m_timeWarningOverlay->object->GetAllBelow<UIParticles>()) part->color = color;
  m_timeWarningOverlay->Play();
}

void GameTimeHUD_Reviewed::Describe(Fields& fields) {
  GameTimeHUD::Describe(fields);
  fields(NAMED(m_fillImage))(NAMED(m_tintByTimeGroups))(NAMED(m_textWarningAnimationSettings))(NAMED(m_timeWarningOverlay));
  fields(NAMED(m_timeWarningOverlaySecondsThreshold));
}

void HoleVFXMoreTimeText::Describe(Fields& f) { f(NAMED(m_text)); }

void HoleVFXMoreTimeText::OnStarted() {
  transform->SetLocalScale(Vec3(0));
  m_start = transform->LocalPosition();
  if (ServiceLocator::TryGetSceneService(m_powerups)) m_powerups->PowerUpTriggered.Add(this, &HoleVFXMoreTimeText::OnPowerUpTriggered);
}

void HoleVFXMoreTimeText::OnDestroyed() {
  if (m_powerups) m_powerups->PowerUpTriggered.RemoveAll(this);
}

void HoleVFXMoreTimeText::OnPowerUpTriggered(PowerUpType type) {
  const Ref<GameTimeHUD> clock = HudElement<GameTimeHUD>();
  if (type != PowerUpType::MoreTime || !clock) return;
  constexpr float Arrival = PowerUpMoreTime::SecondsToApply, Flight = 0.5f, Seen = 1.4f;
  const bool isUnderWay = m_flight && m_flight->IsPlaying();  // then it brings these as well
  m_seconds = PowerUpMoreTime::GetExtraTimeDurationSeconds() + (isUnderWay ? m_seconds : 0);
  m_text->text = Format("+{0}{1}", m_seconds, LocalizationService::Text("TXT_GAME_SECOND"));
  if (isUnderWay) return;
  Transform& place = *transform;
  place.SetLocalScale(Vec3(0));
  place.SetLocalPosition(m_start);
  m_flight = Sequence::Make({.owner = this});
  m_flight->Insert(Arrival - Seen, Tween::To(ScaleOf(place), Vec3(1), 0.25f, {.ease = Ease::OutBack}));
  m_flight->Insert(Arrival - Flight, Tween::To(PositionOf(place), clock->transform->Position(), Flight, {.ease = Ease::InQuad}));
  m_flight->Insert(Arrival - Flight, Tween::To(ScaleOf(place), Vec3(0.4f), Flight, {.ease = Ease::InQuad}));
  m_flight->Insert(Arrival, [this] { transform->SetLocalScale(Vec3(0)); });
}

void FinalRemainingTimeHUD::OnStarted() {
  if (ServiceLocator::TryGetSceneService(m_gameSessionService))
    m_gameSessionService->OnTimeLeftChanged.Add(this, &FinalRemainingTimeHUD::OnTimeLeftChanged);
}

void FinalRemainingTimeHUD::OnDestroyed() {
  if (m_gameSessionService) m_gameSessionService->OnTimeLeftChanged.RemoveAll(this);
}

void FinalRemainingTimeHUD::Show() {
  Ptr<EndOfLevelMechanicService> mechanics;
  const bool isBonus = ServiceLocator::TryGetSceneService(mechanics) &&
                       (mechanics->HasBonusEndOfLevelMechanic() || mechanics->CurrentEndOfLevelMechanicHandler->HasStarted());
  m_edge->SetActive(!isBonus);
  m_container->SetActive(true);
}

void FinalRemainingTimeHUD::OnTimeLeftChanged(int seconds) {
  if (seconds > 5) Hide();  // there is more again
}

void FinalRemainingTimeHUD::Describe(Fields& fields) { fields(NAMED(m_container))(NAMED(m_edge))(NAMED(m_timer)); }

}  // namespace game
