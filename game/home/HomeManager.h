#pragma once
#include "game/app/HomeServicesInstaller.h"
#include "game/core/Singleton.h"

namespace game {

// Brings the home up behind the clouds, and starts the match from there.
class HomeManager : public SingletonMBDestroyable<HomeManager> {
public:
  bool IsInitialized = false;
  Event<> OnInitialized;
  void Play(bool startBigger = false);
  void Describe(Fields&) override;

private:
  void OnSetupInstance() override {}
  void OnStarted() override;
  Ref<HomeServicesInstaller> m_servicesInstaller;
};

}  // namespace game
