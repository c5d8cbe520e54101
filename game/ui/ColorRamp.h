/*
 * Defines ramps that give a colour for a value from 0 to 255, and the assets that carry them.
 * IColorRamp makes textures out of the Pixels that a ramp supplies. The asset template holds a
 * ramp, corrects its stops on loading and shows it to users as an IColorRamp.
 */
#pragma once
#include <array>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/scene/Asset.h"

namespace engine {
class Texture;
}

namespace game {
using namespace engine;

enum class ColorChannel { Red, Green, Blue, Alpha, Luminosity };
enum class InterpolationMode { Linear, Constant };

struct ColorStop {
  int GrayScaleValue = 0;  // 0 to 255
  engine::Color Color;
  game::InterpolationMode InterpolationMode = game::InterpolationMode::Constant;  // from here to the next one
  // Overwritten with the ramp's channel by ValidateColorStops; Evaluate doesn't read it.
  ColorChannel Channel = ColorChannel::Luminosity;
  void Describe(Fields&);
};

// Gives each brightness a colour. Pictures are recoloured through a texture made of it.
struct IColorRamp {
  virtual ~IColorRamp() = default;
  virtual bool IsValid() const = 0;
  virtual void ValidateColorStops() = 0;
  // One column for each value from 0 to 255.
  virtual int DefaultTextureWidth() const { return 256; }
  virtual int DefaultTextureHeight() const = 0;
  virtual std::vector<Color> Pixels(int width, int height) const = 0;  // row by row
  void CreateOrUpdateColorRampTexture(Ref<Texture>& texture) const;    // a given one keeps its size
  Ref<Texture> CreateColorRampTexture(int width, int height) const;
};

// One row is enough for its texture, since further rows would repeat the first.
struct ColorRampSingleChannel : IColorRamp {
  ColorChannel Channel = ColorChannel::Luminosity;
  // Two linear stops, so a new ramp is valid and blends from black to the default Color.
  std::vector<ColorStop> ColorStops{{0, {0, 0, 0}, InterpolationMode::Linear}, {255, {}, InterpolationMode::Linear}};
  explicit ColorRampSingleChannel(ColorChannel channel = ColorChannel::Luminosity) : Channel(channel) {}
  Color Evaluate(float value) const;  // 0 to 255
  bool IsValid() const override { return !ColorStops.empty(); }
  void ValidateColorStops() override;
  int DefaultTextureHeight() const override { return 1; }
  std::vector<Color> Pixels(int width, int height) const override;
  void Describe(Fields&);
};

// Three independent ramps, one for each input channel. Each gives a whole colour, not just its own
// component.
struct ColorRampRGB : IColorRamp {
  enum class Channel { R, G, B };
  ColorRampSingleChannel R{ColorChannel::Red}, G{ColorChannel::Green}, B{ColorChannel::Blue};
  const ColorRampSingleChannel& GetRampForChannel(Channel channel) const;
  Color Evaluate(Channel channel, float value) const { return GetRampForChannel(channel).Evaluate(value); }
  // A single channel without stops makes the whole ramp invalid.
  bool IsValid() const override { return R.IsValid() && G.IsValid() && B.IsValid(); }
  void ValidateColorStops() override;
  // The least height at which Pixels gives each channel a row.
  int DefaultTextureHeight() const override { return 3; }
  std::vector<Color> Pixels(int width, int height) const override;  // a third for each, red first
  void Describe(Fields&);
};

// Lets code hold an asset without knowing which kind of ramp is in it.
class ColorRampAsset : public Asset {
public:
  virtual const IColorRamp& ColorRamp() const = 0;
};

// T must be an IColorRamp and also have Describe, which the interface doesn't ask for.
template <class T> class ColorRampAssetOf : public ColorRampAsset {
public:
  T ramp;
  // Refers to the asset's own member, so it is valid no longer than the asset.
  const IColorRamp& ColorRamp() const override { return ramp; }
  // Loaded stops can lie outside 0 to 255 or name another channel; this corrects them before use.
  void OnLoaded() override { ramp.ValidateColorStops(); }
  void Describe(Fields& fields) override { ramp.Describe(fields); }
};

class ColorRampAssetRGB : public ColorRampAssetOf<ColorRampRGB> {};
class ColorRampAssetSingleChannel : public ColorRampAssetOf<ColorRampSingleChannel> {};

}  // namespace game
