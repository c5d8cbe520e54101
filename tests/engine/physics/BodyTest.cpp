#include <cmath>
#include <limits>

#include "tests/engine/physics/PhysicsTest.h"

namespace engine {
namespace {

class BodyTest : public PhysicsTest {};

struct Shy : Component {
  void OnMoved() override {
    if (transform->Position().y < 5) object->SetActive(false);
  }
};

TEST_F(BodyTest, ASleeperFallsThroughTheGroundOnceItsLayerLetsIt) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 0.5f, 0});
  Run(2);
  EXPECT_TRUE(box->IsSleeping());
  EXPECT_EQ(box->Velocity(), Vec3(0));

  box->object->layer = InHole;
  Run(0.24f);
  EXPECT_LT(HeightOf(box), -1);

  box->object->layer = OnGround;  // and is pushed up again
  Run(3);
  EXPECT_NEAR(HeightOf(box), 0.5f, 0.05f);
}

TEST_F(BodyTest, OneOfTwoCollidersSinksWhileTheOtherHolds) {
  Ref<RigidBody> box = SceneObject::Make("box")->Add<RigidBody>();
  box->transform->SetPosition({0, 0.5f, 0});
  Ref<SceneObject> holding = Add(OnGround, {-1, 0.5f, 0}, Vec3(1), box->transform);
  Ref<SceneObject> sinking = Add(OnGround, {1, 0.5f, 0}, Vec3(1), box->transform);
  Run(2);
  sinking->layer = InHole;
  Run(0.3f);
  EXPECT_LT(sinking->transform->Position().y, 0);
  EXPECT_GT(holding->transform->Position().y, 0.3f);
}

TEST_F(BodyTest, AMovingFloorCarriesNothingAlongAndDropsTheSleeperOnIt) {
  Ref<RigidBody> floor = AddKinematic(Tube, {0, 1, 0}, {50, 2, 50});
  Ref<RigidBody> box = AddBody(InHole, {0, 2.5f, 0});
  Run(1);
  Run(1, [&] { Move(floor, {0.1f, 0, 0}); });
  EXPECT_NEAR(box->transform->Position().x, 0, 0.2f);
  EXPECT_NEAR(HeightOf(box), 2.5f, 0.05f);

  Run(2);
  EXPECT_TRUE(box->IsSleeping());
  floor->transform->SetPosition({60, 1, 0});
  Run(0.3f);
  EXPECT_LT(HeightOf(box), 1);
}

TEST_F(BodyTest, WhoeverLeansOnWhatGoesAwayWakes) {
  Ref<RigidBody> lower = AddBody(OnGround, {0, 0.5f, 0}), upper = AddBody(OnGround, {0, 1.5f, 0});
  Run(3);
  EXPECT_TRUE(upper->IsSleeping());
  lower->object->SetActive(false);
  Run(0.5f);
  EXPECT_NEAR(HeightOf(upper), 0.5f, 0.05f);
}

TEST_F(BodyTest, ATubePinnedInEveryStepMovesEvenly) {
  const float frame = 1 / 144.f, step = 1 / 20.f;
  Ref<RigidBody> tube = AddTube({0, 0, 0}, 4);
  tube->interpolate = true;
  float left = 0, last = 0, shortest = 1, longest = 0;
  for (int i = 0; i < 300; ++i) {
    left += frame;
    if (left >= step) Physics::ShowPoses(1);
    for (; left >= step; left -= step)
      Run(
          step,
          [&] {
            const Vec3 place = tube->transform->Position();
            tube->transform->SetPosition({place.x, 0, place.z});
            tube->SetVelocity({5, 0, 0});
          },
          step);
    Physics::ShowPoses(left / step);
    const float x = tube->transform->Position().x;
    if (i > 50) {
      shortest = std::min(shortest, x - last);
      longest = std::max(longest, x - last);
    }
    last = x;
  }
  EXPECT_NEAR(shortest, 5 * frame, 0.001f);
  EXPECT_NEAR(longest, 5 * frame, 0.001f);
}

