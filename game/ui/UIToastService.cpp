/*
 * Keeps a single toast object for the life of the service and reuses it for each message. A new
 * message first cancels the wait of the one before, then hands text and duration to the same
 * toast.
 */
#include "game/ui/UIToastService.h"

#include "engine/base/Wait.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"
#include "game/ui/UIToast.h"

namespace game {

UIToastService::UIToastService(Ref<UIToastServiceSettings> settings, Ptr<UIService> uiService)
    : m_settings(std::move(settings)), m_uiService(std::move(uiService)) {
  m_toast = Instantiate(m_settings->ToastTemplate, {.parent = m_uiService->UIRoot->GetLayerRoot(m_settings->DefaultLayer)});
  // Hidden without animation, so that nothing is seen before the first ShowAsync.
  m_toast->Hide(true);
}

Task<> UIToastService::ShowAsync(std::string text, std::optional<float> duration, bool skipAnimation) {
  m_currentToastCts.Renew({m_lifetimeCts});  // ends the toast before this one
  co_await Quietly(m_toast->ShowAsync(std::move(text), duration.value_or(m_settings->DefaultDuration), skipAnimation, m_currentToastCts));
}

// Cancelling comes first: the current toast's source was renewed under this one, so its wait ends
// before its object goes.
void UIToastService::Dispose() {
  m_lifetimeCts.Cancel();
  if (m_toast) Destroy(m_toast->object);
}

void UIToastServiceSettings::Describe(Fields& fields) { fields(NAMED(ToastTemplate))(NAMED(DefaultLayer))(NAMED(DefaultDuration)); }

}  // namespace game
