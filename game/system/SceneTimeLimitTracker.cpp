/*
 * Waits out the time limit once after the start, then sends one event named after the scene active
 * at that moment: "Home" gives "home_timeout".
 */
#include "game/system/SceneTimeLimitTracker.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Wait.h"
#include "engine/scene/Scene.h"
#include "game/system/Brindle.h"

namespace game {

void SceneTimeLimitTracker::OnStarted() { Start(*this, Track()); }

Routine SceneTimeLimitTracker::Track() {
  co_await Delay(sceneTimeLimitInSeconds);
  Brindle::TrackCustomEvent(ToLower(Scenes::Active()->name) + "_timeout");
}

}  // namespace game
