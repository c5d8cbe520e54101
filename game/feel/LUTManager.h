#pragma once
#include <vector>

#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "game/system/RemoteConfig.h"

namespace game {

enum class LUTType { StylePresetA, Desaturated, StylePresetB, StylePresetC, Neutral, StylePresetD, Saturated, StylePresetE };

struct LUTEntry {
  LUTType Type = LUTType::Neutral;
  float Blending = 1;
  float saturation = 1, contrast = 1;  // what its cube does to colours,
  Color tint;                          // and by what it multiplies them then
  Ref<engine::Texture> Texture;        // made of these when it is read
  void Describe(Fields&);
};

class LUTData : public Asset {  // the picture's gradings
public:
  std::vector<LUTEntry> LutEntries;
  void OnLoaded() override;
  void Describe(Fields&) override;
};

struct LUTTypeConfig : RemoteConfig {
  LUTType ActiveLUTType = LUTType::Neutral;
  void Describe(Fields&) override;
};

// Grades its scene as remote configuration says.
class LUTManager : public Component {
public:
  Ref<LUTData> LUTList;
  LUTType CurrentLUTType = LUTType::Neutral;
  void ApplyLUT(LUTType) const;
  void ApplyCurrent() const { ApplyLUT(CurrentLUTType); }
  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;
};

}  // namespace game
