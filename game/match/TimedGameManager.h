#pragma once
#include "game/match/BaseGameManager.h"

namespace game {

// A match against time: its clock, second by second, and the breaks in it.
class TimedGameManager : public BaseGameManager {
public:
  static Ref<TimedGameManager> Instance();  // none: the current match has no clock

  bool TimerIsPaused = false;    // the match goes on meanwhile
  int AccumulatedExtraTime = 0;  // seconds
  void PauseTimer() { TimerIsPaused = true; }
  void ResumeTimer() { TimerIsPaused = false; }
  virtual bool IsHalfTimeEnabled() const;
  void HalfTimeDone();
  bool IsTimeBasedMode() const override { return true; }

protected:
  Routine RunClock();  // what follows is asked while it runs
  Routine AnnounceEndOfLevel();
  Routine WaitForLastBites();                    // what the player is swallowing, and power-ups that are under way
  virtual std::vector<int> HalfTimes() const;    // the seconds left at each break, descending
  virtual void Tick();                           // a second has passed
  virtual bool IsSilent(int secondsLeft) const;  // instead of an alert, half time is announced
  virtual Routine RunOutOfTime();                // there may be more time after it
  virtual void OnTimeIsUp() { GameEnd(EndGameResult::Success); }

private:
  Routine GatherSecond();  // until a second of the match has passed, or it waits
  bool TakeSecond();       // whether the clock goes on by one
  bool IsClockHeld() const;
  bool IsHalfTime() const { return Session().GameIsPaused() && Session().GameTimeLeft > 0; }
  void ShowBreak();
  void AnnounceBreak(int secondsUntilBreak);  // 0: it begins
  std::vector<int> m_halfTimes;               // that are still to come
  float m_gathered = 0;                       // seconds that the clock doesn't show yet
};

}  // namespace game
