#pragma once
#include "engine/base/Task.h"
#include "engine/base/Token.h"
#include "engine/scene/SceneObject.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct NativeAdsConfig : RemoteConfig {
  bool IsEnabled = false;
  void Describe(Fields&) override;
};

// An advert that is part of the home screen, while that has the focus and an advert is loaded.
class NativeAdvController : public Component {
public:
  void TryShow(float delay, bool wasDelayed);  // tries again each second until one is loaded
  void Hide();
  void Show() { _native->SetActive(true); }
  void Describe(Fields&) override;

private:
  void OnDestroyed() override { m_retry.Cancel(); }
  Task<> TryLater(float delay, Token);
  Ref<SceneObject> _native;
  CancelSource m_retry;  // one at a time
  bool m_cancelSquarePromoShow = false;
};

// A button that gives a hole to wear for a video.
class UISkinUnlock : public Component {
public:
  std::string ProductId;
  void CALLBACK_BUTTON_OnUnlock();
  void Describe(Fields&) override;

private:
  void OnStarted() override { object->SetActive(false); }  // until somebody offers it
};

}  // namespace game
