#pragma once
#include "engine/base/Event.h"
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/hud/BaseGameHud.h"

namespace game {

struct GameHudConfig;

class GameHudServiceSettings : public Asset {  // templates by mode
public:
  Ref<GameHud> GameHudPrefab, NewGameHudPrefab;
  Ref<SpeedRunGameHud> SpeedRunGameHudPrefab;
  Ref<BattleRoyaleGameHud> BattleRoyaleGameHudPrefab;
  void Describe(Fields&) override;
};

// Makes the HUD of each match and holds it.
class GameHudService : public Object, public virtual IService {
public:
  GameHudService(Ref<GameHudServiceSettings>, Ptr<GameHudConfig>, Ptr<GameSessionService>);
  void Dispose() override;
  Event<> OnHudInstantiated, OnHidePlayerNames;  // the latter once in a match

  Ref<BaseGameHud> Hud() const { return m_hud; }  // none: none was made yet
  bool IsHudInstantiated() const { return bool(m_hud); }
  template <class T> Ref<T> GetHud() const;  // one of another class is told
  void InstantiateHUD();                     // for the current mode, in place of the one before
  void ClearHUD();

private:
  Ref<BaseGameHud> Template() const;
  void OnGameTick(int secondsElapsed, int secondsLeft);
  void ReportOther(const Type& wanted) const;
  Ref<GameHudServiceSettings> m_settings;
  Ptr<GameHudConfig> m_gameHudConfig;
  Ptr<GameSessionService> m_gameSessionService;
  Ref<BaseGameHud> m_hud;
  bool m_hidePlayerNamesEventFired = false;
};

template <class T> Ref<T> GameHudService::GetHud() const {
  const Ref<T> hud = m_hud.As<T>();
  if (m_hud && !hud) ReportOther(TypeOf<T>());
  return hud;
}

// An element of the running match's HUD; none: there is no HUD, or it has no such element, both silently.
template <class T> Ref<T> HudElement() {
  Ref<T> element;
  if (const Ref<BaseGameHud> hud = FindFirst<BaseGameHud>(true)) hud->TryGet(element);
  return element;
}

}  // namespace game
