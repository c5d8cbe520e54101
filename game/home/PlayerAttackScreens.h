/*
 * Shows the opponent's profile around an attack level: in the popup before it, in its tutorial and
 * on the reward screen after it. The popup reuses the opening and refresh steps of PregamePopup
 * and replaces what differs, while the win streak and stars variants each build on the plain
 * attack version.
 */
#pragma once
#include "game/core/SerializableDictionary.h"
#include "game/home/LevelRewardScreen.h"
#include "game/home/PregamePopup.h"
#include "game/levels/MapParameters.h"
#include "game/meta/PlayerAttackService.h"

namespace game {

class LabelMapUserView;
class PlayerProfileView;

// Before an attack level: whose city it is.
class PregamePopup_PlayerAttack : public PregamePopup {
public:
  static constexpr const char *REVENGE_TEXT = "TXT_PLAYER_ATTACK_PLAY_BUTTON", *ATTACK_TEXT = "TXT_PLAYER_ATTACK_ATTACK_BUTTON";
  void Describe(Fields&) override;

protected:
  void OnInitialize() override;
  void OnOpenPostAnimation() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnRefresh() override;
  void UpdateTexts() override;
  void SetDifficulty(LevelDifficulty, const HardLevelsServiceSettings&) override {}  // it looks the same however hard it is
  // PregamePopup::OnRefresh calls this one-argument form on each refresh. Left to the base, it
  // would fetch the settings and swap the awning, play image and decorations.
  void SetDifficulty(LevelDifficulty) override {}

private:
  void SetPlayerData();
  void OpenTutorial();
  void OpenSwitchOpponentPopup();
  void OnSelectedOpponent(const PlayerProfile&);
  Ref<PlayerProfileView> m_targetPlayerProfileView;
  Ref<Button> m_infoButton, m_switchOpponentButton;
  Ref<LabelMapUserView> m_labelMapUserView;
  Ref<LocalizedText> m_playButtonText;
  Ref<Image> m_island;
  SerializableDictionary<MapParameters::Biome, Ref<Sprite>> m_islands;
  std::optional<PlayerAttackService::AttackedPlayerData> m_attackedPlayerData;
};

class PregamePopup_PlayerAttack_WinStreakBonus : public PregamePopup_PlayerAttack {  // and how far the streak has come
public:
  void Describe(Fields&) override;

private:
  using PregamePopup_PlayerAttack::SetDifficulty;
  // Overrides the form that OnRefresh calls, so the difficulty still arrives here although the
  // parent ignores it. The using line above keeps the two-argument overload visible, which this
  // declaration would otherwise hide.
  void SetDifficulty(LevelDifficulty) override;
  Ref<WinStreakBonusWidget> m_streak;
};

class PlayerAttackTutorialPopup : public UIPopup {
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnOpenPostAnimation() override;
  void OnClosePostAnimation() override;
  void OnRefresh() override;
  void Skip();
  Ref<PlayerProfileView> m_playerProfileView;
  Ref<Button> m_skipAnimationButton;
};

class LevelRewardScreen_PlayerAttack : public LevelRewardScreen {  // whose city was eaten
public:
  static bool ShouldShow();
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void OnRefresh() override;
  Ref<PlayerProfileView> m_playerProfileView;
};

class LevelRewardScreen_Stars_PlayerAttack : public LevelRewardScreen_PlayerAttack {  // and how fast
public:
  // Both conditions must hold, and the stars one is asked first. Being static, this hides the
  // parent's version instead of overriding it, so the caller has to name this class.
  static bool ShouldShow() { return LevelRewardScreen_Stars::ShouldShow() && LevelRewardScreen_PlayerAttack::ShouldShow(); }
};

}  // namespace game
