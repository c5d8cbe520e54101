#include "game/hud/RemainingTimeAlertHUD.h"

#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Localization.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/SoundManager.h"
#include "game/hole/GameSessionService.h"

namespace game {

void RemainingTimeAlertHUD::OnCreated() {
  m_remainingTimeTextTmp->text.clear();
  if (Localization::Language() == "Japanese") m_remainingTimeTextTmp->fontSize = 55;
  Hide();
}

void RemainingTimeAlertHUD::OnStarted() {
  if (ServiceLocator::TryGetSceneService(m_session)) m_session->OnGameTick.Add(this, [this](int, int) { Tick(); });
}

void RemainingTimeAlertHUD::OnDestroyed() {
  if (m_session) m_session->OnGameTick.RemoveAll(this);
}

void RemainingTimeAlertHUD::Tick() {
  if (m_ticks <= 0) return;
  if (Get<CanvasGroup>()->alpha == 0) Hide();  // something else is told: after it, this would no longer be true
  --m_ticks;
  SoundManager::PlaySound("Timer_Tick");
}

void RemainingTimeAlertHUD::Show() {
  Transform& content = *m_content->transform;
  Tween::KillAll(content);  // or it would still go when its old time is up
  content.SetLocalScale(Vec3(1));
  m_content->SetActive(true);
}

void RemainingTimeAlertHUD::ShowRemainingTime(int seconds) {
  m_ticks = 6;
  Tick();
  Show();
  Tween::From(ScaleOf(*m_content->transform), Vec3(0), 0.2f, {.ease = Ease::OutBack});
  const Phrase* unit = Localization::Find("TXT_GAME_SECOND");
  m_remainingTimeTextTmp->text = Format("{0}{1}", seconds, unit ? unit->text : "s");
  Tween::Wait(3, {.owner = m_content->transform, .onComplete = [this] { HideWithAnimation(); }});
}

void RemainingTimeAlertHUD::HideWithAnimation() {
  Tween::To(ScaleOf(*m_content->transform), Vec3(0), 0.2f, {.onComplete = [this] { Hide(); }});
}

void RemainingTimeAlertHUD::ShowFeverTimeUI() {
  m_ticks = 0;
  m_remainingLabelTextTmp->object->SetActive(false);
  m_remainingTimeTextTmp->object->SetActive(false);
  m_remainingTimeTextForFeverTimeTmp->object->SetActive(true);
}

void RemainingTimeAlertHUD::Describe(Fields& fields) {
  fields(NAMED(m_content))(NAMED(m_remainingTimeTextTmp))(NAMED(m_remainingTimeTextForFeverTimeTmp))(NAMED(m_remainingLabelTextTmp));
}

}  // namespace game
