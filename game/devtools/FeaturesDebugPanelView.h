#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

struct Feature;

// Switches a feature by hand, for this device.
class FeatureDebugView : public UIComponent {
public:
  void Init(const Feature& feature, const std::string& featureName);
  void Describe(Fields& f) override { f(NAMED(Label))(NAMED(CheckMark)); }

private:
  void Toggle();
  Ref<Text> Label;
  Ref<SceneObject> CheckMark;
  const game::Feature* m_feature = nullptr;
  std::string FeatureName;
};

// A list of all features. A finger that is held in the top right corner opens it.
class FeaturesDebugPanelView : public UIComponent {
public:
  static constexpr float ShowDelay = 2;  // seconds
  void ShowPanel() { Panel->SetActive(true); }
  void HidePanel() { Panel->SetActive(false); }
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnFrame() override;
  Ref<SceneObject> Panel;
  Ref<Transform> Container;
  Ref<FeatureDebugView> FeatureViewPrefab;
  double _time = 0;  // when the corner wasn't held last
};

}  // namespace game
