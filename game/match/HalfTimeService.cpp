/*
 * Runs the break in the middle of a match: a countdown on the chronometer, then an advert, then
 * the return to play. ShowHalfTime is called with the seconds left and starts either the countdown
 * or the advert. ShowAdvert ends in HideHalfTime(true), which tells the match that the break is
 * done. The back button is held from the first call until HideHalfTime or Dispose releases it.
 */
#include "game/match/HalfTimeService.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/feel/BackgroundMusicService.h"
#include "game/feel/SoundManager.h"
#include "game/hud/ChronometerHUD.h"
#include "game/hud/GameHudService.h"
#include "game/match/TimedGameManager.h"
#include "game/player/GameData.h"
#include "game/publisher/AdsService.h"
#include "game/ui/BackButtonService.h"

namespace game {

static constexpr auto HalfTimeInterstitialType = AdsService::InterstitialType::Halftime;

void HalfTimeConfig::Describe(Fields& f) {
  f(NAMED(UseHalfTime))(NAMED(GamesCountRequirement))(NAMED(SessionCountRequirement))(NAMED(BiggestSizeRequirement))(
      NAMED(CountdownSeconds));
}

// The values must be exceeded, not just reached: the default of -1 lets level index 0 pass, while
// 0 would need index 1.
bool HalfTimeConfig::Enabled() const {
  return UseHalfTime && GameData::CurrentLevelIndex() > GamesCountRequirement && GameData::SessionCount() > SessionCountRequirement &&
         GameData::BiggestSize() > float(BiggestSizeRequirement);
}

HalfTimeService::HalfTimeService(Ptr<HalfTimeConfig> config, Ptr<AdsService> ads, Ptr<BackgroundMusicService> music)
    : m_config(std::move(config)), m_adsService(std::move(ads)), m_backgroundMusicService(std::move(music)) {}

bool HalfTimeService::IsHalfTimeEnabled() const {
  return m_adsService && m_config->Enabled() && m_adsService->CanShowInterstitial(HalfTimeInterstitialType);
}

void HalfTimeService::Dispose() {
  m_lifetime.Cancel();
  ReleaseBackButton();
}

void HalfTimeService::ReleaseBackButton() {
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Release(*this);
}

void HalfTimeService::ShowHalfTime(int timeLeft) {
  if (const auto backButton = ServiceLocator::FindGlobal<BackButtonService>()) backButton->Hold(*this);
  SoundManager::MuteMovingSound();
  if (timeLeft < 1) return Start(ShowAdvert());
  const Ref<ChronometerHUD> chronometer = HudElement<ChronometerHUD>();
  // Only the first call starts the chronometer, which then runs by itself: with 5 seconds, the
  // call with 5 starts it and those with 4 to 1 find it running.
  if (chronometer && !chronometer->Timer()->IsRunning()) Start(CountDown(timeLeft));
}

Task<> HalfTimeService::CountDown(int seconds) {
  const Ref<ChronometerHUD> chronometer = HudElement<ChronometerHUD>();
  chronometer->StartChrono(seconds);
  co_await chronometer->ShowAsync();
}

Task<> HalfTimeService::ShowAdvert() {
  if (m_backgroundMusicService) m_backgroundMusicService->ForceStopMusic(0.2f);
  // Holds its own copy of the music pointer, so it does not need this service when the advert
  // calls it later.
  const auto resume = [music = m_backgroundMusicService](bool) {
    if (music) music->ForceResumeMusic();
  };
  // Each early way out before the advert gives the music back, or it would stay stopped.
  if (co_await Quietly(Delay(0.5, Clock::Scaled, m_lifetime))) co_return resume(false);
  if (const Ref<ChronometerHUD> chronometer = HudElement<ChronometerHUD>()) co_await chronometer->HideAsync();
  // Hiding takes no token, so a Dispose in the meantime shows only here.
  if (Token(m_lifetime).IsCancelled()) co_return resume(false);
  const auto isWanted = [] {  // what was still falling may win the match
    const Ref<TimedGameManager> match = TimedGameManager::Instance();
    return match && match->IsHalfTimeEnabled();
  };
  co_await m_adsService->ShowInterstitialAsync(resume, HalfTimeInterstitialType, isWanted);  // the match stands still until it starts
  // If cancelled here, the match is not told that the break is over; Dispose releases the back
  // button itself.
  for (int i = 0; i < 2; ++i)
    if (co_await Quietly(NextFrame(m_lifetime))) co_return;
  HideHalfTime(true);
}

void HalfTimeService::HideHalfTime(bool fireEvent) {
  ReleaseBackButton();
  // With no countdown running there is nothing to take back.
  if (!fireEvent) {  // what counts down to it goes, and the match is as it was
    const Ref<ChronometerHUD> chronometer = HudElement<ChronometerHUD>();
    if (!chronometer || !chronometer->Timer()->IsRunning()) return;
    chronometer->Stop();
    return chronometer->Hide();
  }
  if (const Ref<TimedGameManager> match = TimedGameManager::Instance()) match->HalfTimeDone();
}

}  // namespace game
