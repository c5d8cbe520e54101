#include "game/ui/UIStateToggle.h"

#include <algorithm>

namespace game {

template <class List, class T> static bool Aims(const List& modifiers, const T& target) {
  return std::any_of(modifiers.begin(), modifiers.end(), [&](const auto& one) { return one.Target == target; });
}

bool UIStateToggle::State::HasObject(const Ref<SceneObject>& target) const { return Aims(ObjectsToShowOrHide, target); }
bool UIStateToggle::State::HasComponent(const Ref<Component>& target) const { return Aims(ComponentsToEnableOrDisable, target); }

void UIStateToggle::State::Apply() const {
  const auto apply = [](const auto& modifiers) {
    for (const auto& modifier : modifiers) modifier.Apply();
  };
  apply(ObjectsToShowOrHide);
  apply(ComponentsToEnableOrDisable);
  apply(RectTransformsToChange);
  apply(GraphicColorsToChange);
  apply(SpritesToChange);
  apply(UIEffectsToChange);
  apply(UIColorRampsToChange);
  apply(LocalizedTextsToChange);
}

// Content may also just list what a state shows and hides.
void UIStateToggle::State::TakeShortLists(Fields& fields) {
  std::vector<Ref<SceneObject>> ObjectsToShow, ObjectsToHide;
  std::vector<Ref<Component>> ComponentsToEnable, ComponentsToDisable;
  fields(NAMED(ObjectsToShow))(NAMED(ObjectsToHide))(NAMED(ComponentsToEnable))(NAMED(ComponentsToDisable));
  const auto take = [](const auto& targets, auto& modifiers, bool on) {
    for (const auto& target : targets)
      if (target && !Aims(modifiers, target)) modifiers.push_back({target, on});
  };
  take(ObjectsToShow, ObjectsToShowOrHide, true);
  take(ObjectsToHide, ObjectsToShowOrHide, false);
  take(ComponentsToEnable, ComponentsToEnableOrDisable, true);
  take(ComponentsToDisable, ComponentsToEnableOrDisable, false);
}

void UIStateToggle::State::Describe(Fields& fields) {
  fields(NAMED(StateId))(NAMED(ObjectsToShowOrHide))(NAMED(ComponentsToEnableOrDisable))(NAMED(RectTransformsToChange));
  fields(NAMED(GraphicColorsToChange))(NAMED(SpritesToChange))(NAMED(UIEffectsToChange))(NAMED(UIColorRampsToChange));
  fields(NAMED(LocalizedTextsToChange));
  TakeShortLists(fields);
}

UIStateToggle::UIStateToggle() { UIStates.push_back({.StateId = "Default"}); }

const UIStateToggle::State* UIStateToggle::GetState(std::string_view stateId) const {
  const auto found = std::find_if(UIStates.begin(), UIStates.end(), [&](const State& state) { return state.StateId == stateId; });
  return found == UIStates.end() ? nullptr : &*found;
}

const UIStateToggle::State* UIStateToggle::GetStateByIndex(int index) const {
  return index >= 0 && index < int(UIStates.size()) ? &UIStates[index] : nullptr;
}

void UIStateToggle::SetState(std::string stateId) {
  if (UIStates.empty()) return;
  m_currentState = std::move(stateId);
  const State* state = GetState(m_currentState);
  if (!IsEnabled() || !state) return;
  if (state != GetDefaultState()) Apply(*GetDefaultState());
  Apply(*state);
}

void UIStateToggle::SetStateByIndex(int index) {
  if (const State* state = GetStateByIndex(index)) SetState(state->StateId);
}

void UIStateToggle::SelectDefaultState() {
  if (!UIStates.empty() && m_currentState != DefaultState()) SetStateByIndex(0);
}

// What only other states speak of becomes the opposite of what they ask.
void UIStateToggle::Apply(const State& state) const {
  for (const State& other : UIStates) {
    if (&other == &state) continue;
    for (const ObjectActivationModifier& modifier : other.ObjectsToShowOrHide)
      if (!state.HasObject(modifier.Target)) modifier.Revert();
    for (const ComponentEnabledModifier& modifier : other.ComponentsToEnableOrDisable)
      if (!state.HasComponent(modifier.Target)) modifier.Revert();
  }
  state.Apply();
}

void UIStateToggle::OnDisabled() {
  if (m_resetOnDisable) SelectDefaultState();
}

void UIStateToggle::Describe(Fields& fields) { fields(NAMED(UIStates))(NAMED(m_resetOnDisable))(NAMED(m_currentState)); }

}  // namespace game
