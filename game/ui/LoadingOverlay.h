#pragma once
#include "engine/ui/CanvasGroup.h"

namespace game {
using namespace engine;

// Covers the screen while something is awaited; the back key is off then.
class LoadingOverlay : public UIComponent {
public:
  static constexpr float DefaultFadeDuration = 0.175f;
  void Show(float fadeDuration = DefaultFadeDuration, bool showBackground = true);
  void Hide(float fadeDuration = DefaultFadeDuration, bool disableAfterFade = true);
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  Ref<SceneObject> m_background;
  Ref<CanvasGroup> m_canvasGroup;
  bool m_isInitialized = false;
};

}  // namespace game
