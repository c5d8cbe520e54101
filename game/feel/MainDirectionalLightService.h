#pragma once
#include "engine/render/Light.h"
#include "game/core/IService.h"

namespace game {

// Knows the map's sun.
class MainDirectionalLightService : public Object, public virtual IService {
public:
  void RegisterDirectionalLight(Ref<Light> directionalLight);
  Ref<Light> MainDirectionalLight() const;  // none is told
  void ChangeMainDirectionalLightIntensity(float intensity, float duration);
  void Dispose() override;

private:
  Ref<Light> m_mainDirectionalLight;
};

class RegisterMainDirectionalLight : public Component {  // tells the service of it
public:
  void OnCreated() override;
  void Describe(Fields&) override;

private:
  Ref<Light> m_mainDirectionalLight;
};

}  // namespace game
