#pragma once
#include "game/core/Singleton.h"

namespace game {

// The running application, as the rooms below it know it. App runs it.
class AppSession : public SingletonMBNotDestroyable<AppSession> {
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

  void ResolveFTUEStartBig();  // before each match
  void Describe(Fields&) override;
};

}  // namespace game
