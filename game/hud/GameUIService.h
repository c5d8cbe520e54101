#pragma once
#include <optional>

#include "game/match/SceneLoaderService.h"
#include "game/publisher/AdsService.h"
#include "game/system/SimpleGameStateService.h"

namespace game {

struct IUITransitionService;
class UIScreenPreloaderService;
class UIService;

// The way home out of a match: behind the curtain, after an advert if one is due.
class GameUIService : public Object, public virtual IService {
public:
  GameUIService(Ptr<UIService>, Ptr<UIScreenPreloaderService>, Ptr<IUITransitionService>, Ptr<SimpleGameStateService>, Ptr<AdsService>,
                Ptr<SceneLoaderService>);
  void Dispose() override {}
  void ShowTransitionAndGoHome(std::optional<AdsService::InterstitialType> interstitial = {});

private:
  void OnTransitionShown();
  void LoadHomeScene();
  Ptr<UIService> m_uiService;
  Ptr<UIScreenPreloaderService> m_preloader;
  Ptr<IUITransitionService> m_transition;
  Ptr<SimpleGameStateService> m_gameStateService;
  Ptr<AdsService> m_adsService;
  Ptr<SceneLoaderService> m_sceneLoaderService;
  std::optional<AdsService::InterstitialType> m_interstitial;  // of the way home that has begun
};

}  // namespace game
