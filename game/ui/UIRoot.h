#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/ui/IUIScreen.h"

namespace game {

class LoadingOverlay;

// Outlives the scenes: a place for each layer of screens, the input blocker, the loading overlay and the camera.
class UIRoot : public UIComponent {
public:
  Ref<Transform> GetLayerRoot(UILayer) const;  // another layer's when there is none, with an error line; throws when there are none at all
  Ref<SceneObject> UIBlocker() const { return m_uiBlocker; }
  Ref<game::LoadingOverlay> LoadingOverlay() const { return m_loadingOverlay; }
  Ref<Camera> UICamera() const { return m_uiCamera; }
  int CanvasSortingOrder() const { return m_layersCanvas->sortingOrder; }
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnStarted() override;
  Ref<Canvas> m_layersCanvas;
  mutable OrderedMap<UILayer, Ref<Transform>> m_layers;
  Ref<SceneObject> m_uiBlocker;
  Ref<game::LoadingOverlay> m_loadingOverlay;
  Ref<Camera> m_uiCamera;
};

}  // namespace game
