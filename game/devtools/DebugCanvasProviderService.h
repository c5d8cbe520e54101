/*
 * Declares the owner of the developers' canvas and the class that marks development builds on it.
 * The second holds a pointer to the first and asks it for the root transform, so the canvas
 * needn't be made beforehand.
 */
#pragma once
#include "engine/ui/RectTransform.h"
#include "game/system/AddressablesService.h"

namespace game {

// The canvas of the developers' widgets: made when it is first asked for, and kept across scenes.
class DebugCanvasProviderService : public Object, public virtual IService {
public:
  explicit DebugCanvasProviderService(Ptr<AddressablesService> addressables, AssetReference canvas = {"devtools/DebugCanvas", {}})
      : m_addressablesService(std::move(addressables)), m_debugCanvasAssetReference(std::move(canvas)) {}
  // The first call loads the asset synchronously, so the caller waits for it.
  Ref<RectTransform> RootTransform();
  Ref<RectTransform> SafeAreaTransform();
  // Does nothing if the canvas was never made; otherwise the service can be used again afterwards.
  void Dispose() override;

private:
  void Initialize();
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_debugCanvasAssetReference;
  // Set together when the canvas is made and cleared together in Dispose.
  Ref<RectTransform> m_rootTransform, m_safeAreaTransform;
};

// Marks a development build on the screen.
class DevelopmentBuildsPreprocessor {
public:
  DevelopmentBuildsPreprocessor(Ptr<DebugCanvasProviderService> canvas, Ptr<AddressablesService> addressables,
                                AssetReference watermark = {"devtools/Watermark", {}})
      : m_debugCanvasProviderService(std::move(canvas)),
        m_addressablesService(std::move(addressables)),
        m_watermarkAssetReference(std::move(watermark)) {}
  void Process();

private:
  Ptr<DebugCanvasProviderService> m_debugCanvasProviderService;
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_watermarkAssetReference;
  // Empty until Process has put the mark on the screen.
  Ref<SceneObject> m_watermark;
};

}  // namespace game
