#pragma once
#include "engine/scene/SceneObject.h"
#include "game/economy/RefillableResourceService.h"

namespace game {

class SignalService;
struct AppExitWhilePlayingSagaMapSignal;
struct GameFinishedSignal;

struct LivesSystemConfig : RefillableResourceConfig {
  int ExtraLivesFirstSession = 0;  // above the cap
  void Describe(Fields&) override;
};

struct EnergySystemConfig : RefillableResourceConfig {
  int ExtraInFirstSession = 0;  // above the cap
  void Describe(Fields&) override;
};

bool IsInPlay(ResourceType);  // false: what it is for is switched off, so it is neither shown nor sold nor given

// What lives and energy have in common.
class RefillableSystem : public Object, public virtual IService, public IRefillableData {
public:
  bool IsActive() const { return m_config->IsActive; }
  bool HasRVCost() const override;
  Ptr<IReward> RefillCost() const override;
  Ptr<IReward> RefillReward() const override;
  void Process();  // at the start of the run: what came back meanwhile, or the first units
  Ptr<IReward> GetRefillCost() const;
  std::vector<Ptr<IReward>> GetConfigRefillCosts() const;
  std::optional<Duration> GetTimeToRefillAll() const { return m_refillableResourceService->GetTimeToFullRefill(m_type); }
  void DEBUG_REFILL();

protected:
  RefillableSystem(ResourceType, int extraFirst, Ptr<RefillableResourceConfig>, Ptr<InventoryService>, Ptr<RefillableResourceService>);
  int Balance() const;
  void Add(InventoryTransaction&, int amount, bool aboveMaxCap);
  bool Remove(InventoryTransactionPlacement, const std::string& subplacement, const std::string& placementId, int amount);  // false: empty
  virtual void AddListeners() {}
  void OnResourceRemoved(ResourceType);  // the player is reminded when all have come back
  const ResourceType m_type;
  const int m_extraFirst;
  const Ptr<RefillableResourceConfig> m_config;
  Ptr<InventoryService> m_inventoryService;
  Ptr<RefillableResourceService> m_refillableResourceService;
  Ptr<IReward> m_refillCost;
  bool m_listenersAdded = false;
};

// A level that is lost, or left in the middle, costs a life.
class LivesSystemService : public RefillableSystem {
public:
  static constexpr ResourceType Type = ResourceType::Lives;
  LivesSystemService(Ptr<InventoryService>, Ptr<RefillableResourceService>, Ptr<SignalService>, Ptr<LivesSystemConfig>);
  static Ptr<LivesSystemService> FindActive();  // none: levels cost no lives
  void Dispose() override;
  int Lives() const { return Balance(); }
  int MaxLives() const { return m_config->MaxCap; }
  bool HasLives() const { return Lives() > 0; }
  bool IsFullLives() const { return Lives() >= MaxLives(); }
  void AddLives(InventoryTransaction& transaction, int amount, const std::string& /*source*/, bool aboveMaxCap) {
    Add(transaction, amount, aboveMaxCap);
  }
  void RemoveLive(InventoryTransactionPlacement, const std::string& subplacement, const std::string& placementId, int amount);

private:
  void AddListeners() override;
  void RemoveLiveOfLevel();
  void OnAppExit(const AppExitWhilePlayingSagaMapSignal&) { RemoveLiveOfLevel(); }
  void OnGameFinished(const GameFinishedSignal&);
  Ptr<SignalService> m_signalService;
};

// Each level that begins costs one.
class EnergySystemService : public RefillableSystem {
public:
  static constexpr ResourceType Type = ResourceType::EnergyGameplay;
  EnergySystemService(Ptr<InventoryService>, Ptr<RefillableResourceService>, Ptr<EnergySystemConfig>);
  static Ptr<EnergySystemService> FindActive();  // none: levels cost no energy
  void Dispose() override {}
  int Energy() const { return Balance(); }
  int MaxEnergy() const { return m_config->MaxCap; }
  bool HasEnergy() const { return Energy() > 0; }
  bool IsFullEnergy() const { return Energy() >= MaxEnergy(); }
  void AddEnergy(InventoryTransaction& transaction, int amount, bool aboveMaxCap) { Add(transaction, amount, aboveMaxCap); }
  void RemoveEnergy(InventoryTransactionPlacement, const std::string& subplacement, const std::string& placementId, int amount);
};

struct EnergyCost : Component {  // tells on a button that it takes energy, while anything does
  void OnEnabled() override { object->SetActive(IsInPlay(ResourceType::EnergyGameplay)); }
  void Describe(Fields&) override {}
};

}  // namespace game
