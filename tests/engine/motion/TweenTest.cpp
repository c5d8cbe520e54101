#include "MotionTest.h"

namespace engine {

using TweenTest = MotionTest;

TEST_F(TweenTest, MovesAPropertyAfterItsDelay) {
  Thing thing;
  const Ptr<Tween> tween =
      Tween::To(HeightOf(thing), 10, 1, {.delay = 0.5f, .ease = Ease::Linear, .onStart = Say("s"), .onComplete = Say("c")});
  EXPECT_NEAR(tween->Duration(), 1.5, 1e-6);
  Frames(24);
  EXPECT_EQ(said, "");
  thing.height = 2;  // the start is read when it starts
  Frames(26);
  EXPECT_NEAR(thing.height, 6, 1e-4f);
  EXPECT_EQ(said, "s");
  Frames(25);
  EXPECT_EQ(thing.height, 10);
  EXPECT_EQ(said, "sc");
  EXPECT_FALSE(tween->IsPlaying());
  tween->Restart();
  EXPECT_EQ(thing.height, 2);
  Frames(75);
  EXPECT_EQ(said, "scsc");
}

TEST_F(TweenTest, TurnsRestartGoBackOrAddUp) {
  const struct {
    LoopType type;
    float values[3];  // after 0.5, 1.5 and 3 turns of 3
  } cases[] = {{LoopType::Restart, {5, 5, 10}}, {LoopType::Yoyo, {5, 5, 10}}, {LoopType::Incremental, {5, 15, 30}}};
  for (const auto& [type, values] : cases) {
    Thing thing;
    Tween::To(HeightOf(thing), 10, 1, {.ease = Ease::Linear, .loops = 3, .loopType = type});
    Frames(1, 0.5f);
    EXPECT_EQ(thing.height, values[0]);
    Frames(1, 0.75f);
    EXPECT_EQ(thing.height, type == LoopType::Yoyo ? 7.5f : type == LoopType::Restart ? 2.5f : 12.5f);
    Frames(1, 0.25f);
    EXPECT_EQ(thing.height, values[1]);
    Frames(1, 5);
    EXPECT_EQ(thing.height, values[2]);
  }
}

TEST_F(TweenTest, WholeNumbersEndExactly) {
  Thing thing;
  Tween::To(PropertyOf(thing, &Thing::count), 2000000001, 0.5f);
  Frames(10);
  EXPECT_GT(thing.count, 1000000000);
  Frames(15);
  EXPECT_EQ(thing.count, 2000000001);
}

TEST_F(TweenTest, PunchesShakesAndJumpsComeHome) {
  Thing punched, shaken, jumping;
  Tween::Punch(ScaleOf(punched), Vec3(0.2f), 0.5f, 10, 1);
  Tween::Shake(ScaleOf(shaken), Vec3(1, 0, 0), 0.5f, 20);
  Tween::Jump(PropertyOf(jumping, &Thing::position), Vec3(8, 0, 0), 5, 0.5f, {.ease = Ease::Linear});
  float most = 0, least = 9;
  for (int i = 0; i < 25; ++i) {
    Frames(1);
    most = std::max(most, punched.scale.x);
    least = std::min(least, punched.scale.x);
    EXPECT_EQ(shaken.scale.y, 1);
    if (i == 12) EXPECT_GT(jumping.position.y, 4.9f);
  }
  EXPECT_NEAR(most, 1.2f, 0.01f);
  EXPECT_NEAR(least, 0.84f, 0.01f);
  EXPECT_EQ(punched.scale, Vec3(1));
  EXPECT_EQ(shaken.scale, Vec3(1));
  EXPECT_EQ(jumping.position, Vec3(8, 0, 0));
}

TEST_F(TweenTest, EndsWithItsOwnersWithoutACallback) {
  Thing thing;
  auto target = Make<Thing>();
  auto second = Make<Thing>();
  Start(SayAtEnd(Tween::To(HeightOf(*target), 1, 0.1f, {.onComplete = Say("!")}), said));
  Tween::To(HeightOf(thing), 1, 0.1f, {.owner = second, .onComplete = Say("!")});
  Frames(1);
  const float height = thing.height;
  target = second = {};
  Frames(10);
  EXPECT_EQ(said, "w");
  EXPECT_EQ(thing.height, height);
}

TEST_F(TweenTest, AFailingPropertyFailsOnce) {
  int calls = 0;
  Thing listener;
  const Property<float> broken{{},
                               [] { return 0.f; },
                               [&](float) {
                                 ++calls;
                                 throw Error("no");
                               }};
  Log::errorReported.Add(&listener, [&](std::exception_ptr) { said += "e"; });
  const Ptr<Tween> tween = Tween::To(broken, 1, 1);
  Tween::Wait(0, {.onComplete = [] { throw Error("in a callback"); }});
  Frames(5);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(tween->IsPlaying());
  EXPECT_EQ(said, "ee");
}

TEST_F(TweenTest, RestartsKillsAndCompletesFromItsOwnCallbacks) {
  int turns = 0;
  const Ptr<Tween> again = Tween::Wait(0.1f);
  again->options.onComplete = [&] {
    if (++turns < 3) again->Restart();
  };
  Start(SayAtEnd(again, said));
  Frames(40);
  EXPECT_EQ(turns, 3);
  EXPECT_EQ(said, "w");

  said = "";
  const Ptr<Tween> killed = Tween::Wait(1, {.onComplete = Say("!")});
  killed->options.onStep = [killed] { killed->Kill(); };
  Start(SayAtEnd(killed, said));
  Frames(60);
  EXPECT_EQ(said, "w");

  said = "";
  Thing thing;
  const Ptr<Tween> completed = Tween::To(HeightOf(thing), 7, 1, {.onComplete = Say("!")});
  completed->options.onStart = [&] { completed->Complete(); };
  Start(SayAtEnd(completed, said));
  Frames(60);
  EXPECT_EQ(said, "!w");
  EXPECT_EQ(thing.height, 7);
}

TEST_F(TweenTest, CancellingEndsTheWaitOnly) {
  CancelSource cancel;
  const Ptr<Tween> tween = Tween::Wait(0.1f, {.onComplete = Say("c")});
  const Task<> wait = tween->Finished(cancel);
  cancel.Cancel();
  EXPECT_TRUE(wait.IsDone());
  Frames(5);
  EXPECT_EQ(said, "c");
}

}  // namespace engine
