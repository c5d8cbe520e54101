#include "game/core/RectTransformData.h"
#include "game/core/UIExtensions.h"
#include "tests/GameTest.h"

namespace game {

class UIExtensionsTest : public GameTest {
protected:
  const Ref<SceneObject> page = Make(R"json({"transform": "RectTransform", "Canvas": {},
    "/Card": {"rect": {"size": 100}, "CanvasGroup": {}, "Image": {}, "SceneObjectActivator": {},
      "Button": {"clicked": "#Card.SetActive(false)"}}})json");
  const Ref<SceneObject> card = page->transform->Child(0)->object;
  CanvasGroup& group = *card->Get<CanvasGroup>();
};

TEST_F(UIExtensionsTest, AFadedGroupSleepsUntilItIsShownAgain) {
  bool ended = false;
  CanvasGroupExtensions::Fade(
      group, 0, [&] { ended = true; }, 0.2f);
  Pass(0.1f);
  EXPECT_TRUE(group.alpha < 1 && card->IsActive());
  Pass(0.15f);
  EXPECT_TRUE(group.alpha == 0 && ended && !card->IsActive());
  CanvasGroupExtensions::Fade(group, 0.5f, {}, 0);
  EXPECT_TRUE(group.alpha == 0.5f && card->IsActive());
}

TEST_F(UIExtensionsTest, AnOvertakenFadeHidesNothing) {
  CanvasGroupExtensions::Fade(group, 0, {}, 0.1f);
  CanvasGroupExtensions::Fade(group, 1, {}, 0.3f);
  for (int i = 0; i < 30; ++i) {
    Frames();
    ASSERT_TRUE(card->IsActive());
  }
  EXPECT_EQ(group.alpha, 1);
}

TEST_F(UIExtensionsTest, WhatIsHiddenAtOnceStaysHidden) {
  bool ended = false;
  CanvasGroupExtensions::Fade(
      group, 1, [&] { ended = true; }, 0.3f);
  Pass(0.1f);
  CanvasGroupExtensions::Fade(group, 0, {}, 0);
  EXPECT_TRUE(ended);
  Pass(0.5f);
  EXPECT_TRUE(group.alpha == 0 && !card->IsActive());
}

TEST_F(UIExtensionsTest, WhatAnOvertakenFadeWouldBeginIsOvertakenToo) {
  CanvasGroupExtensions::Fade(
      group, 1, [&] { CanvasGroupExtensions::Fade(group, 1, {}, 0.3f); }, 0.3f);
  Pass(0.1f);
  CanvasGroupExtensions::Fade(group, 0, {}, 0);
  Pass(0.5f);
  EXPECT_TRUE(group.alpha == 0 && !card->IsActive());
}

TEST_F(UIExtensionsTest, ChangesTakeTheirTimeOrNone) {
  Image& image = *card->Get<Image>();
  ImageExtensions::ChangeFillAmount(image, 0, 1);
  ImageExtensions::ChangeColor(image, {0, 0, 0}, 1);
  Pass(0.5f);
  EXPECT_NEAR(image.fillAmount, 0.5f, 0.02f);
  EXPECT_LT(image.color.r, 0.3f) << "a colour is quick at first";
  bool ended = false;
  EXPECT_FALSE(ImageExtensions::ChangeFillAmount(image, 1, 0, [&] { ended = true; }));
  EXPECT_TRUE(ended && image.fillAmount == 1);
}

TEST_F(UIExtensionsTest, APictureGrowsFromTheSizeThatItHas) {
  SpriteRenderer& picture = *Make(R"({"SpriteRenderer": {"sprite": "icons/star"}})")->Get<SpriteRenderer>();
  const Vec2 own = picture.Size(), wanted = own * 3.f;
  SpriteRendererExtensions::ChangeSize(picture, wanted, 0.5f);
  Pass(0.1f);
  EXPECT_TRUE(picture.Size().x > own.x && picture.Size().x < wanted.x);
  Pass(0.5f);
  EXPECT_EQ(picture.Size(), wanted);
}

