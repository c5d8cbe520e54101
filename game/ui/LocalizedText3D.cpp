/*
 * Passes the translated text to the Text3D beside it, and drops it when there is none.
 */
#include "game/ui/LocalizedText3D.h"

#include "game/ui/Text3D.h"

namespace game {

void LocalizedText3D::Write(std::string text) {
  if (const Ref<Text3D> shown = Get<Text3D>()) shown->SetText(std::move(text));
}

}  // namespace game
