#include "game/hud/Hud.h"

#include "game/hud/ActiveBoostersView.h"
#include "game/hud/BasicPregameScreen.h"
#include "game/hud/ChronometerHUD.h"
#include "game/hud/CollectedHUD.h"
#include "game/hud/ContinueOfferScreen.h"
#include "game/hud/EatableObjectHintService.h"
#include "game/hud/EmojisService.h"
#include "game/hud/EndGameScreen.h"
#include "game/hud/EventHUD.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameHudService.h"
#include "game/hud/GameOverScreens.h"
#include "game/hud/GameTimeHUD.h"
#include "game/hud/GameUIService.h"
#include "game/hud/GoalReminderHUD.h"
#include "game/hud/GoalReminderService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/InGameUIConfig.h"
#include "game/hud/IndicatorsHUD.h"
#include "game/hud/JoystickHUD.h"
#include "game/hud/KillFeedback.h"
#include "game/hud/LevelHUD.h"
#include "game/hud/LiveOpsGameplayHUD.h"
#include "game/hud/LootResultView.h"
#include "game/hud/MatchDecoration.h"
#include "game/hud/MatchRewardsView.h"
#include "game/hud/MissionView.h"
#include "game/hud/MissionsHUD.h"
#include "game/hud/NicknameGenerator.h"
#include "game/hud/NoticesHUD.h"
#include "game/hud/PercentGoalView.h"
#include "game/hud/PlayerAttackGameHUD.h"
#include "game/hud/PlayerAttackSignals.h"
#include "game/hud/PlayerInfoHUD.h"
#include "game/hud/PlayerRankingHUD.h"
#include "game/hud/ProgressFeedbacksHUD.h"
#include "game/hud/ProgressionSpeedRunHUD.h"
#include "game/hud/RemainingTimeAlertHUD.h"
#include "game/hud/RetryScreen.h"
#include "game/hud/StageProgressionEndGameScreens.h"
#include "game/hud/StageProgressionPregameScreen.h"
#include "game/hud/UIRealTimeRanking.h"
#include "game/hud/UITimelineTracks.h"
#include "game/hud/UITimer.h"

