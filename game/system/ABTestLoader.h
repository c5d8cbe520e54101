#pragma once
#include <map>
#include <vector>

#include "engine/scene/Type.h"
#include "game/core/Singleton.h"

namespace game {

// Keeps every remote configuration for the run. They are shared: read them only.
class ABTestLoader : public SingletonMBNotDestroyable<ABTestLoader> {
public:
  template <class T> static Ptr<T> GetRemoteConfig() { return Configs(TypeOf<T>()).front().template As<T>(); }
  template <class T> static std::vector<Ptr<T>> GetRemoteMultiInstanceConfig();
  static void LoadAllConfigs();  // all that are configured, so that errors are told at the start; the others load when somebody asks

private:
  static const std::vector<Ptr<Object>>& Configs(const Type&);
  void OnInitialize() override;
};

template <class T> std::vector<Ptr<T>> ABTestLoader::GetRemoteMultiInstanceConfig() {
  std::vector<Ptr<T>> configs;
  for (const Ptr<Object>& config : Configs(TypeOf<T>())) configs.push_back(config.As<T>());
  return configs;
}

}  // namespace game
