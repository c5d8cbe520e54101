#pragma once
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

// The boosters that the player takes into the match.
class ActiveBoostersView : public Component {
public:
  void Refresh();
  void OnCreated() override { Refresh(); }
  void Describe(Fields&) override;

private:
  std::vector<Ref<Image>> m_icons;  // each on a plate of its own
};

}  // namespace game
