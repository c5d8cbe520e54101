#include "game/hud/HudConfigs.h"

#include "engine/scene/PerRun.h"
#include "game/system/ABTestLoader.h"

namespace game {

static Color Parse(const std::string& html, Color otherwise) {
  Color color;
  return Color::TryParse(html, color) ? color : otherwise;
}

Color GameHudConfig::CountdownTimerColor() const { return Parse(CountdownTimerColorHex, {1, 0, 0, 1}); }

const std::vector<Color>& GameHudConfig::CountdownOverlayColorSequence() const {
  if (m_countdownOverlayColorSequence.size() != CountdownOverlayColorSequenceHex.size()) {
    m_countdownOverlayColorSequence.clear();
    for (const std::string& html : CountdownOverlayColorSequenceHex) m_countdownOverlayColorSequence.push_back(Parse(html, {1, 1, 1, 1}));
  }
  return m_countdownOverlayColorSequence;
}

void GameHudConfig::Describe(Fields& f) {
  f(NAMED(UseNewHud))(NAMED(HideNamesDelay))(NAMED(HideBotsSize))(NAMED(HideBotsKillsUI))(NAMED(GoalReminderInitialDelaySeconds));
  f(NAMED(GoalReminderInactivitySecondsThreshold))(NAMED(GoalReminderInactivityProgressThreshold));
  f(NAMED(GoalReminderInactivityAutoHideDelaySeconds))(NAMED(CountdownTimerColorSecondsThreshold))(NAMED(CountdownTimerColorHex));
  f(NAMED(CountdownTimerBounceSecondsThreshold))(NAMED(CountdownOverlaySecondsThreshold))(NAMED(CountdownOverlayColorSequenceHex));
}

void GoalHudConfig::Describe(Fields& f) { f(NAMED(Id))(NAMED(ShowFlyingParticles))(NAMED(ShowFloatingText)); }

std::string GoalHudConfig::InstanceId::GetIdFromGoalType(LevelGoalType type) {
  const bool hasOwn = type == LevelGoalType::Score || type == LevelGoalType::Eat || type == LevelGoalType::Percent;
  return hasOwn ? EnumName(type) : Default;
}

Ptr<GoalHudConfig> GoalHudConfig::GetConfigById(const std::string& id) {
  static auto& s_configsById = *new PerRun<std::map<std::string, Ptr<GoalHudConfig>>>;
  Ptr<GoalHudConfig>& config = (*s_configsById)[id];
  if (config) return config;
  const std::vector<Ptr<GoalHudConfig>> all = ABTestLoader::GetRemoteMultiInstanceConfig<GoalHudConfig>();
  for (const std::string& wanted : {id, std::string(InstanceId::Default)})
    for (const Ptr<GoalHudConfig>& one : all)
      if (!config && one->Id == wanted) config = one;
  if (!config) {
    config = Make<GoalHudConfig>();
    config->Id = id;
  }
  return config;
}

void JoystickConfig::Describe(Fields& f) {
  f(NAMED(movementRange))(NAMED(maxMovementThreshold))(NAMED(moveBase))(NAMED(snapToFinger))(NAMED(hideOnRelease));
  f(NAMED(joystickTransparency))(NAMED(xPosition))(NAMED(yPosition))(NAMED(baseSize))(NAMED(stickSize));
  f(NAMED(m_oldCanvasHeight))(NAMED(m_newCanvasHeight));
}

void EatableObjectHintConfig::Describe(Fields& f) {
  f(NAMED(Phase))(NAMED(MinLevelProgress))(NAMED(MaxLevelProgress))(NAMED(TimeWindowSeconds))(NAMED(ScoreThreshold));
  f(NAMED(MinObjectValue))(NAMED(Enabled))(NAMED(CheckSystemCooldown))(NAMED(MinObjectValueToClearHints));
}

void EmojisConfig::Describe(Fields& f) { f(NAMED(CharacterEmojis))(NAMED(CharacterEmojisChancesByHoleLevel)); }

void SizeProgressionConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(FloatingTextDelayMultiplier)); }

void KillingStreakConfig::Describe(Fields& f) { f(NAMED(Active)); }

void SocialConfig::Describe(Fields& f) { f(NAMED(DioramaBalancingID))(NAMED(EnergyRefillMode))(NAMED(DioramaUnlockGameCount)); }

void UnifyEndGameScreenConfig::Describe(Fields& f) { f(NAMED(IsActive))(NAMED(DoubleRewardsButtonEnabled)); }

}  // namespace game
