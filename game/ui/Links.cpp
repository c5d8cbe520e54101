/*
 * Opens a link and, if that fails, shows a toast suited to its kind, web page or mail.
 */
#include "game/ui/Links.h"

#include "engine/device/Device.h"
#include "game/core/ServiceLocator.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIToastService.h"

namespace game {

static void TellThatNothingOpens(std::string_view url) {
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  if (!toasts) return;
  constexpr std::string_view Mail = "mailto:";
  if (!url.starts_with(Mail)) return toasts->Show(LocalizationService::Text("TXT_LINK_NO_BROWSER"));
  constexpr float TimeToWriteItDown = 10;
  // Takes what lies between the scheme and the query: a '?' at 20 leaves 13 characters. Without
  // one, npos - 7 still exceeds the length and substr takes the rest.
  const std::string address(url.substr(Mail.size(), url.find('?') - Mail.size()));
  toasts->Show(LocalizationService::Text("TXT_LINK_NO_MAIL", address), TimeToWriteItDown);
}

// Takes the url by value, so that it outlives the wait.
static Task<> OpenOrTell(std::string url) {
  if (!co_await Device::OpenUrl(url)) TellThatNothingOpens(url);
}

void Links::Open(std::string url) { Start(OpenOrTell(std::move(url))); }

}  // namespace game
