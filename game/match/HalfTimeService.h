#pragma once

#include "engine/base/Task.h"
#include "game/core/IService.h"
#include "game/system/RemoteConfig.h"

namespace game {

class AdsService;
class BackgroundMusicService;

struct HalfTimeConfig : RemoteConfig {
  bool UseHalfTime = true;
  int GamesCountRequirement = -1, SessionCountRequirement = -1, BiggestSizeRequirement = -1;  // to be exceeded
  int CountdownSeconds = 5;
  bool Enabled() const;
  void Describe(Fields&) override;
};

// Counts down to a break and fills it with an advert.
class HalfTimeService : public Object, public virtual IService {
public:
  HalfTimeService(Ptr<HalfTimeConfig>, Ptr<AdsService>, Ptr<BackgroundMusicService>);
  void Dispose() override;
  bool IsHalfTimeEnabled() const;
  int CountdownSeconds() const { return std::max(0, m_config->CountdownSeconds); }
  void ShowHalfTime(int timeLeft);    // in each second of the countdown; 0: the break begins
  void HideHalfTime(bool fireEvent);  // true: the break is over

private:
  void ReleaseBackButton();
  Task<> CountDown(int seconds);
  Task<> ShowAdvert();
  Ptr<HalfTimeConfig> m_config;
  Ptr<AdsService> m_adsService;
  Ptr<BackgroundMusicService> m_backgroundMusicService;
  CancelSource m_lifetime;
};

}  // namespace game
