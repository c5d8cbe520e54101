#include "game/hud/FloatingTextFeedback.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Localization.h"
#include "game/core/UIExtensions.h"
#include "game/hud/HudConfigs.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIAnimator.h"

namespace game {

// ---- Where it appears

void FloatingTextFeedback::Offset::Describe(Fields& f) { f(NAMED(left))(NAMED(right))(NAMED(top))(NAMED(bottom)); }

FloatingTextFeedback::Table FloatingTextFeedback::LookupTable(const Curve& distribution) {
  constexpr int count = DistributionLookupTableSize;
  Table even(count), sum(count), table(count);
  for (int i = 0; i < count; ++i) even[i] = float(i) / float(count - 1);
  if (distribution.keys.empty()) return even;
  const auto likelihood = [&](int i) { return std::max(0.f, distribution.Evaluate(even[i])); };
  for (int i = 1; i < count; ++i) sum[i] = sum[i - 1] + (even[i] - even[i - 1]) * (likelihood(i) + likelihood(i - 1)) / 2;
  if (sum.back() <= 0) return even;
  const float whole = sum.back();
  for (float& value : sum) value /= whole;
  for (int i = 0, k = 0; i < count; ++i) {
    while (k < count - 2 && sum[k + 1] < even[i]) ++k;
    const float step = sum[k + 1] - sum[k], part = step > 1e-4f ? (even[i] - sum[k]) / step : 0;
    table[i] = even[k] + (even[k + 1] - even[k]) * std::clamp(part, 0.f, 1.f);
  }
  return table;
}

float FloatingTextFeedback::Sample(const Table& table, float chance) {
  if (table.empty()) return chance;
  const float place = float(table.size() - 1) * chance;
  const size_t i = size_t(std::max(0.f, place));
  return i + 1 >= table.size() ? table.back() : table[i] + (table[i + 1] - table[i]) * std::clamp(place - float(i), 0.f, 1.f);
}

void FloatingTextFeedback::SetSharedDistributionTables(std::shared_ptr<const Table> x, std::shared_ptr<const Table> y) {
  m_distributionLookupX = std::move(x);
  m_distributionLookupY = std::move(y);
}

void FloatingTextFeedback::BuildDistributionLookupTables() {
  SetSharedDistributionTables(std::make_shared<const Table>(LookupTable(m_spawnPosDistributionX)),
                              std::make_shared<const Table>(LookupTable(m_spawnPosDistributionY)));
}

void FloatingTextFeedback::Remember() {
  if (m_originalAnchoredPosition) return;
  m_originalAnchoredPosition = Rectangle().AnchoredPosition();
  m_originalSizeDelta = Rectangle().SizeDelta();
}

Vec2 FloatingTextFeedback::SpawnPoint(float u, float v) {
  Remember();
  if (!m_distributionLookupX) BuildDistributionLookupTables();
  const float x = std::clamp(Sample(*m_distributionLookupX, u), 0.f, 1.f), y = std::clamp(Sample(*m_distributionLookupY, v), 0.f, 1.f);
  return *m_originalAnchoredPosition + Vec2(m_spawnArea.left + float(m_spawnArea.right - m_spawnArea.left) * x,
                                            (m_spawnArea.bottom + float(m_spawnArea.top - m_spawnArea.bottom) * y) * areaHeight);
}

// Of some places the one that is farthest from all that can be seen already.
Vec2 FloatingTextFeedback::ChoosePlace() {
  constexpr int tries = 24;
  const auto apart = [](Vec2 way) { return std::max(std::abs(way.x) / 150, std::abs(way.y) / 66); };  // 1: two words touch
  Vec2 best{0};
  float bestDistance = -1;
  const Transform* parent = transform->RawParent();
  for (int i = 0; i < tries; ++i) {
    const Vec2 place = SpawnPoint(Random::Range(0.f, 1.f), Random::Range(0.f, 1.f));
    float distance = 1e9f;
    if (parent)
      for (const Transform* other : parent->RawChildren())
        if (other != transform.Get() && other->object->IsActiveSelf())
          for (const float rise : {0.f, 60.f})  // it comes from below
            distance = std::min(distance, apart(place - Vec2(0, rise) - static_cast<const RectTransform*>(other)->AnchoredPosition()));
    if (distance <= bestDistance) continue;
    best = place;
    bestDistance = distance;
    if (distance > 1.3f) break;
  }
  return best;
}

// ---- How it comes and goes

void FloatingTextFeedback::Launch(float duration) {
  Remember();
  transform->SetSiblingIndex(INT_MAX);
  Rectangle().SetAnchoredPosition(ChoosePlace());
  m_worldPositionToFollow.reset();
  if (const Ref<Camera> camera = Camera::Main(); camera && m_followWorldPosition) {
    const Ray sight = camera->ScreenToRay(Vec2(transform->Position()));  // the world of this canvas is the screen
    if (sight.direction.y < 0 && sight.origin.y > 0)
      m_worldPositionToFollow = sight.origin - sight.direction * (sight.origin.y / sight.direction.y);
  }
  Start(LaunchAsync(duration));
}

void FloatingTextFeedback::LaunchAtCustomWorldPosition(Vec3 worldPosition, float duration) {
  Remember();
  transform->SetSiblingIndex(INT_MAX);
  if (m_followWorldPosition) m_worldPositionToFollow = worldPosition;
  Start(LaunchAsync(duration));
}

Task<> FloatingTextFeedback::LaunchAsync(float duration) {
  m_cancellationTokenSource.Renew();
  const Token token = m_cancellationTokenSource;
  m_showHideAnimator->Hide(true);
  const Ptr<SizeProgressionConfig> config = ABTestLoader::GetRemoteConfig<SizeProgressionConfig>();
  const float delay = m_delay * (config->Active ? config->FloatingTextDelayMultiplier : 1);
  if (co_await Quietly(Delay(delay, Clock::Scaled, token))) co_return;
  if (co_await Quietly(Attach(m_showHideAnimator->ShowAsync(), token))) co_return;
  if (duration > 0 && co_await Quietly(Delay(duration, Clock::Scaled, token))) co_return;
  if (co_await Quietly(Attach(m_showHideAnimator->HideAsync(), token))) co_return;
  if (IsAlive() && !token.IsCancelled() && m_onComplete) m_onComplete(*this);
}

void FloatingTextFeedback::OnLateFrame() {
  if (m_worldPositionToFollow) UIUtils::FollowWorldPosition(*m_worldPositionToFollow, Camera::Main(), Rectangle());
}

void FloatingTextFeedback::OnDestroyed() {
  m_onComplete = {};
  m_cancellationTokenSource.Cancel();
}

void FloatingTextFeedback::Describe(Fields& f) {
  f(NAMED(m_showHideAnimator))(NAMED(m_delay))(NAMED(m_followWorldPosition))(NAMED(m_spawnArea))(NAMED(m_spawnPosDistributionX));
  f(NAMED(m_spawnPosDistributionY));
}

// ---- What it tells

void FloatingScoreFeedback::Launch(const std::string& text) {
  m_scoreText->text = text;
  FloatingTextFeedback::Launch(0);
}

void FloatingScoreFeedback::Describe(Fields& f) {
  FloatingTextFeedback::Describe(f);
  f(NAMED(m_scoreText));
}

void FloatingCurrencyFeedback::Launch(int amount) {
  m_amountText->text = "+" + NumberFormattingUtils::FormatNumber(amount);
  FloatingTextFeedback::Launch(0);
}

void FloatingCurrencyFeedback::Describe(Fields& f) {
  FloatingTextFeedback::Describe(f);
  f(NAMED(m_amountText));
}

void FloatingProgressFeedback::Launch(const std::string& key) {
  const Phrase* phrase = Localization::Find(key);
  m_progressText->text = phrase ? phrase->text : key;
  FloatingTextFeedback::Launch(0);
}

void FloatingProgressFeedback::Describe(Fields& f) {
  FloatingTextFeedback::Describe(f);
  f(NAMED(m_progressText));
}

void FloatingEmojiFeedback::Launch(Ref<Sprite> sprite, Vec3 worldPosition, float scale, float duration) {
  if (sprite) m_image->sprite = std::move(sprite);
  Rectangle().SetSizeDelta(OriginalSizeDelta() * scale);
  LaunchAtCustomWorldPosition(worldPosition, duration);
}

void FloatingEmojiFeedback::Describe(Fields& f) {
  FloatingTextFeedback::Describe(f);
  f(NAMED(m_image));
}

}  // namespace game
