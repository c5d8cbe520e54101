#include "tests/engine/physics/PhysicsTest.h"

namespace engine {
namespace {

class ContactTest : public PhysicsTest {
protected:
  static Ref<Bumper> Listen(Ref<RigidBody> body) { return body->object->Add<Bumper>(); }
};

TEST_F(ContactTest, ALandingTellsHowItWas) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 6, 0});
  box->mass = 3;
  Ref<Bumper> bumper = Listen(box);
  bumper->touched = [&](const Contact& contact) {
    EXPECT_EQ(&contact.object, ground.Get());
    EXPECT_FALSE(contact.body);
    EXPECT_GT(contact.normal.y, 0.99f);
    EXPECT_NEAR(contact.point.y, 0, 0.1f);
    EXPECT_LT(contact.velocity.y, -20);
    EXPECT_EQ(contact.relativeVelocity, -contact.velocity);
    EXPECT_GT(contact.impulse.y, 3 * 20);
  };
  Run(0.5f);
  EXPECT_EQ(bumper->contacts, 1);
}

TEST_F(ContactTest, ComesOnceUntilTheTwoPart) {
  Ref<RigidBody> lower = AddBody(OnGround, {0, 0.5f, 0}), upper = AddBody(OnGround, {0, 1.5f, 0});
  Ref<Bumper> bumper = Listen(upper);
  Run(2);
  EXPECT_TRUE(upper->IsSleeping());
  upper->SetVelocity({0.2f, 0, 0});
  Run(0.5f);
  upper->object->layer = InHole;
  Run(0.5f);
  lower->mass = 7;
  Run(0.5f);
  lower->Get<Collider>()->size = {1.2f, 1, 1.2f};
  Run(0.5f);
  Physics::Ignore(*upper->Get<Collider>(), *ground->Get<Collider>());
  Run(0.5f);
  EXPECT_EQ(bumper->contacts, 1);

  upper->transform->SetPosition({0, 4, 0});
  Run(1);
  EXPECT_EQ(bumper->contacts, 2);
}

TEST_F(ContactTest, KinematicBodiesHearAllButScenery) {
  Ref<RigidBody> car = AddKinematic(OnGround, {0, 0.4f, 0}), other = AddKinematic(OnGround, {5, 0.4f, 0});
  Ref<Bumper> bumper = Listen(car);
  Run(1);
  EXPECT_EQ(bumper->contacts, 0);
  Run(1, [&] { Move(other, {-0.09f, 0, 0}); });
  EXPECT_EQ(bumper->contacts, 1);
  AddBody(OnGround, {0, 4, 0});
  Run(1);
  EXPECT_EQ(bumper->contacts, 2);
}

TEST_F(ContactTest, AVehicleOnItsPathPushesASleeper) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 0.5f, 0});
  Run(2);
  Ref<RigidBody> car = AddKinematic(OnGround, {-6, 0.5f, 0}, {1, 1, 3});
  Run(2, [&] { Move(car, {0.1f, 0, 0}); });
  EXPECT_GT(box->transform->Position().x, 4.5f);
}

TEST_F(ContactTest, ACallbackMayDeactivateItsOwnBody) {
  Ref<RigidBody> box = AddBody(OnGround, {0, 3, 0});
  Ref<Bumper> bumper = Listen(box);
  bumper->touched = [&](const Contact&) { box->object->SetActive(false); };
  Run(1);
  EXPECT_EQ(bumper->contacts, 1);
}

TEST_F(ContactTest, AnIgnoredPairStaysSo) {
  Ref<RigidBody> lower = AddBody(OnGround, {0, 0.5f, 0}), upper = AddBody(OnGround, {0, 1.5f, 0});
  lower->mass = 1000;
  Run(2);
  Physics::Ignore(*lower->Get<Collider>(), *upper->Get<Collider>());
  upper->object->SetActive(false);
  upper->object->SetActive(true);
  Run(1);
  EXPECT_NEAR(HeightOf(upper), 0.5f, 0.05f);

  Physics::Ignore(*lower->Get<Collider>(), *upper->Get<Collider>(), false);
  upper->transform->SetPosition({0, 2, 0});
  Run(1);
  EXPECT_NEAR(HeightOf(upper), 1.5f, 0.05f);
}

TEST_F(ContactTest, SurfacesRubAndBounceAsTheirMaterialsSay) {
  Ref<PhysicsMaterial> ice = Assets::Make<PhysicsMaterial>(), rubber = Assets::Make<PhysicsMaterial>();
  ice->staticFriction = ice->dynamicFriction = 0;
  ice->frictionCombine = Combine::Minimum;
  rubber->bounceCombine = Combine::Maximum;
  Ref<RigidBody> slider = AddBody(OnGround, {0, 0.5f, 0}), box = AddBody(OnGround, {0, 0.5f, 9}), ball = AddBody(OnGround, {0, 20, 20});
  slider->Get<Collider>()->material = ice;
  ball->Get<Collider>()->material = rubber;
  ball->Get<Collider>()->shape = Collider::Shape::Sphere;
  rubber->bounciness = 0.8f;  // a shared one, changed when it is in use
  slider->SetVelocity({5, 0, 0});
  box->SetVelocity({5, 0, 0});
  float top = 0;
  Run(1.4f, [&] {
    if (ball->Velocity().y > 0) top = std::max(top, HeightOf(ball));
  });
  EXPECT_GT(slider->Velocity().x, 4.8f);
  EXPECT_LT(box->Velocity().x, 0.1f);
  EXPECT_GT(top, 9);
  EXPECT_LT(top, 15);
}

}  // namespace
}  // namespace engine
