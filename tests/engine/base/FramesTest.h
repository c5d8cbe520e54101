#pragma once
#include <gtest/gtest.h>

#include <string>

#include "engine/base/Time.h"

namespace engine {

// A frame loop without a scene, for whatever waits. Leaves nothing behind.
class FramesTest : public testing::Test {
protected:
  FramesTest() { Time::now = Time::unscaledNow = 0; }
  ~FramesTest() override { EndTasks(); }
  void Frame(double seconds = 0.1) {
    ++Time::frame;
    Time::now += seconds;
    Time::unscaledNow += seconds;
    RunPosted();
    for (Moment moment : {Moment::Update, Moment::Late, Moment::LateEnd, Moment::FrameEnd}) ContinueTasks(moment);
    DeleteOwnerless();
  }
  void Frames(int count) {
    while (count--) Frame();
  }
  std::string said;  // what happened, in order
};

}  // namespace engine
