#include "game/hud/UITimelineTracks.h"

#include <algorithm>
#include <optional>

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

namespace game {

// What a kind of track writes, and to what.
struct Fade {
  using Clip = CanvasGroupFadeClip;
  using Value = float;
  static Ref<CanvasGroup> TargetOf(SceneObject& object) { return object.Get<CanvasGroup>(); }
  static float Read(const CanvasGroup& group) { return group.alpha; }
  static void Write(CanvasGroup& group, float alpha) { group.alpha = alpha; }
  static float At(const Clip& clip, float share) { return clip.startAlpha + share * (clip.endAlpha - clip.startAlpha); }
  static bool IsRelative(const Clip&) { return false; }
};

struct Move {
  using Clip = PositionPlayableClip;
  using Value = Vec3;
  static Ref<Transform> TargetOf(SceneObject& object) { return object.transform; }
  static Vec3 Read(const Transform& transform) { return transform.LocalPosition(); }
  static void Write(Transform& transform, Vec3 place) { transform.SetLocalPosition(place); }
  static Vec3 At(const Clip& clip, float share) { return clip.from + (clip.to - clip.from) * clip.curve.Evaluate(share); }
  static bool IsRelative(const Clip& clip) { return clip.useRelative; }
};

struct Scale {
  using Clip = ScalePlayableClip;
  using Value = Vec3;
  static Ref<Transform> TargetOf(SceneObject& object) { return object.transform; }
  static Vec3 Read(const Transform& transform) { return transform.LocalScale(); }
  static void Write(Transform& transform, Vec3 scale) { transform.SetLocalScale(scale); }
  static Vec3 At(const Clip& clip, float share) { return clip.from + (clip.to - clip.from) * clip.curve.Evaluate(share); }
  static bool IsRelative(const Clip&) { return false; }
};

template <class T> class UIMixer : public TimelineMixer {
  using Clip = typename T::Clip;
  using Value = typename T::Value;

public:
  void ProcessFrame(TimelinePlayer& player, std::span<const TimelineInput> all, Ref<Object> target) override {
    const Ref<SceneObject> object = target.As<SceneObject>();
    if (object && !m_target) m_target = T::TargetOf(*object);
    if (!m_target || all.empty()) return;
    if (!m_initial) m_initial = T::Read(*m_target);
    Value offset{0}, sum{0};
    bool isRunning = false, isPlaced = false;
    for (const TimelineInput& input : all) {
      if (input.weight <= 0) continue;
      const Clip& clip = static_cast<const Clip&>(input.clip);
      const float share = clip.duration > 0 ? float(std::clamp(input.time / clip.duration, 0., 1.)) : 1;
      isRunning = true;
      isPlaced |= !T::IsRelative(clip);
      (T::IsRelative(clip) ? offset : sum) += input.weight * T::At(clip, share);
    }
    if (isRunning) return T::Write(*m_target, (isPlaced ? sum : *m_initial) + offset);
    const auto isEarlier = [](const TimelineInput& a, const TimelineInput& b) { return a.clip.start < b.clip.start; };
    const auto endsEarlier = [](const TimelineInput& a, const TimelineInput& b) { return a.clip.End() < b.clip.End(); };
    const TimelineClip& first = std::min_element(all.begin(), all.end(), isEarlier)->clip;
    const TimelineClip& last = std::max_element(all.begin(), all.end(), endsEarlier)->clip;
    if (player.time < first.start) Hold(static_cast<const Clip&>(first), 0);
    if (player.time >= last.End()) Hold(static_cast<const Clip&>(last), 1);
  }
  void OnGraphStop() override {
    if (m_target && m_initial) T::Write(*m_target, *m_initial);
  }

private:
  void Hold(const Clip& clip, float share) { T::Write(*m_target, T::At(clip, share) + (T::IsRelative(clip) ? *m_initial : Value{0})); }
  decltype(T::TargetOf(std::declval<SceneObject&>())) m_target;
  std::optional<Value> m_initial;
};

std::unique_ptr<TimelineMixer> CanvasGroupFadeTrack::CreateTrackMixer() { return std::make_unique<UIMixer<Fade>>(); }
std::unique_ptr<TimelineMixer> PositionPlayableTrack::CreateTrackMixer() { return std::make_unique<UIMixer<Move>>(); }
std::unique_ptr<TimelineMixer> ScalePlayableTrack::CreateTrackMixer() { return std::make_unique<UIMixer<Scale>>(); }

void CanvasGroupFadeClip::Describe(Fields& f) {
  TimelineClip::Describe(f);
  f(NAMED(startAlpha))(NAMED(endAlpha));
}
void PositionPlayableClip::Describe(Fields& f) {
  TimelineClip::Describe(f);
  f(NAMED(from))(NAMED(to))(NAMED(curve))(NAMED(useRelative));
}
void ScalePlayableClip::Describe(Fields& f) {
  TimelineClip::Describe(f);
  f(NAMED(from))(NAMED(to))(NAMED(curve));
}

}  // namespace game
