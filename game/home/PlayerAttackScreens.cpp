/*
 * Covers the screens around a level in which the player attacks another one: the popup before the
 * match, the tutorial and the reward screen after a win. The attack service owns the target, and
 * these screens ask it for the current or the last level and show the profile. Before the match
 * the target can also change, either by itself to someone who has attacked the player or by choice
 * in the switch popup. Both ways go through SelectNewTargetFromSwitch.
 */
#include "game/home/PlayerAttackScreens.h"

#include "game/core/ServiceLocator.h"
#include "game/levels/HardLevelService.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/LevelsService.h"
#include "game/levels/StageProgression.h"
#include "game/meta/RevengePopups.h"
#include "game/meta/RevengeService.h"
#include "game/player/PlayerProfileView.h"
#include "game/system/ABTestLoader.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

// The service must be registered, since the result is dereferenced at once. ShouldShow, which may
// run without it, uses FindGlobal instead.
static PlayerAttackService& Attacks() { return *ServiceLocator::Global()->Get<PlayerAttackService>(); }

// ---- Before the match

void PregamePopup_PlayerAttack::Describe(Fields& f) {
  f(NAMED(m_targetPlayerProfileView))(NAMED(m_infoButton))(NAMED(m_switchOpponentButton))(NAMED(m_labelMapUserView));
  f(NAMED(m_playButtonText))(NAMED(m_island))(NAMED(m_islands));
  PregamePopup::Describe(f);
}

void PregamePopup_PlayerAttack::OnInitialize() {
  PregamePopup::OnInitialize();
  m_playButtonText->Show(ABTestLoader::GetRemoteConfig<RevengeConfig>()->IsActive ? REVENGE_TEXT : ATTACK_TEXT);
}

void PregamePopup_PlayerAttack::OnOpenPostAnimation() {
  PregamePopup::OnOpenPostAnimation();
  if (!Attacks().IsTutorialCompleted()) OpenTutorial();
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  if (!revenge || !revenge->IsUnlocked() || !revenge->Config().AutoOpenSwitchPopup) return;
  // The switch popup is given the current target's profile, so the target has to be settled before
  // it opens.
  SetPlayerData();
  OpenSwitchOpponentPopup();
}

void PregamePopup_PlayerAttack::OnGetFocus() {
  PregamePopup::OnGetFocus();
  m_infoButton->clicked.Add(this, &PregamePopup_PlayerAttack::OpenTutorial);
  m_switchOpponentButton->clicked.Add(this, &PregamePopup_PlayerAttack::OpenSwitchOpponentPopup);
}

void PregamePopup_PlayerAttack::OnLoseFocus() {
  PregamePopup::OnLoseFocus();
  m_infoButton->clicked.RemoveAll(this);
  m_switchOpponentButton->clicked.RemoveAll(this);
}

void PregamePopup_PlayerAttack::OnRefresh() {
  // Comes before the base refresh because UpdateTexts takes the name in the title from this data.
  SetPlayerData();
  PregamePopup::OnRefresh();
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // Without a levels service the biome None is looked up. If there is no picture for the biome,
  // the island keeps the sprite it has.
  if (const Ref<Sprite>* picture = m_islands.Find(levels ? levels->CurrentBiome() : MapParameters::Biome::None))
    m_island->sprite = *picture;
  m_targetPlayerProfileView->Setup(m_attackedPlayerData->PlayerProfile);
  m_labelMapUserView->Setup(m_attackedPlayerData->PlayerProfile.m_Name);
}

void PregamePopup_PlayerAttack::SetPlayerData() {
  // Has to be read before the next line fills the field. Only the first call in a popup may pick
  // an avenger on its own; later refreshes keep whatever target the service holds, including the
  // player's own choice.
  const bool isFirst = !m_attackedPlayerData;
  m_attackedPlayerData = Attacks().GetAttackedPlayerDataForCurrentLevel();
  const auto revenge = ServiceLocator::FindGlobal<RevengeService>();
  const bool wasPicked = m_attackedPlayerData->MapUnlockProgress == 0;  // in an earlier popup: it stays
  if (!isFirst || wasPicked || !revenge || !revenge->IsActive()) return;
  for (auto [name, attack] : revenge->LastAttacks) {  // the first one who has attacked
    // A time of 0 means no attack yet. With A at 0 and B at 500, A is skipped and B becomes the
    // target, unless B is the target already. The loop ends there, so entries after B are not
    // looked at.
    if (attack->Data->LastAttackTimeUnix == 0) continue;
    if (name != m_attackedPlayerData->PlayerProfile.m_Name) m_attackedPlayerData = Attacks().SelectNewTargetFromSwitch(name);
    return;
  }
}

void PregamePopup_PlayerAttack::UpdateTexts() {
  // The name is passed as plain text, and it is empty as long as no target has been set.
  m_titleText->Show("TXT_PLAYER_ATTACK_TITLE", {Text::Plain(m_attackedPlayerData ? m_attackedPlayerData->PlayerProfile.m_Name : "")});
}

void PregamePopup_PlayerAttack::OpenTutorial() {
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<PlayerAttackTutorialPopup>(UILayer::Popups);
}

