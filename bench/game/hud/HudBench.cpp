#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/Loop.h"
#include "engine/base/Time.h"
#include "engine/device/Input.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/Game.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/hole/Hole.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/hud/PlayerInfoHUD.h"
#include "game/match/GameManager.h"

namespace game {
namespace {

struct GlobalInstaller : IServicesInstaller {
  ContainerScope Scope() const override { return ContainerScope::Global; }
};
struct MatchInstaller : ISceneServicesInstaller {
  std::string GetSceneName() const override { return "Match"; }
};

// A frame of a match on bare ground, without drawing. 0: nothing stands over it; 1: the whole HUD, with seven holes that move, and bites.
void HudFrame(benchmark::State& state) {
  double now = 0;
  Time::realClock = [&] { return now; };
  Loop::Begin();
  RegisterGame();
  Scenes::Open("scenes/Empty").Complete();
  const Ptr<SignalService> signals = ServiceLocator::GenerateContainer(GlobalInstaller())->Register(Make<SignalService>());
  const Ref<ServiceLocator> scene = ServiceLocator::GenerateContainer(MatchInstaller());
  const Ptr<GameSessionService> session = scene->Register(Make<GameSessionService>(signals));
  const Ptr<GameHudService> huds =
      scene->Register(Make<GameHudService>(Assets::Load<GameHudServiceSettings>("hud/Templates"), Make<GameHudConfig>(), session));
  Content::written["bench/Match"] =
      R"({"/Modes": {"GameModeManager": {"references": {"defaultMode": "match/TimerMode", "gameModes": ["match/TimerMode"]}}},
    "/Eye": {"at": [0, 30, -10], "/Camera": {"tag": "MainCamera", "Camera": {}, "CameraSmoothFollow": {}, "GreyFilter": {}},
      "CameraManager": {"references": {"grayscale": "#Camera", "smoothFollow": "#Camera"}, "mainCamera": "#Camera"}},
    "/Map": {"Map": {"spawnPoints": ["#Points"]}, "/Points": {"MapSpawnPoint": {"points": ["#Here"]}, "/Here": {}}},
    "/Match": {"is": "match/Timer"}})";
  Instantiate(Assets::Load<SceneObject>("bench/Match"));
  const auto frame = [&] {
    now += 1 / 60.;
    Loop::Frame();
  };
  for (int i = 0; i < 6; ++i) frame();
  huds->Hud()->object->Add<Canvas>();  // so that it is laid out
  std::vector<Ref<Hole>> rivals;
  for (int i = 1; i < 7; ++i) {
    const Ref<Hole> rival = Instantiate(Assets::Load<SceneObject>("hole/Hole"))->Get<Hole>();
    rival->PlayerId = i;
    session->CurrentHoles.push_back(rival);
    rivals.push_back(rival);
    huds->Hud()->Get<PlayerInfoHUD>()->CreatePlayerInfoView()->Follow(*rival);
    huds->Hud()->Get<IndicatorsHUD>()->AddIndicator({}, rival, session->CurrentHole);
  }
  Input::Press(Vec2(100, 100));
  for (int i = 0; i < 30; ++i) frame();
  if (state.range(0) == 0) huds->ClearHUD();
  Ref<FloatingTextHUD> texts;
  if (huds->Hud()) huds->Hud()->TryGet(texts);
  for (auto _ : state) {
    for (size_t i = 0; i < rivals.size(); ++i) {
      const float angle = float(now) / 3 + float(i), far = 4 + 6 * float(i);
      rivals[i]->HoleMovementTransform()->SetPosition({std::sin(angle) * far, 0, std::cos(angle) * far});
    }
    if (texts) texts->ShowPoints(1);
    session->CurrentHole->AddXp(0, true);
    frame();
  }
  Loop::End();
  Content::written.clear();
  Time::realClock = nullptr;
}
BENCHMARK(HudFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(3000);

}  // namespace
}  // namespace game
