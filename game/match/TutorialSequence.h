#pragma once
#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"
#include "game/levels/HintBalloonView.h"

namespace game {

class GameSessionService;
class Hole;
class TutorialUIElement;

// Teaches one thing within a match: a first part while the match stands still, then, from the first touch, a part during play.
class TutorialSequence : public Component {
public:
  Event<> OnStart, OnEnd;
  bool IsRunning = false;
  virtual std::string Id() const = 0;
  Task<> StartAsync();
  void ForceEnd() { m_cancellationTokenSource.Cancel(); }
  void OnStarted() override;

protected:
  virtual Task<> ExecutePreGameAsync(Token) = 0;
  virtual Task<> ExecuteAsync(Token) = 0;
  virtual void EndInternal() {}                                                                 // also when it was broken off
  Task<> FollowWhile(HintBalloonView&, std::function<bool()> goesOn, Token, Vec2 offset = {});  // keeps it above the player's hole
  void PlaceAboveHole(HintBalloonView&, Vec2 offset = {}) const;
  Ref<TutorialUIElement> GetTutorialElementAndAssert(const std::string& id, const std::string& descriptiveName) const;
  Hole& Player() const;
  GameSessionService& Session() const { return *m_gameSessionService; }
  static int ObjectsEaten();
  static void Track(const std::string& step);

private:
  Task<> Run(Token);
  void PauseGame(bool pause);
  void End();
  CancelSource m_cancellationTokenSource;
  Ptr<GameSessionService> m_gameSessionService;
  bool m_hasStarted = false, m_hasPaused = false;
};

}  // namespace game
