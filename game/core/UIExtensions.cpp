#include "game/core/UIExtensions.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Texture.h"
#include "engine/scene/PerRun.h"
#include "engine/ui/LayoutGroup.h"

namespace game {

// ---- Fading

Ptr<Tween> CanvasGroupExtensions::Fade(CanvasGroup& canvasGroup, float endValue, std::function<void()> onCompletion, float duration,
                                       bool selfActivation, float delay) {
  static auto& s_latest = *new PerRun<OrderedMap<Ref<CanvasGroup>, Ref<Tween>>>;
  const Ref<CanvasGroup> group = &canvasGroup;
  if (const Ref<Tween>* found = s_latest->Find(group)) {  // it ends here, and leaves the activation to this one
    const Ref<Tween> last = *found;
    const float alpha = group->alpha;
    s_latest->Remove(group);
    if (last) last->Kill(true);
    if (const Ref<Tween>* begun = s_latest->Find(group)) {  // by its end
      const Ref<Tween> next = *begun;
      s_latest->Remove(group);
      if (next) next->Kill();
    }
    group->alpha = alpha;
  }
  if (duration <= 0) {
    group->alpha = endValue;
    if (selfActivation) group->object->SetActive(group->alpha != 0);
    if (onCompletion) onCompletion();
    return {};
  }
  if (endValue != 0 && selfActivation) group->object->SetActive(true);
  const Ptr<Tween> fade = Tween::To(PropertyOf(canvasGroup, &CanvasGroup::alpha), endValue, duration, {.delay = delay});
  (*s_latest)[group] = fade;
  fade->options.onComplete = [=, self = Ref<Tween>(fade), done = std::move(onCompletion)] {
    if (const Ref<Tween>* latest = s_latest->Find(group); latest && *latest == self) {
      s_latest->Remove(group);
      if (selfActivation) group->object->SetActive(group->alpha != 0);
    }
    if (done) done();
  };
  return fade;
}

// ---- Colours and shares

template <class T> static Ptr<Tween> ChangeColorOf(T& target, Color color, float duration, std::function<void()> onComplete = {}) {
  if (duration > 0) return Tween::To(PropertyOf(target, &T::color), color, duration, {.onComplete = std::move(onComplete)});
  target.color = color;
  if (onComplete) onComplete();
  return {};
}

void ImageExtensions::ChangeColor(Image& image, Color color, float duration, std::function<void()> onComplete) {
  ChangeColorOf(image, color, duration, std::move(onComplete));
}

Ptr<Tween> ImageExtensions::ChangeFillAmount(Image& image, float endValue, float duration, std::function<void()> onComplete) {
  if (duration > 0)
    return Tween::To(PropertyOf(image, &Image::fillAmount), endValue, duration,
                     {.ease = Ease::Linear, .onComplete = std::move(onComplete)});
  image.fillAmount = endValue;
  if (onComplete) onComplete();
  return {};
}

void SpriteRendererExtensions::ChangeColor(SpriteRenderer& renderer, Color color, float duration) {
  ChangeColorOf(renderer, color, duration);
}

void SpriteRendererExtensions::ChangeSize(SpriteRenderer& renderer, Vec2 size, float duration) {
  if (duration <= 0) return renderer.SetSize(size);
  Tween::To(PropertyOf(renderer, &SpriteRenderer::Size, &SpriteRenderer::SetSize), size, duration);
}

Ptr<Tween> TextExtensions::ChangeColor(Text& text, Color color, float duration) { return ChangeColorOf(text, color, duration); }

// ---- Controls

void ScrollRectExtensions::CentralizeChild(ScrollView& scrollView, Component& child, int milliseconds) {
  const Ref<RectTransform> rectangle = child.transform.As<RectTransform>();
  if (!rectangle) return;
  UpdateLayouts();
  const Vec2 half = scrollView.View().Size() * 0.5f;
  const Vec2 place(scrollView.content->ToLocal(rectangle->Position())), size = rectangle->Size(), all = scrollView.content->Size();
  const auto share = [](float value) { return std::min(std::max(0.f, value), 1.f); };  // in this order, not a number becomes 0
  Vec2 position(share((place.x + size.x / 2) / (all.x - half.x)), 1 - share(-(place.y + size.y / 2) / (all.y - half.y)));
  position.x = share(position.x - half.x / all.x * (1 - position.x));
  position.y = share(position.y + half.y / all.y * position.y);
  if (milliseconds < 1) return scrollView.SetNormalizedPosition(position);
  Tween::To(PropertyOf(scrollView, &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition), position,
            float(milliseconds) / 1000);
}

void Extentions::SetListener(Button& button, std::function<void()> onClick) {
  button.clicked.Clear();
  if (onClick) button.clicked.Add(&button, std::move(onClick));
}

// ---- Colours as numbers

Color ColorUtils::HexToColor(uint32_t hexVal, float alpha) {
  return {float(hexVal >> 16 & 255) / 255, float(hexVal >> 8 & 255) / 255, float(hexVal & 255) / 255, alpha};
}

std::string ColorUtils::ColorToHex(Color color) { return SetAlpha(color, 1.f).Html().substr(1); }

// With the hue and the brightest channel kept, each channel's distance from the brightest one grows with the saturation.
Color ColorUtils::SaturateColor(Color original, float saturation) {
  const float high = std::max({original.r, original.g, original.b}), low = std::min({original.r, original.g, original.b});
  const auto channel = [&](float value, float ifGrey) {
    const float share = high > low ? (high - value) / (high - low) : ifGrey;  // grey has the hue of red
    return high * (1 - saturation * share);
  };
  return {channel(original.r, 0), channel(original.g, 1), channel(original.b, 1), 1};
}

Color ColorUtils::Brighten(Color color, float least) {
  const float light = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
  return light < least ? color + (Color{1, 1, 1, color.a} - color) * ((least - light) / (1 - light)) : color;
}

Ref<Texture> TextureUtils::MakeTex(int width, int height, Color color) {
  const Ref<Texture> texture = Texture::Make(width, height);
  texture->SetPixels(std::vector<Color>(size_t(width) * height, color));
  return texture;
}

// ---- Following

void UIUtils::FollowWorldPosition(Vec3 worldPosToFollow, Ref<Camera> worldCamera, RectTransform& follower, Vec2 offset) {
  if (!worldCamera) worldCamera = Camera::Main();
  const Ref<RectTransform> parent = follower.Parent().As<RectTransform>();
  if (!worldCamera || !parent) return;
  const Vec2 local = parent->FromScreen(Vec2(worldCamera->WorldToScreen(worldPosToFollow))) + offset;
  follower.SetLocalPosition({local, follower.LocalPosition().z});
}

void UIUtils::FollowUIItemInADifferentCanvas(const RectTransform& toFollow, RectTransform& follower, Vec2 offset) {
  const Ref<RectTransform> parent = follower.Parent().As<RectTransform>();
  if (!parent) return;
  const Vec2 local = parent->FromScreen(Vec2(toFollow.Position())) + offset;  // the world of a canvas is the screen
  follower.SetLocalPosition({local, follower.LocalPosition().z});
}

}  // namespace game
