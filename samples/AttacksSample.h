#pragma once
#include "engine/scene/Component.h"

namespace samples {
using namespace engine;

// What attack levels and revenge show, each on a button.
class AttacksSample : public Component {
public:
  void ShowWhatItIs(), ShowWhoWasHere(), ShowChoice(), ShowWon(), ShowLoading(), ShowBanners();
  void OnStarted() override;
  void Describe(Fields&) override;
};

}  // namespace samples
