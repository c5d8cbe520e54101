#include "game/core/TweenAnimationCollection.h"

#include <algorithm>

namespace game {

void TweenAnimationCollection::Describe(Fields& fields) { fields(NAMED(m_animations)); }

void TweenAnimationCollection::Play(float delayBetweenAnimations, float startDelay) {
  m_finishedAnimations = 0;
  m_expectedFinishes = int(CreateAndConfigureTweens(delayBetweenAnimations, startDelay).size());
  if (m_expectedFinishes == 0) OnAllFinished();  // or whoever waits would wait for ever
}

std::vector<Ptr<Tween>> TweenAnimationCollection::CreateAndConfigureTweens(float delayBetweenAnimations, float startDelay) {
  std::vector<Ptr<Tween>> tweens;
  for (const Ref<TweenAnimation>& animation : m_animations) {
    if (!animation) continue;
    const Ptr<Tween> tween = animation->Make();  // kills its last one
    if (!tween) continue;
    tween->options.delay = startDelay + delayBetweenAnimations * float(tweens.size());
    tween->options.onComplete = [self = Ref<TweenAnimationCollection>(this)] {
      if (self) self->OnTweenFinished();
    };
    tween->Play();
    tweens.push_back(tween);
  }
  return tweens;
}

Task<> TweenAnimationCollection::PlayAsync() {
  if (m_tcs) m_tcs->Cancel();
  m_tcs.emplace();
  const Task<> finished = *m_tcs;
  Play();
  return finished;
}

void TweenAnimationCollection::OnTweenFinished() {
  if (++m_finishedAnimations >= m_expectedFinishes) OnAllFinished();
}

void TweenAnimationCollection::OnAllFinished() {
  m_finishedAnimations = 0;
  if (m_tcs) std::exchange(m_tcs, std::nullopt)->Set();
  for (const std::function<void()>& callback : std::exchange(m_onAnimationsFinished, {})) callback();
}

void TweenAnimationSequence::Describe(Fields& fields) { fields(NAMED(TweenCollection)); }

void TweenAnimationSequence::PlayTweensWithDelay(float interCollectionDelay, float delayToStart, int startFromTween,
                                                 std::function<void()> onFinished) {
  m_onSequenceFinished = std::move(onFinished);
  m_finishedCollections = 0;
  m_startedCollections = std::max(int(TweenCollection.size()) - startFromTween, 0);
  const int play = ++m_play;
  if (m_startedCollections == 0) return OnAllFinished();
  for (int i = 0; i < m_startedCollections; ++i) {
    TweenAnimationCollection& collection = *TweenCollection[startFromTween + i];
    collection.AddOnAnimationFinished([self = Ref<TweenAnimationSequence>(this), play] {
      if (self && self->m_play == play) self->OnCollectionFinished();
    });
    collection.Play(delayToStart, interCollectionDelay * float(i));
  }
}

void TweenAnimationSequence::OnCollectionFinished() {
  if (++m_finishedCollections == m_startedCollections) OnAllFinished();
}

void TweenAnimationSequence::OnAllFinished() {
  if (const std::function<void()> finished = std::exchange(m_onSequenceFinished, {})) finished();
}

}  // namespace game
