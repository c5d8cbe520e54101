/*
 * Chooses loading settings by profile and copies them into Current, which records the values in
 * force. ApplyBackgroundLoadingProfile looks a configuration up with Find and hands its numbers to
 * OverrideBackgroundLoadingSettings, which can also be called directly with other values.
 */
#include "game/system/BackgroundLoadingService.h"

#include <algorithm>

namespace game {

BackgroundLoadingService::BackgroundLoadingService(std::vector<Ptr<BackgroundLoadingConfig>> backgroundLoadingConfigs)
    : m_backgroundLoadingConfigs(std::move(backgroundLoadingConfigs)) {
  // A configuration passed in for Loading wins; the built-in one with High, 4 and 32 is added only
  // when there is none. Default gets no such substitute.
  if (Find(BackgroundLoadingProfile::Loading)) return;
  const Ptr<BackgroundLoadingConfig> loading = Make<BackgroundLoadingConfig>();
  loading->Profile = BackgroundLoadingProfile::Loading;
  loading->BackgroundLoadingThreadPriority = BackgroundLoadingConfig::ThreadPriority::High;
  loading->QualitySettingsAsyncUploadTimeSlice = 4;
  loading->QualitySettingsAsyncUploadBufferSize = 32;
  m_backgroundLoadingConfigs.push_back(loading);
}

Ptr<BackgroundLoadingConfig> BackgroundLoadingService::Find(BackgroundLoadingProfile profile) const {
  const auto found = std::find_if(m_backgroundLoadingConfigs.begin(), m_backgroundLoadingConfigs.end(),
                                  [&](const Ptr<BackgroundLoadingConfig>& config) { return config->Profile == profile; });
  // If several share a profile, the first in the list counts. Callers have to expect null.
  return found == m_backgroundLoadingConfigs.end() ? nullptr : *found;
}

void BackgroundLoadingService::ApplyBackgroundLoadingProfile(BackgroundLoadingProfile profile) {
  // A profile without a configuration changes nothing: if Loading came before, its priority and
  // sizes stay in Current.
  if (const Ptr<BackgroundLoadingConfig> config = Find(profile))
    OverrideBackgroundLoadingSettings(config->BackgroundLoadingThreadPriority, config->QualitySettingsAsyncUploadTimeSlice,
                                      config->QualitySettingsAsyncUploadBufferSize);
}

void BackgroundLoadingService::OverrideBackgroundLoadingSettings(ThreadPriority priority, int asyncUploadTimeSlice,
                                                                 int asyncUploadBufferSize) {
  // Profile isn't set along with these three, so Current.Profile doesn't tell which profile was
  // applied last.
  Current.BackgroundLoadingThreadPriority = priority;
  Current.QualitySettingsAsyncUploadTimeSlice = asyncUploadTimeSlice;
  Current.QualitySettingsAsyncUploadBufferSize = asyncUploadBufferSize;
}

}  // namespace game
