#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

class LootGoalHandler;
class UIAnimator;

// What a bonus level has brought.
class LootResultView : public Component {
public:
  float Setup(const LootGoalHandler&);  // returns which share of all that there was
  void Describe(Fields&) override;

private:
  Ref<Image> m_icon;
  Ref<UIAnimator> m_animator;
  Ref<Text> m_countText;
};

}  // namespace game
