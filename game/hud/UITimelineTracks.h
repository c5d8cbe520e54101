#pragma once
#include "engine/motion/Curve.h"
#include "engine/motion/Timeline.h"

namespace game {
using namespace engine;

// Tracks for timelines of screens. Clips that overlap are blended. Before the first and after the last one a track holds their ends, and
// when the timeline stops, everything is as it was before.

struct CanvasGroupFadeClip : TimelineClip {
  float startAlpha = 0, endAlpha = 1;
  void Describe(Fields&) override;
};

struct PositionPlayableClip : TimelineClip {
  Vec3 from{0}, to{0};
  Curve curve = Curve::Linear(0, 0, 1, 1);
  bool useRelative = true;  // to where it was at the start
  void Describe(Fields&) override;
};

struct ScalePlayableClip : TimelineClip {
  Vec3 from{1}, to{1};
  Curve curve = Curve::Linear(0, 0, 1, 1);
  void Describe(Fields&) override;
};

struct CanvasGroupFadeTrack : TimelineTrack {
  std::unique_ptr<TimelineMixer> CreateTrackMixer() override;
};
struct PositionPlayableTrack : TimelineTrack {
  std::unique_ptr<TimelineMixer> CreateTrackMixer() override;
};
struct ScalePlayableTrack : TimelineTrack {
  std::unique_ptr<TimelineMixer> CreateTrackMixer() override;
};

}  // namespace game
