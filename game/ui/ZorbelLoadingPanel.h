#pragma once
#include "engine/base/Routine.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace game {
using namespace engine;

// Covers everything while something loads.
class ZorbelLoadingPanel : public UIComponent {
public:
  struct FadeSettings {
    float duration = 0;
    Ease easeType = Ease::Unset;
    void Describe(Fields&);
  };
  Event<Ref<ZorbelLoadingPanel>> FadeInStart, FadeInComplete, FadeOutStart, FadeOutComplete, TurnOnComplete, TurnOffComplete;
  Ref<CanvasGroup> fadeContent;
  Ref<SceneObject> content;  // there only while the panel is fully on
  FadeSettings fadeInSettings, fadeOutSettings;

  void FadeIn(), FadeOut();
  Routine FadeInAsync(), FadeOutAsync();  // to be waited for; they run on while the game stands still, and leave the content alone
  void TurnOn(), TurnOff();
  void OnStarted() override;
  void Describe(Fields&) override;

private:
  void FadeTo(float alpha, const FadeSettings&, std::function<void()> onComplete);
  Ptr<Tween> m_tween;
};

}  // namespace game