namespace game {

static constexpr int AfterCamera = 10;  // what follows the world moves when the camera has

static void RegisterConfigs() {
  Register<GameHudConfig>("GameHudConfig");
  Register<GoalHudConfig>("GoalHudConfig");
  Register<JoystickConfig>("JoystickConfig");
  Register<EatableObjectHintConfig>("EatableObjectHintConfig");
  Register<EmojisConfig>("EmojisConfig");
  Register<SizeProgressionConfig>("SizeProgressionConfig");
  Register<KillingStreakConfig>("KillingStreakConfig");
  Register<SocialConfig>("SocialConfig");
  Register<UnifyEndGameScreenConfig>("UnifyEndGameScreenConfig");
}

static void RegisterGoals() {
  Register<BaseMissionView>("BaseMissionView");
  Register<MissionView>("MissionView");
  Register<PercentGoalView>("PercentGoalView");
  Register<MissionsHUD>("MissionsHUD");
  Register<GoalReminderHUD>("GoalReminderHUD");
  Register<LevelHUD>("LevelHUD");
  Register<PregameGoalView>("PregameGoalView");
  Register<StageProgressionPregameScreen>("StageProgressionPregameScreen");
}

static void RegisterFeedback() {
  Register<FloatingTextFeedback>("FloatingTextFeedback", AfterCamera);
  Register<FloatingScoreFeedback>("FloatingScoreFeedback", AfterCamera);
  Register<FloatingCurrencyFeedback>("FloatingCurrencyFeedback", AfterCamera);
  Register<FloatingProgressFeedback>("FloatingProgressFeedback", AfterCamera);
  Register<FloatingEmojiFeedback>("FloatingEmojiFeedback", AfterCamera);
  Register<CollectedHUD>("CollectedHUD");
  Register<UICountdown>("UICountdown");
  Register<UIRealTimeRankingBattleRoyale>("UIRealTimeRankingBattleRoyale");
  Register<UIRealTimeRankingElement>("UIRealTimeRankingElement");
  Register<UIRealTimeRankingTimer>("UIRealTimeRankingTimer");
  Register<UITimer>("UITimer");
  Register<FloatingTextHUD>("FloatingTextHUD");
  Register<KillsVisualsSettings>("KillsVisualsSettings");
  Register<KillTextDisplayer>("KillTextDisplayer");
  Register<KillCounterHUD>("KillCounterHUD");
  Register<UIEventEatChest>("UIEventEatChest");
  Register<UIEventScore>("UIEventScore");
  Register<UIEventChest>("UIEventChest");
  Register<KillHUD>("KillHUD");
  Register<KillingStreakHUD>("KillingStreakHUD");
}

static void RegisterHoles() {
  Register<PlayerInfoViewWorldPositionTracker>("PlayerInfoViewWorldPositionTracker", AfterCamera);
  Register<PlayerInfoView>("PlayerInfoView");
  Register<PlayerInfoHUD>("PlayerInfoHUD");
  Register<UIIndicator>("UIIndicator");
  Register<IndicatorsHUD>("IndicatorsHUD");
  Register<ImprovedUiRealtimeRankingElementView>("ImprovedUiRealtimeRankingElementView");
  Register<PlayerRankingHUD>("PlayerRankingHUD");
  Register<PlayerRankingTimerHUD>("PlayerRankingTimerHUD");
  Register<PlayersCounterHUD>("PlayersCounterHUD");
}

static void RegisterDecoration() {
  Register<QualityVFXAdapter>("QualityVFXAdapter");
  Register<RotatingPowerupAnimation>("RotatingPowerupAnimation");
  Register<SpriteColorCycler>("SpriteColorCycler");
  Register<UIRawImageTextureOffsetAnim>("UIRawImageTextureOffsetAnim");
  Register<UIRotateImage>("UIRotateImage");
  Register<EffectRotateCurve>("EffectRotateCurve");
  Register<LookingGlassView>("LookingGlassView");
  Register<NicknameGenerator>("NicknameGenerator");
}

static void RegisterGuidance() {
  Register<GoalReminderService>("GoalReminderService");
  Register<EatableObjectHintServiceData>("EatableObjectHintServiceData");
  Register<EatableObjectHintService>("EatableObjectHintService");
  Register<EmojisServiceData>("EmojisServiceData");
  Register<EmojisService>("EmojisService");
  Register<ProgressFeedbacksHUD>("ProgressFeedbacksHUD");
  Register<ActiveBoostersView>("ActiveBoostersView");
  Register<PlayerAttackHUDShownSignal>("PlayerAttackHUDShownSignal");
  Register<PlayerAttackGameHUD>("PlayerAttackGameHUD");
  Register<PlayerAttackHeaderHUD>("PlayerAttackHeaderHUD");
  Register<TimedNoAdsHUD>("TimedNoAdsHUD");
  Register<OutOfBoundsHUD>("OutOfBoundsHUD");
  Register<NoticePlace>("NoticePlace");
}

static void RegisterResults() {
  Register<EndGameScreen>("EndGameScreen");
  Register<CanvasGroupFadeClip>("CanvasGroupFadeClip");
  Register<CanvasGroupFadeTrack>("CanvasGroupFadeTrack");
  Register<PositionPlayableClip>("PositionPlayableClip");
  Register<PositionPlayableTrack>("PositionPlayableTrack");
  Register<ScalePlayableClip>("ScalePlayableClip");
  Register<ScalePlayableTrack>("ScalePlayableTrack");
  Register<GameOverSpecialMapScreen>("GameOverSpecialMapScreen");
  Register<ImprovedUiTimeOutRankingView>("ImprovedUiTimeOutRankingView");
  Register<BasicPregameScreen>("BasicPregameScreen");
  Register<ProgressionSpeedRunHUD>("ProgressionSpeedRunHUD");
  Register<BattleRoyaleGameOverScreen>("BattleRoyaleGameOverScreen");
  Register<SpeedRunGameOverScreen>("SpeedRunGameOverScreen");
  Register<ContinueOfferHoleEscapeLostRewardView>("ContinueOfferHoleEscapeLostRewardView");
  Register<ContinueOfferScreen>("ContinueOfferScreen");
  Register<GameUIService>("GameUIService");
  Register<MatchRewardsView>("MatchRewardsView");
  Register<LostLevelTitle>("LostLevelTitle");
  Register<StageProgressionEndGameFailedScreen>("StageProgressionEndGameFailedScreen");
  Register<StageProgressionEndGameSucceedScreen>("StageProgressionEndGameSucceedScreen");
  Register<LootResultView>("LootResultView");
  Register<StageProgressionEndGameSucceedScreen_Stars>("StageProgressionEndGameSucceedScreen_Stars");
  Register<RetryScreen>("RetryScreen");
}

void RegisterHud() {
  RegisterConfigs();
  RegisterResults();
  Register<GameHudServiceSettings>("GameHudServiceSettings");
  Register<GameHudService>("GameHudService");
  Register<IHudElement>("IHudElement");
  Register<HudElementBase>("HudElementBase");
  Register<BaseGameHud>("BaseGameHud");
  Register<GameHud>("GameHud");
  Register<BattleRoyaleGameHud>("BattleRoyaleGameHud");
  Register<SpeedRunGameHud>("SpeedRunGameHud");
  Register<JoystickHUD>("JoystickHUD");
  Register<GameTimeHUD>("GameTimeHUD");
  Register<GameTimeHUD_Reviewed>("GameTimeHUD_Reviewed");
  Register<FinalRemainingTimeHUD>("FinalRemainingTimeHUD");
  Register<ChronometerUIController>("ChronometerUIController");
  Register<ChronometerHUD>("ChronometerHUD");
  Register<RemainingTimeAlertHUD>("RemainingTimeAlertHUD");
  RegisterGoals();
  RegisterFeedback();
  RegisterHoles();
  RegisterDecoration();
  RegisterGuidance();
  Register<InGameUIConfig>("InGameUIConfig");
  Register<LiveOpsGameplayHUD>("LiveOpsGameplayHUD");
  Register<LiveOpsGameplayItemCounter>("LiveOpsGameplayItemCounter");
  Register<HoleVFXMoreTimeText>("HoleVFXMoreTimeText");
}

}  // namespace game
