#pragma once
#include "engine/render/Particles.h"

namespace engine {

// What the components that show particles can do. Those on objects below belong to the same effect: all are played,
// stopped and cleared together.
class ParticlePlayer : public ParticleSettings {
public:
  virtual ~ParticlePlayer() = default;
  void Play();           // during a flight it adds to it
  void Stop(), Clear();  // stop: those that fly go on
  bool IsPlaying() const;

protected:
  virtual double Now() const = 0;  // by which clock they fly
  Particles m_particles;
};

}  // namespace engine
