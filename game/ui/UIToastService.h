#pragma once
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/ui/IUIScreen.h"

namespace game {
using namespace engine;

class UIService;
class UIToast;

class UIToastServiceSettings : public Asset {
public:
  Ref<UIToast> ToastTemplate;
  UILayer DefaultLayer = UILayer::Overlay;
  float DefaultDuration = 2.5f;  // seconds
  void Describe(Fields&) override;
};

// Shows one message at a time; a new one takes its place at once.
class UIToastService : public Object, public virtual IService {
public:
  UIToastService(Ref<UIToastServiceSettings>, Ptr<UIService>);
  void Show(std::string text, bool skipAnimation = false) { Start(ShowAsync(std::move(text), {}, skipAnimation)); }
  void Show(std::string text, float duration, bool skipAnimation = false) { Start(ShowAsync(std::move(text), duration, skipAnimation)); }
  Task<> ShowAsync(std::string text, std::optional<float> duration = {}, bool skipAnimation = false);  // until it is hidden or replaced
  void Dispose() override;

private:
  Ref<UIToastServiceSettings> m_settings;
  Ptr<UIService> m_uiService;
  Ref<UIToast> m_toast;
  CancelSource m_lifetimeCts, m_currentToastCts;
};

}  // namespace game
