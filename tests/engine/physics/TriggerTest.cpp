#include "tests/engine/physics/PhysicsTest.h"

namespace engine {
namespace {

class TriggerTest : public PhysicsTest {};

TEST_F(TriggerTest, PassesASleeperWithoutWakingIt) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 0.5f, 0});
  Run(2);
  Ref<Ears> ears = AddTrigger({-10, 0, 0}, {4, 10, 4});
  Run(4, [&] { Move(ears, {0.1f, 0, 0}); });
  EXPECT_EQ(ears->enters, 1);
  EXPECT_NEAR(ears->stays, 49, 1);
  EXPECT_EQ(ears->exits, 1);
  EXPECT_TRUE(box->IsSleeping());
}

TEST_F(TriggerTest, TwoOnKinematicBodiesSeeEachOther) {
  Ref<Ears> one = AddTrigger({0, 0, 0}), other = AddTrigger({5, 0, 0});
  for (const Ref<Ears>& ears : {one, other}) ears->object->Add<RigidBody>()->kinematic = true;
  Run(0.1f);
  EXPECT_EQ(one->enters, 0);
  other->transform->SetPosition({0.5f, 0, 0});
  Run(0.1f);
  EXPECT_EQ(one->enters, 1);
  EXPECT_EQ(one->stays, 4);
  EXPECT_EQ(other->enters, 1);

  other->object->SetActive(false);  // no exit, but a new enter
  Run(0.1f);
  EXPECT_EQ(one->exits + other->exits, 0);
  other->object->SetActive(true);
  Run(0.1f);
  EXPECT_EQ(one->enters, 2);
  EXPECT_EQ(other->enters, 2);

  other->transform->SetPosition({9, 0, 0});
  Run(0.1f);
  EXPECT_EQ(one->exits, 1);
  EXPECT_EQ(other->exits, 1);
}

TEST_F(TriggerTest, WhatItChangesInTheOtherNeitherEndsNorRepeatsTheOverlap) {
  Ref<Ears> ears = AddTrigger({0, 0, 0}, {4, 30, 4});
  Ref<RigidBody> person = AddKinematic(OnGround, {0, 0.5f, 0});
  person->Get<Collider>()->trigger = true;
  ears->entered = [](Collider& other) {
    other.object->layer = InHole;
    other.trigger = false;
    other.Body()->kinematic = false;
  };
  Run(0.3f);
  EXPECT_LT(HeightOf(person), -1);
  EXPECT_EQ(ears->enters, 1);
  EXPECT_EQ(ears->exits, 0);

  person->object->layer = 4;  // which the trigger doesn't meet
  Run(0.1f);
  EXPECT_EQ(ears->exits, 1);
}

TEST_F(TriggerTest, ACallbackMayDeactivateAnything) {
  Ref<Ears> ears = AddTrigger({0, 0, 0}, {20, 20, 20});
  std::vector<Ref<RigidBody>> things;
  for (int i = 0; i < 5; ++i) things.push_back(AddBody(OnGround, {i * 2, 0.5f, 0}));
  ears->entered = [&](Collider& other) {
    for (const Ref<RigidBody>& thing : things)
      if (thing->object != other.object) thing->object->SetActive(false);
    EXPECT_EQ(Physics::Overlap({0, 0, 0}, 30, {.layers = 1u << OnGround}).size(), 1u);
  };
  Run(0.1f);
  EXPECT_EQ(ears->enters, 1);
  EXPECT_EQ(ears->exits, 0);

  ears->entered = [&](Collider&) { ears->object->SetActive(false); };
  for (const Ref<RigidBody>& thing : things) thing->object->SetActive(true);
  Run(0.1f);
  EXPECT_EQ(ears->enters, 2);
}

TEST_F(TriggerTest, TellsInOrderOfEnabling) {
  std::string told;
  Ref<RigidBody> first = AddBody(OnGround, {0, 0.5f, 0}), second = AddBody(OnGround, {2, 0.5f, 0});
  first->object->name = "a";
  second->object->name = "b";
  for (const char* trigger : {"1", "2"}) {
    Ref<Ears> ears = AddTrigger({1, 0, 0}, {4, 4, 4});
    ears->object->name = trigger;
    ears->entered = [&told, trigger](Collider& other) { told += trigger + other.object->name + " "; };
  }
  first->object->SetActive(false);
  first->object->SetActive(true);
  Run(0.02f);
  EXPECT_EQ(told, "1b 12 1a 2b 21 2a ");
}

TEST_F(TriggerTest, DoesntSeeItsOwnBody) {
  Ref<RigidBody> hole = AddTube({0, 0, 0}, 2);
  Ref<Ears> ears = AddTrigger({0, 0, 0}, {9, 9, 9});
  ears->transform->SetParent(hole->transform);
  ears->object->layer = InHole;
  Run(0.1f);
  EXPECT_EQ(ears->enters, 0);
}

TEST_F(TriggerTest, CoinsThatRainIntoAHoleAreAllCollected) {
  for (float step : {0.02f, 0.06f}) {
    Ref<Ears> mouth = AddTrigger({0, -5, 0}, {20, 90, 20});
    mouth->entered = [](Collider& other) {
      if (other.Body()) other.object->layer = InHole;
    };
    Ref<Ears> bottom = AddTrigger({0, -20, 0}, {20, 38, 20});
    int collected = 0;
    bottom->entered = [&](Collider& other) {
      if (!other.Body()) return;
      ++collected;
      other.object->SetActive(false);
    };
    for (int i = 0; i < 60; ++i) AddBody(OnGround, {i % 8 - 4, 140 + i, i / 8 - 4}, {0.8f, 0.2f, 0.8f});
    Run(
        4, [] {}, step);
    EXPECT_EQ(collected, 60) << "at steps of " << step;
    mouth->object->SetActive(false);
    bottom->object->SetActive(false);
  }
}

}  // namespace
}  // namespace engine
