#include "samples/Samples.h"

#include "samples/Crowd.h"
#include "samples/EatingSounds.h"
#include "samples/FloatingPoints.h"
#include "samples/FloorGuard.h"
#include "samples/FollowCamera.h"
#include "samples/HoleLook.h"
#include "samples/ListSample.h"
#include "samples/MatchDisplay.h"
#include "samples/Mouth.h"
#include "samples/PlayerSteering.h"
#include "samples/RivalSteering.h"
#include "samples/SeeThrough.h"
#include "samples/UIAnimationSample.h"

namespace samples {

void RegisterSamples() {
  Register<CalendarSample>("CalendarSample");
  Register<Crowd>("Crowd");
  Register<DotsSample>("DotsSample");
  Register<EatingSounds>("EatingSounds");
  Register<Edible>("Edible");
  Register<FloatingPoints>("FloatingPoints");
  Register<FloorGuard>("FloorGuard");
  Register<FollowCamera>("FollowCamera");
  Register<Hole>("Hole");
  Register<HoleLook>("HoleLook");
  Register<ListSample>("ListSample");
  Register<ListSampleRow>("ListSampleRow");
  Register<Match>("Match");
  Register<MatchDisplay>("MatchDisplay");
  Register<Mouth>("Mouth");
  Register<PlayerSteering>("PlayerSteering");
  Register<RivalSteering>("RivalSteering");
  Register<SeeThrough>("SeeThrough");
  Register<UIAnimationSample>("UIAnimationSample");
}

}  // namespace samples
