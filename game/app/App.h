#pragma once
#include "game/system/AppSession.h"

namespace game {

void RegisterApp();  // this room's classes, so that content can name them

// The application: opens the session, and saves when the game loses the focus or ends.
class App : public AppSession {
public:
  static Ref<App> Instance() { return AppSession::Instance().As<App>(); }
  void InitializeConfigAndServiceDependencies();  // once, when remote configuration and services are there

private:
  void OnInitialize() override;
  void OnApplicationFocus(bool hasFocus);
  void OnApplicationQuitting() override;
};

}  // namespace game