TEST_F(BodyTest, NothingLeavesATubeThatMovesAndGrows) {
  float width = 4;
  Ref<RigidBody> tube = AddTube({0, 0, 0}, width);
  std::vector<Ref<RigidBody>> inside;
  for (int i = 0; i < 12; ++i) inside.push_back(AddBody(InHole, {std::cos(i) * 0.8f, -2 - i, std::sin(i) * 0.8f}, Vec3(0.8f)));
  Run(0.6f, [&] {
    width += 0.1f;
    tube->SetVelocity({5, 0, 0});
    tube->transform->SetLocalScale({width, 1, width});
    for (const Ref<RigidBody>& body : inside) {
      const Vec3 way = body->transform->Position() - tube->transform->Position();
      EXPECT_LT(std::hypot(way.x, way.z), width * 0.55f);
    }
  });
}

TEST_F(BodyTest, BelowAMovingBodyKinematicOnesGoAlongAndOthersStay) {
  for (bool interpolate : {false, true}) {
    Ref<RigidBody> tube = AddTube({0, 0, 0}, 2);
    tube->interpolate = interpolate;
    Ref<RigidBody> thing = AddBody(OnGround, {5, 0.5f, 0}, Vec3(1), tube->transform);
    Ref<RigidBody> floor = AddBody(Tube, {0, -0.5f, 0}, Vec3(1), tube->transform);
    floor->kinematic = true;
    for (int i = 0; i < 50; ++i) {
      Physics::ShowPoses(1);
      Run(0.02f, [&] { tube->SetVelocity({0, 0, 5}); });
      Physics::ShowPoses(0.5f);
    }
    Physics::ShowPoses(1);
    EXPECT_NEAR(floor->transform->Position().z, 5, 0.1f);
    EXPECT_NEAR(thing->transform->Position().z, 0, 0.01f);
    EXPECT_TRUE(thing->IsSleeping());
    tube->object->SetActive(false);
  }
}

TEST_F(BodyTest, WhatCodeTurnsOrMovesAlongOneAxisFallsOn) {
  Ref<RigidBody> free = AddBody(OnGround, {0, 40, 0}), coin = AddBody(OnGround, {9, 40, 0});
  float angle = 0;
  Run(0.5f, [&] {
    coin->transform->SetRotation(FromAngles({0, angle += 9, 0}));
    coin->transform->SetPosition({9 + angle, HeightOf(coin), 0});
  });
  EXPECT_NEAR(HeightOf(coin), HeightOf(free), 0.001f);
  EXPECT_NEAR(coin->transform->Position().x, 9 + angle, 0.001f);
}

TEST_F(BodyTest, AThrownVehicleKeepsTheVelocityItGetsAsItLeavesItsPath) {
  Ref<RigidBody> car = AddKinematic(OnGround, {0, 5, 0});
  Run(1);
  car->SetVelocity({10, 0, 0});
  EXPECT_EQ(car->Velocity(), Vec3(0));

  Move(car, {1, 0, 0});
  car->kinematic = false;
  car->SetVelocity({10, 0, 0});
  Physics::Overlap({0, 5, 0}, 1);
  Run(0.1f);
  EXPECT_NEAR(car->transform->Position().x, 2, 0.01f);
  EXPECT_LT(HeightOf(car), 5);
}

TEST_F(BodyTest, AHookMayDeactivateABodyThatMoves) {
  Register<Shy>("Shy");
  std::vector<Ref<RigidBody>> bodies;
  for (int i = 0; i < 5; ++i) bodies.push_back(AddBody(OnGround, {i * 3, 6 + i, 0}));
  bodies[1]->object->Add<Shy>();
  bodies[4]->object->Add<Shy>();
  Run(2);
  EXPECT_FALSE(bodies[4]->object->IsActive());
  EXPECT_NEAR(HeightOf(bodies[4]), 5, 0.8f);
  EXPECT_NEAR(HeightOf(bodies[3]), 0.5f, 0.05f);
}

