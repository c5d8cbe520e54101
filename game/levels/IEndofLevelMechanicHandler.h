#pragma once
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "game/core/GameMode.h"
#include "game/core/IService.h"

namespace game {

// How the rest of the match talks to whatever follows the goals of this level.
struct IEndofLevelMechanicHandler : virtual IService {
  Event<IEndofLevelMechanicHandler&> EndOfLevelMechanicStarted, EndOfLevelMechanicEnded;
  bool CanShowEndOfLevelMechanicScreen = true;  // others clear it to hold the announcement back

  virtual bool CanStart() const = 0;  // once the goals are done
  virtual bool CanShowExtraTime() const = 0;
  virtual bool HasStarted() const = 0;
  virtual bool HasSucceeded() const = 0;
  virtual std::string TitleId() const = 0;
  virtual bool IsHalfTimeAllowed() const = 0;
  virtual bool IsLevelUpForbidden() const = 0;
  virtual bool IsShowingEndOfLevelMechanicScreen() const = 0;  // the clock waits meanwhile
  virtual void OnGameStarted() = 0;                            // once, before anybody moves
  virtual void OnTimeout() = 0;                                // and the goals are not done
  virtual void OnGameTick() = 0;
  virtual void OnEndOfLevelMechanicEnded() = 0;  // the clock has run out
  virtual void OnStageCompleted() = 0;           // the goals are done
  virtual void TrackAnalytics(Json& properties, EndGameResult) = 0;
  virtual void AddAdditionalScores(Json& scores) = 0;
  virtual void ShowEndOfLevelMechanicScreenIfNeeded() = 0;
  virtual void ConfigureCameraForLevel(int holeLevel, bool instant) = 0;
};

struct EndOfLevelMechanicsHelper {
  static constexpr const char *SuccessResult = "level_finished", *TimeoutResult = "timeout", *EatenResult = "player_died",
                              *UndefinedResult = "undefined";
  static std::string AnalyticsValueForGameResult(EndGameResult);
};

// A level that is over with its goals.
class NoEndOfLevelMechanicHandler : public Object, public virtual IEndofLevelMechanicHandler {
public:
  bool CanStart() const override { return false; }
  bool CanShowExtraTime() const override { return true; }
  bool HasStarted() const override { return false; }
  bool HasSucceeded() const override { return true; }
  std::string TitleId() const override { return {}; }
  bool IsHalfTimeAllowed() const override { return true; }
  bool IsLevelUpForbidden() const override { return false; }
  bool IsShowingEndOfLevelMechanicScreen() const override { return false; }
  void OnGameStarted() override {}
  void OnTimeout() override;
  void OnGameTick() override {}
  void OnEndOfLevelMechanicEnded() override { EndOfLevelMechanicEnded.Raise(*this); }
  void OnStageCompleted() override { EndOfLevelMechanicStarted.Raise(*this); }
  void TrackAnalytics(Json& properties, EndGameResult) override;
  void AddAdditionalScores(Json&) override {}
  void ShowEndOfLevelMechanicScreenIfNeeded() override {}
  void ConfigureCameraForLevel(int, bool) override {}
  void Dispose() override {}
};

}  // namespace game
