#pragma once
#include "game/meta/BiomesService.h"
#include "game/system/ServicesInstaller.h"

namespace game {

// The services that live for the whole run, in three waves.
class GlobalServicesInstaller : public ServicesInstaller {
public:
  ContainerScope Scope() const override { return ContainerScope::Global; }
  void Init() { m_services = ServiceLocator::GenerateContainer(*this); }
  void InstallCoreServices();                  // nothing but the program is there
  void InstallBrindleDependantServices();      // remote configuration is loaded
  void InstallPersistenceDependantServices();  // the game's counters are ready

private:
  void SetUpClock();
  BiomesVisualsSettingsDictionary BiomesVisuals() const;
  void AddQuality();
};

}  // namespace game
