#pragma once
#include "engine/audio/AudioSource.h"
#include "samples/Hole.h"

namespace samples {

// What the player hears of a hole.
class EatingSounds : public Component {
public:
  Ref<AudioClip> growing, dying;
  float pause = 0.06f;  // between two things that fall in
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void OnAte(Edible&);
  double m_last = 0;
};

}  // namespace samples
