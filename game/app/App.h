#pragma once
#include "game/core/Singleton.h"

namespace game {

void RegisterApp();  // this room's classes, so that content can name them

// The application: opens the session, saves when the game loses the focus, and keeps it upright.
class App : public SingletonMBNotDestroyable<App> {
public:
  struct BigStartConfig {  // how many sizes bigger the next match starts
    bool Enabled = false;  // the player has chosen so
    bool FTUEEnabled = false;
    bool ShouldStartBig() const { return Enabled || FTUEEnabled; }
    int SizeIncrement() const { return Enabled + FTUEEnabled; }
  } BigStart;
  struct Parameters {  // for developers
    bool ShowAllSkins = false, ShowAds = true;
    void Describe(Fields&);
  } DebugParameters;
  int EventConsecutivePlays = 0;
  bool HasFocus = false;  // the player has the game before him

  void InitializeConfigAndServiceDependencies();  // once, when remote configuration and services are there
  void ResolveFTUEStartBig();                     // before each match
  void Describe(Fields&) override;

private:
  void OnInitialize() override;
  void OnApplicationFocus(bool hasFocus);
  void OnApplicationQuitting() override;
};

}  // namespace game
