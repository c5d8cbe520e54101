/*
 * Ties the core classes to text names and starts what the core needs for the whole run.
 * RegisterCore consists of registrations alone, with the signals handled by RegisterSignals.
 * StartCore makes the time scale reachable through Reflection, adds the preferences to the ledger,
 * runs the start of BinaryPrefs and registers the garbage collection with the upkeep.
 */
#include "game/core/Core.h"

#include "engine/base/Time.h"
#include "game/core/AndroidPopup.h"
#include "game/core/AnimationSignal.h"
#include "game/core/AnimatorExtensions.h"
#include "game/core/BinaryPrefs.h"
#include "game/core/CountryFlagsModel.h"
#include "game/core/FilterLogsManager.h"
#include "game/core/GameModeParameters.h"
#include "game/core/InspectorAttributes.h"
#include "game/core/ObjectPool.h"
#include "game/core/PreferencesDataSource.h"
#include "game/core/PseudoPool.h"
#include "game/core/Reflection.h"
#include "game/core/RoutineManager.h"
#include "game/core/SceneObjectExtensions.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signal.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/core/StudioUtilities.h"
#include "game/core/TweenAnimationCollection.h"

namespace game {

// The names are plain literals that don't follow the C++ classes: renaming a class leaves its
// registered name alone, while a changed literal no longer fits content that uses the old one. A
// new class that content should name needs a line here.
void RegisterCore() {
  Register<IService>("IService");
  Register<SignalService>("SignalService");
  RegisterSignals();
  Register<FilterLogsManager>("FilterLogsManager");
  Register<DestroyOnAwake>("DestroyOnAwake");
  Register<SceneObjectActivator>("SceneObjectActivator");
  Register<PlatformObjectEnabler>("PlatformObjectEnabler");
  Register<TweenAnimationCollection>("TweenAnimationCollection");
  Register<TweenAnimationSequence>("TweenAnimationSequence");
  Register<AnimatorEventRelay>("AnimatorEventRelay");
  Register<AnimatorWaitForAnimation>("AnimatorWaitForAnimation");
  Register<CountryFlagsModel>("CountryFlagsModel");
  // A nested class carries the name of its outer one, joined by a dot and not by the :: of C++.
  Register<AndroidPopup::AndroidPopupCallbackManager>("AndroidPopup.AndroidPopupCallbackManager");
  Register<RoutineManager>("RoutineManager");
  Register<PingPongMovement>("PingPongMovement");
  Register<ScaleAnimation>("ScaleAnimation");
  Register<ScreenEdgeCollider2D>("ScreenEdgeCollider2D");
  Register<Preload>("Preload");
  Register<PseudoPool>("PseudoPool");
  Register<InfoMessage>("InfoMessage");
  Register<RagdollWizardHelper>("RagdollWizardHelper");
  Register<Checks>("Checks");
  Register<EditorForceSceneLoader>("EditorForceSceneLoader");
  Register<AnimationSignal>("AnimationSignal");
  Register<AnimationSignalContainer>("AnimationSignalContainer");
  Register<AnimationSignalReceiver>("AnimationSignalReceiver");
  Register<ObjectPool>("ObjectPool");
  Register<GameModeParameters>("GameModeParameters");
}

// Gives the static Time an object that Reflection can hold. It has no state of its own: the field
// "scale" is bound to Time::scale itself, so whoever sets it through the fields changes the speed
// for the whole game.
struct TimeMembers : Object {
  void Describe(Fields& fields) override { fields("scale", Time::scale); }
};

void StartCore() {
  Reflection::AddStaticClass("Time", Make<TimeMembers>());
  PreferencesDataSource::AddPreferencesToLedger();
  BinaryPrefs::RunOnStart();
  TimelyGarbageCollection::RegisterGarbageCollectionToUpkeep();
}

}  // namespace game
