#include <benchmark/benchmark.h>

#include <numeric>

#include "engine/Loop.h"
#include "engine/base/Time.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/ui/DynamicScrollView.h"
#include "game/ui/PoolSceneObject.h"

namespace game {
namespace {

struct Row : UIComponent, IListingItem<int> {
  void Init(int value) override { object->GetBelow<Text>()->text = std::to_string(value); }
};
struct RowList : DynamicScrollView<Row, int> {};

// A whole frame without drawing, while a list of 1,000 rows moves on by half a row in each.
void ScrollList(benchmark::State& state) {
  double now = 0;
  Time::realClock = [&] { return now; };
  Loop::Begin();
  Register<Row>("Row");
  Register<RowList>("RowList");
  Register<SceneObjectPoolReference>("SceneObjectPoolReference");
  Content::written["Row"] = R"({"transform": "RectTransform", "rect": {"size": [800, 120]}, "Row": {}, "Image": {},
    "/Name": {"Text": ""}, "/Picture": {"Image": {}}, "/Badge": {"Image": {}, "/Label": {"Text": "12"}}})";
  Content::written["scenes/List"] = R"({"/Screen": {"transform": "RectTransform", "Canvas": {}, "ScrollView": {"content": "#Content"},
    "RowList": {"prefab": "Row", "slotNumInstantiateCallsPerFrame": 1000},
    "/Content": {"rect": {"anchor": "top", "size": [800, 0]}, "StackLayout": {}, "SizeFitter": {"height": true}}}})";
  Scenes::Open("scenes/List").Complete();
  RowList& list = *FindFirst<RowList>();
  std::vector<int> data(1000);
  std::iota(data.begin(), data.end(), 1);
  list.Generate(data, true, false);
  auto frame = [&] {
    now += 1 / 60.;
    Loop::Frame();
  };
  for (int i = 0; i < 4; ++i) frame();
  const Ref<RectTransform> content = list.scrollRect->content;
  const float step = float(state.range(0));
  for (auto _ : state) {
    const float place = content->AnchoredPosition().y + step;
    content->SetAnchoredPosition({0, place > 100000 ? 0 : place});
    frame();
  }
  state.counters["rows"] = double(FindAll<Row>(true).size());
  Loop::End();
  Content::written.clear();
  Time::realClock = nullptr;
}
BENCHMARK(ScrollList)->Arg(0)->Arg(60)->Arg(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
