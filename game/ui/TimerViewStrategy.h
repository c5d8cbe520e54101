#pragma once
#include <memory>

#include "game/system/ITimeService.h"

namespace game {

class GameSessionService;

// Where a countdown takes its time from.
struct TimerViewStrategy {
  virtual ~TimerViewStrategy() = default;
  virtual void Start(double seconds) = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  virtual double GetRemainingTime() const = 0;         // seconds
  virtual int64_t GetCurrentWholeSeconds() const = 0;  // whenever it changes, Update gets the difference
  virtual void Update(int64_t difference) = 0;
  virtual void AddTime(double seconds) = 0;
};

class TimerViewStrategy_RealTime : public TimerViewStrategy {  // the trusted clock: goes on while the game is away
public:
  explicit TimerViewStrategy_RealTime(Ptr<ITimeService> timeService) : m_timeService(std::move(timeService)) {}
  void Start(double seconds) override;
  void Pause() override;
  void Resume() override { Pause(); }
  double GetRemainingTime() const override;
  int64_t GetCurrentWholeSeconds() const override;
  void Update(int64_t) override {}
  void AddTime(double seconds) override;

private:
  DateTime Now() const;
  DateTime m_targetTimestampUTC;
  Ptr<ITimeService> m_timeService;
};

class TimerViewStrategy_EngineTime : public TimerViewStrategy {  // the game's clock
public:
  void Start(double seconds) override;
  void Pause() override { m_isPaused = true; }
  void Resume() override { m_isPaused = false; }
  double GetRemainingTime() const override { return std::max(0.0, m_remainingSeconds); }
  int64_t GetCurrentWholeSeconds() const override;
  void Update(int64_t difference) override { m_remainingSeconds -= m_isPaused ? 0 : double(difference); }
  void AddTime(double seconds) override { m_remainingSeconds += seconds; }

protected:
  double m_remainingSeconds = 0;
  bool m_isPaused = false;
};

class TimerViewStrategy_GameTimeLeft : public TimerViewStrategy_EngineTime {  // the match's, which counts down and can be raised
public:
  TimerViewStrategy_GameTimeLeft();
  int64_t GetCurrentWholeSeconds() const override;
  void Update(int64_t difference) override { TimerViewStrategy_EngineTime::Update(-difference); }
  void AddTime(double) override {}  // it comes with the match's

private:
  Ptr<GameSessionService> m_gameSessionService;
};

}  // namespace game
