#include "game/hud/PlayerAttackGameHUD.h"

#include "engine/base/Wait.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/PlayerAttackSignals.h"
#include "game/levels/StageProgression.h"
#include "game/meta/PlayerAttackService.h"
#include "game/meta/RevengePopups.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/UIRoot.h"
#include "game/ui/UIService.h"

namespace game {

Ref<PlayerAttackGameHUD> PlayerAttackGameHUD::InstantiateIfNeeded(Ref<PlayerAttackGameHUD> original) {
  const auto attacks = ServiceLocator::FindGlobal<PlayerAttackService>();
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (!original || !attacks || !attacks->IsCurrentLevelAttackLevel() || !StageProgression::Enabled()) return {};
  const Ref<PlayerAttackGameHUD> hud =
      Instantiate(original, {.parent = ui && ui->UIRoot ? ui->UIRoot->GetLayerRoot(UILayer::HUD) : Ref<Transform>()});
  hud->Initialize();
  hud->m_showHideAnimator->ForceHide(true);
  return hud;
}

void PlayerAttackGameHUD::Initialize() {
  const PlayerProfile& attacked =
      ServiceLocator::Global()->Get<PlayerAttackService>()->GetAttackedPlayerDataForCurrentLevel().PlayerProfile;
  m_targetPlayerProfileView->Setup(attacked);
  m_labelMapUserView->Setup(attacked.m_Name);
  m_text->Show(m_text->phrase, {Text::Plain(attacked.m_Name)});
  m_inGameTransitionAnimator->ForceShow(true);
  m_showHideAnimator->ForceHide(true);
  object->SetActive(true);
  m_canvas->overrideSorting = true;
  if (const auto signals = ServiceLocator::FindGlobal<SignalService>()) signals->DispatchSignal<PlayerAttackHUDShownSignal>(attacked);
}

Task<> PlayerAttackGameHUD::LaunchInGameTransitionAsync() {
  m_canvas->overrideSorting = false;
  if (ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) co_return object->SetActive(false);
  if (!co_await Quietly(Until([this] { return !m_showHideAnimator->IsPlaying(); }, Lifetime()))) m_inGameTransitionAnimator->ForceHide();
}

void PlayerAttackGameHUD::Describe(Fields& f) {
  f(NAMED(m_targetPlayerProfileView))(NAMED(m_text))(NAMED(m_labelMapUserView))(NAMED(m_canvas))(NAMED(m_showHideAnimator));
  f(NAMED(m_inGameTransitionAnimator));
}

// ---- In the match

void PlayerAttackHeaderHUD::Describe(Fields& f) { f(NAMED(m_headerViewPrefab))(NAMED(m_headerContainer)); }

void PlayerAttackHeaderHUD::OnCreated() {
  if (ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud) ManageListeners(true);
}

void PlayerAttackHeaderHUD::ManageListeners(bool add) {
  const auto signals = ServiceLocator::FindGlobal<SignalService>();
  if (!signals || std::exchange(m_addListeners, add) == add) return;
  if (add)
    signals->ObserveSignal<PlayerAttackHUDShownSignal>(this, &PlayerAttackHeaderHUD::OnPlayerAttackHUDShown);
  else
    signals->RemoveSignalObserver<PlayerAttackHUDShownSignal>(this, &PlayerAttackHeaderHUD::OnPlayerAttackHUDShown);
}

void PlayerAttackHeaderHUD::OnPlayerAttackHUDShown(const PlayerAttackHUDShownSignal& signal) {
  Instantiate(m_headerViewPrefab, {.parent = m_headerContainer})->Setup(signal.PlayerProfile);
}

}  // namespace game
