#include "game/ui/UIServiceSettings.h"

#include "game/ui/UIRoot.h"
#include "game/ui/UIScreensDatabase.h"

namespace game {

void UIServiceSettings::Describe(Fields& fields) { fields(NAMED(UIRootTemplate))(NAMED(ScreenDatabases)); }

}  // namespace game
