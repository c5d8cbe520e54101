#include "engine/ui/Toggle.h"

namespace engine {

void Toggle::Describe(Fields& fields) {
  fields(NAMED(mark));
  ValueControl::Describe(fields);
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) SetValue(!Value());
}

void Toggle::ShowValue() {
  if (mark) mark->object->SetActive(Value());
}

}  // namespace engine
