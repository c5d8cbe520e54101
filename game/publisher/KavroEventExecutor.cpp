/*
 * Actions from any thread queue up under a lock, and once a frame the component takes the whole
 * queue and runs it in order. InitializeIfNeeded has to be called for that, or the queue only
 * grows.
 */
#include "game/publisher/KavroEventExecutor.h"

#include <atomic>

#include "engine/base/Log.h"

namespace game {

static std::mutex s_lock;
static std::vector<std::function<void()>> s_eventQueue;
static std::atomic<bool> s_isQueueEmpty = true;  // spares most frames the lock

void KavroEventExecutor::InitializeIfNeeded() {
  if (FindFirst<KavroEventExecutor>()) return;
  const Ref<SceneObject> object = SceneObject::Make("KavroEventExecutor");
  object->KeepAcrossLoads();
  object->Add<KavroEventExecutor>();
}

void KavroEventExecutor::ExecuteOnMainThread(std::function<void()> action) {
  if (!action) return;
  const std::lock_guard guard(s_lock);
  s_eventQueue.push_back(std::move(action));
  s_isQueueEmpty = false;
}

void KavroEventExecutor::OnFrame() {
  // Read without the lock: an action added just after this waits one frame more.
  if (s_isQueueEmpty) return;
  std::vector<std::function<void()>> actions;
  {
    const std::lock_guard guard(s_lock);
    // Taken out so that actions run without the lock and may queue others, which wait for the next
    // frame.
    actions.swap(s_eventQueue);
    s_isQueueEmpty = true;
  }
  for (const auto& action : actions) {
    try {
      action();
    } catch (const std::exception& error) {
      Log::Write(LogType::Error, std::string("[KavroEventExecutor] Exception during event execution: ") + error.what());
    }
  }
}

}  // namespace game
