#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

struct SkipItConfig : RemoteConfig {  // tickets instead of videos
  bool Active = false;
  void Describe(Fields&) override;
};

struct TicketsConfig : RemoteConfig {
  bool UsageEnabled = false, PurchaseEnabled = false, TutorialEnabled = false, RewardTicketOnTutorial = false;
  int ShowTutorialAfterGameCount = 5, TicketsSmallValue = 10, TicketsMediumValue = 30, TicketsBigValue = 50;
  bool UsageAllowed() const { return UsageEnabled || PurchaseEnabled; }
  void Describe(Fields&) override;
};

struct UIArtStyleConfig : RemoteConfig {  // which generation of the home is shown
  bool NewHomeScreenWidgetsV233 = false, HomeScreenV235 = false, HomeScreenV220 = false, PopupsRevampV221 = true;
  void Describe(Fields&) override;
};

struct UIKitConfig : RemoteConfig {  // the other look of resources and rewards
  bool IsActive = false;
  void Describe(Fields&) override;
};

struct FooterHudConfig : RemoteConfig {
  bool ThreeButtonLayoutActive = false;
  int UnlockHolesLevel = 0, UnlockStoreLevel = 0;  // the first level with the tab, counted from 1; in the layout of three only
  void Describe(Fields&) override;
};

}  // namespace game
