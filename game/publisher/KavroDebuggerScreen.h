/*
 * The debugger's page for the advert network; it asks for a new setup whenever shown, as its
 * values are read then.
 */
#pragma once
#include "game/publisher/Debugger.h"

namespace game {

class KavroDebuggerScreen : public CustomDebugger {
public:
  bool ReSetupScreenOnShown() const override { return true; }
  std::string GetTitle() const override { return "KAVRO Debugger"; }
  int GetOrderIndex() const override { return 0; }
  void SetupScreen(debugger::Screen&) override;
};

}  // namespace game
