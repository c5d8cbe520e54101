#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

class AchievementsPanel;
class ListedAchievement;

class AchievementUI : public UIComponent {  // one achievement in the panel
public:
  float Progress = 0;
  Ref<ListedAchievement> Achievement;
  bool Claimed() const;
  void Initialize(AchievementsPanel&, Ref<ListedAchievement>);
  float SetIndex(int index, bool snapInPlace);  // how much room it takes
  void AnimateToPosition();
  void UpdateVisualState();
  void Claim();
  Ref<Transform> ProgressPlace() const { return progressObj->transform; }
  void Describe(Fields&) override;

private:
  static void SetFillRect(Image& fill, float amount) { fill.fillAmount = amount; }
  float Slot() const;
  std::vector<Color> rankColors;
  std::vector<std::string> rankNames;  // texts' keys
  std::vector<Ref<Sprite>> rankBadges;
  std::string rewardFormat = "{0} pts";
  Ref<Text> descriptionLabel, rankLabel, progressLabel, progressLabelBlack, claimedLabel, rewardAmountLabel;
  Ref<Image> progressFill, badgePanel, badge, badgeIcon;
  Ref<SceneObject> glowBar, progressObj, claimedMark;
  Ref<Button> claimButton;
  Ref<AchievementsPanel> panel;
  int currentIndex = 0;
};

// What the player has achieved, opened from home; what he hasn't claimed yet stands above.
class AchievementsPanel : public UIComponent {
public:
  static constexpr float SPACING = 10;
  static bool IsOpen();
  void Initialize();  // opens it
  void ClosePanel();
  void ClaimedItem(AchievementUI&);
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void UpdateExclamationBadge();
  void AddNewRows();
  void Order(bool snap);
  Ref<SceneObject> confettiPrefab, itemPrefab, panelContainer, homeButton, exclamationBadge, emptyHint;
  Ref<RectTransform> itemContainer;
  Ref<Text> pointsLabel;  // all that were ever claimed
  float currentListHeight = 0;
  std::vector<Ref<AchievementUI>> items;
};

}  // namespace game
