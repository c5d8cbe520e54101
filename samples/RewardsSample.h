#pragma once
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"

namespace samples {
using namespace engine;

// The counters at the top, and a chest whose rewards fly to them. A tap brings the next one.
class RewardsSample : public Component, public virtual game::ISceneServicesInstaller {
public:
  std::string GetSceneName() const override;
  void OnStarted() override;
  void Describe(Fields& fields) override;

private:
  void ShowChest();
  void ShowGift();
  void ShowOneByOne();
  void ShowStore();
  void ShowSkins();
  void Show(const Type& popup, const char* rewards, const char* title);
};

}  // namespace samples
