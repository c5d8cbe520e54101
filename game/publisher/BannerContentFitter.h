#pragma once
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

// Leaves room for the banner: what stands here moves up, and gets smaller where it would be lower than it may be.
class BannerContentFitter : public UIComponent {
public:
  void Describe(Fields& fields) override { fields(NAMED(_smallResFix))(NAMED(m_leastHeight)); }

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnResized() override { Fit(); }
  void SetOffset(bool shown);
  void Fit();
  bool _smallResFix = false;
  float m_leastHeight = 0;
  float m_lift = 0;
};

}  // namespace game
