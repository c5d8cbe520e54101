/*
 * Enters the hole classes under string names, so that content can ask for a class by text. Each
 * entry pairs a C++ type with its key; which fields content may then fill in is decided by the
 * type's own Describe, not here. RegisterHole keeps no state of its own and returns nothing, so it
 * has to run before content that uses these names is loaded. The includes bring in the definitions
 * of the types.
 */
#include "game/hole/HoleClasses.h"

#include "game/hole/BotConfigs.h"
#include "game/hole/BotTimers.h"
#include "game/hole/Breakable.h"
#include "game/hole/CollectibleView.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/GameConfigsService.h"
#include "game/hole/GamePhysicsConfig.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/HighlightTrigger.h"
#include "game/hole/HoleAppearance.h"
#include "game/hole/HoleConfigs.h"
#include "game/hole/HoleController.h"
#include "game/hole/HoleCore.h"
#include "game/hole/HoleCrown.h"
#include "game/hole/HoleFeedback.h"
#include "game/hole/HolePhysicsRevampConfig.h"
#include "game/hole/HoleSizeData.h"
#include "game/hole/HoleTrigger.h"
#include "game/hole/HoleUnblocker.h"
#include "game/hole/HoleVFX.h"
#include "game/hole/HoleVFXService.h"
#include "game/hole/HoleVisuals.h"
#include "game/hole/ImprovedBehaviour.h"
#include "game/hole/InfiniteTower.h"
#include "game/hole/KillOutOfBoundsBotsService.h"
#include "game/hole/LevelGoalService.h"
#include "game/hole/PickablePowerup.h"
#include "game/hole/PowerupsService.h"
#include "game/hole/Skin.h"
#include "game/hole/TransparencyManager.h"
#include "game/hole/XPTableData.h"

namespace game {

// A new class of this group that content is to name needs a line here as well as its definition.
// The string stands apart from the type: renaming the class in C++ leaves the key as it was, and
// changing the key cuts off content that still holds the old text.
void RegisterHole() {
  Register<HoleGrowthConfig>("HoleGrowthConfig");
  Register<VFXConfig>("VFXConfig");
  Register<GamePlayConfig>("GamePlayConfig");
  Register<PhysicsInterpolationConfig>("PhysicsInterpolationConfig");
  Register<FallingObjectPointOverrideConfig>("FallingObjectPointOverrideConfig");
  // HoleSizeConfig, the table inside, has no line of its own: the wrapper that HoleSizeData
  // derives from takes it as a template argument and hands it out through Get().
  Register<HoleSizeData>("HoleSizeData");
  Register<XPTableData>("XPTableData");
  // Its nested Overrides has no entry either; those values are reached through the dictionary that
  // this asset describes.
  Register<FallingObjectsOverridesConfig>("FallingObjectsOverridesConfig");
  Register<HolePhysicsRevampConfig>("HolePhysicsRevampConfig");
  Register<Hole>("Hole");
  Register<HoleAppearance>("HoleAppearance");
  Register<HighlightTrigger>("HighlightTrigger");
  Register<HoleCore>("HoleCore");
  Register<HoleCrown>("HoleCrown");
  Register<HoleGeometrySelector>("HoleGeometrySelector");
  Register<HoleDefaultSkinVisualMutation>("HoleDefaultSkinVisualMutation");
  Register<HoleXrayManager>("HoleXrayManager");
  Register<HoleOutline>("HoleOutline");
  Register<HoleVFXLookAtMainCamera>("HoleVFXLookAtMainCamera");
  Register<SkullEye>("SkullEye");
  Register<HoleFeedback>("HoleFeedback");
  // The one key here that isn't the bare class name. Content has to carry the whole dotted text;
  // shortening it to match its neighbours would leave such content without its class.
  Register<CollectibleView>("Quenzo.Optimization._Common.CollectibleView");
  Register<UnblockerConfig>("UnblockerConfig");
  Register<HoleUnblockerConfig>("HoleUnblockerConfig");
  Register<HoleUnblockerConfigList>("HoleUnblockerConfigList");
  Register<HoleUnblocker>("HoleUnblocker");
  Register<HoleTrigger>("HoleTrigger");
  Register<HoleTriggerFallingObjectCollector>("HoleTriggerFallingObjectCollector");
  Register<HoleTriggerOverlappingOtherHoles>("HoleTriggerOverlappingOtherHoles");
  Register<HoleMovementCollisionsWorkaround>("HoleMovementCollisionsWorkaround");
  // disableAutoRun is a std::function and not a described field, so code has to set it; until then
  // the trigger does nothing.
  Register<AutoRunTrigger>("AutoRunTrigger");
  // HoleController, its base, isn't in this list. CanMove can still be set from content, since
  // this class inherits the base's Describe.
  Register<HoleJoystickControllerPhysicsBased>("HoleJoystickControllerPhysicsBased");
  Register<BotsConfig>("BotsConfig");
  Register<BotsAIConfig>("BotsAIConfig");
  Register<ImprovedBehaviour>("ImprovedBehaviour");
  Register<BotTimerEasy>("BotTimerEasy");
  Register<BotTimerMedium>("BotTimerMedium");
  Register<BotTimerHard>("BotTimerHard");
  Register<BotTimerExtreme>("BotTimerExtreme");
  Register<BotTimerEvent>("BotTimerEvent");
  Register<BotBattleRoyale>("BotBattleRoyale");
  Register<KillOutOfBoundsBotsService>("KillOutOfBoundsBotsService");
  Register<Breakable>("Breakable");
  Register<FallingObject>("FallingObject");
  Register<FallingObjectsStack>("FallingObjectsStack");
  Register<RandomFallingObjectEnabler>("RandomFallingObjectEnabler");
  Register<FallingObjectBehaviour>("FallingObjectBehaviour");
  Register<DestroyableFallingObject>("DestroyableFallingObject");
  Register<BreakableFallingObjectBehaviour>("BreakableFallingObjectBehaviour");
  Register<DeactivableFallingObject>("DeactivableFallingObject");
  Register<RespawnableFallingObject>("RespawnableFallingObject");
  Register<Skin>("Skin");
  Register<SkinResizeListener>("SkinResizeListener");
  Register<SkinResizeParticle>("SkinResizeParticle");
  Register<SkinResizePipe>("SkinResizePipe");
  Register<SkinResizeThickness>("SkinResizeThickness");
  Register<SkinResizeTransform>("SkinResizeTransform");
  Register<CustomSkinRainbow>("CustomSkinRainbow");
  Register<TransparencyConfig>("TransparencyConfig");
  Register<TransparencyManager>("TransparencyManager");
  Register<HoleVFXData>("HoleVFXData");
  Register<HoleVFXServiceData>("HoleVFXServiceData");
  Register<HoleVFXService>("HoleVFXService");
  Register<HoleVFX>("HoleVFX");
  Register<GameSessionService>("GameSessionService");
  Register<GamePhysicsConfig>("GamePhysicsConfig");
  Register<MapBoundsConfig>("MapBoundsConfig");
  Register<GameConfigsService>("GameConfigsService");
  Register<PowerupsServiceSettings>("PowerupsServiceSettings");
  Register<PowerupsService>("PowerupsService");
  Register<PickablePowerup>("PickablePowerup");
  Register<LevelGoalService>("LevelGoalService");
  Register<InfiniteTower>("InfiniteTower");
}

}  // namespace game
