/*
 * Shows the achievements that were reached, lets the player claim them, and lights a badge while
 * one is waiting. Opening throws the old rows away, makes one for each validated achievement, then
 * sorts and places them. A claim goes from the row's button through TryClaim to the panel, which
 * adds rows that have become due, sorts again and lets the rows slide to their new places. Claims
 * are read from the stored marks, so rows, points and badge agree without a shared flag.
 */
#include "game/meta/AchievementsPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "game/core/ServiceLocator.h"
#include "game/meta/Achievement.h"
#include "game/meta/AchievementManager.h"
#include "game/system/FeatureManager.h"
#include "game/system/LocalizationService.h"

namespace game {

// Returns a copy of the manager's list, empty when there is no manager. The callers use its
// entries without testing them, so none may be null.
static std::vector<Ref<ListedAchievement>> Listed() {
  const Ref<AchievementManager> manager = AchievementManager::Instance();
  return manager ? manager->newAchievements : std::vector<Ref<ListedAchievement>>();
}

// ---- The panel

void AchievementsPanel::Describe(Fields& f) {
  f(NAMED(confettiPrefab))(NAMED(itemPrefab))(NAMED(itemContainer))(NAMED(panelContainer))(NAMED(homeButton))(NAMED(exclamationBadge));
  f(NAMED(pointsLabel))(NAMED(emptyHint));
  f.Operation<&AchievementsPanel::Initialize>("Initialize").Operation<&AchievementsPanel::ClosePanel>("ClosePanel");
}

bool AchievementsPanel::IsOpen() {
  const Ref<AchievementsPanel> panel = FindFirst<AchievementsPanel>();
  // Asks the container, because ClosePanel hides only that and leaves the panel's own object
  // active.
  return panel && panel->panelContainer->IsActive();
}

void AchievementsPanel::OnStarted() {
  if (FeatureManager::Config.Achievements) return UpdateExclamationBadge();
  homeButton->SetActive(false);
  object->SetActive(false);
}

void AchievementsPanel::UpdateExclamationBadge() {
  const std::vector<Ref<ListedAchievement>> all = Listed();
  // Stops at the first one that can be claimed, so those after it aren't checked in this call.
  exclamationBadge->SetActive(std::any_of(all.begin(), all.end(), [](const Ref<ListedAchievement>& one) {
    one->Check();
    return one->isValidated && !one->Claimed();
  }));
}

void AchievementsPanel::Initialize() {
  object->SetActive(true);
  // Comes before AddNewRows: an achievement validated there finds the panel open and shows no
  // banner.
  panelContainer->SetActive(true);
  homeButton->SetActive(false);
  // Empties items before the rows are destroyed, so AddNewRows finds no row to match and builds
  // all of them anew.
  for (const Ref<AchievementUI>& row : std::exchange(items, {}))
    if (row) Destroy(row->object);
  AddNewRows();
  Order(true);
}

void AchievementsPanel::ClosePanel() {
  homeButton->SetActive(true);
  panelContainer->SetActive(false);
}

// Can be called again at any time: rows that exist are kept, and the points are counted afresh
// from all claimed achievements.
void AchievementsPanel::AddNewRows() {
  int points = 0;
  for (const Ref<ListedAchievement>& achievement : Listed()) {
    achievement->Check();
    if (achievement->Claimed()) points += achievement->rewardedPoints;
    const auto isIt = [&](const Ref<AchievementUI>& row) { return row->Achievement->Id() == achievement->Id(); };
    if (!achievement->isValidated || std::any_of(items.begin(), items.end(), isIt)) continue;
    const Ref<AchievementUI> row = Instantiate(itemPrefab, {.parent = itemContainer})->Get<AchievementUI>();
    items.push_back(row);
    row->Initialize(*this, achievement);
    // A provisional place at the end; Order gives the final one, and a row that joins after a
    // claim slides there from here.
    row->SetIndex(int(items.size()) - 1, true);
  }
  if (pointsLabel) pointsLabel->text = std::to_string(points);
  if (emptyHint) emptyHint->SetActive(items.empty());
}

void AchievementsPanel::Order(bool snap) {
  std::stable_sort(items.begin(), items.end(), [](const Ref<AchievementUI>& a, const Ref<AchievementUI>& b) {
    // Unclaimed rows come first, then those with more progress; the stable sort leaves equal rows
    // in the order they had.
    return a->Claimed() != b->Claimed() ? b->Claimed() : a->Progress > b->Progress;
  });
  // Each row brings its height plus one gap, and there is one gap fewer than rows. Three rows of
  // 100 give -10 + 3 * 110 = 320.
  currentListHeight = -SPACING;
  for (size_t i = 0; i < items.size(); ++i) currentListHeight += items[i]->SetIndex(int(i), snap);
  itemContainer->SetSizeDelta({itemContainer->SizeDelta().x, currentListHeight});
}

void AchievementsPanel::ClaimedItem(AchievementUI& row) {
  AddNewRows();
  // Hands out the new indices without moving anything; the loop below animates from where the rows
  // stand now.
  Order(false);
  for (const Ref<AchievementUI>& item : items) item->AnimateToPosition();
  UpdateExclamationBadge();
  if (!confettiPrefab) return;
  const Ref<SceneObject> confetti =
      Instantiate(confettiPrefab, {.parent = panelContainer->transform, .position = row.ProgressPlace()->Position()});
  // The effect is passed as a parameter because that is copied into the coroutine. A capture would
  // be gone with the lambda before the two seconds are over. By then the effect may have been
  // destroyed along with its parent, hence the test.
  Start([](Ref<SceneObject> effect) -> Task<> {
    co_await Delay(2, Clock::Unscaled);
    if (effect) Destroy(effect);
  }(confetti));
}

// ---- A row

void AchievementUI::Describe(Fields& f) {
  f(NAMED(rankColors))(NAMED(rankNames))(NAMED(rankBadges))(NAMED(rewardFormat))(NAMED(descriptionLabel))(NAMED(rankLabel));
  f(NAMED(progressLabel))(NAMED(progressLabelBlack))(NAMED(claimedLabel))(NAMED(rewardAmountLabel))(NAMED(progressFill))(NAMED(badgePanel));
  f(NAMED(badge))(NAMED(badgeIcon))(NAMED(glowBar))(NAMED(progressObj))(NAMED(claimedMark))(NAMED(claimButton));
  f.Operation<&AchievementUI::Claim>("Claim");
}

bool AchievementUI::Claimed() const { return Achievement->Claimed(); }

// A rank outside the list, negative or too high, gives a default value such as an empty text or no
// sprite.
template <class T> static T At(const std::vector<T>& list, int index) {
  return index >= 0 && size_t(index) < list.size() ? list[size_t(index)] : T();
}

void AchievementUI::Initialize(AchievementsPanel& owner, Ref<ListedAchievement> achievement) {
  panel = &owner;
  Achievement = achievement;
  achievement->Check();
  const int rank = achievement->objectiveRank;
  object->name = Format("{0}_{1}", achievement->CurrentStateKey, rank);
  badgePanel->color = At(rankColors, rank);
  badge->sprite = At(rankBadges, rank);
  badgeIcon->sprite = achievement->icon;
  descriptionLabel->text = achievement->GetDescription();
  rankLabel->text = LocalizationService::Text(At(rankNames, rank));
  rewardAmountLabel->text = Format(rewardFormat, achievement->rewardedPoints);
  UpdateVisualState();
}

void AchievementUI::UpdateVisualState() {
  // A goal of at least 1 avoids dividing by zero, and the clamp keeps the fill within 0 and 1.
  // State 20 of 50 gives 0.4; state 70 reads 50 / 50.
  const int objective = std::max(Achievement->GetObjective(), 1), state = std::clamp(Achievement->GetCurrentState(), 0, objective);
  Progress = float(state) / float(objective);
  SetFillRect(*progressFill, Progress);
  progressLabel->text = progressLabelBlack->text = Format("{0} / {1}", state, objective);
  const bool isClaimed = Claimed();
  claimedLabel->object->SetActive(isClaimed);
  claimedMark->SetActive(isClaimed);
  for (const Ref<SceneObject>& part : {progressLabel->object, progressLabelBlack->object, progressObj, claimButton->object})
    part->SetActive(!isClaimed);
  claimButton->interactable = Achievement->isValidated;
  glowBar->SetActive(Achievement->isValidated && !isClaimed);
  descriptionLabel->color.a = isClaimed ? 0.55f : 1;  // done; the medal goes on shining
}

float AchievementUI::Slot() const { return Rectangle().Size().y + AchievementsPanel::SPACING; }

float AchievementUI::SetIndex(int index, bool snapInPlace) {
  currentIndex = index;
  // Places run downwards: index 2 with a height of 100 stands at -220.
  if (snapInPlace) Rectangle().SetAnchoredPosition({Rectangle().AnchoredPosition().x, -Slot() * float(index)});
  return Slot();
}

void AchievementUI::AnimateToPosition() {
  const float target = -Slot() * float(currentIndex);
  const bool isFar = std::abs(target - Rectangle().AnchoredPosition().y) > 300;
  const auto height = AxisOf(PropertyOf(Rectangle(), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), 1);
  // Ends this row's earlier slide, or two would pull at the same height when claims follow each
  // other quickly.
  Tween::KillAll(*this);
  // Only the height moves. With slots of 110, three places are 330 and count as far: a slower,
  // even slide. Two are 220 and take the short one.
  Tween::To(height, target, isFar ? 1.19f : 0.7f, {.ease = isFar ? Ease::Linear : Ease::OutCirc, .owner = this});
}

void AchievementUI::Claim() {
  // The first press stores the claim, so a second one ends here.
  if (!Achievement->TryClaim()) return;
  transform->SetSiblingIndex(0);
  claimButton->clicked.Clear();
  UpdateVisualState();
  panel->ClaimedItem(*this);
}

}  // namespace game
