/*
 * Runs the chest race of an event match. ChestRace spreads the chests over shuffled places, counts
 * each one that is eaten, and at the end removes the icons and brings back the earlier mode. A
 * chest can carry an EventFallingObject, whose glow is cut loose from it, and a ChestIndicator,
 * which moves an icon along the screen's edge while the chest is out of sight.
 * ProcessEventGameInit has to run first, since it makes the icons and frees the glows.
 */
#include "game/match/EventChests.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/EditorConstants.h"
#include "game/core/LogChannels.h"
#include "game/hole/FallingObject.h"
#include "game/hud/EventHUD.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/levels/GameModeManager.h"
#include "game/system/Brindle.h"
#include "game/ui/ZorbelPulse.h"

namespace game {

void EventFallingObject::Describe(Fields& f) { f(NAMED(DefaultParticleSystem)); }

void EventFallingObject::HaveBeenEaten() {
  // Each system plays once more without looping, so the glow runs out by itself instead of
  // vanishing at once.
  for (const Ref<ParticleSystem>& glow : DefaultParticleSystem->GetAllBelow<ParticleSystem>()) {
    glow->Stop();
    glow->looping = false;
    glow->Play();
  }
}

Ref<SceneObject> ChestIndicator::Init() {
  // The flag starts out true, which keeps OnLateFrame idle until Init has run.
  _disabled = false;
  if (const Ref<IndicatorsHUD> arrows = FindFirst<IndicatorsHUD>(true); !mainCanvas && arrows)
    mainCanvas = arrows->transform.As<RectTransform>();  // they come and go together
  const Ref<SceneObject> icon = SceneObject::Make(object->name + ": OTI icon", mainCanvas);
  m_icon = icon->transform.As<RectTransform>();
  m_icon->SetLocalScale(m_targetIconScale);
  icon->Add<Image>()->sprite = m_targetIconOnScreen;
  const Ref<ZorbelPulse> pulse = icon->Add<ZorbelPulse>();
  // Half as large again as the icon at rest: a scale of 0.8 pulses towards 1.2.
  pulse->targetScaleX = 1.5f * m_targetIconScale.x;
  pulse->targetScaleY = 1.5f * m_targetIconScale.y;
  pulse->SetEnabled(false);
  pulse->SetEnabled(true);  // with these
  return icon;
}

// Takes a viewport point, 0 to 1 across the screen with the depth in z, and gives pixels. A point
// behind the camera at (0.6, 0.5) has away = (-0.1, 0) and most = 0.1, so it moves to (-0.5, 0.5);
// on a screen of 1080 by 1920 that is (-540, 960), which is then clamped to the left edge.
Vec2 ChestIndicator::PlaceOnScreen(Vec3 viewport, Vec2 screen, const Rect& inside) {
  Vec2 at(viewport);
  if (viewport.z < 0) {  // behind the camera all is mirrored: away from the middle, to the edge
    const Vec2 away = Vec2(0.5f) - at;
    // The floor of 0.001 keeps the division finite. A chest straight behind has no direction, and
    // its icon goes to the bottom.
    const float most = std::max({std::abs(away.x), std::abs(away.y), 0.001f});
    at = Vec2(0.5f) + (glm::length(away) < 0.001f ? Vec2(0, -1) : away / most);
  }
  at *= screen;
  // std::clamp needs its lower bound no higher than the upper one, so the rectangle may not have a
  // negative size.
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
  // On a screen 2160 wide a buffer of 100 becomes 200 pixels.
  const float pixel = screen.x / 1080;  // on any screen the icons keep clear of the same things
  const Rect inside{m_edgeBufferL * pixel, m_edgeBufferB * pixel, screen.x - (m_edgeBufferL + m_edgeBufferR) * pixel,
                    screen.y - (m_edgeBufferB + m_edgeBufferT) * pixel};
  const Vec3 viewport = camera->WorldToViewport(transform->Position());
  const Vec2 place = PlaceOnScreen(viewport, screen, inside);
  // PlaceOnScreen leaves a point within the rectangle unchanged, so equal values mean that the
  // chest is in view and needs no icon. Exact comparison works because both sides multiply the
  // same numbers.
  m_icon->object->SetActive(viewport.z < 0 || place != Vec2(viewport) * screen);
  if (const Ref<RectTransform> parent = m_icon->Parent().As<RectTransform>()) m_icon->SetLocalPosition({parent->FromScreen(place), 0});
}

void ChestIndicator::Clean() {
  LogChannels::Debug.LogDebug("<color=blue>[GameManager:ProcessCapture] Cleaning! </color>");
  // The icon is only hidden here; ProcessEventGameEnd destroys it through _icons.
  if (m_icon) m_icon->object->SetActive(false);
  SetEnabled(false);
}

void ChestIndicator::Describe(Fields& f) {
  f(NAMED(mainCanvas))(NAMED(m_targetIconOnScreen))(NAMED(m_edgeBufferB))(NAMED(m_edgeBufferT))(NAMED(m_edgeBufferL));
  f(NAMED(m_edgeBufferR))(NAMED(m_targetIconScale));
}

void ChestRace::ProcessEventGameInit() {
  Brindle::TrackCustomEvent("event_game_start");
  const Ref<SceneObject> positions = FindTagged(EditorConstants::Tags::EVENT_POSITIONS);
  const Ref<SceneObject> items = FindTagged(EditorConstants::Tags::EVENT_ITEMS);
  if (!positions || !items) return;
  const auto shuffled = [](const SceneObject& parent) {
    std::vector<Ref<Transform>> children;
    for (const Ref<Transform>& child : parent.transform->Children()) children.push_back(child);
    return FisherYatesRandom::Shuffle_Fisher_Yates(children);
  };
  for (const Ref<UIEventScore>& score : FindAll<UIEventScore>(true)) score->Init();
  for (const Ref<UIEventChest>& slot : FindAll<UIEventChest>(true)) slot->Init();
  std::vector<Ref<Transform>> places = shuffled(*positions);
  for (const Ref<Transform>& place : places) place->object->SetActive(false);
  for (const Ref<Transform>& item : shuffled(*items)) {
    // Items beyond the number of places are removed: with 7 items and 5 places, the last 2 of the
    // shuffled order go.
    if (places.empty()) {
      Destroy(item->object);
      continue;
    }
    // Places are taken from the back of the list and dropped, so no two items share one.
    item->SetPosition(places.back()->Position() + Vec3(0, 0.1f, 0));
    places.pop_back();
    if (const Ref<ChestIndicator> indicator = item->Get<ChestIndicator>()) _icons.push_back(indicator->Init());
    // Has to follow the move: Init cuts the glow loose from its parent, and from then on it no
    // longer travels with the chest.
    if (const Ref<EventFallingObject> chest = item->Get<EventFallingObject>()) chest->Init();
  }
}

bool ChestRace::Eat(const FallingObject& thing, bool byPlayer) {
  static constexpr int ChestsToEat = 5;
  if (const Ref<EventFallingObject> chest = thing.Get<EventFallingObject>()) chest->HaveBeenEaten();
  if (const Ref<ChestIndicator> indicator = thing.Get<ChestIndicator>()) indicator->Clean();
  Spins += byPlayer;
  if (const Ref<UIEventScore> score = FindFirst<UIEventScore>(); byPlayer && score) score->IncrementScore();
  const std::vector<Ref<UIEventChest>> slots = FindAll<UIEventChest>();
  // The count before this chest is the slot's index, so the first chest fills slot 0. Chests
  // beyond the slots still count.
  if (size_t(EventObjectsEaten) < slots.size()) slots[size_t(EventObjectsEaten)]->Eat(byPlayer);
  // Becomes true with the fifth chest, whoever ate it, and stays true for later ones.
  return ++EventObjectsEaten >= ChestsToEat;
}

void ChestRace::ProcessEventGameEnd() {
  for (const Ref<ChestIndicator>& indicator : FindAll<ChestIndicator>()) indicator->Clean();
  // The list is emptied before the icons are destroyed, so a second call finds none of them again.
  for (const Ref<SceneObject>& icon : std::exchange(_icons, {}))
    if (icon) Destroy(icon);
  // Sent before the counters are reset, or it would report 0.
  Brindle::TrackCustomEvent("event_game_end", {{"spins", Spins}});
  Spins = EventObjectsEaten = 0;
  GameModeManager::Instance()->SetCurrentMode(GameModeManager::Instance()->EventPreviousMode);
}

void UIEventGameModeButton::Describe(Fields& f) { f(NAMED(m_button)); }

}  // namespace game
