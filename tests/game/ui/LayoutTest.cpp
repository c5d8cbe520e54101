#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/ui/CircularLayout.h"
#include "game/ui/RadialDotWidget.h"
#include "game/ui/SnapScrollView.h"
#include "tests/GameTest.h"

namespace game {

using UILayoutTest = GameTest;

TEST_F(UILayoutTest, ChildrenStandOnACircle) {
  const Ref<SceneObject> object = Make(R"({"transform": "RectTransform", "CircularLayout": {"radius": 100}, "/Item": {"repeat": 4}})");
  auto& layout = *object->Get<CircularLayout>();
  auto places = [&] {
    RebuildLayout(layout.Rectangle());
    std::vector<Vec2> list;
    for (const Ref<Transform>& item : object->transform->Children())
      list.push_back(glm::round(item.As<RectTransform>()->AnchoredPosition()));
    return list;
  };
  EXPECT_EQ(places(), (std::vector<Vec2>{{0, 100}, {87, -50}, {-87, -50}, {0, 100}}));  // both ends of a full circle are one
  layout.SkipMaxAngle = true;
  EXPECT_EQ(places(), (std::vector<Vec2>{{0, 100}, {100, 0}, {0, -100}, {-100, 0}}));
  object->transform->Child(1)->object->SetActive(false);  // stays; the others close ranks
  EXPECT_EQ(places(), (std::vector<Vec2>{{0, 100}, {100, 0}, {87, -50}, {-87, -50}}));
}

TEST_F(UILayoutTest, DotsStandOnAnArc) {
  const Ref<SceneObject> object = Make(R"({"transform": "RectTransform", "RadialDotWidget": {"fromTarget": "", "circleRadius": 100},
    "/Dot": {"repeat": 10, "/Fill": {}}})");
  auto& widget = *object->Get<RadialDotWidget>();
  widget.FillChildren();
  widget.Initialize(3, 5);
  std::string shown;
  for (const Ref<Transform>& dot : widget.Targets())
    shown += !dot->object->IsActive() ? '.' : dot->Child(0)->object->IsActive() ? '#' : 'o';
  EXPECT_EQ(shown, "###oo.....");
  auto place = [&](int dot) { return widget.Targets()[dot].As<RectTransform>()->AnchoredPosition(); };
  EXPECT_EQ(glm::round(place(2)), Vec2(0, -100));
  EXPECT_NEAR(glm::degrees(std::atan2(place(3).y, place(3).x)), -90 + 0.26f * 360 / 9, 0.01f);
  widget.Initialize(12, 15);
  EXPECT_TRUE(widget.Targets()[9]->Child(0)->object->IsActive());
}

TEST_F(UILayoutTest, ADragEndsOnAnElement) {
  const Ref<SceneObject> object =
      Make(R"({"transform": "RectTransform", "ScrollView": {"content": "#Content", "horizontal": true, "inertia": false},
      "SnapScrollView": {}, "/Content": {"/A": {"SnapScrollViewElement": 0}, "/B": {"SnapScrollViewElement": -200}, "/C": {"SnapScrollViewElement": -400}}})");
  const Ref<SnapScrollView> snap = object->Get<SnapScrollView>();
  const Ref<RectTransform> content = object->Get<ScrollView>()->content;
  std::vector<int> highlighted;
  snap->OnElementHighlighted.Add(snap.Get(), [&](int index) { highlighted.push_back(index); });
  PointerEvent event;
  for (float way : {-20.f, -40.f, 150.f, 50.f}) {
    snap->OnBeginDrag(event);
    content->SetAnchoredPosition(content->AnchoredPosition() + Vec2(way, 0));
    snap->OnEndDrag(event);
    Pass(0.25f);
  }
  EXPECT_EQ(highlighted, (std::vector{0, 1, 0, 0}));
  EXPECT_EQ(content->AnchoredPosition().x, 0);
}

TEST_F(UILayoutTest, ASliderTellsItsValue) {
  const Ref<SceneObject> object = Make(R"({"transform": "RectTransform", "Slider": {"max": 10, "value": 2.5}, "/Text": {"Text": ""},
      "SliderValueText": {"slider": "", "text": "#Text"}})");
  Frames(1);
  const Ref<Text> text = object->GetBelow<Text>();
  EXPECT_EQ(text->text, "2.50");
  object->Get<Slider>()->SetValue(4);
  EXPECT_EQ(text->text, "4.00");
}

}  // namespace game
