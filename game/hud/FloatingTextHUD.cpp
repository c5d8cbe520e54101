#include "game/hud/FloatingTextHUD.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "game/core/LogChannels.h"
#include "game/core/ResourceType.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/IGoalHandler.h"
#include "game/hud/HudConfigs.h"
#include "game/levels/EndOfLevelMechanicService.h"
#include "game/levels/GameModeManager.h"
#include "game/system/ABTestLoader.h"
#include "game/system/FeatureManager.h"

namespace game {

static constexpr int MostPointsAtOnce = 4;
static constexpr float SecondsBetweenPoints = 0.13f;

void FloatingTextHUD::FeedbackPrefabsSet::Describe(Fields& f) {
  f(NAMED(ScoreFeedbackPrefab))(NAMED(CoinsFeedbackPrefab))(NAMED(GemsFeedbackPrefab));
}

void FloatingTextHUD::OnEnabled() {  // what was eaten while it was hidden is told no more
  m_waitingPoints = 0;
  m_waitingPercent = 0;
}

void FloatingTextHUD::OnStarted() {
  Filled(PoolType::Score);
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->ObserveSignal<GoalUpdatedSignal>(this, &FloatingTextHUD::OnGoalUpdated);
}

void FloatingTextHUD::OnDestroyed() {
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->RemoveSignalObserver<GoalUpdatedSignal>(this, &FloatingTextHUD::OnGoalUpdated);
}

Ref<FloatingTextFeedback> FloatingTextHUD::Template(PoolType type) const {
  const FeedbackPrefabsSet& set = ABTestLoader::GetRemoteConfig<GameHudConfig>()->UseNewHud ? m_reviewedPrefabsSet : m_controlPrefabsSet;
  switch (type) {
    case PoolType::Score:
      return set.ScoreFeedbackPrefab;
    case PoolType::Coins:
      return set.CoinsFeedbackPrefab;
    case PoolType::Gems:
      return set.GemsFeedbackPrefab;
    default:
      return m_emojiFeedbackPrefab;
  }
}

// Made by its first use, which may come before the first frame.
FloatingTextHUD::Pool& FloatingTextHUD::Filled(PoolType type) {
  std::shared_ptr<Pool>& pool = m_pools[type];
  if (pool) return *pool;
  const Ref<FloatingTextFeedback> original = Template(type);
  original->BuildDistributionLookupTables();
  const Ref<RectTransform> holder =
      SceneObject::Make(EnumName(type), type == PoolType::Emoji ? m_emojisArea : transform)->transform.As<RectTransform>();
  holder->SetAnchorMin(Vec2(0));
  holder->SetAnchorMax(Vec2(1));
  holder->SetAnchoredPosition(Vec2(0));
  holder->SetSizeDelta(Vec2(0));
  const auto make = [this, type, original, holder] {
    const Ref<FloatingTextFeedback> item = Instantiate(original, {.parent = holder, .active = false});
    item->Initialize([self = Ref<FloatingTextHUD>(this), type](FloatingTextFeedback& done) {
      if (self) self->m_pools[type]->Return(&done);
    });
    item->SetSharedDistributionTables(original->SharedDistributionLookupX(), original->SharedDistributionLookupY());
    return item;
  };
  const int most = type == PoolType::Score || type == PoolType::Emoji ? 24 : 10;
  pool = std::make_shared<Pool>(Pool::Actions{.make = make,
                                              .taken = [](Ref<FloatingTextFeedback>& item) { item->object->SetActive(true); },
                                              .returned = [](Ref<FloatingTextFeedback>& item) { item->object->SetActive(false); },
                                              .discarded = [](Ref<FloatingTextFeedback>& item) { Destroy(item->object); }},
                                most);
  return *pool;
}

int FloatingTextHUD::GetActiveCountForPool(PoolType type) const {
  const auto pool = m_pools.find(type);
  return pool == m_pools.end() || !pool->second ? 0 : pool->second->Lent();
}

void FloatingTextHUD::OnFrame() {
  constexpr float LeastPercent = 0.005f;  // less would be told as none
  const bool isShare = m_waitingPercent >= LeastPercent;
  if ((m_waitingPoints <= 0 && !isShare) || Time::now < m_lastPoints + SecondsBetweenPoints) return;
  if (GetActiveCountForPool(PoolType::Score) >= (isShare ? 1 : MostPointsAtOnce)) return;  // a share is as wide as a small hole
  m_lastPoints = Time::now;
  ShowScore(isShare ? "+" + GameModeManager::Instance()->ScoreText(std::exchange(m_waitingPercent, 0))
                    : Format("+{0}", std::exchange(m_waitingPoints, 0)));
}

// How much room there is between the name above the hole and the bar below it.
static float RoomOverHole(const RectTransform& canvas) {
  constexpr float usual = 330;
  Ptr<GameSessionService> session;
  const Ref<Camera> camera = Camera::Main();
  if (!camera || !ServiceLocator::TryGetSceneService(session) || !session->CurrentHole) return 1;
  const Hole& hole = *session->CurrentHole;
  const Vec3 half(0, 0, hole.Size / 2), middle = hole.CurrentPosition();
  const auto heightOf = [&](Vec3 place) { return canvas.FromScreen(Vec2(camera->WorldToScreen(place))).y; };
  return std::clamp((heightOf(middle + half) - heightOf(middle - half)) / usual, 0.2f, 1.f);
}

void FloatingTextHUD::ShowScore(const std::string& text) {
  if (!IsActiveAndEnabled() || text.empty()) return;
  const Ref<FloatingScoreFeedback> score = Take<FloatingScoreFeedback>(PoolType::Score);
  score->areaHeight = RoomOverHole(static_cast<const RectTransform&>(*transform));
  score->Launch(text);
}

void FloatingTextHUD::ShowCurrency(int amount, ResourceType type) {
  if (!IsActiveAndEnabled()) return;
  if (type != ResourceType::Coins && type != ResourceType::Gems)
    return LogChannels::UI.Assert(false, "Attempting to show floating text for unsupported resource type: " + EnumName(type));
  Take<FloatingCurrencyFeedback>(type == ResourceType::Coins ? PoolType::Coins : PoolType::Gems)->Launch(amount);
}

void FloatingTextHUD::ShowKill(int totalKillCount, int /*streak*/, int pts) {
  if (!FeatureManager::AreKillsEmphasized()) return;
  const bool showsStreak = !ABTestLoader::GetRemoteConfig<GameHudConfig>()->HideBotsKillsUI;
  if (const Ptr<SignalService> signals = ServiceLocator::FindGlobal<SignalService>())
    signals->DispatchSignal<ShowKillSignal>(totalKillCount, pts, showsStreak);
}

void FloatingTextHUD::ShowEmoji(Ref<Sprite> sprite, Vec3 worldPosition, float scale, float duration) {
  if (IsActiveAndEnabled()) Take<FloatingEmojiFeedback>(PoolType::Emoji)->Launch(std::move(sprite), worldPosition, scale, duration);
}

static bool DoPointsCount() {  // not in a rain of coins
  Ptr<EndOfLevelMechanicService> mechanics;
  return !ServiceLocator::TryGetSceneService(mechanics) || !mechanics->CurrentEndOfLevelMechanicHandler->IsLevelUpForbidden();
}

void FloatingTextHUD::OnGoalUpdated(const GoalUpdatedSignal& signal) {
  const LevelGoalType type = signal.GoalHandler->GoalType();
  if (signal.FeedbackText.empty() || !GoalHudConfig::GetConfigForGoalType(type)->ShowFloatingText || !DoPointsCount()) return;
  int points = 0;  // of all that is eaten: too much to tell one by one
  if (type != LevelGoalType::Eat && TryParse(signal.FeedbackText.substr(1), points)) return ShowPoints(points);
  ShowScore(signal.FeedbackText);
}

void FloatingTextHUD::Describe(Fields& f) {
  f(NAMED(m_controlPrefabsSet))(NAMED(m_reviewedPrefabsSet))(NAMED(m_emojiFeedbackPrefab))(NAMED(m_emojisArea));
}

}  // namespace game
