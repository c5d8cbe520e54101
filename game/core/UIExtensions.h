#pragma once
#include <functional>

#include "engine/motion/Tween.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// Changes that take a moment, in game time. Without a duration they act at once and give no tween.

struct CanvasGroupExtensions {
  // selfActivation: its object is active as long as it can be seen.
  static Ptr<Tween> Fade(CanvasGroup&, float endValue, std::function<void()> onCompletion = {}, float duration = 0.175f,
                         bool selfActivation = true, float delay = 0);
};

struct ImageExtensions {
  static void ChangeColor(Image&, Color, float duration = 0.175f, std::function<void()> onComplete = {});
  static Ptr<Tween> ChangeFillAmount(Image&, float endValue, float duration = 0.175f, std::function<void()> onComplete = {});
  static void SetAlpha(Graphic& graphic, float alpha) { graphic.color.a = alpha; }
};

using SlicedFilledImageExtensions = ImageExtensions;  // any image can have borders and be filled in part

struct SpriteRendererExtensions {
  static void ChangeColor(SpriteRenderer&, Color, float duration = 0.175f);
  static void ChangeSize(SpriteRenderer&, Vec2 size, float duration = 0.175f);
};

struct TextExtensions {
  static Ptr<Tween> ChangeColor(Text&, Color, float duration = 0.175f);
};

struct ScrollRectExtensions {
  static void CentralizeChild(ScrollView&, Component& child, int milliseconds);  // scrolls until it stands in view
};

struct Extentions {
  static void SetListener(Button&, std::function<void()> onClick);  // in place of all that code added
};

struct ColorUtils {
  static Color HexToColor(uint32_t hexVal, float alpha = 1);
  static std::string ColorToHex(Color);  // "FF8000"
  static Color SetAlpha(Color color, float alpha) { return {color.r, color.g, color.b, alpha}; }
  static Color SetAlpha(Color color, int alpha) { return SetAlpha(color, float(alpha) / 255); }
  static Color ColorFromInt(int r, int g, int b, int a = 255) { return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255}; }
  static Color SaturateColor(Color original, float saturation);  // 0: grey; opaque
  static Color Brighten(Color, float least);  // mixed with white until it is so light: dark letters can't be read within their outline
};

struct TextureUtils {
  static Ref<Texture> MakeTex(int width, int height, Color);
};

struct UIUtils {  // puts a rectangle over a point of the world, or over something on another canvas
  static void FollowWorldPosition(Vec3 worldPosToFollow, Ref<Camera> worldCamera, RectTransform& follower, Vec2 offset = {});
  static void FollowUIItemInADifferentCanvas(const RectTransform& toFollow, RectTransform& follower, Vec2 offset = {});
};

}  // namespace game
