#pragma once
#include <string>
#include <vector>

#include "engine/render/Sprite.h"

namespace game {
using namespace engine;

struct CountrySettings {
  std::string Name, Code;  // "United States", "US"
  Ref<Sprite> Flag;
  bool Randomizable = false;  // simulated opponents may come from there
  void Describe(Fields&);
};

class CountryFlagsModel : public Asset {
public:
  Ref<Sprite> DefaultFlag;
  std::vector<CountrySettings> Countries;
  Ref<Sprite> GetCountryFlag(std::string_view code) const;
  Ref<Sprite> GetRandomCountryFlag() const;
  void Describe(Fields&) override;
};

}  // namespace game
