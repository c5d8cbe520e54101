/*
 * Asks by signal which screens to preload, then loads them one after another through the
 * UIService.
 */
#include "game/ui/UIScreenPreloaderService.h"

#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/ui/UIScreen.h"
#include "game/ui/UIService.h"

namespace game {

Task<> UIScreenPreloaderService::PreloadScreens() {
  std::vector<const Type*> screens;
  const Ref<ServiceLocator> services = ServiceLocator::Global();
  // The callback fills a local list that is read right after the dispatch, so answers have to come
  // while the signal is being sent.
  services->Get<SignalService>()->DispatchSignal<RequestPreloadUIScreenSignal>(
      [&](const std::vector<const Type*>& named) { screens.insert(screens.end(), named.begin(), named.end()); });
  const Ptr<UIService> ui = services->Get<UIService>();
  for (const Type* screen : screens)
    if (screen->Is<UIScreen>()) co_await ui->LoadScreenAsync(*screen, UILayer::Default);
}

}  // namespace game
