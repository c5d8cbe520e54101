#include "sdk/Settings.h"

#include "engine/base/Visit.h"

namespace sdk {

void BrindleInitCallbackResult::Describe(engine::Fields& fields) {
  fields(NAMED(AdsConsentGranted))(NAMED(AnalyticsConsentGranted))(NAMED(IsEmbargoCountry))(NAMED(IsAnalyticsEnforcementEnabled));
  fields(NAMED(CountryCode));
}

void Settings::Describe(engine::Fields& fields) {
  fields(NAMED(version))(NAMED(result))(NAMED(isCcpaApplicable))(NAMED(interstitials))(NAMED(rewardedVideos))(NAMED(nativeAds));
  fields(NAMED(secondsBetweenInterstitials))(NAMED(bannerHeight))(NAMED(gamesBetweenInterstitials));
  fields(NAMED(testPackageId))(NAMED(usesRemoteConfiguration))(NAMED(isDebuggerAuthorised))(NAMED(isSandbox))(NAMED(updateStatus));
}

}  // namespace sdk
