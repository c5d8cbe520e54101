/*
 * Makes the developers' canvas on first demand, takes it down again, and hangs a watermark on it
 * in development builds. Asking for the canvas's transform is what creates it, so the watermark
 * brings the canvas with it.
 */
#include "game/devtools/DebugCanvasProviderService.h"

#include "engine/device/Application.h"
#include "engine/ui/SafeArea.h"
#include "game/publisher/Debugger.h"
#include "sdk/DebugOverlay.h"

namespace game {

void DebugCanvasProviderService::Initialize() {
  const Ref<SceneObject> canvas = Instantiate(m_addressablesService->LoadAssetSync<SceneObject>(m_debugCanvasAssetReference));
  canvas->KeepAcrossLoads();
  m_rootTransform = canvas->transform.As<RectTransform>();
  m_safeAreaTransform = canvas->GetBelow<SafeArea>(true)->object->transform.As<RectTransform>();
}

Ref<RectTransform> DebugCanvasProviderService::RootTransform() {
  if (!m_rootTransform) Initialize();
  return m_rootTransform;
}

Ref<RectTransform> DebugCanvasProviderService::SafeAreaTransform() {
  // Initialize sets both transforms, so whichever is asked for first, one canvas serves both.
  if (!m_safeAreaTransform) Initialize();
  return m_safeAreaTransform;
}

void DebugCanvasProviderService::Dispose() {
  if (!m_rootTransform) return;
  // The canvas goes before the asset it was made from is unloaded. With both transforms cleared, a
  // later request makes a new one.
  Destroy(m_rootTransform->object);
  m_rootTransform = m_safeAreaTransform = nullptr;
  m_addressablesService->UnloadAsset(m_debugCanvasAssetReference);
}

void DevelopmentBuildsPreprocessor::Process() {
  // The watermark doubles as the sign that this was done, so a second call adds nothing.
  if (m_watermark || !Application::info.developmentBuild) return;
  m_watermark = Instantiate(m_addressablesService->LoadAssetSync<SceneObject>(m_watermarkAssetReference),
                            {.parent = m_debugCanvasProviderService->RootTransform()});
  sdk::DebugOverlay::ShowAccessButton(Debugger::TryOpen);
}

}  // namespace game
