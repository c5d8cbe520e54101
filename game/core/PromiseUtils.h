#pragma once
#include <functional>

#include "engine/base/Routine.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

// Promises are tasks that never fail. context: who waits; when its routines end first, the promise is cancelled.
struct PromiseUtils {
  static Task<> Duration(float duration, bool scaledTime = true);
  static Task<> WaitUntil(Component& context, std::function<bool()> condition);
  static Task<> WaitFrame(Component& context) { return WaitFrames(context, 1); }
  static Task<> WaitFrames(Component& context, int frames);
  static Task<> WaitFixedUpdate(Component& context);  // done at once inside a physics step
};

struct PromiseYieldInstruction {  // a wait that whoever holds it ends
  bool KeepWaiting = false;
  auto Wait() const {
    return Until([this] { return !KeepWaiting; });
  }
};

struct PromiseExtensions {
  static Task<> Duration(Task<> promise, float duration, bool scaledTime = true);  // the time counts from its end on
  static Task<> WaitUntil(Task<> promise, Ref<Component> context, std::function<bool()> condition);
  static Task<> WaitFrame(Task<> promise, Ref<Component> context) { return WaitFrames(std::move(promise), std::move(context), 1); }
  static Task<> WaitFrames(Task<> promise, Ref<Component> context, int frames);
  template <class F> static Task<> ThenIf(Task<> promise, bool condition, F next) {  // asked now, not when the promise ends
    return condition ? Then(std::move(promise), std::move(next)) : promise;
  }
  static Task<> ThenRoutine(Task<> promise, std::function<Routine()> next, Ref<Component> context);
};

struct TweenExtensions {
  static Task<> GetPromise(Ptr<Tween>);  // after its own completion callback
};

struct AsyncOperationExtensions {
  static Task<> GetPromise(Loading operation) { return operation.Finished(); }
};

struct CancellationTokenSourceExtensions {
  static void Kill(CancelSource& source) { source.Cancel(); }
  static void Renew(CancelSource& source) { source.Renew(); }
};

struct TweenUtils {
  template <class T> struct AnimValue {
    std::function<T()> Get;
    std::function<void(const T&)> Set;
  };
  template <class T> static Ptr<Tween> AnimateTo(AnimValue<T> target, std::type_identity_t<T> endValue, float duration, float delay = 0,
                                                 Ease ease = Ease::Unset, std::function<void()> onStart = {},
                                                 std::function<void()> onComplete = {}) {
    return Tween::To(Property<T>{.owner = nullptr, .get = target.Get, .set = target.Set}, endValue, duration,
                     {.delay = delay, .ease = ease, .onStart = std::move(onStart), .onComplete = std::move(onComplete)});
  }
};

}  // namespace game
