#pragma once
#include "game/publisher/Debugger.h"

namespace game {

// A group of cheats, for one feature. Made anew each time the panel is shown.
class CheatDebugPanelFoldout : public Object {
public:
  const std::string Id, DisplayName, IconId;  // IconId empty: it has none
  void Setup(debugger::Screen&);
  bool IsFolded() const;  // remembered; at first it is
  void SetFolded(bool) const;
  static std::vector<std::vector<Ptr<CheatDebugPanelFoldout>>> All();  // in the panel's order, a line between two lists

protected:
  static constexpr const char* NotInCohort = "Feature is not enabled in this cohort. Please change your cohort to see the cheats.";
  using ButtonsRow = std::vector<std::pair<std::string, std::function<void()>>>;
  CheatDebugPanelFoldout(std::string id, std::string displayName, std::string iconId)
      : Id(std::move(id)), DisplayName(std::move(displayName)), IconId(std::move(iconId)) {}
  virtual void OnSetup(debugger::Screen&) = 0;  // adds its widgets
  virtual void OnFolded(bool) {}
  static Ref<debugger::DebugButtonWithInputField> AddButtonsRow(debugger::Screen&, const ButtonsRow&);
  template <class T> static Ref<T> InstantiateCustomWidget(debugger::Screen& screen, const Ref<SceneObject>& original) {
    return original ? screen.Assign(Instantiate(original)->Get<T>()) : Ref<T>();
  }

private:
  std::string IsFoldedPrefsKey() const { return "CheatDebugPanelFoldout." + Id + ".IsFolded"; }
};

}  // namespace game
