#include "game/ui/ParticleEmitterRectTransformAdapter.h"
#include "game/ui/PoolableParticle.h"
#include "tests/GameTest.h"

namespace game {

class PooledParticlesTest : public GameTest {
protected:
  PooledParticlesTest() { Write("test/Spark", R"({"ParticleSystem": {"bursts": [[0, 3]], "duration": 0.1}, "PoolableParticle": {}})"); }
  static int CountBelow(const Ref<SceneObject>& holder) { return int(holder->GetAllBelow<PoolableParticle>().size()); }
};

TEST_F(PooledParticlesTest, AnEffectThatHasStoppedIsPlayedAgain) {
  const Ref<SceneObject> holder = Make(R"({"at": [3, 0, 4], "PoolableParticleHolder": "test/Spark"})");
  const Ref<PoolableParticleHolder> sparks = holder->Get<PoolableParticleHolder>();
  sparks->TriggerParticle();
  const Ref<PoolableParticle> spark = holder->GetBelow<PoolableParticle>();
  EXPECT_EQ(spark->transform->Position(), Vec3(3, 0, 4));
  Pass(0.9f);
  EXPECT_EQ(CountBelow(holder), 1);
  Pass(0.2f);
  EXPECT_EQ(CountBelow(holder), 0);
  EXPECT_FALSE(spark->object->IsActive());
  sparks->TriggerParticle();
  EXPECT_EQ(holder->GetBelow<PoolableParticle>(), spark);
  EXPECT_TRUE(spark->Particles->IsPlaying());
}

TEST_F(PooledParticlesTest, AHolderThatIsSwitchedOffTakesItsEffectsBack) {
  const Ref<SceneObject> holder = Make(R"({"PoolableParticleHolder": {"particle": "test/Spark", "syncParticleWithActiveState": true}})");
  holder->Get<PoolableParticleHolder>()->TriggerParticle();
  const std::vector<Ref<PoolableParticle>> two = holder->GetAllBelow<PoolableParticle>();
  ASSERT_EQ(two.size(), 2u);
  Frames(2);
  holder->SetActive(false);
  for (const Ref<PoolableParticle>& spark : two) EXPECT_FALSE(spark->object->IsActiveSelf() || spark->transform->Parent());
  holder->SetActive(true);
  EXPECT_EQ(CountBelow(holder), 1);
  Pass(1.2f);
  EXPECT_EQ(CountBelow(holder), 0);
}

TEST_F(PooledParticlesTest, TheyAreBornAllOverTheirRectangle) {
  const Ref<SceneObject> page = Make(R"({"transform": "RectTransform", "Canvas": {}, "/Stars": {"rect": {"size": [300, 80]},
      "UIParticles": {"bursts": [[0, 2]]}, "ParticleEmitterRectTransformAdapter": {}}})");
  const Ref<UIParticles> stars = page->GetBelow<UIParticles>();
  EXPECT_EQ(stars->area, Vec2(300, 80));
  stars->Rectangle().SetSize({500, 90});
  Frames(2);
  EXPECT_EQ(stars->area, Vec2(500, 90));
}

}  // namespace game
