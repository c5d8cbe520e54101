#include "engine/base/Time.h"

#include <chrono>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Task.h"

namespace engine {

static const std::thread::id s_mainThread = std::this_thread::get_id();

// Other threads may post until the program's very end, so it is never destroyed.
struct Posted {
  std::mutex lock;
  std::vector<std::function<void()>> work;
};
static Posted& s_posted = *new Posted;

static std::vector<std::function<void()>> TakePosted() {
  std::lock_guard guard(s_posted.lock);
  return std::exchange(s_posted.work, {});
}

double Time::Real() {
  using namespace std::chrono;
  static const auto s_start = steady_clock::now();
  return realClock ? realClock() : duration<double>(steady_clock::now() - s_start).count();
}

bool IsMainThread() { return std::this_thread::get_id() == s_mainThread; }

void Post(std::function<void()> work) {
  std::lock_guard guard(s_posted.lock);
  s_posted.work.push_back(std::move(work));
}

void RunPosted() {
  for (const auto& work : TakePosted()) Guard("posted work", work);
}

void EndTasks() {
  using detail::Frame;
  Frame::ending = true;
  while (!Frame::all.IsAlone()) static_cast<Frame*>(Frame::all.next)->handle.destroy();
  TakePosted();
  Frame::ending = false;
  DeleteOwnerless();
}

}  // namespace engine
