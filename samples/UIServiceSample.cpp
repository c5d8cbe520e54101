/*
 * Sets up the UI service for the sample, opens the first screen and logs the service's screen
 * events. If a global container already exists its services are used, otherwise the needed ones
 * are made here. The service is shared through a static pointer that is set before anything calls
 * Instance() and cleared again on destruction.
 */
#include "samples/UIServiceSample.h"

#include "engine/scene/PerRun.h"
#include "game/core/LogChannels.h"
#include "game/ui/BackButtonService.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIServiceSettings.h"
#include "samples/SampleScreens.h"

namespace samples {

static PerRun<Ptr<game::UIService>> s_service;

game::UIService& UIServiceSample::Instance() {
  if (!*s_service)
    throw Error(
        "UIServiceSample: UIService instance is not initialized yet. Make sure the UIServiceSample script has executed its Start() "
        "method.");
  return **s_service;
}

void UIServiceSample::OnStarted() {
  // Asked before the container is generated, because this installer's own scope is global and
  // could change the answer.
  const bool isGameRunning = bool(game::ServiceLocator::Global());
  m_services = game::ServiceLocator::GenerateContainer(*this);
  if (!isGameRunning) {  // in a test
    // Set only when the services were made here, so OnDestroyed leaves a running game's container
    // alone.
    m_ownServices = m_services;
    m_services->Register(Make<game::UIService>(m_settings));
    const Ptr<game::EngineEventsService> events = m_services->Register(Make<game::EngineEventsService>());
    m_services->Register(Make<game::BackButtonService>(m_services->Get<game::UIService>(), events));
  }
  *s_service = m_services->Get<game::UIService>();
  LogEvents();
  // The field first holds the original and from here on the copy, which is what OnDestroyed
  // removes.
  m_navigationBar = Instantiate(m_navigationBar, {.parent = Instance().UIRoot->GetLayerRoot(game::UILayer::HUD)});
  Instance().OpenScreen<SampleMainScreen>(game::UILayer::Default);
}

void UIServiceSample::OnDestroyed() {
  // Nothing was set up if OnStarted never ran, so there is nothing to undo.
  if (!*s_service) return;
  Destroy(m_navigationBar);
  (*s_service)->ClearAllScreens();
  *s_service = nullptr;
  if (m_ownServices) m_ownServices->DisposeContainer();
}

static std::string NameOf(const Ref<game::IUIScreen>& screen) { return screen ? screen->ScreenId() : "NONE"; }

void UIServiceSample::LogEvents() {
  auto log = [this](auto& event, const std::string& name) {
    // The name is captured by value because the handler outlives this function.
    event.Add(this, [name](Ref<game::IUIScreen> screen) { game::LogChannels::UI.LogDebug("[" + name + "] " + NameOf(screen)); });
  };
  game::UIService& service = Instance();
  log(service.ScreenOpened, "ScreenOpened");
  log(service.ScreenGotFocus, "ScreenGotFocus");
  log(service.ScreenLostFocus, "ScreenLostFocus");
  log(service.ScreenClosed, "ScreenClosed");
  // Has two screens to report, so it doesn't fit the helper above.
  service.ScreenChanged.Add(this, [](Ref<game::IUIScreen> before, Ref<game::IUIScreen> now) {
    game::LogChannels::UI.LogDebug("[ScreenChanged] " + NameOf(before) + " -> " + NameOf(now));
  });
}

void UIServiceSample::Describe(Fields& fields) { fields(NAMED(m_settings))(NAMED(m_navigationBar)); }

}  // namespace samples
