#include "engine/base/Time.h"

#include <chrono>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Task.h"

namespace engine {

static const std::thread::id s_mainThread = std::this_thread::get_id();

struct Posted {
  std::mutex lock;
  std::vector<std::function<void()>> work;
};

static Posted& AllPosted() {  // never destroyed: other threads may post until the program's very end
  static Posted& s_posted = *new Posted;
  return s_posted;
}

static std::vector<std::function<void()>> TakePosted() {
  std::lock_guard guard(AllPosted().lock);
  return std::exchange(AllPosted().work, {});
}

double Time::Now(Clock clock) { return clock == Clock::Scaled ? now : clock == Clock::World ? worldNow : unscaledNow; }

float Time::Delta(Clock clock) { return clock == Clock::Scaled ? delta : clock == Clock::World ? worldDelta : unscaledDelta; }

double Time::Real() {
  using namespace std::chrono;
  static const auto s_start = steady_clock::now();
  return realClock ? realClock() : duration<double>(steady_clock::now() - s_start).count();
}

bool IsMainThread() { return std::this_thread::get_id() == s_mainThread; }

void Post(std::function<void()> work) {
  std::lock_guard guard(AllPosted().lock);
  AllPosted().work.push_back(std::move(work));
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