TEST_F(BodyTest, DragTakesItsShareOfTheSpeedInEachStep) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 9, 0});
  box->useGravity = false;
  box->drag = 2;
  box->SetVelocity({10, 0, 0});
  Run(0.1f);
  EXPECT_NEAR(box->Velocity().x, 10 * std::pow(0.96f, 5), 0.001f);
}

TEST_F(BodyTest, WhatSpinsStopsWhenItsRotationIsFrozen) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 9, 0});
  box->useGravity = false;
  box->SetAngularVelocity({0, 5, 0});
  Run(0.1f);
  const Quat rotation = box->transform->Rotation();
  EXPECT_LT(rotation.w, 0.99f);
  box->freezeRotation = true;
  Run(0.2f);
  EXPECT_NEAR(glm::dot(box->transform->Rotation(), rotation), 1, 1e-5f);
}

TEST_F(BodyTest, AChangedSettingWakes) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 9, 0});
  box->useGravity = false;
  Run(1);
  EXPECT_TRUE(box->IsSleeping());
  box->SetVelocity({0, 0, 0});
  EXPECT_TRUE(box->IsSleeping());
  box->useGravity = true;
  Run(0.2f);
  EXPECT_LT(HeightOf(box), 8);
}

TEST_F(BodyTest, OneBadValueSpreadsToNobody) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  std::vector<Ref<RigidBody>> heap;
  for (int i = 0; i < 25; ++i) heap.push_back(AddBody(OnGround, {i % 5 * 0.99f, 0.5f, i / 5 * 0.99f}));
  Run(0.1f);
  heap[3]->SetVelocity({nan, 0, 0});
  heap[7]->transform->SetPosition({nan, 0, 0});
  heap[11]->mass = 0;
  heap[12]->mass = nan;
  heap[16]->Get<Collider>()->size.y = nan;
  Run(1);
  for (const Ref<RigidBody>& body : heap) EXPECT_NEAR(HeightOf(body), 0.5f, 0.1f);
  EXPECT_EQ(TakeErrors().size(), 5u);  // one for each
  EXPECT_EQ(heap[11]->mass, 1);
  EXPECT_EQ(heap[16]->Get<Collider>()->size, Vec3(1));
}

TEST_F(BodyTest, WithoutItsBodyAColliderIsScenery) {
  Ref<RigidBody> shelf = AddBody(OnGround, {0, 5, 0});
  Run(0.1f);
  const float height = HeightOf(shelf);
  Ref<SceneObject> object = shelf->object;
  DestroyNow(Ref<Component>(shelf));
  Ref<RigidBody> box = AddBody(OnGround, {0, height + 3, 0});
  Run(2);
  EXPECT_EQ(object->transform->Position().y, height);
  EXPECT_NEAR(HeightOf(box), height + 1, 0.05f);
}

TEST_F(BodyTest, CoinsFromHighAboveStayOnTheGround) {
  for (float step : {0.02f, 0.06f}) {
    std::vector<Ref<RigidBody>> coins;
    for (int i = 0; i < 60; ++i) {
      coins.push_back(AddBody(OnGround, {i % 8 * 3, 140 + i, i / 8 * 3}, {0.8f, 0.2f, 0.8f}));
      coins.back()->transform->SetRotation(FromAngles({i * 40, i * 70, i * 100}));
    }
    Run(
        4, [] {}, step);
    for (const Ref<RigidBody>& coin : coins) {
      EXPECT_GT(HeightOf(coin), coin->IsSleeping() ? 0 : -1) << "at steps of " << step;
      coin->object->SetActive(false);
    }
  }
}

}  // namespace
}  // namespace engine
