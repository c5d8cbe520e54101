#pragma once
#include "engine/ui/Dropdown.h"
#include "engine/ui/Toggle.h"

namespace samples {
using namespace engine;

// What the page of all controls does: tabs of which one is chosen, coins to buy, a language to choose.
class KitSample : public Component {
public:
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  std::vector<Ref<Toggle>> m_tabs;
  Ref<Button> m_moreCoins;
  Ref<Text> m_coins;
  Ref<Dropdown> m_language;
};

}  // namespace samples
