/*
 * Runs chests that fill as the player's level rises. SetNewTarget finds the chest for the current
 * value and saves its bounds and rewards; GrantReached grants it once the target is reached and
 * keeps a copy in m_won, because granting already moves the saved data to the next chest. The home
 * screen shows that copy until CheckRewards opens it. The service ties this to the application
 * states: it notes the value when a match begins, drops the widget outside home and shows the old
 * progress first on the way back.
 */
#include "game/economy/ChestRewardsService.h"

#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/InventoryService.h"
#include "game/economy/Reward.h"
#include "game/economy/RewardsPopups.h"
#include "game/economy/SkinsManager.h"
#include "game/player/GameData.h"
#include "game/system/GameStateController.h"
#include "game/ui/UIService.h"

namespace game {

// ---- The lists

static ChestRewardRegistry GetRegistry(const std::string& json, const ChestRewardRegistry& fallback) {
  ChestRewardRegistry list;
  try {
    const Json chests = ParseJson(json);
    if (chests.contains("LevelChests")) FromJson(chests["LevelChests"], list);
  } catch (const std::exception& error) {
    LogChannels::ChestRewards.LogError(
        "Chest reward configuration JSON config couldn't be parsed correctly.\nJson: [read exception below]\n" + json + "\n" +
        error.what());
  }
  // The fallback steps in when the key is missing, the list is empty or the text failed before a
  // chest was read.
  if (list.empty()) list = fallback;
  // This comes after the fallback, so its chests are checked too. The targets are added up to find
  // where each chest ends, and one below 1 would not move that end forward. The list may be empty
  // afterwards.
  if (std::erase_if(list, [](const ChestRewardRegistryItem& item) { return item.Target < 1; }))
    LogChannels::ChestRewards.LogError("A chest without a target is left out");
  return list;
}

void ChestRewardsStrategyBase::Init(const std::string& mainJson, const ChestRewardRegistry& mainFallback, const std::string& endJson,
                                    const ChestRewardRegistry& endFallback) {
  m_mainList = GetRegistry(mainJson, mainFallback);
  m_endGameList = GetRegistry(endJson, endFallback);
  // A chest under way stays as it was saved, even if the configured lists have changed since.
  if (Target() < 1) SetNewTarget();
}

// Keeps only the skins that are still locked; coins and other rewards of a passed chest are not
// carried over.
static RewardsListParser::List HolesNotYetWon(const ChestRewardRegistryItem& chest) {
  RewardsListParser::List holes = RewardsListParser::ReadableRewardsFromJson(chest.Rewards, "");
  std::erase_if(holes, [](const Ptr<IReward>& reward) {
    const auto hole = reward.As<RewardSkin>();
    return !hole || SkinsManager::Instance()->IsSkinUnlocked(hole->Skin->id);
  });
  return holes;
}

// As it begins: what is of no use now isn't in it, what is switched off later stays.
static ChestRewardRegistryItem With(const RewardsListParser::List& holes, ChestRewardRegistryItem chest) {
  RewardsListParser::List rewards = RewardsListParser::ReadableRewardsFromJson(chest.Rewards, "");
  rewards.insert(rewards.end(), holes.begin(), holes.end());
  chest.Rewards = RewardsListParser::RewardsToJson(rewards);
  return chest;
}

// Targets of 5, 10 and 15 make chests that end at 5, 15 and 30. Value 5 is no longer below the
// first end, so the second chest is taken with index 1 and end 15. From 30 on the end-game list
// serves. Locked skins of the chests passed on the way are added to the one chosen.
void ChestRewardsStrategyBase::SetNewTarget() {
  const int value = CurrentValue(), mainCount = int(m_mainList.size());
  int end = 0;
  RewardsListParser::List missed;  // each hole is in one chest alone, which the player may have passed while chests were switched off
  for (int i = 0; i < mainCount; ++i) {
    end += m_mainList[i].Target;
    if (end > value) return SetNewTarget(With(missed, m_mainList[i]), i, end);
    const RewardsListParser::List holes = HolesNotYetWon(m_mainList[i]);
    missed.insert(missed.end(), holes.begin(), holes.end());
  }
  if (m_endGameList.empty()) return LogChannels::ChestRewards.LogError("There are no chests for the end game");
  // The index counts on past the main list. With 3 main and 2 end-game chests, a saved index of 2
  // leads to 3 and place 0, then 4 and place 1, then 5 and place 0 again. A random pick ignores
  // the place, but the index still grows.
  const int next = SavedData()->chestIndex + 1, index = next >= mainCount ? next : mainCount + 1, count = int(m_endGameList.size());
  SetNewTarget(With(missed, m_endGameList[IsRandomEndGame() ? Random::Range(0, count) : (index - mainCount) % count]), index, -1);
}

// ---- Progress and reward

int ChestRewardsStrategyBase::Target() const { return SavedData()->Target; }
bool ChestRewardsStrategyBase::IsClaimed() const { return SavedData()->IsClaimed; }

static bool HasSkin(const std::string& rewards, const std::string& skinId) {
  for (const Ptr<IReward>& reward : RewardsListParser::ReadableRewardsFromJson(rewards, ""))
    if (const auto skin = reward.As<RewardSkin>(); skin && skin->Skin && skin->Skin->id == skinId) return true;
  return false;
}

// The saved chest is asked first, since it may hold skins carried over from earlier chests. The
// list alone would give the end of a chest that has already been passed.
int ChestRewardsStrategyBase::TargetOf(const std::string& skinId) const {
  if (HasSkin(SavedData()->Rewards, skinId)) return Target();
  int end = 0;
  for (const ChestRewardRegistryItem& chest : m_mainList) {
    end += chest.Target;
    if (HasSkin(chest.Rewards, skinId)) return end;
  }
  return 0;
}

bool ChestRewardsStrategyBase::Holds(const std::string& skinId) const {
  return TargetOf(skinId) > 0 || std::ranges::any_of(m_endGameList, [&](const auto& chest) { return HasSkin(chest.Rewards, skinId); });
}

// The first chest is shown from 1 to 5, so value 3 gives (3 - 1) / (5 - 1) = 0.5. An empty span
// gives 0 instead of dividing by zero, and the result isn't clamped to 0..1.
float ChestRewardsStrategyBase::CalculateProgress(int value) const {
  const int start = ShownStart(), span = ShownTarget() - start;
  return span ? float(value - start) / float(span) : 0;
}

void ChestRewardsStrategyBase::UpdateButton() {
  if (m_homeScreenWidgetInstance) m_homeScreenWidgetInstance->UpdateProgress(GetCurrentProgress());
}
void ChestRewardsStrategyBase::UpdateButtonToPreviousState() {
  if (m_homeScreenWidgetInstance) m_homeScreenWidgetInstance->UpdateProgress(GetPreviousProgress());
}
// Remembering the value here keeps ShouldPlayAnimation false until the value changes again or a
// chest is won.
void ChestRewardsStrategyBase::UpdateButtonToCurrentState() {
  UpdateButton();
  PreviousValue = CurrentValue();
}

// Needs a widget, which ShouldPlayAnimation has checked. The widget may be taken away during the
// wait, so the update afterwards tests for it again.
Task<> ChestRewardsStrategyBase::PlayAnimationAsync() {
  IsAnimating = true;
  co_await m_homeScreenWidgetInstance->PlayAsync();
  IsAnimating = false;
  UpdateButtonToCurrentState();
}

RewardsClaim ChestRewardsStrategyBase::CreateClaim() {
  RewardsClaim claim{RewardsListParser::WonRewardsFromJson(SavedData()->Rewards, RewardSource())};
  claim.TitleKey = RewardPopupTitleLocalizationKey();
  // Granting sets a new target, so comparing it with the captured one keeps an old claim from
  // paying for the next chest.
  claim.IsStillDue = [self = Ref<ChestRewardsStrategyBase>(this), target = Target()] {
    return self && self->IsReached() && self->Target() == target;
  };
  claim.OnGranted = [self = Ref<ChestRewardsStrategyBase>(this)] {
    self->SetNewTarget();
    self->UpdateButton();
  };
  return claim;
}

void ChestRewardsStrategyBase::GrantReached() {
  if (!IsReached()) return;
  // The copy and the claim must be made before the grant, whose OnGranted overwrites the saved
  // data with the next chest.
  Won won{*SavedData(), CreateClaim()};
  won.claim.GrantUnseen(*ServiceLocator::Global()->Get<InventoryService>(), TypeOf<RewardsPopup_Chest>());
  m_won = std::move(won);
}

Task<> ChestRewardsStrategyBase::CheckRewards() {
  if (!m_won || !m_homeScreenWidgetInstance) co_return;  // the player has left: it opens when he comes back
  // Emptying m_won before the popup makes a second call return at once, and from here on the saved
  // chest is the one shown.
  RewardsClaim claim = std::exchange(m_won, std::nullopt)->claim;
  if (!claim.RewardsToGive.empty()) co_await RewardsPopups::Show(std::move(claim));
  UpdateButton();
}

// ---- The level chest

LevelChestRewardsStrategy::LevelChestRewardsStrategy(Ptr<ChestRewardConfig> config, Ref<ChestRewardsServiceSettings> settings)
    : m_config(std::move(config)) {
  const ChestRewardsServiceSettings defaults;
  const ChestRewardsServiceSettings& fallback = settings ? *settings : defaults;
  Init(m_config->LevelChestConfig, fallback.LevelChestRewardRegistryFallback, m_config->LevelChestEndConfig,
       fallback.LevelChestRewardEndGameRegistryFallback);
}

int LevelChestRewardsStrategy::CurrentValue() const { return GameData::CurrentLevelIndex() + 1; }
std::shared_ptr<ChestRewardPersistentData> LevelChestRewardsStrategy::SavedData() const { return GameData::CurrentLevelChestRewardData(); }

void LevelChestRewardsStrategy::SetNewTarget(const ChestRewardRegistryItem& item, int index, int cumulativeEnd) {
  LogChannels::ChestRewards.LogDebug(Format("Setting new target: {0}, {1}", cumulativeEnd, item.Rewards));
  // A main chest starts where the one before it ended: end 15 with target 10 gives 5.
  int start = cumulativeEnd - item.Target;
  // An end-game chest follows the last target, so 30 and a target of 10 give 30 to 40. Without a
  // saved target the level is rounded down to a ten, 47 to 40.
  if (cumulativeEnd < 0) start = Target() > 0 ? Target() : CurrentValue() - CurrentValue() % 10;
  GameData::UpdateLevelChestRewardData(start, start + item.Target, item.Rewards, index);
}

void LevelChestRewardsStrategy::Refresh() {
  const ChestRewardPersistentData data = *SavedData();
  // Standing exactly on the target still belongs to the saved chest, so a full one isn't thrown
  // away.
  if (CurrentValue() < data.StartValue || CurrentValue() > data.Target) {
    // The cleared target makes an end-game chest start from the present level instead of the old
    // target. The index is kept, so the order of the end-game chests goes on.
    GameData::UpdateLevelChestRewardData(0, 0, "", data.chestIndex);
    SetNewTarget();
  }
  UpdateButton();
}

void LevelChestRewardsStrategy::TrackGameFinishAnalytics(Json& properties) const {
  properties["next_level_chest_id"] = std::to_string(SavedData()->chestIndex + 1);
  properties["level_chest_levels_remaining"] = GetRemainingProgress();
  properties["level_chest_total_level"] = Target();
}

// ---- The service

ChestRewardsService::ChestRewardsService(Ptr<ChestRewardConfig> config, Ref<ChestRewardsServiceSettings> settings,
                                         Ptr<ApplicationStateService> applicationState)
    : m_applicationStateService(std::move(applicationState)) {
  // When chests are off, m_levelChest stays empty, and the methods below test for that.
  if (!config->IsActive) return;
  if (config->EnableLevelChest) m_levelChest = Make<LevelChestRewardsStrategy>(config, settings);
  if (!m_applicationStateService) return;
  m_applicationStateService->OnStateChanged.Add(this, &ChestRewardsService::OnApplicationStateChanged);
  // The state may have been entered before the handler was added, so it is applied once by hand.
  OnApplicationStateChanged(ApplicationState::Preload, m_applicationStateService->CurrentState);
}

void ChestRewardsService::Dispose() {
  if (m_applicationStateService) m_applicationStateService->OnStateChanged.RemoveAll(this);
}

void ChestRewardsService::OnApplicationStateChanged(ApplicationState, ApplicationState now) {
  if (now == ApplicationState::Home || !m_levelChest) return;
  if (now == ApplicationState::Game) {
    m_comesFromMatch = true;
    // Taken on entering the match, before a win can raise the level; the animation at home starts
    // from it.
    m_levelChest->PreviousValue = m_levelChest->CurrentValue();
  }
  m_levelChest->SetWidget(nullptr);
}

void ChestRewardsService::InitHomeView() {
  if (!m_levelChest) return;
  m_levelChest->GrantReached();  // a match has done so, but not those of older versions
  // The flag is used up here, so only the first home view after a match starts from the old
  // progress.
  if (std::exchange(m_comesFromMatch, false))
    m_levelChest->UpdateButtonToPreviousState();
  else
    m_levelChest->UpdateButtonToCurrentState();
}

Task<> ChestRewardsService::PlayAnimationAsync(Token) {
  if (!m_levelChest) co_return;
  if (m_levelChest->ShouldPlayAnimation()) co_await m_levelChest->PlayAnimationAsync();
  // Lifts the block also when no animation was due.
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->BlockUI(false, "Chest Rewards Animation");
}

Task<> ChestRewardsService::ValidateRewardsAsync() {
  if (m_levelChest) co_await m_levelChest->CheckRewards();
  if (const Ref<GameStateController> game = GameStateController::Instance()) game->TriggerGameStateChange();  // what waited for it shows
}

void ChestRewardsService::TryTrackAnalytics(Json& properties) const {
  if (m_levelChest) m_levelChest->TrackGameFinishAnalytics(properties);
}
void ChestRewardsService::RefreshAll() {
  if (m_levelChest) m_levelChest->Refresh();
}

void ChestRewardRegistryItem::Describe(Fields& f) { f(NAMED(Target))(NAMED(Rewards)); }

void ChestRewardsServiceSettings::Describe(Fields& f) {
  f(NAMED(LevelChestRewardRegistryFallback))(NAMED(LevelChestRewardEndGameRegistryFallback));
}

}  // namespace game
