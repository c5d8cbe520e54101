/*
 * Puts the footer into the HUD layer, sets the currency bar to fit the chosen tab, and passes
 * features' prefabs on to the home's canvas. The canvas hands itself to the service when it is
 * created and takes itself back when destroyed, so AddPanel and AddGlobal only work in between.
 * InstantiateHUD needs a UIRoot that is already set up.
 */
#include "game/home/HomeUIService.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIScreen.h"
#include "game/ui/UIService.h"

namespace game {

HomeUIService::HomeUIService(Ref<HomeUIServiceSettings> settings, Ptr<UIService> ui, Ptr<CurrencyBarUIService> currencyBar)
    : m_settings(std::move(settings)), m_uiService(std::move(ui)), m_currencyBarService(std::move(currencyBar)) {}

void HomeUIService::Dispose() {
  // The footer was made here and is destroyed here. The canvas and the screen's objects belong to
  // others, so their references are only dropped.
  ClearHUD();
  m_uiService = nullptr;
  m_uiCanvasContent = nullptr;
  ScreenBackground = ScreenContent = ScreenDebugContent = nullptr;
}

void HomeUIService::InstantiateHUD() {
  const Ref<Transform> root = m_uiService && m_uiService->UIRoot ? m_uiService->UIRoot->GetLayerRoot(UILayer::HUD) : Ref<Transform>();
  if (!root)
    return LogChannels::UI.LogError(
        "Unable to instantiate Home Screen HUD, parent layer undefined. Make sure the UI service is initialized and the UIRoot is set up "
        "correctly.");
  // Comes after the check for the root, so a failed call keeps the old footer, and a repeated one
  // replaces it instead of adding a second.
  ClearHUD();
  m_footer = Instantiate(m_settings->FooterPrefab, {.parent = root})->Get<game::FooterController>();
  // Attached before Initialize, so that a tab selected in there would already move the currency
  // bar.
  m_footer->FooterButtonSelectionStarted.Add(this, &HomeUIService::OnSelectionStarted);
  m_footer->Initialize();
}

void HomeUIService::ClearHUD() {
  if (!m_footer) return;
  m_footer->FooterButtonSelectionStarted.RemoveAll(this);
  Destroy(m_footer->object);
  m_footer = nullptr;
}

void HomeUIService::SelectHome(UIScreenBase& screen) {
  Ptr<HomeUIService> service;
  // The lookup fills service before the right side of && reads it. Without the service, the footer
  // or a Home button in it, the reference stays empty and the screen closes instead.
  const Ref<FooterButton> home = ServiceLocator::TryGetSceneService(service) && service->m_footer
                                     ? service->m_footer->GetButton(FooterButtonType::Home)
                                     : Ref<FooterButton>();
  home ? home->Select() : screen.Close();
}

void HomeUIService::OnSelectionStarted(const FooterButtonSelectionEventArgs& selection) {
  const Ref<CurrencyBar> bar = m_currencyBarService->CurrencyBar();
  if (!bar) return;
  switch (selection.NewSelectedButton) {
    case FooterButtonType::Characters:
      return bar->SetState(CurrencyBar::State::Skins);
    case FooterButtonType::Home:
      return bar->SetState(CurrencyBar::State::Lobby);
    case FooterButtonType::Map4X:
      return bar->SetState(CurrencyBar::State::Arena);
    case FooterButtonType::Store:
      return bar->SetState(CurrencyBar::State::Shop);
    // Other tabs leave the bar in the state it had.
    default:
      return;
  }
}

IUICanvasContent& HomeUIService::Content() const {
  if (!m_uiCanvasContent) LogChannels::UI.LogError("UICanvasContent is null. Make sure to call SetUICanvasContent() before using it.");
  return *m_uiCanvasContent;
}

Ref<SceneObject> HomeUIService::AddPanel(Ref<SceneObject> original, bool enabled) {
  const Ref<SceneObject> panel = Content().InstantiatePanel(std::move(original));
  // The caller's flag has the last word, whether the original was active or not.
  panel->SetActive(enabled);
  return panel;
}

Ref<SceneObject> HomeUIService::AddGlobal(Ref<SceneObject> original, bool enabled) {
  const Ref<SceneObject> thing = Content().InstantiateGlobal(std::move(original));
  thing->SetActive(enabled);
  return thing;
}

// ---- The canvas

void HomeUICanvasContent::Describe(Fields& f) {
  f(NAMED(m_panelsContainer))(NAMED(m_buttonsLeftContainer))(NAMED(m_buttonsRightContainer));
}

// The service has to be installed in the scene before this canvas is created.
void HomeUICanvasContent::OnCreated() { ServiceLocator::GetSceneService<HomeUIService>()->SetUICanvasContent(this); }

void HomeUICanvasContent::OnDestroyed() {
  Ptr<HomeUIService> service;
  // The service may already be gone, or another canvas may have registered since; that one must
  // not be cleared.
  if (ServiceLocator::TryGetSceneService(service) && service->UICanvasContent().Get() == this) service->SetUICanvasContent({});
}

Ref<SceneObject> HomeUICanvasContent::InstantiateAt(Ref<SceneObject> original, const Ref<Transform>& container, int order) {
  const Ref<SceneObject> button = Instantiate(std::move(original), {.parent = container});
  const auto isBefore = [&](const auto& other) {
    // The list holds the buttons of both sides, so the container is compared too, and entries
    // whose object is gone don't count. With orders 10 and 20 present, a new 15 gets index 1 and a
    // new 5 index 0. A second 10 also gets 1, so equal orders keep the order in which they came.
    return other.first && other.first->transform->Parent() == container && other.second <= order;
  };
  button->transform->SetSiblingIndex(int(std::count_if(m_buttons.begin(), m_buttons.end(), isBefore)));
  // Added only after counting, or the button would count itself and land one place too far back.
  m_buttons.emplace_back(button, order);
  return button;
}

Ref<SceneObject> HomeUICanvasContent::InstantiatePanel(Ref<SceneObject> original) {
  return Instantiate(std::move(original), {.parent = m_panelsContainer});
}
Ref<SceneObject> HomeUICanvasContent::InstantiateGlobal(Ref<SceneObject> original) { return Instantiate(std::move(original)); }
Ref<SceneObject> HomeUICanvasContent::InstantiateRightButton(Ref<SceneObject> original, int order) {
  return InstantiateAt(std::move(original), m_buttonsRightContainer, order);
}
Ref<SceneObject> HomeUICanvasContent::InstantiateLeftButton(Ref<SceneObject> original, int order) {
  return InstantiateAt(std::move(original), m_buttonsLeftContainer, order);
}

void HomeUIServiceSettings::Describe(Fields& f) { f(NAMED(FooterPrefab)); }

}  // namespace game
