#pragma once
#include "engine/ui/UIComponent.h"

namespace game {
using namespace engine;

class BannerContentFitter : public UIComponent {  // leaves room for the banner
public:
  void Describe(Fields& fields) override { fields(NAMED(_smallResFix)); }

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void SetOffset(bool shown);
  bool _smallResFix = false;
};

}  // namespace game
