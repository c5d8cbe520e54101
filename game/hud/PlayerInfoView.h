#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/player/PlayerProfile.h"
#include "game/ui/UIAnimator.h"
#include "game/ui/UIStateToggle.h"
#include "game/ui/UIWorldPositionFollower.h"

namespace game {

struct GameHudConfig;
class Hole;

// Keeps the two parts of a hole's label over it: one above, one below.
class PlayerInfoViewWorldPositionTracker : public Component {
public:
  static constexpr float UsualDistance = 21.33f;  // of the camera, at which the parts have their own size
  float raise = 0, wantedRaise = 0;               // of what stands above, over another's name
  float nameWidth = 0;
  struct FollowerConfig {
    Ref<RectTransform> Root;
    Vec2 BaseOffset{0};
    Curve AdditionalOffsetXByLevel = Curve::Linear(1, 0, 20, 0), AdditionalOffsetYByLevel = Curve::Linear(1, 0, 20, 0);
    bool ScaleWithDistance = true, ScaleWithLevel = true;
    Curve ScaleByLevel = Curve::Linear(1, 1, 20, 1);
    void Describe(Fields&);
  };
  struct FollowerData {
    FollowerConfig* Config = nullptr;
    UIWorldPositionFollower Follower;
    float ReferenceDistanceToCamera = -1;  // not measured yet
    Vec3 FollowerBaseScale{1};
    float LevelScaleFactor = 1;
    Ptr<Tween> moving;
  };
  void Initialize(Ref<Transform> middle, Ref<Transform> aboveAnchor, Ref<Transform> belowAnchor);
  void SetPlayerLevel(int level, float tweenDuration);
  void NotifyGameStarted();
  const std::vector<FollowerData>& Followers() const { return m_followers; }
  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  void Place(FollowerData&);
  FollowerConfig m_abovePlayerHUDConfig, m_belowPlayerHUDConfig;
  std::vector<FollowerData> m_followers;
  Ref<Camera> m_worldCamera;
  Ref<Transform> m_middle;  // of the hole
};

// The label of a hole: whose it is and how big; the player's also tells how far it is from the next level.
class PlayerInfoView : public Component {
public:
  bool IsLocalPlayer = false;
  void Follow(Hole&);  // from now on
  const Ref<Hole>& TargetHole() const { return m_hole; }
  void InitWithPlayer(const game::PlayerProfile&, bool isLocalPlayer);
  void ApplyColorTint(Color);
  void SetLevel(int level);
  void SetLevelText(int level);
  Task<> UpdatePositionForLevelAsync(int level, float animationDuration, float animationDelay);
  static std::string FormatLevel(int level);
  void Show();
  void Hide() { m_showHideAnimator->Hide(); }
  bool IsVisible() const { return m_showHideAnimator->IsVisible(); }
  void OnCollisionWithPlayer(bool enter);
  void OnHidePlayerNames();
  bool IsSizeOnlyDisplayedOnCollisionWithPlayer() const;
  const game::PlayerProfile& PlayerProfile() const { return m_playerProfile; }
  Ref<PlayerInfoViewWorldPositionTracker> WorldPositionTracker() const { return m_worldPositionTracker; }
  void DEBUG_AddSuffixToPlayerName(const std::string& suffix) { m_playerNameText->text += suffix; }
  void DEBUG_ShowProgressBar(bool show) { m_variantsToggle->SetState(show || IsLocalPlayer ? "LocalPlayer" : "Bot"); }

  void OnCreated() override, OnStarted() override, OnDestroyed() override;
  void Describe(Fields&) override;

private:
  void OnHoleChanged();
  void UpdateLevelProgress();
  Ref<Hole> m_hole;
  Ref<UIAnimator> m_showHideAnimator, m_playerNameAnimator, m_botLevelAnimator;
  Ref<UIStateToggle> m_variantsToggle;
  Ref<PlayerInfoViewWorldPositionTracker> m_worldPositionTracker;
  Ref<Text> m_playerNameText, m_playerLevelText, m_botLevelText, m_pointsText;
  Ref<Slider> m_levelProgressBar;
  Ref<Image> m_flagImage;
  std::vector<Ref<Graphic>> m_tintableGraphics;
  Ptr<GameHudConfig> m_gameHudConfig;
  game::PlayerProfile m_playerProfile;
};

}  // namespace game
