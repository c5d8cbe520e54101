#pragma once
#include "game/publisher/RemoteConfig.h"

namespace game {

struct SkipItConfig : RemoteConfig {  // tickets instead of videos
  bool Active = false;
  void Describe(Fields& f) override { f(NAMED(Active)); }
};

struct TicketsConfig : RemoteConfig {
  bool UsageEnabled = false, PurchaseEnabled = false, TutorialEnabled = false, RewardTicketOnTutorial = false;
  int ShowTutorialAfterGameCount = 5, TicketsSmallValue = 10, TicketsMediumValue = 30, TicketsBigValue = 50;
  bool UsageAllowed() const { return UsageEnabled || PurchaseEnabled; }
  void Describe(Fields& f) override {
    f(NAMED(UsageEnabled))(NAMED(PurchaseEnabled))(NAMED(TutorialEnabled))(NAMED(RewardTicketOnTutorial));
    f(NAMED(ShowTutorialAfterGameCount))(NAMED(TicketsSmallValue))(NAMED(TicketsMediumValue))(NAMED(TicketsBigValue));
  }
};

struct UIArtStyleConfig : RemoteConfig {  // which generation of the home is shown
  bool NewHomeScreenWidgetsV233 = false, HomeScreenV235 = false, HomeScreenV220 = false, PopupsRevampV221 = true;
  void Describe(Fields& f) override {
    f(NAMED(NewHomeScreenWidgetsV233))(NAMED(HomeScreenV235))(NAMED(HomeScreenV220))(NAMED(PopupsRevampV221));
  }
};

struct FooterHudConfig : RemoteConfig {
  bool ThreeButtonLayoutActive = false;
  int UnlockHolesLevel = 0, UnlockStoreLevel = 0;  // the first level with the tab, counted from 1; in the layout of three only
  void Describe(Fields& f) override { f(NAMED(ThreeButtonLayoutActive))(NAMED(UnlockHolesLevel))(NAMED(UnlockStoreLevel)); }
};

}  // namespace game
