#pragma once
#include <optional>

#include "engine/base/Task.h"
#include "engine/motion/TweenAnimation.h"

namespace game {
using namespace engine;

// Plays authored tweens together, one a little after the other, and tells when all have ended.
class TweenAnimationCollection : public Component {
public:
  const std::vector<Ref<TweenAnimation>>& Animations() const { return m_animations; }
  void AddOnAnimationFinished(std::function<void()> callback) { m_onAnimationsFinished.push_back(std::move(callback)); }  // called once
  void Play(float delayBetweenAnimations = 0, float startDelay = 0);
  std::vector<Ptr<Tween>> CreateAndConfigureTweens(float delayBetweenAnimations, float startDelay);
  Task<> PlayAsync();  // cancels the wait of an earlier one
  void Describe(Fields&) override;

private:
  void OnTweenFinished();
  void OnAllFinished();
  std::vector<Ref<TweenAnimation>> m_animations;
  int m_finishedAnimations = 0, m_expectedFinishes = 0;
  std::vector<std::function<void()>> m_onAnimationsFinished;
  std::optional<TaskSource<>> m_tcs;
};

class TweenAnimationSequence : public Component {  // several of them, each a little later
public:
  std::vector<Ref<TweenAnimationCollection>> TweenCollection;
  void PlayTweensWithDelay(float interCollectionDelay, float delayToStart = 0, int startFromTween = 0,
                           std::function<void()> onFinished = {});
  void Describe(Fields&) override;

private:
  void OnCollectionFinished();
  void OnAllFinished();
  int m_finishedCollections = 0, m_startedCollections = 0;
  int m_play = 0;  // the present one: a collection also calls back for one that was cut short
  std::function<void()> m_onSequenceFinished;
};

}  // namespace game
