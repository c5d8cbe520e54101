#include "engine/ui/Button.h"

namespace engine {

void Button::Describe(Fields& fields) {
  fields(NAMED(clicked));
  Selectable::Describe(fields);
  fields.Operation<&Button::Click>("Click");
}

void Button::Click() { clicked.Raise(); }

void Button::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) Click();
}

}  // namespace engine
