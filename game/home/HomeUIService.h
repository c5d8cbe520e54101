#pragma once
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/home/FooterController.h"

namespace game {

class CurrencyBarUIService;
class UIScreenBase;
class UIService;

class HomeUIServiceSettings : public Asset {
public:
  Ref<SceneObject> FooterPrefab;
  void Describe(Fields&) override;
};

// A canvas on which features place what is theirs. Their buttons stand above those of the canvas itself, by their order.
struct IUICanvasContent {
  virtual ~IUICanvasContent() = default;
  virtual Ref<SceneObject> InstantiatePanel(Ref<SceneObject> original) = 0;
  virtual Ref<SceneObject> InstantiateGlobal(Ref<SceneObject> original) = 0;  // in no canvas
  virtual Ref<SceneObject> InstantiateRightButton(Ref<SceneObject> original, int order) = 0;
  virtual Ref<SceneObject> InstantiateLeftButton(Ref<SceneObject> original, int order) = 0;
};

// The home's frame: its footer, the counters that fit the chosen tab, and places for what features add.
class HomeUIService : public Object, public virtual IService {
public:
  HomeUIService(Ref<HomeUIServiceSettings>, Ptr<UIService>, Ptr<CurrencyBarUIService>);
  void Dispose() override;
  void InstantiateHUD(), ClearHUD();

  Ref<IUICanvasContent> UICanvasContent() const { return m_uiCanvasContent; }
  static void SelectHome(UIScreenBase& screen);  // whose back button was pressed; where there are no tabs it closes
  void SetUICanvasContent(Ref<IUICanvasContent> content) { m_uiCanvasContent = std::move(content); }
  Ref<game::FooterController> FooterController() const { return m_footer; }
  Ref<SceneObject> ScreenBackground, ScreenContent, ScreenDebugContent;  // of the home screen
  Ref<SceneObject> AddPanel(Ref<SceneObject> original, bool enabled), AddGlobal(Ref<SceneObject> original, bool enabled);

private:
  void OnSelectionStarted(const FooterButtonSelectionEventArgs&);
  IUICanvasContent& Content() const;
  Ref<HomeUIServiceSettings> m_settings;
  Ptr<UIService> m_uiService;
  Ptr<CurrencyBarUIService> m_currencyBarService;
  Ref<IUICanvasContent> m_uiCanvasContent;
  Ref<game::FooterController> m_footer;
};

class HomeUICanvasContent : public Component, public IUICanvasContent {
public:
  Ref<SceneObject> InstantiatePanel(Ref<SceneObject> original) override;
  Ref<SceneObject> InstantiateGlobal(Ref<SceneObject> original) override;
  Ref<SceneObject> InstantiateRightButton(Ref<SceneObject> original, int order) override;
  Ref<SceneObject> InstantiateLeftButton(Ref<SceneObject> original, int order) override;
  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  Ref<SceneObject> InstantiateAt(Ref<SceneObject> original, const Ref<Transform>& container, int order);
  Ref<Transform> m_panelsContainer, m_buttonsLeftContainer, m_buttonsRightContainer;
  std::vector<std::pair<Ref<SceneObject>, int>> m_buttons;  // and their orders
};

}  // namespace game
