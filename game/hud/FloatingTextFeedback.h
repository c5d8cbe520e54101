#pragma once
#include "engine/base/Task.h"
#include "engine/motion/Curve.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

class UIAnimator;

// Something that pops up over the match for a moment, somewhere in its area.
class FloatingTextFeedback : public UIComponent {
public:
  static constexpr int DistributionLookupTableSize = 128;
  using Table = std::vector<float>;
  struct Offset {  // around where it stood at first
    int left = 0, right = 0, top = 0, bottom = 0;
    void Describe(Fields&);
  };
  void Initialize(std::function<void(FloatingTextFeedback&)> onComplete) { m_onComplete = std::move(onComplete); }
  void SetSharedDistributionTables(std::shared_ptr<const Table> x, std::shared_ptr<const Table> y);
  void BuildDistributionLookupTables();
  const std::shared_ptr<const Table>& SharedDistributionLookupX() const { return m_distributionLookupX; }
  const std::shared_ptr<const Table>& SharedDistributionLookupY() const { return m_distributionLookupY; }
  static Table LookupTable(const Curve& distribution);  // for a chance from 0 to 1: the place from 0 to 1
  static float Sample(const Table& table, float chance);
  Vec2 SpawnPoint(float u, float v);
  float areaHeight = 1;  // as a share of what the template says

  void OnLateFrame() override;
  void OnDestroyed() override;
  void Describe(Fields&) override;

protected:
  void Launch(float duration);
  void Stop() { m_cancellationTokenSource.Cancel(); }  // or what has begun would come back
  void LaunchAtCustomWorldPosition(Vec3 worldPosition, float duration);
  Vec2 OriginalSizeDelta() {
    Remember();
    return *m_originalSizeDelta;
  }

private:
  void Remember();
  Vec2 ChoosePlace();
  Task<> LaunchAsync(float duration);
  Ref<UIAnimator> m_showHideAnimator;
  float m_delay = 0.125f;
  bool m_followWorldPosition = false;
  Offset m_spawnArea;
  Curve m_spawnPosDistributionX = Curve::Linear(0, 1, 1, 1), m_spawnPosDistributionY = Curve::Linear(0, 1, 1, 1);
  std::optional<Vec2> m_originalAnchoredPosition, m_originalSizeDelta;
  std::optional<Vec3> m_worldPositionToFollow;
  std::function<void(FloatingTextFeedback&)> m_onComplete;
  CancelSource m_cancellationTokenSource;
  std::shared_ptr<const Table> m_distributionLookupX, m_distributionLookupY;
};

class FloatingScoreFeedback : public FloatingTextFeedback {
public:
  void Launch(const std::string& text);
  void Describe(Fields&) override;

private:
  Ref<Text> m_scoreText;
};

class FloatingCurrencyFeedback : public FloatingTextFeedback {
public:
  void Launch(int amount);
  void Describe(Fields&) override;

private:
  Ref<Text> m_amountText;
};

class FloatingProgressFeedback : public FloatingTextFeedback {
public:
  void Launch(const std::string& key);  // of a text
  void Show() { object->SetActive(true); }
  void Hide() {
    Stop();
    object->SetActive(false);
  }
  void Describe(Fields&) override;

private:
  Ref<Text> m_progressText;
};

class FloatingEmojiFeedback : public FloatingTextFeedback {
public:
  void Launch(Ref<Sprite>, Vec3 worldPosition, float scale, float duration);
  void Describe(Fields&) override;

private:
  Ref<Image> m_image;
};

}  // namespace game
