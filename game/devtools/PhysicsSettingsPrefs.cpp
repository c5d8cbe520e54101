/*
 * Keeps a developer's solver iteration override in the preferences and copies it to the physics
 * engine on request. The setters only store.
 */
#include "game/devtools/PhysicsSettingsPrefs.h"

#include <algorithm>

#include "engine/device/Preferences.h"
#include "engine/physics/Physics.h"

namespace game {
using namespace engine;

bool PhysicsSettingsPrefs::OverridePhysicsSettingsEnabled() { return Preferences::GetInt(OverridePhysicsSettingsEnabledKey) == 1; }
void PhysicsSettingsPrefs::SetOverridePhysicsSettingsEnabled(bool enabled) {
  Preferences::Set(OverridePhysicsSettingsEnabledKey, int(enabled));
}
int PhysicsSettingsPrefs::OverrideDefaultSolverIterations() { return Preferences::GetInt(DefaultSolverIterationsKey, 6); }
void PhysicsSettingsPrefs::SetOverrideDefaultSolverIterations(int count) { Preferences::Set(DefaultSolverIterationsKey, count); }

void PhysicsSettingsPrefs::ApplyOverridePhysicsSettingsIfEnabled() {
  // The setter accepts any number, so the lower limit is applied here: a stored 0 or -3 becomes 1.
  // With the override off, the engine's value isn't touched.
  if (OverridePhysicsSettingsEnabled()) Physics::solverIterations = std::max(1, OverrideDefaultSolverIterations());
}

}  // namespace game
