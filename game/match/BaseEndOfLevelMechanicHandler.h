#pragma once
#include "engine/base/Task.h"
#include "game/hole/GameSessionService.h"
#include "game/levels/IEndofLevelMechanicHandler.h"
#include "game/system/RemoteConfig.h"

namespace game {

// -1: no bound. Times are in seconds.
struct EndOfLevelMechanicsRemoteConfig : RemoteConfig {
  int KeepGoingMinTime = -1, KeepGoingMaxTime = -1;
  int InfiniteTowerMinTime = -1, InfiniteTowerMaxTime = -1;  // for the way to the tower
  bool InfiniteTowerConfigOverridesEnabled = false;          // the next three, in the first level
  int InfiniteTowerOverrideRequiredLevel = 10;
  float InfiniteTowerOverridePlayerLevelScaleX = 0.6f, InfiniteTowerOverridePlayerLevelScaleY = 0.6f;
  int FeverTimeDuration = 15;
  int FeverTimeRequiredRemainingTimeToStart = -1;
  bool FeverTimeOverlayCirclesEnabled = true;
  void Describe(Fields&) override;
};

// What the mechanics share: they begin when the goals are done, and announce themselves.
class BaseEndOfLevelMechanicHandler : public Object, public virtual IEndofLevelMechanicHandler {
public:
  BaseEndOfLevelMechanicHandler();
  bool CanStart() const override { return true; }
  bool CanShowExtraTime() const override { return !m_stageCompleted; }
  bool HasStarted() const override { return m_stageCompleted; }
  bool HasSucceeded() const override { return m_stageCompleted; }
  bool IsHalfTimeAllowed() const override { return true; }
  bool IsLevelUpForbidden() const override { return false; }
  bool IsShowingEndOfLevelMechanicScreen() const override { return m_showingEndOfLevelScreen; }
  void OnGameStarted() override {}
  void OnTimeout() override;
  void OnGameTick() override {}
  void OnEndOfLevelMechanicEnded() override { EndOfLevelMechanicEnded.Raise(*this); }
  void OnStageCompleted() override { Start(SetStageCompletedWhenGameIsNotPaused()); }
  void TrackAnalytics(Json& properties, EndGameResult) override;
  void AddAdditionalScores(Json&) override {}
  void ShowEndOfLevelMechanicScreenIfNeeded() override;
  void ConfigureCameraForLevel(int, bool) override {}
  void Dispose() override;

protected:
  virtual Task<> ShowKeepGoingScreenWhenPossible(Token);
  virtual void OnEndOfLevelMechanicAnimationFinished() {}  // the announcement has gone: play on
  virtual void FinishTheLevel();
  template <class TScreen> Task<> Announce(Token token) { return Announce(TypeOf<TScreen>(), std::move(token)); }
  Task<> Announce(const Type& screen, Token);  // until it has closed; without any such screen the match goes on at once
  static Task<> SeeGoalsReached(Token);
  Task<> WaitForDeathOffer(Token);
  void PauseTheGame(), UnpauseTheGame();
  void UpdateGameTimeLeft(int minTime, int maxTime);
  static void ShowHud(bool show);
  static void HideHalfTimeScreen();
  bool IsMatchOver() const;  // or about to be
  bool m_stageCompleted = false;
  Ptr<GameSessionService> m_gameSessionService;
  Ptr<EndOfLevelMechanicsRemoteConfig> m_config;

private:
  Task<> SetStageCompletedWhenGameIsNotPaused();
  Task<> RunAnnouncement();
  CancelSource m_whileInMatch;
  bool m_settingStageCompleted = false, m_showingEndOfLevelScreen = false, m_endOfLevelScreenShown = false;
};

}  // namespace game
