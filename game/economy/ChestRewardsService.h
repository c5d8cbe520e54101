#pragma once
#include <algorithm>
#include <functional>

#include "engine/base/Task.h"
#include "game/economy/EconomyConfigs.h"
#include "game/economy/RewardsClaim.h"
#include "game/player/ChestRewardPersistentData.h"
#include "game/system/ApplicationStateService.h"

namespace game {

struct ChestRewardRegistryItem {  // one chest
  int Target = 0;                 // the levels that it takes
  std::string Rewards;            // as text
  void Describe(Fields&);
};
using ChestRewardRegistry = std::vector<ChestRewardRegistryItem>;

class ChestRewardsServiceSettings : public Asset {
public:
  ChestRewardRegistry LevelChestRewardRegistryFallback{{5, "{Coins,100}"}, {10, "{Coins,200}"}, {15, "{Coins,300}"}};
  ChestRewardRegistry LevelChestRewardEndGameRegistryFallback{{10, "{Coins,100}"}};
  void Describe(Fields&) override;
};

struct IChestRewardsWidget {  // shows the progress at home
  virtual ~IChestRewardsWidget() = default;
  virtual void UpdateProgress(float) = 0;
  virtual Task<> PlayAsync() = 0;
};

// Chests that fill as a number grows. The main ones come once, then those of the end game over and over.
class ChestRewardsStrategyBase : public Object {
public:
  virtual int CurrentValue() const = 0;
  int Target() const;
  bool IsClaimed() const;
  // Of the chest that the player sees: a won one stays until it has opened. The first one begins at level 1, before any win.
  int ShownStart() const { return std::max(Shown().StartValue, 1); }
  int ShownTarget() const { return Shown().Target; }
  int TargetOf(const std::string& skinId) const;  // of the chest that holds this hole to wear; 0: none of the main ones does
  bool Holds(const std::string& skinId) const;    // any chest, also of the end game
  float CalculateProgress(int value) const;
  float GetCurrentProgress() const { return CalculateProgress(CurrentValue()); }
  float GetPreviousProgress() const { return CalculateProgress(PreviousValue); }
  int GetRemainingProgress() const { return Target() - CurrentValue(); }
  bool IsReached() const { return CurrentValue() >= Target() && !IsClaimed(); }
  int PreviousValue = 0;  // that the widget showed last
  bool IsAnimating = false;

  void SetWidget(Ref<IChestRewardsWidget> widget) { m_homeScreenWidgetInstance = std::move(widget); }
  void UpdateButtonToPreviousState(), UpdateButtonToCurrentState();
  bool ShouldPlayAnimation() const { return m_homeScreenWidgetInstance && (m_won || PreviousValue != CurrentValue()); }
  bool IsWon() const { return m_won.has_value(); }  // and not seen yet
  Task<> PlayAnimationAsync();
  void GrantReached();         // at once when its level is won
  Task<> CheckRewards();       // opens it for the player
  RewardsClaim CreateClaim();  // the chest that is reached; granting it sets the next one
  virtual void Refresh() = 0;  // after the number was changed by force

protected:
  virtual const char* RewardSource() const = 0;
  virtual const char* RewardPopupTitleLocalizationKey() const = 0;
  virtual bool IsRandomEndGame() const = 0;
  virtual std::shared_ptr<ChestRewardPersistentData> SavedData() const = 0;
  virtual void SetNewTarget(const ChestRewardRegistryItem&, int index, int cumulativeEnd) = 0;  // its end: -1 in the end game
  void Init(const std::string& mainJson, const ChestRewardRegistry& mainFallback, const std::string& endJson,
            const ChestRewardRegistry& endFallback);
  void SetNewTarget();
  void UpdateButton();

private:
  struct Won {
    ChestRewardPersistentData chest;
    RewardsClaim claim;
  };
  const ChestRewardPersistentData& Shown() const { return m_won ? m_won->chest : *SavedData(); }
  std::optional<Won> m_won;
  ChestRewardRegistry m_mainList, m_endGameList;
  Ref<IChestRewardsWidget> m_homeScreenWidgetInstance;
};

class LevelChestRewardsStrategy : public ChestRewardsStrategyBase {
public:
  LevelChestRewardsStrategy(Ptr<ChestRewardConfig>, Ref<ChestRewardsServiceSettings>);
  int CurrentValue() const override;  // the present level's number
  void Refresh() override;
  void TrackGameFinishAnalytics(Json& properties) const;

private:
  const char* RewardSource() const override { return "level_chest"; }
  const char* RewardPopupTitleLocalizationKey() const override { return "TXT_LEVEL_CHEST_REWARD_TITLE"; }
  bool IsRandomEndGame() const override { return m_config->LevelChestRandomizeEndConfig; }
  std::shared_ptr<ChestRewardPersistentData> SavedData() const override;
  using ChestRewardsStrategyBase::SetNewTarget;
  void SetNewTarget(const ChestRewardRegistryItem&, int index, int cumulativeEnd) override;
  Ptr<ChestRewardConfig> m_config;
};

class ChestRewardsService : public Object, public virtual IService {
public:
  ChestRewardsService(Ptr<ChestRewardConfig>, Ref<ChestRewardsServiceSettings>, Ptr<ApplicationStateService>);
  void Dispose() override;
  Ptr<LevelChestRewardsStrategy> LevelChest() const { return m_levelChest; }  // none: it is off
  void InitHomeView();                                                        // the widget stands: it shows what it showed before the match
  bool ShouldPlayAnimation() const { return m_levelChest && m_levelChest->ShouldPlayAnimation(); }
  Task<> PlayAnimationAsync(Token = {});
  Task<> ValidateRewardsAsync();  // opens a full one
  void TryTrackAnalytics(Json& properties) const;
  void RefreshAll();

private:
  void OnApplicationStateChanged(ApplicationState previous, ApplicationState now);
  Ptr<LevelChestRewardsStrategy> m_levelChest;
  Ptr<ApplicationStateService> m_applicationStateService;
  bool m_comesFromMatch = false;
};

}  // namespace game
