/*
 * Plays animations that bring interface objects in or take them out, singly or in sequence. Play()
 * starts the subclass's tween and returns a task, which OnFrame() completes by the clock rather
 * than by the tween's end. Start values are captured once, before the first play or rewind, and
 * the subclasses work out their targets from them.
 */
#include "game/ui/AnimationView.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "game/core/PromiseUtils.h"

namespace game {

void AbstractAnimationView::Initialize() {
  if (!std::exchange(initialized, true)) InitializeInternal();
}

Task<> AbstractAnimationView::Play(bool deactivateOnFinish, bool forward) {
  Initialize();
  object->SetActive(true);
  m_deactivateOnFinish = deactivateOnFinish;
  // Lets go whoever still waits for an interrupted play, before its source is replaced.
  if (finishPromise) finishPromise->Set();
  finishPromise.emplace();
  if (m_tween) m_tween->Kill(true);
  m_tween = PlayInternal(forward, {.ease = forward ? EaseIn : EaseOut, .owner = this});
  isPlaying = true;
  // With the defaults this is 0.1 * 0.8 = 0.08 s, so the next view can start while this tween is
  // still settling.
  playEndTime = Time::now + Duration * blockModifier;
  // Taken before StartPlay is raised, as a listener may call Play() again and replace
  // finishPromise.
  const Task<> finish = *finishPromise;
  StartPlay.Raise(*this);
  return PromiseExtensions::Duration(finish, finishDelay);
}

void AbstractAnimationView::OnFrame() {
  if (!isPlaying || Time::now < playEndTime) return;
  isPlaying = false;
  // Done before the promise is set, so those waiting find the object already inactive.
  if (m_deactivateOnFinish) object->SetActive(false);
  finishPromise->Set();
}

void AbstractAnimationView::Rewind(bool active) {
  Initialize();
  object->SetActive(active);
  RewindInternal();
}

void AbstractAnimationView::Describe(Fields& fields) {
  fields(NAMED(Duration))(NAMED(EaseIn))(NAMED(EaseOut))(NAMED(blockModifier))(NAMED(finishDelay));
}

// ---- Fade, move, scale

Property<float> FadeAnimationView::Alpha() {
  // Text is tried first, then another graphic, then a group, which must be there if neither is.
  Ref<Graphic> graphic = Get<Text>();
  if (!graphic) graphic = Get<Graphic>();
  if (!graphic) return PropertyOf(*Get<CanvasGroup>(), &CanvasGroup::alpha);
  return {graphic, [graphic] { return graphic->color.a; }, [graphic](float alpha) { graphic->color.a = alpha; }};
}

Ptr<Tween> FadeAnimationView::PlayInternal(bool forward, TweenOptions options) {
  // Scaled by the alpha captured at first: with a startValue of 0.5, a to of 1 fades to 0.5, not
  // to full.
  return Tween::To(Alpha(), startValue * (forward ? to : from), Duration, options);
}

void FadeAnimationView::Describe(Fields& fields) {
  fields(NAMED(from))(NAMED(to));
  AbstractAnimationView::Describe(fields);
}

Vec2 MoveAnimationView::Beside(Directions direction) const {
  // On a canvas of 1000 by 500, a currentPos of (20, 30) gives (-980, 30) for Left and (20, 530)
  // for Top.
  const Vec2 canvas = object->GetAbove<Canvas>(true)->Rectangle().Size();
  switch (direction) {
    case Directions::Left:
      return currentPos - Vec2(canvas.x, 0);
    case Directions::Right:
      return currentPos + Vec2(canvas.x, 0);
    case Directions::Top:
      return currentPos + Vec2(0, canvas.y);
    case Directions::Bottom:
      return currentPos - Vec2(0, canvas.y);
  }
  throw Error("There is no such direction");
}

void MoveAnimationView::InitializeInternal() {
  currentPos = Rectangle().AnchoredPosition();
  inPos = Beside(inPosition);
  outPos = Beside(outPosition);
}

Ptr<Tween> MoveAnimationView::PlayInternal(bool forward, TweenOptions options) {
  // Starts from where the object stands, so coming in from inPos needs a Rewind() first.
  return Tween::To(PropertyOf(Rectangle(), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition),
                   forward ? currentPos : outPos, Duration, options);
}

void MoveAnimationView::Describe(Fields& fields) {
  fields(NAMED(inPosition))(NAMED(outPosition));
  AbstractAnimationView::Describe(fields);
}

Ptr<Tween> UiScaleAnimationView::PlayInternal(bool forward, TweenOptions options) {
  const Vec3 end = startScale * (forward ? toMultiplier : fromMultiplier);
  if (punch) return Tween::Punch(ScaleOf(*transform), end, Duration, 10, 1, options);
  return Tween::To(ScaleOf(*transform), end, Duration, options);
}

void UiScaleAnimationView::Describe(Fields& fields) {
  fields(NAMED(fromMultiplier))(NAMED(toMultiplier))(NAMED(punch));
  AbstractAnimationView::Describe(fields);
}

// ---- Several

void AnimationSequenceController::Rewind() {
  // Each view stays inactive until its turn, when its Play() activates it.
  for (const Ref<AbstractAnimationView>& view : sequence) view->Rewind(false);
}

Task<> AnimationSequenceController::Play(bool forward) {
  if (forward) Rewind();
  const std::vector<Ref<AbstractAnimationView>> views = sequence;  // another list may come meanwhile
  // Backwards the last view comes first: of three, the indexes are 2, 1, 0.
  for (size_t i = 0; i < views.size(); ++i) co_await views[forward ? i : views.size() - 1 - i]->Play(false, forward);
}

Task<> AnimationSequenceController::Play(std::vector<Ref<AbstractAnimationView>> views) {
  sequence = std::move(views);
  return Play(true);
}

}  // namespace game
