#pragma once
#include "engine/ui/Button.h"
#include "game/ui/UIAnimator.h"

namespace samples {
using namespace engine;

// Tabs that leave and come with their animations.
class UIAnimationSample : public Component {
public:
  void OnStarted() override;
  Task<> SetActiveTab(int index);
  void Describe(Fields&) override;

private:
  struct Tab {
    Ref<Button> button;
    Ref<SceneObject> tab;
    game::UIAnimator& Animator() const { return *tab->GetBelow<game::UIAnimator>(true); }
    void Describe(Fields&);
  };
  std::vector<Tab> m_tabs;
  int m_activeTab = -1, m_wantedTab = -1;
};

// Shows and hides its animator in turn, and tells when that is done.
class UIAnimationSampleAsyncTest : public Component {
public:
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  Task<> ToggleAsync();
  Ref<Button> m_button;
  Ref<game::UIAnimator> m_animator;
};

}  // namespace samples
