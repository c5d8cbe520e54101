#pragma once
#include <map>

#include "engine/scene/SceneObject.h"
#include "game/core/GameMode.h"

namespace game {
using namespace engine;

class GameSessionService;
struct GameFinishedSignal;

// A part of what stands over a match. The HUD's root finds it by its class.
struct IHudElement {
  virtual ~IHudElement() = default;
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

class HudElementBase : public Component, public IHudElement {  // just its object
public:
  void Show() override { object->SetActive(true); }
  void Hide() override { object->SetActive(false); }
};

// What stands over a match, and how it goes with the match's phases.
class BaseGameHud : public Component {
public:
  Ref<Transform> TutorialParent;

  void OnDestroyed() override;
  virtual void OnGameInit();   // it has been made
  virtual void OnPregame();    // the pregame's screen is open
  virtual void OnGameStart();  // the clock runs
  virtual void OnGameEnd(EndGameResult);
  virtual void AlertRemainingTime(int /*seconds*/) {}
  virtual void HideAlerts() {}

  void Show();
  void Hide();
  void Toggle(bool show) { show ? Show() : Hide(); }
  template <class T> Ref<T> Get() const;  // of exactly this class, unless it is abstract; a missing one is told
  template <class T> bool TryGet(Ref<T>& element) const { return bool(element = Find(TypeOf<T>()).template As<T>()); }

  void OnCreated() override;
  void OnStarted() override;
  void Describe(Fields&) override;

protected:
  void ShowAlert(int seconds);                          // the last five are counted down
  template <class T, class F> void With(F use) const {  // templates may do without it
    if (Ref<T> element; TryGet(element)) use(*element);
  }
  Ref<SceneObject> m_root;  // all that can be seen
  Ptr<GameSessionService> m_gameSessionService;

private:
  Ref<Component> Find(const Type&) const;
  static void ReportMissing(const Type&);
  void OnGameFinished(const GameFinishedSignal&);
  std::map<const Type*, Ref<Component>> m_hudElements;
};

class PlayerAttackGameHUD;

class GameHud : public BaseGameHud {  // against the clock
public:
  void OnGameInit() override;
  void OnPregame() override;
  void OnGameStart() override;
  void OnGameEnd(EndGameResult) override;
  void AlertRemainingTime(int seconds) override { ShowAlert(seconds); }
  void HideAlerts() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  Ref<PlayerAttackGameHUD> m_playerAttackHUDPrefab, m_playerAttackHUD;
};

class BattleRoyaleGameHud : public BaseGameHud {
public:
  void OnGameStart() override;
};

class SpeedRunGameHud : public BaseGameHud {
public:
  void OnGameInit() override;
  void OnGameStart() override;
  void OnGameEnd(EndGameResult) override;
  void AlertRemainingTime(int seconds) override { ShowAlert(seconds); }
};

template <class T> Ref<T> BaseGameHud::Get() const {
  Ref<T> element;
  if (!TryGet(element)) ReportMissing(TypeOf<T>());
  return element;
}

}  // namespace game
