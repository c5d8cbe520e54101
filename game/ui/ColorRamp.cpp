/*
 * Turns colour stops into the pixels of a ramp texture. The texture methods ask a ramp for Pixels
 * at the wanted size; a single channel evaluates its stops across the width, and the RGB ramp
 * stacks the pixels of its three channels in bands.
 */
#include "game/ui/ColorRamp.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"

namespace game {

void ColorStop::Describe(Fields& fields) { fields(NAMED(GrayScaleValue))(NAMED(Color))(NAMED(InterpolationMode))(NAMED(Channel)); }

void IColorRamp::CreateOrUpdateColorRampTexture(Ref<Texture>& texture) const {
  if (texture)
    texture->SetPixels(Pixels(texture->Width(), texture->Height()));
  else
    texture = CreateColorRampTexture(DefaultTextureWidth(), DefaultTextureHeight());
}

Ref<Texture> IColorRamp::CreateColorRampTexture(int width, int height) const {
  const Ref<Texture> texture = Texture::Make(width, height);
  // Smoothing would mix neighbouring entries and, in an RGB ramp, the rows of different channels.
  texture->smooth = false;
  texture->SetPixels(Pixels(width, height));
  return texture;
}

// ---- One channel

Color ColorRampSingleChannel::Evaluate(float value) const {
  // One pass finds the nearest stop at or below the value and the nearest above it, so the stops
  // need no sorting.
  const ColorStop *previous = nullptr, *next = nullptr;
  for (const ColorStop& stop : ColorStops) {  // of equal ones the last comes before a value, the first after it
    const auto place = float(stop.GrayScaleValue);
    if (place <= value && (!previous || stop.GrayScaleValue >= previous->GrayScaleValue)) previous = &stop;
    if (place > value && (!next || stop.GrayScaleValue < next->GrayScaleValue)) next = &stop;
  }
  // Below the lowest stop its colour holds; with no stops at all the result is a default Color.
  if (!previous) return next ? next->Color : Color();
  if (!next || previous->InterpolationMode == InterpolationMode::Constant) return previous->Color;
  // The next stop lies above the value and the previous one doesn't, so the divisor can't be 0.
  // Between stops at 0 and 128, the value 64 gives 0.5.
  const float progress = (value - float(previous->GrayScaleValue)) / float(next->GrayScaleValue - previous->GrayScaleValue);
  return previous->Color + (next->Color - previous->Color) * progress;
}

void ColorRampSingleChannel::ValidateColorStops() {
  for (ColorStop& stop : ColorStops) {
    stop.Channel = Channel;
    stop.GrayScaleValue = std::clamp(stop.GrayScaleValue, 0, 255);
  }
}

std::vector<Color> ColorRampSingleChannel::Pixels(int width, int height) const {
  std::vector<Color> pixels;
  // Each row repeats the same ramp from 0 to 255: three columns give 0, 127.5 and 255. A width of
  // 1 divides by 1 instead of 0 and gives the value 0.
  for (int i = 0; i < width * height; ++i) pixels.push_back(Evaluate(float(i % width) / float(std::max(width - 1, 1)) * 255));
  return pixels;
}

void ColorRampSingleChannel::Describe(Fields& fields) { fields(NAMED(ColorStops))(NAMED(Channel)); }

// ---- Three channels

const ColorRampSingleChannel& ColorRampRGB::GetRampForChannel(Channel channel) const {
  switch (channel) {
    case Channel::R:
      return R;
    case Channel::G:
      return G;
    case Channel::B:
      return B;
  }
  // Reached by a value cast from outside the enum.
  throw Error("channel is out of range");
}

void ColorRampRGB::ValidateColorStops() {
  // Set before the loop, because each ramp copies its own Channel into its stops.
  R.Channel = ColorChannel::Red;
  G.Channel = ColorChannel::Green;
  B.Channel = ColorChannel::Blue;
  for (ColorRampSingleChannel* ramp : {&R, &G, &B}) ramp->ValidateColorStops();
}

std::vector<Color> ColorRampRGB::Pixels(int width, int height) const {
  // Spare rows go to red first, then green, and the three always add up to the height: 3 rows
  // split into 1, 1, 1, and 5 into 2, 2, 1.
  const int red = (height + 2) / 3, green = (height + 1) / 3;
  std::vector<Color> pixels = R.Pixels(width, red);
  for (const std::vector<Color>& more : {G.Pixels(width, green), B.Pixels(width, height - red - green)})
    pixels.insert(pixels.end(), more.begin(), more.end());
  return pixels;
}

void ColorRampRGB::Describe(Fields& fields) { fields(NAMED(R))(NAMED(G))(NAMED(B)); }

}  // namespace game
