#pragma once
#include <map>

#include "engine/base/Task.h"
#include "game/core/IService.h"
#include "game/publisher/RemoteConfig.h"

namespace game {

class AdsService;
class BackgroundMusicService;

// Breaks within a match; levels count from 0.

struct HalfBreakConfig : RemoteConfig {  // how often, in matches that are no levels
  bool isEnabled = false;
  int gameDuration = 120, halfBreaksCount = 1;
  void Describe(Fields&) override;
};

struct HalfBreakSettingsConfig : RemoteConfig {  // how often in levels
  bool Active = true;
  std::string GameTimeHalfBreaks =
      R"({"60":0,"120":1,"180":2,"240":3,"300":4,"360":5,"420":6,"480":7,"540":8,"600":9})";  // by the match's seconds, at least
  int LevelRequirement = 0;                                                                   // up to this one there are none
  int GetNumberOfBreaks(int gameTime);
  void Describe(Fields&) override;

private:
  std::optional<std::map<int, int>> m_gameTimeHalfBreaks;
};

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
  void Dispose() override { m_lifetime.Cancel(); }
  bool IsHalfTimeEnabled() const;
  int CountdownSeconds() const { return std::max(0, m_config->CountdownSeconds); }
  void ShowHalfTime(int timeLeft);    // in each second of the countdown; 0: the break begins
  void HideHalfTime(bool fireEvent);  // true: the break is over

private:
  Task<> CountDown(int seconds);
  Task<> ShowAdvert();
  Ptr<HalfTimeConfig> m_config;
  Ptr<AdsService> m_adsService;
  Ptr<BackgroundMusicService> m_backgroundMusicService;
  bool m_isAnnounced = false;  // the back key is off
  CancelSource m_lifetime;
};

}  // namespace game
