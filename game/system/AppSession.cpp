/*
 * Lists the debug switches as fields and decides whether a new player's next match starts bigger.
 */
#include "game/system/AppSession.h"

#include "game/system/ABTestLoader.h"
#include "game/system/ServiceLocatorLegacy.h"
#include "game/system/ShellConfigs.h"

namespace game {

void AppSession::Describe(Fields& f) { f(NAMED(DebugParameters)); }

void AppSession::Parameters::Describe(Fields& f) { f(NAMED(ShowAllSkins))(NAMED(ShowAds)); }

void AppSession::ResolveFTUEStartBig() {
  // The limit itself is excluded: with StartBigGamesCount at 3, a count of 2 sets the flag and 3
  // clears it.
  BigStart.FTUEEnabled = ServiceLocatorLegacy::GetGameCount() < ABTestLoader::GetRemoteConfig<FTUEConfig>()->StartBigGamesCount;
}

}  // namespace game
