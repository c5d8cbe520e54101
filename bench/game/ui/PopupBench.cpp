#include <benchmark/benchmark.h>

#include "engine/Loop.h"
#include "engine/base/Time.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/Scene.h"
#include "game/Game.h"
#include "game/ui/ExitGameConfirmationPopup.h"
#include "game/ui/GenericDialogPopup.h"
#include "game/ui/UIService.h"
#include "game/ui/UIServiceSettings.h"

namespace game {
namespace {

// Opens a dialog and goes through its first two frames, without drawing. With 1 it has to be made first.
void OpenPopup(benchmark::State& state) {
  double now = 0;
  Time::realClock = [&] { return now; };
  Loop::Begin();
  RegisterGame();
  Content::written["scenes/Empty"] = "{}";
  Content::written["Database"] =
      R"({"UIScreensDatabase": {"screenAssetsByType": {"GenericDialogPopup": "ui/GenericDialog", "ExitGameConfirmationPopup": "ui/ExitGameConfirmation"}}})";
  Content::written["Settings"] = R"({"UIServiceSettings": {"uiRootTemplate": "ui/UIRoot", "screenDatabases": ["Database"]}})";
  Scenes::Open("scenes/Empty").Complete();
  Assets::loadFrames = 0;
  const Ptr<UIService> service = Make<UIService>(Assets::Load<UIServiceSettings>("Settings"));
  const GenericDialogParams params{
      {}, "Title", "A question?", GenericDialogParams::ButtonConfig{"Yes"}, GenericDialogParams::ButtonConfig{"No"}};
  auto frames = [&](int count) {
    for (; count > 0; --count) {
      now += 1 / 60.;
      Loop::Frame();
    }
  };
  for (auto _ : state) {
    state.PauseTiming();
    if (state.range(0)) service->ClearAllScreens();
    service->OpenScreen<ExitGameConfirmationPopup>(UILayer::Default);  // gets the focus back
    service->CloseScreen<GenericDialogPopup>();
    frames(60);
    state.ResumeTiming();
    service->OpenScreen<GenericDialogPopup>(params, UILayer::Popups);
    frames(2);
  }
  if (!service->IsScreenOpen<GenericDialogPopup>()) state.SkipWithError("it didn't open");
  service->Dispose();
  Loop::End();
  Content::written.clear();
  Assets::loadFrames = 1;
  Time::realClock = nullptr;
}
BENCHMARK(OpenPopup)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
