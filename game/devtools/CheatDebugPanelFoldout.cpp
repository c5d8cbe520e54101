/*
 * Makes the groups of cheats in the panel's order and builds the section of each one. Setup opens
 * a section as it was last left, lets the derived class add its widgets through OnSetup, and
 * closes it. Folding or unfolding a section later is written to the preferences and passed on to
 * OnFolded.
 */
#include "game/devtools/CheatDebugPanelFoldout.h"

#include "engine/device/Preferences.h"
#include "engine/ui/Image.h"
#include "game/devtools/CheatDebugPanel.h"
#include "game/devtools/CheatDebugPanelFoldout_ForcedConditions.h"
#include "game/devtools/CheatDebugPanelFoldout_Gameplay.h"
#include "game/devtools/CheatDebugPanelFoldout_Tutorial.h"
#include "game/devtools/EconomyCheats.h"
#include "game/devtools/LiveOpsCheats.h"
#include "game/devtools/MatchCheats.h"
#include "game/devtools/MetaCheats.h"
#include "game/devtools/ProgressCheats.h"
#include "game/devtools/TechCheats.h"

namespace game {

// The list keeps the order of the type arguments, which is therefore the order on the screen.
template <class... Foldouts> static std::vector<Ptr<CheatDebugPanelFoldout>> Group() { return {Make<Foldouts>()...}; }

// A new foldout shows up only once its type is named here, and it needs a constructor without
// arguments.
std::vector<std::vector<Ptr<CheatDebugPanelFoldout>>> CheatDebugPanelFoldout::All() {
  return {
      Group<CheatDebugPanelFoldout_Progress, CheatDebugPanelFoldout_Currencies, CheatDebugPanelFoldout_ForcedConditions>(),
      Group<CheatDebugPanelFoldout_Perks, CheatDebugPanelFoldout_WinStreakBonus, CheatDebugPanelFoldout_LootLair,
            CheatDebugPanelFoldout_Revenge>(),
      Group<CheatDebugPanelFoldout_Gameplay, CheatDebugPanelFoldout_StarResults, CheatDebugPanelFoldout_BoostersAndPowerups,
            CheatDebugPanelFoldout_Bots>(),
      Group<CheatDebugPanelFoldout_PlayerAttack, CheatDebugPanelFoldout_HoleEscape, CheatDebugPanelFoldout_LevelRace,
            CheatDebugPanelFoldout_DailyRewards, CheatDebugPanelFoldout_Tutorial, CheatDebugPanelFoldout_Map4X>(),
      Group<CheatDebugPanelFoldout_LiveOps, CheatDebugPanelFoldout_Offers>(),
      Group<CheatDebugPanelFoldout_Tech, CheatDebugPanelFoldout_Timers, CheatDebugPanelFoldout_Music,
            CheatDebugPanelFoldout_LocalNotifications>(),
  };
}

bool CheatDebugPanelFoldout::IsFolded() const { return Preferences::GetInt(IsFoldedPrefsKey(), 1) != 0; }
// The key is built from Id, so changing an Id forgets the remembered state, while DisplayName can
// change freely.
void CheatDebugPanelFoldout::SetFolded(bool folded) const { Preferences::Set(IsFoldedPrefsKey(), int(folded)); }

void CheatDebugPanelFoldout::Setup(debugger::Screen& screen) {
  // OpenFoldout takes whether the section is shown, the opposite of what is stored.
  const Ref<debugger::DebugHideableSection> section = screen.OpenFoldout(DisplayName, !IsFolded());
  if (!IconId.empty()) {
    const Ref<Transform> icon = section->object->transform->FindChild("Title/Icon");
    icon->Get<Image>()->sprite = CheatDebugPanel::Settings()->GetIcon(IconId);
    icon->object->SetActive(true);
  }
  // The handler holds a counted pointer to the foldout, because the lists made by All are gone
  // once the panel has been set up, and the section can still be folded after that.
  section->OnShownStateChanged.Add(section.Get(), [self = Ptr<CheatDebugPanelFoldout>(this)](Ref<debugger::DebugHideableSection> changed) {
    self->SetFolded(!changed->IsShown());
    self->OnFolded(!changed->IsShown());
  });
  Guard("the cheats of " + DisplayName, [&] { OnSetup(screen); });
  screen.CloseFoldout();
}

// Only the first button is made by the screen; the others are copies of it under the same parent.
// Three entries give one made button and two copies, and the row returned belongs to the first.
Ref<debugger::DebugButtonWithInputField> CheatDebugPanelFoldout::AddButtonsRow(debugger::Screen& screen, const ButtonsRow& buttons) {
  if (buttons.empty()) return {};
  const Ref<debugger::DebugButtonWithInputField> row = screen.Button(buttons[0].first, buttons[0].second);
  const Ref<SceneObject> first = row->Button()->object;
  for (size_t i = 1; i < buttons.size(); ++i) {
    const Ref<SceneObject> next = Instantiate(first, {.parent = first->transform->Parent()});
    next->name = buttons[i].first + " Button";
    next->GetBelow<Text>(true)->text = buttons[i].first;
    // Emptied before the copy's own action is added, so that it can't run the first button's
    // action too.
    next->Get<Button>()->clicked = {};
    // An entry without an action still gets its button, with nothing added to its click.
    if (buttons[i].second) next->Get<Button>()->clicked.Add(next.Get(), buttons[i].second);
  }
  return row;
}

}  // namespace game
