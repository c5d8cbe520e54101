#pragma once
#include "engine/motion/Sequence.h"

namespace game {
using namespace engine;

// Draws the eye: swells, bobs and wiggles in beats, with a rest after each round. Begins whenever it is enabled.
class ZorbelPulse : public Component {
public:
  bool scaleEnabled = true;
  float targetScaleX = 1.1f, targetScaleY = 1.15f;
  int scaleBeats = 2, totalScales = -1;                                      // rounds; -1: for ever
  float xScaleDuration = 0.2f, yScaleDuration = 0.25f, interscaleDelay = 1;  // there or back

  bool moveEnabled = true;
  float xOffset = 0, yOffset = 5;
  int moveBeats = 2, totalMoves = -1;
  float moveDuration = 0.25f, intermoveDelay = 1;

  bool rotateEnabled = false;
  float zRot = 0;
  int rotBeats = 2, totalRots = -1;
  float rotDuration = 0.25f, interrotDelay = 1;  // a whole beat

  void OnEnabled() override;
  void OnDisabled() override;  // everything is where it was
  void Describe(Fields&) override;

private:
  void StartScaling();
  void StartMoving();
  void StartWiggling();
  Vec3 m_initialScale{1}, m_initialPosition{0}, m_initialRotation{0};
  float m_rotTemp = 0;
  Ptr<Sequence> m_scaleChain, m_moveChain, m_rotChain;
};

}  // namespace game
