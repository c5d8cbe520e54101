#include "game/hud/GameHudService.h"

#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/GameSessionService.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/GameModeManager.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

void GameHudServiceSettings::Describe(Fields& fields) {
  fields(NAMED(GameHudPrefab))(NAMED(NewGameHudPrefab))(NAMED(SpeedRunGameHudPrefab))(NAMED(BattleRoyaleGameHudPrefab));
}

GameHudService::GameHudService(Ref<GameHudServiceSettings> settings, Ptr<GameHudConfig> config, Ptr<GameSessionService> session)
    : m_settings(std::move(settings)), m_gameHudConfig(std::move(config)), m_gameSessionService(std::move(session)) {
  m_gameSessionService->OnGameTick.Add(this, &GameHudService::OnGameTick);
}

void GameHudService::Dispose() {
  ClearHUD();
  m_gameSessionService->OnGameTick.RemoveAll(this);
}

static GameMode CurrentMode() {
  const Ref<GameModeManager> modes = GameModeManager::Instance();
  return modes ? modes->CurrentGameMode() : GameMode::Timer;
}

Ref<BaseGameHud> GameHudService::Template() const {
  switch (CurrentMode()) {
    case GameMode::SpeedRun:
      return m_settings->SpeedRunGameHudPrefab;
    case GameMode::BattleRoyale:
      return m_settings->BattleRoyaleGameHudPrefab;
    case GameMode::Timer:
    case GameMode::Event:
      return ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud ? m_settings->NewGameHudPrefab : m_settings->GameHudPrefab;
    case GameMode::Unknown:
      break;
  }
  return {};
}

void GameHudService::InstantiateHUD() {
  ClearHUD();
  const Ref<BaseGameHud> original = Template();
  if (!original) return LogChannels::UI.LogError("HUD Prefab not found for current game mode: " + EnumName(CurrentMode()));
  const Ptr<UIService> ui = ServiceLocator::FindGlobal<UIService>();
  m_hud = Instantiate(original, {.parent = ui && ui->UIRoot ? ui->UIRoot->GetLayerRoot(UILayer::HUD) : Ref<Transform>()});
  OnHudInstantiated.Raise();
}

void GameHudService::ClearHUD() {
  if (m_hud) Destroy(m_hud->object);
  m_hud = {};
}

void GameHudService::OnGameTick(int secondsElapsed, int) {
  const float delay = m_gameHudConfig->HideNamesDelay;
  if (m_hidePlayerNamesEventFired || delay <= 0 || float(secondsElapsed) < delay) return;
  m_hidePlayerNamesEventFired = true;
  OnHidePlayerNames.Raise();
}

void GameHudService::ReportOther(const Type& wanted) const {
  LogChannels::UI.LogError("[GameHudService] Trying to get HUD of type " + wanted.name + " but current HUD is of type " +
                           m_hud->GetType().name);
}

}  // namespace game
