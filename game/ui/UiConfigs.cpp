/*
 * Hands the fields of each config, with their names, to a Fields object. The header holds the
 * values they start with, such as 10, 30 and 50 for the ticket amounts.
 */
#include "game/ui/UiConfigs.h"

namespace game {

void SkipItConfig::Describe(Fields& f) { f(NAMED(Active)); }

void UIArtStyleConfig::Describe(Fields& f) {
  f(NAMED(NewHomeScreenWidgetsV233))(NAMED(HomeScreenV235))(NAMED(HomeScreenV220))(NAMED(PopupsRevampV221));
}

void UIKitConfig::Describe(Fields& f) { f(NAMED(IsActive)); }

void FooterHudConfig::Describe(Fields& f) { f(NAMED(ThreeButtonLayoutActive))(NAMED(UnlockHolesLevel))(NAMED(UnlockStoreLevel)); }

void TicketsConfig::Describe(Fields& f) {
  // Both statements feed the same Fields object; the split only keeps the lines short.
  f(NAMED(UsageEnabled))(NAMED(PurchaseEnabled))(NAMED(TutorialEnabled))(NAMED(RewardTicketOnTutorial));
  f(NAMED(ShowTutorialAfterGameCount))(NAMED(TicketsSmallValue))(NAMED(TicketsMediumValue))(NAMED(TicketsBigValue));
}

}  // namespace game
