/*
 * Ties each sample component, screen and popup to a string, so that scenes can refer to the
 * classes by name. All the work is one function with a line for each class, and it has to include
 * every header because Register needs the type itself. It must run before a scene that uses one of
 * these names is loaded.
 */
#include "samples/Samples.h"

#include "game/ui/DatePickerUI.h"
#include "samples/AttacksSample.h"
#include "samples/BoostersSample.h"
#include "samples/ButtonsSample.h"
#include "samples/CameraTour.h"
#include "samples/CloudsSample.h"
#include "samples/EscapeSample.h"
#include "samples/HudSample.h"
#include "samples/HuntSample.h"
#include "samples/KitSample.h"
#include "samples/LairSample.h"
#include "samples/ListSample.h"
#include "samples/MomentsSample.h"
#include "samples/MonstersSample.h"
#include "samples/ResultsSample.h"
#include "samples/RewardsSample.h"
#include "samples/SampleScreens.h"
#include "samples/ServicesSample.h"
#include "samples/SignsSample.h"
#include "samples/ToysSample.h"
#include "samples/UIAnimationSample.h"
#include "samples/UIServiceSample.h"
#include "samples/UIStateToggleSample.h"
#include "samples/Walker.h"
#include "samples/WorldSample.h"

namespace samples {

// Each string repeats the name of its class. The string is what scenes hold, so a class may be
// renamed freely in code, but changing its string means changing the scenes that use it. The order
// of the lines follows no dependency between the classes.
void RegisterSamples() {
  Register<ButtonsSample>("ButtonsSample");
  Register<CalendarSample>("CalendarSample");
  Register<CameraTour>("CameraTour");
  Register<CloudsSample>("CloudsSample");
  Register<DotsSample>("DotsSample");
  Register<HudSample>("HudSample");
  Register<HuntSample>("HuntSample");
  Register<WorldSample>("WorldSample");
  Register<KitSample>("KitSample");
  Register<LairSample>("LairSample");
  Register<ListSample>("ListSample");
  // A part that sits inside another sample still needs its own line, as registering ListSample
  // says nothing about its row.
  Register<ListSampleRow>("ListSampleRow");
  Register<MomentsSample>("MomentsSample");
  Register<MonstersSample>("MonstersSample");
  Register<SignsSample>("SignsSample");
  Register<ToysSample>("ToysSample");
  Register<ResultsSample>("ResultsSample");
  Register<AttacksSample>("AttacksSample");
  Register<BoostersSample>("BoostersSample");
  Register<EscapeSample>("EscapeSample");
  Register<RewardsSample>("RewardsSample");
  // Only classes that scenes name are listed; the parameter structs of the popups are built in
  // code and need no string.
  Register<SampleBuyConfirmationPopup>("SampleBuyConfirmationPopup");
  Register<SampleFloatingMessagePopup>("SampleFloatingMessagePopup");
  Register<SampleInventoryScreen>("SampleInventoryScreen");
  Register<SampleMainScreen>("SampleMainScreen");
  Register<SampleNavigationBar>("SampleNavigationBar");
  Register<SampleRankingPopup>("SampleRankingPopup");
  Register<SampleShopItemView>("SampleShopItemView");
  Register<SampleShopScreen>("SampleShopScreen");
  Register<ServicesSample>("ServicesSample");
  Register<UIAnimationSample>("UIAnimationSample");
  // Shares a header with UIAnimationSample, but registration goes by class, not by header.
  Register<UIAnimationSampleAsyncTest>("UIAnimationSampleAsyncTest");
  Register<UIServiceSample>("UIServiceSample");
  Register<UIStateToggleSample>("UIStateToggleSample");
  Register<Walker>("Walker");
}

}  // namespace samples
