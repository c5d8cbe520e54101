#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/core/ResourceType.h"

namespace game {
using namespace engine;

class GameStateController;
class HardLevelService;
class TimerView;
class UIStateToggle;
enum class GameStateLegacy;
enum class LevelDifficulty;

class StageProgressionMainMenuView : public UIComponent {  // the level's number, where no map tells it
public:
  void SetActive(bool active) { object->SetActive(active); }
  void SetStageLevelText(std::string text) { _stageLevelText->text = std::move(text); }
  void UpdateView();
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  Ref<Text> _stageLevelText;
};

// The play button, the light and the air of the home tell how hard the next level is.
class HomeScreenDifficulty : public UIComponent {
public:
  enum class PlayButtonState { Normal, Hard, VeryHard, Attack };
  void UpdateView();
  void TestNormalDifficulty(), TestHardDifficulty(), TestVeryHardDifficulty(), TestAttackLevek();
  void Describe(Fields&) override;

private:
  void OnStarted() override { UpdateView(); }
  void Apply(LevelDifficulty, bool isAttackLevel);
  Ref<Image> m_currentLevelRingImage;
  Ref<RawImage> m_backgroundPatternRenderer;
  Ref<UIStateToggle> m_playButtonStateToggle;
};

class RefillTimeView : public UIComponent {  // when the next unit of a resource comes back by itself; not there while it is full
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnDestroyed() override;
  void ShowTime(ResourceType, std::optional<Duration> untilNext);
  ResourceType m_resourceType = ResourceType::EnergyGameplay;
  Ref<SceneObject> m_face, m_full;  // the second one instead, while it is full; may be none
  Ref<TimerView> m_timer;
};

class SameWidthCamera : public Component {  // narrower pictures than 9:16 show more above and below, and lose nothing at the sides
public:
  void Describe(Fields&) override {}

private:
  void OnStarted() override;
  void OnFrame() override;
  float& FieldOfView() const;  // of the camera, or of the place that one goes to
  float m_height = 0;          // of what is seen one metre away, at 9:16
};

class MovingBGIcon : public UIComponent {  // its picture drifts and begins anew at the edge
public:
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  Ref<RawImage> m_rawImage;
  Vec2 m_speed{0};  // pictures a second
};

class RawImageShifter : public UIComponent {  // the same, as fast to the side as up
public:
  void Describe(Fields&) override;

private:
  void OnFrame() override;
  Ref<RawImage> _image;
  float _speed = 0;
};

class ShowInHome : public Component {  // these things are only there while the home is in front
public:
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnStateChanged(Ref<GameStateController>, GameStateLegacy previous);
  std::vector<Ref<SceneObject>> gos;
};

}  // namespace game
