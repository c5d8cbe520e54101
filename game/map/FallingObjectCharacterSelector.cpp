/*
 * Swaps in the people of the art style chosen by remote config. OnCreated finds the style's item,
 * turns off the movable manager's AutoInitialize and starts Run, which loads the walking people
 * first and turns to the standing ones only if that succeeded. The addresses gather in m_loaded,
 * which OnDestroyed hands back to the service.
 */
#include "game/map/FallingObjectCharacterSelector.h"

#include "engine/base/Random.h"
#include "game/core/ServiceLocator.h"
#include "game/system/ABTestLoader.h"

namespace game {

const FallingObjectCharacterSourceSettings::FallingObjectCharacterAnimationTypeItem* FallingObjectCharacterSourceSettings::Find(
    HumanCharacterAnimationTypes type) const {
  // In the order of the enum's values: 1 looks up NewModelsWithAnimators, while 3 or more is out
  // of range and takes PreviousModels.
  static constexpr const char* Names[] = {"PreviousModels", "NewModelsWithAnimators", "NewModelsWithBoneTextureAnimations"};
  const size_t index = size_t(type);
  const auto* item = index < std::size(Names) ? fallingObjectsCharacterSources.Find(Names[index]) : nullptr;
  return item ? item : fallingObjectsCharacterSources.Find(Names[0]);
}

void FallingObjectCharacterSelector::OnCreated() {
  m_addressablesService = ServiceLocator::FindGlobal<AddressablesService>();
  const Item* item = m_fallingObjectCharacterSourceSettings
                         ? m_fallingObjectCharacterSourceSettings->Find(
                               ABTestLoader::GetRemoteConfig<GameplayArtStyleConfig>()->HumanCharacterAnimationTypes)
                         : nullptr;
  if (!item || !m_addressablesService) return;  // the map keeps the people that it names itself
  m_movableManager->AutoInitialize = false;
  Start(Run(*item));
}

Task<> FallingObjectCharacterSelector::Run(Item item) {
  if (co_await LoadMovableCharacters(item)) Start(LoadAndInstantiatePrespawnCharacters(item));
}

Task<bool> FallingObjectCharacterSelector::LoadMovableCharacters(Item item) {
  const Token life = Lifetime();
  const auto isPeople = [](const MovableSet& set) { return set.Type() == MovableSet::SetType::People; };
  if (std::none_of(m_movableManager->movableSets.begin(), m_movableManager->movableSets.end(), isPeople)) co_return true;
  std::vector<Ref<SceneObject>> people;
  for (const std::string& address : item.movables) {
    // Noted before the wait, so that the address is handed back even if the object is destroyed
    // while the asset still loads.
    m_loaded.push_back(address);
    const Ref<SceneObject> person = co_await m_addressablesService->LoadAssetAsync<SceneObject>(address, life);
    // One failure gives up the whole list; the set keeps its former prefabs, as they are replaced
    // only after the loop.
    if (!person) co_return false;
    people.push_back(person);
  }
  // The check at the top makes sure that a set is found. If there are several, only the first gets
  // the new people.
  std::find_if(m_movableManager->movableSets.begin(), m_movableManager->movableSets.end(), isPeople)->movablePrefabs = people;
  m_movableManager->UpdateReferences();
  co_return true;
}

Task<> FallingObjectCharacterSelector::LoadAndInstantiatePrespawnCharacters(Item item) {
  const Token life = Lifetime();
  OrderedMap<std::string, std::vector<Ref<SceneObject>>> models;
  for (const auto& category : item.staticsCategory) {
    models[category.categoryName];
    for (const std::string& address : category.models) {
      m_loaded.push_back(address);
      const Ref<SceneObject> model = co_await m_addressablesService->LoadAssetAsync<SceneObject>(address, life);
      if (!model) co_return;
      models[category.categoryName].push_back(model);
    }
  }
  for (const SpawnPoints& places : m_characterStaticSpawnPoints) {
    const std::vector<Ref<SceneObject>>* found = models.Find(places.categoryName);
    if (!found || found->empty()) continue;
    for (const Ref<Transform>& point : places.points) {
      // The upper bound is not drawn: with 3 models the index is 0, 1 or 2.
      const Ref<SceneObject> one = Instantiate((*found)[Random::Range(0, int(found->size()))], {.parent = point});
      // Clears the pose that the prefab brings, so the model stands just as its point does.
      one->transform->SetLocalPosition(Vec3(0));
      one->transform->SetLocalRotation(glm::identity<Quat>());
      one->transform->SetLocalScale(Vec3(1));
    }
  }
}

void FallingObjectCharacterSelector::OnDestroyed() {
  if (m_addressablesService) m_addressablesService->UnloadAssets(m_loaded);
}

}  // namespace game
