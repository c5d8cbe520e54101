#pragma once
#include "engine/scene/Recycler.h"
#include "game/hud/BaseGameHud.h"
#include "game/hud/FloatingTextFeedback.h"

namespace game {

enum class ResourceType : int;
struct GoalUpdatedSignal;

// What pops up where something was eaten: points, coins, gems, words, emojis.
class FloatingTextHUD : public Component, public IHudElement {
public:
  enum class PoolType { Score, Coins, Gems, Emoji };
  struct FeedbackPrefabsSet {
    Ref<FloatingScoreFeedback> ScoreFeedbackPrefab;
    Ref<FloatingCurrencyFeedback> CoinsFeedbackPrefab, GemsFeedbackPrefab;
    void Describe(Fields&);
  };
  void Show() override { object->SetActive(true); }
  void Hide() override { object->SetActive(false); }
  void ShowPoints(int points) { m_waitingPoints += points; }      // as "+3"; what comes quickly is told together
  void ShowShare(float percent) { m_waitingPercent += percent; }  // the same as "+0.03%"
  void ShowScore(const std::string& text);
  void ShowCurrency(int amount, ResourceType);
  void ShowKill(int totalKillCount, int streak, int pts);  // all that celebrates a kill hears of it
  void ShowEmoji(Ref<Sprite>, Vec3 worldPosition, float scale, float duration);
  int GetActiveCountForPool(PoolType) const;  // that can be seen now

  void OnEnabled() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

private:
  using Pool = Recycler<Ref<FloatingTextFeedback>>;
  template <class T> Ref<T> Take(PoolType type) { return Filled(type).Take().template As<T>(); }
  Pool& Filled(PoolType);
  Ref<FloatingTextFeedback> Template(PoolType) const;
  void OnGoalUpdated(const GoalUpdatedSignal&);
  FeedbackPrefabsSet m_controlPrefabsSet, m_reviewedPrefabsSet;
  Ref<FloatingEmojiFeedback> m_emojiFeedbackPrefab;
  Ref<Transform> m_emojisArea;  // clear of the clock and all beside it
  std::map<PoolType, std::shared_ptr<Pool>> m_pools;
  int m_waitingPoints = 0;
  float m_waitingPercent = 0;
  double m_lastPoints = 0;
};

}  // namespace game
