#pragma once
#include "game/core/Holders.h"
#include "game/system/EngineEventsService.h"
#include "game/ui/IUIScreen.h"

namespace game {

class UIService;

// Stands beside a button: the back key taps it. For what lies in front of the screens without being one.
struct BackKeyButton : Component {};

// Does with the back key what the focused screen asks for, unless nothing can be touched either.
class BackButtonService : public Object, public virtual IService {
public:
  BackButtonService(Ptr<UIService>, Ptr<EngineEventsService>);
  void Dispose() override;
  bool IsBackButtonEnabled() const { return !m_holders.IsHeld(); }  // otherwise the key is only announced
  void Hold(Object& holder) { m_holders.Hold(holder); }
  void Release(Object& holder) { m_holders.Release(holder); }
  BackButtonAction DefaultBackButtonAction = BackButtonAction::ExitGame;  // when no screen has the focus
  Event<> OnBackButtonPressed;

private:
  void OnUpdate();
  bool CanProcess() const;
  void Perform(BackButtonAction, Ref<IUIScreen>);
  Holders m_holders;
  Ptr<UIService> m_uiService;
  Ptr<EngineEventsService> m_engineEventsService;
};

}  // namespace game