TEST_F(UIExtensionsTest, AListenerTakesThePlaceOfTheLastAndLeavesWhatContentCalls) {
  std::string said;
  Button& button = *card->Get<Button>();
  Extentions::SetListener(button, [&] { said += "a"; });
  Extentions::SetListener(button, [&] { said += "b"; });
  button.Click();
  EXPECT_EQ(said, "b");
  EXPECT_FALSE(card->IsActive());
}

TEST_F(UIExtensionsTest, AChildIsScrolledIntoView) {
  const Ref<SceneObject> list = Make(R"json({"transform": "RectTransform", "Canvas": {}, "/List": {"rect": {"size": [300, 300]},
    "ScrollView": {"content": "#All"}, "/All": {"rect": {"anchor": "top", "pivot": [0.5, 1], "size": [300, 3000]},
      "/Row": {"rect": {"anchor": "top", "position": [0, -1550], "size": 100}}, "/Last": {"rect": {"anchor": "bottom", "position": [0, 50], "size": 100}}}}})json");
  ScrollView& view = *list->GetBelow<ScrollView>();
  for (const char* name : {"Row", "Last"}) {
    Transform& row = *view.content->FindChild(name);
    ScrollRectExtensions::CentralizeChild(view, row, 0);
    EXPECT_LE(std::abs(view.View().ToLocal(row.Position()).y), 100) << name;
  }
}

TEST_F(UIExtensionsTest, ARectangleGoesWhereAnotherOneWas) {
  const Ref<SceneObject> other =
      Make(R"({"transform": "RectTransform", "Canvas": {}, "/Box": {"rect": {"anchor": "fill", "margin": [1, 2, 3, 4]}}})");
  const Ref<RectTransform> from = other->transform->Child(0).As<RectTransform>(), to = card->transform.As<RectTransform>();
  from->SetLocalRotation(FromAngles({0, 0, 30}));
  from->SetLocalScale({2, 3, 1});
  RectTransformData data;
  data.CopyFrom(from);
  data.ApplyTo(to);
  for (int corner = 0; corner < 4; ++corner) EXPECT_LT(glm::length(to->WorldCorners()[corner] - from->WorldCorners()[corner]), 0.01f);
  data.ApplyTo(nullptr);
}

TEST_F(UIExtensionsTest, AFollowerStandsOverAPointOfTheWorld) {
  Make(R"({"at": [5, 0, -10], "tag": "MainCamera", "Camera": {}})");
  RectTransform& follower = *card->transform.As<RectTransform>();
  follower.SetLocalPosition({9, 9, 7});
  UIUtils::FollowWorldPosition({5, 0, 0}, {}, follower, {10, 20});
  EXPECT_LT(glm::length(follower.LocalPosition() - Vec3(10, 20, 7)), 0.01f);
}

TEST_F(UIExtensionsTest, ColoursAreNumbersAndTexts) {
  EXPECT_EQ(ColorUtils::HexToColor(0xFFCBCBCB), (Color{203 / 255.f, 203 / 255.f, 203 / 255.f}));
  EXPECT_EQ(ColorUtils::ColorToHex({1, 0.5f, 0}), "FF8000");
  EXPECT_EQ(ColorUtils::SaturateColor({0.2f, 0.4f, 0.8f, 0}, 0), (Color{0.8f, 0.8f, 0.8f}));
  const Color full = ColorUtils::SaturateColor({0.4f, 0.6f, 0.8f}, 1);
  EXPECT_NEAR(full.r, 0, 1e-6f);
  EXPECT_NEAR(full.g, 0.4f, 1e-6f);
  EXPECT_EQ(ColorUtils::Brighten({0, 0, 0}, 0.5f), (Color{0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(ColorUtils::Brighten({1, 1, 0}, 0.5f), (Color{1, 1, 0}));
  EXPECT_EQ(TextureUtils::MakeTex(2, 3, {1, 0, 0})->Width(), 2);
}

}  // namespace game
