#pragma once
#include <vector>

#include "game/core/IService.h"
#include "game/system/ShellConfigs.h"

namespace game {

// How eagerly things load in the background, by profile. This platform loads between two frames whatever they say.
class BackgroundLoadingService : public Object, public virtual IService {
public:
  explicit BackgroundLoadingService(std::vector<Ptr<BackgroundLoadingConfig>>);
  void Dispose() override {}
  using ThreadPriority = BackgroundLoadingConfig::ThreadPriority;
  void ApplyBackgroundLoadingProfile(BackgroundLoadingProfile);  // without a configuration the last one holds
  void OverrideBackgroundLoadingSettings(ThreadPriority, int asyncUploadTimeSlice, int asyncUploadBufferSize);
  BackgroundLoadingConfig Current;

private:
  Ptr<BackgroundLoadingConfig> Find(BackgroundLoadingProfile) const;
  std::vector<Ptr<BackgroundLoadingConfig>> m_backgroundLoadingConfigs;  // one for Loading at least
};

}  // namespace game
