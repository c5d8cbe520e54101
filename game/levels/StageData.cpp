/*
 * Lists the fields of the stage assets by name, so that generic code can walk through them without
 * knowing the classes. StageData refers to the reward, hint and camera assets, and the camera
 * asset refers in turn to one CameraSettings for each mode.
 */
#include "game/levels/StageData.h"

#include "game/economy/Reward.h"
#include "game/levels/LevelConfig.h"
#include "game/levels/MapParameters.h"

namespace game {

void StageRewardData::Describe(Fields& fields) { fields(NAMED(m_rewards)); }

void CameraSettings::Describe(Fields& fields) {
  fields(NAMED(m_initialDistance))(NAMED(m_distanceCurve))(NAMED(m_initialHeight))(NAMED(m_heightCurve));
  fields(NAMED(m_initialFOV))(NAMED(m_fovCurve))(NAMED(m_angle));
}

void StageCameraSettings::Describe(Fields& fields) {
  fields(NAMED(m_defaultSettings))(NAMED(m_frenzyModeSettings))(NAMED(m_chaseModeSettings));
}

// The key is the field's own identifier, so renaming _holeMaxLevel, for example, also renames it
// in the data. A new field has to be added here as well as in the header, or the data can't set
// it.
void StageData::Describe(Fields& fields) {
  fields(NAMED(levelDifficulty))(NAMED(_mapParameters))(NAMED(_rewardData))(NAMED(_gameDuration))(NAMED(_numberOfBreaks));
  fields(NAMED(m_eatEverythingTolerance))(NAMED(_holeStartSize))(NAMED(_holeMaxLevel))(NAMED(_enableRandomSpawn));
  fields(NAMED(_spawnPointGroupIndex))(NAMED(_spawnPointPositionIndex))(NAMED(_overrideXpTable))(NAMED(_xpTable));
  fields(NAMED(_fixMissingCollectedObjects))(NAMED(_fallingObjectsStackPhysics))(NAMED(_linearMagnetCurve));
  fields(NAMED(_enableRandomRotation))(NAMED(_mapRotation))(NAMED(m_restrictedFallingObjects))(NAMED(_enableBots));
  fields(NAMED(m_spawnBotsInADifferentGroup))(NAMED(m_botsRespawnForbidden))(NAMED(m_botXPGivenModifier))(NAMED(m_botLevelCap));
  fields(NAMED(_setBotCountToDefault))(NAMED(_botCount))(NAMED(_setBiggerBotCountToDefault))(NAMED(_biggerBotCount));
  fields(NAMED(_hintBalloonData))(NAMED(_cameraSettings))(NAMED(_tutorialSequence))(NAMED(m_endOfLevelType));
}

void HintBalloonData::Describe(Fields& fields) { fields(NAMED(_type))(NAMED(_text)); }

}  // namespace game
