/*
 * Finds the transform under which a layer's screens belong, and at start puts an overlay camera on
 * another camera's stack.
 */
#include "game/ui/UIRoot.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/core/LogChannels.h"
#include "game/ui/LoadingOverlay.h"

namespace game {

void UIRoot::Describe(Fields& fields) {
  fields(NAMED(m_layersCanvas))(NAMED(m_layers))(NAMED(m_uiBlocker))(NAMED(m_loadingOverlay))(NAMED(m_uiCamera));
}

void UIRoot::OnCreated() {
  if (m_loadingOverlay) m_loadingOverlay->object->SetActive(true);
  m_uiBlocker->SetActive(false);
}

Ref<Transform> UIRoot::GetLayerRoot(UILayer layer) const {
  // The pointer is null for a layer that is not listed, the reference is null for one listed
  // without a transform; both lead to the fallback, the first layer in map order that has a root.
  const Ref<Transform>* own = m_layers.Find(layer);
  if (own && *own) return *own;
  for (auto [other, root] : m_layers) {
    if (!root) continue;
    LogChannels::UI.LogError(Format(
        "Attempting to obtain root transform for UI Layer <b>{0}</b>, but none was defined. Defaulting to <b>{1}</b>.", layer, other));
    return root;
  }
  throw MissingReference("There are no valid UI Layers defined in UIRoot. Please review your setup.");
}

static bool IsStacked(const Ref<Camera>& camera, const Ref<Camera>& on) {
  return on->stack && std::find(on->stack->begin(), on->stack->end(), camera) != on->stack->end();
}

void UIRoot::OnStarted() {
  if (!m_uiCamera || !m_uiCamera->overlay) return;
  // One stack that already holds the camera is enough; pushing it again would list it twice.
  for (const Ref<Camera>& camera : FindAll<Camera>())
    if (IsStacked(m_uiCamera, camera)) return;
  const Ref<Camera> main = Camera::Main();
  if (main && main->stack) return main->stack->push_back(m_uiCamera);
  LogChannels::UI.LogWarning("UI Camera couldn't be stacked to any existing base camera");
}

}  // namespace game
