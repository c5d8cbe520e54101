#pragma once

namespace game {

// A developer's number of solver iterations. It counts from the next start on.
struct PhysicsSettingsPrefs {
  static constexpr const char *OverridePhysicsSettingsEnabledKey = "PhysicsSettings.OverrideEnabled",
                              *DefaultSolverIterationsKey = "PhysicsSettings.DefaultSolverIterations";
  static bool OverridePhysicsSettingsEnabled();
  static void SetOverridePhysicsSettingsEnabled(bool);
  static int OverrideDefaultSolverIterations();
  static void SetOverrideDefaultSolverIterations(int);
  static void ApplyOverridePhysicsSettingsIfEnabled();
};

}  // namespace game
