#pragma once
#include "game/core/Singleton.h"

namespace game::legacy {

// A screen that is plainly switched on and off, with no layers, animations or focus.
class UIScreen : public Component {
public:
  virtual void Show() { object->SetActive(true); }
  virtual void Hide() { object->SetActive(false); }
  bool IsShowing() const { return IsAlive() && object && object->IsActiveSelf(); }
};

// Has its scene's plain screens below it.
class UIScreenController : public SingletonMBDestroyable<UIScreenController> {
public:
  const std::vector<Ref<UIScreen>>& Screens();
  template <class T> Ref<T> Get() {
    for (const Ref<UIScreen>& screen : Screens())
      if (const Ref<T> found = screen.As<T>()) return found;
    return {};
  }
  template <class T> Ref<T> Show() {  // the one before stays
    const Ref<T> screen = Get<T>();
    if ((currentScreen = screen)) currentScreen->Show();
    return screen;
  }
  void Hide() {
    if (currentScreen) currentScreen->Hide();
  }

private:
  void OnStarted() override;
  std::vector<Ref<UIScreen>> screens;
  Ref<UIScreen> currentScreen;
};

}  // namespace game::legacy
