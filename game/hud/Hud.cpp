#include "game/hud/Hud.h"

#include "game/hud/ChronometerHUD.h"
#include "game/hud/GameHudService.h"
#include "game/hud/GameTimeHUD.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/JoystickHUD.h"
#include "game/hud/KeepGoingScreen.h"
#include "game/hud/MatchHud.h"
#include "game/hud/RemainingTimeAlertHUD.h"

namespace game {

static void RegisterConfigs() {
  Register<GameHudConfig>("GameHudConfig");
  Register<GoalHudConfig>("GoalHudConfig");
  Register<JoystickConfig>("JoystickConfig");
  Register<EatableObjectHintConfig>("EatableObjectHintConfig");
  Register<EmojisConfig>("EmojisConfig");
  Register<SizeProgressionConfig>("SizeProgressionConfig");
  Register<UnifyEndGameScreenConfig>("UnifyEndGameScreenConfig");
  Register<VFXConfig>("VFXConfig");
}

void RegisterHud() {
  RegisterConfigs();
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
  Register<MatchHud>("MatchHud");
  Register<KeepGoingScreen>("KeepGoingScreen");
  Register<FeverTimeScreen>("FeverTimeScreen");
  Register<BonusLevelScreen>("BonusLevelScreen");
  Register<FeverTimeOverlay>("FeverTimeOverlay");
}

}  // namespace game
