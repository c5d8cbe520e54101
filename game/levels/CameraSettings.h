#pragma once
#include "engine/motion/Curve.h"
#include "engine/scene/Asset.h"

namespace game {
using namespace engine;

// How the match's camera sees the hole; the curves run from level 1 at 0 to level 20 at 1.
class CameraSettings : public Asset {
public:
  float m_initialDistance = 15, m_initialHeight = 13, m_initialFOV = 60;
  Curve m_distanceCurve, m_heightCurve, m_fovCurve;
  float m_angle = 45;  // the camera's heading
  void Describe(Fields&) override;
};

class StageCameraSettings : public Asset {  // by the hole's mode
public:
  Ref<CameraSettings> m_defaultSettings, m_frenzyModeSettings, m_chaseModeSettings;
  void Describe(Fields&) override;
};

}  // namespace game
