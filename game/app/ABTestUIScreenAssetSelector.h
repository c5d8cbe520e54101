#pragma once
#include "engine/scene/Component.h"

namespace game {
using namespace engine;
class UIService;

// Takes the home screen of another look where remote configuration asks for it.
class ABTestUIScreenAssetSelector : public Component {
public:
  void ReplaceScreenAssetsIfNeeded(UIService&) const;
  void Describe(Fields&) override;

private:
  std::string m_homeScreenNewWidgetsAsset;  // an address; empty: there is none
};

}  // namespace game