void PregamePopup_PlayerAttack::OpenSwitchOpponentPopup() {
  ServiceLocator::Global()->Get<UIService>()->OpenScreen<RevengeSwitchOpponentPopup>(
      {{},
       m_attackedPlayerData->PlayerProfile,
       [self = Ref<PregamePopup_PlayerAttack>(this)](const PlayerProfile& profile) {
         // The choice may come when this popup is already gone, so the reference is tested first.
         if (self) self->OnSelectedOpponent(profile);
       }},
      UILayer::Popups);
}

void PregamePopup_PlayerAttack::OnSelectedOpponent(const PlayerProfile& profile) {
  // The returned data is not needed here: Refresh leads to SetPlayerData, which fetches the new
  // target from the service.
  Attacks().SelectNewTargetFromSwitch(profile.m_Name);
  Refresh();
}

void PregamePopup_PlayerAttack_WinStreakBonus::Describe(Fields& f) {
  f(NAMED(m_streak));
  PregamePopup_PlayerAttack::Describe(f);
}

void PregamePopup_PlayerAttack_WinStreakBonus::SetDifficulty(LevelDifficulty difficulty) {
  // The streak view gets the popup's own play action, so a tap there starts the match in the same
  // way.
  if (m_streak) m_streak->SetupWidgetForCurrentStepAndLevel(IsHard(difficulty), [this] { OnPlayClick(); });
}

// ---- The first time

void PlayerAttackTutorialPopup::Describe(Fields& f) {
  f(NAMED(m_playerProfileView))(NAMED(m_skipAnimationButton));
  UIPopup::Describe(f);
}

void PlayerAttackTutorialPopup::OnOpenPreAnimation() {
  // Marked on opening, so a tutorial that is skipped or closed early does not open by itself
  // again.
  Attacks().SetTutorialCompleted(true);
  const bool canSkip = ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures;
  m_skipAnimationButton->clicked.Add(this, &PlayerAttackTutorialPopup::Skip);
  m_skipAnimationButton->object->SetActive(canSkip);
  // The skip button is useful only while the opening animation runs, so input has to be let
  // through during that time.
  if (canSkip) ServiceLocator::Global()->Get<UIService>()->BlockUI(false, "PlayerAttackTutorialPopup_AllowSkipAnimation");
}

// Nothing is left to skip once the animation has ended.
void PlayerAttackTutorialPopup::OnOpenPostAnimation() { m_skipAnimationButton->object->SetActive(false); }
void PlayerAttackTutorialPopup::OnClosePostAnimation() { m_skipAnimationButton->clicked.RemoveAll(this); }

void PlayerAttackTutorialPopup::OnRefresh() {
  if (m_playerProfileView) m_playerProfileView->Setup(Attacks().GetAttackedPlayerDataForCurrentLevel().PlayerProfile, true);
}

static void CompleteShow(UIAnimator& animator) {  // with all that it has set off
  // Jumps this animator's sequence to its end and then does the same for those it triggers,
  // however deep they are chained. The triggers must not form a ring, because the recursion does
  // not remember where it has been.
  if (const Ptr<Sequence> show = animator.ShowSequence.Sequence()) show->Complete();
  for (const Ref<UIAnimator>& other : animator.AnimatorsToTrigger)
    if (other) CompleteShow(*other);
}
void PlayerAttackTutorialPopup::Skip() {
  if (const Ref<UIAnimator> animator = object->Get<UIAnimator>()) CompleteShow(*animator);
}

// ---- After a won one

void LevelRewardScreen_PlayerAttack::Describe(Fields& f) {
  f(NAMED(m_playerProfileView));
  LevelRewardScreen::Describe(f);
}

static int LastLevel() {  // the counter has moved on already
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  // With the counter at 8, the level just won is 7. Without a levels service the result is -1.
  return levels ? levels->CurrentLevelIndex() - 1 : -1;
}

bool LevelRewardScreen_PlayerAttack::ShouldShow() {
  const auto attacks = ServiceLocator::FindGlobal<PlayerAttackService>();
  const Ref<StageProgression> stages = StageProgression::Instance();
  // The base check comes first, so without pending rewards the rest is not asked. The attack test
  // uses the level just played, not the one that comes next.
  return LevelRewardScreen::ShouldShow() && attacks && stages && stages->LastGameStats->IsLevelCompleted() &&
         attacks->IsAttackLevel(LastLevel());
}

void LevelRewardScreen_PlayerAttack::OnOpenPreAnimation() {
  LevelRewardScreen::OnOpenPreAnimation();
  // Whoever has won an attack needs no introduction to it, even if the tutorial was not opened.
  Attacks().SetTutorialCompleted(true);
  // Called directly, so the profile is in place before the opening animation starts.
  OnRefresh();
}

void LevelRewardScreen_PlayerAttack::OnRefresh() {
  // Asks by level number, because the service's current target may already belong to the next
  // level.
  m_playerProfileView->Setup(Attacks().GetAttackedPlayerDataForLevel(LastLevel()).PlayerProfile, true);
}

}  // namespace game
