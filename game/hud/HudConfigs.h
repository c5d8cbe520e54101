#pragma once
#include <string>
#include <vector>

#include "engine/base/Vectors.h"
#include "game/levels/LevelGoalData.h"
#include "game/system/RemoteConfig.h"

namespace game {

// Remote configuration of what stands over a match and of what guides the player. The fields' names are its keys.

struct GameHudConfig : RemoteConfig {
  bool UseNewHud = false;
  float HideNamesDelay = -1;  // seconds into the match; 0: never shown, negative: never hidden
  bool HideBotsSize = false, HideBotsKillsUI = false;
  float GoalReminderInitialDelaySeconds = 1.5f;
  int GoalReminderInactivitySecondsThreshold = 15;
  float GoalReminderInactivityProgressThreshold = 0.002f;  // a share of the goal: less is no progress
  float GoalReminderInactivityAutoHideDelaySeconds = 10;
  int CountdownTimerColorSecondsThreshold = 30;  // seconds left from which the clock flashes
  std::string CountdownTimerColorHex = "#FF0000";
  int CountdownTimerBounceSecondsThreshold = 10;  // it beats; 0: never
  int CountdownOverlaySecondsThreshold = -1;      // particles burst; -1: never
  std::vector<std::string> CountdownOverlayColorSequenceHex{"#FF0000"};
  Color CountdownTimerColor() const;
  const std::vector<Color>& CountdownOverlayColorSequence() const;  // read anew only when their number changes
  void Describe(Fields&) override;

private:
  mutable std::vector<Color> m_countdownOverlayColorSequence;
};

struct GoalHudConfig : RemoteConfig {  // a list: one for each kind of goal
  struct InstanceId {
    static constexpr const char *Default = "Default", *Eat = "Eat", *Score = "Score", *Percent = "Percent";
    static std::string GetIdFromGoalType(LevelGoalType);
  };
  std::string Id = InstanceId::Default;
  bool ShowFlyingParticles = true, ShowFloatingText = true;
  static Ptr<GoalHudConfig> GetConfigById(const std::string& id);  // the default one's, where the id has none
  static Ptr<GoalHudConfig> GetConfigForGoalType(LevelGoalType type) { return GetConfigById(InstanceId::GetIdFromGoalType(type)); }
  void Describe(Fields&) override;
};

struct JoystickConfig : RemoteConfig {  // sizes count in units of a canvas m_oldCanvasHeight high
  int movementRange = 60, maxMovementThreshold = 20;
  bool moveBase = true, snapToFinger = true, hideOnRelease = false;
  float joystickTransparency = 1;
  float xPosition = 0.5f, yPosition = 0.25f;  // where it rests, as a share of the screen
  float baseSize = 120, stickSize = 50;
  int m_oldCanvasHeight = 600, m_newCanvasHeight = 1920;
  int CanvasMultiplier() const { return m_oldCanvasHeight ? m_newCanvasHeight / m_oldCanvasHeight : 0; }
  int MovementRange() const { return movementRange * CanvasMultiplier(); }
  int MaxMovementThreshold() const { return maxMovementThreshold * CanvasMultiplier(); }
  float BaseSize() const { return baseSize * float(CanvasMultiplier()); }
  float StickSize() const { return stickSize * float(CanvasMultiplier()); }
  void Describe(Fields&) override;
};

enum class HintPhase { Early, Late };

struct EatableObjectHintConfig : RemoteConfig {  // a list: one for each phase
  HintPhase Phase = HintPhase::Early;
  float MinLevelProgress = 0, MaxLevelProgress = 50;  // percent
  float TimeWindowSeconds = 4;
  int ScoreThreshold = 1;  // fewer points within the window: a hint is looked for
  int MinObjectValue = 1;
  bool Enabled = false;  // hints come only when both phases' are
  float CheckSystemCooldown = 0;
  int MinObjectValueToClearHints = 1;
  void Describe(Fields&) override;
};

enum class CharacterEmojisType { OFF, SHORT, LONG };

struct EmojisConfig : RemoteConfig {
  CharacterEmojisType CharacterEmojis = CharacterEmojisType::OFF;
  std::vector<int> CharacterEmojisChancesByHoleLevel{100};  // percent, from level 1
  void Describe(Fields&) override;
};

struct SizeProgressionConfig : RemoteConfig {
  bool Active = true;
  float FloatingTextDelayMultiplier = 0.25f;
  void Describe(Fields&) override;
};

struct KillingStreakConfig : RemoteConfig {
  bool Active = false;  // a banner tells how many, in place of a caption and skulls
  void Describe(Fields&) override;
};

struct SocialConfig : RemoteConfig {
  std::string DioramaBalancingID = "fastunlockenergy", EnergyRefillMode = "Default";
  int DioramaUnlockGameCount = 1;
  void Describe(Fields&) override;
};

struct UnifyEndGameScreenConfig : RemoteConfig {
  bool IsActive = false, DoubleRewardsButtonEnabled = true;
  void Describe(Fields&) override;
};

}  // namespace game
