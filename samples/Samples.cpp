#include "samples/Samples.h"

#include "game/ui/DatePickerUI.h"
#include "samples/AttacksSample.h"
#include "samples/BoostersSample.h"
#include "samples/CameraTour.h"
#include "samples/CloudsSample.h"
#include "samples/Crowd.h"
#include "samples/EatingSounds.h"
#include "samples/EscapeSample.h"
#include "samples/FloatingPoints.h"
#include "samples/FloorGuard.h"
#include "samples/FollowCamera.h"
#include "samples/HoleLook.h"
#include "samples/HoleTags.h"
#include "samples/HudSample.h"
#include "samples/KitSample.h"
#include "samples/LairSample.h"
#include "samples/ListSample.h"
#include "samples/MatchDisplay.h"
#include "samples/MatchMoments.h"
#include "samples/Mouth.h"
#include "samples/PlayerSteering.h"
#include "samples/RankingRow.h"
#include "samples/ResultsSample.h"
#include "samples/RewardsSample.h"
#include "samples/RimDust.h"
#include "samples/RivalSteering.h"
#include "samples/SampleScreens.h"
#include "samples/SeeThrough.h"
#include "samples/ServicesSample.h"
#include "samples/UIAnimationSample.h"
#include "samples/UIServiceSample.h"
#include "samples/UIStateToggleSample.h"
#include "samples/Walker.h"
#include "samples/WorldSample.h"

namespace samples {

void RegisterSamples() {
  constexpr int AfterCamera = 1;
  Register<CalendarSample>("CalendarSample");
  Register<CameraTour>("CameraTour");
  Register<CloudsSample>("CloudsSample");
  Register<Crowd>("Crowd");
  Register<DotsSample>("DotsSample");
  Register<EatingSounds>("EatingSounds");
  Register<Edible>("Edible");
  Register<FloatingPoints>("FloatingPoints");
  Register<FloorGuard>("FloorGuard");
  Register<FollowCamera>("FollowCamera");
  Register<Hole>("SampleHole");
  Register<HoleLook>("HoleLook");
  Register<HoleTags>("HoleTags", AfterCamera);
  Register<HudSample>("HudSample");
  Register<WorldSample>("WorldSample");
  Register<KitSample>("KitSample");
  Register<LairSample>("LairSample");
  Register<ListSample>("ListSample");
  Register<ListSampleRow>("ListSampleRow");
  Register<Match>("Match");
  Register<MatchDisplay>("MatchDisplay");
  Register<MatchMoments>("MatchMoments");
  Register<Mouth>("Mouth");
  Register<PlayerSteering>("PlayerSteering");
  Register<RankingRow>("RankingRow");
  Register<ResultsSample>("ResultsSample");
  Register<AttacksSample>("AttacksSample");
  Register<BoostersSample>("BoostersSample");
  Register<EscapeSample>("EscapeSample");
  Register<RewardsSample>("RewardsSample");
  Register<RimDust>("RimDust");
  Register<RivalSteering>("RivalSteering");
  Register<SampleBuyConfirmationPopup>("SampleBuyConfirmationPopup");
  Register<SampleFloatingMessagePopup>("SampleFloatingMessagePopup");
  Register<SampleInventoryScreen>("SampleInventoryScreen");
  Register<SampleMainScreen>("SampleMainScreen");
  Register<SampleNavigationBar>("SampleNavigationBar");
  Register<SampleRankingPopup>("SampleRankingPopup");
  Register<SampleShopItemView>("SampleShopItemView");
  Register<SampleShopScreen>("SampleShopScreen");
  Register<SeeThrough>("SeeThrough");
  Register<ServicesSample>("ServicesSample");
  Register<UIAnimationSample>("UIAnimationSample");
  Register<UIAnimationSampleAsyncTest>("UIAnimationSampleAsyncTest");
  Register<UIServiceSample>("UIServiceSample");
  Register<UIStateToggleSample>("UIStateToggleSample");
  Register<Walker>("Walker");
}

}  // namespace samples
