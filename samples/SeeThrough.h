#pragma once
#include "engine/render/MeshRenderer.h"
#include "samples/Hole.h"

namespace samples {

// Whatever hides the hole from the camera, and is too big for it, turns to glass.
class SeeThrough : public Component {
public:
  Ref<Hole> hole;
  Ref<Material> glass;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  struct Pane {
    Ref<MeshRenderer> renderer;
    bool hides = true;
    float opacity = 0.5f;  // at 0.5 nothing shines through
  };
  void FindHiding();
  bool Hides(const Edible&) const;
  std::vector<Pane> m_panes;
};

}  // namespace samples
