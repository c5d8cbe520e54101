#pragma once
#include "game/ui/UIStateModifiers.h"

namespace game {

// Named looks of an interface object. The first is the default, and every other one only says what differs from it.
class UIStateToggle : public Component {
public:
  struct State {
    std::string StateId;
    std::vector<ObjectActivationModifier> ObjectsToShowOrHide;
    std::vector<ComponentEnabledModifier> ComponentsToEnableOrDisable;
    std::vector<RectTransformModifier> RectTransformsToChange;
    std::vector<GraphicColorModifier> GraphicColorsToChange;
    std::vector<ImageSpriteModifier> SpritesToChange;
    std::vector<UIEffectModifier> UIEffectsToChange;
    std::vector<UIColorRampModifier> UIColorRampsToChange;
    std::vector<LocalizedTextModifier> LocalizedTextsToChange;
    bool HasObject(const Ref<SceneObject>& target) const;
    bool HasComponent(const Ref<Component>& target) const;
    void Apply() const;
    void Describe(Fields&);

  private:
    void TakeShortLists(Fields&);
  };
  std::vector<State> UIStates;

  UIStateToggle();
  const std::string& CurrentState() const { return m_currentState; }  // the one asked for last
  std::string DefaultState() const { return UIStates.empty() ? "" : UIStates[0].StateId; }
  void SetState(std::string stateId);  // one that doesn't exist changes no look
  void SetStateByIndex(int index);
  void SelectDefaultState();
  bool HasState(std::string_view stateId) const { return GetState(stateId); }
  const State* GetState(std::string_view stateId) const;  // nullptr: there is none
  const State* GetStateByIndex(int index) const;
  const State* GetDefaultState() const { return GetStateByIndex(0); }

  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  void Apply(const State&) const;
  bool m_resetOnDisable = false;
  std::string m_currentState;
};

}  // namespace game
