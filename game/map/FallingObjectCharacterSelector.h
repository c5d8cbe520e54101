#pragma once
#include "game/feel/GameplayArtStyleConfig.h"
#include "game/map/MovableManager.h"
#include "game/system/AddressablesService.h"

namespace game {

// Who stands for the people of a map, by art style. Addresses, so that only one style is loaded.
class FallingObjectCharacterSourceSettings : public Asset {
public:
  struct FallingObjectCharacterStaticCategoryContent {
    std::string categoryName;
    std::vector<std::string> models;
    void Describe(Fields& f) { f(NAMED(categoryName))(NAMED(models)); }
  };
  struct FallingObjectCharacterAnimationTypeItem {
    std::vector<std::string> movables;
    std::vector<FallingObjectCharacterStaticCategoryContent> staticsCategory;
    void Describe(Fields& f) { f(NAMED(movables))(NAMED(staticsCategory)); }
  };
  OrderedMap<std::string, FallingObjectCharacterAnimationTypeItem> fallingObjectsCharacterSources;
  const FallingObjectCharacterAnimationTypeItem* Find(HumanCharacterAnimationTypes) const;  // else the previous models; nullptr: neither
  void Describe(Fields& f) override { f(NAMED(fallingObjectsCharacterSources)); }
};

// Loads the people of the chosen style, lets them walk, and puts the standing ones in their places.
class FallingObjectCharacterSelector : public Component {
public:
  struct SpawnPoints {
    std::string categoryName;
    std::vector<Ref<Transform>> points;
    void Describe(Fields& f) { f(NAMED(categoryName))(NAMED(points)); }
  };
  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override {
    f(NAMED(m_movableManager))(NAMED(m_characterStaticSpawnPoints))(NAMED(m_fallingObjectCharacterSourceSettings));
  }

private:
  using Item = FallingObjectCharacterSourceSettings::FallingObjectCharacterAnimationTypeItem;
  Task<> Run(Item);
  Task<bool> LoadMovableCharacters(Item);
  Task<> LoadAndInstantiatePrespawnCharacters(Item);
  Ref<MovableManager> m_movableManager;
  std::vector<SpawnPoints> m_characterStaticSpawnPoints;
  Ref<FallingObjectCharacterSourceSettings> m_fallingObjectCharacterSourceSettings;
  Ptr<AddressablesService> m_addressablesService;
  std::vector<std::string> m_loaded;
};

}  // namespace game
