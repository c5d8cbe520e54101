/*
 * Drives the screen at the end of a level, from its opening to the claim of the rewards. The
 * timeline is rewound before the opening animation and played after it, and it calls the Show
 * operations and DisplayRewards as it goes. Meanwhile the biome bar may pause it, or it jumps to
 * the rewards when there is no biome to show. m_isTelling and m_transitionSkipped keep the waiting
 * tasks and late timeline calls from acting after a skip or the timeline's end.
 */
#include "game/hud/EndGameScreen.h"

#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/hud/MatchRewardsView.h"
#include "game/hud/StageProgressionEndGameScreens.h"
#include "game/levels/StageProgression.h"
#include "game/meta/BiomesProgressBar.h"
#include "game/meta/BiomesService.h"
#include "game/player/GameData.h"
#include "game/player/PlayerProfileView.h"
#include "game/publisher/AdsService.h"
#include "game/system/Brindle.h"
#include "game/ui/UIStateToggle.h"

namespace game {

void EndGameScreen::OnInitialize() {
  // This handler is the one place that clears m_isTelling, so the guards below depend on it.
  m_playableDirector->stopped.Add(this, &EndGameScreen::OnTimelineStopped);
  if (_holeImage) ShowWornHole(*_holeImage);
}

void EndGameScreen::OnConfigureWithParams() {
  const EndGameParams& params = ScreenParams();
  m_rewards->Setup(params.Rewards, params.LiveOpsTournamentRewards, params.DoubleRewardsButtonEnabled);
}

void EndGameScreen::OnOpenPreAnimation() {
  if (const auto ads = ServiceLocator::FindGlobal<AdsService>()) ads->HideBanner();
  // A skip from an earlier opening would otherwise keep DisplayRewards from revealing anything.
  m_transitionSkipped = false;
  m_playableDirector->time = 0;
  m_playableDirector->Evaluate();  // what it will bring in is hidden
  if (m_titleTextEffect) m_titleTextEffect->StopAllEffects();
  ShowAttackedPlayer();
  TrackEndGameScreen(false);
}

void EndGameScreen::ShowAttackedPlayer() {
  const bool isAttack = m_targetPlayerProfileView && ShowAttacked(*m_targetPlayerProfileView);
  // Without a profile view the state is "Default", even after an attack.
  if (m_uiStates) m_uiStates->SetState(isAttack ? "PlayerAttack" : "Default");
}

void EndGameScreen::OnOpenPostAnimation() {
  // Set before the progress bar is prepared, because PauseTimeline reads it as soon as the bar
  // reports back.
  m_isTelling = true;
  m_playableDirector->Play();
  SetupBiomesProgressBar();
}

void EndGameScreen::OnGetFocus() {
  // Clicks are heard only while the screen has focus. OnLoseFocus removes these handlers, so
  // gaining focus again does not add them twice.
  m_skipButton->clicked.Add(this, &EndGameScreen::OnSkipAnimationSequence);
  m_claimButton->clicked.Add(this, &EndGameScreen::OnClickClaim);
  m_rewards->doubled.Add(this, &EndGameScreen::OnRewardsDoubled);
}

void EndGameScreen::OnLoseFocus() {
  m_skipButton->clicked.RemoveAll(this);
  m_claimButton->clicked.RemoveAll(this);
  m_rewards->doubled.RemoveAll(this);
  m_rewards->StopReveal();
}

// Sent at each opening, and again with another type once the rewards are doubled. Nothing is sent
// without stage data or game data.
void EndGameScreen::TrackEndGameScreen(bool rvWatched) const {
  const Ref<StageProgression> stages = StageProgression::Instance();
  if (!stages || !GameData::IsInitialized()) return;
  // The index counts from 0 and the report from 1: index 4 is sent as level 5.
  Brindle::TrackCustomEvent("end_game_screen",
                            {{"type", rvWatched ? "level_rewards_after_RV" : "level_rewards"},
                             {"stage_progression_level_number", GameData::CurrentLevelIndex() + 1},
                             {"stage_progression_level_name", stages->CurrentStageName()},
                             {"result", stages->LastGameStats->IsLevelCompleted()}},
                            "custom");
}

// ---- The timeline

bool EndGameScreen::SeekToClipStart(TimelinePlayer& director, const std::string& clipName) {
  for (const Ptr<TimelineTrack>& track : director.tracks)
    for (const Ptr<TimelineClip>& clip : track->clips) {
      // An empty name matches nothing, not even a clip without a name. If several clips share the
      // name, the first in track order wins.
      if (clipName.empty() || clip->name != clipName) continue;
      director.time = clip->start;
      director.Evaluate();
      director.Play();
      return true;
    }
  return false;
}

void EndGameScreen::SetupBiomesProgressBar() {
  const auto biomes = ServiceLocator::FindGlobal<BiomesService>();
  // Level -1 stands for nothing left to unlock and also covers a missing service, so one test
  // below handles both.
  const auto [biome, level] = biomes ? biomes->GetNextLevelWithNewBiomeToUnlock() : std::pair(MapParameters::Biome::None, -1);
  if (m_biomesProgressBar) m_biomesProgressBar->object->SetActive(level >= 0);
  if (!m_biomesProgressBar || level < 0) return Start(WaitAndSkipBiome());
  const int last = biomes->GetLastBiomeUnlockedLevel();
  // Both numbers are counted from the last unlocked level: with the last at 10, the next at 20 and
  // 14 games in the main list, the bar gets 4 of 10.
  m_biomesProgressBar->Initialize(biome, GameData::MainListGameCount() - last, level - last, true,
                                  [screen = Ref<EndGameScreen>(this)](bool unlocked, bool showsTutorial) {
                                    // The bar may report after the screen has gone, hence the
                                    // test.
                                    if (screen) screen->OnBiomeAnimationCompleted(unlocked, showsTutorial);
                                  });
}

Task<> EndGameScreen::WaitAndSkipBiome() {
  // The state is read again after the wait: if the player has skipped or the timeline has ended by
  // then, seeking would start it anew over the finished screen.
  if (co_await Quietly(Delay(1, Clock::Unscaled, Lifetime())) || m_transitionSkipped || !m_isTelling) co_return;
  SeekToClipStart(*m_playableDirector, m_rewardsClipName);
}

void EndGameScreen::OnBiomeAnimationCompleted(bool biomeUnlocked, bool showTutorial) {
  // The longer delay counts, not the sum: with the default values, a tutorial together with an
  // unlocked biome pauses for 2 seconds, an unlocked biome alone for 1.
  const float pause = std::max(showTutorial ? m_tutorialBiomeDelay : 0, biomeUnlocked ? m_unlockedBiomeDelay : 0);
  if (pause > 0) Start(PauseTimeline(pause));
}

Task<> EndGameScreen::PauseTimeline(float seconds) {
  if (m_isTelling) m_playableDirector->Pause();
  if (co_await Quietly(Delay(seconds, Clock::Scaled, Lifetime()))) co_return;
  // The bar needs no test here, since this task is started only from the bar's own callback.
  m_biomesProgressBar->HideTutorial();  // it lies over the rewards
  // A skip during the pause clears m_isTelling, and the timeline must then stay stopped.
  if (m_isTelling) m_playableDirector->Play();
}

void EndGameScreen::ShowConfetti() {
  m_confettiVFX->object->SetActive(true);
  m_confettiVFX->Play();
}

void EndGameScreen::ShowTextRevealFX() {
  if (m_titleTextEffect) m_titleTextEffect->StartManualEffects();
}

void EndGameScreen::ShowBiomeTitleRevealFX() {
  if (!m_biomeTitleTextEffect) return;
  // Stopped first, so that the effect begins anew if it is already running.
  m_biomeTitleTextEffect->StopAllEffects();
  m_biomeTitleTextEffect->StartManualEffects();
}

void EndGameScreen::DisplayRewards() {
  // After a skip ShowAll has already brought the rewards in, so a late call from the timeline must
  // not reveal them again.
  if (!m_transitionSkipped) m_rewards->Reveal();
}

void EndGameScreen::OnSkipAnimationSequence() {
  if (!m_isTelling) return;
  // Set before Stop, so that a DisplayRewards call made while the timeline stops is already
  // ignored.
  m_transitionSkipped = true;
  m_playableDirector->Stop();  // all stands as at its end
  m_confettiVFX->object->SetActive(false);
  if (m_biomesProgressBar) m_biomesProgressBar->HideTutorial();
  m_rewards->ShowAll();
}

void EndGameScreen::OnClickClaim() {
  m_rewards->Claim();
  // The callback is copied before the call, so it stays valid even if it closes this screen or
  // replaces its parameters. An empty one is skipped.
  if (const auto next = ScreenParams().OnContinue) next();
}

void EndGameScreen::Describe(Fields& f) {
  f(NAMED(m_rewards))(NAMED(_holeImage))(NAMED(m_claimButton))(NAMED(m_skipButton))(NAMED(m_biomesProgressBar))(NAMED(m_playableDirector));
  f(NAMED(m_uiStates))(NAMED(m_targetPlayerProfileView))(NAMED(m_confettiVFX))(NAMED(m_titleTextEffect))(NAMED(m_biomeTitleTextEffect))(
      NAMED(m_rewardsClipName))(NAMED(m_tutorialBiomeDelay))(NAMED(m_unlockedBiomeDelay));
  // The timeline reaches these methods by their text names, so a changed name must be changed
  // there too.
  f.Operation<&EndGameScreen::ShowConfetti>("ShowConfetti").Operation<&EndGameScreen::DisplayRewards>("DisplayRewards");
  f.Operation<&EndGameScreen::ShowTextRevealFX>("ShowTextRevealFX");
  f.Operation<&EndGameScreen::ShowBiomeTitleRevealFX>("ShowBiomeTitleRevealFX");
  UIScreenOf::Describe(f);
}

}  // namespace game
