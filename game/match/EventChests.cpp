#include "game/match/EventChests.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "game/core/LogChannels.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/ui/ZorbelPulse.h"

namespace game {

void EventFallingObject::Describe(Fields& f) { f(NAMED(DefaultParticleSystem)); }

void EventFallingObject::HaveBeenEaten() {
  for (const Ref<ParticleSystem>& glow : DefaultParticleSystem->GetAllBelow<ParticleSystem>()) {
    glow->Stop();
    glow->looping = false;
    glow->Play();
  }
}

Ref<SceneObject> ChestIndicator::Init() {
  _disabled = false;
  if (const Ref<IndicatorsHUD> arrows = FindFirst<IndicatorsHUD>(true); !mainCanvas && arrows)
    mainCanvas = arrows->transform.As<RectTransform>();  // they come and go together
  const Ref<SceneObject> icon = SceneObject::Make(object->name + ": OTI icon", mainCanvas);
  m_icon = icon->transform.As<RectTransform>();
  m_icon->SetLocalScale(m_targetIconScale);
  icon->Add<Image>()->sprite = m_targetIconOnScreen;
  const Ref<ZorbelPulse> pulse = icon->Add<ZorbelPulse>();
  pulse->targetScaleX = 1.5f * m_targetIconScale.x;
  pulse->targetScaleY = 1.5f * m_targetIconScale.y;
  pulse->SetEnabled(false);
  pulse->SetEnabled(true);  // with these
  return icon;
}

Vec2 ChestIndicator::PlaceOnScreen(Vec3 viewport, Vec2 screen, const Rect& inside) {
  Vec2 at(viewport);
  if (viewport.z < 0) {  // behind the camera all is mirrored: away from the middle, to the edge
    const Vec2 away = Vec2(0.5f) - at;
    const float most = std::max({std::abs(away.x), std::abs(away.y), 0.001f});
    at = Vec2(0.5f) + (glm::length(away) < 0.001f ? Vec2(0, -1) : away / most);
  }
  at *= screen;
  return {std::clamp(at.x, inside.x, inside.x + inside.width), std::clamp(at.y, inside.y, inside.y + inside.height)};
}

void ChestIndicator::OnLateFrame() {
  const Ref<Camera> camera = Camera::Main();
  if (_disabled || !camera || !m_icon) return;
  if (transform->Position().y < -5) {
    _disabled = true;  // it fell into a hole
    return;
  }
  const Vec2 screen(float(Screen::Size().width), float(Screen::Size().height));
  const float pixel = screen.x / 1080;  // on any screen the icons keep clear of the same things
  const Rect inside{m_edgeBufferL * pixel, m_edgeBufferB * pixel, screen.x - (m_edgeBufferL + m_edgeBufferR) * pixel,
                    screen.y - (m_edgeBufferB + m_edgeBufferT) * pixel};
  const Vec3 viewport = camera->WorldToViewport(transform->Position());
  const Vec2 place = PlaceOnScreen(viewport, screen, inside);
  m_icon->object->SetActive(viewport.z < 0 || place != Vec2(viewport) * screen);
  if (const Ref<RectTransform> parent = m_icon->Parent().As<RectTransform>()) m_icon->SetLocalPosition({parent->FromScreen(place), 0});
}

void ChestIndicator::Clean() {
  LogChannels::Debug.LogDebug("<color=blue>[GameManager:ProcessCapture] Cleaning! </color>");
  if (m_icon) m_icon->object->SetActive(false);
  SetEnabled(false);
}

void ChestIndicator::Describe(Fields& f) {
  f(NAMED(mainCanvas))(NAMED(m_targetIconOnScreen))(NAMED(m_edgeBufferB))(NAMED(m_edgeBufferT))(NAMED(m_edgeBufferL));
  f(NAMED(m_edgeBufferR))(NAMED(m_targetIconScale));
}

void UIEventGameModeButton::Describe(Fields& f) { f(NAMED(m_button)); }

}  // namespace game
