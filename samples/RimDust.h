#pragma once
#include "engine/render/ParticleSystem.h"
#include "samples/Hole.h"

namespace samples {

// Dust puffs up where something big tips over the rim of the hole beside it.
class RimDust : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void OnCaught(Edible&);
  std::vector<Ref<ParticleSystem>> m_puffs;  // taken in turn
  size_t m_next = 0;
};

}  // namespace samples
