#pragma once
#include "game/system/EngineEventsService.h"
#include "game/ui/IUIScreen.h"

namespace game {

class UIService;

// Does with the back key what the focused screen asks for.
class BackButtonService : public Object, public virtual IService {
public:
  BackButtonService(Ptr<UIService>, Ptr<EngineEventsService>);
  void Dispose() override;
  bool IsBackButtonEnabled() const;  // while nobody holds it; otherwise the key is only announced
  void Hold(Object& holder);         // until he releases it or is gone
  void Release(Object& holder);
  BackButtonAction DefaultBackButtonAction = BackButtonAction::ExitGame;  // when no screen has the focus
  Event<> OnBackButtonPressed;

private:
  void OnUpdate();
  bool CanProcess() const;
  void Perform(BackButtonAction, Ref<IUIScreen>);
  std::vector<Ref<Object>> m_holders;
  Ptr<UIService> m_uiService;
  Ptr<EngineEventsService> m_engineEventsService;
};

}  // namespace game
