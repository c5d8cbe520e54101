/*
 * Animates the chests of an event and keeps their count. IncrementScore asks the first
 * UIEventEatChest it finds to show its prize, then raises the count at once, without waiting for
 * the chest to arrive. UIEventChest separately pops up one chest for the player or one for the
 * rivals.
 */
#include "game/hud/EventHUD.h"

#include "engine/motion/Tween.h"

namespace game {

// Returns the tween, so a caller can either await its end or let it run beside other steps.
static Ptr<Tween> Scale(const Ref<SceneObject>& object, float size, float seconds, Ease ease, float delay = 0) {
  return Tween::To(ScaleOf(*object->transform), Vec3(size), seconds, {.delay = delay, .ease = ease});
}

void UIEventEatChest::Describe(Fields& f) { f(NAMED(RotatingImage))(NAMED(Chest))(NAMED(Target)); }

void UIEventEatChest::OnCreated() {
  for (const Ref<SceneObject>& part : {RotatingImage, Chest}) part->transform->SetLocalScale(Vec3(0));
}

Task<> UIEventEatChest::ShowAsync() {
  const Token token = Lifetime();
  RotatingImage->SetActive(true);
  Chest->SetActive(true);
  Scale(RotatingImage, 1, 1, Ease::OutBack);
  // At 1.01 seconds this outlasts the image's 1 second, so waiting for the chest alone also covers
  // the image before its next tween starts.
  co_await Scale(Chest, 1, 1.01f, Ease::OutBack)->Finished(token);
  co_await Scale(RotatingImage, 0, 0.5f, Ease::InBack, 0.3f)->Finished(token);
  // Not awaited: the chest shrinks for 0.4 seconds during its flight of 0.5.
  Scale(Chest, 0.3f, 0.4f, Ease::OutBack);
  const Vec3 counter(Target->AnchoredPosition(), 0);
  co_await Tween::To(PropertyOf(*Chest->transform, &Transform::LocalPosition, &Transform::SetLocalPosition), counter, 0.5f)
      ->Finished(token);
  for (const Ref<SceneObject>& part : {RotatingImage, Chest}) {
    part->SetActive(false);
    part->transform.As<RectTransform>()->SetAnchoredPosition(Vec2(0));
  }
}

void UIEventScore::Describe(Fields& f) { f(NAMED(onScreenMoveUI))(NAMED(txtChestCount)); }

void UIEventScore::Init() {
  object->SetActive(true);
  // The shift is relative, so each further call would move the parts down by another 40.
  for (const Ref<SceneObject>& part : onScreenMoveUI) part->transform->SetLocalPosition(part->transform->LocalPosition() - Vec3(0, 40, 0));
  ShowCount();
}

void UIEventScore::IncrementScore() {
  if (const Ref<UIEventEatChest> prize = FindFirst<UIEventEatChest>()) prize->Show();
  ++Points;
  ShowCount();
}

void UIEventScore::ShowCount() { txtChestCount->Show("TXT_GAME_OWN_CHESTS", {std::to_string(Points)}); }

void UIEventChest::Describe(Fields& f) { f(NAMED(Color))(NAMED(m_rivals)); }

// Must run before Eat, which grows a chest to full size from whatever scale it has.
void UIEventChest::Init() {
  for (const Ref<SceneObject>& chest : {Color, m_rivals}) chest->transform->SetLocalScale(Vec3(0));
}

void UIEventChest::Eat(bool byPlayer) { Scale(byPlayer ? Color : m_rivals, 1, 0.4f, Ease::InElastic); }

}  // namespace game
