/*
 * Makes the types for sound, music, haptics, quality and camera known to the engine under their
 * names. RegisterFeel is the one entry point and keeps no state of its own. The registered name
 * matches the class name in every call, and a few components also pass a number that places them
 * in the order of the frame.
 */
#include "game/feel/Feel.h"

#include "game/feel/BackgroundMusicService.h"
#include "game/feel/CameraManager.h"
#include "game/feel/CameraSmoothFollow.h"
#include "game/feel/EmbeddedQualityProfileSettingsService.h"
#include "game/feel/GameplayArtStyleConfig.h"
#include "game/feel/HapticFeedback.h"
#include "game/feel/ImageMaterialQualityAdapter.h"
#include "game/feel/LUTManager.h"
#include "game/feel/MainDirectionalLightService.h"
#include "game/feel/OrvaneQualityProfileSettingsService.h"
#include "game/feel/RenderHelpers.h"
#include "game/feel/ScreenSound.h"
#include "game/feel/SmoothLineTrailController.h"
#include "game/feel/SoundConfig.h"
#include "game/feel/SoundData.h"
#include "game/feel/SoundLibraryRegistry.h"
#include "game/feel/SoundManager.h"
#include "game/feel/WorldBend.h"

namespace game {

// A new type here needs its header included above and a call with a name that isn't taken yet.
void RegisterFeel() {
  Register<SoundManager>("SoundManager");
  Register<ScreenSound>("ScreenSound");
  Register<SoundConfig>("SoundConfig");
  Register<SoundRemoteConfig>("SoundRemoteConfig");
  Register<SoundService>("SoundService");
  Register<SoundItem>("SoundItem");
  Register<SoundLibraryRegistry>("SoundLibraryRegistry");
  Register<SoundSystem>("SoundSystem");
  Register<HoleSoundSystem>("HoleSoundSystem");
  Register<AudioSourceHandler>("AudioSourceHandler");
  Register<SoundData>("SoundData");
  Register<MultiSoundData>("MultiSoundData");
  Register<LoopingSoundData>("LoopingSoundData");
  Register<BackgroundMusicConfig>("BackgroundMusicConfig");
  Register<BackgroundMusicPlayer>("BackgroundMusicPlayer");
  // The two strategies have no entry, because the service makes them itself in its constructor.
  Register<BackgroundMusicService>("BackgroundMusicService");
  Register<BackgroundMusicServiceSettings>("BackgroundMusicServiceSettings");
  Register<HapticFeedbackConfig>("HapticFeedbackConfig");
  Register<HapticFeedbackData>("HapticFeedbackData");
  // The interface is registered beside the two services that follow, under a name of its own.
  Register<IQualityProfileSettingsService>("IQualityProfileSettingsService");
  Register<EmbeddedQualityProfileSettingsService>("EmbeddedQualityProfileSettingsService");
  Register<OrvaneQualityProfileSettingsService>("OrvaneQualityProfileSettingsService");
  Register<QualityProfile>("QualityProfile");
  Register<QualitySettingsServiceSettings>("QualitySettingsServiceSettings");
  Register<QualityProfileSourceConfig>("QualityProfileSourceConfig");
  Register<QualityProfileSelectorConfig>("QualityProfileSelectorConfig");
  Register<QualityProfileConfig>("QualityProfileConfig");
  Register<OptimizationConfig>("OptimizationConfig");
  Register<QualityLevelWidget>("QualityLevelWidget");
  Register<ImageMaterialQualityAdapter>("ImageMaterialQualityAdapter");

  Register<MainDirectionalLightService>("MainDirectionalLightService");
  Register<RegisterMainDirectionalLight>("RegisterMainDirectionalLight");
  Register<WorldBendCulling>("WorldBendCulling", -10);  // the camera stands then, what follows places on the screen doesn't yet
  // Comes after the culling at -10 and still before components that pass no number.
  Register<WorldBendOffsetHUD>("WorldBendOffsetHUD", -5);
  Register<LUTTypeConfig>("LUTTypeConfig");
  Register<LUTData>("LUTData");
  Register<LUTManager>("LUTManager");
  Register<SmoothLineTrailController>("SmoothLineTrailController");
  Register<DynamicTrailScaler>("DynamicTrailScaler");
  Register<BoneTextureAnimator>("BoneTextureAnimator");
  Register<SkeletalAnimationSimple>("SkeletalAnimationSimple");
  // The lowest number in this list: the camera has to take its place before WorldBendCulling at
  // -10 and WorldBendOffsetHUD at -5 run. Raising it above theirs would have them work with the
  // camera's pose of the frame before.
  Register<CameraSmoothFollow>("CameraSmoothFollow", -20);
  // Needs no number, as it does no work of its own in a frame and only passes values on to
  // CameraSmoothFollow.
  Register<CameraManager>("CameraManager");
  Register<GameplayArtStyleConfig>("GameplayArtStyleConfig");
}

}  // namespace game
