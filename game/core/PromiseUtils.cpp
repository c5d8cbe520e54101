/*
 * Builds tasks for waits: time is measured by a tween, conditions and frames by a routine that
 * runs on a component and resolves a promise. The chained forms start their wait inside Then, once
 * the earlier promise has ended.
 */
#include "game/core/PromiseUtils.h"

#include "engine/Loop.h"

namespace game {

// The parameters are taken by value because the routine outlives the call that starts it. A
// condition that already holds needs no frame.
static Routine ResolveWhen(TaskSource<> promise, std::function<bool()> isOver) {
  while (!isOver()) co_await NextFrame();
  promise.Set();
}

static Task<> WaitFor(Component& context, std::function<bool()> isOver) {
  const TaskSource<> promise;
  Start(context, ResolveWhen(promise, std::move(isOver)));
  return promise;
}

Task<> PromiseUtils::Duration(float duration, bool scaledTime) {
  if (duration <= 0) return {};
  return Tween::Wait(duration, {.clock = scaledTime ? Clock::Scaled : Clock::Unscaled})->Finished();
}

Task<> PromiseUtils::WaitUntil(Component& context, std::function<bool()> condition) { return WaitFor(context, std::move(condition)); }

Task<> PromiseUtils::WaitFrames(Component& context, int frames) {
  // The lambda keeps its own counter. With 2 the tests see 2, 1 and 0, which makes two waits; 0 or
  // less makes none.
  return WaitFor(context, [frames]() mutable { return frames-- <= 0; });
}

Task<> PromiseUtils::WaitFixedUpdate(Component& context) { return WaitFrames(context, Loop::IsInPhysicsStep() ? 0 : 1); }

Task<> PromiseExtensions::Duration(Task<> promise, float duration, bool scaledTime) {
  if (duration <= 0) return promise;
  return Then(std::move(promise), [=] { return PromiseUtils::Duration(duration, scaledTime); });
}

Task<> PromiseExtensions::WaitUntil(Task<> promise, Ref<Component> context, std::function<bool()> condition) {
  return Then(std::move(promise), [=] { return PromiseUtils::WaitUntil(*context, condition); });
}

Task<> PromiseExtensions::WaitFrames(Task<> promise, Ref<Component> context, int frames) {
  return Then(std::move(promise), [=] { return PromiseUtils::WaitFrames(*context, frames); });
}

static Routine RunAndResolve(Routine routine, TaskSource<> promise) {
  co_await std::move(routine);
  promise.Set();
}

Task<> PromiseExtensions::ThenRoutine(Task<> promise, std::function<Routine()> next, Ref<Component> context) {
  return Then(std::move(promise), [=]() -> Task<> {
    const TaskSource<> ended;
    // The routine is created only now, after the earlier promise.
    Start(*context, RunAndResolve(next(), ended));
    return ended;
  });
}

// Holding the tween by value keeps it alive until it has finished.
static Task<> ResolveAfter(Ptr<Tween> tween) { co_await tween->Finished(); }

Task<> TweenExtensions::GetPromise(Ptr<Tween> tween) {
  // Tested outside the coroutine, so the error reaches the caller directly and not through the
  // task.
  if (!tween) throw Error("Tween is null");
  return ResolveAfter(std::move(tween));
}

}  // namespace game
